#pragma once
// A full screen of settings over the running TAB's game, which goes on underneath and doesn't hear the player: a frame
// with tabs and a scrolled page of controls. A screen only says which controls its page has, from what the settings
// hold now; it is asked again after every change, and the change is saved. Logical pixels.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "ui/Command.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "ui/mScreen.h"

struct Control {
  enum Kind {
    Label,
    Check,
    Choice,   // a box that opens a list
    Stepper,  // a box with two arrows at its right end
    Button,
    Section,  // a frame with a title around others
    Heading,
    Row  // a name and its value, as wide as the page
  };
  Kind kind = Label;
  Area place;  // from the corner of the page
  std::string text;
  std::function<void()> press = nullptr;  // none: it can't be selected
  bool isOn = false;
  std::function<void(int direction)> step = nullptr;
  std::string value = "";
  bool hasList = false;    // to choose it from; else it is typed
  bool isWarning = false;  // the value gives something up
  std::string hint = "";   // what it does: at the bottom while it is selected
};

class SettingsScreen : public mScreen, public Actor {
 public:
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }

 protected:
  struct Look {
    std::string title;
    std::vector<std::string> tabs;
    int width = 560;  // at most
    bool hasHeader = false;
  };
  explicit SettingsScreen(Look look);

  virtual void fillPage(int tab) = 0;              // with add; pageWidth() is there
  virtual std::string status() const = 0;          // at the bottom, while nothing is selected
  virtual bool isActive() const { return false; }  // told in the header
  virtual void changed() {}                        // after each change has been saved

  int pageWidth() const { return scroll_.viewW; }
  void add(Control control);
  void explain(const std::string& hint) { controls_.back().hint = hint; }  // what was added last
  std::size_t countControls() const { return controls_.size(); }
  void addBehind(std::size_t first, Control control);  // painted before those from there on
  void save();

  template <class Set>
  auto saving(Set set) {  // takes an answer, and saves
    return [me = self(this), set](const auto& answer) {
      set(answer);
      me->save();
    };
  }

  struct Option {
    std::string text;
    int value;
  };
  void openList(std::vector<Option> options, int value, std::function<void(int)> set);  // at the pressed control

 private:
  static constexpr int optionHeight = 28, arrows = 21;  // of a list; the width of a stepper's arrows
  void closeByKey();
  struct List {
    std::vector<Option> options;
    std::function<void(int)> set;
    Area place;
    int selected = 0;
    Scroll scroll;
  };
  void layout();
  void showTab(int tab);
  void close();
  Area tabArea(int tab) const;
  Area closeBox() const;
  Area onScreen(const Control& control) const;

  void press(int index);
  void select(int direction);
  void selectAtPointer();
  std::string hint() const;  // of the selected control
  void choose(int option);
  bool handleList();
  bool handlePage();

  void paintFrame(mGraphics& g);
  void paintControl(mGraphics& g, const Control& control, bool isSelected);
  void paintList(mGraphics& g);

  Look look_;
  int tabId_, tab_ = 0;
  Area panel_;
  std::vector<Control> controls_;
  int pageHeight_ = 0, selected_ = -1;
  Scroll scroll_;
  std::optional<List> list_;
  bool isBarHeld_ = false;
};
