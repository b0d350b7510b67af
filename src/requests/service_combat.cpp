#include "requests/request.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"

using namespace request;

namespace {

// The ids of the monsters. If the list has an empty Ref, the request is dropped.
auto ids(const MyVector<Mob>& mobs) {
  return [&mobs](myWriter& w) {
    for (auto& mob : mobs) w.writeByte(mob->mobId);
  };
}
auto ids(const MyVector<Char>& chars) {
  return [&chars](myWriter& w) {
    for (auto& c : chars) w.writeInt(c->charId);
  };
}
auto idsOrNone(const MyVector<Char>& chars) {
  return [&chars](myWriter& w) {
    for (auto& c : chars) w.writeInt(c ? c->charId : -1);
  };
}
}  // namespace

void Service::sendAttack(const MyVector<Mob>& mobs, const MyVector<Char>& chars, int focus) {
  if (focus == 0 || (mobs.isEmpty() && chars.isEmpty())) return;
  if (mobs.isEmpty()) return send(Cmd::AttackPlayers, ids(chars));
  if (chars.isEmpty()) return send(Cmd::AttackMobs, ids(mobs));
  if (focus == 1 || focus == 2)
    send(focus == 1 ? Cmd::AttackBoth : Cmd::AttackBothAtPlayer, i8(mobs.size()), ids(mobs), idsOrNone(chars));
}

void Service::selectSkill(int skillTemplate) { send(Cmd::SelectSkill, i16(skillTemplate)); }
void Service::useSkillOnSelf() {
  send(Cmd::SkillOnSelf, [](myWriter& w) { w.writeByte(Char::ownChar()->dir); });
}
void Service::useSkillOnChar(int charId) { send(Cmd::SkillOnPlayer, i32(charId)); }
void Service::focusMob(int mobIndex) { send(Cmd::FocusMob, i8(mobIndex)); }
void Service::giveCandy(int mobTemplate) { send(Cmd::GiveCandy, i16(mobTemplate)); }

void Service::addPotentialPoints(int stat, int amount) { send(Cmd::PotentialPoints, i8(stat), i16(amount)); }
void Service::addSkillPoints(int skillTemplate, int amount) { send(Cmd::SkillPoints, i16(skillTemplate), i8(amount)); }
void Service::setPkMode(int mode) { send(Cmd::PkMode, i8(mode)); }
