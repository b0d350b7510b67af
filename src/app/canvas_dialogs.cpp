#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/NativeTextInput.h"
#include "app/meant_press.h"
#include "app/questions.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/fight/skill_use.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "game/workshop/order.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mResources.h"
#include "requests/patience.h"
#include "requests/slot_moves.h"
#include "tabs/moments.h"
#include "ui/InfoDlg.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"

namespace {
constexpr int readingMs = 500, readingInFightMs = 1200, lateMs = 1500, longestNumber = 11;
constexpr int hurryMs = 440;       // between presses of who doesn't look at what comes
constexpr int requestMs = 120000;  // who has asked something of the player doesn't wait for ever
constexpr int waitMs = 17000;      // its own countdown stands still while the box isn't seen
constexpr int mostRequests = 20;   // the others have asked in vain

struct State {
  DIALOG_STATE(TAB_FIELD)
  std::vector<Ref<Dialog>> open;  // the last one is on top
  Ref<Dialog> answered;           // its command is running
  Weak<Command> offered;          // the first entry of the server's menu
  Weak<Dialog> unread;            // none: the menu
  std::int64_t unreadSince = 0, readableAt = 0;
  int pause = readingMs;
  std::int64_t pressedUntil = 0;            // a press may still be meant for a dialog that has closed
  std::map<Awaited, std::int64_t> awaited;  // until when at the longest
  void reset() {
    open.clear();
    awaited.clear();
    menu->isShowing = false;
  }
};

// Not for a login, which its player can give up.
bool awaitsOrder(const Ref<Dialog>& dialog) {
  const auto box = as<MsgDlg>(dialog);
  return box && box->isWait && !box->center && box->awaited != Awaited::Owners;
}

// There is one notice, and one question of the player himself and of the server: the newest.
bool givesWay(const Ref<Dialog>& covered, const Ref<Dialog>& next) {
  const auto before = as<MsgDlg>(covered), after = as<MsgDlg>(next);
  if (!before || !after || bool(before->left) != bool(after->left) || before->asker != after->asker) return false;
  return before->asker != Asker::Others;
}

bool isRequest(const Ref<Dialog>& dialog) {
  const auto message = as<MsgDlg>(dialog);
  return message && message->asker == Asker::Others;
}

// Other players wait behind one another, each with one request of a kind: nobody changes the question that is being
// answered by asking again and again. False: nobody is waiting on top.
bool queueUp(const Ref<MsgDlg>& request) {
  auto& open = tab<State>().open;
  for (auto& other : open) {
    if (!isRequest(other) || as<MsgDlg>(other)->lines != request->lines) continue;
    as<MsgDlg>(other)->since = request->since;
    return true;
  }
  if (std::ranges::count_if(open, isRequest) >= mostRequests) return true;
  if (open.empty() || !isRequest(open.back())) return false;
  open.insert(std::find_if_not(open.rbegin(), open.rend(), isRequest).base(), request);
  return true;
}

int longestTime(const Ref<Dialog>& dialog) {
  if (isRequest(dialog)) return requestMs;
  if (!awaitsOrder(dialog)) return INT32_MAX;
  return as<MsgDlg>(dialog)->awaited == Awaited::Other ? waitMs : patience::answerMs;
}

// Also while another account is shown.
void endOldDialogs() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (const auto box = as<MsgDlg>(dialog); box && steadyMs() - box->since > longestTime(dialog))
      GameCanvas::closeDialog(dialog);
}

const At moments[] = {{Moment::TabShown, "what stands open", GameCanvas::letRead},
                      {Moment::TabTick, "old dialogs", endOldDialogs},
                      {Moment::TabTick, "questions of a place", [] {
                         if (!GameScr::isPlacePanelOpen()) GameCanvas::endQuestionsOfPlace();
                       }}};

// A message is gone once it is answered, whatever the answer does.
struct Answering {
  explicit Answering(const Ref<Dialog>& dialog) : before_(std::exchange(tab<State>().answered, dialog)) {}
  ~Answering() {
    guard("answered", [&] { GameCanvas::closeDialog(std::exchange(tab<State>().answered, before_)); });
  }
  Ref<Dialog> before_;
};
Ref<Command> answerOf(const Weak<Dialog>& dialog, const Ref<Command>& command) {
  if (!command) return nullptr;
  return make<Command>(command->caption, [dialog, command] {
    ClientManager::Inside here(ClientManager::getCurrentTab());  // whichever is on screen afterwards
    Answering scope(dialog.get());
    command->performAction();
  });
}

