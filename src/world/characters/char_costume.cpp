// Costumes: small animations that a character wears, one in each slot. Their descriptions are cached for all accounts,
// and dropped when nobody has used them for a minute.
#include <unordered_map>

#include "platform/mSystem.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/characters/CharPartInfo.h"
#include "world/characters/char_look.h"
#include "world/effects/EffectCharPaint.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr int unusedSeconds = 60;
constexpr int nameStyleBase = 3000;  // in COSTUME_EFFECT5, higher ids are no costume but the colour of the name

struct Key {
  int id;
  bool partMode;
  bool operator==(const Key&) const = default;
};
struct KeyHash {
  std::size_t operator()(const Key& k) const { return std::size_t(k.id * 2 + k.partMode); }
};
std::unordered_map<Key, Ref<DataSkillEff>, KeyHash>& cache() {
  static std::unordered_map<Key, Ref<DataSkillEff>, KeyHash> parts;
  return parts;
}

std::int64_t nowSeconds() { return mSystem::currentTimeMillis() / 1000; }

// Shows the next frame in a slot that plays the costume's own sequence.
void advance(const Char& c, Char::Costume& costume, Char::CostumeSlot slot) {
  auto data = costumeData(c, slot);
  if (!data || data->sequence.empty()) return;
  costume.step = (costume.step + 1) % int(data->sequence.size());
  costume.frame = data->sequence[std::size_t(costume.step)];
}

// Returns a reference into the data, so the caller has to hold its Ref as long as it uses the
// sequence.
const Array<int>& sequenceOf(const DataSkillEff& data, int state) {
  switch (state) {
    case Char::STATE_RUN:
    case Char::STATE_WATER_RUN: return data.stateSeqRun;
    case Char::STATE_JUMP: return data.stateSeqJump;
    case Char::STATE_FALL: return data.stateSeqFall;
    default: return data.stateSeqDefault;
  }
}

// Every few ticks, shows the next set of frames of the costumes that advance() doesn't update. Also moves the mount in
// the character panel.
void stepCycles(Char& c) {
  // Ticks between two sets for each slot, in the order of CostumeSlot; 0 leaves the slot out.
  static constexpr std::array<int, Char::COSTUME_SLOTS> periods{6, 6, 6, 3, 6, 0, 10, 0, 6, 6, 0};
  const int tick = GameCanvas::gameTick;
  for (std::size_t i = 0; i < periods.size(); i++) {
    auto& costume = c.costumes[i];
    if (costume.id < 0 || periods[i] == 0 || tick % periods[i] != 0) continue;
    auto data = costumeData(c, Char::CostumeSlot(i));
    if (!data) continue;
    const int frames = int(data->frames.size());
    // The frames are stored in sets of 30, or of the sequence's length for a mount. With 90 frames
    // the cycle runs 0, 1, 2, 0. With fewer than 30 the quotient 0 is raised to 1, so the cycle
    // stays 0 and the modulo never gets a zero.
    const int set = i == Char::COSTUME_MOUNT ? int(data->sequence.size()) : 30;
    costume.cycle = (costume.cycle + 1) % std::max(1, set > 0 ? frames / set : 1);
  }
  auto mount = tick % 3 == 0 ? costumeData(c, Char::COSTUME_MOUNT) : Ref<DataSkillEff>();
  if (!mount || mount->stateSeqDefault.empty()) return;
  auto& step = c.costumes[Char::COSTUME_MOUNT].mapStep;
  step = (step + 1) % mount->stateSeqDefault.size();
}

int entryOrZero(const Array<int>& list, int index) { return index >= 0 && index < list.size() ? list[index] : 0; }
}  // namespace

