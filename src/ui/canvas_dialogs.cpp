#include "ui/canvas_dialogs.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "base/guard.h"
#include "base/text.h"
#include "platform/mResources.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/NativeTextInput.h"
#include "ui/TField.h"
#include "ui/links.h"
#include "ui/mScreen.h"

namespace {
constexpr int longestNumber = 11;
constexpr int playerQuestionMs = 120000;  // questions of other players close after this time
constexpr int mostWaiting = 20;           // if more dialogs wait, new ones are dropped

struct State {
  DIALOG_STATE(TAB_FIELD)
  std::vector<Ref<Dialog>> open;                      // the last one is on top
  std::vector<Ref<Dialog>> waiting;                   // shown when the player is free, the oldest first
  Ref<Dialog> answeredDialog;                         // the dialog whose command is running
  MyVector<Command> waitingMenu;                      // a menu of the server that waits until the player is free
  Weak<Command> serverMenuEntry;                      // the first entry of the server's menu, while that is shown
  std::int64_t lastWritingMs = -GameCanvas::pauseMs;  // when a text field was last open
  void reset() {
    open.clear();
    waiting.clear();
    waitingMenu.removeAllElements();
    menu->isShowing = false;
  }
};

// A new notice replaces an older notice, and a new question an older question of the same asker. Questions of other
// players are all kept.
bool isReplacedBy(const Ref<Dialog>& covered, const Ref<Dialog>& next) {
  const auto before = as<MsgDlg>(covered), after = as<MsgDlg>(next);
  if (!before || !after || bool(before->left) != bool(after->left) || before->asker != after->asker) return false;
  return before->asker != Asker::Others;
}

// True if a text field of the game has the focus, also in a background account. Forms don't count, because the server's
// reply to a form must be shown at once.
bool isWriting() {
  const auto screen = GameCanvas::getCurrentScreen();
  if (!screen || screen->isForm()) return false;
  return ClientManager::isOnScreen() ? NativeTextInput::HasActiveField() : bool(TField::getFocusedField());
}
bool isPlayerBusy() {
  const auto message = as<MsgDlg>(GameCanvas::getCurrentDialog());
  return isWriting() || GameCanvas::getMenu()->isShowing || (message && message->left);
}

bool isServerMenuShown() {
  const auto menu = GameCanvas::getMenu();
  return menu->isShowing && menu->commands.elementAt(0) == tab<State>().serverMenuEntry.get();
}

void queueDialog(const Ref<Dialog>& dialog) {
  const auto message = as<MsgDlg>(dialog);
  // In the shown account, a notice needn't wait: the player reads its text in the toast.
  const bool isRead = message && !message->left && ClientManager::isOnScreen();
  auto& waiting = tab<State>().waiting;
  if (!isRead && waiting.size() < mostWaiting) waiting.push_back(dialog);
  if (message) InfoMe::showSystemMessage(message->getText());
}

// True if the same question of another player is already open or waiting. Some clients repeat their invitations every
// 30 seconds.
bool isAlreadyAsked(const Ref<Dialog>& request) {
  const auto isSame = [next = as<MsgDlg>(request)](auto& other) {
    const auto before = as<MsgDlg>(other);
    return before && next && before->asker == Asker::Others && before->lines == next->lines;
  };
  const auto& s = tab<State>();
  return std::ranges::any_of(s.open, isSame) || std::ranges::any_of(s.waiting, isSame);
}

void showWaitingMenu() {
  auto& s = tab<State>();
  if (s.waitingMenu.isEmpty()) return;
  GameCanvas::getMenu()->startAt(s.waitingMenu);
  s.serverMenuEntry = s.waitingMenu.elementAt(0);
  s.waitingMenu.removeAllElements();
}

// Shows the next dialog or menu that waits, if the player is free. Text fields must have been closed for a second;
// otherwise the dialog would get the first letters of the player's next line.
void showNext() {
  auto& s = tab<State>();
  if (isWriting()) s.lastWritingMs = steadyMs();
  if (GameCanvas::getCurrentDialog() || isPlayerBusy() || !GameCanvas::isPauseOver(s.lastWritingMs)) return;
  auto& waiting = s.waiting;
  if (waiting.empty()) return showWaitingMenu();
  const auto next = waiting.front();
  waiting.erase(waiting.begin());
  next->show();
}

bool isOver(const MsgDlg& box) {
  if (box.isOver) return box.isOver();
  return box.asker == Asker::Others && steadyMs() - box.shownSince > playerQuestionMs;
}

void endOldDialogs() {
  const auto& s = tab<State>();
  for (auto& all : {s.open, s.waiting})
    for (auto& dialog : all)
      if (const auto box = as<MsgDlg>(dialog); box && isOver(*box)) GameCanvas::closeDialog(dialog);
}

void tick() {
  endOldDialogs();  // first, so that none of them is shown as the next one
  showNext();
}
const At row(Moment::TabTick, "dialogs", tick);

// Closes a dialog after its command has run, also if the command has thrown an exception.
struct CloseWhenDone {
  explicit CloseWhenDone(const Ref<Dialog>& dialog) : before_(std::exchange(tab<State>().answeredDialog, dialog)) {}
  ~CloseWhenDone() {
    guard("answered", [&] { GameCanvas::closeDialog(std::exchange(tab<State>().answeredDialog, before_)); });
  }
  Ref<Dialog> before_;
};

// Returns a command that runs the given one and then closes the dialog.
Ref<Command> closingCommand(const Weak<Dialog>& dialog, const Ref<Command>& command) {
  if (!command) return nullptr;
  return make<Command>(command->caption, [dialog, command] {
    // Stay in this account, even if the command shows another one.
    ClientManager::Inside here(ClientManager::getCurrentTab());
    CloseWhenDone scope(dialog.get());
    command->performAction();
  });
}

Ref<Command> closeCommand(const std::string& caption) { return make<Command>(caption, GameCanvas::endDialog); }

Ref<MsgDlg> show(const std::string& text, const Ref<Command>& left, const Ref<Command>& center,
                 const Ref<Command>& right, Asker asker = Asker::Player) {
  const auto dialog = make<MsgDlg>();
  dialog->asker = asker;
  dialog->setInfo(text, closingCommand(dialog, left), closingCommand(dialog, center), closingCommand(dialog, right));
  GameCanvas::setMsgDlg(dialog);
  dialog->show();
  return dialog;
}

std::string typedText() { return trim(GameCanvas::getInputDlg()->field->text); }
void openInputBox(const std::string& prompt, Action answer, int inputType, int longest, const std::string& initial) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(prompt, make<Command>(mResources::agree, std::move(answer)), inputType);
  dialog->field->maxLength = longest;
  dialog->field->setSelectedText(initial);
}

