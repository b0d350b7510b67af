#include "app/PelqFloatingButton.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "app/ClientBootstrap.h"
#include "base/environment.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/account.h"
#include "panel/Panel.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "screen/Screen.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "social/messages/layout.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"

// There is one account strip for the whole window. Its position is saved with the settings of the first account.
namespace {
constexpr int gap = 4, numberWidth = 26;
// The targets of a tap: the button, the "+" (more), a row of the list (1 to 5), or the close box beside a row (101 to
// 105).
constexpr int noTarget = -1, buttonTarget = 0, closeTargets = 100, moreTarget = 200;

struct Place {
  int x, y;
};
std::optional<Place> chosenPlace;  // where the player has dragged the strip
Place placeWithoutDrag;            // at the edge of the screen, see usualPlace()
int x = 0, y = 0, width = 100, fullWidth = 100, height = 28;
bool isLoaded = false, isOpen = false, isUpwards = false;
bool isTracking = false, isMoved = false;
int grabX = 0, grabY = 0, pressed = noTarget;
std::vector<int> otherAccounts;  // open accounts except the shown one, in the order of the list
Ref<Image> normalImage, brightImage, moreImage;

std::optional<int> storedPosition(const char* name) {
  auto value = number(RMS::loadString(name).value_or(""));
  return value && std::abs(*value) < 100000 ? std::optional(int(*value)) : std::nullopt;
}

void load() {
  isLoaded = true;
  normalImage = GameCanvas::loadImage("/hd/btnl-mini");
  brightImage = GameCanvas::loadImage("/hd/btnlf-mini");
  moreImage = GameCanvas::loadImage("/hd/btnlf");
  if (normalImage) {
    fullWidth = normalImage->getWidth();
    height = std::max(mFont::style7->getHeight() + 8, normalImage->getHeight());
  }
  ClientManager::runInTab(0, [] {
    const auto left = storedPosition("pelq_button_x"), top = storedPosition("pelq_button_y");
    // Ignore a position that was saved in a larger window; it would put the strip over the buttons in the corner.
    const bool isInsideWindow = left < GameCanvas::width && top < GameCanvas::height;
    if (left && top && isInsideWindow) chosenPlace = Place{*left, *top};
  });
}

bool isInGame() { return bool(as<GameScr::Screen>(GameCanvas::getCurrentScreen())); }
bool isUsualPlaceTaken() {
  const auto screen = GameCanvas::getCurrentScreen();
  const auto message = as<MsgDlg>(GameCanvas::getCurrentDialog());
  if (message && message->top() < GameCanvas::height / 3 + height) return true;  // a tall dialog covers the usual place

  if (as<LoginScr>(screen)) return false;  // the form leaves room for the strip
  return isInGame() ? GameScr::isAnyPanelOpen() : screen && screen->playsInBackground();
}

// True if there is no room for the strip: its usual place is taken, and elsewhere it could cover the messages window,
// an input box or the chat line.
bool isHidden() {
  const auto dialog = GameCanvas::getCurrentDialog();
  const bool isOverMessages = GameScr::getIsTinNhanPanel() && TinNhan::GetFreeLeft() == 0;
  const bool isOverForm = (dialog && !as<MsgDlg>(dialog)) || ChatTextField::instance()->isShown();
  return isUsualPlaceTaken() && (isOverMessages || isOverForm);
}

// The strip is at the right edge, where forms leave room for it. If a panel, a tall dialog or another screen of the
// game needs that place, the strip is in the lower right corner.
Place usualPlace() { return {GameCanvas::width, isUsualPlaceTaken() ? GameCanvas::height : GameCanvas::height / 3}; }

void savePlace() {
  ClientManager::runInTab(0, [] {
    RMS::saveString("pelq_button_x", std::to_string(x));
    RMS::saveString("pelq_button_y", std::to_string(y));
  });
}

bool hasMore() { return otherAccounts.size() < ClientManager::tabCount - 1; }
int rowY(int row) { return y + (height + gap) * (isUpwards ? -row : row); }

void layout() {
  if (!isLoaded) load();
  otherAccounts.clear();
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (tab != ClientManager::getShownTab() && ClientManager::isTabReady(tab)) otherAccounts.push_back(tab);
  const int rows = isOpen ? int(otherAccounts.size()) + hasMore() : 0;
  // Don't move the open list when a panel opens or closes; otherwise the next click hits another account.
  if (!isOpen) placeWithoutDrag = usualPlace();
  const auto place = chosenPlace.value_or(placeWithoutDrag);
  width = isOpen || !isUsualPlaceTaken() ? fullWidth : numberWidth;
  x = std::max(0, std::min(place.x, GameCanvas::width - width - height - 2 * gap));
  // Keep the button in its place when the list opens, so that a second click closes the list again. If there is no room
  // below, the list opens upwards.
  const int listHeight = rows * (height + gap), lowest = GameCanvas::height - height - gap;
  y = std::clamp(place.y, 0, lowest);
  isUpwards = y + listHeight > lowest;
  if (isUpwards) y = std::min(std::max(y, listHeight), lowest);
  mScreen::accountStrip = {x, y, width + gap + height, height};
}

bool isShown() {
  if (isHidden()) return false;
  layout();
  const auto menu = GameCanvas::getMenu();
  return !menu->isShowing || y + height <= menu->menuY;
}

std::string label(int tab) {
  if (width == numberWidth) return text("[", tab + 1, "]");
  auto own = ClientManager::contextAt(tab)->ownChar;
  auto name = own ? own->name : "";
  if (name.empty()) ClientManager::runInTab(tab, [&] { name = Account::character(); });
  if (name.empty()) name = tab == 0 ? "Slot 1" : text("Tab ", tab + 1);
  name = sub(name, 0, width);  // a server may send a name of any length
  const auto prefix = text("[", tab + 1, "] ");
  const auto fits = [&](const std::string& s) { return mFont::style7->getWidth(prefix + s) <= width - 10; };
  if (fits(name)) return prefix + name;
  // Leave out the middle of a long name, because names of one player's characters often differ only at the end.
  const int cut = std::max(0, length(name) - 2);
  const auto end = "…" + sub(name, cut);
  name = sub(name, 0, cut);
  while (length(name) > 1 && !fits(name + end)) name = withoutLastLetter(name);
  return prefix + name + end;
}

bool isPlaying(int tab) { return ClientManager::contextAt(tab)->isLoggedIn; }

// True if a dialog or a new private message waits for the player, or the character is dead.
bool needsPlayer(int tab) {
  bool needs = false;
  ClientManager::runInTab(tab, [&] {
    const auto dialog = GameCanvas::getCurrentDialog();
    const auto own = Char::ownChar();
    needs = (dialog && (dialog->left || dialog->center)) || GameCanvas::hasWaitingDialog() ||
            (isPlaying(tab) && own && (own->isDead() || ChatManager::countNewSenders() > 0));
  });
  return needs;
}

void drawButton(mGraphics& g, const Ref<Image>& image, int top, int w, const std::string& caption, mFont& font) {
  if (image) {
    g.drawImageStretched(image, x, top, w, height);
  } else {
    g.setColor(Paint::frameColor);
    g.fillRect(x, top, w, height);
    g.setColor(hud::plainBorder);
    g.drawRect(x, top, w, height);
  }
  font.drawString(g, caption, x + w / 2, top + (height - font.getHeight()) / 2, mFont::CENTER);
}

void drawBox(mGraphics& g, int top, const char* sign, bool isRed) {
  const Area place{x + width + gap, top, height, height};
  if (isRed) {
    g.setColor(0x9E1818);
    g.fillRect(place.x, place.y, place.w, place.h);
    g.setColor(0xEF6650);
    g.drawRect(place.x, place.y, place.w, place.h);
  } else {
    hud::paintFitted(g, hud::button, place);
  }
  auto& font = *mFont::style7;
  const auto signHeight = float(font.getHeight());
  font.drawStringInBox(g, sign, float(place.x), float(top) + (float(height) - signHeight) / 2, float(height),
                       signHeight);
}

int hitTest(int px, int py) {
  int row = 0;
  const auto isIn = [&](int row) { return py >= rowY(row) && py < rowY(row) + height; };
  while (row <= ClientManager::tabCount && !isIn(row)) row++;
  if (row > ClientManager::tabCount || px < x || px > x + width + height + gap) return noTarget;
  if (row == 0) return px <= x + width ? buttonTarget : px >= x + width + gap && hasMore() ? moreTarget : noTarget;
  if (!isOpen) return noTarget;
  if (row > int(otherAccounts.size())) return row == int(otherAccounts.size()) + 1 && hasMore() ? moreTarget : noTarget;
  if (px < x + width) return row;
  return px < x + width + gap ? noTarget : closeTargets + row;
}

void consumePointer() {
  GameCanvas::pointerBegan() = GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
}

// Opens one more account. Ignores the second click of a double click; otherwise that would open yet another account,
// because the "+" is still under the pointer.
void openMore() {
  if (GameCanvas::isRepeatedClick()) return;
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (tab != ClientManager::getShownTab() && !ClientManager::isTabReady(tab)) return PelqFloatingButton::Select(tab);
}

Routine closeWhenSent(int tab) {
  co_await GameScr::waitUntilSent();
  // The player may have returned to the account meanwhile; then it stays open.
  if (tab != ClientManager::getShownTab()) ClientBootstrap::closeTab(tab);
}

Weak<Dialog> closeQuestion;

void close(int tab) {
  // Ignore the second click of a double click: the first one may have closed an account, and another one is in its row
  // now.
  if (GameCanvas::isRepeatedClick()) return;
  if (!isPlaying(tab) && !Reconnect::of(tab).isOn()) return PelqFloatingButton::Close(tab);
  GameCanvas::askFirst(text(label(tab), ": ", mResources::askExit), [tab] { PelqFloatingButton::Close(tab); });
  closeQuestion = GameCanvas::getCurrentDialog();
}
// Withdraws the question whether to close an account. Called when another account is shown, because the account to
// close may play another character by the time the player comes back and answers.
void endCloseQuestion() { GameCanvas::closeDialog(closeQuestion.get()); }
bool isAskingToClose() { return closeQuestion.get() && closeQuestion.get() == GameCanvas::getCurrentDialog(); }

void tap(int target) {
  if (target == buttonTarget) isOpen = !isOpen;
  else if (target == moreTarget) openMore();
  else if (target > closeTargets) close(otherAccounts.at(std::size_t(target - closeTargets - 1)));
  else if (target != noTarget) PelqFloatingButton::Select(otherAccounts.at(std::size_t(target - 1)));
}

// Only a press that begins on the strip counts, not one that is dragged onto it.
bool press() {
  const int target = hitTest(GameCanvas::pxFirst(), GameCanvas::pyFirst());
  if (target == noTarget) return false;
  isTracking = true;
  isMoved = false;
  pressed = target;
  grabX = GameCanvas::pxFirst() - x;
  grabY = GameCanvas::pyFirst() - y;
  return true;
}

void release() {
  const int target = hitTest(GameCanvas::px(), GameCanvas::py()) == pressed ? pressed : noTarget;
  isTracking = false;
  pressed = noTarget;
  consumePointer();
  if (isMoved) savePlace();
  else tap(target);
}

void drag() {
  if (pressed != buttonTarget) return;
  const int toX = GameCanvas::px() - grabX, toY = GameCanvas::py() - grabY;
  if (std::abs(toX - x) > 1 || std::abs(toY - y) > 1) isMoved = true;
  if (!isMoved) return;
  chosenPlace = Place{toX, toY};
}
}  // namespace

