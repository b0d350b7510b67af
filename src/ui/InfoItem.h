#pragma once
// A text of the ticker or of a toast.
#include <string>

#include "base/ref.h"

class mFont;

class InfoItem : public Object {
 public:
  explicit InfoItem(std::string text);  // white, 20 ticks
  InfoItem(std::string text, Ref<mFont> font, int holdTicks);

  std::string text;
  Ref<mFont> font;
  int holdTicks = 20;  // how long the ticker shows the text before it scrolls out
};
