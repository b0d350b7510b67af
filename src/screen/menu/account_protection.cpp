// Protects the account with a code. The menu depends on whether the account has a code already. The code isn't shown
// while the player types it.
#include "screen/menu/account_protection.h"

#include <functional>

#include "base/text.h"
#include "game/character/own_state.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"

namespace {
namespace r = mResources;
// A code is handled as a number, which can't keep a leading zero: "012345" would become 12345. So
// the lowest new code is 100000, the smallest number with six digits.
constexpr int codeLength = 6, lowestCode = 100000;
// The order matters, because openAccountProtection compares these values with the plain int from
// accountLockState(): 0, 1 and 2.
enum State { None, Locked, Unlocked };

// Asks for the code: six digits, which are sent but never saved.
void askCode(Action typed, const std::string& prompt = r::enterProtectionPassword) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(prompt, make<Command>(r::agree, std::move(typed)), TField::INPUT_PASSWORD);
  dialog->field->maxLength = codeLength;
}

// Reads the dialog that askCode has filled. Call it before the dialog is closed or its field is
// cleared.
std::string typedText() { return trim(GameCanvas::getInputDlg()->field->text); }

// Asks for the new code a second time, because its digits aren't shown. After an unseen typing mistake nobody could
// unlock the account.
void askAgain(std::int64_t code, std::function<void()> agreed) {
  // The first code is captured by value, because the second question uses the same dialog and
  // field. If number() finds no number, its empty result equals no code, so such text counts as a
  // different code.
  const auto compare = [code, agreed = std::move(agreed)] {
    const bool isSame = number(typedText()) == code;
    GameCanvas::getInputDlg()->field->setText("");
    if (!isSame) return GameCanvas::startOKDlg(r::passwordsDiffer);
    GameCanvas::endDialog();
    agreed();
  };
  askCode(compare, r::repeatPassword);
}

// The checks go from the length to the digits to the leading zero, and each has its own message.
// "12345" stops at the first; "012345" has six characters but gives 12345, which is below 100000,
// and stops at the last. Nothing is sent until askAgain has seen the same code twice.
void activate() {
  const auto code = number(typedText());
  if (length(typedText()) < codeLength) return GameCanvas::startOKDlg(r::protectionPasswordLength);
  if (!code) return GameCanvas::startOKDlg(r::protectionPasswordDigits);
  if (*code < lowestCode) return GameCanvas::startOKDlg(r::protectionPasswordNoZero);
  GameCanvas::endDialog();
  askAgain(*code, [code = int(*code)] { Service::GetCurrent()->activateProtection(code); });
}

void unlock() {
  const auto code = number(typedText());
  if (!code) return GameCanvas::startOKDlg(r::protectionPasswordDigits);
  GameCanvas::endDialog();
  Service::GetCurrent()->unlockProtection(int(*code));
}

// Takes the code out of the dialog before closing it and hands it to the question that follows.
// The request is sent only when the player agrees to that question.
void askCancel() {
  const auto code = number(typedText());
  GameCanvas::endDialog();
  if (!code) return InfoMe::showSystemMessageStyled(r::protectionPasswordWrong, mFont::style11);
  GameCanvas::askFirst(r::askRemoveProtection, [code = int(*code)] { Service::GetCurrent()->cancelProtection(code); });
}

// Applies the checks of activate to both codes before anything is sent. Only the new code has to
// be repeated; the old one is captured beside it, so that both go out in one request.
void change() {
  const auto dialog = GameCanvas::getInput2Dlg();
  const auto before = trim(dialog->firstField->text), after = trim(dialog->secondField->text);
  if (length(before) < codeLength || length(after) < codeLength)
    return GameCanvas::startOKDlg(r::protectionPasswordLength);
  const auto oldCode = number(before), newCode = number(after);
  if (!oldCode || !newCode) return GameCanvas::startOKDlg(r::protectionPasswordDigits);
  if (*oldCode < lowestCode || *newCode < lowestCode) return GameCanvas::startOKDlg(r::protectionPasswordNoZero);
  GameCanvas::endDialog();
  askAgain(*newCode,
           [before = int(*oldCode), after = int(*newCode)] { Service::GetCurrent()->changeProtection(before, after); });
}

void askBothCodes() {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels(r::oldPassword, r::newPassword);
  dialog->setInfo(r::enterProtectionPassword, make<Command>(r::agree, change), TField::INPUT_PASSWORD,
                  TField::INPUT_PASSWORD);
  dialog->firstField->maxLength = dialog->secondField->maxLength = codeLength;
}

// Activation takes three steps: this question, the code, and the code again. Only the last one
// leads to the request.
void askActivate() {
  GameCanvas::ask(r::askActivateProtection, make<Command>(r::yes, [] { askCode(activate); }));
}
}  // namespace

void GameScr::openAccountProtection() {
  const int state = accountLockState();
  if (state == None) return GameCanvas::showMenu({{r::activate, askActivate}});
  // The row for unlocking has an action only in the state Locked; otherwise its action is null.
  // The two rows below it work with either state.
  GameCanvas::showMenu({{r::unlock, state == Locked ? Action([] { askCode(unlock); }) : nullptr},
                        {r::removeProtection, [] { askCode(askCancel); }},
                        {r::changePassword, askBothCodes}});
}
