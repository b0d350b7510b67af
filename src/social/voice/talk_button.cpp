// The button in the footer of the messages window that switches to voice messages, the talk button, and what is shown
// during a recording.
#include "base/hook.h"
#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/TinNhan.h"
#include "social/messages/layout.h"
#include "social/messages/message_input.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "social/voice/VoiceChat.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/hud_images.h"

namespace {
using namespace TinNhan;
using namespace VoiceChat;
constexpr int plateWidth = 140;

struct State {
  bool isOn = false;
};
bool isOn() { return tab<State>().isOn; }

void turn(bool on) {
  // Cancel first, so that changing the mode never leaves the microphone running without its
  // button.
  CancelRecording();
  tab<State>().isOn = on;
  if (on) GetTextField().setFocus(false);
  else GetTextField().setFocus(true);
}

// Returning true ends the input of the footer for this tick. While the recorder is idle the result
// is false even in voice mode, so the plus button still gets its taps.
bool handle(const Footer& footer) {
  // Only when idle, so a pointer that slides onto the toggle during a recording doesn't switch the
  // mode.
  if (GetPhase() == Phase::Idle && TakeTap(footer.toggle)) {
    turn(!isOn());
    return true;
  }
  if (!isOn()) return false;
  const auto& button = footer.line;
  const bool isHeld = GameCanvas::isPointerDown() && button.isHeld();
  // The press must also have begun on the button; a pointer dragged onto it from elsewhere records
  // nothing.
  if (isHeld && button.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst())) Press();
  const bool isActive = GetPhase() != Phase::Idle;
  // Sliding off the button with the pointer down cancels. A plain release is not handled here:
  // step() in the recorder sees it and finishes the recording.
  if (isActive && GetPhase() != Phase::Blocked && GameCanvas::isPointerDown() && !isHeld) CancelWithNotice();
  return isActive;
}

// ---- Painting
std::string caption() {
  if (GetPhase() == Phase::Idle) return "Nhấn nói";
  if (GetPhase() == Phase::Recording) return text(GetSecondsLeft(), "s");
  return GetPhase() == Phase::Pressed ? "..." : "Giữ";
}

void paint(mGraphics& g, const Footer& footer) {
  const auto& toggle = footer.toggle;
  const bool isPressed = GameCanvas::isPointerDown() && toggle.isHeld();
  // The picture shows what a tap switches to: the keyboard in voice mode, the voice symbol in text
  // mode.
  auto& picture = isOn() ? (isPressed ? hud::keyboardHeld : hud::keyboard) : (isPressed ? hud::voiceHeld : hud::voice);
  g.drawImage(picture, toggle.x + toggle.w / 2, toggle.y + toggle.h / 2, mGraphics::CENTER);
  if (!isOn()) return;
  const auto& button = footer.line;
  FillBox(g, button, GetPhase() == Phase::Idle ? Paint::frameColor : Paint::panelColor, Paint::messagesEdgeColor);
  mFont::style10->drawString(g, caption(), button.x + button.w / 2,
                             button.y + (button.h - mFont::style10->getHeight()) / 2, mFont::CENTER);
}

bool isTalking() {
  const auto phase = GetPhase();
  // Blocked is left out, so the plate disappears on a cancel even while the pointer is still down.
  // The window is checked too, as the phase outlives it until the recorder's next tick.
  return GameScr::getIsTinNhanPanel() && (phase == Phase::Pressed || phase == Phase::Recording);
}

void paintMicrophone(mGraphics& g) {
  const auto pane = GetPane();
  const int x = pane.x + pane.w / 2, y = pane.y + pane.h / 2;
  g.setColorAlpha(Paint::darkColor, 0.8f);
  g.fillRect(x - plateWidth / 2, y - 38, plateWidth, 80);
  // The level runs from 0 to 6, so voiceLevels needs seven pictures.
  g.drawImage(hud::voiceLevels[GetLevel()], x, y - 6, mGraphics::CENTER);
  const auto hint = GetPhase() == Phase::Recording ? "Thả tay để kết thúc" : "Giữ để nói";
  mFont::style7->drawString(g, hint, x, y + 20, mFont::CENTER);
}

// The overlay takes no input itself. If it returned true, handle() above would not run and could
// not notice the pointer leaving the button.
const MessageOverlays rows{{MessageOverlays::Recorder, "microphone", isTalking, paintMicrophone, [] { return false; }}};
// Fills in voiceInput, through which the footer of the window calls this code. The window calls
// leave when the plus menu is opened or closed in voice mode, which returns to text.
const SetHook hook{voiceInput, {.isOn = isOn, .paint = paint, .handle = handle, .leave = [] { turn(false); }}};
}  // namespace
