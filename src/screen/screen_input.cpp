// Handles the keys and taps of the game screen once a tick, for the shown account. The steps run in the order of the
// table `steps` below, until one of them returns true.
#include <cctype>

#include "auto/auto_attack.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "base/guard.h"
#include "game/character/char_panel.h"
#include "game/fight/revival.h"
#include "game/fight/skill_use.h"
#include "game/goods/box_panel.h"
#include "game/people/people_panels.h"
#include "game/settings/settings.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/pinned_panel.h"
#include "platform/Sound.h"
#include "platform/mSystem.h"
#include "port/port.h"
#include "screen/Screen.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/info_block.h"
#include "screen/hud/party_box.h"
#include "screen/menu/game_menu.h"
#include "screen/menu/quick_menu.h"
#include "screen/own_control.h"
#include "social/ChatPopup.h"
#include "social/ChatTextField.h"
#include "social/chat_line.h"
#include "social/messages/plus_menu.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"

namespace {
constexpr int longPressMs = 800;

mScreen& screen() { return *GameScr::instance(); }
// Runs the command if its key was pressed or its button tapped. Clears the key or tap first, so that it can't reach
// what the command opens.
bool runIfPressed(int key, const Ref<Command>& command, bool hasSound = true) {
  if (!command || !(keys::take(key) || mScreen::isCommandTapped(command))) return false;
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
  mScreen::touchedButton = -1;
  if (hasSound) Sound::click();
  command->performAction();
  return true;
}

// ---- The steps
bool handleRevivalKey() {
  if (!GameScr::isOwnCharDown() || !GameScr::isRevivalCommand(screen().center)) return false;
  const bool isFire = GameCanvas::pressedKeys()[Key::FIRE] && !ChatTextField::instance()->isShown();
  if (!isFire && !mScreen::isCommandTapped(screen().center)) return false;
  GameCanvas::clearInput();
  if (!isFire || !GameScr::isRepeatedAttackKey()) GameScr::openRevivalMenu();
  return true;
}

// While the player writes in the chat line, no later step gets any input.
bool handleChatLine() {
  const auto chat = ChatTextField::instance();
  if (!chat->isShown()) return false;
  // The player opens new messages. Close the chat line, so that the answer isn't sent to everybody on the map.
  if (GameScr::touchNotices()) {
    chat->closeAndKeepDraft();
    return true;
  }
  if (!runIfPressed(Key::RIGHT_SOFT, chat->rightCommand) && !runIfPressed(Key::LEFT_SOFT, chat->okCommand))
    runIfPressed(Key::FIRE, chat->okCommand);
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  return true;
}

// Ignores input while a map loads, because the game isn't visible. Escape and a click on "Đóng" still close an open
// panel; otherwise the panel would stay open if the map changes during the click.
bool blockInputWhileLoading() {
  if (!GameCanvas::isLoading()) return false;
  auto& closeKey = GameCanvas::pressedKeys()[Key::RIGHT_SOFT];
  const auto close = GameScr::isAnyPanelOpen() ? screen().right : nullptr;
  const bool isTapped = mScreen::isCommandTapped(close), isHeld = !isTapped && close && close->isFocus;
  if (isTapped) closeKey = true;
  if (!isHeld) GameCanvas::isPointerClick() = false;  // a press on the button may still become a click
  GameCanvas::isPointerJustRelease() = false;
  return !GameScr::isAnyPanelOpen() || !closeKey;
}

bool handleCharPanelKey() {
  if (InfoDlg::isWaiting() || ChatPopup::getCurrent() || GameScr::isAnyPanelOpen() || screen().left) return false;
  if (!keys::take(Key::LEFT_SOFT)) return false;
  GameCanvas::heldKeys()[Key::LEFT_SOFT] = false;
  GameScr::openOwnCharPanelFromMenu();
  return true;
}

bool dragPressedFightButtons() {
  return GameScr::isCombatHudPressed() && GameScr::isCombatHudActive() && GameScr::dragCombatHud();
}

// While no panel is open, the menu key opens the main menu. (The left soft key opens the character panel.)
bool handleMenuKey() {
  if (!keys::take(Key::MENU) || GameScr::isAnyPanelOpen()) return false;
  GameScr::openMainMenu();
  return true;
}

// The close button of the character, item box and settings panels also reacts to taps a little beside it.
bool handlePanelCloseButton() {
  const bool isClosable = GameScr::getIsCharPanel() || GameScr::getIsItemBoxPanel() || GameScr::getIsSettingsPanel();
  const auto close = screen().right;
  if (!isClosable || !close || close->run != GameScr::closePinnedPanel || close->x == 0) return false;
  if (!Area{close->x - 3, close->y - 3, close->w + 6, close->h + 6}.isTapped()) return false;
  GameCanvas::consumeTap();
  close->performAction();
  return true;
}

// These keys also work while the game waits for a reply. Returns false even if a key was used, so that the character
// goes on walking in the same tick.
bool handlePotionAndSkillKeys() {
  GameScr::updateOwnKeys();
  return false;
}

bool handleHud() {
  GameScr::updateHudTouch();
  return false;
}

bool handleFireKey() {
  GameScr::updateFireKey();
  return false;
}

// Holding down the right soft key opens the list of players in the map.
bool handlePlayerListKey() {
  if (GameScr::getIsCharsInMapPanel() || !GameCanvas::heldKeys()[Key::RIGHT_SOFT]) return false;
  if (mSystem::currentTimeMillis() - GameCanvas::lastInputMs < longPressMs) return false;
  GameCanvas::heldKeys()[Key::RIGHT_SOFT] = false;
  GameScr::openCharsInMapPanel();
  return true;
}

bool handleSoftKeys() {
  if (auto speech = ChatPopup::getCurrent()) runIfPressed(Key::FIRE, speech->nextCommand);
  else if (!runIfPressed(Key::LEFT_SOFT, screen().left) && !runIfPressed(Key::RIGHT_SOFT, screen().right))
    runIfPressed(Key::FIRE, screen().center, false);
  return false;
}

// In a panel without a centre command, Enter runs the left one.
bool handleEnterKey() {
  if (GameScr::isAnyPanelOpen() && !screen().center) runIfPressed(Key::FIRE, screen().left);
  return false;
}

bool isAnyKeyPressed() {
  for (int key = 0; key < Key::count; key++)
    if (GameCanvas::pressedKeys()[key]) return true;
  return false;
}

// If any key was pressed, ends the walk to a target.
bool stopWalkOnKey() {
  if (isAnyKeyPressed()) Char::ownChar()->currentMove = nullptr;
  return false;
}

bool blockInputOverPanel() {
  if (!GameScr::isAnyPanelOpen()) return false;
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
  return true;
}

bool controlCharacter() {
  GameScr::updateOwnControl();
  return true;
}

struct Step {
  std::string_view tag;
  bool (*handle)();
};
constexpr Step steps[] = {
    {"revival", handleRevivalKey},
    {"chat line", handleChatLine},
    {"map change", blockInputWhileLoading},
    {"overlays", Panel::handleOverlay},
    {"automatic upgrade", AutoEquipmentUpgrade::HandleStagedPanel},
    {"own panel", handleCharPanelKey},
    {"fight buttons", dragPressedFightButtons},
    {"item details", panel::closeDetailsOnEscape},
    {"menu key", handleMenuKey},
    {"close button", handlePanelCloseButton},
    {"own keys", handlePotionAndSkillKeys},
    {"reply", InfoDlg::isWaiting},
    {"HUD", handleHud},
    {"fire key", handleFireKey},
    {"player list", handlePlayerListKey},
    {"commands", handleSoftKeys},
    {"panels",
     [] {
       Panel::handleOpened();
       return false;
     }},
    {"Enter", handleEnterKey},
    {"walk target", stopWalkOnKey},
    {"open panel", blockInputOverPanel},
    {"menu", [] { return GameCanvas::getMenu()->isShowing; }},
    {"unable to act", [] { return !GameScr::canAct(); }},
    {"own character", controlCharacter},
};

void closeQuickMenuAndField() {
  GameScr::isQuickMenuOpen = false;
  if (const auto field = TField::getFocusedField()) field->setFocus(false);
}
}  // namespace

