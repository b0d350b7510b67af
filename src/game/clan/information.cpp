// The first tab of the clan panel: facts about the clan, its five skills and its notice.
#include <algorithm>
#include <vector>

#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/Clan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
void askContribution();
// The skills' icons follow one another from 1692 to 1696, so skill i has firstSkillIcon + i.
constexpr int skills = 5, firstSkillIcon = 1692, lockedIcon = 1697;
constexpr int skillStep = 28;
// These are values of getPanelFocus(). Tabs must stay 0, the focus of the clan panel's row of
// tabs, and Skills 1, the focus given on entering a tab. Neighbours must differ by one, since the
// keys up and down add or subtract 1.
enum Focus { Tabs, Skills, Lines };

// ---- Layout
Area skillArea(int i) { return {getPopupX() + 18 + i * skillStep, getPopupY() + 32, skillStep - 2, skillStep - 2}; }
Area contributeArea() {
  const int w = mScreen::commandWidth;
  return {getPopupX() + getPopupWidth() - w - 17, getPopupY() + 34, w, 22};
}
Area linesArea() { return {getPopupX() + 7, getPopupY() + 60, getPopupWidth() - 14, getPopupHeight() - 66}; }
// The columns leave room for the dividing line: in a panel 430 wide, the left one covers 8 to 213,
// the line stands at 215 and the right one starts at 217.
Area leftColumn() { return {getPopupX() + 8, getPopupY() + 61, getPopupWidth() / 2 - 9, getPopupHeight() - 67}; }
Area rightColumn() {
  const int half = getPopupWidth() / 2;
  return {getPopupX() + half + 2, getPopupY() + 61, getPopupWidth() - half - 11, getPopupHeight() - 67};
}

// A clan object whose name is still empty counts as no clan, so the tab then shows the message and
// ignores input.
bool hasClan() {
  const auto own = Char::getClan();
  return own && !own->name.empty();
}

// ---- Painting
struct Line {
  std::string text;
  Ref<mFont> font = mFont::style10;
};

// The labels are picked by index, not in sequence, so a change to mResources::clanInfo must keep
// its positions. The limit of members grows by 5 with the level: 50 at level 1, 60 at level 3.
// Entries without a font of their own use style10.
std::vector<Line> describe(const Clan& c) {
  const auto& label = mResources::clanInfo;
  const auto xu = [](const std::string& name, int amount) { return text(name, KavroUtil::groupDigits(amount), " Xu"); };
  const auto left = [](const std::string& name, int count) { return text(name, count, " ", mResources::timesWord); };
  return {{text(label[0], c.name), mFont::style4},
          {text(label[1], c.leaderName), mFont::style9},
          {text(label[2], c.memberCount, "/", c.level * 5 + 45)},
          {text(label[3], c.level)},
          {text(label[4], KavroUtil::groupDigits(c.exp), "/", KavroUtil::groupDigits(c.expNext))},
          {xu(label[5], c.budget)},
          {xu(label[8], c.upkeepFee)},
          {xu(label[9], c.upgradeFee)},
          {left(label[10], c.territoryEntriesLeft)},
          {left(label[12], c.cardUsesLeft)},
          {text(label[6], c.foundedText)}};
}

void paintSkills(mGraphics& g, const Clan& c) {
  for (int i = 0; i < skills; i++) {
    const auto cell = skillArea(i);
    g.setColor(Paint::listBackColor);
    g.fillRect(cell.x, cell.y, cell.w, cell.h);
    // Skills open from left to right, so a count is enough: with openSlots 2, skills 0 and 1 show
    // their icons and the other three the lock.
    SmallImage::drawSmallImage(g, i < c.openSlots ? firstSkillIcon + i : lockedIcon, cell.x + cell.w / 2 + 1,
                               cell.y + cell.h / 2 + 1, 0, mGraphics::CENTER);
    g.setColor(getPanelFocus() == Skills && i == getItemSelect() ? Paint::lightColor : Paint::cellBorder);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
  }
}

void paintDescription(mGraphics& g, const Clan& c) {
  const auto place = leftColumn();
  const ClipScope inside(g, place.x, place.y, place.w, place.h);
  // Text starts above the column by the scrolled distance, and the clip hides what sticks out.
  const int top = place.y - panel::rows().offset();
  int y = top;
  for (auto& line : describe(c)) y = paintLines(g, *line.font, line.text, place.x + 10, y, place.w - 12);
  auto& rows = panel::rows();
  // Long entries wrap, so the number of rows is known only after painting: the painted height
  // divided by the line height. The arrow below needs this placement to find its row.
  rows.place(place, (y - top) / Paint::lineHeight, Paint::lineHeight);
  if (getPanelFocus() == Lines)
    SmallImage::drawSmallImage(g, SmallImage::arrow, place.x + 2, rows.row(rows.selected()).y + 2, 0, 0);
  rows.paintBar(g);
}

