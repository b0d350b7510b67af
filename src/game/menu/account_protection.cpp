// Protecting the account with a code: what is offered depends on whether it has one. The code is typed unseen; the
// answers are those of the canvas.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/character/own_state.h"
#include "game/panel/actions.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"

namespace {
namespace r = mResources;
constexpr int openMenu = 1100067, activate = 11000671, unlock = 11000672, change = 11000673, cancel = 11000674;
constexpr int activateAgreed = 88836, unlockTyped = 88837, changeTyped = 88838, cancelTyped = 88839;
constexpr int codeLength = 6;
// accountLockState() is compared with these as a plain number, so their order matters.
enum State { None, Locked, Unlocked };

// The canvas is the receiver, so the answer goes there and not to the rows below.
Ref<Command> toCanvas(const std::string& caption, int action) {
  return make<Command>(caption, GameCanvas::getInstance(), action);
}

// Without a code only activation is offered. A locked account gets unlocking, removal and change,
// an unlocked one just the last two.
void showMenu() {
  const int state = GameScr::accountLockState();
  MyVector<Command> entries;
  if (state == None) entries.addElement(make<Command>(r::activate, activate));
  if (state == Locked) entries.addElement(make<Command>(r::unlock, unlock));
  if (state != None) {
    entries.addElement(make<Command>(r::removeProtection, cancel));
    entries.addElement(make<Command>(r::changePassword, change));
  }
  GameCanvas::getMenu()->startAt(entries);
}

// The answer's number is a template argument because a row's handler receives nothing but the
// Value. One function thus serves unlocking and removal.
template <int answer>
void askCode(const Value&) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(r::enterProtectionPassword, toCanvas(r::agree, answer), TField::INPUT_PASSWORD);
  dialog->field->maxLength = codeLength;
}

// A change needs the old and the new code, hence the dialog with two fields. Both are limited to
// six characters and hidden.
void askBothCodes() {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels(r::oldPassword, r::newPassword);
  dialog->setInfo(r::enterProtectionPassword, toCanvas(r::agree, changeTyped), TField::INPUT_PASSWORD,
                  TField::INPUT_PASSWORD);
  dialog->firstField->maxLength = dialog->secondField->maxLength = codeLength;
}

// openMenu is the number that the features menu sends for its protection entry. Activation asks
// for no code here, only for a yes.
const Actions rows{
    {openMenu, [](auto&) { showMenu(); }},
    {activate, [](auto&) { GameCanvas::ask(r::askActivateProtection, toCanvas(r::yes, activateAgreed)); }},
    {unlock, askCode<unlockTyped>},
    {cancel, askCode<cancelTyped>},
    {change, [](auto&) { askBothCodes(); }}};
}  // namespace
