// Answers to the standard dialogs: which are sent to the server, and which are refused with a reason.
#include "buttons.h"
#include "game/character/bag_commands.h"
#include "game/character/own_state.h"
#include "game/character/potentials.h"
#include "make_items.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "rig.h"
#include "screen/menu/account_protection.h"
#include "server_role.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/characters/Char.h"

namespace {
// Opens the dialog that the test answers.
using Open = std::function<void()>;

struct Answer {
  Open open;
  // first goes into the single field of an InputDlg and into the upper field of an Input2Dlg;
  // second is for the lower field.
  std::string first, second;
  int command;            // the expected request; 0: none
  std::string complaint;  // text of the notice that refuses the answer; empty: none
};

// Each row opens its dialog, fills in the answer and presses the confirming button. Then the first
// request sent and the notice shown are compared with the row.
TEST(Answers, AreSentOrRefused) {
  Rig rig;
  auto& link = rig.play(0);
  auto own = Char::ownChar();
  own->coins = 500;
  // Five points set the limit that the rows test: 5 is accepted, 6 is refused.
  own->potentialPoints = 5;
  own->bag = Array<Ref<Item>>(3);
  // A stack of five: 4 can be split off, but 5 would leave nothing behind.
  own->bag[1] = makeItem(make<ItemTemplate>(1, 16, 2, "Bình", "", 1, 1, -1, true), 1, 5);
  GameScr::setAccountLockState(2);
  namespace r = mResources;
  const Open split = [&] { GameScr::openItemMenu(own->bag[1]), press(r::split); };
  const Open change = [] { GameScr::openAccountProtection(), press(r::changePassword); };
  // State 1 is needed just to get the unlock button. State 2 is restored at once, because the rows
  // that change the password need it.
  const Open unlock = [] {
    GameScr::setAccountLockState(1), GameScr::openAccountProtection(), press(r::unlock);
    GameScr::setAccountLockState(2);
  };
  const Open addPoints = [] { potentials::addKey(0)->performAction(), press(r::addManyPoints); };
  // The trade request below names this player by the id 42, so a character with that id has to be
  // in the map.
  const auto player = make<Char>();
  player->charId = 42;
  GameScr::getCharsInMap().addElement(player);
  const Open rename = [&] { tell(link, Cmd::RenameCharacter, [](myWriter& w) { w.writeInt(7); }); };
  const Open trade = [&] { tell(link, Cmd::AskTrade, [](myWriter& w) { w.writeInt(42); }); };
  const Answer answers[] = {
      {split, "4", "", firstByte(Cmd::SplitStack), ""},
      {split, "5", "", 0, r::splitQuantityInvalid},
      {split, "", "", 0, r::valueInvalid},
      {change, "123456", "099999", 0, r::protectionPasswordNoZero},
      {change, "123456", "12345", 0, r::protectionPasswordLength},
      {change, "123456", "12345x", 0, r::protectionPasswordDigits},
      {change, "123456", "654321", 0, ""},  // the new code has to be typed a second time
      {unlock, "123456", "", firstByte(Cmd::UnlockProtection), ""},
      {unlock, "12345x", "", 0, r::protectionPasswordDigits},
      {addPoints, "0", "", 0, r::valueInvalid},
      {addPoints, "-3", "", 0, r::valueInvalid},
      {addPoints, "6", "", 0, r::notEnoughPoints},
      {addPoints, "5", "", firstByte(Cmd::PotentialPoints), ""},
      {rename, "", "", 0, ""},
      {trade, "", "", firstByte(Cmd::AcceptTrade), ""},
  };
  rig.run(0.1);
  // Takes out what the client has sent since the start, so that it isn't counted for the first
  // row.
  requestsOf(link);
  for (auto& a : answers) {
    // Closes what the preceding row has left open; a refused answer may leave its dialog there.
    GameCanvas::endDialogs();
    awaited::slotReceived(1);  // as if the server had answered the last request about this slot
    a.open();
    // Both dialogs are filled, whichever of them the row has opened; that spares the table a
    // column for the kind.
    GameCanvas::getInputDlg()->field->setText(a.first);
    GameCanvas::getInput2Dlg()->firstField->setText(a.first);
    GameCanvas::getInput2Dlg()->secondField->setText(a.second);
    // Fetched after the typing and before the press, since the press may close or replace the
    // dialog. Without a middle button, the left one confirms.
    const auto dialog = GameCanvas::getCurrentDialog();
    (dialog->center ? dialog->center : dialog->left)->performAction();
    const auto sent = requestsOf(link);
    EXPECT_EQ(sent.empty() ? 0 : sent[0].command, a.command) << a.first << ' ' << a.second;
    EXPECT_EQ(shownText(), a.complaint) << a.first << ' ' << a.second;
  }
}
}  // namespace
