/*
 * Builds a list of text lines and a row of effect icons once a tick, then paints and taps from
 * that stored result. updateInfoBlock clears the old lines, then lets the effects and the sections
 * take places from one column, top to bottom, so an earlier entry pushes the later ones down.
 * Painting only reads the stored state. The two notice lines also publish their places, which
 * touchNotices compares with the tap. The countdown comes from the server's message and is kept as
 * an end time.
 */
#include "screen/hud/info_block.h"

#include <algorithm>
#include <vector>

#include "auto/Handle.h"
#include "auto/modes/Buff.h"
#include "base/base.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/commands.h"
#include "screen/hud/clone_timer.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/status_bar.h"
#include "screen/hud/tracker.h"
#include "social/ChatManager.h"
#include "social/messages/open_messages.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "world/Effect.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
constexpr int left = 4, leastIconHeight = 20, timeHeight = 11, iconDistance = 26;
constexpr float timeFontSize = 6.2f;
constexpr int secondColumn = 150;
constexpr int beginnerLevel = 20;

struct Position {
  int x = 0, y = 0;
};
struct Line {
  std::string text;
  // Only a pointer to the font reference is kept until painting, so pass a lasting object such as
  // the static mFont styles, not a temporary.
  const Ref<mFont>* font;
  int mark;  // colour of the square before the text; -1: none
  Position place;
};
struct EffectIcon {
  int icon;
  std::string timeLeft;
};
struct State {
  enum { endsWithCharacter };
  std::vector<EffectIcon> effects;
  Position effectsPlace;
  int iconHeight = 0;  // height of the row of icons
  std::vector<Line> lines;
  std::int64_t timerEnd = 0;  // when the server's countdown ends, in ms; 0: none
};

// Places lines below each other. When they reach the movement controls, the further lines go into a second column
// beside the tracker.
class Column {
 public:
  explicit Column(int y) : y_(y) {}
  Position takePlace(int height) {
    // The switch happens at most once, because x_ differs from left afterwards. The entry that no
    // longer fits is itself the first one in the second column, as y_ is replaced before its
    // height is added.
    if (x_ == left && y_ + height > GameScr::moveControlsTop())
      x_ = std::max(secondColumn, GameScr::trackerRight() + left), y_ = topOfSecondColumn();
    y_ += height;
    return {x_, y_ - height};
  }

 private:
  static int topOfSecondColumn() {
    const auto toasts = GameScr::toastRoom();
    return toasts.y + toasts.h + 4;
  }
  int x_ = left, y_;
};

// Hands out places and stores what fits. Creating a Block drops the lines of the last tick, but
// the effects stay until addEffects replaces them.
class Block {
 public:
  Block(State& s, int y) : s_(s), column_(y) { s.lines.clear(); }
  void add(std::string text, const Ref<mFont>& font, int mark = -1) {
    const auto place = column_.takePlace(Paint::lineHeight);
    // A line that would reach the quick menu button is left out, though its place stays taken, so
    // the lines after it in that column don't fit either.
    if (place.y + Paint::lineHeight < GameScr::quickMenuButton().y)
      s_.lines.push_back({std::move(text), &font, mark, place});
  }
  void addBlinking(std::string text, int blinkFrom) {
    // The colour changes in a cycle of 10 ticks: blinkFrom 4 gives style13 on ticks 5 to 9, while
    // 7 gives it on ticks 8 and 9 only.
    add(std::move(text), GameCanvas::gameTick % 10 > blinkFrom ? mFont::style13 : mFont::style11);
  }
  // Adds a line about new messages. A tap on the line opens the messages.
  void addNotice(int row, std::string text, int blinkFrom) {
    const auto before = s_.lines.size();
    addBlinking(std::move(text), blinkFrom);
    // If add found no room, the row keeps the -1 from updateInfoBlock, so an unseen notice can't
    // be tapped.
    if (s_.lines.size() == before) return;
    GameScr::noticeRowX.at(std::size_t(row)) = s_.lines.back().place.x;
    GameScr::noticeRowY.at(std::size_t(row)) = s_.lines.back().place.y;
  }
  void addEffects();

 private:
  State& s_;
  Column column_;
};

// Collects the icons first, because the height of the row depends on the tallest one. Without
// effects it takes no place, and the lines below move up.
void Block::addEffects() {
  s_.effects.clear();
  const auto show = [&](int icon, int seconds) {
    // A negative number of seconds gives an icon without a time below it.
    s_.effects.push_back({icon, seconds >= 0 ? KavroUtil::formatDuration(seconds) : ""});
  };
  for (auto& effect : Char::ownChar()->effects) show(effect->template_->iconId, effect->secondsLeft());
  if (const auto clone = GameScr::getCloneTimer()) show(clone->icon, clone->seconds);
  if (s_.effects.empty()) return;
  // Starting again from the least height each tick lets the row shrink when a tall icon is gone.
  s_.iconHeight = leastIconHeight;
  for (auto& effect : s_.effects) s_.iconHeight = std::max(s_.iconHeight, SmallImage::getHeightOf(effect.icon));
  s_.effectsPlace = column_.takePlace(s_.iconHeight + timeHeight);
}

