#include "ui/Dialog.h"

#include "platform/Sound.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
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

// Runs the command that the player chooses. The command may replace the commands of this dialog. A second key in the
// same tick still runs one of the old commands, because the player hasn't seen the new ones yet.
void Dialog::update() {
  const auto shownLeft = left, shownCenter = center, shownRight = right;
  perform(shownCenter ? shownCenter : shownLeft, Key::FIRE);
  perform(shownLeft, Key::LEFT_SOFT);
  perform(shownRight, Key::RIGHT_SOFT);
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}
