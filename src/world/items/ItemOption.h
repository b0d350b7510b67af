#pragma once
// One option of an item, for example a bonus on attack. The text of the template has a "#" in place of the value.
#include <string>

#include "base/ref.h"

class ItemOptionTemplate : public Object {
 public:
  int id = 0;
  std::string name;
  int kind = 0;  // 2: bonus of a set; 3 to 7: active from upgrade 4, 8, 12, 14, 16; 9: value in hundredths

  static Ref<ItemOptionTemplate> at(int index);  // never null: unknown ones are called "Chỉ số [index]: #"
};

class ItemOption : public Object {
 public:
  ItemOption() = default;
  ItemOption(int optionTemplateIndex, int value);

  int value = 0;
  int active = 0;  // 1: the bonus is active
  Ref<ItemOptionTemplate> template_;

  std::string getText() const;
  std::string getPlainText() const;
  std::string getRangeText() const;
  static std::string formatHundredths(int v);
};
