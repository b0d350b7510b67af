#pragma once
// What the workshops have in common that work on one item with materials beside it: enhancing, transfer, splitting and
// those of gems. Each lists how it starts; the soft keys "Bắt đầu" and the menus are the same for all.
#include <initializer_list>

#include "game/panel/service_panel.h"

class ProcessWork {
 public:
  struct Row {
    bool (*isOpen)();
    void (*put)(const Ref<Item>& item);  // from the bag into the panel, or why not
    bool (*canStart)();
    void (*start)();
  };
  ProcessWork(std::initializer_list<Row> rows);
};

namespace GameScr {
void startProcess();  // as soon as canStartProcess()
bool canStartProcess();
Ref<Command> processKey(const Ref<Item>& item);  // of the main item and the materials
Ref<Command> processBagKey(const Ref<Item>& item);
std::vector<ServicePanel::Block> processBlocks();
void paintProcess(mGraphics& g);  // the cells, and the animation of a result over the main one
void putProcessItem(const Ref<Item>& item);  // what is worked on; the server is asked for its details
bool hasItemAndMaterials();
void orderProcess();  // remembers what the request before it was about
}  // namespace GameScr
