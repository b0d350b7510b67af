/*
 * Keeps for each TAB a stack of open dialogs, a queue of those put off, and a menu offered by the
 * server. setCurrentDialog decides whether a dialog opens, pushes out older ones, waits or is
 * dropped. On the TAB's ticks, outdated dialogs are closed and the next waiting one is shown once
 * the player is free. The buttons of messages made here run through answerOf, which closes their
 * message afterwards; the answers of input dialogs must close their dialog themselves.
 */
#include <algorithm>
#include <utility>
#include <vector>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/NativeTextInput.h"
#include "app/presses.h"
#include "app/questions.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"

namespace {
// Eleven characters hold any int, down to -2147483648.
constexpr int longestNumber = 11;
constexpr int requestMs = 120000;  // who has asked something of the player doesn't wait for ever
constexpr int mostWaiting = 20;    // the others have asked in vain

struct State {
  DIALOG_STATE(TAB_FIELD)
  std::vector<Ref<Dialog>> open;                 // the last one is on top
  std::vector<Ref<Dialog>> waiting;              // until the player has finished what he is at, the first one first
  Ref<Dialog> answered;                          // its command is running
  MyVector<Command> offer;                       // the server's menu, while it waits likewise
  Weak<Command> offered;                         // its first entry, once it is shown
  std::int64_t writtenAt = -GameCanvas::restMs;  // a field was open
  void reset() {
    open.clear();
    waiting.clear();
    offer.removeAllElements();
    menu->isShowing = false;
  }
};

// There is one notice, and one question of the player himself and of the server: the newest.
bool givesWay(const Ref<Dialog>& covered, const Ref<Dialog>& next) {
  const auto before = as<MsgDlg>(covered), after = as<MsgDlg>(next);
  if (!before || !after || bool(before->left) != bool(after->left) || before->asker != after->asker) return false;
  return before->asker != Asker::Others;
}

// Also while its player looks at another account. A form outside the game hears at once what the server says of it.
bool isWriting() {
  if (!as<GameScr::Screen>(GameCanvas::getCurrentScreen())) return false;
  return ClientManager::isOnScreen() ? NativeTextInput::HasActiveField() : bool(TField::getFocusedField());
}
// An open notice or input dialog doesn't count here, only writing, a menu or a question. showNext
// checks for an open dialog of any kind by itself.
bool isBusy() {
  const auto message = as<MsgDlg>(GameCanvas::getCurrentDialog());
  return isWriting() || GameCanvas::getMenu()->isShowing || (message && message->left);
}

// The player's own menus use the same menu object, so the first entry tells whether the one on
// screen is the server's.
bool isOffering() {
  const auto menu = GameCanvas::getMenu();
  return menu->isShowing && menu->commands.elementAt(0) == tab<State>().offered.get();
}

// A notice for the account on screen is only shown in passing and not queued. Once 20 dialogs
// wait, a further one is dropped too, but the text of a message still passes by.
void putOff(const Ref<Dialog>& dialog) {
  const auto message = as<MsgDlg>(dialog);
  const bool isRead = message && !message->left && ClientManager::isOnScreen();  // a notice, in passing
  auto& waiting = tab<State>().waiting;
  if (!isRead && waiting.size() < mostWaiting) waiting.push_back(dialog);
  if (message) InfoMe::showSystemMessage(message->getText());
}

// Some programs ask every half minute.
bool isAsked(const Ref<Dialog>& request) {
  // Same means that another player's request has the very same lines, whether it is open or still
  // waiting. The repeat is then ignored.
  const auto isSame = [next = as<MsgDlg>(request)](auto& other) {
    const auto before = as<MsgDlg>(other);
    return before && next && before->asker == Asker::Others && before->lines == next->lines;
  };
  const auto& s = tab<State>();
  return std::ranges::any_of(s.open, isSame) || std::ranges::any_of(s.waiting, isSame);
}

void showOffer() {
  auto& s = tab<State>();
  if (s.offer.isEmpty()) return;
  GameCanvas::getMenu()->startAt(s.offer);
  // The first entry must be noted before the list is emptied, or isOffering couldn't recognize the
  // menu.
  s.offered = s.offer.elementAt(0);
  s.offer.removeAllElements();
}

// Between two sentences the player is still writing.
void showNext() {
  auto& s = tab<State>();
  if (isWriting()) s.writtenAt = steadyMs();
  // writtenAt moves on with every tick of writing, so the rest is counted from the last one.
  // Waiting dialogs go before the server's menu.
  if (GameCanvas::getCurrentDialog() || isBusy() || !GameCanvas::hasRested(s.writtenAt)) return;
  auto& waiting = s.waiting;
  if (waiting.empty()) return showOffer();
  const auto next = waiting.front();
  // Taken out before it is shown: isAsked also searches the queue, and would take a request still
  // in it for its own repeat.
  waiting.erase(waiting.begin());
  next->show();
}

// A box that waits for a reply is over as soon as the reply is no longer awaited, whatever its
// age. Other players' requests end after 120000 ms, two minutes. Other dialogs don't end here.
bool isOver(const MsgDlg& box) {
  if (box.awaited) return !awaited::is(*box.awaited);
  return box.asker == Asker::Others && steadyMs() - box.since > requestMs;
}

// Also while another account is shown.
void endOldDialogs() {
  const auto& s = tab<State>();
  // The braces copy both lists, so closeDialog can erase from the real ones during the loop.
  for (auto& all : {s.open, s.waiting})
    for (auto& dialog : all)
      if (const auto box = as<MsgDlg>(dialog); box && isOver(*box)) GameCanvas::closeDialog(dialog);
}

const At moments[] = {{Moment::TabTick, "old dialogs", endOldDialogs},
                      {Moment::TabTick, "the next dialog", showNext},
                      {Moment::TabTick, "questions of a place", [] {
                         // Runs on each tick, so questions marked isOfPlace go soon after the
                         // panel has closed.
                         if (!GameScr::isPlacePanelOpen()) GameCanvas::endQuestionsOfPlace();
                       }}};

// A message is gone once it is answered, whatever the answer does.
struct Answering {
  // The former value is kept and put back at the end. An answer that runs inside another one thus
  // leaves the outer message marked as answered.
  explicit Answering(const Ref<Dialog>& dialog) : before_(std::exchange(tab<State>().answered, dialog)) {}
  ~Answering() {
    guard("answered", [&] { GameCanvas::closeDialog(std::exchange(tab<State>().answered, before_)); });
  }
  Ref<Dialog> before_;
};
Ref<Command> answerOf(const Weak<Dialog>& dialog, const Ref<Command>& command) {
  if (!command) return nullptr;
  // The dialog is held weakly because it owns this command; a strong reference back would keep
  // both alive for ever.
  return make<Command>(command->caption, [dialog, command] {
    ClientManager::Inside here(ClientManager::getCurrentTab());  // whichever is on screen afterwards
    Answering scope(dialog.get());
    command->performAction();
  });
}

Ref<Command> closing(const std::string& caption) { return make<Command>(caption, GameCanvas::endDialog); }

Ref<MsgDlg> show(const std::string& text, const Ref<Command>& left, const Ref<Command>& center,
                 const Ref<Command>& right, Asker asker = Asker::Player) {
  const auto dialog = make<MsgDlg>();
  // Set before the dialog is shown, because isAsked and givesWay judge it by its asker.
  dialog->asker = asker;
  dialog->setInfo(text, answerOf(dialog, left), answerOf(dialog, center), answerOf(dialog, right));
  GameCanvas::setMsgDlg(dialog);
  dialog->show();
  return dialog;
}

std::string typedText() { return trim(GameCanvas::getInputDlg()->field->text); }
// All typed questions of a TAB share one input dialog, so a new one overwrites the prompt, answer
// and limit of the last. The answer isn't wrapped by answerOf, which lets it leave the dialog open
// after a wrong input.
void askTyped(const std::string& prompt, Action answer, int inputType, int longest, const std::string& now) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(prompt, make<Command>(mResources::agree, std::move(answer)), inputType);
  dialog->field->maxLength = longest;
  dialog->field->suggest(now);
}

