/*
 * Finds a skill's animation by template id; an id outside the table gives null.
 */
#include "world/effects/SkillPaint.h"

#include "world/game_tables.h"

Ref<SkillPaint> SkillPaint::find(int skillTemplateId) {
  auto& table = GameScr::skillPaints;
  return skillTemplateId >= 0 && skillTemplateId < table.size() ? table[skillTemplateId] : Ref<SkillPaint>();
}
