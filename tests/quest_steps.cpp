// Automatic tasks: what an account requests for them, and what it does when the server refuses or an NPC is missing.
#include <set>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/Hunt.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTask.h"
#include "auto/travel.h"
#include "game/character/item_moves.h"
#include "make_items.h"
#include "maps.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "server_role.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "world/NClass.h"
#include "world/Task.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
// Puts an account of level 20 on map 22. The test plays the server: it reads what the account
// sends with asked() and answers with tell(). asked() takes the requests off the link, so a later
// call counts what came since.
struct QuestSteps : Maps {
  static constexpr Cmd choose = Cmd::NpcChoice, askMenu = Cmd::NpcMenu, chooseOption = Cmd::Task,
                       speech = Cmd::NpcSpeech;
  static constexpr int here = 22, master = 12;
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  void SetUp() override {
    enter({.id = here}, link);
    own->body = own->bag = Array<Ref<Item>>(30);
    own->level = 20;
    // The steps of tasks 0 to 19 all take place on this map at this NPC, so a task begins without
    // travelling.
    GameScr::taskMaps = Array<Array<int>>(20, Array<int>(8, here));
    GameScr::taskNpcs = Array<Array<int>>(20, Array<int>(8, master));
    Npc::npcTemplates = Array<Ref<NpcTemplate>>(30);
    for (int id = 0; id < 30; id++) {
      Npc::npcTemplates[id] = make<NpcTemplate>();
      Npc::npcTemplates[id]->npcTemplateId = id;
      Npc::npcTemplates[id]->name = text("Người ", id);
    }
  }
  static void addNpc(int npc) { GameScr::getNpcs().addElement(make<Npc>(0, 1, 300, 360, npc)); }
  // The default of six steps makes step 5 the last one.
  void setTask(int id, int step, int steps = 6) {
    own->taskId = id;
    own->task = make<Task>(id, step, "", "", Array<std::string>(steps), Array<int>(steps, -1), 0);
  }
  // Replaces what the slot held. The returned item is the same object, so a test can put it on the
  // body as well.
  Ref<Item> item(int slot, int id, int type) {
    return own->bag[slot] = makeItem(make<ItemTemplate>(id, type, 2, "", "", 1, 0, -1, true), slot);
  }
  std::vector<Peer::Request> asked(Cmd command) { return requestsOf(link, command); }
  void startSchoolTasks(int school = 0) {
    AutoTask::Start(AutoTask::SchoolTasks, school);
    answerSortedBag();
  }
  // The first wait lets the account ask for the sorting, the second lets it react to the reply.
  void answerSortedBag() {
    pass(0.1);
    // The server has sorted the bag, but doesn't merge stones.
    tell(link, Cmd::SortBag, [](myWriter& w) { w.writeShort(0); });
    pass(0.2);
  }
};

// The limits show the growing pauses: at least 3 attempts in the first 10 seconds, at least 3
// again after progress, which shortens the pauses, and at most 8 in the whole last minute. The
// refusal that the NPC spoke must end up in the status.
TEST_F(QuestSteps, RefusedStepIsTriedLessAndLessAndThenEnds) {
  addNpc(master);
  setTask(1, 0);  // the server never accepts the answer to the question of this task
  AutoTask::Start(AutoTask::FirstTasks);
  pass(10);
  EXPECT_GE(asked(chooseOption).size(), 3u);
  own->task->stepIndex = 1;  // the task makes progress
  pass(13);
  EXPECT_GE(asked(chooseOption).size(), 3u);
  tell(link, speech, [](myWriter& w) { w.writeShort(master), w.writeUTF("Sai rồi."); });
  pass(60);
  EXPECT_LE(asked(chooseOption).size(), 8u);
  EXPECT_EQ(Handle::GetStatus(), "Auto nhiệm vụ: 10 - Sai rồi.");
}

