// The messages window: opening it, its input, and everything around the shown view.
#include "base/guard.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "social/messages/layout.h"
#include "social/messages/message_input.h"
#include "social/messages/plus_menu.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
using namespace TinNhan;
constexpr int border = 4;  // width of the frame, which covers the edge of the pane

struct State {
  panel::RowList content;  // its rows are the entries of a list, or single pixels in other views
  bool isJustChosen = true;
};

// ---- The views
std::vector<const MessageViews::Row*> columnRows() {
  std::vector<const MessageViews::Row*> rows;
  for (auto& row : MessageViews::all())
    if (row.caption && !row.caption().empty()) rows.push_back(&row);
  return rows;
}

Area pictureArea(const MessageViews::Row& row) {
  const Ref<Image>& picture = *row.picture;
  return GetPictureButton(picture ? picture->getWidth() : 24, picture ? picture->getHeight() : 24);
}

bool hasFooterButtons() { return !MessageViews::find(GetView()).buttons.empty(); }

void choose(const MessageViews::Row& row) {
  SetView(row.view);
  tab<State>().isJustChosen = true;
  ClosePlusMenu();
  row.open();
}

void markRead() {
  const auto shown = GetShownTab();
  if (!shown) return;
  shown->isUnread = shown->isReportedByHud = false;
  if (shown->type == ChatTab::TYPE_CLAN) ChatManager::setNewClanMessage(false);
  if (shown->type == ChatTab::TYPE_PARTY) ChatManager::setNewPartyMessage(false);
}

// ---- Input
// True if a tap closes the window: on the close button, or anywhere beside the window if no text is typed. If the
// window closed in the middle of a sentence, the player would type the rest into the public chat line.
bool isTappedBeside() {
  return GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease() && !GetWindow().isHeld() &&
         (GetCloseButton().isHeld() || hasFooterButtons() || GetTextField().text.empty());
}

bool handleClose() {
  if (!GameCanvas::pressedKeys()[Key::RIGHT_SOFT] && !isTappedBeside()) return false;
  Close();
  GameCanvas::clearInput();
  return true;
}

bool handleColumn() {
  const auto rows = columnRows();
  for (int i = 0; i < int(rows.size()); i++) {
    if (!TakeTap(GetColumnPlace(i, int(rows.size())))) continue;
    if (const auto& row = *rows[std::size_t(i)]; row.view != GetView()) choose(row);
    return true;
  }
  for (auto& row : MessageViews::all()) {
    if (!row.picture || !TakeTap(pictureArea(row))) continue;
    if (row.view != GetView()) choose(row);
    return true;
  }
  return false;
}

// For players who use the keyboard: the buttons of the footer as a menu.
void openButtonMenu() {
  MyVector<Command> entries;
  for (auto& button : MessageViews::find(GetView()).buttons)
    if (button.isEnabled()) entries.addElement(make<Command>(button.caption, button.press));
  if (!entries.isEmpty()) GameCanvas::getMenu()->startAt(entries);
}

// Ignore the letters that move the selection. A player may mistake the list for a conversation and type; the selection
// would move, and Enter would open another conversation.
void dropLetters() {
  for (const int letter : {Key::W, Key::A, Key::S, Key::D}) keys::take(letter);
}

// The Tab key shows the next view: first those in the column, then the mail. Without a text field, the right arrow
// key does the same, and the left one shows the previous view.
bool turnView() {
  // Stay here while text is typed; otherwise the player ends the sentence in another conversation.
  if (!hasFooterButtons() && !GetTextField().text.empty()) return false;
  int step = keys::take(Key::TAB);
  if (hasFooterButtons()) step += int(keys::takeRight()) - int(keys::takeLeft());
  if (step == 0) return false;
  std::vector<const MessageViews::Row*> rows = columnRows();
  for (auto& row : MessageViews::all())
    if (row.picture) rows.push_back(&row);
  const int count = int(rows.size());
  int now = 0;
  while (now < count && rows[std::size_t(now)]->view != GetView()) now++;
  choose(*rows.at(std::size_t((now + step + count) % count)));
  return true;
}

bool handleButtons() {
  const auto& buttons = MessageViews::find(GetView()).buttons;
  GetTextField().setFocus(false);
  if (keys::take(Key::LEFT_SOFT)) return openButtonMenu(), true;
  for (int i = 0; i < int(buttons.size()); i++) {
    const auto& button = buttons[std::size_t(i)];
    if (!TakeTap(GetFooterButton(i, int(buttons.size())))) continue;
    if (button.isEnabled()) button.press();
    return true;
  }
  return GetFooter().band.isHeld();
}

