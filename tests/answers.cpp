// What the player answers to the standard dialogs: sent to the server, or refused with a word why.
#include "platform/mResources.h"
#include "rig.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Item.h"

namespace {
struct Answer {
  int action;
  Value param;
  std::string first, second;
  int command;            // of the request that goes out, 0 for none
  std::string complaint;  // in the dialog that opens instead
};

TEST(Answers, AreSentOrRefused) {
  Rig rig;
  auto& link = rig.play(0);
  auto own = Char::ownChar();
  own->coins = 500;
  own->bag = Array<Ref<Item>>(3);
  own->bag[1] = make<Item>();
  own->bag[1]->quantity = 5;
  own->bag[1]->index = 1;
  auto sold = make<Item>();
  sold->quantity = 5;
  const std::string &length = mResources::protectionPasswordLength, &zero = mResources::protectionPasswordNoZero,
                    &digits = mResources::protectionPasswordDigits, &split = mResources::splitQuantityInvalid;
  const Answer answers[] = {
      {88835, own->bag[1], "4", "", -28, ""},
      {88835, own->bag[1], "5", "", 0, split},
      {88835, own->bag[1], "", "", 0, split},
      {88835, sold, "1", "", 0, ""},
      {88838, {}, "123456", "099999", 0, zero},
      {88838, {}, "123456", "12345", 0, length},
      {88838, {}, "123456", "12345x", 0, digits},
      {88838, {}, "123456", "654321", -28, ""},
      {88833, {}, "0", "", -28, ""},
      {88833, {}, "501", "", 0, ""},
      {88834, {}, "-3", "", 0, ""},
      {88829, 7, "", "", 0, ""},
      {88810, 42, "", "", 44, ""},
      {99999, {}, "", "", 0, ""},
  };
  rig.machine.run(rig.program, 0.1);
  while (!link.isSilent(50)) link.take();
  for (auto& a : answers) {
    GameCanvas::endDialog();
    GameCanvas::getInputDlg()->field->setText(a.first);
    GameCanvas::getInput2Dlg()->firstField->setText(a.first);
    GameCanvas::getInput2Dlg()->secondField->setText(a.second);
    make<Command>("", GameCanvas::getInstance(), a.action, a.param)->performAction();
    if (a.command == 0) EXPECT_TRUE(link.isSilent(20)) << a.action << ' ' << a.first;
    else EXPECT_EQ(link.take().command, a.command) << a.action << ' ' << a.first;
    const auto shown = GameCanvas::getCurrentDialog();
    std::string said;
    if (shown)
      for (auto& line : GameCanvas::getMsgDlg()->lines) said += (said.empty() ? "" : " ") + line;
    EXPECT_EQ(said, a.complaint) << a.action << ' ' << a.first;
  }
}
}  // namespace
