#include "game/settings/numbers.h"

#include "app/GameCanvas.h"
#include "base/text.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace settings {
void askNumber(const std::string& prompt, Action typed) {
  GameCanvas::getInputDlg()->setInfo(prompt, make<Command>("OK", std::move(typed)), TField::INPUT_NUMERIC);
}

std::optional<int> typedNumber(int low, int high) {
  const auto value = number(trim(GameCanvas::getInputDlg()->field->text));
  if (!value || *value < low || *value > high) {
    GameCanvas::startOKDlg(mResources::valueInvalid);
    return std::nullopt;
  }
  GameCanvas::endDialog();
  return int(*value);
}
}  // namespace settings
