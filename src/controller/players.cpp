// The other players on the map: they enter, walk, jump, are hurt, die, revive and leave. Some of these messages can
// also be about the own character.
#include <cstdlib>

#include "base/text.h"
#include "controller/player_info.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mSystem.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "world/Party.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/hit_effects.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
// Applies the server's messages about characters to the map's list and to the characters in it.
// onEnter() adds a player or refreshes a known one, onLeave() removes it, and the handlers between
// look it up by the id in the message and do nothing if it is gone. Steps are queued as movement,
// whereas leaps, revivals and corrected places set the position at once. The own character is
// accepted only where the lookup is readOwnOrPlayer().
constexpr int mostPlayers = 1000;  // on one map

void onEnter(Message& m) {
  const int id = m.reader().readInt();
  const auto known = GameScr::findCharInMap(id);
  // The limit holds for new players only; a known one is still refreshed on a full map.
  if (!known && GameScr::getCharsInMap().size() >= mostPlayers) return;
  const auto player = known ? known : make<Char>();
  // Set before reading, because readPlayerInfo() compares the id with the own character's to
  // recognise an escorted NPC.
  player->charId = id;
  // The read comes first in the condition, so it runs for known players too. A new player joins
  // the list only after a complete read, and a known one isn't added twice.
  if (readPlayerInfo(player, m) && !known) GameScr::getCharsInMap().addElement(player);
}

void onLeave(Message& m) {
  const auto player = readPlayer(m);
  if (!player) return;
  if (!player->isInvisible) ServerEffect::addAt(AnimationId::puff, player->getX(), player->getY(), 1);
  GameScr::getCharsInMap().removeElement(player);
  Party::unlink(player->charId);
}

void onStep(Message& m) {
  const auto player = readPlayer(m);
  if (!player) return;
  const int x = m.reader().readShort(), y = m.reader().readShort();
  player->serverX = x;
  player->serverY = y;
  player->queueMoveTo(x, y);
}

void onPlayerPlaces(Message& m) {
  auto& in = m.reader();
  for (int count = in.readByte(); count > 0; count--) {
    const auto player = GameScr::findCharInMap(in.readInt());
    // All values are read before the check for a missing player. Each entry has 12 bytes after the
    // count, and skipping some of them would make the next entry start in the wrong place.
    const int x = in.readShort(), y = in.readShort(), hp = in.readInt();
    if (!player) continue;
    place(*player, x, y);
    player->hp = hp;
    player->lastSyncTime = mSystem::currentTimeMillis();
  }
}

// A character jumps to another one. Both are at the same position then.
void onLeap(Message& m) {
  const auto leaper = readOwnOrPlayer(m);
  if (!leaper) return;
  const int x = m.reader().readShort(), y = m.reader().readShort();
  place(*leaper, x, y);
  if (const auto other = readOwnOrPlayer(m)) place(*other, x, y);
}

void onLeapToMob(Message& m) {
  const auto mob = readMob(m);
  // Looked up even if the monster is missing; the check for both follows. The message has no
  // position, so the leaper takes the monster's.
  const auto leaper = readOwnOrPlayer(m);
  if (mob && leaper) place(*leaper, mob->getX(), mob->getY());
}

// The character falls where the server says, not where it was seen last.
void onDeath(Message& m) {
  const auto player = readPlayer(m);
  if (!player) return;
  player->pkPoints = m.reader().readByte();
  if (player->charId == Char::getReviveTargetId()) Char::setReviveTargetDied(true);
  const int x = m.reader().readShort(), y = m.reader().readShort();
  player->startDying(x, y);
  player->serverX = player->serverY = 0;
  // Without this the own character would keep a dead player as its focus.
  if (const auto own = Char::ownChar(); own->charFocus.get() == player) own->charFocus = nullptr;
}

void onRevival(Message& m) {
  const auto c = readOwnOrPlayer(m);
  if (!c) return;
  const int x = m.reader().readShort(), y = m.reader().readShort();
  place(*c, x, y);
  c->revive();
  // Comes last, so whatever reacts to the event finds the character placed and revived.
  if (c->isOwn) runEvent(Moment::Revived);
}

void showLoss(const Char& c, std::int64_t loss) {
  struct Styles {
    int hurt, unchanged, healed;
  };
  constexpr Styles own{mFont::FLY_TEXT_0, mFont::FLY_TEXT_7, mFont::FLY_TEXT_8};
  constexpr Styles other{mFont::FLY_TEXT_5, mFont::FLY_TEXT_4, mFont::FLY_TEXT_3};
  const auto& styles = c.isOwn ? own : other;
  const int style = loss > 0 ? styles.hurt : loss == 0 ? styles.unchanged : styles.healed;
  // The text starts at the top of the character, its height above its position. A loss of 25 is
  // shown as "-25", and a loss of zero has no number.
  GameScr::startFlyText(loss == 0 ? "" : text("-", std::abs(loss)), c.getX(), c.getY() - c.height, 0, -2, style);
}

void onVitals(Message& m) {
  const auto c = readOwnOrPlayer(m);
  if (!c) return;
  auto& in = m.reader();
  setHp(*c, in.readInt());
  // Held in 64 bits because a second amount is added below: two amounts of 2,000,000,000 make
  // 4,000,000,000, which doesn't fit into an int.
  const std::int64_t loss = in.readInt();
  c->mp = in.readInt();
  // The second amount follows the MP in the message, so it can't be read earlier. Amounts of 30
  // and 12 appear as one loss of 42.
  showLoss(*c, loss + in.readInt());
}

void onPetAttack(Message& m) {
  // The order matters: the message sends 0 for a monster and 1 for a player.
  enum Target { Monster, Player };
  const auto owner = readOwnOrPlayer(m);
  if (!owner || !owner->pet) return;
  auto& in = m.reader();
  // The monster is part of the message for every kind of target, so it is read before the target
  // is known.
  const auto mob = readMob(m);
  const int effect = in.readShort(), sequence = in.readByte(), effectKind = in.readByte(), target = in.readByte();
  auto& pet = *owner->pet;
  if (target == Monster) pet.setShotTargetMob(mob);
  else pet.shotTargetChar = target == Player ? readPlayer(m) : Ref<Char>();
  pet.setShotEffect(effect, sequence, effectKind);
}

const Incoming rows({{Cmd::PlayerDeath, onDeath},
                     {Cmd::Step, onStep},
                     {Cmd::PlayerPlaces, onPlayerPlaces},
                     {Cmd::Leap, onLeap},
                     {Cmd::LeapToMob, onLeapToMob},
                     {Cmd::PlayerLeaves, onLeave},
                     {Cmd::PlayerEnters, onEnter},
                     {Cmd::PlayerVitals, onVitals},
                     {Cmd::PetAttack, onPetAttack},
                     {Cmd::PlayerRevival, onRevival}});
}  // namespace