// The answer acts only where the question was asked: in its TAB while that is on screen, with the same session and
// character.
Ref<Command> onlyHere(const Ref<Command>& answer) {
  if (!answer) return nullptr;
  const auto& context = ClientManager::currentContext();
  // The context is captured by reference to see its present state, the session and character by
  // value to keep those of the question.
  return make<Command>(answer->caption, [&context, answer, session = context.session, own = context.ownChar] {
    if (ClientManager::getActiveTab() != context.tabId || context.session != session || context.ownChar != own) return;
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
  // A dialog that is already open only moves to the top. It isn't tested for being a repeat,
  // marked anew or put off.
  const bool isNew = std::erase(s.open, dialog) == 0;
  if (isNew && isAsked(dialog)) return;
  // Input dialogs and the player's own questions belong to the place whose panel is open. Notices
  // and the questions of others or the server don't, and outlast it.
  if (isNew)
    dialog->isOfPlace = GameScr::isPlacePanelOpen() && (!message || (message->left && message->asker == Asker::Player));
  // Older ones leave both lists even if the new dialog is then put off, so the queue doesn't
  // collect outdated questions.
  for (auto* all : {&s.open, &s.waiting}) std::erase_if(*all, [&](auto& other) { return givesWay(other, dialog); });
  if (isNew && isUnasked && isBusy()) return putOff(dialog);
  s.open.push_back(dialog);
}
// While a message's command runs, this closes that message and not the topmost dialog. A command
// may therefore open a new dialog first and call endDialog afterwards without losing the new one.
void endDialog() {
  const auto& answered = tab<State>().answered;
  closeDialog(answered ? answered : getCurrentDialog());
}
void closeDialog(const Ref<Dialog>& dialog) {
  auto& s = tab<State>();
  const auto top = getCurrentDialog();
  std::erase(s.waiting, dialog);
  // Only the loss of the top dialog brings up the one beneath; one removed from the middle changes
  // nothing on screen. The temporary Ref keeps the dialog alive while show may rearrange the list.
  if (std::erase(s.open, dialog) > 0 && dialog == top && !s.open.empty()) Ref(s.open.back())->show();
}
// Spares only input dialogs in which something has been typed; one filled field of two is enough.
// Dialogs of other kinds are closed.
void closeUntyped(const Ref<Dialog>& dialog) {
  const auto one = as<InputDlg>(dialog);
  const auto two = as<Input2Dlg>(dialog);
  const bool isTyped =
      (one && !one->field->text.empty()) || (two && !(two->firstField->text.empty() && two->secondField->text.empty()));
  if (!isTyped) closeDialog(dialog);
}
void endQuestionsOfPlace() {
  // Loops over a copy, because closeDialog erases from the list and may show another dialog.
  for (auto& dialog : std::vector(tab<State>().open))
    if (dialog->isOfPlace) closeDialog(dialog);
}
void endWait() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (const auto box = as<MsgDlg>(dialog); box && box->isWait) closeDialog(dialog);
}
// Empties the lists directly, so no dialog from beneath is shown in between and no answer runs.
void endDialogs() {
  auto& s = tab<State>();
  s.waiting.clear(), s.open.clear(), s.offer.removeAllElements();
}
void refuseDialog() {
  const auto dialog = getCurrentDialog();
  if (!dialog) return;
  const bool isInput = as<InputDlg>(dialog) || as<Input2Dlg>(dialog);
  // Input dialogs refuse with their left button, others with the right one. A notice that has only
  // a centre button is answered with that, and a box without a fitting button is just closed.
  const auto no = isInput ? dialog->left : dialog->right ? dialog->right : dialog->center;
  if (no) no->performAction();
  else closeDialog(dialog);
}
bool isAnybodyWaiting() { return !tab<State>().waiting.empty() || !tab<State>().offer.isEmpty(); }
bool isWaiting() {
  const auto dialog = as<MsgDlg>(getCurrentDialog());
  return dialog && dialog->isWait;
}

void startOKDlg(const std::string& text) { show(text, nullptr, closing(mResources::ok), nullptr); }
void startCancelDlg(const std::string& text, Action cancelled) {
  show(text, nullptr, make<Command>(mResources::cancel, std::move(cancelled)), nullptr)->isWait = true;
}
void startCancelDlg(const std::string& text) { startCancelDlg(text, nullptr); }
void startWaitDlg() { startCancelDlg(mResources::pleaseWait); }
Ref<Dialog> startWaitDlgNoCancel() {
  const auto dialog = show(mResources::pleaseWait, nullptr, nullptr, nullptr);
  dialog->isWait = true;
  dialog->closeByItself();  // it has no button, and not every request gets an answer
  return dialog;
}
// The mark lets endOldDialogs close the box once the reply is no longer awaited.
void showWaitFor(awaited::What what) {
  startWaitDlgNoCancel();
  getMsgDlg()->awaited = what;
}
bool startWaitFor(awaited::What what) {
  // If the request isn't accepted, no box appears that would wait for it.
  if (!awaited::ask(what)) return false;
  showWaitFor(what);
  return true;
}
void startMessageDlg(const std::string& text, Action ok) {
  show(text, nullptr, make<Command>(mResources::ok, std::move(ok)), nullptr);
}
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no) { askFor(Asker::Player, text, yes, no); }
void askFor(Asker asker, const std::string& question, const Ref<Command>& yes, const Ref<Command>& no) {
  show(question, onlyHere(yes), nullptr, onlyHere(no), asker);
}
void askNumber(const std::string& prompt, Range range, std::function<void(int)> take, std::optional<int> now) {
  const auto answer = [range = std::move(range), take = std::move(take)] {
    const auto typed = number(typedText());
    // An empty optional isn't greater than any number, so unreadable text falls through to the
    // general refusal. For a range of 1 to 99, typing 150 gives tooMuch if that text is set, and 0
    // gives refusal. In both cases the input dialog stays open beneath the notice.
    if (typed > range.high && !range.tooMuch.empty()) return startOKDlg(range.tooMuch);
    if (!typed || *typed < range.low || *typed > range.high)
      return startOKDlg(range.refusal.empty() ? mResources::valueInvalid : range.refusal);
    // Closed before take runs, so that a dialog opened by take isn't the one that gets closed.
    endDialog();
    take(int(*typed));
  };
  askTyped(prompt, answer, TField::INPUT_NUMERIC, longestNumber, now ? text(*now) : "");
}
void askText(const std::string& prompt, int longest, std::function<void(const std::string&)> take,
             const std::string& now) {
  // Unlike askNumber this refuses nothing: take also gets an empty text and must deal with it.
  const auto answer = [take = std::move(take)] {
    const auto typed = typedText();
    endDialog();
    take(typed);
  };
  askTyped(prompt, answer, TField::INPUT_ANY, longest, now);
}
void ask(const std::string& question, const Ref<Command>& yes) {
  startYesNoDlg(question, yes, closing(mResources::no));
}
void askFirst(const std::string& question, std::function<void()> agreed) {
  // The question goes first, so what agreed opens doesn't lie on top of it.
  ask(question, make<Command>(mResources::yes, [agreed = std::move(agreed)] { endDialog(), agreed(); }));
}
// An offer that still waits is replaced by a newer one, but one already on screen stays and the
// newer is dropped. If the player is busy, the captions pass by as one line, such as "A, B", and
// showNext opens the menu later.
void offerMenu(const MyVector<Command>& entries) {
  if (isOffering()) return;  // asked for twice
  tab<State>().offer = entries;
  if (!isBusy()) return showOffer();
  std::string captions;
  for (auto& entry : entries) captions += (captions.empty() ? "" : ", ") + entry->caption;
  InfoMe::showSystemMessage(captions);
}
void endOffer() {
  // Hides the menu only if it is the server's; one the player has opened himself stays.
  if (isOffering()) getMenu()->isShowing = false;
  tab<State>().offer.removeAllElements();
}
void showMenu(std::initializer_list<Ref<Command>> entries) {
  MyVector<Command> commands;
  // Null entries are left out, so callers can pass an entry that applies only sometimes.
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
// The server writes the question and both buttons: the address says where they lead.
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text) {
  const auto open = [url] { endDialog(), GameMidlet::openLink(url); };
  // The address is added on a line of its own unless the text already contains it exactly.
  const bool isNamed = text.find(url) != text.npos;
  show(isNamed ? text : text + "\n" + url, make<Command>(yes, open), nullptr, closing(no), Asker::Server);
}
// A desktop can't send one: the player is told what to write, and to whom.
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text) {
  const auto explain = [sms, number] { GameMidlet::showSmsInstruction(sms, std::to_string(number)); };
  show(text, make<Command>(yes, explain), nullptr, closing(no), Asker::Server);
}

void connect() {
  // getCurrentTab counts from 0, the log from 1 as the player sees it.
  log(text("[Pelq][CONNECT REQUEST] TAB=", ClientManager::getCurrentTab() + 1, " SERVER=", ServerAddress::getName()));
  Session_ME::GetCurrent()->connect(ServerAddress::getServerHost(), ServerAddress::getServerPort());
}
}  // namespace GameCanvas
