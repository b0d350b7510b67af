#pragma once
// For panels and overlays of the game screen that handle keys and taps themselves. Each adds a row beside its code:
//   const PanelInput rows{{PanelInput::Alone, "gift code", GiftCodePanel::IsOpen, handle}};
// A panel clears the input that it has used. It gets no input while a menu or a dialog is open. screen_input.cpp has
// the order of panels and other parts of the screen.
#include <initializer_list>

class PanelInput {
 public:
  enum Turn {
    Alone,  // for overlays: while the overlay is open, no later step gets input
    First,  // before the HUD and the world, for tabs and buttons of the panel; true ends the input of this tick
    Last    // after the soft keys, for lists and grids of the panel
  };
  struct Row {
    Turn turn;
    const char* tag;
    bool (*isOpen)();
    bool (*handle)();
  };
  PanelInput(std::initializer_list<Row> rows);

  static bool offer(Turn turn);  // true: no later step gets the input. Always false for the turn Last
  static bool isOverlayOpen();
};
