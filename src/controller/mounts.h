#pragma once
// The last mount that the server has sent to the current account. It is needed again if the player looks at its owner
// later.
#include "base/array.h"

class Char;
class Item;

struct SeenMount {
  int charId = -1;
  Array<Ref<Item>> items = Array<Ref<Item>>(5);  // index 4 is the mount itself
  int costume = -1;
};
const SeenMount& lastSeenMount();
void putOn(const SeenMount& mount, Char& c);
