#pragma once
// What the running TAB's player is told and asked, over everything else, and who may close it: the player by a command
// of the dialog, in which GameCanvas::endDialog() means just that one; an answer the box that waits for it; the end of
// a screen or a session all of them. What was being typed or asked waits below something newer and comes back. Main
// thread.
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

#include "base/MyVector.h"
#include "base/value.h"
#include "ui/Action.h"

class Command;
class Dialog;
enum class Asker;
enum class Awaited;

namespace GameCanvas {
void endWait();                // whatever was awaited: the server has refused it, or closed the place
void endWait(Awaited answer);  // this has come
void endWaitSoon();            // the server says or asks something: that may be the answer, or about something else
void endDialogs();
void closeDialog(const Ref<Dialog>& dialog);
void closeUntyped(const Ref<Dialog>& dialog);  // the server asks anew: nothing that is half typed is lost
void endQuestionsOfPlace();                    // what the player was asked in a trade or a shop
void refuseDialog();                           // the one on top: Escape
bool isWaiting();                              // the one on top says so
bool startWaitFor(Awaited answer);  // false: that to the last such order is missing, also once the box is gone
Ref<Dialog> startOwnWait();         // "please wait" that no other answer ends
void startCancelDlg(const std::string& text, Action cancelled);
void askFor(Asker asker, const std::string& question, const Ref<Command>& yes, const Ref<Command>& no);
void offerMenu(const MyVector<Command>& entries);  // the server's
void endOffer();                                   // who made it is out of reach
constexpr int secondPressMs = 200;                 // that of a quick double one comes within
bool isSecondPress();                              // one too many: what it was meant for has just closed
void closedByItself();                             // a dialog: its Enter is still to come
void letRead();    // what is open now came without the player's doing: Enter and taps were for something else
void letReadOn();  // he goes on pressing one key: in a hurry he isn't reading
bool isReadable();
bool isAimed();  // the press: he has moved the pointer to the answer since he asked, or talked to somebody

// What is typed closes its question; a number outside the range is refused, and can be typed again.
struct Range {
  int low, high;
  std::string tooMuch = "";  // said of a number above it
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
