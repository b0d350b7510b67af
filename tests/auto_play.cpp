// Automatic play of a background account on the practice server.
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "game/character/own_state.h"
#include "login/account.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "world/items/ItemMap.h"

namespace {
// Plays two accounts on the practice server, in one run for each value of the parameter. The
// second account gets its settings while it is shown and goes on hunting after the first is
// brought to the front. The test then makes it die and lose its connection, and waits each time
// until it hunts again. At the end it must stop: its experience stays the same and no automatic
// mode is left.
struct AutoPlay : Practice, testing::WithParamInterface<bool> {};

TEST_P(AutoPlay, BackgroundAccountHuntsAfterADeathAndAReconnect) {
  enter("Hattori");
  // Said by the first account, before the second one enters.
  if (GetParam()) say(0, "/unkind");
  rig.show(1);
  enter("Momochi");
  Account::use({"player of Momochi"});
  auto& settings = ClientSettings::getPreferences();
  settings.isAHP = settings.autoReconnect = true;
  settings.aHpValue = 95;
  AutoLoot::ToggleOption(AutoLoot::Everything);
  AutoLoot::ToggleOption(AutoLoot::Near);
  say(1, "/map 3");
  until("the field", [] { return isIn(field); });
  say(1, "ts");
  rig.show(0);
  // The position belongs to the shown account, the potion count to the hidden one, which is why
  // only the latter is read through rig.in.
  const int x = Char::ownChar()->x, potions = rig.in(1, GameScr::hpPotionCount);

  untilItHunts(1, field, "the first kill");
  untilIn(1, "a potion", [=] { return GameScr::hpPotionCount() < potions; });
  const auto isPicked = [](auto& item) { return item->status == 2; };
  untilIn(
      1, "something is picked up", [=] { return std::ranges::any_of(GameScr::getItemMaps(), isPicked); }, 300);
  say(1, "/die");
  untilIn(1, "death", [] { return Char::ownChar()->hp <= 0; });
  untilItHunts(1, field, "after its death");
  say(1, "/bye");
  untilIn(1, "the lost connection", [] { return !Session_ME::isCurrentConnected(); });
  untilItHunts(1, field, "after the lost connection");

  say(1, "end");
  for (int i = 0; i < 60; i++) tick();  // lets the last attack end
  const auto before = rig.in(1, [] { return Char::ownChar()->totalExp; });
  for (int i = 0; i < 300; i++) tick();
  EXPECT_EQ(rig.in(1, [] { return Char::ownChar()->totalExp; }), before);
  EXPECT_FALSE(Handle::GetCurrentAuto());
  EXPECT_EQ(Char::ownChar()->x, x) << "the character of the shown account must not have moved";
}
INSTANTIATE_TEST_SUITE_P(OnAServer, AutoPlay, testing::Bool(),
                         [](auto& info) { return info.param ? "ThatIsUnkind" : "ThatIsKind"; });
}  // namespace
