// Automatic tasks on the practice server, from one NPC to the next.
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "login/account.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "ui/Menu.h"
#include "world/Task.h"

namespace {
// Lets automatic play work through tasks on a practice server and waits, step by step, for the
// state of the character that proves progress. The fixture adds to Practice a bool parameter;
// where it is true, a test first sends "/unkind", so the same run is checked under both
// conditions. The first two tests also cut the connection midway, and automatic play must carry on
// after the reconnect.
struct Quests : Practice, testing::WithParamInterface<bool> {
  static auto hasDone(int tasks) {
    // The lambda copies tasks because it runs after hasDone has returned. It looks up the
    // character on each call, so one condition can be polled until taskId reaches the number.
    return [=] { return Char::ownChar()->taskId >= tasks; };
  }
};

TEST_P(Quests, TwoAccountsDoTheFirstTasksEvenAfterALostConnection) {
  enter("Hattori");
  if (GetParam()) say(0, "/unkind");
  say(0, "as20k");  // the first tasks and those of the sword school
  rig.show(1);
  enter("Momochi");
  Account::use({"player of Momochi"});
  ClientSettings::getPreferences().autoReconnect = true;
  // The player wants to sell a sword and to drop rice. Tasks need both, so automatic play must keep them meanwhile.
  AutoLoot::SetIdList(AutoLoot::Sell, "194"), AutoLoot::ToggleOption(AutoLoot::Sell);
  AutoLoot::SetIdList(AutoLoot::Drop, "23"), AutoLoot::ToggleOption(AutoLoot::Drop);
  say(1, "as10");
  rig.show(0);
  untilIn(1, "the exam", hasDone(2), 120);
  say(1, "/bye");
  untilIn(1, "the lost connection", [] { return !Session_ME::isCurrentConnected(); });
  untilIn(1, "the last of the first tasks for the hidden account", hasDone(9), 600);
  untilIn(0, "the first school task", hasDone(10), 600);
  EXPECT_EQ(Char::ownChar()->getClassId(), 1);
  until("the end of the run", [] { return !Handle::GetCurrentAuto(); });
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing) << "no menu may be open that the player has not asked for";
}

TEST_P(Quests, ADailyTaskIsTakenDoneAndHandedIn) {
  enter();
  if (GetParam()) say(0, "/unkind");
  Service::GetCurrent()->chat("/level 8");
  until("the level", [] { return Char::ownChar()->level == 8; });
  AutoNVHN::Toggle();
  const auto order = [] { return Char::findTaskOrder(0); };
  until("the task", [&] { return bool(order()); });
  Account::keep({"player of Naruto1"});
  ClientSettings::getPreferences().autoReconnect = true;
  Service::GetCurrent()->chat("/bye");
  until("the lost connection", [] { return !Session_ME::isCurrentConnected(); });
  until(
      "the first kill after the reconnect", [&] { return order() && order()->count > 0; }, 300);
  // Holds on to the present order, so that its count can still be watched and the later order
  // compared with it. A fresh lookup could already return the next task.
  const auto first = order();
  until(
      "the monsters", [&] { return first->count == first->maxCount; }, 300);
  until(
      "the next task", [&] { return order() && !(order() == first); }, 300);
  EXPECT_EQ(Char::ownChar()->taskOrders.size(), 1);
}

TEST_P(Quests, ABeastIsFoundAndHandedIn) {
  enter();
  if (GetParam()) say(0, "/unkind");
  Service::GetCurrent()->chat("/level 12");
  until("the level", [] { return Char::ownChar()->level == 12; });
  AutoTaThu::Toggle();
  until("the order", [&] { return bool(Char::findTaskOrder(1)); });
  const auto order = Char::findTaskOrder(1);
  until(
      "the beast", [&] { return order->count == order->maxCount; }, 300);
  // An empty result also ends this wait: it is enough that the old order is gone, whether or not a
  // new one follows.
  until(
      "the reward", [&] { return !(Char::findTaskOrder(1) == order); }, 300);
}
INSTANTIATE_TEST_SUITE_P(OnAServer, Quests, testing::Bool(),
                         [](auto& info) { return info.param ? "ThatIsUnkind" : "ThatIsKind"; });
}  // namespace
