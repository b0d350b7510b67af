// The tab with the skills of the character's class on the left and the four potentials on the right. Their cells are
// numbered together: first the skills, then the potentials.
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/character/potentials.h"
#include "game/fight/skill_slots.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/clone.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void openAssignMenu(const Value& t);
void skillMenu(const Value& t);
void addSkill(const Value& t);
void addSkillPoints(const Value& t);
void skillPointsTyped(const Value& t);
void assignToKey(const Value& t);
void assignToBar(const Value& t);

constexpr int textWidth = 165, mostSkillPoints = 127;

Char& own() { return *Char::ownChar(); }
// The empty array is static so that the returned reference stays valid when the character has no
// class.
const Array<Ref<SkillTemplate>>& skills() {
  static const Array<Ref<SkillTemplate>> none;
  return own().nClass ? own().nClass->skillTemplates : none;
}
Ref<SkillTemplate> selectedSkill() {
  const int cell = getItemSelect();
  return cell >= 0 && cell < skills().size() ? skills()[cell] : nullptr;
}
// With 6 skills, cell 8 gives potential 2, while cell 4 gives -2, which potentials::paint takes as
// no selection.
int selectedPotential() { return getItemSelect() - skills().size(); }  // below 0: none

// ---- Positions
int middle() { return getPopupX() + getPopupWidth() / 2; }
Area potentialList() {
  const int h = getPopupHeight();  // in a low panel, the list keeps its height, and the hint below has less room
  // A popup 240 high gives max(148, 80) = 148, one of 150 gives max(58, 80) = 80, and one of 100
  // gives max(8, 50) = 50.
  return {middle() + 5, getPopupY() + 46, getPopupWidth() / 2 - 10, std::max(h - 92, std::clamp(h - 50, 0, 80))};
}

// ---- The description of a skill
class Lines {
 public:
  Lines(mGraphics& g, int x, int y) : g_(g), x_(x), y_(y), top_(y) {}
  // The next text starts where paintLines ended, so a text that wraps takes the room it needs, and
  // count() includes its extra lines.
  void write(const Ref<mFont>& font, const std::string& line) { y_ = paintLines(g_, *font, line, x_, y_, textWidth); }
  int count() const { return (y_ - top_) / Paint::lineHeight; }

 private:
  mGraphics& g_;
  int x_, y_, top_;
};

void writeLevel(Lines& out, const SkillTemplate& t, const Skill& skill) {
  const auto& font = own().level < skill.level ? mFont::style13 : mFont::style10;
  out.write(font, text(r::requiresLevel, " ", skill.level));
  // Type 0 leaves out the lines about use; updateKeys doesn't offer to assign such a skill either.
  if (t.type != 0) {
    out.write(mFont::style10, text(r::affects, ": ", skill.maxTargets));
    out.write(mFont::style10, text(r::mpCost, ": ", skill.manaUse));
    out.write(mFont::style10, text(r::range, ": ", skill.dx));
    out.write(mFont::style10, text(r::castInterval, ": ", skill.getCooldownText(), " ", r::second));
  }
  for (auto& option : skill.options)
    if (option) out.write(mFont::style10, option->getText());
}

// The level to show after the learned one, which is found by its skillId. Null if that is the last
// level or isn't in the list. For a skill not learned yet it is the second entry, or the first if
// there is just one.
Ref<Skill> nextLevel(const SkillTemplate& t, const Ref<Skill>& learned) {
  if (!learned) return t.levels.empty() ? nullptr : t.levels[t.levels.size() > 1 ? 1 : 0];
  const auto now = std::ranges::find_if(t.levels, [&](auto& level) { return level->skillId == learned->skillId; });
  return now == t.levels.end() || now + 1 == t.levels.end() ? nullptr : *(now + 1);
}

