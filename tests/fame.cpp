// The fame mode: what it does for each kind of task that the server gives.
#include <set>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/item_queue.h"
#include "auto/glory/AutoGlory.h"
#include "auto/modes/GoAuto.h"
#include "auto/modes/Hunt.h"
#include "hunter.h"
#include "make_items.h"
#include "maps.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "world/monsters/Mob.h"

namespace {
// Every test starts with the fame mode already running in map 2, with a character of level 20. The
// test plays the server: it sends tasks through the link and judges the client by the requests
// that come back.
struct Fame : Maps {
  // The kind of a fame request from the client. It is the second byte of the body, after the
  // second byte of the command itself; count() relies on that position.
  enum Request { Off, State, Challenge, Route };
  // The first byte of a fame message from the server. Inside the fixture the value Hunt hides the
  // global class of that name, so the tests write ::Hunt when they mean the running mode.
  enum Phase { Hunt = 2, Duel = 4, Travel = 6, Pk = 7, Way = 8, Yen = 9 };
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  void SetUp() override {
    enter({.id = 2, .doors = {{0, 200, 30, 361}, {900, 200, 960, 361}}}, link);
    own->level = 20;
    own->charId = 1;
    own->selectedSkill = attackSkill();
    // The preference is set before the hunt starts, and the closing asked() throws away the
    // requests of the start, so that a test counts only what it has caused itself.
    ClientSettings::getPreferences().AutoGloryEnabled = true;
    Handle::StartTanSat(-1, -1);
    pass(0.1);
    asked();
  }
  // Returns the requests since the last call and forgets them. A test that needs them twice must
  // keep the result, and a bare call serves to clear old ones.
  std::vector<Peer::Request> asked() { return requestsOf(link); }
  // The number of fame requests of this kind.
  int count(const std::vector<Peer::Request>& all, int request) {
    return int(std::ranges::count_if(all, [&](auto& r) { return r.is(Cmd::Fame) && r.body[1] == request; }));
  }
  // Writes one task: the phase, three numbers, the status text, then the ids of the spared players
  // with their count in front. The rank goes before the map, unlike the order of the parameters.
  // Each call also lets 0.6 seconds pass, which counts in the tests that add up times.
  void sendTask(int phase, int map, int rank = 0, std::vector<int> spared = {}, const std::string& status = "") {
    tell(link, Cmd::Fame, [&](myWriter& w) {
      w.writeByte(phase);
      for (int value : {rank, map, 0}) w.writeInt(value);
      w.writeUTF(status);
      w.writeByte(std::int64_t(spared.size()));
      for (int id : spared) w.writeInt(id);
    });
    pass(0.6);
  }
  static void addMob(int x, int rank) {
    // The id equals the position in the list, so monsters are numbered 0, 1, 2 in the order in
    // which a test adds them. After the list is emptied, the numbers start at 0 again.
    const int id = GameScr::getMobs().size();
    auto mob = make<Mob>(MobStart{
        .mobId = id, .currentHp = 100, .level = 20, .maxHp = 100, .x = x, .y = 360, .status = 2, .rank = rank});
    GameScr::getMobs().addElement(mob);
  }
  static Ref<Char> addPlayer(int id, int x) {
    auto player = make<Char>();
    player->charId = id, player->name = text("player ", id), player->level = 20;
    player->hp = player->maxHp = 100, player->state = Char::STATE_STAND;
    player->x = x, player->y = 360, player->isMainBody = true;
    GameScr::getCharsInMap().addElement(player);
    return player;
  }
};

TEST_F(Fame, MonsterOfTheRightRankIsPreferredToANearerOne) {
  addMob(220, 0), addMob(600, 1), addMob(700, 2);
  // Phase, rank of the task, expected monster. The ranks are shifted against each other: a hunt of
  // rank 0 wants the monster of rank 1, and rank 2 wants the plain one. For Yen the nearest
  // monster will do.
  const std::array<std::array<int, 3>, 4> cases{{{Hunt, 0, 1}, {Hunt, 1, 2}, {Hunt, 2, 0}, {Yen, 0, 0}}};
  for (auto [phase, rank, expected] : cases) {
    // The last case may have moved the character. At x = 200 monster 0 is the nearest again, so
    // striking 1 or 2 proves a choice by rank.
    own->x = 200;
    asked();
    sendTask(phase, 2, rank);
    pass(0.6);
    std::vector<int> struck;
    for (auto& r : asked())
      if (r.is(Cmd::AttackMobs)) struck.push_back(r.reader().readByte());
    ASSERT_FALSE(struck.empty()) << phase << " " << rank;
    // Only the last strike counts, because the first ones may still hit the target of the case
    // before.
    EXPECT_EQ(struck.back(), expected) << phase << " " << rank;
  }
}

// The only monster is on the right and the held key leads left, so an x below 200 shows that the
// key wins over the hunt.
TEST_F(Fame, PlayerCanWalkDuringTheFameMode) {
  addMob(600, 0);
  own->x = 200;
  rig.hold('a');
  for (int i = 0; i < 3; i++) sendTask(Hunt, 2), pass(0.5);
  EXPECT_LT(own->x, 200);
  rig.letGo('a');
}

TEST_F(Fame, GoesOnAfterALongWalkOfThePlayer) {
  for (int i = 0; i < 10; i++) {
    EXPECT_TRUE(Handle::HandleChatCommand("r1"));
    pass(4);
  }
  // AutoGlory is not running during an errand, so the last walk gets time to end before the check.
  pass(3);
  EXPECT_TRUE(AutoGlory::IsRunning())
      << "a long walk of the player must not count as failed tries and end the fame tasks";
}

TEST_F(Fame, StaysInTheZoneThatThePlayerChooses) {
  Hunter::addKeeper();
  addMob(220, 0);
  TileMap::setZoneId(3);
  sendTask(Hunt, 2);
  EXPECT_TRUE(Handle::HandleChatCommand("k5"));
  // The test does what the server would do after the request: it puts the client into zone 5. The
  // requests up to then, including the player's own, are dropped below.
  TileMap::setZoneId(5);
  pass(6);
  asked();
  for (int i = 0; i < 3; i++) sendTask(Hunt, 2), pass(0.5);
  EXPECT_EQ(std::ranges::count(asked(), Hunter::zoneList, &Peer::Request::command), 0)
      << "the hunt must not look for the zone that it had before the player chose another one";
}

TEST_F(Fame, AnotherTaskIsRequestedWhenTheLevelIsTooHigh) {
  addMob(220, 0);
  own->level = 31;
  sendTask(Hunt, 2);
  EXPECT_NE(Handle::GetStatus().find("cấp"), std::string::npos);
  // Sixteen rounds of 2.6 seconds make about 42 seconds. In this time the refusal must be sent
  // once, not once for each repeated task.
  for (int i = 0; i < 16; i++) pass(2), sendTask(Hunt, 2);
  const auto all = asked();
  EXPECT_EQ(count(all, Off), 1);
  EXPECT_LE(count(all, State), 36) << "the task must be asked for once a second at most";
  EXPECT_TRUE(AutoGlory::IsRunning());
}

TEST_F(Fame, HuntsAndAsksAgainWhileThereIsNoTask) {
  constexpr int nothing = 0;
  addMob(220, 0);
  // Each call clears the requests, so the second check sees only strikes made after the first.
  const auto hunts = [&] { return std::ranges::any_of(asked(), [](auto& r) { return r.is(Cmd::AttackMobs); }); };
  for (int i = 0; i < 10; i++) sendTask(nothing, -1), pass(2);
  EXPECT_FALSE(hunts()) << "the hunt without a task must not begin at once, because a task may come in a moment";
  std::set<std::string> seen;
  for (int i = 0; i < 10; i++) sendTask(nothing, -1, 0, {}, "Không có quái"), pass(2), seen.insert(Handle::GetStatus());
  EXPECT_TRUE(hunts());
  EXPECT_TRUE(seen.contains("Auto danh vọng - Không có quái"));
  pass(10);
  EXPECT_GT(count(asked(), State), 2);
  own->x = 200;
  // The task of rank 0 wants the monster of rank 1, which stands at 700, behind the plain one at
  // 600.
  GameScr::getMobs().removeAllElements(), addMob(600, 0), addMob(700, 1);
  sendTask(Hunt, 2);
  pass(1);
  EXPECT_NEAR(own->x, 700, 60) << "the character must go to the task's monster, not to a nearer one";
}

TEST_F(Fame, APlayerIsChallengedBeforeTheFightAndOthersAreSpared) {
  const auto spared = addPlayer(5, 210), prey = addPlayer(6, 300);
  sendTask(Pk, 2, 0, {5});
  auto all = asked();
  EXPECT_GT(count(all, Challenge), 0);
  for (auto& r : all) {
    auto in = r.reader();
    // The reader moves on with each read: first the second byte of the command, then the kind, and
    // then the id of the challenged player.
    if (r.is(Cmd::Fame) && in.readByte() == secondByte(Cmd::Fame) && in.readByte() == Challenge) {
      EXPECT_EQ(in.readInt(), 6);
    }
    EXPECT_FALSE(r.is(Cmd::AttackPlayers));
  }
  // The test sets the state of an accepted fight itself. From here on the same task must lead to
  // attacks instead of challenges.
  own->huntCharId = prey->charId;
  own->pkType = prey->pkType = Char::PK_TYPE_3;
  sendTask(Pk, 2, 0, {5});
  pass(1);
  all = asked();
  EXPECT_EQ(count(all, Challenge), 0);
  EXPECT_TRUE(std::ranges::any_of(all, [](auto& r) { return r.is(Cmd::AttackPlayers); }));
}

TEST_F(Fame, ErrandOnlyPausesTheTasks) {
  Handle::StartAuto(make<GoAuto>(2, -1, own->x + 100, own->y));
  pass(0.1);
  EXPECT_FALSE(AutoGlory::IsRunning());
  pass(3);
  EXPECT_TRUE(AutoGlory::IsRunning());
}

// The mode is switched off while it is only paused. When the errand ends, there is no fame task to
// return to, so the plain hunt must take over.
TEST_F(Fame, HuntBeginsIfTheModeEndsDuringAnErrand) {
  Handle::StartAuto(make<GoAuto>(2, -1, own->x + 100, own->y));
  AutoGlory::SetEnabled(false);
  pass(3);
  EXPECT_TRUE(Handle::GetRunning<::Hunt>());
}

TEST_F(Fame, HuntReturnsToItsMapAfterATask) {
  enter({.id = 3}, link);
  AutoGlory::SetEnabled(false);
  const auto hunt = Handle::GetRunning<::Hunt>();
  ASSERT_TRUE(hunt);
  // Map 2 is where SetUp started the hunt; the character stands in map 3 now.
  EXPECT_EQ(hunt->mapId, 2);
}

TEST_F(Fame, ClosedDoorIsTriedAgain) {
  sendTask(Travel, 5);
  EXPECT_EQ(count(asked(), Route), 1);
  const auto showTheWay = [&] {
    tell(link, Cmd::Fame, [&](myWriter& w) {
      w.writeByte(Way);
      // The numbers 900, 200, 960 and 361 are the edges of the second door in SetUp, and x = 930
      // is its middle.
      for (int value : {2, 5, 0, 3, 0, 930, 360, 900, 200, 960, 361, 0, 0}) w.writeInt(value);
      w.writeUTF("");
    });
    pass(0.6);
  };
  showTheWay();
  std::vector<Peer::Request> all;
  for (int i = 0; i < 10; i++) {
    Char::setMapChangeRequested(false);  // as if the server had refused to open the door
    // The character is put back away from the door, so each try needs a new walk. In these six
    // seconds two to six tries are expected.
    own->x = 200;
    sendTask(Travel, 5);
    for (auto& r : asked()) all.push_back(r);
  }
  const auto tries = std::ranges::count_if(all, [](auto& r) { return r.is(Cmd::ChangeMap); });
  EXPECT_GE(tries, 2);
  EXPECT_LE(tries, 6);
  EXPECT_GE(count(all, Route), 1);

  addMob(220, 0);
  // Eighty rounds of 1.2 seconds, about a minute and a half, in which the way is shown again and
  // again but the door does not open.
  for (int i = 0; i < 80; i++) Char::setMapChangeRequested(false), sendTask(Travel, 5), showTheWay();
  all = asked();
  EXPECT_TRUE(std::ranges::any_of(all, [](auto& r) { return r.is(Cmd::AttackMobs); }))
      << "while a door stays closed, the character must hunt and try the door later";
  pass(10);
  EXPECT_EQ(count(asked(), Route), 0);
}

TEST_F(Fame, MarkedItemsAreUsedDuringATask) {
  const auto pill = makeItem(make<ItemTemplate>(300, 21, 2, "", "", 1, 0, -1, true), 0, 5);
  own->bag = Array<Ref<Item>>(3);
  own->bag[0] = pill;
  ClientAutoFlow::QueueAutoUse(pill);
  pass(0.2);
  EXPECT_TRUE(std::ranges::any_of(asked(), [](auto& r) { return r.is(Cmd::UseItem); }));
}

// Ten seconds without an answer may cause four requests at most. Ending the mode must then send
// Off exactly once.
TEST_F(Fame, SilentServerGetsFewRequestsAndTheEndIsReportedToIt) {
  pass(10);
  EXPECT_LE(count(asked(), State), 4);
  Handle::EndAuto();
  EXPECT_EQ(count(asked(), Off), 1);
}
}  // namespace
