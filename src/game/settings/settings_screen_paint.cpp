/*
 * Paints the settings screen from back to front: the game itself, the panel's frame with title and
 * tabs, the controls, their scroll bar, and an open list on top, followed by the game's toasts.
 * The controls are drawn in the order of controls_, each at the place that onScreen() gives for
 * the current scrolling. A clip keeps them inside the scrolled view, and the list has a clip and a
 * scroll bar of its own. The positions depend on layout(), which therefore has to run before the
 * first frame is painted.
 */
#include <algorithm>

#include "game/settings/settings_screen.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/pieces.h"
#include "ui/scroll_bar.h"

namespace {
constexpr int onColor = 0x83C629, offColor = Paint::lineColor;

// The outline is drawn over the fill. Its size is one less than the area's, so its far lines lie
// on the last filled column and row: x 10 and width 20 give 29.
void paintBox(mGraphics& g, const Area& a, int fill, int line) {
  g.setColor(fill);
  g.fillRect(a.x, a.y, a.w, a.h);
  g.setColor(line);
  g.drawRect(a.x, a.y, a.w - 1, a.h - 1);
}

// Writes a text in the middle of the area's height. If it is too wide, its end is left out.
void write(mGraphics& g, const Ref<mFont>& font, const std::string& text, const Area& a, int align = mFont::LEFT) {
  // Also covers the negative widths that inner() returns when the margins are wider than the area.
  if (a.w < 8) return;
  // x is the point that the alignment refers to. An area with x 100 and width 50 gives 100 for
  // LEFT, 150 for RIGHT and 125 for the centre.
  const int x = align == mFont::LEFT ? a.x : align == mFont::RIGHT ? a.x + a.w : a.x + a.w / 2;
  font->drawString(g, hud::shortened(text, *font, a.w), x, a.y + (a.h - font->getHeight()) / 2 + 1, align);
}

Area inner(const Area& a, int left, int right) { return {a.x + left, a.y, a.w - left - right, a.h}; }

void paintArrow(mGraphics& g, const Ref<Image>& image, int x, int y) { g.drawImage(image, x, y, mGraphics::CENTER); }

// The switch ends 12 pixels before the row's right edge. Its knob is 11 wide and keeps 3 pixels of
// distance on either side: it starts at 3 when off, and at 18 when on, as 18 + 11 + 3 = 32.
void paintSwitch(mGraphics& g, const Area& row, bool isOn) {
  const Area place{row.x + row.w - 44, row.y + (row.h - 16) / 2, 32, 16};
  paintBox(g, place, isOn ? 0x2E5A12 : Paint::darkColor, isOn ? onColor : offColor);
  g.setColor(isOn ? onColor : offColor);
  g.fillRect(place.x + (isOn ? 18 : 3), place.y + 3, 11, 10);
}

void paintRow(mGraphics& g, const Control& c, const Area& a) {
  // The value gets two fifths of the row, but 90 to 190 pixels: a row of 300 gives 120, one of 200
  // gives 90 instead of 80.
  const int value = std::clamp(a.w * 2 / 5, 90, 190);
  // The caption ends 10 pixels before the value's box, which starts value + 8 pixels from the
  // right edge.
  write(g, mFont::style10, c.text, inner(a, 10, value + 18));
  // An empty value is what marks a row as a switch, so a row that shows a value must never have an
  // empty text.
  if (c.value.empty()) return paintSwitch(g, a, c.isOn);
  const Area box{a.x + a.w - value - 8, a.y + (a.h - 24) / 2, value, 24};
  paintBox(g, box, Paint::darkColor, Paint::accentColor);
  // The right margin of 18 keeps the text off the arrow. It is kept without an arrow too, so
  // values line up in both kinds of rows.
  write(g, c.isWarning ? mFont::style13 : mFont::style11, c.value, inner(box, 6, 18), mFont::CENTER);
  if (c.hasList) paintArrow(g, Paint::downArrowImage, box.x + box.w - 11, box.y + box.h / 2);
}

// Fills its whole area, so controls that lie inside a section must come after it in controls_.
void paintSection(mGraphics& g, const Control& c, const Area& a) {
  paintBox(g, a, Paint::rowColor, Paint::accentColor);
  g.setColor(Paint::panelColor);
  g.fillRect(a.x + 1, a.y + 1, a.w - 2, 17);
  write(g, mFont::style11, c.text, {a.x + 8, a.y + 1, a.w - 16, 17});
}

void paintHeading(mGraphics& g, const Control& c, const Area& a) {
  // The text keeps 8 pixels free on each side, and the lines share the rest: 84 pixels of text in
  // an area of 300 leave 100 for each line. A text that is too wide gets no lines.
  const int width = mFont::style11->getWidth(c.text) + 16, gap = std::max(0, (a.w - width) / 2);
  g.setColor(Paint::panelColor);
  g.fillRect(a.x, a.y + a.h / 2, gap, 1);
  g.fillRect(a.x + a.w - gap, a.y + a.h / 2, gap, 1);
  write(g, mFont::style11, c.text, a, mFont::CENTER);
}
}  // namespace

