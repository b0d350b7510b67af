// Two reports to the administrators: the code of the chest is lost (the player types the registered phone number), or a
// scratch card brought nothing (a form with two pages).
#include "screen/menu/error_report.h"

#include "base/text.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace {
namespace r = mResources;
void askPhone(const Value&);
void reportPhone(const Value&);
void showFirstPage(const Value&);
void showSecondPage(const Value&);
void reportCard(const Value&);
constexpr int phoneLength = 11;

// Carries the first page over to the second. Both pages use the same dialog, so its fields can't
// hold four answers at once.
struct State {
  std::string firstPage;
};

std::string firstText() { return GameCanvas::getInput2Dlg()->firstField->text; }
std::string secondText() { return GameCanvas::getInput2Dlg()->secondField->text; }

void askPhone(const Value&) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(r::enterRegisteredPhone, make<Command>("OK", reportPhone), TField::INPUT_NUMERIC);
  dialog->field->maxLength = phoneLength;
}

// The number is copied out of the field before the dialog closes. An empty field leads to a
// message, and nothing is sent.
void reportPhone(const Value&) {
  const auto phone = GameCanvas::getInputDlg()->field->text;
  if (phone.empty()) return GameCanvas::startOKDlg(r::phoneMissing);
  Service::GetCurrent()->reportToAdmin("Số điện thoại đăng ký: " + phone);
  GameCanvas::endDialog();
}

// Shows one page of the form. The pages differ only in their texts and in the command `next`,
// which checks the fields and leads on.
void showForm(const std::string& one, const std::string& two, const std::string& prompt, const Ref<Command>& next) {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels(one, two);
  dialog->setInfo(prompt, next, TField::INPUT_ANY, TField::INPUT_ANY);
}

void showFirstPage(const Value&) {
  // Drops what an earlier form has left behind, for example one that was given up on its second
  // page.
  tab<State>() = {};
  showForm(r::cardType, r::cardValue, r::enterCardTypeAndValue, make<Command>(r::go, showSecondPage));
}

// Runs when the player confirms the first page. Both fields must be filled, otherwise a message
// appears and firstPage stays empty.
void showSecondPage(const Value&) {
  if (firstText().empty()) return GameCanvas::startOKDlg(r::cardTypeMissing);
  if (secondText().empty()) return GameCanvas::startOKDlg(r::cardValueMissing);
  // Save the answers before showForm sets up the same dialog for the second page. A type "A" and a
  // value "50" are saved as "Loại thẻ: A, Mệnh giá: 50".
  tab<State>().firstPage = text("Loại thẻ: ", firstText(), ", Mệnh giá: ", secondText());
  GameCanvas::endDialog();
  showForm(r::serialNumber, r::topUpTime, r::enterSerialAndTime, make<Command>("OK", reportCard));
}

// Joins the saved first page and the two fields of the second into one line of text for the
// administrators. If a field is empty, nothing is sent and firstPage is kept.
void reportCard(const Value&) {
  if (firstText().empty()) return GameCanvas::startOKDlg(r::serialMissing);
  if (secondText().empty()) return GameCanvas::startOKDlg(r::topUpTimeMissing);
  Service::GetCurrent()->reportToAdmin(
      text(tab<State>().firstPage, ", Số seri: ", firstText(), ", Khoảng thời gian nạp: ", secondText()));
  GameCanvas::endDialog();
}
}  // namespace

void GameScr::openErrorReport() {
  GameCanvas::showMenu({make<Command>(r::chestCode, askPhone), make<Command>(r::scratchCard, showFirstPage)});
}
