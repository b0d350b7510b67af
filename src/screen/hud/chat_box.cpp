/*
 * Lays out, paints and handles the chat box and the mail button above it. chatBox() is the source
 * of every position here, and its height depends on whether the box is unfolded. updateChatBox()
 * keeps the scroll area in step with the lines from ChatSummary, paintChatBox() draws them, and
 * touchChatBox() handles the pointer. Painting and tapping both find their lines through
 * firstPaintedLine(), so a tap meets the line that is seen there.
 */
#include "screen/hud/chat_box.h"

#include <algorithm>

#include "base/base.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/chat_summary.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_touch.h"
#include "settings/ClientSettings.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/mail/mailbox.h"
#include "social/messages/open_messages.h"
#include "social/messages/widgets.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Scroll.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
constexpr int widest = 175;
constexpr int edge = 2;  // pixels that the window may cut off at the bottom
constexpr int arrowSize = 12, arrowRoom = 18;
constexpr int foldedLines = 2, unfoldedLines = 4;

struct State {
  Scroll scroll;
  // The newest line, and whether the box was unfolded, when the scroll area was last set
  Ref<ChatSummaryLine> newest;
  bool wasExpanded = false;
  bool isExpanded = false;
};

Area textArea() {
  const auto box = GameScr::chatBox();
  return {box.x, box.y, box.w - arrowRoom, box.h - 2};
}
Area arrow() {
  const auto box = GameScr::chatBox();
  return {box.x + box.w - arrowRoom, box.y, arrowRoom, arrowRoom};
}
// Turns a style number into its font: 13 is entry 2 of the table. Numbers outside 9 and 11 to 15
// give style10. The table holds addresses, so the fonts are looked up at each call and not copied.
const Ref<mFont>& fontOf(int style) {
  const Ref<mFont>* const coloured[] = {&mFont::style11, &mFont::style12, &mFont::style13, &mFont::style14,
                                        &mFont::style15};
  if (style == 9) return mFont::style9;
  return style >= 11 && style <= 15 ? *coloured[style - 11] : mFont::style10;
}

// Each piece moves x on by its own width, as the pieces can have different fonts. Lines that
// continue a message have neither tag nor sender, and start at the left edge.
void paintLine(mGraphics& g, const ChatSummaryLine& line, int x, int y) {
  const auto write = [&](std::string_view text, int style) {
    auto& font = fontOf(style);
    font->drawString(g, text, x, y, mFont::LEFT);
    x += font->getWidth(text);
  };
  if (!line.tag.empty()) write(line.tag, line.tagStyle), x += 2;
  if (!line.sender.empty()) write("@", line.nameStyle), write(line.sender, line.nameStyle), write(": ", line.nameStyle);
  TinNhan::PaintText(g, line.text, x, y, TinNhan::InkOnDark(fontOf(line.textStyle)));
}

// The first line that the folded box shows: the first line of the newest message. If that message has only one line,
// the line before it is shown, too.
int firstFolded(const MyVector<ChatSummaryLine>& lines) {
  int newest = lines.size() - 1;
  while (newest > 0 && lines.elementAt(newest)->tag.empty()) newest--;
  return std::max(0, std::min(newest, lines.size() - foldedLines));
}

// The first line that is painted, and its y on the screen.
struct FirstLine {
  int line, y;
};
FirstLine firstPaintedLine(const MyVector<ChatSummaryLine>& lines, const Area& area) {
  if (GameScr::getIsChatSummaryExpanded()) return {0, area.y - tab<State>().scroll.offsetY};
  return {firstFolded(lines), area.y};
}

// Opens the conversation of the tapped line (with a player, the party or the clan), so that the player can answer. For
// other lines, opens the messages window.
void openTapped(const Area& area) {
  const auto& lines = ChatSummary::getLines();
  const auto top = firstPaintedLine(lines, area);
  const auto tapped = top.line + (GameCanvas::py() - top.y) / mFont::style8->getHeight();
  const auto talk = tapped < lines.size() ? lines.elementAt(tapped)->talk : nullptr;
  talk ? TinNhan::Open(talk) : GameScr::openMessages();
}

