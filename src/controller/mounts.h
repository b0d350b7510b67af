#pragma once
// The last mount that the server has sent to the current account. It is kept because the player may look at its owner
// later, and the message about the owner doesn't contain the mount.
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