void SettingsScreen::paintControl(mGraphics& g, const Control& c, bool isSelected) {
  const auto a = onScreen(c);
  switch (c.kind) {
    case Control::Label: write(g, mFont::style10, c.text, a); break;
    case Control::Check:
      Paint::paintCheckBox(g, a.x + 4, a.y + (a.h - 14) / 2 + 2, c.isOn);
      write(g, mFont::style10, c.text, inner(a, 22, 2));
      break;
    case Control::Choice:
      paintBox(g, a, Paint::darkColor, Paint::accentColor);
      write(g, mFont::style10, c.text, inner(a, 6, 18));
      // An open list is taken to belong to the selected control, so only that one shows the arrow
      // that points up.
      paintArrow(g, list_ && isSelected ? Paint::upArrowImage : Paint::downArrowImage, a.x + a.w - 10, a.y + a.h / 2);
      break;
    case Control::Stepper:
      paintBox(g, a, Paint::darkColor, Paint::accentColor);
      // The text stays clear of the column at the right, which is as wide as arrows and holds both
      // arrows, one in the upper and one in the lower half.
      write(g, mFont::style10, c.text, inner(a, 4, arrows + 2), mFont::CENTER);
      g.setColor(Paint::accentColor);
      g.fillRect(a.x + a.w - arrows, a.y, 1, a.h);
      paintArrow(g, Paint::upArrowImage, a.x + a.w - arrows / 2, a.y + a.h / 4 + 1);
      paintArrow(g, Paint::downArrowImage, a.x + a.w - arrows / 2, a.y + a.h * 3 / 4);
      break;
    case Control::Button:
      paintBox(g, a, Paint::panelColor, Paint::accentColor);
      write(g, mFont::style10, c.text, inner(a, 3, 3), mFont::CENTER);
      break;
    case Control::Section: paintSection(g, c, a); break;
    case Control::Heading: paintHeading(g, c, a); break;
    case Control::Row:
      paintBox(g, a, isSelected ? Paint::panelColor : Paint::rowColor, Paint::panelColor);
      paintRow(g, c, a);
      break;
  }
  // A selected row already differs by its fill. The other kinds get a light outline, drawn last so
  // that it covers their own.
  if (!isSelected || c.kind == Control::Row) return;
  g.setColor(Paint::lightColor);
  g.drawRect(a.x, a.y, a.w - 1, a.h - 1);
}