// No menu answers the requests here. The loop counts them second by second and stops at 200
// seconds, so a run that never gives up fails the test instead of hanging it.
TEST_F(QuestSteps, RunEndsOnlyAfterTenLostRequests) {
  addNpc(master);
  own->taskId = 5;
  AutoTask::Start(AutoTask::FirstTasks);
  std::size_t talks = 0;
  for (int i = 0; i < 200 && Handle::GetCurrentAuto(); i++) pass(1), talks += asked(askMenu).size();
  EXPECT_FALSE(Handle::GetCurrentAuto());
  EXPECT_GE(talks, 10u);
}

// Each talk goes through two menus, that of the NPC and that of the chosen entry, and ends with a
// refusal. Ten such talks end the run, and the last refusal appears in the status.
TEST_F(QuestSteps, AnyRefusalOfTheQuestMasterEndsTheRun) {
  constexpr int questMaster = 25;
  addNpc(questMaster);
  TileMap::setMapId(1);
  const auto offer = [&](std::initializer_list<const char*> captions) {
    tell(link, askMenu, [&](myWriter& w) {
      for (auto caption : captions) w.writeUTF(caption);
    });
  };
  int talks = 0;
  AutoNVHN::Begin();
  for (int i = 0; i < 300 && Handle::GetCurrentAuto(); i++) {
    pass(1);
    if (asked(askMenu).empty()) continue;
    talks++;
    offer({"NV mỗi ngày", "NV Truy bắt Tà Thú"});
    offer({"Nhận", "Hủy", "Hoàn thành", "Đi làm NV"});
    tell(link, speech, [](myWriter& w) { w.writeShort(questMaster), w.writeUTF("Con hãy quay lại sau."); });
  }
  EXPECT_EQ(talks, 10);
  EXPECT_EQ(Handle::GetStatus(), "Auto NVHN: 0/20 - Con hãy quay lại sau.");

  AutoNVHN::Begin();  // the player will stop the run while the account waits for the NPC's menu
  pass(0.1);
  ASSERT_FALSE(asked(askMenu).empty()) << "a new run must ask the NPC again, although the last one was refused";
  Handle::EndAuto();
  // The menu belongs to a run that has ended. It must be swallowed, not opened for a player who
  // didn't ask for it.
  offer({"NV mỗi ngày", "NV Truy bắt Tà Thú"});
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
}

TEST_F(QuestSteps, OwnWeaponIsPutOnAgainAfterTheWoodenSwordTask) {
  constexpr int blade = 103;
  item(0, blade, ItemType::weapon), item(1, ItemId::woodenSword, ItemType::weapon);
  GameScr::equipFromBag(0);
  addNpc(NpcId::foodSeller);
  setTask(2, 0);
  AutoTask::Start(AutoTask::FirstTasks);
  EXPECT_EQ(await(link, Cmd::UseItem).body[0], 1);
  // The reply of the server is played by hand: slot 1 counts as answered, and the swap puts the
  // blade where the wooden sword was. That is why the request after the task names slot 1 again.
  awaited::slotReceived(1);
  GameScr::equipFromBag(1);
  setTask(2, 1);
  pass(3);
  EXPECT_TRUE(asked(Cmd::UseItem).empty());
  setTask(3, 0);
  EXPECT_EQ(await(link, Cmd::UseItem).body[0], 1);
  GameScr::equipFromBag(1);
  EXPECT_EQ(own->body[ItemType::weapon]->template_->templateId, blade);
  pass(3);
  EXPECT_TRUE(asked(Cmd::UseItem).empty());

  // The better sword is put on by the player, so the blade that the account has remembered must be
  // given up.
  item(2, blade + 1, ItemType::weapon);
  GameScr::equipFromBag(2);
  pass(3);
  EXPECT_TRUE(asked(Cmd::UseItem).empty()) << "the old sword must not replace a better one that the player wears";

  GameScr::equipFromBag(1);  // wears the wooden sword; from now on, requests to change the weapon get no reply
  pass(10);
  EXPECT_LE(asked(Cmd::UseItem).size(), 3);
  EXPECT_TRUE(Handle::GetCurrentAuto()) << "a weapon that cannot be changed must not stop the tasks";
}

