#pragma once
// The texts of the interface in the player's language. They are listed in texts.def: find a text there and use its
// name, mResources::name. They are empty before the first setLanguage(). Changed on the main thread only.
#include <string>
#include <string_view>

#include "base/array.h"

namespace mResources {
constexpr int VIETNAMESE = 0;
constexpr int ENGLISH = 1;

void setLanguage(int language);  // any number but 0 is English; remembered in the record "indLanguage"
int getLanguage();               // the number last set
bool isEnglish();

std::string format(std::string_view text, std::string_view argument);  // every "#" becomes the argument

#define TEXT(name, vi, en) extern std::string name;
#define TEXTS(name, vi, en) extern Array<std::string> name;
#define TABLE(name, vi, en) extern Array<Array<std::string>> name;
#include "platform/texts.def"
#undef TEXT
#undef TEXTS
#undef TABLE
}  // namespace mResources
