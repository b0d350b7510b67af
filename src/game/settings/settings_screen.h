#pragma once
// A screen of settings with tabs and a scrolled page of controls. The game goes on below it, but without the player's
// input. A derived class adds the controls of a page in fillPage(), with the current values of the settings. While the
// screen gets input, fillPage() is called again in each tick, so the page is up to date. The screen belongs to the
// account that has opened it. Logical pixels.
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
    Section,  // a frame with a title around other controls
    Heading,
    Row  // a name with a value or a switch, as wide as the page
  };
  Kind kind = Label;
  Area place;  // relative to the top left corner of the page
  std::string text;
  std::function<void()> press = nullptr;  // called by a click or Enter; empty: the control can't be selected
  bool isOn = false;
  std::function<void(int direction)> step = nullptr;
  std::string value = "";
  bool hasList = false;    // the value is chosen from a list, not typed
  bool isWarning = false;  // paints the value in a warning colour
  std::string hint = "";   // explains the control, at the bottom while it is selected
};

class SettingsScreen : public mScreen, public Actor {
 public:
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }

 protected:
  struct Frame {
    std::string title;
    std::vector<std::string> tabs;
    int width = 560;  // the largest width
    bool hasHeader = false;
  };
  explicit SettingsScreen(Frame frame);

  virtual void fillPage(int tab) = 0;              // call add() for each control; pageWidth() is already set
  virtual std::string status() const = 0;          // a text at the bottom while no explanation is shown
  virtual bool isActive() const { return false; }  // true: the header says that the feature is on
  virtual void changed() {}                        // called when a change has been saved

  int pageWidth() const { return scroll_.viewW; }
  void add(Control control);
  // Sets the hint of the control that was added last.
  void explain(const std::string& hint) { controls_.back().hint = hint; }
  std::size_t countControls() const { return controls_.size(); }
  // Inserts the control before the one with that index, so that all later ones are painted over it.
  void addBehind(std::size_t first, Control control);
  void save();

  template <class Set>
  auto saving(Set set) {  // a function that calls set(answer) and saves
    return [me = self(this), set](const auto& answer) {
      set(answer);
      me->save();
    };
  }

  struct Option {
    std::string text;
    int value;
  };
  // Opens a list of options at the pressed control. The chosen one is given to set() and saved.
  void openList(std::vector<Option> options, int value, std::function<void(int)> set);

 private:
  static constexpr int optionHeight = 28, arrows = 21;  // height of an option; width of a stepper's arrows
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
  std::string hint() const;  // the explanation of the selected control
  void choose(int option);
  bool handleList();
  bool handlePage();

  void paintFrame(mGraphics& g);
  void paintControl(mGraphics& g, const Control& control, bool isSelected);
  void paintList(mGraphics& g);

  Frame frame_;
  int accountTab_, tab_ = 0;
  Area panel_;
  std::vector<Control> controls_;
  int pageHeight_ = 0, selected_ = -1;
  Scroll scroll_;
  std::optional<List> list_;
  bool isBarHeld_ = false;
};
