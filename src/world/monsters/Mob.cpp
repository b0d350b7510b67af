/*
 * Creates monsters, finds them on the map and looks after their pictures. The pictures belong to
 * the template, so one reply serves all monsters of that kind. The constructor and checkImages()
 * ask for missing pictures through requestImages(), and onImagesReply() then gives the waiting
 * monsters a frame that can be painted. Until a template has a usable picture, checkImages()
 * returns false.
 */
#include "world/monsters/Mob.h"

#include <algorithm>
#include <cstdlib>

#include "base/base.h"
#include "platform/Image.h"
#include "platform/mSystem.h"
#include "platform/server_tables.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/effects/DataSkillEff.h"
#include "world/kinds.h"
#include "world/monsters/EggMonters.h"
#include "world/monsters/MobTemplate.h"
#include "world/monsters/mob_frames.h"
#include "world/surroundings.h"

namespace {
const ServerTables shared{Mob::arrMobTemplate};
constexpr int requestEveryMs = 3000;
constexpr int eggHeight = 100;
constexpr int smallestTouch = 24;

struct State {
  MyVector<EggMonters> eggs;
};

bool startsHidden(int templateId) {
  return templateId == 168 || templateId == 175 || templateId == 177 || templateId == 179 || templateId == MobId::egg;
}
}  // namespace

// For templates that start hidden, the status that the server sent is ignored. The egg's monster
// also adds an EggMonters to the list of the current tab, 100 pixels above its own position.
Mob::Mob(const MobStart& s)
    : currentHp(s.currentHp),
      maxHp(s.maxHp),
      status(startsHidden(s.templateId) ? HIDDEN : s.status),
      homeX(s.x),
      homeY(s.y),
      mobId(s.mobId),
      hasHeadIcon(s.hasHeadIcon),
      isHeld(s.isHeld),
      isBurning(s.isBurning),
      isFrozen(s.isFrozen),
      isDazed(s.isDazed),
      templateId(s.templateId),
      hpColorKind(s.hpColorKind),
      rank(s.rank),
      level(s.level),
      isBoss(s.isBoss),
      removeWhenDead(s.removeWhenDead),
      standDelay(randomInt(2000, 3500)) {
  x = s.x;
  y = s.y;
  if (templateId == MobId::egg) getEggList().addElement(make<EggMonters>(s.x, s.y - eggHeight));
  requestImages(templateId);
}

Ref<MobTemplate> Mob::templateAt(int id) {
  // Ids can come from the server, so the range is checked before the array is read.
  return id >= 0 && id < arrMobTemplate.size() ? arrMobTemplate[id] : Ref<MobTemplate>();
}

Ref<MobTemplate> Mob::getTemplate() const { return templateAt(templateId); }

// The rectangle has its bottom centre at the monster's position and is at least 24 pixels wide and
// high. With x 100, y 200, no bobbing and a picture of 10 by 40, it starts at 88, 160 and measures
// 24 by 40. A boss, or a monster whose frame has no usable picture, uses the stored width and
// height.
void Mob::getBounds(int& x, int& y, int& w, int& h) const {
  w = width;
  h = height;
  auto t = getTemplate();
  if (!isBoss && t && frame >= 0 && frame < t->images.size() && isImageUsable(t->images[frame])) {
    w = t->images[frame]->getWidth();
    h = t->images[frame]->getHeight();
  }
  w = std::max(w, smallestTouch);
  h = std::max(h, smallestTouch);
  x = getX() - w / 2;
  y = getY() + bob() - h;
}

// An index of -1, or one past the end of the table, means no offset.
int Mob::bob() const {
  return bobIndex >= 0 && bobIndex < int(Char::bobOffsets.size()) ? Char::bobOffsets[std::size_t(bobIndex)] : 0;
}

int Mob::hpBarColor() const { return hpColorKind == 2 ? 0x0080FF : hpColorKind == 3 ? 0x719563 : 0xFF0000; }

Ref<Mob> Mob::findById(int mobId) {
  auto& mobs = GameScr::getMobs();
  for (int i = mobs.size() - 1; i >= 0; i--)
    if (auto m = mobs.elementAt(i); m && m->mobId == mobId) return m;
  return nullptr;
}

bool Mob::isTemplateOnMap(int templateId) {
  return std::ranges::any_of(GameScr::getMobs(), [&](auto& m) { return m && m->templateId == templateId; });
}

// Empty if no such monster is on the map, even if the template itself is known.
std::string Mob::templateNameOnMap(int templateId) {
  auto t = isTemplateOnMap(templateId) ? templateAt(templateId) : Ref<MobTemplate>();
  return t ? t->name : "";
}

// Each tab has its own eggs, whereas the templates are shared.
MyVector<EggMonters>& Mob::getEggList() { return tab<State>().eggs; }

// ---- Pictures

bool Mob::isImageUsable(const Ref<Image>& image) { return image && image->getWidth() > 0 && image->getHeight() > 0; }

int Mob::firstImageIndex(const Ref<MobTemplate>& t) {
  if (!t) return -1;
  auto it = std::ranges::find_if(t->images, isImageUsable);
  return it == t->images.end() ? -1 : int(it - t->images.begin());
}

bool Mob::hasImages(int templateId) { return firstImageIndex(templateAt(templateId)) >= 0; }

void Mob::requestImages(int templateId) {
  const auto t = templateAt(templateId);
  if (!t || hasImages(templateId)) return;
  const auto now = mSystem::currentTimeMillis();
  // The check for 0 lets the first request through at once, whatever the clock shows.
  if (t->imagesAskedAt != 0 && now - t->imagesAskedAt < requestEveryMs) return;
  // The time is noted before the service is checked, so without a service the next try also waits
  // 3 seconds.
  t->imagesAskedAt = now;
  auto service = Service::GetCurrent();
  if (!service) return;
  log(text("[Pelq][MOB IMAGE REQUEST] TAB=", ClientManager::getCurrentTab() + 1, " TEMPLATE=", templateId));
  service->requestMobImage(templateId);
}

void Mob::onImagesReply(int templateId) {
  const int first = firstImageIndex(templateAt(templateId));
  if (first >= 0) {
    auto t = templateAt(templateId);
    for (auto& m : GameScr::getMobs()) {
      if (!m || m->templateId != templateId) continue;
      // Clears the old size, so that the next paint measures the new picture.
      m->width = m->height = 0;
      const bool hasFrame = m->frame >= 0 && m->frame < t->images.size() && isImageUsable(t->images[m->frame]);
      // Bosses keep their frame, since theirs need not be an index into `images`.
      if (!m->isBoss && !hasFrame) m->frame = first;
    }
  }
  log(text("[Pelq][MOB IMAGE RESPONSE] TAB=", ClientManager::getCurrentTab() + 1, " TEMPLATE=", templateId,
           " VALID=", first >= 0));
}

// False if there is nothing to update: the monster is gone, or its images are missing. Requests missing images.
bool Mob::checkImages() {
  auto t = getTemplate();
  if (!t) return false;
  const int first = firstImageIndex(t);
  if (first < 0) {
    requestImages(templateId);
    return false;
  }
  // A server can leave gaps between the pictures, so a frame without one falls back to the first
  // usable picture.
  if (!isBoss && !(frame >= 0 && frame < t->images.size() && isImageUsable(t->images[frame]))) frame = first;
  return status != GONE;
}
