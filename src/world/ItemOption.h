#pragma once
// One option of an item: a template text with a "#" for its value.
#include <string>

#include "base/ref.h"

class ItemOptionTemplate : public Object {
 public:
  int id = 0;
  std::string name;
  int kind = 0;  // 2 set option; 3-7 count from upgrade 4, 8, 12, 14, 16; 9 a value in hundredths

  static Ref<ItemOptionTemplate> at(int index);  // "Chỉ số [index]: #" when the table has none
};

class ItemOption : public Object {
 public:
  ItemOption() = default;
  ItemOption(int optionTemplateIndex, int value);

  int value = 0;
  int active = 0;  // 1: in force
  Ref<ItemOptionTemplate> template_;

  std::string getText() const;
  std::string getPlainText() const;
  std::string getRangeText() const;
  static std::string formatHundredths(int v);
};
