#pragma once
// For workshops that work on one item: enhancing, transfer, splitting, and cutting, refining and removing gems. Each
// adds a row with its own functions. They share the soft key "Bắt đầu" and the menus. Most also share processBlocks();
// cutting and removing gems have cells of their own.
#include <initializer_list>

#include "panel/service_panel.h"

class ProcessWork {
 public:
  struct Row {
    const Panel& panel;
    void (*put)(const Ref<Item>& item);  // puts an item of the bag into the panel
    bool (*canStart)();
    void (*start)();
  };
  ProcessWork(std::initializer_list<Row> rows);
};

namespace GameScr {
void startProcess();  // does nothing unless canStartProcess()
bool canStartProcess();
Ref<Command> processKey(const Ref<Item>& item);  // the left soft key on the panel's own side
Ref<Command> processBagKey(const Ref<Item>& item);
std::vector<ServicePanel::Block> processBlocks();
void paintProcess(mGraphics& g);             // paintWorkshop(), and the animation of a result over the main cell
void putProcessItem(const Ref<Item>& item);  // sets the item to work on, and requests its details
bool hasItemAndMaterials();
void orderProcess();  // calls placeOrder() with the staged items; call it after sending the request
}  // namespace GameScr