// The server doesn't say what its countdown is for, so only the time is shown.
void onTimer(Message& m) {
  // The cast comes before the multiplication, so a long countdown can't overflow an int. Keeping
  // the end instead of the seconds means that nothing has to count down each tick.
  tab<State>().timerEnd = mSystem::currentTimeMillis() + std::int64_t(m.reader().readInt()) * 1000;
}
const Incoming rows({{Cmd::Timer, onTimer}});

// ---- The lines, from the top
void addTimer(Block& block) {
  const auto left = tab<State>().timerEnd - mSystem::currentTimeMillis();
  if (left <= 0) return;
  // Rounds up to whole seconds: 1500 ms left gives 2499 / 1000 = 2, and 1 ms still gives 1, so a
  // running countdown never shows zero.
  block.add(mResources::time + " " + KavroUtil::formatDuration(int((left + 999) / 1000)), mFont::style10);
}

void addPoints(Block& block) {
  const auto own = Char::ownChar();
  // Level 20 still gets the reminder; from level 21 on it is gone, even if points are left.
  if (own->level > beginnerLevel) return;
  if (own->potentialPoints > 0)
    block.add(text("+", own->potentialPoints, " ", mResources::potentialPointsWord), mFont::style11);
  if (own->skillPoints > 0) block.add(text("+", own->skillPoints, " ", mResources::skillPointsWord), mFont::style11);
}

void addAutoPlay(Block& block) {
  const auto status = Handle::GetStatus();
  if (!status.empty()) block.addBlinking(status, 4);
  const auto buff = Buff::GetLeaderStatus();
  if (!buff.empty()) block.add(buff, mFont::style11);
}

void addMessages(Block& block) {
  if (const int senders = ChatManager::countNewSenders())
    block.addNotice(0, text("+", senders, " ", mResources::privateMessages), 4);
  const bool isClan = ChatManager::hasNewClanMessage(), isParty = ChatManager::hasNewPartyMessage();
  // Clan and party share row 1. The text is entry 0 if both have news, 1 for the clan alone and 2
  // for the party alone.
  if (isClan || isParty) block.addNotice(1, mResources::groupMessages[isClan && isParty ? 0 : isClan ? 1 : 2], 7);
}

// Adds the side on which the player or monster in focus fights in the war of the factions.
void addFaction(Block& block) {
  if (TileMap::getMapType() != MapType::faction) return;
  const auto own = Char::ownChar();
  const std::string* side = nullptr;
  // A focused player goes before a monster here, and one with another pkType gets no line. A
  // focused monster always gets one, since kinds other than 96, 97 and 93 count as neutral.
  if (const auto player = own->charFocus.get()) {
    if (player->pkType == Char::FACTION_4) side = &mResources::whiteFaction;
    if (player->pkType == Char::FACTION_5) side = &mResources::blackFaction;
    if (player->pkType == Char::FACTION_6) side = &mResources::yellowFaction;
  } else if (const auto mob = own->mobFocus.get()) {
    const int kind = mob->templateId;
    side = kind == 96   ? &mResources::blackFaction
           : kind == 97 ? &mResources::whiteFaction
           : kind == 93 ? &mResources::yellowFaction
                        : &mResources::neutral;
  }
  if (side) block.add(*side, mFont::style10);
}

std::string health(int hp, int maxHp) { return KavroUtil::groupDigits(hp) + "/" + KavroUtil::groupDigits(maxHp); }

// Adds one line for the first focus found, in the order monster, NPC, player. For monsters and
// players, a coloured square goes before the text.
void addTarget(Block& block) {
  const auto own = Char::ownChar();
  if (const auto mob = own->mobFocus.get()) {
    const int kind = mob->templateId;
    // Monsters of these three kinds are shown with name, level and ID, but without health.
    const bool hasHp = kind != 0 && kind != 142 && kind != 143;
    const auto mobTemplate = mob->getTemplate();
    auto line = text(mobTemplate ? mobTemplate->name : "", " (Lv ", mob->level, ", ID ", kind, ")");
    if (hasHp) line += ": " + health(mob->currentHp, mob->maxHp);
    block.add(std::move(line), mFont::style10, mob->hpBarColor());
  } else if (const auto npc = own->npcFocus.get()) {
    block.add(text(npc->template_->name, "[", npc->template_->npcTemplateId, "]"), mFont::style11);
  } else if (const auto player = own->charFocus.get()) {
    block.add(text(player->name, " lv", player->level, ": ", health(player->hp, player->maxHp)), mFont::style10,
              player->getClassColor());
  }
}