void updateTextField(const Footer& footer) {
  auto& line = GetTextField();
  line.x = footer.line.x;
  line.y = footer.line.y;
  line.width = footer.line.w;
  line.height = footer.line.h;
  line.update();
  if (!line.isFocus) line.setFocus(true);
}

bool handleLine() {
  const auto footer = GetFooter();
  std::string reason;
  if (!CanSend(reason)) return footer.band.isHeld();
  if (voiceInput.handle && voiceInput.handle(footer)) return true;
  const bool byKey = keys::take(Key::LEFT_SOFT);
  if (byKey || TakeTap(footer.plus)) {
    if (voiceInput.isOn()) voiceInput.leave();
    TogglePlusMenu(byKey);
    return true;
  }
  if (voiceInput.isOn()) return footer.band.isHeld();
  if (TakeTap(footer.send)) {
    SendTyped();
    return true;
  }
  updateTextField(footer);
  return footer.band.isHeld();
}

void placeList(const MessageViews::List& list, const Area& pane) {
  auto& s = tab<State>();
  const int count = list.count();
  s.content.place({pane.x + border - 1, pane.y + border, pane.w - 2 * border, pane.h - 2 * border}, count,
                  list.rowHeight);
  if (std::exchange(s.isJustChosen, false)) {
    s.content.toTop();
    const auto shown = list.shown();
    for (int row = 0; row < count; row++)
      if (list.nameAt(row) == shown) s.content.select(row), s.content.scrollTo(row);
  }
  s.content.keepSelection(list.nameAt);
}

void placeContent() {
  auto& s = tab<State>();
  const auto& view = MessageViews::find(GetView());
  const auto pane = GetPane();
  if (view.list) return placeList(*view.list, pane);
  const bool follows = view.growsBelow && s.content.isAtEnd() && !s.content.isHeld();
  const int height = view.height(pane.w);
  s.content.place({pane.x, pane.y, pane.w - border, pane.h}, height, 1);
  if (std::exchange(s.isJustChosen, false)) s.content.jumpTo(view.growsBelow ? height : 0);
  else if (follows) s.content.scrollTo(height);
}

void handlePane() {
  const auto pane = GetPane();
  const auto& view = MessageViews::find(GetView());
  auto& content = tab<State>().content;
  if (view.list) {
    const bool isChosen = content.choose() >= 0 || keys::takeFire();
    if (isChosen && content.selected() >= 0) view.list->open(content.selected());
    return;
  }
  const int y = content.update();
  if (y < 0) return;
  GameCanvas::consumeTap();
  view.tap(pane.w, GameCanvas::px() - pane.x, y);
}

void handle() {
  dropLetters();
  const bool isDone = !tab<State>().content.isHeld() &&  // no other part gets the pointer while the content is dragged
                      (MessageOverlays::handle() || handleClose() || handleColumn() || turnView() ||
                       (hasFooterButtons() ? handleButtons() : handleLine()));
  if (!GameScr::getIsTinNhanPanel()) return;
  placeContent();
  if (!isDone) handlePane();
  markRead();
  if (GameCanvas::isPointerJustRelease()) GameCanvas::clearInput();
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}

// ---- Painting
void fill(mGraphics& g, int color, const Area& area) {
  g.setColor(color);
  g.fillRect(area.x, area.y, area.w, area.h);
}

void paintColumn(mGraphics& g) {
  const auto rows = columnRows();
  for (int i = 0; i < int(rows.size()); i++) {
    const auto& row = *rows[std::size_t(i)];
    const auto place = GetColumnPlace(i, int(rows.size()));
    FillBox(g, place, row.view == GetView() ? Paint::messagesTabColor : Paint::messagesRowColor,
            Paint::messagesTabColor);
    const auto caption = FitWithEllipsis(row.caption(), *mFont::style10, place.w - 8);
    mFont::style10->drawString(g, caption, place.x + place.w / 2, place.y + (place.h - mFont::style10->getHeight()) / 2,
                               mFont::CENTER);
    if (row.isUnread()) hud::paintNoticeDot(g, place, false);
  }
  for (auto& row : MessageViews::all()) {
    if (!row.picture) continue;
    const auto place = pictureArea(row);
    g.drawImage(*row.picture, place.x, place.y);
    if (row.isUnread()) hud::paintNoticeDot(g, place, false);
  }
}