TEST_F(QuestSteps, MissingNpcEndsTheRunWithAMessage) {
  setTask(1, 0);
  AutoTask::Start(AutoTask::FirstTasks);
  pass(1);
  ASSERT_TRUE(Handle::GetCurrentAuto()) << "the run must not end at once, because the NPC may appear in a moment";
  for (int i = 0; i < 100 && Handle::GetCurrentAuto(); i++) pass(0.05);
  ASSERT_FALSE(Handle::GetCurrentAuto());
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Không tìm thấy NPC: Người 12");
}

// A held key has precedence: the account walks left, away from the NPC at 300, and sends no
// answer. After the key is released, 4 seconds must be enough to walk back and answer.
TEST_F(QuestSteps, PlayerCanWalkDuringTheTasks) {
  addNpc(master);
  setTask(1, 0);
  rig.hold('a');
  AutoTask::Start(AutoTask::FirstTasks);
  pass(3);
  EXPECT_TRUE(asked(chooseOption).empty());
  EXPECT_LT(own->x, 200);
  rig.letGo('a');
  pass(4);
  EXPECT_FALSE(asked(chooseOption).empty());
}

TEST_F(QuestSteps, TasksWaitWhileThePlayerTalksToAnNpc) {
  addNpc(master);
  setTask(1, 0);
  rig.key(port::Down);
  // The player stands 20 pixels from the NPC with a menu open. An account that followed its task
  // would move, so x is checked too.
  own->x = 280;
  own->npcFocus = GameScr::getNpcs().elementAt(0);
  GameCanvas::getMenu()->startAt(MyVector<Command>({make<Command>("Tới Làng Tre")}));
  AutoTask::Start(AutoTask::FirstTasks);
  pass(12);
  EXPECT_TRUE(asked(chooseOption).empty());
  EXPECT_EQ(own->x, 280);
  GameCanvas::getMenu()->isShowing = false;
  pass(7);
  EXPECT_FALSE(asked(chooseOption).empty());
}

TEST_F(QuestSteps, AMenuIsAnsweredWithWhatTheTaskNeeds) {
  addNpc(master);
  constexpr int none = -1, noTask = -1, last = 5;
  struct Case {
    int task, step;
    std::vector<const char*> menu;
    int answer;
  };
  // The answer is the position of the entry that must be chosen. Case and surrounding spaces don't
  // matter: at the last step, " hoàn thành nhiệm vụ " is found at 1. The entry for the wooden
  // sword goes before the general one in task 2, and a menu with just the shop must get no answer.
  for (auto& c : {Case{0, noTask, {"Tên nhiệm vụ", "Cửa hàng"}, 0},
                  {0, last, {"Cửa hàng", " hoàn thành nhiệm vụ "}, 1},
                  {0, 0, {"Cửa hàng", "Mở rương", "Talk"}, 2},
                  {2, 0, {"Hoàn thành nhiệm vụ", "Nhận kiếm gỗ"}, 1},
                  {0, 0, {"Cửa hàng"}, none}}) {
    // Step -1 stands for an account without a task. It is raised to 0 for setTask, and the task is
    // then removed.
    setTask(c.task, std::max(c.step, 0));
    if (c.step == noTask) own->task = nullptr;
    AutoTask::Start(AutoTask::FirstTasks);
    await(link, askMenu);
    tell(link, askMenu, [&](myWriter& w) {
      for (auto caption : c.menu) w.writeUTF(caption);
    });
    const auto answers = asked(choose);
    EXPECT_EQ(answers.empty() ? none : answers[0].body[2], c.answer) << c.menu.back();
    EXPECT_EQ(GameCanvas::getMenu()->isShowing, c.answer == none)
        << "the menu must stay open for the player only if no entry belongs to the task";
    Handle::EndAuto();
  }
}

