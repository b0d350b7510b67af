#pragma once
// The gems in a piece of worn equipment, shown below its details. A tap on a gem shows the details of the gem.
#include "base/array.h"
#include "base/ref.h"

class Item;
class mGraphics;

constexpr int gemSockets = 4;
Array<Ref<Item>> gemsIn(const Item& equipment);              // by socket; null: empty socket
void paintGemRow(mGraphics& g, const Ref<Item>& equipment);  // null: paints empty sockets
Ref<Item> tappedGem(const Ref<Item>& equipment);             // null: none was tapped
