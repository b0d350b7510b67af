#include "ui/Dialog.h"

#include "app/GameCanvas.h"
#include "platform/Sound.h"
#include "ui/Command.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
struct KeyRow {
  int code, key;
};
constexpr KeyRow keyRows[] = {{-1, 24},  {-38, 24}, {-2, 25},  {-39, 25}, {-5, 5},   {10, 5},   {-6, 12},
                              {-21, 12}, {-7, 13},  {-22, 13}, {'w', 16}, {'s', 17}, {'a', 18}, {'d', 19}};

void perform(const Ref<Command>& command, int key) {
  if (!command) return;
  const bool isKey = keys::take(key);
  if (isKey) Sound::click();
  else if (!mScreen::isCommandTapped(command)) return;
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
  mScreen::touchedButton = -1;
  command->performAction();
}
}  // namespace

void Dialog::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  Paint::paintCmdBar(g, left, center, right);
}

void Dialog::keyPress(int code) {
  for (auto& row : keyRows)
    if (row.code == code) GameCanvas::heldKeys()[row.key] = GameCanvas::pressedKeys()[row.key] = true;
}

// A command may fill this very dialog anew: what it puts there is not for this key or tap.
void Dialog::update() {
  const auto shownLeft = left, shownCenter = center, shownRight = right;
  perform(shownCenter ? shownCenter : shownLeft, 5);
  perform(shownLeft, 12);
  perform(shownRight, 13);
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}