void Char::setEffectParts(const Array<int>& ids) {
  if (ids.empty()) return;
  // The list needs an id for each slot before COSTUME_AURA; the slots from there on keep theirs.
  for (int i = 0; i < COSTUME_AURA; i++) costumes[std::size_t(i)].id = ids[i];
  mountCostumeItem = -1;
  nameStyle = 0;
  auto& fifth = costumes[COSTUME_EFFECT5].id;
  if (fifth <= nameStyleBase) return;
  // The sum is cut to eight bits. As 3072 is 12 * 256, that leaves the id minus 3000: 3005 gives
  // 3077 and then 5. This holds up to 3127, since a signed byte ends at 127.
  nameStyle = std::int8_t(fifth + 72);
  fifth = -1;
}

Ref<DataSkillEff> Char::getEffectPartData(int id, bool partMode) {
  if (id == -1) return nullptr;
  auto& part = cache()[{id, partMode}];
  if (!part) part = make<DataSkillEff>(id, partMode);
  // Each request counts as a use, so a costume that is still being updated or painted stays in the
  // cache.
  part->cachedAt = nowSeconds();
  return part;
}

void Char::evictEffectPartCache() {
  const auto now = nowSeconds();
  std::erase_if(cache(), [&](auto& part) { return now - part.second->cachedAt > unusedSeconds; });
}

Ref<DataSkillEff> costumeData(const Char& c, Char::CostumeSlot slot) {
  const int id = c.costumes[slot].id;
  if (id < 0) return nullptr;
  auto data = Char::getEffectPartData(id, slot == Char::COSTUME_MOUNT);
  // A description that isn't loaded is tried again at each call, and callers get null until it
  // succeeds.
  if (!data->loaded) data->load();
  return data->loaded ? data : nullptr;
}

void stepCostumes(Char& c) {
  dropMountCostume(c);
  for (auto slot : {Char::COSTUME_EFFECT5, Char::COSTUME_EFFECT7, Char::COSTUME_AURA})
    if (c.costumes[slot].id >= 0) advance(c, c.costumes[slot], slot);
  // These slots move mapStep, which costumeFrame() uses to pick a frame on a moving mount.
  for (auto slot : {Char::COSTUME_HEAD, Char::COSTUME_BODY, Char::COSTUME_LEGS, Char::COSTUME_WEAPON,
                    Char::COSTUME_BACK, Char::COSTUME_MASK, Char::COSTUME_BACK_AURA})
    if (auto& costume = c.costumes[slot]; costume.id >= 0)
      costume.mapStep = (costume.mapStep + 1) % int(Char::effectFrameMap.size());
  stepCycles(c);
}

int mountEffectFrame(Char& c) {
  auto data = costumeData(c, Char::COSTUME_MOUNT);
  if (!data) return 0;
  auto& costume = c.costumes[Char::COSTUME_MOUNT];
  auto& sequence = sequenceOf(*data, c.state);
  // The step may come from a longer sequence of another state, so it is limited to this one. For
  // an empty sequence the index is -1, which gives 0. Entry 4 in cycle 2 with a stride of 10 is
  // frame 24.
  return entryOrZero(sequence, std::min(costume.step, sequence.size() - 1)) + costume.cycle * data->frameStride;
}

void updateMountEffectPart(Char& c) {
  auto& costume = c.costumes[Char::COSTUME_MOUNT];
  if (costume.id == -1) {
    c.mountDrawDx = c.mountDrawDy = 0;
    return;
  }
  auto data = costumeData(c, Char::COSTUME_MOUNT);
  if (!data) return;
  const int frame = mountEffectFrame(c);
  c.mountDrawDy = data->baseY + entryOrZero(data->offsetsY, frame);
  // The offsets are meant for a mount that looks to the left, so they change sign when dir is 1.
  c.mountDrawDx = (data->baseX + entryOrZero(data->offsetsX, frame)) * -c.dir;
  if (GameCanvas::gameTick % 3 == 0) {
    const int length = sequenceOf(*data, c.state).size();
    costume.step = length > 0 ? (costume.step + 1) % length : 0;
    costume.frame = entryOrZero(data->bodyFrames, mountEffectFrame(c));
  }
  c.frame = costume.frame;
}
