/*
 * Wraps the function that takes an answer so that the settings are saved right after it, and
 * builds a menu whose entries pass it their position, counted from 0.
 */
#include "game/settings/values.h"

#include "settings/ClientSettings.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"

std::function<void(int)> withSave(std::function<void(int)> take) {
  return [take = std::move(take)](int answer) {
    take(answer);
    ClientSettings::save();
  };
}

void chooseFromMenu(const std::vector<std::string>& answers, std::function<void(int)> take) {
  const auto choice = withSave(std::move(take));
  MyVector<Command> entries;
  for (auto& caption : answers)
    entries.addElement(make<Command>(caption, [choice, index = entries.size()] { choice(index); }));
  GameCanvas::getMenu()->startAt(entries);
}