void writeSkill(Lines& out, const Ref<SkillTemplate>& t) {
  const auto learned = own().findSkill(t);
  out.write(learned ? mFont::style7 : mFont::style1, t->name);
  for (auto& line : t->description) out.write(mFont::style10, line);
  out.write(mFont::style10, r::skillKinds[t->type]);
  out.write(mFont::style10, text(r::maximumLevel, ": ", t->maxPoint));
  const bool isHighest = learned && learned->point >= t->maxPoint;
  if (learned) {
    out.write(mFont::style14, isHighest ? r::maximumLevelReached : r::format(r::currentLevel, text(learned->point)));
    writeLevel(out, *t, *learned);
  }
  // At maxPoint no further level is shown, even if the template lists one.
  const auto next = isHighest ? nullptr : nextLevel(*t, learned);
  if (!next) return;
  out.write(mFont::style13, r::format(r::nextLevel, text(next->point)));
  writeLevel(out, *t, *next);
}

// ---- Painting
void paintIcons(mGraphics& g) {
  const int x = getPopupX() + 5, y = getPopupY() + 45, step = cellSize + 2, width = getPopupWidth() / 2 - 10;
  g.setColor(0);
  g.fillRect(x, y, width, cellSize + 1);
  g.setColor(Paint::cellBorder);
  g.drawRect(x, y, width, cellSize + 1);
  auto& scroll = getPanelScroll();
  scroll.setStyle(skills().size(), step, x + 1, y, width - 2, cellSize + 2, false);
  scroll.setClip(g);
  for (int i = 0; i < skills().size(); i++) {
    const int left = x + i * step;
    SmallImage::drawSmallImage(g, skills()[i]->getPictureId(), left + step / 2, y + cellSize / 2 + 1, 0,
                               mGraphics::CENTER);
    if (i != getItemSelect()) continue;
    g.setColor(Paint::lightColor);
    g.drawRect(left + 2, y + 2, cellSize - 2, cellSize - 3);
  }
  // Ends the clip and shift of the scroll, so the bar below is placed relative to the frame and
  // not to the icons.
  GameCanvas::resetTranslateClip(g);
  if (scroll.maxX <= 0) return;  // all icons fit; otherwise a bar shows that there are more
  // The bar relates to the frame as the frame does to the whole row of icons: a width of 165 and a
  // maxX of 165 give 27225 / 330 = 82. The minimum of 12 keeps it visible with many icons.
  const int bar = std::max(12, width * width / (width + scroll.maxX));
  g.setColor(Paint::goldColor);
  // Clamping keeps the bar in the frame if the icons are dragged past an end. Offset 0 puts it at
  // the left edge, and maxX puts its right end at x + width.
  g.fillRect(x + std::clamp(scroll.offsetX, 0, scroll.maxX) * (width - bar) / scroll.maxX, y + cellSize, bar, 2);
}

void paintDetails(mGraphics& g) {
  const int x = getPopupX() + 5, y = getPopupY() + cellSize + 49, width = getPopupWidth() / 2 - 10;
  const int height = getPopupY() + getPopupHeight() - y - 6;
  g.setColor(Paint::accentColor);
  g.drawRect(x, y, width, height);
  const auto skill = selectedSkill();
  if (!skill) return panel::paintHint(g, {x, y, width, height}, r::chooseSkill);
  auto& rows = panel::rows();
  const ClipScope inside(g, x, y + 1, width, height - 1);
  // The text starts higher by the scroll offset, and the clip hides what leaves the box.
  Lines lines(g, x + 5, y + 3 - rows.offset());
  writeSkill(lines, skill);
  // The number of lines is known only once the text has been painted, so the rows are placed last.
  // The offset used above therefore still comes from the layout before this one.
  rows.place({x, y + 1, width, height - 2}, lines.count() + 1, Paint::lineHeight);
  rows.paintBar(g);
}

void paint(mGraphics& g) {
  const int left = getPopupX(), right = left + getPopupWidth();
  mFont::style7->drawString(g, r::skillPointsCaption, left + 10, getPopupY() + 30, mFont::LEFT);
  mFont::style7->drawString(g, text(own().skillPoints), middle() - 10, getPopupY() + 30, mFont::RIGHT);
  potentials::paintPoints(g, middle() + 10, getPopupY() + 30, right - middle() - 20);
  paintIcons(g);
  paintDetails(g);
  potentials::paint(g, potentialList(), selectedPotential());
}