namespace PelqFloatingButton {
void paint(mGraphics& g) {
  if (!isShown()) return;
  auto& plain = *mFont::style7;
  drawButton(g, isOpen || isTracking ? brightImage : normalImage, y, width, label(ClientManager::getShownTab()), plain);
  if (hasMore()) drawBox(g, y, "+", false);
  if (!isOpen && std::ranges::any_of(otherAccounts, needsPlayer)) hud::paintNoticeDot(g, {x, y, width, height}, false);
  if (!isOpen) return;
  int row = 1;
  for (int tab : otherAccounts) {
    drawButton(g, pressed == row ? brightImage : normalImage, rowY(row), width, label(tab),
               isPlaying(tab) ? plain : *Paint::faintFont());
    if (needsPlayer(tab)) hud::paintNoticeDot(g, {x, rowY(row), width, height}, false);
    drawBox(g, rowY(row++), "X", true);
  }
  if (hasMore()) drawButton(g, moreImage, rowY(row), width + height + gap, "+ Mở thêm", *mFont::style5);
}

bool handlePointer() {
  if (!isShown()) return false;
  if (!isTracking) {
    if (!GameCanvas::pointerBegan()) return false;
    if (!press()) {
      if (!isOpen) return false;
      if (isAskingToClose()) {  // leave the list open: this press answers the question
        GameCanvas::pointerBegan() = false;
        return false;
      }
      isOpen = false;
      consumePointer();
      return true;
    }
  }
  if (GameCanvas::isPointerJustRelease()) {
    release();
    return true;
  }
  if (!GameCanvas::isPointerDown()) {
    isTracking = isMoved = false;
    pressed = noTarget;
    return false;
  }
  drag();
  consumePointer();
  return true;
}

bool closeList() { return isShown() && std::exchange(isOpen, false); }

void cancelGesture() {
  isTracking = isMoved = false;
  pressed = noTarget;
  GameCanvas::isPointerDown() = false;
  consumePointer();
}

void Select(int tab) {
  if (!ClientBootstrap::bootstrapTab(tab)) return;
  ClientBootstrap::switchTab(tab);
  isOpen = false;
}

void Close(int tab) {
  bool isSending = false;
  ClientManager::runInTab(tab, [&] {
    isSending = GameScr::hasUnsentLines();
    if (isSending) start(closeWhenSent(tab));
  });
  if (!isSending) ClientBootstrap::closeTab(tab);
}
}  // namespace PelqFloatingButton

static const At stripMoments[] = {{Moment::TabLeft, "strip of accounts", PelqFloatingButton::cancelGesture},
                                  {Moment::TabLeft, "account to close", endCloseQuestion}};