// Picks the counters by map type. The map numbers 114 to 116 count only if the type is neither
// achievement nor faction, because those are tested first.
void addCounters(Block& block) {
  const auto add = [&](const std::string& name, int value) {
    block.add(text(name, ": ", KavroUtil::groupDigits(value)), mFont::style10);
  };
  const int type = TileMap::getMapType(), map = TileMap::getMapId();
  if (type == MapType::achievement) {
    add(mResources::achievement, Char::ownChar()->achievement);
    add(mResources::maximum, Char::ownChar()->achievementMax);
  } else if (type == MapType::faction) {
    const auto& ranks = mResources::rankNames;
    add(mResources::accumulated, Char::getSeasonScore());
    // A tier beyond the list shows the last rank name: with 5 names, tier 7 becomes index 4.
    block.add(ranks[std::min(Char::seasonTier(), ranks.size() - 1)], mFont::style10);
  } else if (type == MapType::season || (map >= 114 && map <= 116)) {
    add(mResources::accumulated, Char::getSeasonScoreAlt());
  }
}

struct Section {
  std::string_view tag;
  void (*add)(Block& block);
};
// The order here is the order on the screen and also the priority: when room runs out, the last
// sections lose their lines first. The tag is the name passed to guard, which runs each section
// separately.
constexpr Section sections[] = {{"timer", addTimer},       {"points", addPoints},   {"automatic play", addAutoPlay},
                                {"messages", addMessages}, {"faction", addFaction}, {"target", addTarget},
                                {"counters", addCounters}};

void paintEffects(mGraphics& g, const State& s) {
  int x = s.effectsPlace.x + 12;
  // This is the bottom edge of the icons, so icons of different heights stand on one line and the
  // times start just below it. With the row at x = 4, the icon centres are at 16, 42 and 68.
  const int y = s.effectsPlace.y + s.iconHeight;
  for (auto& effect : s.effects) {
    SmallImage::drawSmallImage(g, effect.icon, x, y, 0, mGraphics::BOTTOM_CENTER);
    mFont::style10->drawStringShadowScaled(g, effect.timeLeft, x, y + 1, mFont::CENTER, mFont::style8, timeFontSize);
    x += iconDistance;
  }
}

void paintLine(mGraphics& g, const Line& line) {
  auto [x, y] = line.place;
  if (line.mark != -1) {
    g.setColor(line.mark);
    g.fillRect(x, y + 5, 5, 5);
    g.setColor(0);
    g.drawRect(x, y + 5, 5, 5);
    x += 12;
  }
  (*line.font)->drawStringShadow(g, line.text, x, y, mFont::LEFT, mFont::style8);
}
}  // namespace

namespace GameScr {
void updateInfoBlock() {
  // The tracker is updated before trackerBottom() is read below, since the lines start there.
  guard("tracker", updateTracker);
  // Must come before the sections, which only set the rows they show; a notice that is gone would
  // otherwise keep its place for taps.
  noticeRowX.fill(-1), noticeRowY.fill(-1);
  Block block(tab<State>(), trackerBottom());
  guard("effects", [&] { block.addEffects(); });
  for (auto& section : sections) guard(section.tag, [&] { section.add(block); });
}

// With 0 the remaining time is negative, so addTimer adds no line from the next update on.
void endServerTimer() { tab<State>().timerEnd = 0; }

bool touchNotices() {
  // The order must match the row numbers that addMessages passes to addNotice: 0 private, 1 group.
  void (*const read[])() = {GameScr::readPrivateMessages, GameScr::readGroupMessages};
  for (std::size_t row = 0; row < std::size(read); row++) {
    if (noticeRowX.at(row) < 0 || !Area{noticeRowX.at(row), noticeRowY.at(row), 100, Paint::lineHeight}.isTapped())
      continue;
    GameCanvas::consumeTap();
    read[row]();
    return true;
  }
  return false;
}

void paintInfoBlock(mGraphics& g) {
  // Only painting stops here; updateInfoBlock has no such test, so the lines are current when they
  // appear again.
  if (GameCanvas::getMenu()->isShowing || InfoDlg::isWaiting() || isAnyPanelOpen()) return;
  paintTracker(g);
  const auto& s = tab<State>();
  paintEffects(g, s);
  for (auto& line : s.lines) paintLine(g, line);
}
}  // namespace GameScr
