#pragma once
// The settings panel of the running TAB. Most of its tabs are tables of check rows, to which a feature adds its own
// beside its code; what it switches is saved at once:
//   const Settings rows{{.place = {Settings::Auto, 1}, .title = &r::optionCallClone, .field = &P::isAutoClone}};
// A tab may also be a page that paints and handles itself. One that has neither isn't offered. Logical pixels.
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
  struct Row {
    Place place;
    const std::string* title = nullptr;     // a text of the interface, or
    const char* name = "";                  // one that is the same in every language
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

// A tab of its own: painted into the panel's scrolled view, 30 px a row, its first row at getSettingsTop().
class SettingsPage {
 public:
  struct Page {
    Settings::Tab tab;
    int (*rows)();                              // what the scroll has to hold
    void (*paint)(mGraphics& g);                // scrolled and clipped
    bool (*handle)();                           // one tick of keys and taps. True: nobody else gets them
    void (*paintOver)(mGraphics& g) = nullptr;  // over the panel, unscrolled
    std::string (*hint)() = nullptr;            // the line at the bottom
  };
  explicit SettingsPage(const Page& page);
};

namespace GameScr {
constexpr int settingsRowHeight = 30;
int getSettingsTop();  // the first row, unscrolled
void openSettings(Settings::Tab tab);
void toggleLowGraphics();  // one choice for all accounts
}  // namespace GameScr
