#include <limits>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/screen/GameScr.h"
#include "login/LoginScr.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mResources.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"

namespace {
constexpr int fieldLimit = 500;

struct State {
  DIALOG_STATE(TAB_FIELD)
  Ref<Dialog> current;
  void reset() {
    current = nullptr;
    menu->isShowing = false;
  }
};

Ref<Command> closing(const std::string& caption) { return make<Command>(caption, GameCanvas::endDialog); }

void show(const std::string& text, const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  auto dialog = GameCanvas::getMsgDlg();
  dialog->setInfo(text, left, center, right);
  dialog->show();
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
Ref<Dialog> getCurrentDialog() { return tab<State>().current; }
void setCurrentDialog(Ref<Dialog> dialog) { tab<State>().current = std::move(dialog); }

void startOKDlg(const std::string& text) {
  LoginScr::setAutoLogin(false);
  show(text, nullptr, closing(mResources::ok), nullptr);
}
void startCancelDlg(const std::string& text) {
  show(text, nullptr, closing(mResources::cancel), nullptr);
  getMsgDlg()->isWait = true;
}
void startWaitDlg() { startCancelDlg(mResources::pleaseWait); }
void startWaitDlgNoCancel() {
  getMsgDlg()->showWait();
  getMsgDlg()->isWait = true;
}
void startMessageDlg(const std::string& text, Action ok) {
  show(text, nullptr, make<Command>(mResources::ok, std::move(ok)), nullptr);
}
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no) {
  show(text, onlyHere(yes), nullptr, onlyHere(no));
}
std::optional<int> typedNumber() {
  const auto n = number(trim(getInputDlg()->field->text));
  if (!n || *n < std::numeric_limits<int>::min() || *n > std::numeric_limits<int>::max()) return std::nullopt;
  return int(*n);
}
void ask(const std::string& question, const Ref<Command>& yes) {
  startYesNoDlg(question, yes, closing(mResources::no));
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
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text) {
  const auto download = [url] { endDialog(), GameMidlet::downloadGame(url); };
  show(text, make<Command>(yes, download), nullptr, closing(no));
}
// A desktop can't send one: the player is told what to write, and to whom.
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text) {
  const auto explain = [sms, number] { GameMidlet::showSmsInstruction(sms, std::to_string(number)); };
  show(text, make<Command>(yes, explain), nullptr, closing(no));
}

void endDialog() {
  getInputDlg()->field->maxLength = fieldLimit;
  getInput2Dlg()->firstField->maxLength = getInput2Dlg()->secondField->maxLength = fieldLimit;
  getMsgDlg()->isFullScreen = false;
  setCurrentDialog(nullptr);
}

void connect() {
  auto& context = ClientManager::currentContext();
  const auto host = context.getValue<std::string>("serverHost", ServerAddress::getServerHost());
  const int port = context.getValue<int>("serverPort", ServerAddress::getServerPort());
  log(text("[Pelq][CONNECT REQUEST] TAB=", context.tabId + 1, " HOST=", host, " PORT=", port));
  Session_ME::GetCurrent()->connect(host, port);
}
}  // namespace GameCanvas
