#pragma once
// For panels that the game screen paints over the world. Each adds a row beside its code:
//   const PanelPaint rows{{"bag", GameScr::getIsCharPanel, paintBag}};
// Panels may paint anywhere on the screen. The soft keys are painted over them, and later layers over earlier ones. An
// exception ends only its own panel.
#include <initializer_list>

class mGraphics;

class PanelPaint {
 public:
  enum Layer { Panel, Window, Notice };
  struct Row {
    const char* tag;
    bool (*isOpen)();
    void (*paint)(mGraphics& g);
    Layer layer = Panel;
  };
  PanelPaint(std::initializer_list<Row> rows);

  static void paintOpen(mGraphics& g);
};