// Escape closes the chat line, or else the open panel. If neither is open, it closes the quick menu and takes the focus
// from a text field.
void GameScr::Screen::escape() {
  if (const auto chat = ChatTextField::instance(); chat->isShown()) chat->close();
  else if (isAnyPanelOpen()) GameCanvas::pressedKeys()[Key::RIGHT_SOFT] = true;
  else closeQuickMenuAndField();
}

// While a name field of the party box has the focus, Tab and Shift+Tab go to the next or previous field. Otherwise, if
// nothing is open over the game, Tab or a letter that isn't a key of the game opens the chat line. Any letter closes
// the "+" menu of the messages window, so that the text field below it gets the letter.
bool GameScr::Screen::takeKey(const port::Event& e) {
  if (e.key == port::Tab && PartyBox::changeField(e.shift)) return true;
  if (e.ctrl || e.repeat || NativeTextInput::HasActiveField()) return false;
  const bool isCapital = e.shift && e.key >= 'a' && e.key <= 'z', isPrintable = e.key > ' ' && e.key < port::Enter;
  return openChatByKey(isCapital ? std::toupper(e.key) : e.key) || (isPrintable && TinNhan::ClosePlusMenuToType());
}

// The open chat line has its own left and right commands. A speech bubble with more pages has its own centre command.
mScreen::Commands GameScr::Screen::shownCommands() const {
  const auto chat = ChatTextField::instance();
  const auto speech = ChatPopup::getCurrent();
  const auto next = speech ? speech->nextCommand : nullptr;
  return {chat->isShown() ? chat->okCommand : left, next ? next : center, chat->isShown() ? chat->rightCommand : right};
}

void GameScr::Screen::updateKey() {
  for (auto& step : steps) {
    bool isTaken = false;
    guard(step.tag, [&] { isTaken = step.handle(); });
    if (isTaken) return;
  }
}
