/*
 * Moves the ticker through its phases, one step for each call of update(): slide in, hold, scroll
 * out, pause, and take the next text. addInfo() first tries to merge a text with the shown one or
 * the last one waiting, and puts it in the queue if that fails. paint() draws the measured line at
 * the position that update() has reached. The state belongs to the current tab.
 */
#include "screen/hud/Info.h"

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/status_bar.h"
#include "social/messages/rich_text.h"
#include "ui/GameCanvas.h"
#include "ui/InfoItem.h"

namespace {
struct State {
  INFO_STATE(TAB_FIELD)
  int phaseTicks = 0;
  int x = 0;
  int textWidth = 0;
  MyVector<InfoItem> queue;
  TinNhan::TextLine line;
};
// INFO_STATE starts the phase with the bare number 5, which must remain the value of Next: the
// first update() then looks into the queue.
enum Phase { SlideIn = 0, Hold = 2, ScrollOut = 3, Pause = 4, Next = 5 };
constexpr int leftStop = 2;
constexpr int longestQueue = 11, longestText = 500;
constexpr int sameStart = 8;  // two texts are merged if they have at least this many first letters in common
constexpr int pauseTicks = 10;

void enter(State& s, Phase phase) {
  s.phase = phase;
  s.phaseTicks = 0;
}

// Must follow each change of the current text, because painting uses the stored line and scrolling
// uses its width.
void measureCurrent(State& s) {
  s.line = TinNhan::ToSingleLine(s.current->text, s.current->font);
  s.textWidth = s.line.width;
}

// If both texts begin alike, adds to the old one what is different in the new one. The addition begins with a whole
// word, because half a number or half a name would be misleading. False if nothing was added.
bool merge(const Ref<InfoItem>& old, const std::string& text) {
  if (!old || length(old->text) < sameStart || sub(old->text, 0, sameStart) != sub(text, 0, sameStart)) return false;
  const auto before = codePoints(old->text), added = codePoints(text);
  // Counting can start at 7, as the first 8 letters are known to be equal. "Received 5 gold" and
  // "Received 50 gold" share 10 letters; going back to the space leaves 9, so the result is
  // "Received 5 gold, 50 gold".
  std::size_t same = sameStart - 1;
  while (same < before.size() && same < added.size() && before[same] == added[same]) same++;
  while (same > 0 && added[same - 1] != ' ') same--;
  const auto merged = old->text + ", " + sub(text, int(same));
  if (length(merged) > longestText) return false;
  old->text = merged;
  return true;
}

// With an empty queue, the phase stays at Next and the queue is looked at again on the next call.
// A text equal to the last one shown is dropped in the same way, without sliding in.
void takeNext(State& s) {
  const auto item = s.queue.elementAt(0);
  s.queue.removeElementAt(0);
  if (!item) {
    s.current = nullptr;
  } else if (!s.current || item->text != s.current->text) {
    s.current = item;
    measureCurrent(s);
    s.x = GameCanvas::width;
    enter(s, SlideIn);
  }
}
}  // namespace

namespace Info {
INFO_STATE(TAB_DEFINE)
MyVector<InfoItem>& getQueue() { return tab<State>().queue; }

void addInfo(const std::string& text, int holdTicks, Ref<mFont> font) {
  if (tryMerge(text)) return;
  auto& queue = getQueue();
  // A full queue gives up its oldest waiting text for the new one.
  if (queue.size() >= longestQueue) queue.removeElementAt(0);
  queue.addElement(make<InfoItem>(text, std::move(font), holdTicks));
}

bool tryMerge(const std::string& text) {
  auto& s = tab<State>();
  const auto last = s.queue.elementAt(s.queue.size() - 1);
  if ((s.current && s.current->text == text) || (last && last->text == text)) return true;
  if (length(text) < sameStart) return false;
  // A text that is already scrolling out is left alone. After a merge the hold time starts again,
  // which leaves time to read the addition.
  if ((s.phase == SlideIn || s.phase == Hold) && merge(s.current, text)) {
    measureCurrent(s);
    enter(s, Hold);
    return true;
  }
  return merge(last, text);
}

void update() {
  auto& s = tab<State>();
  switch (s.phase) {
    case SlideIn:
      // Covers a third of the remaining way each time: from 320, the next x is 214. Integer
      // division gives no more movement at a distance of 2, so the phase must end there.
      s.x += (leftStop - s.x) / 3;
      if (s.x - leftStop <= 2) enter(s, Hold);
      break;
    case Hold:
      if (++s.phaseTicks > s.current->holdTicks) enter(s, ScrollOut);
      break;
    case ScrollOut:
      // Moves 2 pixels while the end of the text is still beyond the right edge, so that it can be
      // read, and 6 once the end is inside.
      s.x -= s.x + s.textWidth < GameScr::tickerRoom().w ? 6 : 2;
      if (s.x + s.textWidth < leftStop) enter(s, Pause);
      break;
    case Pause:
      if (++s.phaseTicks > pauseTicks) enter(s, Next);
      break;
    case Next: takeNext(s); break;
  }
}

void paint(mGraphics& g) {
  const auto& s = tab<State>();
  if (!s.current) return;
  const auto room = GameScr::tickerRoom();
  GameCanvas::resetTranslateClip(g);
  ClipScope inside(g, room.x, room.y, room.w, room.h);
  g.setColorAlpha(0, 0.7f);
  g.fillRect(room.x, room.y, room.w, room.h);
  const auto& font = s.current->font;
  TinNhan::PaintText(g, s.line, room.x + s.x, room.y + (room.h - font->getHeight()) / 2, TinNhan::InkOfOneColour(font));
}
}  // namespace Info
