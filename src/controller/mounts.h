#pragma once
// The mount that the server told of last, in the running TAB: whose it is may be looked at later.
#include "base/array.h"

class Char;
class Item;

struct SeenMount {
  int charId = -1;
  Array<Ref<Item>> items = Array<Ref<Item>>(5);  // 4: the mount itself
  int costume = -1;
};
const SeenMount& lastSeenMount();
void putOn(const SeenMount& mount, Char& c);
