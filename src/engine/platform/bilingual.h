#pragma once
// Returns the text in the player's language. For texts that only one feature needs; texts of several features are in
// texts.def.
#include "platform/mResources.h"

inline std::string bilingual(std::string_view vietnamese, std::string_view english) {
  return std::string(mResources::isEnglish() ? english : vietnamese);
}
