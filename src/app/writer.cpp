#include "app/writer.h"

#include <utility>

#include "app/GameCanvas.h"
#include "app/NativeTextInput.h"
#include "app/in_world.h"
#include "app/questions.h"
#include "base/environment.h"
#include "platform/bilingual.h"
#include "port/port.h"
#include "social/messages/typing.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/InfoDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "ui/mScreen.h"

namespace {
constexpr int pauseMs = 1000, lookingMs = 5000, actFrames = 6;
struct State {
  Weak<TField> field;     // that hears him
  bool hasField = false;  // it may be gone by now
  std::int64_t typedAt = -pauseMs;
  bool isInForm = false;   // that leads elsewhere when it has been sent
  bool isCutOff = false;   // from his field
  bool hasHole = false;    // and has typed on: he would send a sentence with a hole
  std::int64_t cutAt = 0;  // or typed on then
};
State writing;
std::int64_t aheadAt = -pauseMs;  // he typed before the next question has come: it doesn't get the rest of that word
int actedFrame = -actFrames;      // what changes just after it is the doing of his last key or tap
int presses = 0;
// The second Escape of a quick double one was for what lay over the line, and would close it.
std::int64_t uncoveredUntil = 0;
constexpr int doublePressMs = 500;

int frame() { return port::get().host.frame(); }
bool isEnter(int key) { return key == port::Enter || key == port::KeypadEnter; }

// Only who looks at the screen uses them.
bool isLook(const port::Event& e) {
  const bool isMove = e.key >= port::Left && e.key <= port::F12 && e.key != port::F1;
  return e.type == port::Event::Type::KeyDown && (e.key == port::Escape || isMove);
}

void hearWriter() {
  const auto field = writer::field();
  const auto screen = GameCanvas::getCurrentScreen();
  writing = {.field = field, .hasField = bool(field), .isInForm = screen && !screen->playsInBackground()};
}

bool isCovered() {
  return GameCanvas::getMenu()->isShowing || (GameCanvas::getCurrentDialog() && !NativeTextInput::HasActiveField());
}

bool isLost(const port::Event& e) {
  const bool isKey = e.type == port::Event::Type::KeyDown, isSent = isKey && (isEnter(e.key) || e.key == port::F1);
  if (!writing.isCutOff) return false;
  const bool isPause = steadyMs() >= writing.cutAt + pauseMs;
  if (isSent && isPause && isCovered()) return false;  // he answers what he sees
  const bool isWhole = !writing.hasHole, isBegun = isWhole && isPause && writer::isLetter(e) && GameCanvas::isInWorld();
  const bool sendsNothing = isWhole && isSent && !isCovered() && !writer::isWriting();
  if (isLook(e) || sendsNothing || (isBegun && TinNhan::WriteOn())) return hearWriter(), false;
  if (writer::isLetter(e)) writing.hasHole = true, writing.cutAt = steadyMs();
  const bool isInGame = GameCanvas::getCurrentScreen()->playsInBackground();  // else it is plain that the link is lost
  if (isInGame && !isCovered())
    GameCanvas::startYesNoDlg(
        bilingual("Chữ vừa gõ chưa đến ai: ô viết đã đóng hoặc bị che. Bấm Esc, xem lại rồi hãy viết tiếp.",
                  "Nobody got what you have just typed: its field had closed or was covered. Press Esc, and look "
                  "before you write on."),
        nullptr, make<Command>(mResources::close, GameCanvas::endDialog));
  return true;
}
}  // namespace

namespace writer {
Ref<TField> field() {
  const bool isUnderMenu = GameCanvas::getMenu()->isShowing && !GameCanvas::getCurrentDialog();
  return isUnderMenu ? nullptr : NativeTextInput::GetActive();
}

bool isLetter(const port::Event& e) {
  if (e.type != port::Event::Type::KeyDown) return !e.text.empty();
  return !e.ctrl && ((e.key >= ' ' && e.key < port::Enter) || e.key == port::Backspace || e.key == port::Delete);
}

bool isWriting() { return steadyMs() < writing.typedAt + pauseMs; }

void noteAct() { actedFrame = frame(); }
void noteUncovered() { uncoveredUntil = steadyMs() + doublePressMs; }

void follow() {
  const auto now = steadyMs();
  const int before = std::exchange(presses, GameCanvas::pointerPressCount());
  if (before != presses) aheadAt = -pauseMs;
  if (before != presses && writing.isCutOff) hearWriter();
  if (before != presses || GameCanvas::isPointerDown()) actedFrame = frame();
  const auto field = writer::field();
  const bool isHeard = writing.field.get() == field && writing.hasField == bool(field);
  const bool hasActed = frame() - actedFrame <= actFrames;
  if (writing.isCutOff && now > writing.cutAt + lookingMs) {
    hearWriter();
  } else if (isHeard) {
    if (hasActed) writing.hasHole = false;  // he has answered what lay over it
    writing.isCutOff = writing.hasHole;
  } else if (!writing.isCutOff && writing.hasField && !hasActed && !writing.isInForm) {
    writing.isCutOff = true;
    writing.cutAt = now;
  } else if (!writing.isCutOff) {
    hearWriter();
  }
}

bool goesNowhere(const port::Event& e) {
  const bool isKey = e.type == port::Event::Type::KeyDown;
  if (isKey && (e.key == 0 || e.key >= port::Shift)) return false;  // that writes nothing, nor acts
  follow();
  const bool isEnd = isKey && isEnter(e.key), isLetter = writer::isLetter(e);
  const bool isSent = isEnd || (isKey && e.key == port::F1);
  const auto field = writer::field();
  const auto now = steadyMs();
  if (isLetter && !field && NativeTextInput::HasActiveField())  // a slip of the mouse has put a menu over it
    writing = {.field = NativeTextInput::GetActive(), .hasField = true, .isCutOff = true};
  if (isLost(e)) return true;
  if (isKey && !isLetter) actedFrame = frame();

  const bool isAhead = now < aheadAt + pauseMs;
  if (isAhead && isLetter && field) aheadAt = now;
  // The chat line that he has opened with it gets the rest, but the beginning is missing: he looks before he sends it.
  if (isAhead && field && (isEnd || (isLetter && GameCanvas::getCurrentDialog()))) return true;
  if (isLetter && !field && InfoDlg::isWaiting()) aheadAt = now;
  else if (isLook(e)) aheadAt = -pauseMs;

  const bool isUnread =
      (isSent && !GameCanvas::isReadable()) || (isKey && e.key == port::Escape && now < uncoveredUntil);
  if (field && isUnread && !isWriting()) return true;
  if (isLetter && field) writing.typedAt = now;
  else if (isKey) writing.typedAt = -pauseMs;
  return false;
}
}  // namespace writer

static const At tabLeft(Moment::TabLeft, "writer", [] { writing = {}, aheadAt = -pauseMs, uncoveredUntil = 0; });
