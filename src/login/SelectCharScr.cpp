/*
 * Shows the character slots and starts the game with the chosen one. Keys choose at once and taps
 * after a short countdown in update(), but both end in selectCurrent(). That either opens
 * character creation or stores the name, sends it to the server and turns on the loading state.
 * While loading is on, this screen ignores input, and awaitMap() turns it off if the map is late.
 * The arrays of names, levels and looks are parallel, with the slot as the index.
 */
#include "login/SelectCharScr.h"

#include <algorithm>

#include "base/text.h"
#include "login/CreateCharScr.h"
#include "login/RegisterScr.h"
#include "login/account.h"
#include "login/login_background.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"
#include "world/characters/standing_figure.h"
#include "world/game_tables.h"
#include "world/player_name.h"

namespace {
// In ticks. The tapped slot is already highlighted while update() counts them down.
constexpr int tapDelay = 5;
constexpr int slotHeight = 110;
constexpr int longestWaitMs = 30000;

// Shows the characters again if the map doesn't arrive in time. Otherwise the loading screen would stay.
Routine awaitMap() {
  // The wait ends well as soon as loading is off, whatever turned it off. So a refusal that goes
  // through loadingFailed() doesn't lead to the busy message as well.
  if (co_await until([&] { return !GameCanvas::isLoading(); }, longestWaitMs)) co_return;
  SelectCharScr::loadingFailed();
  GameCanvas::startOKDlg(mResources::serverBusy);
  runEvent(Moment::FirstMapLate);
}

// Clears the state of the last character's game, which was kept after a lost connection. Call it when the player has
// chosen another character.
void forgetLastGame() {
  auto& context = ClientManager::currentContext();
  const auto screen = context.currentScreen;
  // The server asks for personal information once, at the login, for all characters. So keep that request.
  const bool asksForInfo = RegisterScr::getIsPersonalInfoRequired();
  // The screen and the request are read before the reset and put back after it. The screen is
  // assigned directly, so its switchToMe() doesn't run again.
  context.resetSession();
  context.currentScreen = screen;
  RegisterScr::setIsPersonalInfoRequired(asksForInfo);
}

void leave() {
  Session_ME::GetCurrent()->close();
  GameCanvas::resetToLoginScr();
}
}  // namespace

Ref<SelectCharScr> SelectCharScr::getInstance() {
  auto& screen = ClientManager::currentContext().selectCharScr;
  if (!screen) screen = make<SelectCharScr>();
  return screen;
}

SelectCharScr::SelectCharScr() { layout(); }

void SelectCharScr::layout() {
  const bool isLarge = GameCanvas::width >= 460;
  slotWidth_ = isLarge ? 84 : 74;
  slotGap_ = isLarge ? 25 : 8;
  // There is no gap after the last slot. Large screens need 3 * (84 + 25) - 25 = 302 pixels, small
  // ones 3 * (74 + 8) - 8 = 238.
  const int all = slotCount * (slotWidth_ + slotGap_) - slotGap_;
  slotsX_ = formCentreX(all) - all / 2;
  slotsY_ = GameCanvas::halfHeight - slotHeight / 2 - 6;
  const int buttonY = GameCanvas::height - 26, w = mScreen::commandWidth;
  const int leftX = GameCanvas::halfWidth - 2 * w;
  const int rightX = GameCanvas::halfWidth + w;
  left = make<Command>(mResources::select, Action(this, &SelectCharScr::selectCurrent), leftX, buttonY);
  right = make<Command>(mResources::exit, leave, rightX, buttonY);
}

void SelectCharScr::resetSlots() {
  selectDelay = 0;
  // All the arrays must have slotCount entries, because paint() only checks that names isn't empty
  // before it reads the others.
  names = classNames = Array<std::string>(slotCount);
  levels = genders = heads = legs = bodies = weapons = Array<int>(slotCount);
  selected = 0;
  GameScr::loadParts();
  SmallImage::reloadTable();
}

bool SelectCharScr::hasCharacters() const {
  return std::any_of(names.begin(), names.end(), [](auto& name) { return !name.empty(); });
}

void SelectCharScr::switchToMe() {
  layout();
  mScreen::switchToMe();
  selectDelay = 0;
  // Names that are all blank mean that the list has arrived without characters, so creation opens
  // directly. An array without entries means that no list has arrived yet, and the slots stay.
  if (!names.empty() && !hasCharacters()) CreateCharScr::getInstance()->switchToMe();
}

