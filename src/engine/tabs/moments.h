#pragma once
// Moments of the program at which a feature has something to do. A feature adds its own rows beside its code:
//   const At rows[] = {{Moment::TabTick, "auto", Handle::TickAuto}};
// Each step has a guard of its own. Steps of one moment run in no particular order, inside the TAB that it concerns.
enum class Moment {
  Started,     // once: the canvas is there, nothing has been shown yet
  TabTick,     // every fixed tick of every TAB that plays, after its screen's update
  TabShown,    // it is on screen from now on
  TabLeft,     // another one will be
  TabLoading,  // before the TAB's settings are read
  TabSaving,   // before they are written at quit
  TabReset,    // before the TAB's states are set back, at the return to login or when it is closed
  TabClosing,  // its states and screens are still there
  LinkEnded,   // the TAB's connection was closed or lost
  LinkClosed,  // by the player or the program: nobody goes back there by himself
  BackInGame,  // a reconnect has brought the TAB back to where it was
  Revived,     // the TAB's character lives again
  PlayerAtIt,  // every fixed tick in which its player has it in hand, while it would play by itself
  ItemLost     // a slot of its bag was emptied
};

class At {
 public:
  At(Moment moment, const char* tag, void (*step)());
};
void runSteps(Moment moment);
