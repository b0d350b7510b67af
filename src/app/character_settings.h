#pragma once
// What is spent, sold or thrown away by itself can't be got back: the settings for points, things, money and fights
// with people hold for the character that they were chosen for, in whatever TAB it plays, and so do its party and the
// place where it trains. All others are the TAB's.
#include <map>
#include <string>

#include "tabs/tab.h"

void useSettingsOf(const std::string& character);      // before it plays; says so when less is spent now
void keepCharacterSettings();                          // after a change
const std::string& characterOfSettings();              // and its server
void adoptSettings(const std::string& lastCharacter);  // settings that don't say yet for whom they are

// State of a feature that belongs to that character: there again after a lost link, and not the next one's.
template <class T>
struct OfCharacters {
  enum { outlivesLogin };
  std::map<std::string, T> all;
};
template <class T>
T& ofCharacter() {
  return tab<OfCharacters<T>>().all[characterOfSettings()];
}
