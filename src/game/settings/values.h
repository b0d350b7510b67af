#pragma once
// Helpers for the values in the settings of the current account: they show a value, and let the player type it or
// choose it from a menu. The answer is saved at once.
#include <functional>
#include <string>
#include <vector>

#include "base/text.h"
#include "settings/ClientSettings.h"
#include "ui/canvas_dialogs.h"

// A function that calls take(answer) and saves the settings.
std::function<void(int)> withSave(std::function<void(int)> take);

constexpr auto invalidValue = "Giá trị không hợp lệ.";
template <int Preferences::*field>
void askValue(const std::string& prompt, int low, int high, const std::string& refusal = invalidValue) {
  const auto take = [](int value) { ClientSettings::getPreferences().*field = value; };
  GameCanvas::askNumber(prompt, {low, high, "", refusal}, withSave(take), ClientSettings::getPreferences().*field);
}
void chooseFromMenu(const std::vector<std::string>& answers, std::function<void(int index)> take);

template <int Preferences::*field>
std::string valueText() {
  return text(ClientSettings::getPreferences().*field);
}
