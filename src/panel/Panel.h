#pragma once
// A panel of the game screen, and which panels are open. Everything about a panel is in one row beside its code:
//   const Panel zones{{.tag = "zones", .width = 175, .height = 200, .paint = paint, .handle = handle}};
// zones.open() opens the panel for the current account. Two classes bring content of their own: a ServicePanel shows
// cells with items, mostly beside the player's bag; a RowPanel shows a list of players, parties or duels. Logical
// pixels.
#include <vector>

class Item;
class mGraphics;

class Panel {
 public:
  enum Layer { Normal, Window, Notice };  // each layer is painted over the earlier ones, and under the soft keys
  struct Row {
    const char* tag;            // its name in the log
    int width = 0, height = 0;  // the size of the popup; 0: the panel sets it itself, or isn't in the popup
    int freeHeight = 48;        // at least this height stays free around the popup, for its title and the soft keys
    Layer layer = Normal;
    bool isOfPlace = false;         // closes when the character leaves the map or dies, and when the connection ends
    bool staysOpen = false;         // closeAllPanels() leaves it open
    bool (*canPin)() = nullptr;     // true: closes on a map change, and can open again after it; see pinned_panel.h
    void (*reopening)() = nullptr;  // called before the pinned panel opens again
    bool showsTimeLeft = false;     // its items show how long they will last, not when they expire
    // While the panel is open, nothing else on the screen reacts to keys and taps. So the panel must handle the soft
    // keys itself; see panel::takeCloseKey().
    bool getsAllInput = false;
    void (*paint)(mGraphics& g);  // may paint anywhere on the screen
    void (*handle)();             // once a tick, for keys and taps; not while a menu or a dialog is open
    void (*setKeys)() = nullptr;  // sets the left and centre soft keys, which are empty before the call
    void (*closing)() = nullptr;  // called before closeAllPanels() closes the panel
    // Requests the details of another player's item. False: it isn't one, and the usual request is sent.
    bool (*requestDetails)(const Item& item) = nullptr;
  };
  const Row row;

  explicit Panel(const Row& row) : row(row) {}
  Panel(const Panel&) = delete;
  virtual ~Panel() = default;

  void open() const { open(row.width, row.height); }  // first calls closeAllPanels(); the right soft key is "close"
  void open(int width, int height) const;
  void openAbove() const;  // leaves the other panels open
  void close() const;      // leaves the other panels open
  bool isOpen() const;

  static const std::vector<const Panel*>& opened();  // the topmost is the last
  template <class Kind>
  static const Kind* opened() {  // the open panel of that class, or null
    for (auto panel : opened())
      if (const auto found = dynamic_cast<const Kind*>(panel)) return found;
    return nullptr;
  }

  // For the game screen
  static void paintOpened(mGraphics& g);
  static bool handleOverlay();  // gives the input to the topmost panel with getsAllInput; false: none is open
  static void handleOpened();
  static bool isOverlayOpen();  // true: a panel with getsAllInput is open
};

namespace GameScr {
bool isAnyPanelOpen();    // also true while the details of an item are shown
bool isPlacePanelOpen();  // true: a panel with isOfPlace is open
// Closes the menu and all panels except the messages window. Cancels a trade. Items that were put into a panel return
// to the bag.
void closeAllPanels();
void closePlacePanels();  // after a map change or a death: closes all panels if one with isOfPlace is open
}  // namespace GameScr
