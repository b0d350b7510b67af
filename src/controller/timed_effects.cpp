// Temporary effects on characters: food, potions, poison, sleep, invisibility. Some kinds do more than show a
// countdown: see the table "rules" and dodgeOf(). Char::hasEffect() tells whether an effect is active.
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/commands.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Effect.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/ServerEffect.h"
#include "world/kinds.h"

namespace {
// Keeps each character's list of effects, and the values that depend on it, in step with the
// server. begin(), replace() and end() serve both the own character and other players; the table
// at the end chooses which. They read the common fields, then begin() and end() look up the
// effect's type in the rules and let its function read what follows in the message. So a rule must
// read exactly what the server adds for its type.
void readHp(myReader& in, Char& c) { setHp(c, in.readInt()); }
void readHpMp(myReader& in, Char& c) {
  readHp(in, c);
  c.mp = in.readInt();
}
void readHpMaxHp(myReader& in, Char& c) {
  readHp(in, c);
  c.maxHp = in.readInt();
}

// Puts the character at the position where the effect holds it. For the own character, also forgets the player's keys.
void readPlace(myReader& in, Char& c) {
  if (c.isOwn) GameCanvas::clearGameKeys();
  const int x = in.readShort(), y = in.readShort();
  place(c, x, y);
}

void show(int animation, const Char& c, int higher = 0) {
  ServerEffect::addAt(animation, c.getX(), c.getY() - higher, 1);
}

// The puff appears both when the character vanishes and when it returns.
void hide(Char& c, bool isHidden) {
  c.isInvisible = isHidden;
  show(AnimationId::puff, c);
}

// What a type of effect does beyond being listed. A null function means that nothing more is read
// from the message at that point.
struct Rule {
  int type;
  void (*begin)(myReader&, Char&);
  void (*end)(myReader&, Char&);
  int animation = -1;  // shown while the effect lasts
};
const Rule rules[] = {
    {EffectType::food, nullptr,
     [](myReader& in, Char& c) {
       readHpMp(in, c);
       if (c.isOwn) InfoMe::showSystemMessage(mResources::foodWornOff);
     }},
    {1, nullptr, nullptr, 48},
    {EffectType::asleep, readPlace, [](myReader&, Char& c) { show(AnimationId::awakening, c, 9); }},
    {EffectType::stunned, readPlace, nullptr, 43},
    {4, nullptr, readHp},
    {EffectType::hidden, [](myReader&, Char& c) { hide(c, true); },
     [](myReader& in, Char& c) {
       // Only messages about other players contain a position here. Place the character before
       // hide(), so that the puff appears where it returns.
       if (!c.isOwn) {
         const int x = in.readUnsignedShort(), y = in.readUnsignedShort();
         place(c, x, y);
       }
       hide(c, false);
     }},
    {12, [](myReader&, Char& c) { hide(c, true); },
     [](myReader& in, Char& c) {
       // This type ends with HP and MP, without a position, even for other players.
       readHpMp(in, c);
       hide(c, false);
     }},
    {13, nullptr, readHp},
    {EffectType::trapped, readPlace, nullptr, 76},
    {17, nullptr, readHp},
    {23, nullptr, readHpMaxHp},
};
const Rule& ruleOf(const Effect& effect) {
  // Static, because the function returns a reference to it. Its animation keeps the default -1, so
  // begin() shows none.
  static constexpr Rule plain{-1, nullptr, nullptr};
  for (auto& rule : rules)
    if (rule.type == effect.template_->type) return rule;
  return plain;
}

// Gives 0 for other types, so that callers can add and subtract it without checking the type.
int dodgeOf(const Effect& effect) { return effect.template_->type == EffectType::dodge ? effect.param : 0; }

// The server sends how many seconds have passed since the effect began.
Ref<Effect> readEffect(myReader& in, int kind) {
  // The start is kept in seconds of the local clock, the duration in milliseconds. At second 1000
  // with 5 seconds elapsed, the effect began at second 995.
  const int elapsed = in.readInt(), durationMs = in.readInt(), param = in.readShort();
  return make<Effect>(kind, int(mSystem::currentTimeMillis() / 1000) - elapsed, durationMs, param);
}

void begin(Message& m, const Ref<Char>& c) {
  if (!c) return;
  auto& in = m.reader();
  const int kind = in.readByte();
  const auto effect = readEffect(in, kind);
  c->effects.addElement(effect);
  // Only the own character's dodge is adjusted here. What is added now must be taken off again by
  // replace() or end().
  if (c->isOwn) c->dodge += dodgeOf(*effect);
  const auto& rule = ruleOf(*effect);
  if (rule.begin) rule.begin(in, *c);
  if (rule.animation >= 0) ServerEffect::addOnCharTimed(rule.animation, c, effect->duration);
}

// Returns the first match or -1. The test gets the effect's template, so that callers can search
// by type or by id.
template <class F>
int indexOf(const Char& c, F isMeant) {
  for (int i = 0; i < c.effects.size(); i++)
    if (isMeant(*c.effects.elementAt(i)->template_)) return i;
  return -1;
}

// Replaces an effect by a new one of the same type.
void replace(Message& m, const Ref<Char>& c) {
  if (!c) return;
  const int kind = m.reader().readByte();
  // The new effect may have another id than the old one; the shared type is what makes it the
  // replacement.
  const int type = Effect::templates[kind]->type;
  const int index = indexOf(*c, [&](auto& t) { return t.type == type; });
  if (index < 0) return;
  const auto effect = readEffect(m.reader(), kind);
  // Adds only the difference: from 20 to 50 the dodge grows by 30. This must come before
  // setElementAt(), while the old effect is still in the list.
  if (c->isOwn) c->dodge += dodgeOf(*effect) - dodgeOf(*c->effects.elementAt(index));
  c->effects.setElementAt(effect, index);
}

void end(Message& m, const Ref<Char>& c) {
  if (!c) return;
  const int id = m.reader().readByte();
  // Searches by id, not by type as replace() does, so an effect that has been replaced by another
  // kind is no longer found under its old id.
  const int index = indexOf(*c, [&](auto& t) { return t.id == id; });
  if (index < 0) return;
  // Holds the effect after its removal from the list, because its dodge and its rule are still
  // needed.
  const auto effect = c->effects.elementAt(index);
  c->effects.removeElementAt(index);
  if (c->isOwn) c->dodge -= dodgeOf(*effect);
  if (const auto& rule = ruleOf(*effect); rule.end) rule.end(m.reader(), *c);
}

// For other players, readPlayer() runs before the handler's body, so the player comes before the
// kind of effect in the message.
const Incoming rows({{Cmd::BeginEffect, [](Message& m) { begin(m, Char::ownChar()); }},
                     {Cmd::ReplaceEffect, [](Message& m) { replace(m, Char::ownChar()); }},
                     {Cmd::EndEffect, [](Message& m) { end(m, Char::ownChar()); }},
                     {Cmd::BeginPlayerEffect, [](Message& m) { begin(m, readPlayer(m)); }},
                     {Cmd::ReplacePlayerEffect, [](Message& m) { replace(m, readPlayer(m)); }},
                     {Cmd::EndPlayerEffect, [](Message& m) { end(m, readPlayer(m)); }}});
}  // namespace
