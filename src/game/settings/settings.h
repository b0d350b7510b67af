#pragma once
// The settings panel of the running TAB. Its tabs are tables of check rows, to which a feature adds its own beside its
// code; what it switches is saved at once:
//   const Settings rows{{.place = {Settings::Auto, 1}, .title = &r::optionCallClone, .hint = &r::hintCallClone,
//                        .field = &P::isAutoClone}};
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
    int column;     // of three; where they have no room the rows stand one below the other
    int order = 0;  // in a column that several features share; otherwise as they are listed
  };
  class Words {  // a text of the interface, or one that is the same in every language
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
    Words hint;                             // what it does: at the bottom while it is selected
    bool Preferences::*field = nullptr;     // what its check box switches
    void (*changed)() = nullptr;            // after that
    bool (*isOn)() = nullptr;               // in place of the field
    void (*toggle)() = nullptr;             // in place of flipping the field
    std::string (*value)() = nullptr;       // in a box beside it
    void (*change)() = nullptr;             // a tap on that box; without it the box only shows
    void (*step)(int direction) = nullptr;  // the left and right keys; without it they go to the next column
    bool isWide = false;                    // the value is long: it stands below the name
  };
  Settings(std::initializer_list<Row> rows);
};

namespace GameScr {
constexpr int settingsRowHeight = 30;
int getSettingsTop();  // the first row, unscrolled
void openSettings(Settings::Tab tab);
void toggleLowGraphics();  // one choice for all accounts
}  // namespace GameScr
