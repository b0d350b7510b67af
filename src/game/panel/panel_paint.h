#pragma once
// Panels that the game screen paints over the world. Each lists its own beside its code:
//   const PanelPaint rows{{"bag", GameScr::getIsCharPanel, paintBag}};
// They are painted with the whole screen as their clip, before the soft keys, the higher layers over the lower ones;
// one that fails costs nobody else theirs.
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
