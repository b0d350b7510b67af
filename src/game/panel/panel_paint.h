#pragma once
// Panels that the game screen paints over the world. Each lists its own beside its code:
//   const PanelPaint rows{{"bag", GameScr::getIsCharPanel, paintBag}};
// They are painted with the whole screen as their clip, before the soft keys; one that fails costs nobody else theirs.
#include <initializer_list>

class mGraphics;

class PanelPaint {
 public:
  struct Row {
    const char* tag;
    bool (*isOpen)();
    void (*paint)(mGraphics& g);
  };
  PanelPaint(std::initializer_list<Row> rows);

  static void paintOpen(mGraphics& g);
};
