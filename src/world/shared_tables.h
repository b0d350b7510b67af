#pragma once
// The tables behind ItemTemplates, Skills and SmallImage, for those who exchange them as a whole. Main thread.
#include <unordered_map>

#include "base/array.h"

class ItemTemplate;
class Skill;

struct IconRow {  // where an icon lies in the sheets
  int sheet = 0, x = 0, y = 0, w = 0, h = 0;
};

std::unordered_map<int, Ref<ItemTemplate>>& itemTable();
std::unordered_map<int, Ref<Skill>>& skillTable();
Array<IconRow>& iconTable();
