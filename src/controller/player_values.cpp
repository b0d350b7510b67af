// Single values of players as they change: life, clothes, clan, pets. Most of these messages are about other players
// only.
#include "controller/player_info.h"
#include "game/clan/clan_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/ServerEffect.h"
#include "world/monsters/Mob.h"

namespace {
// Stores single changed values in the character they belong to. Most messages share a beginning,
// so onLifeAnd() finds the character, stores its HP and maximum HP, and hands the rest to a small
// reader. The lookup, the reader, the field and its default are template arguments, which lets the
// table at the end assemble most handlers from a few parts. If the character isn't found, the
// handlers return and leave the rest of the message unread.
constexpr int revivalEffect = 20, clanEffect = 21;

using Read = void (*)(myReader&, Char&);

// Handles a message that begins with the player's HP and maximum HP; read() reads the rest.
template <Ref<Char> (*whose)(Message&), Read read>
void onLifeAnd(Message& m) {
  // The lookup also consumes the part of the message that names the player, so the HP comes next.
  const auto c = whose(m);
  if (!c) return;
  setHp(*c, m.reader().readInt());
  c->maxHp = m.reader().readInt();
  read(m.reader(), *c);
}

// For messages that end after the maximum HP; onLifeAnd() needs a reader in any case.
void readNothing(myReader&, Char&) {}
void readLevel(myReader& in, Char& c) { c.level = in.readUnsignedByte(); }
void readRegen(myReader& in, Char& c) {
  c.hpRegen = in.readShort();
  c.mpRegen = in.readShort();
}

// Reads the regeneration of HP and MP, then the picture of a body part. For all parts except the head, -1 means the
// default picture.
template <int Char::*part, void (Char::*setDefault)()>
void readPart(myReader& in, Char& c) {
  readRegen(in, c);
  c.*part = in.readShort();
  // The head passes no default, so a head of -1 is stored as it is, while a weapon of -1 leads to
  // setDefaultWeaponPart().
  if (setDefault != nullptr && c.*part == -1) (c.*setDefault)();
}
template <int Char::*piece>
void readPiece(myReader& in, Char& c) {
  // Read as unsigned, so an id such as 40000 stays positive. A value of -1 can't occur here, and
  // there is no default to choose.
  c.*piece = in.readUnsignedShort();
}

void readRevival(myReader& in, Char& c) {
  const int x = in.readShort(), y = in.readShort();
  place(c, x, y);
  c.setStand();
  // The effect takes a counted reference, but readers get a plain one, so self() supplies it.
  ServerEffect::addOnChar(revivalEffect, self(&c), 2);
}

void onHp(Message& m) {
  if (const auto player = readPlayer(m)) player->hp = m.reader().readInt();
}
void onPkType(Message& m) {
  if (const auto c = readOwnOrPlayer(m)) c->pkType = m.reader().readByte();
}
void onClan(Message& m) {
  const auto c = readOwnOrPlayer(m);
  if (!c) return;
  c->clanName = m.reader().readUTF();
  // The role is read even if the clan name is empty, unlike in the full player record.
  c->clanRole = m.reader().readByte();
  if (c->isOwn) c->playCharEffectB(clanEffect);
  // Called after both fields are set, so the clan code sees the new values.
  clan::onMembersChanged();
}

void readPet(myReader& in, Char& owner) {
  const int kind = in.readShort();
  const bool isBoss = in.readByte() != 0;
  // A kind of 0 or less removes the pet. Any other kind creates a new monster at the owner's
  // present position, even if the owner already has a pet. The boss byte has been read in both
  // cases.
  owner.pet = kind >= 1 ? makePet(owner, kind, isBoss) : Ref<Mob>();
}
void onPlayerPet(Message& m) {
  if (const auto player = readPlayer(m)) readPet(m.reader(), *player);
}
void onInfo(Message& m) {
  // Updates only characters that are already on the map, so an incomplete read needs no clean-up
  // of the list here.
  if (const auto player = readPlayer(m)) readPlayerInfo(player, m);
}

const Incoming rows({{Cmd::PlayerLevel, onLifeAnd<readPlayer, readLevel>},
                     {Cmd::PlayerLife, onLifeAnd<readPlayer, readNothing>},
                     {Cmd::PlayerLook, onLifeAnd<readOwnOrPlayer, readNothing>},
                     {Cmd::PlayerRegeneration, onLifeAnd<readPlayer, readRegen>},
                     {Cmd::PlayerHead, onLifeAnd<readPlayer, readPart<&Char::headPart, nullptr>>},
                     {Cmd::PlayerWeapon,
                      onLifeAnd<readPlayer, readPart<&Char::weaponPart, &Char::setDefaultWeaponPart>>},
                     {Cmd::PlayerBody, onLifeAnd<readPlayer, readPart<&Char::bodyPart, &Char::setDefaultBodyPart>>},
                     {Cmd::PlayerLegs, onLifeAnd<readPlayer, readPart<&Char::legPart, &Char::setDefaultLegPart>>},
                     {Cmd::PlayerWings, onLifeAnd<readPlayer, readPiece<&Char::wingItemId>>},
                     {Cmd::PlayerBack, onLifeAnd<readPlayer, readPiece<&Char::backItemId>>},
                     {Cmd::PlayerRevived, onLifeAnd<readPlayer, readRevival>},
                     {Cmd::PlayerHp, onHp},
                     {Cmd::PlayerPkMode, onPkType},
                     {Cmd::AcceptClanInvitation, onClan},
                     {Cmd::PlayerValues, onInfo},
                     {Cmd::OwnPet, [](Message& m) { readPet(m.reader(), *Char::ownChar()); }},
                     {Cmd::PlayerPet, onPlayerPet},
                     {Cmd::PlayerInfo, onInfo}});
}  // namespace