// On a slow connection, the menu that the account has requested may come five seconds late. It must not open for the
// player.
TEST_F(QuestSteps, LateMenuOfATaskIsNotShownToThePlayer) {
  constexpr int questMaster = 25;
  addNpc(master), addNpc(questMaster);
  own->taskId = 5;
  const auto offer = [&](std::initializer_list<const char*> captions) {
    tell(link, askMenu, [&](myWriter& w) {
      for (auto caption : captions) w.writeUTF(caption);
    });
  };
  for (const bool isDaily : {false, true}) {
    TileMap::setMapId(isDaily ? 1 : here);
    isDaily ? AutoNVHN::Begin() : AutoTask::Start(AutoTask::FirstTasks);
    pass(5.5);
    // The account may have asked again in the meantime, so each request gets its own late menu.
    for (auto left = asked(askMenu).size(); left > 0; left--)
      isDaily ? offer({"NV mỗi ngày", "NV Truy bắt Tà Thú"}) : offer({"Nhiệm vụ", "Nói chuyện"});
    EXPECT_FALSE(GameCanvas::getMenu()->isShowing) << isDaily;
    GameCanvas::getMenu()->isShowing = false;
    Handle::EndAuto();
  }
  // Now the first menu comes in time and the second one late. The requests taken before it are
  // answered by one menu; those repeated during the wait get their late menus afterwards.
  AutoNVHN::Begin();
  pass(2);
  asked(askMenu);
  offer({"NV mỗi ngày", "NV Truy bắt Tà Thú"});
  pass(5.5);
  offer({"Nhận", "Hủy", "Hoàn thành", "Đi làm NV"});
  for (auto left = asked(askMenu).size(); left > 0; left--) offer({"NV mỗi ngày", "NV Truy bắt Tà Thú"});
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing) << "the second menu of the NPC must not open for the player either";
}

TEST_F(QuestSteps, DeathDuringATalkLeavesNoMenuOpen) {
  constexpr int questMaster = 25;
  // Health drops to 0 between the request and its menu. The menu then belongs to a talk that can't
  // go on, and must not stay on the screen. Health is restored so that the same can be tried with
  // the daily tasks.
  const auto die = [&] {
    await(link, askMenu);
    own->hp = 0;
    tell(link, askMenu, [&](myWriter& w) { w.writeUTF("Cửa hàng"); });
    EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
    Handle::EndAuto();
    own->hp = 100;
  };
  addNpc(master);
  setTask(0, 0);
  AutoTask::Start(AutoTask::FirstTasks);
  die();
  addNpc(questMaster);
  TileMap::setMapId(1);
  AutoNVHN::Begin();
  die();
}

// The account must be able to talk to an NPC while a monster is selected.
TEST_F(QuestSteps, SelectedMonsterDoesNotPreventATalk) {
  constexpr int questMaster = 25;
  addNpc(questMaster);
  TileMap::setMapId(1);
  const auto npc = Char::findNearestNpc(questMaster);
  const auto mob = make<Mob>(
      MobStart{.mobId = 0, .templateId = 6, .currentHp = 100, .maxHp = 100, .x = npc->x, .y = npc->y, .status = 2});
  own->mobFocus = mob;
  AutoNVHN::Begin();
  await(link, askMenu);
  pass(0.2);
  tell(link, askMenu, [&](myWriter& w) { w.writeUTF("NV mỗi ngày"), w.writeUTF("NV Truy bắt Tà Thú"); });
  await(link, chooseOption);
}

// Level 9 is one short: the account goes to the training map 26, and at level 10 to the school on
// map 27. The travel target is enough to see this, so nothing has to be walked.
TEST_F(QuestSteps, ABeginnerTrainsUntilASchoolTakesIt) {
  constexpr int training = 26, school = 27, wind = 5;
  own->taskId = 9;
  item(0, 23, 18);
  for (auto [level, map] : {std::pair{9, training}, {10, school}}) {
    enter({.id = here, .doors = {{900, 200, 960, 361}}}, link);
    own->level = level;
    if (level == 10) item(0, 24, 18);
    startSchoolTasks(wind);
    EXPECT_EQ(TileMap::getTravelTarget(), map) << level;
    Handle::EndAuto();
  }
  // The default school is 0, and this test gives the account no class either, so there is nothing
  // to tell which school it should go to.
  startSchoolTasks();
  EXPECT_FALSE(Handle::GetCurrentAuto()) << "without a chosen school, the tasks must not begin";
}

