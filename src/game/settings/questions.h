#pragma once
// What settings ask the player: a value that is typed, or one of a few. The answer is saved at once; one that is
// refused changes nothing and can be typed again. For the running TAB.
#include <functional>
#include <string>
#include <vector>

#include "app/ClientSettings.h"
#include "base/text.h"
#include "ui/TField.h"

using TakeAnswer = std::function<std::string(const std::string& typed)>;  // gives back why it refuses
struct Question {
  std::string prompt;
  std::string now = "";  // the answer that stands there at first
  int length = 5;        // of the longest answer, in letters
  int inputType = TField::INPUT_NUMERIC;
  std::string caption = "Đặt";
  TakeAnswer take;
  std::function<void()> saved = nullptr;
};
void ask(Question question);

struct Range {
  int low, high;
  std::string refusal = "Giá trị không hợp lệ.";
  std::string noNumber = "";  // none: as refusal
};
TakeAnswer within(Range range, std::function<void(int)> take);

void askNumber(const std::string& prompt, int now, Range range, std::function<void(int)> take);
template <int Preferences::*field>
void askNumber(const std::string& prompt, Range range) {
  askNumber(prompt, ClientSettings::getPreferences().*field, std::move(range),
            [](int value) { ClientSettings::getPreferences().*field = value; });
}

void choose(const std::vector<std::string>& answers, std::function<void(int index)> take);

// The value of a row of settings.
template <int Preferences::*field>
std::string shown() {
  return text(ClientSettings::getPreferences().*field);
}
