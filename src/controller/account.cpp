// Messages about the account itself: login data, personal information, protection, lost password, top-up cards.
#include "login/account.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "login/LoginScr.h"
#include "login/RegisterScr.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Input2Dlg.h"
#include "ui/TField.h"
#include "ui/links.h"

namespace {
void onAccount(Message& m) {
  const Account account{m.reader().readUTF(), m.reader().readUTF()};
  const auto form = LoginScr::getInstance();
  if (form && form->isRegistration && form->isRegisterSent) return form->registrationSucceeded(account);
  Account::keep(account);
  log(text("Pelq: LOGIN SUCCESS TAB ", ClientManager::getCurrentTab() + 1, " - ", account.name));
}

// Reads a number. 0: the server asks for personal information. 1: it doesn't. 2: shows the warning about long playing.
// Any other number: hides the warning.
void onAccountFlags(Message& m) {
  const int flag = m.reader().readByte();
  if (flag == 0 || flag == 1) return RegisterScr::setIsPersonalInfoRequired(flag == 0);
  if (ClientManager::isOnScreen()) GameCanvas::showHealthWarning = flag == 2;
  RMS::saveInt8("isKiemduyet", flag == 2 ? 0 : 1);
}

void topUp() {
  const auto dialog = GameCanvas::getInput2Dlg();
  Service::GetCurrent()->topUpCard(dialog->firstField->text, dialog->secondField->text);
  GameCanvas::endDialog();
}

struct State {
  Weak<Input2Dlg> card;
};

void onTopUpCard(Message& m) {
  auto& last = tab<State>().card;
  GameCanvas::closeIfEmpty(last.get());
  const auto dialog = make<Input2Dlg>();
  last = dialog;
  dialog->setLabels(mResources::serialNumber, mResources::cardCode);
  dialog->setInfo(m.reader().readUTF(), make<Command>(mResources::topUp, topUp), TField::INPUT_ANY,
                  TField::INPUT_NUMERIC);
}

// For a forgotten password: tells the player which SMS to send to which number.
void onPasswordSms(Message& m) {
  const auto number = m.reader().readUTF();
  stopLoginTimeout();
  GameMidlet::showSmsInstruction(mResources::passwordBySms + m.reader().readUTF(), number);
}

const Incoming rows({{Cmd::Account, onAccount},
                     {Cmd::PersonalInfo, onAccountFlags},
                     {Cmd::PasswordMessage, onPasswordSms},
                     {Cmd::ProtectionState, [](Message& m) { GameScr::setAccountLockState(m.reader().readByte()); }},
                     {Cmd::TopUpCard, onTopUpCard}});
}  // namespace