TEST_F(QuestSteps, RefusalOfASchoolIsReported) {
  constexpr int swordMaster = 9;
  const std::string refusal = "Lớp này chưa mở.";
  addNpc(swordMaster), addNpc(NpcId::areaGuide);
  TileMap::setMapId(1);
  own->taskId = 9;
  item(0, 25, 18);
  startSchoolTasks(2);
  tell(link, speech, [&](myWriter& w) { w.writeShort(swordMaster), w.writeUTF(refusal); });
  EXPECT_EQ(Handle::GetLastServerText(), refusal);
}

TEST_F(QuestSteps, LostFirstBookEndsTheTasks) {
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->body[1] = item(29, 94, 1);
  // Neither bag nor box holds a book for the class, so the search must fail after a while.
  own->box = Array<Ref<Item>>(30);
  item(0, 25, 18);
  setTask(9, 0);
  AutoTask::Start(AutoTask::SchoolTasks);
  // The run may ask for sorting more than once, so each second brings a reply that it could be
  // waiting for.
  for (int i = 0; i < 90; i++) {
    pass(1);
    tell(link, Cmd::SortBag);  // the server has sorted the bag
  }
  EXPECT_EQ(Handle::GetStatus(), "Auto nhiệm vụ: 20: - không có sách của lớp");
  EXPECT_FALSE(Handle::GetCurrentAuto());
}

TEST_F(QuestSteps, AnUpgradeIsAskedForOnceAndLosesNoStones) {
  constexpr int sword = 94, smith = 6, weapon = 1, stone = 26;
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->yen = 1000;
  GameScr::stoneValues = {1, 4, 16, 64, 256};
  GameScr::weaponUpgradePoints = GameScr::weaponUpgradeCosts = {24};
  addNpc(smith);
  item(0, sword, weapon);
  own->body[weapon] = nullptr;
  item(1, 25, 18);
  // 26 stones of value 1 fill the slots 2 to 27. The upgrade needs 24 points, and half of them is
  // 12, so the request must have 2 bytes plus one for each of 12 stones.
  for (int slot = 2; slot < 28; slot++) item(slot, 0, stone);
  setTask(12, 1);
  startSchoolTasks();
  pass(7);
  const auto requests = asked(Cmd::Upgrade);
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].body.size(), 2u + 12) << "the upgrade must use as many stones as give half of the points";
  // No reply has come, so the account must not have removed the stones from its own bag.
  for (int slot = 2; slot < 28; slot++) EXPECT_TRUE(own->bag[slot]) << slot;
}

// Automatic selling must keep the items that the school gives or asks for.
TEST_F(QuestSteps, AutomaticSellingKeepsTaskItems) {
  constexpr int blade = 94, book = 40, shoes = 174, other = 175;
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  item(0, blade, ItemType::weapon), item(1, book, ItemType::book), item(2, shoes, 9), item(3, 0, ItemType::stone);
  item(4, other, 9);
  // The list names the items in slots 0 to 4, all five. Those that the school tasks use are
  // exceptions, so just slot 4 with item 175 may be sold.
  AutoLoot::SetIdList(AutoLoot::Sell, "94,40,174,0,175"), AutoLoot::ToggleOption(AutoLoot::Sell);
  setTask(12, 2);
  startSchoolTasks();
  pass(9);
  std::set<int> sold;
  for (auto& request : asked(Cmd::Sell)) sold.insert(request.reader().readUnsignedByte());
  EXPECT_EQ(sold, std::set{4});
}