void waitUntilRead(int ms) {
  auto& s = tab<State>();
  s.unread = GameCanvas::getCurrentDialog();
  s.pause = ms;
  s.unreadSince = steadyMs();
  s.readableAt = s.unreadSince + ms;
}

// The player himself, or for the menu of somebody he talks to; in a fight it may have come without him.
bool hasAsked() {
  const auto dialog = GameCanvas::getCurrentDialog();
  const auto message = as<MsgDlg>(dialog);
  const bool isOwn = message && message->left && message->asker == Asker::Player;
  return (isOwn || !dialog) && !GameScr::isStriking();
}

Ref<Command> closing(const std::string& caption) { return make<Command>(caption, GameCanvas::endDialog); }

Ref<MsgDlg> show(const std::string& text, const Ref<Command>& left, const Ref<Command>& center,
                 const Ref<Command>& right, Asker asker = Asker::Player) {
  const auto dialog = make<MsgDlg>();
  dialog->asker = asker;
  dialog->setInfo(text, answerOf(dialog, left), answerOf(dialog, center), answerOf(dialog, right));
  GameCanvas::setMsgDlg(dialog);
  dialog->show();
  return dialog;
}

template <class Test>
void closeWaits(Test isOver) {
  for (auto& dialog : std::vector(tab<State>().open))
    if (const auto box = as<MsgDlg>(dialog); box && box->isWait && isOver(box->awaited))
      GameCanvas::closeDialog(dialog);
}

std::string typedText() { return trim(GameCanvas::getInputDlg()->field->text); }
void askTyped(const std::string& prompt, Action answer, int inputType, int longest, const std::string& now) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(prompt, make<Command>(mResources::agree, std::move(answer)), inputType);
  dialog->field->maxLength = longest;
  if (dialog->field->text.empty()) dialog->field->suggest(now);  // else it was half written when a link was lost
}

// The answer acts only where the question was asked: in its TAB while that is on screen, with the same session and
// character.
Ref<Command> onlyHere(const Ref<Command>& answer) {
  if (!answer) return nullptr;
  const auto& context = ClientManager::currentContext();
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
  auto& open = tab<State>().open;
  const auto message = as<MsgDlg>(dialog);
  const bool isNew = std::erase(open, dialog) == 0;
  if (isNew && isRequest(dialog) && queueUp(message)) return;
  if (isNew)
    dialog->isOfPlace = GameScr::isPlacePanelOpen() && (!message || (message->left && message->asker == Asker::Player));
  if (isNew && message && message->asker == Asker::Server) endWaitSoon();
  std::erase_if(open, [&](auto& other) { return givesWay(other, dialog); });
  open.push_back(dialog);
  isPointerClick() = false;  // a tap that had begun was for something else
  if (message && message->left) letRead();
}
void endDialog() {
  const auto& answered = tab<State>().answered;
  closeDialog(answered ? answered : getCurrentDialog());
  NativeTextInput::PlayerActed();
}
void closeDialog(const Ref<Dialog>& dialog) {
  auto& open = tab<State>().open;
  const auto top = getCurrentDialog();
  if (!dialog || std::erase(open, dialog) == 0 || dialog != top) return;
  if (const auto box = as<MsgDlg>(dialog); !box || !box->isWait) tab<State>().pressedUntil = steadyMs() + secondPressMs;
  if (!open.empty()) Ref(open.back())->show();
  // and none for what has lain below, least of all from who presses away one request after another
  if (isReadable()) waitUntilRead(isRequest(dialog) ? readingMs : secondPressMs);
}
void closeUntyped(const Ref<Dialog>& dialog) {
  const auto one = as<InputDlg>(dialog);
  const auto two = as<Input2Dlg>(dialog);
  const bool isTyped =
      (one && !one->field->text.empty()) || (two && !(two->firstField->text.empty() && two->secondField->text.empty()));
  if (!isTyped) closeDialog(dialog);
}
void endQuestionsOfPlace() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (dialog->isOfPlace) closeDialog(dialog);
}
void endWait(Awaited answer) {
  tab<State>().awaited.erase(answer);
  closeWaits([=](Awaited wait) { return wait == answer || wait == Awaited::Other; });
}
void endWait() {
  tab<State>().awaited.clear();
  closeWaits([](Awaited wait) { return wait != Awaited::Owners; });
}
void endWaitSoon() {
  for (auto& dialog : std::vector(tab<State>().open))
    if (awaitsOrder(dialog)) closeDialog(dialog);
  for (auto& [_, until] : tab<State>().awaited) until = std::min(until, steadyMs() + patience::underWayMs);
  InfoDlg::endWaitSoon();
  GameScr::endOrderSoon();
  slot_moves::refused();
}
void endDialogs() {
  tab<State>().awaited.clear();
  for (auto& dialog : std::exchange(tab<State>().open, {}))
    if (const auto input = as<InputDlg>(dialog)) input->keepText();
}
void refuseDialog() {
  const auto dialog = getCurrentDialog();
  if (!dialog) return;
  const bool isInput = as<InputDlg>(dialog) || as<Input2Dlg>(dialog);
  const auto no = isInput ? dialog->left : dialog->right ? dialog->right : dialog->center;
  if (no) no->performAction();
  else closeDialog(dialog);
}
void closedByItself() { tab<State>().pressedUntil = steadyMs() + lateMs; }
bool isSecondPress() { return steadyMs() < tab<State>().pressedUntil; }
void letRead() {
  const auto message = as<MsgDlg>(getCurrentDialog());
  const bool isQuestion = message && message->left;
  waitUntilRead(isQuestion && GameScr::isStriking() ? readingInFightMs : readingMs);
}
void letReadOn() {
  auto& s = tab<State>();
  if (hasAsked()) s.readableAt = std::max(s.readableAt, steadyMs() + hurryMs);
  else waitUntilRead(s.pause);
}
bool isAimed() { return hasAsked() && isPressElsewhere() && steadyMs() >= tab<State>().unreadSince + secondPressMs; }
bool isReadable() {
  const auto& s = tab<State>();
  const auto top = getCurrentDialog();
  const bool isNothingOpen = !top && !getMenu()->isShowing && !NativeTextInput::HasActiveField();
  return steadyMs() >= s.readableAt || !(top == s.unread.get()) || isNothingOpen;
}
bool isWaiting() {
  const auto dialog = as<MsgDlg>(getCurrentDialog());
  return dialog && dialog->isWait;
}

