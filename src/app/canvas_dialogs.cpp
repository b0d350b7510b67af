#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/TabDialogAction.h"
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
constexpr int closeAction = 8882;
constexpr int fieldLimit = 500;

struct State {
  DIALOG_STATE(TAB_FIELD)
  Ref<Dialog> current;
  void reset() {
    current = nullptr;
    menu->isShowing = false;
  }
};

Ref<Command> toCanvas(const std::string& caption, int action = closeAction, const Value& param = {}) {
  return make<Command>(caption, GameCanvas::getInstance(), action, param);
}

void show(const std::string& text, const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  auto dialog = GameCanvas::getMsgDlg();
  dialog->setInfo(text, left, center, right);
  dialog->show();
}

// The newest one counts; the return to login takes it along.
struct Pending {
  int number = 0;
};
Routine act(int action, int delayMs, int number) {
  co_await ms(delayMs);
  if (tab<Pending>().number == number) GameScr::instance()->perform(action, {});
}
}  // namespace

namespace GameCanvas {
DIALOG_STATE(TAB_DEFINE)
Ref<Dialog> getCurrentDialog() { return tab<State>().current; }
void setCurrentDialog(Ref<Dialog> dialog) { tab<State>().current = std::move(dialog); }

void startOKDlg(const std::string& text) {
  LoginScr::setAutoLogin(false);
  show(text, nullptr, toCanvas(mResources::ok), nullptr);
}
void startCancelDlg(const std::string& text) {
  show(text, nullptr, toCanvas(mResources::cancel), nullptr);
  getMsgDlg()->isWait = true;
}
void startWaitDlg() { startCancelDlg(mResources::pleaseWait); }
void startWaitDlgNoCancel() {
  getMsgDlg()->showWait();
  getMsgDlg()->isWait = true;
}
void startFullScreenWait(const std::string& text, bool fullScreen) {
  getMsgDlg()->setInfoFullScreen(text, nullptr, nullptr, nullptr, fullScreen);
  getMsgDlg()->show();
  getMsgDlg()->isWait = true;
}
void startMessageDlg(const std::string& text, int action, const Value& param) {
  show(text, nullptr, toCanvas(mResources::ok, action, param), nullptr);
}
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no) {
  show(text, TabDialogAction::wrap(yes), nullptr, TabDialogAction::wrap(no));
}
void ask(const std::string& question, const Ref<Command>& yes) {
  startYesNoDlg(question, yes, toCanvas(mResources::no));
}
void showMenu(std::initializer_list<Ref<Command>> entries) {
  MyVector<Command> commands;
  for (auto& entry : entries)
    if (entry) commands.addElement(entry);
  getMenu()->startAt(commands);
}
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param) {
  MyVector<Command> commands;
  for (auto& [caption, action] : entries)
    if (action != 0) commands.addElement(make<Command>(caption, action, param));
  getMenu()->startAt(commands);
}
void startYesNoDlgIds(const std::string& text, int yesAction, const Value& yesParam, int noAction,
                      const Value& noParam) {
  show(text, TabDialogAction::wrap(toCanvas(mResources::yes, yesAction, yesParam)),
       TabDialogAction::wrap(toCanvas("", yesAction, yesParam)),
       TabDialogAction::wrap(toCanvas(mResources::no, noAction, noParam)));
}
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text) {
  show(text, toCanvas(yes, 8881, url), nullptr, toCanvas(no));
}
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text) {
  auto message = make<MyVector<std::string>>();
  message->addElement(sms);
  message->addElement(std::to_string(number));
  show(text, toCanvas(yes, 8883, message), nullptr, toCanvas(no));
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

void Timer::schedule(int action, int delayMs) {
  const int number = ++tab<Pending>().number;
  if (action > 0) start(act(action, delayMs, number));
}
