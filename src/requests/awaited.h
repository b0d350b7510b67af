#pragma once
// Knows which requests of the current account have no reply yet. Use it for everything that must not be sent twice: on
// a slow connection, a second press would buy, sell or use something again.
// The wait is over when the reply has come, when the server has refused the request, or after eight seconds; in that
// last case the player is usually told. An alert, a question, a menu or a new map also ends the wait, because no other
// reply will follow. A toast may be about something else, so after it the reply gets another half second.
// A request can name the slot of the bag that it changes. Until the wait for it is over, other requests about this slot
// aren't sent.
// `Question` means that the player has answered a menu or an input box of the server, and that an input box may follow.
// For up to two seconds, what the player types is kept for that box and isn't said in the chat.
// The functions in GameCanvas also show the dialog "please wait" until the wait is over.
#include <cstdint>

enum class Cmd : std::int16_t;  // requests/commands.h

namespace awaited {
enum Kind {
  Purchase,
  Sale,
  Work,       // a request to a workshop
  Card,       // turning a card of the card game
  Member,     // a request about a member of the party
  ClanOrder,  // a request that costs the clan money or an item
  Points,     // spending skill points or potential points
  Place,      // going to another map or zone
  Notice,     // any request that shows the notice "please wait" (panel/InfoDlg.h)
  SortedBag,  // no alert, menu or toast ends this wait
  BagSlot,
  Question
};
constexpr int noSlot = -1;

// Like begin(). But if an earlier request of this kind has no reply yet, only tells the player to wait; returns false.
bool tryBegin(Kind kind);
void begin(Kind kind, int bagSlot = noSlot);  // starts to wait; call it once for each slot
void end(Kind kind);
bool isPending(Kind kind);
void onMessage(Cmd command);  // call it for every message of the server

bool mayChange(int bagSlot);     // true: the content of this slot may change before the next request arrives
bool isSlotFree(int bagSlot);    // !mayChange(), for requests of the player; if false, tells the player to wait
void slotReceived(int bagSlot);  // call it when the server has sent the new content of this slot
}  // namespace awaited

namespace GameCanvas {
bool startWaitFor(awaited::Kind kind);  // call it before the request; if false, don't send it, see tryBegin()
void showWaitFor(awaited::Kind kind);   // for a request that was already sent; call begin() first
}  // namespace GameCanvas