void SelectCharScr::update() {
  login_background::drift();
  // Runs the choice once, when the countdown reaches 0. A value of 0 means that no tap is waiting.
  if (selectDelay > 0 && --selectDelay == 0) selectCurrent();
}

void SelectCharScr::escape() {
  if (!GameCanvas::isLoading()) leave();
}

void SelectCharScr::updateKey() {
  if (GameCanvas::isLoading()) return GameCanvas::clearKeyPressed();  // a character was chosen already
  mScreen::updateKey();
  if (GameCanvas::getCurrentDialog()) return;
  if (keys::takeRight()) selected = (selected + 1) % slotCount;
  if (keys::takeLeft()) selected = selected <= 0 ? slotCount - 1 : selected - 1;
  if (keys::takeFire()) selectCurrent();
  const int pitch = slotWidth_ + slotGap_;
  const bool isInRow = GameCanvas::isPointerHoldIn(slotsX_, slotsY_, slotCount * pitch - slotGap_, slotHeight);
  // A gap counts for the slot to its left: with a pitch of 109, an offset of 90 lies behind the 84
  // pixels of slot 0 and still gives 0.
  if (isInRow) selected = std::clamp((GameCanvas::px() - slotsX_) / pitch, 0, slotCount - 1);
  if (GameCanvas::isPointerJustRelease()) {
    const bool isTap = isInRow && GameCanvas::isPointerClick();
    // A release that isn't a tap on the row cancels a choice that is still counting down.
    selectDelay = isTap ? tapDelay : 0;
    if (isTap) Sound::playSound(1, 0.4f);
  }
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
}

void SelectCharScr::selectCurrent() {
  // Covers the time before the first list, when names has no entries and selected may still be -1.
  if (names.empty() || selected < 0 || selected >= slotCount) return;
  selectDelay = 0;
  if (names[selected].empty()) return CreateCharScr::getInstance()->switchToMe();
  // Read before setCharacter() replaces it. With the same name as before, the kept game state
  // stays, so the player can go on after a lost connection.
  const auto last = Account::character();
  if (!last.empty() && !isSameName(names[selected], last)) forgetLastGame();
  Account::setCharacter(names[selected]);
  Service::GetCurrent()->selectCharacter(names[selected]);
  // Must come before awaitMap() starts, because that wait ends at once if loading is off.
  GameCanvas::setLoading(true);
  start(awaitMap());
}

void SelectCharScr::loadingFailed() {
  // Does nothing once another screen is shown, so a late call can't end the loading state there.
  if (as<SelectCharScr>(GameCanvas::getCurrentScreen())) GameCanvas::setLoading(false);
}

void SelectCharScr::paint(mGraphics& g) {
  login_background::paint(g);
  for (int i = 0; i < slotCount; i++) {
    const int x = slotsX_ + i * (slotWidth_ + slotGap_);
    const auto fill = i == selected ? Paint::fillPanelColor : Paint::fillFrameColor;
    fill(x, slotsY_, slotWidth_, slotHeight, g);
    Paint::paintFrameBorderOnly(x, slotsY_, slotWidth_, slotHeight, g);
    // Before the first list only the frames are drawn, without the caption for creating a
    // character.
    if (!names.empty()) paintCharacter(g, i, x + slotWidth_ / 2, slotsY_ + slotHeight / 2);
  }
  mScreen::paint(g);
}

void SelectCharScr::paintCharacter(mGraphics& g, int slot, int x, int y) {
  if (names[slot].empty()) {
    Paint::paintShrunkToFit(g, mFont::style7, mResources::createNew, x, y - 6, slotWidth_ - 8);
    return;
  }
  StandingFigure{heads[slot], bodies[slot], legs[slot], weapons[slot], genders[slot]}.paint(g, x, y - 5);
  // The 8 pixels leave a margin of 4 on each side of the slot.
  Paint::paintShrunkToFit(g, mFont::style16, names[slot], x, y + 5, slotWidth_ - 8);
  mFont::style7->drawString(g, text("Level: ", levels[slot]), x, y + 22, mFont::CENTER);
  Paint::paintShrunkToFit(g, mFont::style7, classNames[slot], x, y + 34, slotWidth_ - 8);
}
