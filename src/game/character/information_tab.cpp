// The tab with the name, values and records of a character, in two columns.
#include <algorithm>
#include <string>
#include <vector>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "world/NClass.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
// The frame begins 33 pixels below the panel's top and is 40 lower than the panel, which leaves 7
// pixels below it.
constexpr int contentTop = 33, contentMargin = 40;

// A line without a font of its own is painted in style10.
struct Line {
  std::string text;
  Ref<mFont> font = mFont::style10;
};
using Lines = std::vector<Line>;

// The numbers are positions in characterInfo, so both must change together. Label 4 isn't used,
// since the school is a complete text by itself. The attack is shown as a range from about nine
// tenths to the full value: 105 gives "95-105".
Lines identityLines(const Char& c) {
  const auto& label = mResources::characterInfo;
  // Without a class, the label stands alone.
  const auto className = c.nClass ? c.nClass->name : "";
  Lines lines{{text(label[0], c.name), mFont::style7},
              {text(label[1], c.pkPoints)},
              {text(label[2], c.level)},
              {text(bilingual("Toàn Năng: ", "Power: "), c.getCombatPowerText()), mFont::style9},
              {text(label[3], className), mFont::style9},
              {mResources::schools[c.getClassGroup()], mFont::style9},
              {text(label[5], c.hp, "/", c.maxHp)},
              {text(label[6], c.mp, "/", c.maxMp)},
              {text(label[7], c.getSpeed())},
              {text(label[8], c.attack - c.attack / 10, "-", c.attack)}};
  // The ten values below take labels 9 to 18 in turn, so their order must match that of the
  // labels.
  int next = 9;
  for (int value : {c.fireResist, c.iceResist, c.windResist, c.damageReduction, c.accuracy, c.dodge, c.critical,
                    c.meleeReflect, c.strongCounter, c.weakCounter})
    lines.push_back({text(label[next++], value)});
  return lines;
}

// The lines aren't in the order of characterRecords, so each one names its label. A character
// without a clan gets the text notYet instead of an empty name.
Lines recordLines(const Char& c) {
  const auto& label = mResources::characterRecords;
  const auto times = [&](int row, int count) { return text(label[row], count, " ", mResources::timesWord); };
  Lines lines{{text(label[15], c.clanName.empty() ? mResources::notYet : c.clanName), mFont::style7},
              {text(label[0], c.activityPoints)},
              {text(label[11], c.dailyTasksDone, "/20"), mFont::style9},
              {times(12, c.beastHuntsLeft), mFont::style9},
              {times(16, c.caveEntriesLeft), mFont::style9},
              {text(label[13], c.potentialBooksRead)},
              {text(label[14], c.skillBooksRead)},
              {times(18, c.windCakesEaten)},
              {times(19, c.iceCakesEaten)},
              {text(label[17], c.starPoints)}};
  // Labels 1 to 10 belong to the ten reputations, in the order of this list.
  int next = 1;
  for (int value : {c.reputationWeapon, c.reputationNecklace, c.reputationRing, c.reputationPendant, c.reputationAmulet,
                    c.reputationHat, c.reputationArmor, c.reputationGloves, c.reputationPants, c.reputationShoes})
    lines.push_back({text(label[next++], value)});
  return lines;
}

// The list of rows belongs to the column and keeps its scroll position between frames, while the
// lines are built again for each frame. It is placed before painting, because the panel's size and
// the number of lines set what it can show.
void paintColumn(mGraphics& g, int column, const Lines& lines, int x, int width) {
  auto& rows = panel::rows(column);
  rows.place({x, getPopupY() + contentTop + 2, width, getPopupHeight() - contentMargin - 4}, int(lines.size()),
             Paint::lineHeight);
  rows.paint(g, [&](int row, const Area& place) {
    const auto& line = lines[std::size_t(row)];
    line.font->drawString(g, line.text, place.x + 7, place.y + 1, mFont::LEFT);
  });
}

void paint(mGraphics& g) {
  const int x = getPopupX(), y = getPopupY(), width = getPopupWidth(), half = width / 2;
  g.setColor(Paint::cellBorder);
  g.drawRect(x + 2, y + contentTop, width - 6, getPopupHeight() - contentMargin);
  g.fillRect(x + half, y + contentTop, 1, getPopupHeight() - contentMargin + 1);
  const auto shown = getViewedChar();
  paintColumn(g, 0, identityLines(*shown), x + 2, half - 2);
  paintColumn(g, 1, recordLines(*shown), x + half + 1, half - 5);
}

// This tab sets no commands, but CharTab takes a function here.
void updateKeys() {}

void handle() {
  // 1 for down, -1 for up, and 0 if neither or both are pressed.
  const int step = int(keys::takeDown()) - int(keys::takeUp());
  // Up at the top of the list gives the focus back instead of scrolling.
  if (step < 0 && getPanelFocus() > 0 && panel::rows().offset() <= 0) return selectCharCell(-1);
  // The keys scroll both columns by the same step. After that, each column updates by itself, so
  // the two can have different positions.
  for (int column : {0, 1}) {
    panel::rows(column).scrollSteps(step);
    panel::rows(column).update();
  }
}

// Ties the three functions to the Information tab. Nothing else here calls them.
const CharTab rows{{CharTab::Information, paint, updateKeys, handle}};
}  // namespace
