#pragma once
// Finds the character or monster that a message is about, on the current account's map. Null if it isn't there any
// more; then the rest of the message can be ignored. Also puts characters at a position, and reads new monsters.
#include "base/ref.h"

class Char;
class Message;
class Mob;
class myReader;
struct MobStart;

Ref<Char> readPlayer(Message& m);  // only other players
Ref<Char> readOwnOrPlayer(Message& m);
Ref<Char> findOwnOrPlayer(int charId);
Ref<Mob> readMob(Message& m);

// Puts a character at a position at once and cancels its movement. Other players' characters stay there until the
// server moves them.
void place(Char& c, int x, int y);

// Reads all values of a monster except its id. number: the monster's index in the message. Monsters that can walk are
// moved aside by a few pixels, depending on this number, so that they don't all stand at the same position.
Ref<Mob> readNewMob(myReader& in, MobStart start, int number);
