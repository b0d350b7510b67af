#pragma once
// What a feature does when its TAB's connection ends, or is back in the game after a reconnect. One row beside the
// feature:
//   const OnLink row(OnLink::Ended, clearMarks);
// Runs on the main thread inside that TAB.
class OnLink {
 public:
  enum Event { Ended, Resumed };
  OnLink(Event event, void (*run)());
  static void tell(Event event);
};
