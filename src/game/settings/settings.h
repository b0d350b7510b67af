#pragma once
// The settings panel of the current account. Its tabs have rows, mostly with a check box. Changes are saved at once. A
// feature adds its rows beside its own code:
//   const Settings rows{{.place = {Settings::Auto, 1}, .title = &r::optionCallClone, .hint = &r::hintCallClone,
//                        .field = &P::isAutoClone}};
// A row that has neither a check box nor a value is the heading of the rows below it.
// Logical pixels.
#include <initializer_list>
#include <string>

class mGraphics;
struct Preferences;

class Settings {
 public:
  enum Tab { General, Auto, Loot, Battle, Advanced };
  static constexpr int tabCount = 5;
  struct Place {
    Tab tab;
    int column;     // 0 to 2; a narrow panel has fewer columns
    int order = 0;  // place in the column, if several features add rows to it
  };
  class Words {  // a text of mResources, in the current language, or a fixed one
   public:
    Words(const std::string* text) : text_(text) {}
    Words(const char* text = "") : fixed_(text) {}
    operator std::string() const { return text_ ? *text_ : fixed_; }

   private:
    const std::string* text_ = nullptr;
    const char* fixed_ = "";
  };
  struct Row {
    Place place;
    Words title;
    Words hint;                             // explains the setting, at the bottom while the row is selected
    bool Preferences::*field = nullptr;     // the setting that the check box changes
    void (*changed)() = nullptr;            // called after the check box has changed
    bool (*isOn)() = nullptr;               // true: the box is checked; null: the box shows the field
    void (*toggle)() = nullptr;             // called by the check box; null: the check box changes the field
    std::string (*value)() = nullptr;       // a value in a box beside the name
    void (*change)() = nullptr;             // handles a tap on the value and the left soft key; null: it can't change
    void (*step)(int direction) = nullptr;  // handles the keys left and right; null: the keys move to another column
    bool isWide = false;                    // the value is long, so it is below the name
  };
  Settings(std::initializer_list<Row> rows);
};

namespace GameScr {
constexpr int settingsRowHeight = 30;
bool getIsSettingsPanel();
int getSettingsTop();  // y of the first row before scrolling
void openSettings(Settings::Tab tab);
// Returns the text at the bottom of the loot tab while no row is selected. auto/screens/loot_settings.cpp sets this
// function.
inline std::string (*lootHint)() = nullptr;
void toggleLowGraphics();  // the setting is the same for all accounts
}  // namespace GameScr