void SettingsScreen::paintFrame(mGraphics& g) {
  Paint::paintFrame(panel_.x, panel_.y, panel_.w, panel_.h, g);
  // Without a header the title is centred. The extra left margin of 24 then makes both sides
  // equal, 34 pixels, so the middle of this area is the middle of the panel.
  const Area head{panel_.x + 10, panel_.y + 5, panel_.w - 44, 18};
  write(g, mFont::style7, frame_.title, frame_.hasHeader ? head : inner(head, 24, 0),
        frame_.hasHeader ? mFont::LEFT : mFont::CENTER);
  const auto box = closeBox();
  paintBox(g, box, Paint::panelColor, Paint::accentColor);
  write(g, mFont::style10, "X", box, mFont::CENTER);
  if (frame_.hasHeader) {
    g.setColor(isActive() ? onColor : offColor);
    g.fillRect(panel_.x + 11, panel_.y + 35, 5, 5);
    const Area line{panel_.x + 22, panel_.y + 29, panel_.w - 34, 16};
    write(g, isActive() ? mFont::style15 : mFont::style10, isActive() ? "Đang bật" : "Đang tắt", line);
    // Both texts share one line, so the right one is left out when the panel is too narrow for
    // them.
    if (panel_.w >= 350) write(g, mFont::style10, "Tự lưu cài đặt", line, mFont::RIGHT);
  }
  for (int tab = 0; tab < int(frame_.tabs.size()); tab++) {
    const auto a = tabArea(tab);
    paintBox(g, a, tab == tab_ ? Paint::panelColor : Paint::darkColor, Paint::accentColor);
    Paint::paintShrunkToFit(g, mFont::style10, frame_.tabs.at(std::size_t(tab)), a.x + a.w / 2,
                            a.y + (a.h - mFont::style10->getHeight()) / 2 + 1, a.w - 6);
    if (tab != tab_) continue;
    g.setColor(Paint::goldColor);
    g.fillRect(a.x, a.y + a.h - 2, a.w, 2);
  }
  const int line = panel_.y + panel_.h - 25;
  g.setColor(Paint::accentColor);
  g.fillRect(panel_.x + 8, line, panel_.w - 16, 1);
  // A hint takes the place of the status as long as there is one.
  const auto explained = hint();
  Paint::paintShrunkToFit(g, explained.empty() ? mFont::style11 : mFont::style15,
                          explained.empty() ? status() : explained, panel_.x + panel_.w / 2, line + 7, panel_.w - 20);
}

// Needs an open list; paint() checks list_ before the call.
void SettingsScreen::paintList(mGraphics& g) {
  const auto& s = list_->scroll;
  const auto& a = list_->place;
  // The frame reaches 2 pixels beyond the list on each side, so it has to be painted before the
  // clip is set.
  paintBox(g, {a.x - 2, a.y - 2, a.w + 4, a.h + 4}, Paint::darkColor, Paint::goldColor);
  ClipScope inside(g, a.x, a.y, a.w, a.h);
  // Starts at the first option that is still visible. Scrolled by two and a half rows, it starts
  // at index 2, and the clip cuts off that row's upper half. A negative offset starts at 0.
  for (int i = std::max(0, s.offsetY / optionHeight); i < int(list_->options.size()); i++) {
    const Area row{a.x, a.y + i * optionHeight - s.offsetY, a.w, optionHeight};
    if (row.y >= a.y + a.h) break;
    if (i == list_->selected) {
      g.setColor(Paint::panelColor);
      g.fillRect(row.x, row.y, row.w, row.h);
    }
    const auto lines =
        mFont::style10->splitToArray(list_->options.at(std::size_t(i)).text, row.w - 12 - scrollBarWidth);
    // An option shows two lines at most; the rest of a longer text is left out.
    const int count = std::min(2, lines.size());
    // The lines are 11 pixels apart and centred together: in a row of 30, two lines start at 3 and
    // 14, a single one at 8.
    for (int k = 0; k < count; k++)
      write(g, mFont::style10, lines[k], {row.x + 8, row.y + (row.h - count * 11) / 2 + k * 11 - 1, row.w - 12, 12});
  }
}

void SettingsScreen::paint(mGraphics& g) {
  GameScr::instance()->paint(g);
  GameCanvas::resetTranslateClip(g);
  // A width of 0 means that the panel has no layout yet. Everything below uses its positions.
  if (panel_.w == 0) layout();
  paintFrame(g);
  {
    // The clip ends with this block, so the scroll bar and the list aren't cut off by it.
    ClipScope inside(g, scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH);
    for (int i = 0; i < int(controls_.size()); i++) {
      const auto place = onScreen(controls_.at(std::size_t(i)));
      // Skips controls that are wholly outside the view. With a view from 100 on, a control from
      // 90 to 114 is painted, one from 76 to 100 isn't.
      if (place.y < scroll_.viewY + scroll_.viewH && place.y + place.h > scroll_.viewY)
        paintControl(g, controls_.at(std::size_t(i)), i == selected_);
    }
  }
  paintScrollBar(g, scroll_);
  if (list_) paintList(g), paintScrollBar(g, list_->scroll);
  GameScr::instance()->paintToasts(g);
  mScreen::paint(g);
}
