/*
 * Reduces the texts of each language to shapes, which keep the number of # placeholders and the
 * nesting of lists, and compares them, so that a translation that lacks a placeholder or a list
 * entry is found.
 */
#include <gtest/gtest.h>

#include <map>

#include "platform/mResources.h"

namespace {
// Keeps the # signs and ends with a dot: "a # b # c" gives "##.", and a list of "x #" and "y"
// gives "[#..]".
std::string shape(const std::string& t) {
  return std::string(std::size_t(std::count(t.begin(), t.end(), '#')), '#') + '.';
}
template <class T>
std::string shape(const Array<T>& list) {
  std::string s;
  for (auto& e : list) s += shape(e);
  return '[' + s + ']';
}

std::map<std::string, std::string> shapes() {
  std::map<std::string, std::string> all;
// texts.def expands this once for each entry, so a new text is compared without a change here.
#define TEXT(name, vi, en) all[#name] = mResources::name.empty() ? "empty" : shape(mResources::name);
#define TEXTS TEXT
#define TABLE TEXT
#include "platform/texts.def"
  for (auto differsOnPurpose : {"rankNames", "elements", "slotNames"}) all.erase(differsOnPurpose);
  return all;
}

TEST(Texts, BothLanguagesHaveEveryTextInTheSameShape) {
  mResources::setLanguage(mResources::VIETNAMESE);
  EXPECT_EQ(mResources::close, "Đóng");
  const auto tabs = mResources::characterTabs;
  const auto vietnamese = shapes();
  mResources::setLanguage(2);
  EXPECT_TRUE(mResources::isEnglish());
  EXPECT_EQ(mResources::close, "Close");
  EXPECT_EQ(tabs[0], "Hành trang");
  EXPECT_EQ(mResources::slotNames[1], (Array<std::string>{"wea", "pon"}));
  EXPECT_EQ(shapes(), vietnamese);
  // Two empty texts would have equal shapes, so emptiness is checked separately.
  for (auto& [name, shape] : vietnamese) EXPECT_NE(shape, "empty") << name;
  EXPECT_EQ(mResources::format("a # b # c", "7"), "a 7 b 7 c");
}
}  // namespace
