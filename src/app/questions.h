#pragma once
// What the running TAB's player is told and asked, over everything else, and who may close it: the player by a command
// of the dialog, in which GameCanvas::endDialog() means just that one; an answer the box that waits for it; the end of
// a screen or a session all of them. Main thread.
// What the player has opened hears the player at once. What comes by itself waits while the player writes, answers or
// chooses, named among the passing lines; and a question of others or the server hears no Enter until the keys have
// rested.
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

#include "base/MyVector.h"
#include "base/value.h"
#include "requests/awaited.h"
#include "ui/Action.h"

class Command;
class Dialog;
enum class Asker;

namespace GameCanvas {
void endWait();  // "please wait", whatever for
void endDialogs();
void closeDialog(const Ref<Dialog>& dialog);
void closeUntyped(const Ref<Dialog>& dialog);  // the server asks anew: nothing that is half typed is lost
void endQuestionsOfPlace();                    // what the player was asked in a trade or a shop
void refuseDialog();                           // the one on top: Escape
bool isWaiting();                              // the one on top says so
bool isAnybodyWaiting();                       // to ask something, once the player has finished what he is at
bool startWaitFor(awaited::What what);         // asks, and "please wait" until it is over. False: it is awaited already
void showWaitFor(awaited::What what);          // of what has been asked
void startCancelDlg(const std::string& text, Action cancelled);
void askFor(Asker asker, const std::string& question, const Ref<Command>& yes, const Ref<Command>& no);
void offerMenu(const MyVector<Command>& entries);  // the server's
void endOffer();                                   // who made it is out of reach
inline bool isUnasked = false;                     // what opens now does so without the player: the server has spoken

// What is typed closes its question; a number outside the range is refused, and can be typed again.
struct Range {
  int low, high;
  std::string tooMuch = "";  // said of a number above it
  std::string refusal = "";  // said of everything else; empty: that it isn't valid
};
void askNumber(const std::string& prompt, Range range, std::function<void(int)> take, std::optional<int> now = {});
void askText(const std::string& prompt, int longest, std::function<void(const std::string&)> take,
             const std::string& now = "");

void ask(const std::string& question, const Ref<Command>& yes);  // the other answer is "no", which only closes it
void askFirst(const std::string& question, std::function<void()> agreed);  // "yes" closes it, and then it is done
void showMenu(std::initializer_list<Ref<Command>> entries);                // null ones are left out

struct MenuEntry {
  std::string caption;
  Action run;  // none: left out
};
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param = {});  // which all of them carry
}  // namespace GameCanvas
