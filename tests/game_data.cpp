// The game data: fetched if the server has another version, and stored for the next login.
#include "login/SelectCharScr.h"
#include "login_server.h"
#include "platform/RMS.h"
#include "world/game_tables.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace game_server;

// Both accounts log in before any package has arrived, so both request all four. Each account must report only once
// that it is ready.
TEST(GameData, AfterANewVersionEachTabFetchesAndIsReadyOnce) {
  Rig rig;
  LoginServer first(rig, 0), second(rig, 1);
  for (auto* server : {&first, &second}) {
    server->answers[Cmd::Login] = LoginServer::reply(Cmd::Versions, versions({9, 9, 9, 9}));
    for (Cmd kind : packageKinds) server->answers[kind] = nullptr;
  }
  const auto hasAskedForAll = [](LoginServer& s) { return s.requestCounts[Cmd::ItemData] == 1; };
  first.until([&] {
    second.serve();
    return hasAskedForAll(first) && hasAskedForAll(second);
  });
  for (Cmd kind : {Cmd::ItemData, Cmd::GameData, Cmd::SkillData, Cmd::MapData})
    for (auto* server : {&first, &second}) server->send(kind, package(kind, 9));
  first.until(isAt<SelectCharScr>);
  second.until(isAt<SelectCharScr>);
  rig.pass(1);
  for (auto* server : {&first, &second}) {
    server->serve();
    EXPECT_EQ(server->requestCounts[Cmd::DataReady], 1);
  }
}

// The second account is on a server with other versions and fetches the data of that server. Afterwards the first
// account must be able to fetch the data of its own server again.
TEST(GameData, TabsOnServersWithOtherDataBothReachTheirCharacters) {
  Rig rig;
  LoginServer first(rig, 0);
  first.until(isAt<SelectCharScr>);
  LoginServer second(rig, 1);
  second.answers[Cmd::Login] = LoginServer::reply(Cmd::Versions, versions({3, 4, 5, 6}));
  int version = 3;
  for (Cmd kind : packageKinds) second.answers[kind] = LoginServer::reply(kind, package(kind, version++));
  second.until(isAt<SelectCharScr>);
  first.send(Cmd::Versions, versions());
  first.until([&] { return first.requestCounts[Cmd::DataReady] == 2; });
  EXPECT_EQ(first.requestCounts[Cmd::GameData], 2);
}

// Both servers have the same versions of the game data, but an item of one server has another name.
TEST(GameData, EachTabHasTheGameDataOfItsOwnServer) {
  Rig rig;
  LoginServer first(rig, 0);
  first.until(isAt<SelectCharScr>);
  rig.show(1);
  rig.in(1, [] { ServerAddress::setServerHost("localhost"); });
  auto elsewhere = content();
  elsewhere.items[0].name = "Chổi";
  auto items = bytes(practice::DataPackages::of(elsewhere).item);
  items[0] = packages().item[0];
  LoginServer second(rig, 1);
  second.answers[Cmd::ItemData] = LoginServer::reply(Cmd::ItemData, [&](myWriter& w) { w.writeBytes(items); });
  second.until(isAt<SelectCharScr>);
  const auto nameOfFirst = [] { return ItemTemplates::getTemplate(0)->name; };
  for (int times = 0; times < 2; times++) {
    EXPECT_EQ(rig.in(0, nameOfFirst), content().items[0].name);
    EXPECT_EQ(rig.in(1, nameOfFirst), "Chổi");
  }
}

TEST(GameData, UnrequestedPackagesAreIgnored) {
  Rig rig;
  LoginServer server(rig, 0);
  const auto push = [&] {
    server.send(Cmd::ItemData, package(Cmd::ItemData, 77));
    rig.pass(1);
    return RMS::loadInt8("itemVersion");
  };
  EXPECT_NE(push(), 77) << "a package that was not requested must not be saved";
  server.until(isAt<SelectCharScr>);
  EXPECT_EQ(push(), packages().item[0]);
}

struct Stored {
  const char* what;
  std::function<void()> change;
  int fetched;  // number of packages that are requested
};
class StoredData : public testing::TestWithParam<Stored> {};

TEST_P(StoredData, OnlyDamagedOrOutdatedPackagesAreRequested) {
  Rig rig;
  const auto& p = packages();
  for (auto& [name, package] : {std::pair{"data", p.data}, {"map", p.map}, {"skillnhanban", p.skill}, {"item", p.item}})
    RMS::saveRecord(name, bytes(package));
  for (auto& [name, package] : {std::pair{"data", p.data}, {"map", p.map}, {"skill", p.skill}, {"item", p.item}})
    RMS::saveInt8(text(name, "Version"), package[0]);
  GetParam().change();
  LoginServer server(rig, 2);  // accounts on the same server share the stored data
  server.until(isAt<SelectCharScr>);
  int fetched = 0;
  for (Cmd kind : packageKinds) fetched += server.requestCounts[kind];
  EXPECT_EQ(fetched, GetParam().fetched);
  EXPECT_EQ(GameScr::effectPaints.size(), int(content().effects.size()));
}

void cut(const char* record) {
  const auto whole = RMS::loadRecord(record);
  RMS::saveRecord(record, Bytes(whole.begin(), whole.begin() + whole.size() / 2));
}
INSTANTIATE_TEST_SUITE_P(GameData, StoredData,
                         testing::Values(Stored{"Whole", [] {}, 0}, Stored{"Cut", [] { cut("data"); }, 1},
                                         Stored{"Missing", [] { RMS::deleteRecord("item"); }, 1},
                                         Stored{"OfAnOlderVersion",
                                                [] { RMS::saveRecord("skillnhanban", bytes("\1old")); }, 1},
                                         Stored{"Cleared", RMS::clearDataCache, 4}),
                         [](auto& info) { return info.param.what; });

TEST(GameData, ADamagedPackageIsAskedForOnceMore) {
  Rig rig;
  LoginServer server(rig, 0);
  const auto cutPackage = LoginServer::reply(Cmd::SkillData, shortened(package(Cmd::SkillData), 40));
  server.answers[Cmd::SkillData] =
      LoginServer::replyOnceThen(cutPackage, LoginServer::reply(Cmd::SkillData, package(Cmd::SkillData)));
  server.until(isAt<SelectCharScr>);

  LoginServer worse(rig, 1);
  worse.answers[Cmd::Login] = LoginServer::reply(Cmd::Versions, versions({9, 9, 9, 9}));
  worse.answers[Cmd::SkillData] = cutPackage;
  worse.until(isNoticeShown);
  EXPECT_FALSE(worse.isConnected());
  rig.in(1, [] { EXPECT_TRUE(isAt<SelectServerScr>()); });
}
}  // namespace
