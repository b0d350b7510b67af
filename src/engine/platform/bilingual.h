#pragma once
// What one feature alone says stands beside its code, in both languages. What several say is in texts.def.
#include "platform/mResources.h"

inline std::string bilingual(std::string_view vietnamese, std::string_view english) {
  return std::string(mResources::isEnglish() ? english : vietnamese);
}