// Runs the answer only if the same account is still shown, with the same session and character as when the question was
// asked.
Ref<Command> runInSameSession(const Ref<Command>& answer) {
  if (!answer) return nullptr;
  const auto& context = ClientManager::currentContext();
  return make<Command>(answer->caption, [&context, answer, session = context.session, own = context.ownChar] {
    if (ClientManager::getShownTab() != context.tabId || context.session != session || context.ownChar != own) return;
    ClientManager::runInTab(context.tabId, [&] { answer->performAction(); });
  });
}
}  // namespace

namespace GameCanvas {
DIALOG_STATE(TAB_DEFINE)
Ref<Dialog> getCurrentDialog() {
  const auto& open = tab<State>().open;
  return open.empty() ? nullptr : open.back();
}
void setCurrentDialog(Ref<Dialog> dialog) {
  if (!dialog) return endDialog();
  auto& s = tab<State>();
  const auto message = as<MsgDlg>(dialog);
  const bool isNew = std::erase(s.open, dialog) == 0;
  if (isNew && isAlreadyAsked(dialog)) return;
  const auto screen = getCurrentScreen();
  if (isNew)
    dialog->closesWithPlace =
        screen && screen->isPlacePanelOpen() && (!message || (message->left && message->asker == Asker::Player));
  for (auto* all : {&s.open, &s.waiting}) std::erase_if(*all, [&](auto& other) { return isReplacedBy(other, dialog); });
  if (isNew && isHandlingServerMessage && isPlayerBusy()) return queueDialog(dialog);
  s.open.push_back(dialog);
}
void endDialog() {
  const auto& answeredDialog = tab<State>().answeredDialog;
  closeDialog(answeredDialog ? answeredDialog : getCurrentDialog());
}
void closeDialog(const Ref<Dialog>& dialog) {
  auto& s = tab<State>();
  const auto top = getCurrentDialog();
  std::erase(s.waiting, dialog);
  if (std::erase(s.open, dialog) > 0 && dialog == top && !s.open.empty()) Ref(s.open.back())->show();
}
void closeIfEmpty(const Ref<Dialog>& dialog) {
  const auto one = as<InputDlg>(dialog);
  const auto two = as<Input2Dlg>(dialog);
  const bool isTyped =
      (one && !one->field->text.empty()) || (two && !(two->firstField->text.empty() && two->secondField->text.empty()));
  if (!isTyped) closeDialog(dialog);
}
void endQuestionsOfPlace() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (dialog->closesWithPlace) closeDialog(dialog);
}
void endWait() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (const auto box = as<MsgDlg>(dialog); box && box->isWait) closeDialog(dialog);
}
void endDialogs() {
  auto& s = tab<State>();
  s.waiting.clear(), s.open.clear(), s.waitingMenu.removeAllElements();
}
void cancelDialog() {
  const auto dialog = getCurrentDialog();
  if (!dialog) return;
  const bool isInput = as<InputDlg>(dialog) || as<Input2Dlg>(dialog);
  const auto no = isInput ? dialog->left : dialog->right ? dialog->right : dialog->center;
  if (no) no->performAction();
  else closeDialog(dialog);
}
bool hasWaitingDialog() { return !tab<State>().waiting.empty() || !tab<State>().waitingMenu.isEmpty(); }
bool isWaiting() {
  const auto dialog = as<MsgDlg>(getCurrentDialog());
  return dialog && dialog->isWait;
}

