#pragma once
// Lets features add to the messages window: views, boxes over the window, messages that aren't text, and voice
// messages. One view is shown at a time; the player chooses it in the left column. A feature adds its view beside its
// own code:
//   const MessageViews rows{{.view = TinNhan::MAIL, .picture = &hud::mail, .list = MessageViews::List{...}}};
// All functions run for the shown account, in logical pixels. The content of a view has its origin at its own top left
// corner and is as wide as the pane. The window scrolls it.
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
  struct Button {  // in the footer; a view has at most two
    std::string caption;
    void (*press)();
    bool (*isEnabled)() = [] { return true; };
  };
  struct List {  // for a view that is a list; replaces height, paint and tap
    int rowHeight;
    int (*count)();
    std::string (*nameAt)(int row);  // the selection stays on this name when rows come or go
    void (*paint)(mGraphics& g, int row, const Area& place);
    void (*open)(int row);
    std::string (*shown)() = [] { return std::string(); };  // name of the row to select when the view is opened
    const char* empty;
  };
  struct Row {
    TinNhan::View view;
    std::string (*caption)() = nullptr;  // text in the left column; empty: not offered at the moment
    HudImage* picture = nullptr;         // instead of a caption: a button below the column
    bool (*isUnread)() = [] { return false; };
    void (*windowOpened)() = [] {};                           // the window was opened, at any view
    void (*open)() = [] {};                                   // this view was chosen
    int (*height)(int width) = nullptr;                       // height of the content; called every tick while shown
    void (*paint)(mGraphics& g, const Area& seen) = nullptr;  // seen: the visible part
    void (*tap)(int width, int x, int y) = nullptr;
    std::optional<List> list = {};
    bool growsBelow = false;      // new content is added below; if the end is in view, the view follows it
    std::vector<Button> buttons;  // empty: the footer has the text field
  };
  MessageViews(std::initializer_list<Row> rows);

  static const Row& find(int view);  // throws when there is none
  static const std::vector<Row>& all();
};

// Boxes over the window, such as a mail or the details of an item. An open box gets the input before the window. The
// last layer is on top.
class MessageOverlays {
 public:
  enum Layer { Menu, Recorder, Letter, Detail };
  struct Row {
    Layer layer;
    const char* tag;
    bool (*isOpen)();
    void (*paint)(mGraphics& g);
    bool (*handle)();  // true: the input of this tick is used up
  };
  MessageOverlays(std::initializer_list<Row> rows);

  static void paint(mGraphics& g);
  static bool handle();
};

// Messages that aren't shown as text, such as voice messages. They are one line high; x and y are where a text would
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

  static const Row* find(const ChatMessage& message);  // null: it is shown as text
};

namespace TinNhan {
// For the shown view; see window.cpp.
void MoveContent(int dy);  // call when content above the visible part was removed, so that nothing jumps
int GetSelectedRow();      // the selected row of a list; -1: none

struct Footer;

// Voice messages, as an alternative to typing. A button at the left end of the footer switches them on; the talk button
// then replaces the text field and "Gửi". Without paint there is no such button.
struct VoiceInput {
  bool (*isOn)() = [] { return false; };
  void (*paint)(mGraphics& g, const Footer& footer) = nullptr;
  bool (*handle)(const Footer& footer) = nullptr;  // true: the input of this tick is used up
  void (*leave)() = [] {};                         // switches back to typing
};
inline VoiceInput voiceInput;
}  // namespace TinNhan