// ---- Choosing
void updateKeys() {
  const auto screen = instance();
  if (getPanelFocus() == 0) return;
  if (selectedPotential() >= 0) {
    screen->left = potentials::addKey(selectedPotential());
    return;
  }
  const auto t = selectedSkill();
  const auto learned = t ? own().findSkill(t) : nullptr;
  if (!learned) return;
  if (learned->point < t->maxPoint) screen->left = make<Command>(r::addPoint, skillMenu, t);
  if (t->type != 0) screen->center = make<Command>(r::assign, openAssignMenu, t);
}

void select(int cell) {
  // Another tap on the focused cell keeps the place to which the description was scrolled.
  if (cell == getItemSelect() && getPanelFocus() > 0) return;
  panel::rows().toTop();
  selectCharCell(cell);
  Sound::click();
}

void handle() {
  const int count = skills().size();
  if (moveCharCell(count + potentials::count, 1)) {
    panel::rows().toTop();
    // Brings the chosen icon into view. For a potential that is the last skill: with 6 skills,
    // cell 8 is clamped to 5. Without skills, the inner max keeps the upper bound of the clamp
    // from falling below the lower one.
    getPanelScroll().moveTo(std::clamp(getItemSelect(), 0, std::max(0, count - 1)) * (cellSize + 2));
  }
  if (const int tapped = potentials::tapped(potentialList()); tapped >= 0) {
    // The first tap selects a potential and a tap on the selected one opens its menu, so this must
    // be known before select changes the selection.
    const bool isSecondTap = getPanelFocus() > 0 && getItemSelect() == count + tapped;
    GameCanvas::clearPointer();
    return isSecondTap ? potentials::addKey(tapped)->performAction() : select(count + tapped);
  }
  panel::rows().update();
  const auto touch = getPanelScroll().updateKey();
  if (touch.isFinish && touch.selected >= 0 && touch.selected < count) select(touch.selected);
}

// ---- Spending points
void spendOnSkill(const Value& param, int points) {
  const auto t = param.object<SkillTemplate>();
  // typedPoints lets up to 32767 through, so the lower limit for skills is tested here: 130 typed
  // with 200 available passes there and is refused here.
  if (points > mostSkillPoints) return GameCanvas::startOKDlg(r::valueInvalid);
  // A 0 comes from typedPoints, which has already told the player what was wrong.
  if (!t || points <= 0) return;
  // Points can't be put into a clone skill from here: the player gets a message, and nothing is
  // sent.
  if (isCloneSkill(t->id))
    return InfoMe::showSystemMessage("Kage Bunshin tăng theo cấp phân thân: 10 cấp/1 điểm, tối đa 10.");
  if (awaited::tryBegin(awaited::Points)) Service::GetCurrent()->addSkillPoints(t->id, points);
}

void openAssignMenu(const Value& t) {
  MyVector<Command> entries;
  entries.addElement(make<Command>(r::assignSkill[0], assignToKey, t));
  entries.addElement(make<Command>(r::assignSkill[1], assignToBar, t));
  GameCanvas::getMenu()->startAt(entries);
}

void skillMenu(const Value& t) { openPointsMenu(addSkill, addSkillPoints, t); }
void addSkill(const Value& t) { spendOnSkill(t, 1); }
void addSkillPoints(const Value& t) { askPoints(skillPointsTyped, t); }
// The available points are read when the player confirms the number, not when the menu was opened.
void skillPointsTyped(const Value& t) { spendOnSkill(t, typedPoints(own().skillPoints)); }
void assignToKey(const Value& t) { showKeySlotMenu(t.object<SkillTemplate>()); }
void assignToBar(const Value& t) { showOnscreenSlotMenu(t.object<SkillTemplate>()); }
const CharTab rows{{CharTab::Skills, paint, updateKeys, handle}};
}  // namespace
