// Messages from the server to the player: tickers, toasts, boxes, dialogs, animations and flashes.
#include "auto/Handle.h"
#include "base/text.h"
#include "game/goods/lucky_wheel.h"
#include "login/SelectCharScr.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/info_box.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "screen/hud/Info.h"
#include "social/ChatManager.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/effects/ServerEffect.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int tickerTicks = 150, waitTicks = 5000;
constexpr int mobEffect = 67, flashEffect = 119, longFlash = 70, shortFlash = 40;

// Shows a text without closing any panel, in contrast to onSystemMessage.
void toast(const std::string& text) { InfoMe::showSystemMessageStyled(text, mFont::style11); }

void onToast(Message& m) {
  const auto words = m.reader().readUTF();
  Handle::NoteServerText(words);
  toast(words);
}

void onSystemMessage(Message& m) {
  GameScr::closeAllPanels();
  InfoMe::showSystemMessageStyled(m.reader().readUTF(), mFont::style11);
}

void onTicker(Message& m) {
  const auto news = m.reader().readUTF();
  Info::addInfo(news, tickerTicks, mFont::style4);
  // The same text also goes to the world channel of the chat.
  ChatManager::addChatMessage(ChatManager::channel(ChatTab::TYPE_WORLD), mResources::serverNotice, news);
}

// Reads the state of the wheel after onTitledText has taken the first title. The fields have no
// names in the message, so the reads must keep this order, and even the unused title must be read.
void onWheel(myReader& in) {
  GameScr::WheelState wheel;
  in.readUTF();  // a second title, which isn't shown
  wheel.secondsLeft = in.readShort();
  wheel.title = in.readUTF();
  wheel.ratePercent = in.readShort();
  wheel.rateDecimals = in.readUTF();
  wheel.players = in.readShort();
  wheel.winner = in.readUTF();
  wheel.kind = in.readByte();
  wheel.ownStake = in.readUTF();
  GameScr::onLuckyWheelState(wheel);
}

void onTitledText(Message& m) {
  const auto title = m.reader().readUTF();
  // The title decides how the rest is read: this one announces the numbers of the wheel, and any
  // other is the heading of a single text.
  if (title == "typemoi") return onWheel(m.reader());
  GameScr::showInfoBox(title, m.reader().readUTF(), false);
}

void onLink(Message& m) {
  auto& in = m.reader();
  // Declarations in one statement are evaluated from left to right, so the three texts are read in
  // the order of the message. The fourth can be read inside the call because it is the only read
  // there.
  const auto yes = in.readUTF(), no = in.readUTF(), link = in.readUTF();
  GameCanvas::startDownloadDlg(yes, no, link, in.readUTF());
}

void onSms(Message& m) {
  auto& in = m.reader();
  const auto yes = in.readUTF(), no = in.readUTF();
  const int number = in.readShort();
  const auto sms = in.readUTF();
  GameCanvas::startSmsDlg(yes, no, number, sms, in.readUTF());
}

void onLoadingDone(Message& m) {
  GameCanvas::setLoading(false);
  // The notice is optional, and the message may end here.
  if (m.reader().available() >= 2) {
    const auto notice = m.reader().readUTF();
    if (as<SelectCharScr>(GameCanvas::getCurrentScreen())) GameCanvas::startOKDlg(notice);  // toasts aren't shown there
    else toast(notice);
  }
  // Ends the wait whether or not there was a notice, including the text that onWait has put up.
  InfoDlg::hide();
  GameCanvas::endWait();
}

// Shows the text, but doesn't block input, because some servers never tell that the wait is over.
void onWait(Message& m) {
  InfoDlg::show(m.reader().readUTF(), "", waitTicks);
  // The server has answered, so the time allowed for the login starts again.
  restartLoginTimeout();
}

// Sets the duration before the flash is switched on. The big flash lasts 70 ticks, the short one
// 40.
void flash(int ticks) {
  GameCanvas::setFlashTicks(ticks);
  GameCanvas::setFlashing(true);
}

void onBigFlash(Message&) {
  GameScr::closeAllPanels();
  flash(longFlash);
  // Effects are placed in map coordinates, so the middle of the view is the camera position plus
  // half the view. With the camera at x = 300 and a half width of 160, the effect is at x = 460.
  ServerEffect::addAt(flashEffect, GameScr::getCameraX() + GameScr::viewHalfWidth,
                      GameScr::getCameraY() + GameScr::viewHalfHeight, 1);
}

void onMobEffect(Message& m) {
  const auto mob = Mob::findById(m.reader().readUnsignedByte());
  ServerEffect::addAt(mobEffect, mob->getX(), mob->getY(), 1);
}

void onOwnEffect(Message& m) {
  const auto own = Char::ownChar();
  ServerEffect::addAt(m.reader().readShort(), own->getX(), own->getY(), 1);
}

// The handlers are local to this file and are reached through these rows, so a new handler needs a
// row as well.
const Incoming rows({{Cmd::Ticker, onTicker},
                     {Cmd::Toast, onToast},
                     {Cmd::SystemMessage, onSystemMessage},
                     {Cmd::TitledText, onTitledText},
                     {Cmd::WebLink, onLink},
                     {Cmd::TextMessage, onSms},
                     {Cmd::LoadingDone, onLoadingDone},
                     {Cmd::OwnFlyingEffect, onOwnEffect},
                     {Cmd::Wait, onWait},
                     {Cmd::Close, [](Message&) { GameScr::closeAllPanels(); }},
                     {Cmd::MobEffect, onMobEffect},
                     {Cmd::BigFlash, onBigFlash},
                     {Cmd::ShortFlash, [](Message&) { flash(shortFlash); }}});
}  // namespace
