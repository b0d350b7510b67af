#pragma once
// What the running TAB has asked of its server and mustn't ask twice: on a slow line a second press would buy, sell or
// use again. It is awaited until its answer has come, or the server has refused it, or eight seconds have passed.
// An order that names a slot of the bag waits until that slot has changed or the server has refused it. An alert, a
// question, whatever opens refuses at once; a passing line may be about something else, so the answer has another half
// second. Who waits for nothing is told so, once. All the rest is sent.
// After a choice or an answer of the player a Question may follow: what is typed meanwhile is for it, and said to
// nobody.
#include "requests/commands.h"

namespace awaited {
enum What { Purchase, Sale, Work, Card, Member, ClanOrder, Points, Place, Notice, SortedBag, BagSlot, Question };
constexpr int noSlot = -1;

bool ask(What what);                          // False: it is awaited already, which the player is told
void begin(What what, int bagSlot = noSlot);  // Work may name several
void end(What what);
bool is(What what);
void hear(Cmd command);  // a message of the server

bool isMoving(int bagSlot);    // nobody here knows what will lie in it when the next request arrives
bool isSlotFree(int bagSlot);  // for the player's own order; false says to wait
void learnSlot(int bagSlot);   // what lies in it: the server has told
}  // namespace awaited