void paintLines(mGraphics& g, const Area& area) {
  const auto& lines = ChatSummary::getLines();
  const int height = mFont::style8->getHeight();
  auto [first, y] = firstPaintedLine(lines, area);
  const ClipScope inside(g, area.x, area.y, area.w, area.h);
  // Skips lines that are wholly outside; the clip cuts those that are partly inside.
  for (int i = first; i < lines.size(); i++, y += height)
    if (y + height > area.y && y < area.y + area.h) paintLine(g, *lines.elementAt(i), area.x + 3, y);
}

void paintMail(mGraphics& g) {
  const auto place = GameScr::mailButton();
  // Uses the picture of the open mail if the other one isn't there, and paints nothing if both are
  // missing.
  const auto& picture = hud::mail.get() ? hud::mail.get() : hud::mailOpen.get();
  if (!picture) return;
  const int w = picture->getWidth(), h = picture->getHeight();
  // The smaller ratio keeps the proportions: in the button of 26 by 20, a picture of 36 by 18 is
  // scaled by 0.5 to 18 by 9.
  const float scale = std::min(float(place.w - 8) / float(w), float(place.h - 2) / float(h));
  const int width = std::max(1, int(float(w) * scale)), height = std::max(1, int(float(h) * scale));
  g.drawImageStretched(picture, place.x + (place.w - width) / 2, place.y + (place.h - height) / 2, width, height);
  if (TinNhanMail::HasUnread()) hud::paintNoticeDot(g, place, false);
}
}  // namespace

namespace GameScr {
bool getIsPaintChatSummary() { return ClientSettings::getPreferences().isPaintChatSummary; }
bool getIsChatSummaryExpanded() { return tab<State>().isExpanded; }

Area chatBox() {
  const int h = mFont::style8->getHeight() * (getIsChatSummaryExpanded() ? unfoldedLines : foldedLines) + 3;
  // The box is centred, but moves left when it would reach the fight buttons. What the movement
  // controls then leave free limits its width.
  const int right = std::min(GameCanvas::width - fightButtonsWidth, (GameCanvas::width + widest) / 2);
  const int w = std::min(widest, right - moveControlsWidth());
  return {right - w, GameCanvas::height - h - edge, w, h};
}

Area mailButton() {
  const auto box = chatBox();
  return {box.x + box.w - 26, box.y - 21, 26, 20};
}

// Text starts 3 pixels from the left, so 2 pixels remain free before the arrow.
int chatTextWidth() { return chatBox().w - arrowRoom - 5; }

void updateChatBox() {
  auto& s = tab<State>();
  const auto& lines = ChatSummary::getLines();
  const auto newest = lines.elementAt(lines.size() - 1);
  s.scroll.updatePos();
  // Compares the newest line itself and not the number of lines, which no longer changes once the
  // list is full.
  if (newest == s.newest && s.isExpanded == s.wasExpanded) return;
  s.newest = newest;
  s.wasExpanded = s.isExpanded;
  const auto area = textArea();
  s.scroll.setStyle(lines.size(), mFont::style8->getHeight(), area.x, area.y, area.w, area.h);
  // Goes to the newest line, unless the player is dragging: the text would otherwise slip away
  // under the finger.
  if (!s.scroll.isDragging) s.scroll.targetY = s.scroll.maxY;
}

void paintChatBox(mGraphics& g) {
  const auto box = chatBox();
  if (!getIsPaintChatSummary()) return;
  g.setColorAlpha(0, 0.5f);
  g.fillRect(box.x, box.y - 1, box.w, box.h);
  g.setColorAlpha(0xFFFFFF, 0.5f);
  g.drawRect(box.x, box.y - 1, box.w - 1, box.h - 1);
  auto& picture = getIsChatSummaryExpanded() ? hud::downArrow : hud::upArrow;
  g.drawImageStretched(picture, arrow().x + 3, arrow().y + 1, arrowSize, arrowSize);
  paintMail(g);
  paintLines(g, textArea());
}

bool touchChatBox() {
  if (!getIsPaintChatSummary()) return false;
  if (mailButton().isTapped()) {
    // Uses up the tap before the mail opens, so that nothing else reacts to it.
    GameCanvas::consumeTap();
    openMail();
  } else if (arrow().isTapped()) {
    GameCanvas::consumeTap();
    tab<State>().isExpanded = !tab<State>().isExpanded;
  } else if (TinNhan::TapOrScroll(tab<State>().scroll, textArea())) {
    openTapped(textArea());
  } else {
    // A drag counts as used, even though it has opened nothing.
    return tab<State>().scroll.isDragging;
  }
  return true;
}
}  // namespace GameScr