// Each task is set up and played for some seconds. Meanwhile the account must send the request that the task needs.
TEST_F(QuestSteps, EverySchoolTaskAsksForWhatItNeeds) {
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->potentialPoints = 9;
  own->hp = own->maxHp = 1000;
  own->body[1] = item(29, 94, 1);
  own->selectedSkill = attackSkill();
  auto player = make<Char>();
  player->charId = 9, player->name = "Sakura", player->x = 400, player->y = 360, player->hp = 100;
  GameScr::getCharsInMap().addElement(player);
  auto onGround = [](int id) {
    auto thing = make<ItemMap>(id, 0, 500, 360);
    thing->template_ = make<ItemTemplate>(ItemTemplate{id, 25, 2, "", "", 1, 0, -1, true});
    GameScr::getItemMaps().addElement(thing);
  };
  addNpc(17);
  struct Case {
    int task, step, map;
    Cmd request;
    int ownItem = -1, groundItem = -1, level = 12;
  };
  // A case names the request to wait for and what makes it possible. Task 14, step 1 appears
  // twice: with item 212 on the ground it must pick it up, and with nothing there it must change
  // the zone.
  for (auto& c : {Case{9, 0, 1, Cmd::UseItem, 40},
                  {9, 2, 1, Cmd::PotentialPoints},
                  {10, 1, 4, Cmd::AttackMobs},
                  {11, 1, 27, Cmd::Friends},
                  {11, 1, 27, Cmd::AddFriend},
                  {13, 2, 0, Cmd::AttackPlayers},
                  {14, 0, 29, Cmd::UseItem, 41, -1, 15},
                  {14, 1, 29, Cmd::PickUp, -1, 212},
                  {14, 1, 29, Cmd::ChangeZone},
                  {16, 0, 8, Cmd::UseItem, 42, -1, 25},
                  {17, 1, 33, choose},
                  {19, 1, 63, Cmd::UseItem, 219}}) {
    // Leftovers would falsify the next case. If item 212 stayed on the ground, for example, the
    // account would have no reason to change the zone.
    GameScr::getItemMaps().removeAllElements();
    GameScr::getMobs().removeAllElements();
    GameScr::getMobs().addElement(make<Mob>(
        MobStart{.mobId = 0, .templateId = 6, .currentHp = 100, .maxHp = 100, .x = 500, .y = 360, .status = 2}));
    TileMap::setMapId(c.map);
    setTask(c.task, c.step);
    own->level = c.level;
    item(0, c.level < 20 ? 24 : 25, 18);
    own->bag[1] = nullptr;
    if (c.ownItem >= 0) item(1, c.ownItem, 27);
    if (c.groundItem >= 0) onGround(c.groundItem);
    asked(Cmd::PlayerDeath);
    startSchoolTasks();
    pass(4);
    EXPECT_FALSE(asked(c.request).empty()) << "task " << c.task << ", step " << c.step << ": " << nameOf(c.request);
    Handle::EndAuto();
  }
  setTask(9, 1);
  startSchoolTasks();
  EXPECT_EQ(Handle::GetWaitReason(), "bước này bạn tự làm");
  EXPECT_EQ(rig.logged("FAIL") + rig.logged("null reference"), 0);
}

// If a task has waited in vain for some minutes, the account goes back to the hunt that it did before.
TEST_F(QuestSteps, WaitingTaskReturnsToTheHunt) {
  struct Case {
    int task, step, map;
    const char* wait;
  };
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  item(0, 25, 18);
  for (auto& c : {Case{9, 1, here, "bước này bạn tự làm"}, Case{9, 2, here, "chưa có điểm tiềm năng"},
                  Case{13, 1, 56, "chờ đối thủ"}, Case{6, 1, 2, "chờ máy chủ"}}) {
    TileMap::setMapId(c.map);
    own->body[ItemType::weapon] = makeItem(make<ItemTemplate>(ItemId::woodenSword, 1, 2, "", "", 1, 0, -1, true));
    setTask(c.task, c.step);
    // The hunt starts first, and the task takes its place. It must come back by itself once the
    // waiting has gone on too long.
    Handle::StartTanSat(-1, -1);
    c.task < 9 ? AutoTask::Start(AutoTask::FirstTasks) : startSchoolTasks();
    pass(0.5);
    EXPECT_EQ(Handle::GetWaitReason(), c.wait);
    // 60 rounds of 9.3 seconds make a good 9 minutes. The replies to sorting keep the run from
    // waiting for the bag rather than for its task.
    for (int i = 0; i < 60; i++) skip(9), answerSortedBag();
    EXPECT_TRUE(Handle::GetRunning<Hunt>()) << c.wait;
    Handle::EndAuto();
  }
}

