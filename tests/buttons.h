#pragma once
// Reads the texts that the current account shows, and presses its dialog buttons, menu entries and soft keys by their
// captions.
#include <gtest/gtest.h>

#include "panel/GameScr.h"
#include "panel/service_panel.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/items/Item.h"

inline std::vector<std::string> menuEntries() {
  std::vector<std::string> captions;
  if (GameCanvas::getMenu()->isShowing)
    for (auto& entry : GameCanvas::getMenu()->commands) captions.push_back(entry->caption);
  return captions;
}
// The text of the notice or question on top; empty if there is none.
inline std::string shownText() {
  std::string all;
  if (const auto dialog = as<MsgDlg>(GameCanvas::getCurrentDialog()))
    for (auto& line : dialog->lines) all += (all.empty() ? "" : " ") + line;
  return all;
}

// The button, menu entry or soft key with this caption; null if there is none.
inline Ref<Command> offered(const std::string& caption) {
  std::vector<Ref<Command>> all;
  const auto add = [&](const auto& place) { all.insert(all.end(), {place.left, place.center, place.right}); };
  if (const auto dialog = GameCanvas::getCurrentDialog()) add(*dialog);
  if (GameCanvas::getMenu()->isShowing)
    for (auto& entry : GameCanvas::getMenu()->commands) all.push_back(entry);
  add(*GameScr::instance());
  for (auto& command : all)
    if (command && command->caption == caption) return command;
  return nullptr;
}

inline void press(const std::string& caption) {
  const auto command = offered(caption);
  ASSERT_TRUE(command) << caption;
  GameCanvas::getMenu()->isShowing = false;
  command->performAction();
}

// Selects the item on the bag side of the open panel and presses the left soft key, which puts the item in.
inline void putIn(const Ref<Item>& item) {
  GameScr::showPanelSide(1);
  GameScr::selectPanelCell(item->index);
  const auto key = GameScr::instance()->left;
  if (key) key->performAction();
}
// Presses the left soft key on the workshop side of the open panel, which starts the work.
inline void pressWorkKey() {
  GameScr::showPanelSide(0);
  ASSERT_TRUE(GameScr::instance()->left);
  GameScr::instance()->left->performAction();
}
