#pragma once
// What a row of settings has beside its name: the value as it is shown, typed, or chosen from a few. What the player
// answers is saved at once. For the running TAB.
#include <functional>
#include <string>
#include <vector>

#include "app/ClientSettings.h"
#include "app/questions.h"
#include "base/text.h"

std::function<void(int)> saved(std::function<void(int)> take);  // takes an answer, and saves the settings

constexpr auto notValid = "Giá trị không hợp lệ.";
template <int Preferences::*field>
void askValue(const std::string& prompt, int low, int high, const std::string& refusal = notValid) {
  const auto take = [](int value) { ClientSettings::getPreferences().*field = value; };
  GameCanvas::askNumber(prompt, {low, high, "", refusal}, saved(take), ClientSettings::getPreferences().*field);
}
void choose(const std::vector<std::string>& answers, std::function<void(int index)> take);

template <int Preferences::*field>
std::string shown() {
  return text(ClientSettings::getPreferences().*field);
}
