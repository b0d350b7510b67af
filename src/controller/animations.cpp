// Animations that the server identifies by a number: where they play, their pictures and their frames. Also monsters
// that appear after the map was entered, because they come with the same command.
#include "base/text.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/KavroUtil.h"
#include "requests/commands.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/effects/DataSkillEff.h"
#include "world/effects/EffectAuto.h"
#include "world/effects/GameData.h"
#include "world/monsters/Mob.h"
#include "world/readers.h"

namespace {
Bytes readBlob(myReader& in) {
  const int length = in.readShort();
  return length > 0 ? in.readBytes(length) : Bytes();
}

// ---- Monsters. A new one replaces an old one with the same id.
void removeMob(int id) {
  while (const auto old = Mob::findById(id)) {
    if (const auto own = Char::ownChar(); own->mobFocus.get() == old) own->mobFocus = nullptr;
    GameScr::getMobs().removeElement(old);
  }
}

void onMobs(Message& m) {
  const int count = m.reader().readByte();
  for (int i = 0; i < count; i++) {
    const int id = m.reader().readUnsignedByte();
    const auto mob = readNewMob(m.reader(), {.mobId = id, .removeWhenDead = true}, i);
    removeMob(id);
    GameScr::getMobs().addElement(mob);
  }
}

// ---- Animations at a point
void onAnimation(Message& m) {
  auto& in = m.reader();
  const int id = in.readUnsignedByte(), x = in.readShort(), y = in.readShort();
  const int loops = in.readByte(), seconds = in.readShort();
  EffectAuto::add(id, x, y, loops, seconds, 1);
}
void onAnimationPicture(Message& m) {
  const int id = m.reader().readUnsignedByte();
  EffectAuto::setImage(id, readByteArray(m));
}
void onAnimationFrames(Message& m) {
  const int id = m.reader().readUnsignedByte();
  EffectAuto::setFrameData(id, readBlob(m.reader()));
}

// ---- Animations on a character or a monster
void onActorEffect(Message& m) {
  constexpr int onMob = 1;
  const bool isMob = m.reader().readByte() == onMob;
  const Ref<MainObject> actor = isMob ? Ref<MainObject>(readMob(m)) : Ref<MainObject>(readOwnOrPlayer(m));
  if (!actor) return;
  auto& in = m.reader();
  const int id = in.readShort(), durationMs = in.readInt(), pauseSeconds = in.readByte();
  actor->addEffect(id, durationMs, pauseSeconds * 1000, in.readByte() != 0);
}
void onEffectPicture(Message& m) {
  const int id = m.reader().readShort();
  GameData::setImageData(id, readByteArray(m));
}
void onEffectFrames(Message& m) {
  const int id = m.reader().readShort();
  const auto bytes = readBlob(m.reader());
  const auto asked = GameData::effectData.getValue(text(id));
  if (asked && !bytes.empty()) asked->setData(bytes);
}

// Calls the handler whose index is the first byte of the message.
template <std::size_t n>
void choose(Message& m, void (*const (&handlers)[n])(Message&)) {
  const int kind = m.reader().readByte();
  if (kind >= 0 && kind < int(n)) handlers[kind](m);
}
void onWorldData(Message& m) { choose(m, {onMobs, onAnimation, onAnimationPicture, onAnimationFrames}); }
void onEffectData(Message& m) { choose(m, {onActorEffect, onEffectPicture, onEffectFrames}); }

const Incoming rows({{Cmd::WorldData, onWorldData}, {Cmd::EffectData, onEffectData}});
}  // namespace
