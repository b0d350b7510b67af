// Single values of the own character: life, level, points and money.
#include "base/math.h"
#include "base/text.h"
#include "game/character/experience.h"
#include "game/goods/trade.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/items/receive_notices.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "screen/hud/Info.h"
#include "screen/hud/clone_timer.h"
#include "screen/key_sequence.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/hit_effects.h"
#include "world/game_tables.h"

namespace {
constexpr int classEffect = 61, pkEffect = 21;

// Used by three handlers whose messages have the potentials at different places, so each must call
// it at the right point between its own reads.
void readPotentials(myReader& in, Char& c) {
  c.potentials[0] = in.readShort();
  c.potentials[1] = in.readShort();
  c.potentials[2] = in.readInt();
  c.potentials[3] = in.readInt();
}

void onClassChange(Message& m) {
  auto own = Char::ownChar();
  own->readSpeedMaxHpMp(m);
  readPotentials(m.reader(), *own);
  own->playCharEffectB(classEffect);
  own->nClass = GameScr::classes[m.reader().readByte()];
  own->skillPoints = m.reader().readShort();
  own->potentialPoints = m.reader().readShort();
  // The skills of the former class are dropped, and this message brings no new ones. With the
  // selection cleared too, onSkills can select the first attack skill of the next list.
  own->skills.removeAllElements();
  own->shortcutSkills.removeAllElements();
  own->selectedSkill = nullptr;
}

// Takes new maximums, but doesn't fill up life and mana as onPotentials does. The potentials come
// last here, while onClassChange reads them right after the maximums.
void onLevelChange(Message& m) {
  auto own = Char::ownChar();
  own->readSpeedMaxHpMp(m);
  own->totalExp = m.reader().readLong();
  // The message has the total experience and not a gain, so it replaces the old total.
  GameScr::setOwnExp(own->totalExp, true);
  own->skillPoints = m.reader().readShort();
  own->potentialPoints = m.reader().readShort();
  readPotentials(m.reader(), *own);
}

void onPotentials(Message& m) {
  auto own = Char::ownChar();
  own->readSpeedMaxHpMp(m);
  // Only a living character is filled up to the new maximums, since a dead one would otherwise get
  // life without a revival.
  if (!own->isDead()) {
    setHp(*own, own->maxHp);
    own->mp = own->maxMp;
  }
  own->potentialPoints = m.reader().readShort();
  readPotentials(m.reader(), *own);
}

void onMoneyAndLife(Message& m) {
  auto own = Char::ownChar();
  readOwnXu(m.reader());
  // The order of the list is the order in the message, after the xu that readOwnXu has taken.
  for (int* value : {&own->yen, &own->goldBars, &own->hp, &own->mp}) *value = m.reader().readInt();
  setHp(*own, own->hp);
  own->isHudHidden = m.reader().readByte() == 1;
  // Forgets the keys pressed so far, so that a sequence begun before the HUD was hidden isn't
  // continued.
  if (own->isHudHidden) GameScr::resetKeySequence();
}

// Moves coins between the character and its box, so the sum of both stays the same. An amount of
// 500 takes 500 from coins and adds it to storedCoins, and -500 does the reverse. The amount has
// 64 bits, so that even the smallest int can be negated without overflow.
void moveToBox(std::int64_t amount) {
  auto own = Char::ownChar();
  addTo(own->coins, -amount);
  addTo(own->storedCoins, amount);
}

void onLuongReceived(Message& m) {
  auto own = Char::ownChar();
  const int amount = m.reader().readInt();
  // The amount is a gain and is added, while the GoldBars message replaces the whole value.
  addTo(own->goldBars, amount);
  GameScr::startFlyText(text("+", amount), own->getX(), own->getY() - own->height - 10, 0, -2, mFont::FLY_TEXT_6);
  // The setting hides only the message. The money is already added and the rising text is already
  // shown.
  if (GameScr::getHideReceiveNotice()) return;
  InfoMe::showSystemMessageStyled(text(mResources::youReceive, " ", amount, " ", mResources::luongWord),
                                  mFont::style11);
}

// Sets the same value as the PkPoints row, but also tells the player and plays an effect.
void onPkPoints(Message& m) {
  auto own = Char::ownChar();
  own->pkPoints = m.reader().readByte();
  Info::addInfo(text(mResources::yourAggression, " ", own->pkPoints), 15, mFont::style11);
  own->playCharEffectB(pkEffect);
}

void onAchievement(Message& m) {
  const auto own = Char::ownChar();
  // Both numbers are unsigned, so values from 32768 to 65535 don't turn negative.
  own->achievement = m.reader().readUnsignedShort();
  own->achievementMax = m.reader().readUnsignedShort();
}

// Life goes through setHp, while mana is simply assigned. XuFromBox uses moveToBox with the amount
// negated, after widening it.
const Incoming rows({{Cmd::ClassChange, onClassChange},
                     {Cmd::LevelChange, onLevelChange},
                     {Cmd::MoneyAndLife, onMoneyAndLife},
                     {Cmd::OwnHp, [](Message& m) { setHp(*Char::ownChar(), m.reader().readInt()); }},
                     {Cmd::OwnMp, [](Message& m) { Char::ownChar()->mp = m.reader().readInt(); }},
                     {Cmd::PotentialPoints, onPotentials},
                     {Cmd::XuToBox, [](Message& m) { moveToBox(m.reader().readInt()); }},
                     {Cmd::XuFromBox, [](Message& m) { moveToBox(-std::int64_t{m.reader().readInt()}); }},
                     {Cmd::PkPoints,
                      [](Message& m) {
                        Char::ownChar()->pkPoints = m.reader().readByte();
                        // Drops the focused character along with the change, which onPkPoints
                        // doesn't do.
                        Char::ownChar()->charFocus = nullptr;
                      }},
                     {Cmd::GoldBars, [](Message& m) { Char::ownChar()->goldBars = m.reader().readInt(); }},
                     {Cmd::ReceivedLuong, onLuongReceived},
                     {Cmd::Achievement, onAchievement},
                     {Cmd::CloneTimer, [](Message& m) { GameScr::setCloneTimer(m.reader().readInt()); }}});

// The two season scores are kept for the class Char as a whole, so their handlers don't need the
// own character.
const Incoming dataRows({{Cmd::ClanPkPoints, onPkPoints},
                         {Cmd::SeasonScoreAlt, [](Message& m) { Char::setSeasonScoreAlt(m.reader().readShort()); }},
                         {Cmd::SeasonScore, [](Message& m) { Char::setSeasonScore(m.reader().readShort()); }}});
}  // namespace