void paintNotice(mGraphics& g, const Clan& c) {
  const auto place = rightColumn();
  // The notice has a list of its own, so it scrolls independently of the description in rows().
  auto& rows = panel::rows(1);
  const ClipScope inside(g, place.x, place.y, place.w, place.h);
  const int top = place.y - rows.offset();
  const int end = paintLines(g, *mFont::style11, c.notice, place.x + 6, top + 2, place.w - 8);
  // The division drops the 2 pixels of top margin contained in the height.
  rows.place(place, (end - top) / Paint::lineHeight, Paint::lineHeight);
  rows.paintBar(g);
}

// Paints what the selected skill does, or what it costs the clan to open the skill.
void paintSkillInfo(mGraphics& g, const Clan& c) {
  const auto place = rightColumn();
  // The selected item is state shared by the whole panel, so it is limited here before it indexes
  // the texts.
  const int i = std::clamp(getItemSelect(), 0, skills - 1);
  const bool isOpen = i < c.openSlots;
  g.setColor(Paint::darkColor);
  g.fillRect(place.x, place.y + 1, place.w, place.h - 2);
  int y = place.y + 4;
  for (auto& line : (isOpen ? mResources::clanUnlocked : mResources::clanUnlocks)[i])
    y = paintLines(g, isOpen ? *mFont::style11 : *mFont::style10, line, place.x + 6, y, place.w - 10);
}

void paint(mGraphics& g) {
  if (!hasClan())
    return mFont::style10->drawString(g, mResources::noInformation, getPopupX() + getPopupWidth() / 2, getPopupY() + 40,
                                      mFont::CENTER);
  const auto& own = *Char::getClan();
  paintSkills(g, own);
  panel::paintButton(g, contributeArea(), mResources::clanMenu[3]);
  g.setColor(Paint::lineColor);
  const auto frame = linesArea();
  g.drawRect(frame.x, frame.y, frame.w, frame.h);
  g.fillRect(getPopupX() + getPopupWidth() / 2, frame.y, 1, frame.h);
  paintDescription(g, own);
  // Both use the right column, so the notice is hidden as long as a skill's text is open.
  getIsItemInfoOpen() ? paintSkillInfo(g, own) : paintNotice(g, own);
}

// ---- Choosing
void updateKeys() {
  const auto screen = instance();
  const auto me = Char::ownChar();
  if (clan::isOfficer()) screen->left = make<Command>(clan::roleName(me->clanRole), clan::openOfficeMenu);
  // Does the same as the button painted above the notice; any member may contribute, while the
  // left key is for officers.
  if (!me->clanName.empty()) screen->center = make<Command>(mResources::clanMenu[3], askContribution);
}

void askContribution() {
  // The amount must lie between 1 and the coins the character has when the question opens.
  GameCanvas::askNumber(mResources::enterXuToContribute,
                        {1, Char::ownChar()->coins, mResources::notEnoughXuToContribute},
                        [](int amount) { Service::GetCurrent()->contributeClanXu(amount); });
}

void showSkill(int i) {
  setPanelFocus(Skills);
  setItemSelect(i);
  setIsItemInfoOpen(true);
  Sound::click();
}

bool tapSkill() {
  // After the loop, i equals skills if no cell was tapped.
  int i = 0;
  while (i < skills && !skillArea(i).isTapped()) i++;
  if (i < skills) showSkill(i);
  return i < skills;
}

void moveAlongSkills() {
  // Goes round at both ends: right from 4 gives (4 + 1 + 5) % 5 = 0, left from 0 gives 4. Moving
  // also opens the skill's text.
  if (const int aside = int(keys::takeRight()) - int(keys::takeLeft()); aside != 0)
    return showSkill((getItemSelect() + aside + skills) % skills);
  const int down = int(keys::takeDown()) - int(keys::takeUp());
  if (down == 0) return;
  // Up gives 1 - 1 = Tabs, down gives 1 + 1 = Lines. Closing the skill's text brings the notice
  // back.
  setPanelFocus(Skills + down);
  setIsItemInfoOpen(false);
}

void handle() {
  if (!hasClan()) return;
  if (contributeArea().isTapped()) {
    GameCanvas::clearPointer();
    return askContribution();
  }
  const bool isTap = GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease();
  // Returns before the next line, which would otherwise close the text that this very tap has
  // opened. A tap anywhere else closes it and can still select a row below.
  if (tapSkill()) return GameCanvas::clearPointer();
  if (isTap && getIsItemInfoOpen()) setIsItemInfoOpen(false);
  if (getPanelFocus() == Skills) moveAlongSkills();
  clan::chooseRow(Lines);
  // The notice is only scrolled; it has no selected row and takes no focus.
  panel::rows(1).update();
}

}  // namespace

const clan::Tab clan::information{paint, updateKeys, handle};
