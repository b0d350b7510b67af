#pragma once
// What the messages window shows: one view at a time, chosen in the column at its left. A feature adds its own beside
// its code:
//   const MessageViews rows{{.view = TinNhan::MAIL, .picture = &hud::mail, .height = allRows, .paint = paintLetters}};
// Everything runs inside the TAB on screen, in logical pixels. A view's content has its origin at its own top left
// corner, is as wide as the pane and scrolls by itself.
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "social/TinNhan.h"
#include "ui/area.h"

class HudImage;
class mGraphics;
struct ChatMessage;

class MessageViews {
 public:
  struct Button {  // of the footer; at most two
    std::string caption;
    void (*press)();
    bool (*isEnabled)() = [] { return true; };
  };
  struct List {  // what a view of rows has in place of height, paint and tap
    int rowHeight;
    int (*count)();
    std::string (*nameAt)(int row);  // the selected one is known by it
    void (*paint)(mGraphics& g, int row, const Area& place);
    void (*open)(int row);
    std::string (*shown)() = [] { return std::string(); };  // selected when the player comes to the list
    const char* empty;
  };
  struct Row {
    TinNhan::View view;
    std::string (*caption)() = nullptr;  // its place in the column; an empty one isn't offered now
    HudImage* picture = nullptr;         // or its button below the column
    bool (*isUnread)() = [] { return false; };
    void (*windowOpened)() = [] {};                           // on whatever view
    void (*open)() = [] {};                                   // the player has chosen it
    int (*height)(int width) = nullptr;                       // of its content; asked every tick
    void (*paint)(mGraphics& g, const Area& seen) = nullptr;  // the part that can be seen
    void (*tap)(int width, int x, int y) = nullptr;
    std::optional<List> list = {};
    bool growsBelow = false;      // whoever is at its end stays there
    std::vector<Button> buttons;  // none: the footer is the line to write on
  };
  MessageViews(std::initializer_list<Row> rows);

  static const Row& find(int view);  // throws when there is none
  static const std::vector<Row>& all();
};

// What lies over the window and has the input first: a letter, the details of an item. The last layer lies on top.
class MessageOverlays {
 public:
  enum Layer { Menu, Recorder, Letter, Detail };
  struct Row {
    Layer layer;
    const char* tag;
    bool (*isOpen)();
    void (*paint)(mGraphics& g);
    bool (*handle)();  // true: nobody below it gets this tick's input
  };
  MessageOverlays(std::initializer_list<Row> rows);

  static void paint(mGraphics& g);
  static bool handle();
};

// A message that isn't shown as its text, such as a recorded voice. It is one line high; x and y are where a text would
// begin.
class MessageKinds {
 public:
  struct Row {
    bool (*fits)(const ChatMessage&);
    int (*width)(const ChatMessage&);
    void (*paint)(mGraphics& g, const ChatMessage&, int x, int y, bool isOwn);
    void (*tap)(const Ref<ChatMessage>&);
  };
  MessageKinds(std::initializer_list<Row> rows);

  static const Row* find(const ChatMessage& message);  // null: it is its text
};

namespace TinNhan {
void MoveContent(int dy);  // the same is seen as before, though something above it has gone
int GetSelectedRow();      // of the list that is shown; -1: none

struct Footer;

// Another way to answer than by writing: its button stands at the left end of the footer, and while it is on it has
// the place of the line and of "Gửi". Without a painter there is no such button.
struct VoiceLine {
  bool (*isOn)() = [] { return false; };
  void (*paint)(mGraphics& g, const Footer& footer) = nullptr;
  bool (*handle)(const Footer& footer) = nullptr;  // true: nobody else gets this tick's input
  void (*leave)() = [] {};                         // the player wants to write
};
inline VoiceLine voiceLine;

// What both ways share.
constexpr int pauseMs = 3000;       // after what was said here
bool CanSend(std::string& reason);  // false: none to this view, and why, for the footer to say
Ref<ChatTab> GetShownTab();         // where what is said goes; null: nowhere
}  // namespace TinNhan