void paintLine(mGraphics& g) {
  const auto footer = GetFooter();
  std::string reason;
  if (!CanSend(reason))
    return Paint::paintShrunkToFit(g, mFont::style10, reason, footer.band.x + footer.band.w / 2, footer.band.y + 13,
                                   footer.band.w - 12);
  if (voiceInput.paint) voiceInput.paint(g, footer);
  PaintButton(g, footer.plus, "+", mFont::style10, true);
  if (voiceInput.isOn()) return;
  GetTextField().paint(g);
  PaintButton(g, footer.send, GetSendLabel(), mFont::style10, GameScr::msToNextLine() <= 0);
}

void paintFooter(mGraphics& g) {
  const auto& buttons = MessageViews::find(GetView()).buttons;
  if (buttons.empty()) return paintLine(g);
  for (int i = 0; i < int(buttons.size()); i++) {
    const auto& button = buttons[std::size_t(i)];
    PaintButton(g, GetFooterButton(i, int(buttons.size())), button.caption, mFont::style10, button.isEnabled());
  }
}

void paintList(mGraphics& g, const MessageViews::List& list, const Area& pane) {
  placeList(list, pane);  // the list may have changed since the last tick
  auto& content = tab<State>().content;
  if (content.count() == 0)
    return mFont::style8->drawString(g, list.empty, pane.x + pane.w / 2, pane.y + pane.h / 2, mFont::CENTER);
  content.paint(g, [&](int row, const Area& place) {
    const Area box{place.x - pane.x, place.y - pane.y, place.w, place.h - 3};
    g.translate(pane.x, pane.y);
    FillRow(g, box, row == content.selected());
    list.paint(g, row, box);
    g.translate(-pane.x, -pane.y);
  });
}

void paintContent(mGraphics& g) {
  const auto pane = GetPane();
  const int offset = tab<State>().content.offset();
  fill(g, Paint::messagesPaneColor, pane);
  if (const auto& list = MessageViews::find(GetView()).list) return paintList(g, *list, pane);
  {
    const ClipScope inside(g, pane.x + 1, pane.y + 1, pane.w - 2, pane.h - 2);
    g.translate(pane.x, pane.y - offset);
    MessageViews::find(GetView()).paint(g, {0, offset, pane.w, pane.h});
    g.translate(-pane.x, offset - pane.y);
  }
  tab<State>().content.paintBar(g);
}

void paint(mGraphics& g) {
  const auto all = GetWindow(), close = GetCloseButton();
  fill(g, Paint::messagesColor, all);
  fill(g, Paint::messagesFooterColor, GetFooter().band);
  guard("messages", [&] { paintContent(g); });
  GameCanvas::resetTranslateClip(g);
  paintColumn(g);
  Paint::paintFrameBorderOnly(all.x, all.y, all.w, all.h, g);
  paintFooter(g);
  const bool isPressed = GameCanvas::isPointerDown() && close.isHeld();
  g.drawImage(isPressed ? hud::closeButtonHeld : hud::closeButton, close.x, close.y);
  if (GameCanvas::hasWaitingDialog()) hud::paintNoticeDot(g, close, true);  // a dialog or menu waits to be shown
  MessageOverlays::paint(g);
}

const Panel messages{{.tag = "messages",
                      .layer = Panel::Window,
                      .staysOpen = true,
                      .getsAllInput = true,
                      .paint = paint,
                      .handle = handle}};
}  // namespace

bool GameScr::getIsTinNhanPanel() { return messages.isOpen(); }

namespace TinNhan {
void Open(View view) {
  const auto& wanted = MessageViews::find(view == PRIVATE && !GetPrivateTab() ? PRIVATE_LIST : view);
  messages.open();
  GameScr::instance()->right = nullptr;  // the window has a button of its own to close it
  GameCanvas::clearPointer();
  for (auto& row : MessageViews::all()) row.windowOpened();
  choose(wanted);
}

void Close() {
  SaveDraft();
  messages.close();
  // Another panel may be open below this window; then leave it open.
  if (!GameScr::isAnyPanelOpen()) GameScr::closeAllPanels();
}

void MoveContent(int dy) { tab<State>().content.shift(dy); }
int GetSelectedRow() { return tab<State>().content.selected(); }
}  // namespace TinNhan
