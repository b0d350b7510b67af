#pragma once
// Dialogs and menus of the current account: notices, questions, input boxes and "please wait". Part of GameCanvas. Main
// thread.
// A dialog that the player opens is shown at once. A dialog that the server opens waits while the player is typing,
// answering or choosing, and a toast shows its text, unless it is an input box. In the shown account, such a toast
// replaces a notice that has only an OK button. A question of the server or of other players ignores Enter until no key
// was pressed for a second.
// A notice or question closes after the player has chosen one of its commands. An input box stays open until its
// command calls endDialog(). "Please wait" closes by itself if it has no cancel button; otherwise call endWait() when
// the reply has come. requests/awaited.h has boxes that close with the reply.
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

#include "base/MyVector.h"
#include "base/value.h"
#include "tabs/tab.h"
#include "ui/Action.h"

class Command;
class Dialog;
class Input2Dlg;
class InputDlg;
class Menu;
class MsgDlg;
enum class Asker;

#define DIALOG_STATE(ROW)                                                  \
  ROW(Ref<Menu>, getMenu, setMenu, menu, make<Menu>())                     \
  ROW(Ref<MsgDlg>, getMsgDlg, setMsgDlg, msgDlg, make<MsgDlg>())           \
  ROW(Ref<InputDlg>, getInputDlg, setInputDlg, inputDlg, make<InputDlg>()) \
  ROW(Ref<Input2Dlg>, getInput2Dlg, setInput2Dlg, input2Dlg, make<Input2Dlg>())

namespace GameCanvas {
DIALOG_STATE(TAB_DECLARE)
Ref<Dialog> getCurrentDialog();             // the top dialog; null: none is open
void setCurrentDialog(Ref<Dialog> dialog);  // null: closes the current dialog

// ---- notices and questions
void startOKDlg(const std::string& text);
void startMessageDlg(const std::string& text, Action ok);
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no);
void ask(const std::string& question, const Ref<Command>& yes);            // adds a "no" that only closes the question
void askFirst(const std::string& question, std::function<void()> agreed);  // "yes" closes the dialog and calls agreed
void showQuestion(Asker asker, const std::string& question, const Ref<Command>& yes, const Ref<Command>& no);
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text);
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text);

// ---- input boxes
// The numbers that askNumber() accepts. After any other number it shows an error, and the player can type again.
struct Range {
  int low, high;
  std::string tooMuch = "";  // shown for a number above high; if empty, refusal is shown
  std::string refusal = "";  // shown for all other wrong input; if empty, a general error is shown
};
void askNumber(const std::string& prompt, Range range, std::function<void(int)> onAnswer,
               std::optional<int> initial = {});
void askText(const std::string& prompt, int longest, std::function<void(const std::string&)> onAnswer,
             const std::string& initial = "");

// ---- "please wait"
void startWaitDlg();                           // "Xin chờ", can be cancelled
Ref<Dialog> startWaitDlgNoCancel();            // closes itself after 500 updates
void startCancelDlg(const std::string& text);  // like startWaitDlg(), with another text
void startCancelDlg(const std::string& text, Action cancelled);
bool isWaiting();  // the top dialog is a "please wait" box
void endWait();    // closes all "please wait" boxes

// ---- menus
void showMenu(std::initializer_list<Ref<Command>> entries);  // null entries are left out
struct MenuEntry {
  std::string caption;
  Action run;  // empty: the entry is left out
};
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param = {});  // param: passed to every action
void showServerMenu(const MyVector<Command>& entries);  // a menu of the server, shown when the player is free
void closeServerMenu();                                 // closes the server's menu, also one that waits to be shown

// ---- closing
void endDialog();  // closes the dialog whose command is running, or else the top one
void endDialogs();
void closeDialog(const Ref<Dialog>& dialog);
void closeIfEmpty(const Ref<Dialog>& dialog);  // closes an input box if nothing is typed in it
void endQuestionsOfPlace();                    // closes questions and input boxes of a place's panel, such as a shop
// Chooses "no", "close" or the only button of the top dialog. Closes a dialog that has no button.
void cancelDialog();

bool hasWaitingDialog();  // a dialog or menu waits until the player is free
// True while a message of the server is handled. A dialog that opens meanwhile waits until the player is free.
inline bool isHandlingServerMessage = false;
}  // namespace GameCanvas
