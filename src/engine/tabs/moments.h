#pragma once
// The events of the program that features can react to. A feature adds rows beside its code:
//   const At row(Moment::TabTick, "automatic play", tick);
// The steps of an event run for the account that it concerns, in no particular order: if one needs another one before
// it, write a single step that calls both. If a step throws, the others still run.
enum class Moment {
  Started,           // once at start, before the first frame
  QuitRequested,     // the player has chosen something that ends the program
  LeaveRequested,    // the player has chosen to leave the game for the start screen
  TabTick,           // every tick of each account that is in the game, after the update of its screen
  TabShown,          // the player has switched to the account
  TabLeft,           // another account is about to be shown
  TabLoading,        // before the settings of the account are loaded
  TabSaving,         // before the settings of the account are saved
  TabReset,          // before the account's states are reset: it leaves the game, changes its character or is closed
  FirstMapLate,      // the first map after the login hasn't come in time
  ConnectionEnded,   // the connection of the account was closed or lost, or an attempt to reconnect has failed
  ConnectionClosed,  // after ConnectionEnded, if the connection was closed on purpose: don't reconnect
  Reconnected,       // the account has reconnected and its character is in the game again
  Died,              // the character of the account has died
  Revived,           // the character of the account was revived
  CastHits,          // the character of the account has cast a skill, which hits its target now
  PlayerActive,      // every tick in which automatic play pauses for the player
  MenuOpened,        // the menu of the account is opening; its isShowing is still false
  MenuClosed,        // the menu has closed after a choice or a cancel; the chosen command hasn't run yet
  PartyLeft,         // the player has chosen to leave the party, or its leader has removed the character
  Teleporting,       // the character is about to use an item that takes it to another map
  JumpedOut,         // the own character has jumped into an exit of the map, and the next map was requested
  ItemLost           // an item of the bag is gone: removed, used up, sold or dropped
};

class At {
 public:
  At(Moment moment, const char* tag, void (*step)());
};
void runEvent(Moment moment);
void shuffleSteps(unsigned seed);  // for tests: from now on, the steps of each event run in another order
