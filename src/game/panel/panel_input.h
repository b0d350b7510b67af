#pragma once
// Panels and overlays of the game screen that take keys and taps themselves. Each lists its own beside its code:
//   const PanelInput rows{{PanelInput::Alone, "gift code", GiftCodePanel::IsOpen, GiftCodePanel::HandleInput}};
// What they have used they clear; see screen_input.cpp for who comes before and after them. Under a menu or a dialog
// they aren't asked.
#include <initializer_list>

class PanelInput {
 public:
  enum Turn {
    Alone,  // while it is open nobody else gets anything
    First,  // before the HUD and the world: tab rows, buttons of its own. True ends the tick's input
    Last    // after the soft keys: its lists and grids
  };
  struct Row {
    Turn turn;
    const char* tag;
    bool (*isOpen)();
    bool (*handle)();
  };
  PanelInput(std::initializer_list<Row> rows);

  static bool offer(Turn turn);  // true: somebody has the input
  static bool isAnyAlone();      // an overlay is open
};