// Spent points can't be taken back. So the request must not be repeated while the reply is on its way.
TEST_F(QuestSteps, PointsAreSpentOnceUntilTheServerHasAnswered) {
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->potentialPoints = 90;
  own->body[1] = item(29, 94, 1);
  item(0, 25, 18);
  setTask(9, 2);
  startSchoolTasks();
  pass(7);
  EXPECT_EQ(asked(Cmd::PotentialPoints).size(), 1u);
}

TEST_F(QuestSteps, ARefusedPurchaseEndsTheRunSoonAndALateOneIsMadeOnce) {
  addNpc(NpcId::foodSeller);
  setTask(3, 0);
  AutoTask::Start(AutoTask::FirstTasks);
  pass(7);
  EXPECT_EQ(asked(Cmd::Buy).size(), 1u);  // only one request, because the rice may be on its way
  // Now each purchase is refused as soon as it is seen. The seconds without a purchase get no
  // speech, so the run ends because of refusals to its own requests.
  for (int i = 0; i < 80; i++) {
    pass(1);
    if (!asked(Cmd::Buy).empty())
      tell(link, speech, [](myWriter& w) { w.writeShort(NpcId::foodSeller), w.writeUTF("Bạn không đủ yên"); });
  }
  EXPECT_EQ(Handle::GetStatus(), "Auto nhiệm vụ: 10 - Bạn không đủ yên");
}

TEST_F(QuestSteps, EscortFightsOnlyOnTheWay) {
  constexpr int map = 33, escort = 17;
  TileMap::setMapId(map);
  addNpc(escort);
  GameScr::getNpcs().elementAt(0)->state = Char::STATE_REMOVED;  // the escorted person has walked ahead
  own->body[1] = item(29, 94, 1);
  own->hp = own->maxHp = 1000;
  own->selectedSkill = attackSkill();
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  item(0, 25, 18);
  const auto mob =
      make<Mob>(MobStart{.mobId = 0, .currentHp = 100, .maxHp = 100, .x = own->x - 40, .y = 360, .status = 2});
  GameScr::getMobs().addElement(mob);
  own->mobFocus = mob;
  setTask(17, 1);
  const int x = own->x;
  startSchoolTasks();
  pass(4);
  EXPECT_LT(own->x, x);
  EXPECT_FALSE(asked(Cmd::AttackMobs).empty());
  Handle::Finish("");
  pass(1);
  // Takes attacks that were still sent around the end of the run off the link, so the next check
  // covers the 3 seconds after it.
  asked(Cmd::AttackMobs);
  pass(3);
  EXPECT_TRUE(asked(Cmd::AttackMobs).empty());
}

