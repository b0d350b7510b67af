/*
 * Defines the interface texts as global variables and fills them for the chosen language.
 * texts.def is included several times, each time with other macros: first to define the variables,
 * then in one function per language to assign them.
 */
#include "platform/mResources.h"

#include "base/text.h"
#include "platform/RMS.h"

namespace mResources {
namespace {
int language = VIETNAMESE;
}

#define TEXT(name, vi, en) std::string name;
#define TEXTS(name, vi, en) Array<std::string> name;
#define TABLE(name, vi, en) Array<Array<std::string>> name;
#include "platform/texts.def"
#undef TEXT
#undef TEXTS
#undef TABLE

int getLanguage() { return language; }
bool isEnglish() { return language != VIETNAMESE; }

std::string format(std::string_view text, std::string_view argument) {
  return replaceAll(std::string(text), "#", argument);
}

#define ARRAY(...) \
  { __VA_ARGS__ }
// Takes a variable number of arguments because an ARRAY has already become a braced list here,
// whose commas would split it into several arguments.
#define SET(name, ...) name = __VA_ARGS__;
#define TEXTS TEXT
#define TABLE TEXT

static void useVietnamese() {
#define TEXT(name, vi, en) SET(name, vi)
#include "platform/texts.def"
#undef TEXT
}

static void useEnglish() {
#define TEXT(name, vi, en) SET(name, en)
#include "platform/texts.def"
#undef TEXT
}

void setLanguage(int number) {
  language = number;
  RMS::saveInt8("indLanguage", number);
  if (isEnglish()) useEnglish();
  else useVietnamese();
}
}  // namespace mResources
