#pragma once
// Whom a message is about, in the running TAB's map. Who isn't there any more reads as null: the rest of the message is
// then of no use to anybody.
#include "base/ref.h"

class Char;
class Message;
class Mob;
class myReader;
struct MobStart;

Ref<Char> readPlayer(Message& m);  // another one than the own character
Ref<Char> readOwnOrPlayer(Message& m);
Ref<Char> findOwnOrPlayer(int charId);
Ref<Mob> readMob(Message& m);

// At once, whatever the character was about to do. Another player stays there until the server moves it.
void place(Char& c, int x, int y);

// All of a player that others see (player_info.cpp). False when the message ended too early: what came stays.
bool readPlayerInfo(const Ref<Char>& c, Message& m);
constexpr int petHeight = 40;  // above its owner
Ref<Mob> makePet(const Char& owner, int templateId, bool isBoss = false);

// A monster with all its values, after its id. number: its place among those that come with it, so that they don't
// stand on one spot.
Ref<Mob> readNewMob(myReader& in, MobStart start, int number);
