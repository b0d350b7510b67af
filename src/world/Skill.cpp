/*
 * Gives each tab its own copies of the shared skills and runs their cooldowns. getSkill makes a
 * copy at the first request, markUsed stamps it with the time of use, and the cooldown checks and
 * the icon's countdown are worked out from that stamp. The tab's state also keeps the targets of
 * the latest markUsed for wasLastTarget.
 */
#include "world/Skill.h"

#include <algorithm>
#include <unordered_map>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "platform/server_tables.h"
#include "tabs/tab.h"
#include "world/SkillTemplate.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/Lightning.h"
#include "world/effects/SkillPaint.h"
#include "world/effects/hits.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int cooldownIcon = 302238;

struct State {
  enum { endsWithCharacter };
  std::unordered_map<int, Ref<Skill>> copies;
  MyVector<Mob> lastTargets;
};

std::unordered_map<int, Ref<Skill>> skills;
const ServerTables shared{skills};
}  // namespace

namespace Skills {
// Changes only the shared table: a tab that already has a copy of this skill keeps using that.
void addSkill(const Ref<Skill>& skill) { skills[skill->skillId] = skill; }

Ref<Skill> getSkill(int id) {
  auto& copies = tab<State>().copies;
  if (auto it = copies.find(id); it != copies.end()) return it->second;
  auto it = skills.find(id);
  if (it == skills.end()) return nullptr;
  // Later calls return this same object, so a cooldown started through one Ref is seen through the
  // others. Time 0 makes the copy start ready for use.
  auto copy = make<Skill>(*it->second);
  copy->lastTimeUse = 0;
  return copies[id] = copy;
}

bool wasLastTarget(const Ref<Mob>& mob) { return tab<State>().lastTargets.contains(mob); }
}  // namespace Skills

// With a cooldown of 3000 ms, it gives -1000 two seconds after use. After 3050 ms it gives 50:
// isCooldown() is false, but isReadyOnServer() is still false too.
std::int64_t Skill::msSinceCooldown() const { return mSystem::currentTimeMillis() - lastTimeUse - coolDown; }

// 3000 gives "3", 1500 gives "1.5" and 1250 gives "1.25". For 1050 the rest is 50, which needs the
// extra zero: "1.05". The last digit of the milliseconds is cut off, not rounded.
std::string Skill::getCooldownText() const {
  const int seconds = coolDown / 1000, rest = coolDown % 1000;
  if (rest == 0) return text(seconds);
  if (rest % 100 == 0) return text(seconds, ".", rest / 100);
  return text(seconds, rest < 100 ? ".0" : ".", rest / 10);
}

// For a few skills, iconId is the id of the icon. For the others, an offset has to be added.
int SkillTemplate::getPictureId() const {
  if (iconId == 2215 || (iconId >= 13617 && iconId <= 13622)) return iconId;
  // 999 becomes 30999, and 1000 becomes 301000.
  return iconId + (iconId < 1000 ? 30000 : 300000);
}

void Skill::paintIcon(int x, int y, mGraphics& g) {
  SmallImage::drawSmallImage(g, template_->getPictureId(), x, y, 0, mGraphics::CENTER);
  const auto left = lastTimeUse + coolDown - mSystem::currentTimeMillis();
  if (left <= 0) return;
  SmallImage::drawSmallImage(g, cooldownIcon, x, y, 0, mGraphics::CENTER);
  // 2340 ms left give 23 tenths, shown as "2.3"; the last 99 ms show "0.0".
  const auto tenths = left / 100;
  mFont::style7->drawString(g, text(tenths / 10, ".", tenths % 10), x + 3, y - 8, mFont::CENTER);
}

void Skill::markUsed(int kind, bool animate, const MyVector<Mob>& mobs, const MyVector<Char>& chars) {
  // Targets and cooldown are recorded before the early returns, so they count even without an own
  // character or an animation.
  tab<State>().lastTargets = mobs;
  lastTimeUse = mSystem::currentTimeMillis();
  auto own = Char::peekOwnChar();
  if (!own) return;
  // The MP stop at 0 if the skill costs more than is left.
  own->mp = std::max(0, own->mp - manaUse);
  if (!animate || !template_) return;
  auto animation = SkillPaint::find(template_->id);
  if (!animation) return;
  own->setSkillPaint(animation, kind);
  // The hits are shown right here, in the next call.
  own->isHitDone = true;
  showHits(*own, mobs, chars);
}

const std::string& SkillOption::getText() {
  static constexpr int inThousandths[] = {62, 64, 70};
  // The text is built once and kept, so value and template_ must be set before the first call.
  if (!text_.empty()) return text_;
  // For these three ids, a value of 1500 goes into the text as 1.5.
  const bool isTime = std::ranges::count(inThousandths, template_->id) > 0;
  return text_ = replaceAll(template_->name, "#", isTime ? text(value / 1000.0) : text(value));
}
