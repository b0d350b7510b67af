#pragma once
// What the settings of the automatic play ask the player: a value that is typed, or one of a few. What they answer is
// saved at once. For the running TAB.
#include <functional>
#include <string>
#include <vector>

#include "app/ClientSettings.h"
#include "base/text.h"
#include "ui/TField.h"

struct Question {
  std::string prompt;
  std::string now;  // the answer that stands there at first
  int length = 5;   // of the longest answer, in letters
  int inputType = TField::INPUT_NUMERIC;
  std::string caption = "Đặt";
  std::function<std::string(const std::string& typed)> take;  // gives back why it refuses: the question then stays
};
void ask(Question question);

void askNumber(const std::string& prompt, int now, int lowest, int highest, std::function<void(int)> take);
template <int Preferences::*field, int lowest, int highest>
void askNumber(const std::string& prompt) {
  askNumber(prompt, ClientSettings::getPreferences().*field, lowest, highest,
            [](int value) { ClientSettings::getPreferences().*field = value; });
}

void choose(const std::vector<std::string>& answers, std::function<void(int index)> take);

// The value of a row of settings.
template <int Preferences::*field>
std::string shown() {
  return text(ClientSettings::getPreferences().*field);
}
