/*
 * Casts a skill on the player, a character or a monster while the player's own selection stays as
 * it was. The server is told to select the skill, then to cast it, and at the end to select the
 * former skill again, so this order must be kept.
 */
#include "game/fight/CastWithoutSelecting.h"

#include "base/MyVector.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"

namespace {
template <class Cast>
void castWith(const Ref<Skill>& skill, const MyVector<Mob>& struck, Cast cast) {
  const auto service = Service::GetCurrent();
  service->selectSkill(skill->template_->id);
  cast(*service);
  skill->markUsed(0, !ClientSettings::getPreferences().HideSkill, struck);
  const auto selected = Char::ownChar()->selectedSkill;
  // Nothing is sent if the cast skill was the selected one already.
  if (selected && selected->template_ && !(selected == skill)) service->selectSkill(selected->template_->id);
}
}  // namespace

void CastWithoutSelecting(const Ref<Skill>& skill) {
  castWith(skill, {}, [](Service& s) { s.useSkillOnSelf(); });
}

void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Char>& other) {
  castWith(skill, {}, [&](Service& s) { s.useSkillOnChar(other->charId); });
}

void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Mob>& mob) {
  const MyVector<Mob> struck({mob});
  castWith(skill, struck, [&](Service& s) { s.sendAttack(struck, {}, 1); });
}