TEST_F(QuestSteps, StatusSaysWhatATaskWaitsFor) {
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->hp = own->maxHp = 1000;
  own->body[1] = item(29, 94, 1);
  own->level = 12;
  struct Case {
    int task, step, map;
    bool isBagFull;
    const char* reason;
  };
  for (auto& c : {Case{17, 1, 33, false, "chờ Người 17"},
                  {17, 0, 22, false, "chưa có đường tới map 33"},
                  {19, 1, 63, false, "không có Bùa của nhiệm vụ"},
                  {14, 1, 29, true, "Hành trang đầy"}}) {
    TileMap::setMapId(c.map);
    setTask(c.task, c.step);
    own->bag = Array<Ref<Item>>(30);
    // With the item in slot 0, the slots 1 to 29 leave no room in a bag of 30. In the other cases
    // the loop doesn't run and the slots stay empty.
    for (int slot = 1; slot < (c.isBagFull ? 30 : 0); slot++) item(slot, 300 + slot, 27);
    item(0, 24, 18);
    GameScr::getItemMaps().removeAllElements();
    auto thing = make<ItemMap>(212, 0, 500, 360);
    thing->template_ = make<ItemTemplate>(ItemTemplate{212, 25, 2, "", "", 1, 0, -1, true});
    GameScr::getItemMaps().addElement(thing);
    startSchoolTasks();
    // The reason is just a part of the status. Waiting ends as soon as it appears, since a later
    // status may say something else.
    const auto isSaid = [&] { return Handle::GetStatus().find(c.reason) != std::string::npos; };
    for (int i = 0; i < 20 && !isSaid(); i++) skip(10), answerSortedBag();
    EXPECT_TRUE(isSaid()) << c.reason << ": " << Handle::GetStatus();
    Handle::EndAuto();
  }
}

TEST_F(QuestSteps, CollectingGoesThroughAllZones) {
  constexpr int keeper = 13, zones = 10;
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  own->hp = own->maxHp = 1000;
  own->body[1] = item(29, 94, 1);
  own->level = 12;
  item(0, 24, 18);
  TileMap::setMapId(29);
  addNpc(keeper);
  setTask(14, 1);
  startSchoolTasks();
  std::set<int> seen;
  for (int i = 0; i < 100 && int(seen.size()) < zones; i++) {
    // This is the server's side: the list tells of 10 zones with two bytes each, and a change
    // takes effect at once. The test puts no item on the ground, so the account has no reason to
    // stay in a zone.
    for (auto& r : requestsOf(link)) {
      if (r.is(Cmd::ChangeZone)) TileMap::setZoneId(r.reader().readByte()), seen.insert(TileMap::getZoneId());
      if (!r.is(Cmd::ZoneList)) continue;
      tell(link, Cmd::ZoneList, [&](myWriter& w) {
        w.writeByte(zones);
        for (int zone = 0; zone < zones; zone++) w.writeByte(1), w.writeByte(0);
      });
    }
    pass(1);
  }
  EXPECT_EQ(int(seen.size()), zones);
}

TEST_F(QuestSteps, TheQuestMasterSaysHowManyAreLeft) {
  AutoNVHN::Begin();
  const auto hear = [](const char* speech) { AutoDeduvevQuest::OnNpcSpeech(25, speech); };
  const auto status = [] { return Handle::GetCurrentAuto()->ToString(); };
  // The number after "thứ" is taken as the count, 7 of 20. A speech without a number there leaves
  // the count alone, and one that demands a higher level ends the run.
  hear("Đây là lần nhận nhiệm vụ thứ 7 trong ngày hôm nay. Cố lên!");
  EXPECT_EQ(status(), "Auto NVHN: 7/20");
  hear("Đây là lần nhận nhiệm vụ thứ mấy trong ngày hôm nay?");
  EXPECT_EQ(status(), "Auto NVHN: 7/20");
  hear("Con hãy luyện tập ĐẠT CẤP 30 rồi quay lại.");
  EXPECT_FALSE(Handle::GetCurrentAuto());

  AutoNVHN::Begin();
  hear("Hôm nay con đã làm hết nhiệm vụ.");
  pass(0.2);
  EXPECT_FALSE(Handle::GetCurrentAuto());
  EXPECT_EQ(Handle::GetStatus(), "Hoàn thành 20/20 NVHN") << "the status must still tell the result of the last run";
  // The clock counts milliseconds, so this is exactly one day.
  rig.machine.host.utc += 24 * 3600 * 1000;
  EXPECT_TRUE(Handle::GetStatus().starts_with("Hoàn thành 20/20 NVHN ("))
      << "on another day, the status must also tell the date of the run";
  // With no run left to end, this clears the result of the last one.
  Handle::EndAuto();
  EXPECT_EQ(Handle::GetStatus(), "");
}
}  // namespace
