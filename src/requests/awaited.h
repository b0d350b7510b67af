#pragma once
// What the running TAB has asked of its server and mustn't ask twice: on a slow line a second press would buy, sell or
// use again, or name a slot that something else has moved into. The same isn't sent until its answer has come, or
// anything else that the server says, asks or opens, or eight seconds have passed. All the rest is sent.
// After a choice or an answer of the player a Question may follow: what he types already is for it, and said to nobody.
enum class Family;

namespace awaited {
enum What { Purchase, Sale, Work, Card, Member, ClanOrder, Points, Place, Notice, SortedBag, BagSlot, Question };
bool ask(What what);  // False: it is awaited already, which the player is told
void begin(What what, int slot = 0);
void end(What what, int slot = 0);
bool is(What what, int slot = 0);
bool isMoving(int bagSlot);        // nobody here knows what will lie in it when the next request arrives
void hear(Family family, int id);  // a message of the server
}  // namespace awaited
