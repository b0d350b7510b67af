#pragma once
// The gems in a piece of worn equipment, below its details. Each can be tapped to be told of.
#include "base/array.h"
#include "base/ref.h"

class Item;
class mGraphics;

constexpr int gemSockets = 4;
Array<Ref<Item>> gemsIn(const Item& equipment);              // by socket, null: an empty one
void paintGemRow(mGraphics& g, const Ref<Item>& equipment);  // nothing selected: empty sockets
Ref<Item> tappedGem(const Ref<Item>& equipment);             // null: none was tapped