void startOKDlg(const std::string& text) { show(text, nullptr, closeCommand(mResources::ok), nullptr); }
void startCancelDlg(const std::string& text, Action cancelled) {
  show(text, nullptr, make<Command>(mResources::cancel, std::move(cancelled)), nullptr)->isWait = true;
}
void startCancelDlg(const std::string& text) { startCancelDlg(text, nullptr); }
void startWaitDlg() { startCancelDlg(mResources::pleaseWait); }
Ref<Dialog> startWaitDlgNoCancel() {
  const auto dialog = show(mResources::pleaseWait, nullptr, nullptr, nullptr);
  dialog->isWait = true;
  dialog->closeAfterTimeout();  // the box has no button and would stay open if the server didn't answer
  return dialog;
}
void startMessageDlg(const std::string& text, Action ok) {
  show(text, nullptr, make<Command>(mResources::ok, std::move(ok)), nullptr);
}
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no) {
  showQuestion(Asker::Player, text, yes, no);
}
void showQuestion(Asker asker, const std::string& question, const Ref<Command>& yes, const Ref<Command>& no) {
  show(question, runInSameSession(yes), nullptr, runInSameSession(no), asker);
}
void askNumber(const std::string& prompt, Range range, std::function<void(int)> onAnswer, std::optional<int> initial) {
  const auto answer = [range = std::move(range), onAnswer = std::move(onAnswer)] {
    const auto typed = number(typedText());
    if (typed > range.high && !range.tooMuch.empty()) return startOKDlg(range.tooMuch);
    if (!typed || *typed < range.low || *typed > range.high)
      return startOKDlg(range.refusal.empty() ? mResources::valueInvalid : range.refusal);
    endDialog();
    onAnswer(int(*typed));
  };
  openInputBox(prompt, answer, TField::INPUT_NUMERIC, longestNumber, initial ? text(*initial) : "");
}
void askText(const std::string& prompt, int longest, std::function<void(const std::string&)> onAnswer,
             const std::string& initial) {
  const auto answer = [onAnswer = std::move(onAnswer)] {
    const auto typed = typedText();
    endDialog();
    onAnswer(typed);
  };
  openInputBox(prompt, answer, TField::INPUT_ANY, longest, initial);
}
void ask(const std::string& question, const Ref<Command>& yes) {
  startYesNoDlg(question, yes, closeCommand(mResources::no));
}
void askFirst(const std::string& question, std::function<void()> agreed) {
  ask(question, make<Command>(mResources::yes, [agreed = std::move(agreed)] { endDialog(), agreed(); }));
}
void showServerMenu(const MyVector<Command>& entries) {
  if (isServerMenuShown()) return;  // the player asked twice and the menu is shown already
  tab<State>().waitingMenu = entries;
  if (!isPlayerBusy()) return showWaitingMenu();
  std::string captions;
  for (auto& entry : entries) captions += (captions.empty() ? "" : ", ") + entry->caption;
  InfoMe::showSystemMessage(captions);
}
void closeServerMenu() {
  if (isServerMenuShown()) getMenu()->isShowing = false;
  tab<State>().waitingMenu.removeAllElements();
}
void showMenu(std::initializer_list<Ref<Command>> entries) {
  MyVector<Command> commands;
  for (auto& entry : entries)
    if (entry) commands.addElement(entry);
  getMenu()->startAt(commands);
}
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param) {
  MyVector<Command> commands;
  for (auto& [caption, run] : entries)
    if (run) commands.addElement(make<Command>(caption, run, param));
  getMenu()->startAt(commands);
}
// The server chooses the question and the captions of the buttons. Add the address, so that the player sees where the
// link leads.
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text) {
  const auto open = [url] { endDialog(), GameMidlet::openLink(url); };
  const bool isNamed = text.find(url) != text.npos;
  show(isNamed ? text : text + "\n" + url, make<Command>(yes, open), nullptr, closeCommand(no), Asker::Server);
}
// A desktop can't send an SMS, so tell the player the text and the number.
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text) {
  const auto explain = [sms, number] { GameMidlet::showSmsInstruction(sms, std::to_string(number)); };
  show(text, make<Command>(yes, explain), nullptr, closeCommand(no), Asker::Server);
}
}  // namespace GameCanvas