void startOKDlg(const std::string& text) { show(text, nullptr, closing(mResources::ok), nullptr); }
void startCancelDlg(const std::string& text, Action cancelled) {
  show(text, nullptr, make<Command>(mResources::cancel, std::move(cancelled)), nullptr)->isWait = true;
  letRead();  // the second Enter of a quick double one takes nothing back
}
void startCancelDlg(const std::string& text) { startCancelDlg(text, nullptr); }
void startWaitDlg() { startCancelDlg(mResources::pleaseWait); }
void startWaitDlgNoCancel() {
  const auto dialog = show(mResources::pleaseWait, nullptr, nullptr, nullptr);
  dialog->isWait = true;
  dialog->closeByItself();  // it has no button, and not every request gets an answer
}
Ref<Dialog> startOwnWait() {
  startWaitDlgNoCancel();
  getMsgDlg()->awaited = Awaited::Owners;
  return getMsgDlg();
}
bool startWaitFor(Awaited answer) {
  auto& until = tab<State>().awaited[answer];
  if (steadyMs() < until) return InfoMe::showSystemMessage(mResources::pleaseWait), false;
  until = steadyMs() + patience::answerMs;
  startWaitDlgNoCancel();
  getMsgDlg()->awaited = answer;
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
    if (typed > range.high && !range.tooMuch.empty()) return startOKDlg(range.tooMuch);
    if (!typed || *typed < range.low || *typed > range.high) return startOKDlg(mResources::valueInvalid);
    endDialog();
    take(int(*typed));
  };
  askTyped(prompt, answer, TField::INPUT_NUMERIC, longestNumber, now ? text(*now) : "");
}
void askText(const std::string& prompt, int longest, std::function<void(const std::string&)> take,
             const std::string& now) {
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
  ask(question, make<Command>(mResources::yes, [agreed = std::move(agreed)] { endDialog(), agreed(); }));
}
void offerMenu(const MyVector<Command>& entries) {
  endWaitSoon();
  if (getMenu()->isShowing) return;
  getMenu()->startAt(entries);
  tab<State>().offered = entries.elementAt(0);
  letRead();
}
void endOffer() {
  const auto menu = getMenu();
  if (menu->isShowing && menu->commands.elementAt(0) == tab<State>().offered.get()) menu->isShowing = false;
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
// The server writes the question and both buttons: the address says where they lead.
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text) {
  const auto open = [url] { endDialog(), GameMidlet::openLink(url); };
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
  log(text("[Pelq][CONNECT REQUEST] TAB=", ClientManager::getCurrentTab() + 1, " SERVER=", ServerAddress::getName()));
  Session_ME::GetCurrent()->connect(ServerAddress::getServerHost(), ServerAddress::getServerPort());
}
}  // namespace GameCanvas
