#pragma once
// Helpers for the panels with lists of people. countListed() and listedAt() are for lists that show only some of their
// entries; paintPerson() paints a row.
#include <string>

#include "base/MyVector.h"
#include "ui/area.h"

class mFont;
class mGraphics;

namespace GameScr {
template <class T, class Test>
int countListed(const MyVector<T>& list, Test isListed) {
  int count = 0;
  for (auto& entry : list) count += isListed(entry);
  return count;
}
template <class T, class Test>
Ref<T> listedAt(const MyVector<T>& list, int row, Test isListed) {
  for (auto& entry : list)
    if (isListed(entry) && row-- == 0) return entry;
  return nullptr;
}

// Paints a picture, the name and the rest of the text. If they don't fit into the row, only the name is shortened.
void paintPerson(mGraphics& g, const Area& row, mFont& font, const std::string& name, const std::string& rest);
}  // namespace GameScr
