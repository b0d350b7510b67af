// Lets six accounts play automatically for a night on an unkind server, where they also invite and challenge each
// other. Each account must
// - fight or make progress in its task every ten minutes, until its status says that there is nothing left to do,
// - gain at least half as much experience in the last hour as in the first, if it hunts for two hours or more,
// - end on the map where its player has put it, or on its leader's map; this isn't checked if its work can end or if it
//   may use a pass,
// - use only the passes that its player allows, and attack none of the others,
// - send fewer than 20 requests a second, not counting those for walking.
// PELQ_SOAK_MINUTES sets the length of a night. PELQ_SOAK_ANY sets the number of nights with random modes and settings,
// where only the first of these rules is checked.
#include <array>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <random>

#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/Buff.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/quests/AutoTask.h"
#include "auto/steps/AutoParty.h"
#include "game/fight/skill_slots.h"
#include "login/account.h"
#include "net/Session_ME.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Skill.h"
#include "world/Task.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
constexpr int hpPotion = 27, mpPotion = 30, potions = 30;
constexpr int oldValley = 134, ancientPass = 490, legendPass = 833;
constexpr int far = 8, onTheWay = 7, levelForFar = 15;  // two maps, and the level that is needed to reach the first
constexpr int maxIdleMs = 600000;
constexpr int sword = 1, staff = 3, fan = 6;  // classes

double numberFromEnvironment(const char* variable, double usual) {
  const char* wish = std::getenv(variable);
  return wish ? std::atof(wish) : usual;
}

struct Account {
  std::string what;
  int level, map;
  std::vector<std::pair<int, int>> goods;  // item template, how many
  std::function<void(Preferences&)> begin;
  std::string end = {};   // its status contains this text when it has finished; "|" separates several texts
  int pass = -1;          // item template of the pass that it may use: once, and again after each death; -1: none
  bool isHelper = false;  // heals or buffs instead of fighting
  int classId = 0;
  void (*everyFiveMinutes)() = nullptr;  // an action of its player, repeated every five minutes
};

void hunt() { Handle::StartTanSat(-1, -1); }

// Each row is a night, and each account in it plays in one tab. The accounts begin on their map, with potions in the
// bag.
const std::vector<std::vector<Account>> nights{
    {{"hunts", 12, 3, {}, [](Preferences&) { hunt(); }},
     {"hunts with all skills and pills",
      20,
      4,
      {{275, 5}},
      [](Preferences& p) {
        p.AutoFiveSkills = p.AutoUseDan = true;
        auto& bar = GameScr::getOnscreenSkills();
        const auto& skills = Char::ownChar()->skills;
        for (int i = 0; i < std::min(bar.size(), skills.size()); i++) bar[i] = skills.elementAt(i);
        hunt();
      }},
     {"daily tasks, passes on",
      20,
      1,
      {{ancientPass, 3}},
      [](Preferences& p) { p.AutoMuaCoLenh = p.AutoDungCoLenh = true, AutoNVHN::Begin(); },
      "Hoàn thành 20/20 NVHN"},
     {"beast hunt", 30, 1, {}, [](Preferences&) { AutoTaThu::Start(); }, "của ngày hôm nay đã hết"},
     {"fame", 30, 3, {}, [](Preferences& p) { p.AutoGloryEnabled = true, hunt(); }, "Không có quái nào vừa sức bạn"},
     {"first tasks", 1, 1, {}, [](Preferences&) { AutoTask::Start(AutoTask::FirstTasks, 0); }, "Xong nhiệm vụ 1-10!"}},

    {{"trains behind a pass that it buys",
      20,
      1,
      {},
      [](Preferences& p) {
        p.TrainMapEnabled = p.AutoMuaCoLenh = p.AutoDungCoLenh = true, p.TrainMapId = oldValley;
        hunt();
      },
      {},
      ancientPass},
     {"refines its stones, passes on",
      12,
      3,
      {{0, 17}, {legendPass, 9}},
      [](Preferences& p) { p.AutoLuyenDaCap = p.AutoDungTruyenThuyetLenh = true, hunt(); },
      {},
      legendPass},
     {"upgrades its sword",
      40,
      3,
      {{113, 1}, {1, 15}},
      [](Preferences& p) {
        p.AutoUpgradeEnabled = p.UpgradeUseXu = true, p.UpgradeTarget = 3;
        p.UpgradeBagIds.addElement(113);
        hunt();
      }},
     {"hunts with its clone", 40, 3, {}, [](Preferences& p) { p.AutoCloneFarm = true, hunt(); }},
     {"fixed zone, avoids elites",
      12,
      4,
      {},
      [](Preferences& p) {
        p.AvoidEliteBoss = true, p.TanSatMapTrong = false, p.TrainZoneId = 7;
        hunt();
      }},
     {"school tasks", 10, 1, {}, [](Preferences&) { AutoTask::Start(AutoTask::SchoolTasks, 0); }, "Hãy vào lớp!"}},

    // In this night the leader sometimes loses its connection or dies, and the doors between its map and the smith's
    // are sometimes shut.
    {{"leads a group hunt with its clone, fights everybody",
      40,
      far,
      {},
      [](Preferences& p) {
        p.AutoCloneFarm = p.AutoPkDanhSach = p.PkRulesConfigured = true, p.PkTargetMode = 2, p.PkPeopleRule = 2;
        Handle::HandleChatCommand("tsn");
      }},
     {"follows the leader", 30, far, {}, [](Preferences&) {}},
     {.what = "follows the leader, and is sent on tasks",
      .level = 30,
      .map = far,
      .begin = [](Preferences& p) { p.AutoMuaCoLenh = true; },
      .everyFiveMinutes =
          [] {
            if (!AutoNVHN::IsRunning()) AutoNVHN::Begin();
          }},
     {.what = "follows the leader, and renews its buffs",
      .level = 30,
      .map = far,
      .begin = [](Preferences&) { Buff::ToggleLeaderAuto(); },
      .isHelper = true,
      .classId = fan},
     {"is too weak to follow the leader", 6, 3, {}, [](Preferences&) {}},
     {.what = "hunts beside the group, and looks for a boss",
      .level = 30,
      .map = far,
      .begin = [](Preferences& p) { p.TanSatMapTrong = false, p.TrainZoneId = 0, hunt(); },
      .everyFiveMinutes =
          [] {
            if (!AutoTimBoss::IsSearching()) AutoTimBoss::Start();
          }}},

    {{.what = "is healed, and dies now and then",
      .level = 15,
      .map = 3,
      .begin = [](Preferences& p) { p.HoiSinhLuong = true, p.TanSatMapTrong = false, p.TrainZoneId = 0, hunt(); },
      .classId = sword,
      .everyFiveMinutes = [] { Service::GetCurrent()->chat("/die"); }},
     {.what = "buffs its leader",
      .level = 15,
      .map = 3,
      .begin = [](Preferences&) { Handle::StartRemoteBuff(false); },
      .isHelper = true,
      .classId = fan},
     {.what = "fights the boss",
      .level = 30,
      .map = 4,
      .begin = [](Preferences&) { hunt(); },
      .classId = sword,
      .everyFiveMinutes =
          [] {
            if (!AutoTimBoss::IsSearching()) AutoTimBoss::Start();
          }},
     {.what = "feeds a gem",
      .level = 12,
      .map = 2,
      .goods = {{652, 21}},
      .begin = [](Preferences& p) { p.AutoGemRefine = true, p.GemRefineLevel = 2, hunt(); }},
     {.what = "flips cards",
      .level = 12,
      .map = 1,
      .goods = {{340, 60}},
      .begin = [](Preferences&) { AutoLatHinh::Start(60); },
      .end = "Đã lật xong"},
     {.what = "tasks of the healers' school",
      .level = 10,
      .map = 1,
      .begin = [](Preferences&) { AutoTask::Start(AutoTask::SchoolTasks, fan); },
      .end = "Xong!!"}}};

// ---- Random settings
struct Switch {
  const char* name;
  bool Preferences::*field;
};
// clang-format off
#define SWITCH(field) Switch{#field, &Preferences::field}
const std::vector<Switch> switches{
  SWITCH(AutoFiveSkills), SWITCH(AutoUseDan), SWITCH(AvoidEliteBoss), SWITCH(HoiSinhLuong), SWITCH(isABuff),
  SWITCH(isAResuscitate), SWITCH(isAutoPotential), SWITCH(isAutoSkill), SWITCH(isAutoManaShield), SWITCH(isAutoClone),
  SWITCH(isAutoSellItem), SWITCH(isAutoDropItem), SWITCH(autoTTT), SWITCH(ReMap), SWITCH(TanSatMapTrong),
  SWITCH(ChuyenMapHetBoss), SWITCH(IsDieMP), SWITCH(PriorityBoss), SWITCH(PriorityPlayer), SWITCH(AutoLuyenDaCap),
  SWITCH(AutoPkDanhSach), SWITCH(isAutoBurnAndHide), SWITCH(AutoMuaTruyenThuyetLenh), SWITCH(AutoMuaCoLenh),
  SWITCH(AutoDungCoLenh), SWITCH(AutoHlct), SWITCH(AutoDungTruyenThuyetLenh), SWITCH(PkSummonClone), SWITCH(PkUseDan),
  SWITCH(AutoCloneFarm), SWITCH(AutoGloryEnabled), SWITCH(AutoGemRefine), SWITCH(AutoMuaCamDiaKhu),
  SWITCH(TrainMapEnabled), SWITCH(AutoDungCamDiaKhu), SWITCH(AutoUpgradeEnabled), SWITCH(TuKhoaNhom)};
// clang-format on

struct Mode {
  const char* name;
  void (*begin)();
  const char* end;
};
const std::vector<Mode> modes{{"hunts", hunt, ""},
                              {"daily tasks", AutoNVHN::Begin, "Hoàn thành 20/20 NVHN"},
                              {"beast hunt", AutoTaThu::Start, "của ngày hôm nay đã hết"},
                              {"first tasks", [] { AutoTask::Start(AutoTask::FirstTasks); }, "Xong nhiệm vụ 1-10!"},
                              {"looks for a boss", [] { hunt(), AutoTimBoss::Start(); }, ""}};

std::vector<Account> randomAccounts(int seed) {
  std::mt19937 random{unsigned(seed)};
  const auto upTo = [&](std::size_t count) { return std::size_t(random()) % count; };
  std::vector<Account> all;
  while (all.size() < ClientManager::tabCount) {
    const int maps[] = {3, 4, 5, 8, 9, 20, 21, 134, 162}, trainingMaps[] = {3, 4, 5, 20, oldValley};
    const auto& mode = modes[upTo(2) ? 0 : upTo(modes.size())];
    Account a{.what = mode.name, .level = 5 + int(upTo(36)), .map = maps[upTo(std::size(maps))], .end = mode.end};
    std::vector<Switch> flipped(7);
    for (auto& one : flipped) one = switches[upTo(switches.size())], a.what += text(" ", one.name);
    if (a.level >= 10) a.classId = std::array{0, sword, staff, fan}[upTo(4)];
    a.what += text(" from map ", a.map, " at level ", a.level, " in class ", a.classId);
    for (int kind : {0, 1, 113, 275, ancientPass, legendPass})
      if (upTo(3) == 0) a.goods.emplace_back(kind, 1 + int(upTo(9)));
    if (a.map == 8 || a.map == 9) a.level = std::max(a.level, 15);  // lower levels can't reach these maps
    if (a.map >= oldValley) a.end += "|chưa có đường về map";       // the status of an account without a pass
    const int trainingMap = trainingMaps[upTo(std::size(trainingMaps))];
    a.begin = [=, &mode](Preferences& p) {
      for (auto& one : flipped) p.*one.field = !(p.*one.field);
      p.TrainMapId = trainingMap;
      mode.begin();
    };
    all.push_back(a);
  }
  return all;
}

struct AccountStats {
  std::map<int, int> bag, used;  // by item template
  std::int64_t experience = 0, progressAt = 0;
  std::int64_t longestIdle = 0;  // the longest time without progress
  std::vector<int> task;
  std::string longestIdleStatus, status;
  int blows = 0, tasks = 0;
  std::int64_t lastSkillUse = 0;
  int attacksOnPlayers = 0;
  std::vector<int> requests;           // in each minute
  std::vector<std::int64_t> progress;  // experience at the beginning of each minute

  double requestsASecond() const { return requests.empty() ? 0 : std::ranges::max(requests) / 60.0; }
  std::int64_t firstHour() const { return progress.at(hour()) - progress.front(); }
  std::int64_t lastHour() const { return progress.back() - progress.at(progress.size() - 1 - hour()); }

 private:
  std::size_t hour() const { return std::min<std::size_t>(60, progress.size() / 2); }
};

// True if this request attacks another player. That must never happen here, because all players are accounts of one
// window.
bool isAttackOnPlayer(int command, std::string_view body) {
  constexpr int atPeople = firstByte(Cmd::AttackPlayers),
                mixed[] = {firstByte(Cmd::AttackBoth), firstByte(Cmd::AttackBothAtPlayer)};
  const bool isMixed = std::ranges::count(mixed, command) > 0 && !body.empty();
  return command == atPeople || (isMixed && body.size() > 1 + std::size_t(std::uint8_t(body[0])));
}

std::array<int, ClientManager::tabCount> deaths{};  // of each account, counted when it is revived
const At revived(Moment::Revived, "count deaths", [] { deaths.at(std::size_t(ClientManager::getCurrentTab()))++; });

void logToast(const std::string& words, bool) {
  const int tab = ClientManager::getCurrentTab();
  log(text("[SOAK] ", steadyMs() / 1000, " s, TAB ", tab + 1, " @", TileMap::getMapId(), ": ", words));
}

struct Soak : Practice {
  std::vector<AccountStats> accountStats;
  int night = 0;
  int groupSize = 0;  // the first accounts form a party of this size

  static std::vector<int> currentTask() {
    const auto own = Char::ownChar();
    std::vector<int> all{own->taskId, own->task ? own->task->stepIndex : -1, own->task ? own->task->count : -1};
    for (auto& order : own->taskOrders) all.insert(all.end(), {order->mapId, order->mobTemplateId, order->count});
    return all;
  }
  static std::map<int, int> bagContents() {
    std::map<int, int> all;
    for (auto& item : Char::ownChar()->bag)
      if (item && item->template_) all[item->template_->templateId] += item->quantity;
    return all;
  }
  void updateStats(AccountStats& stats, const Account& a) {
    const auto own = Char::ownChar();
    const auto now = steadyMs();
    bool hasHelped = false;
    for (auto& skill : own->skills)
      if (skill && skill->lastTimeUse > stats.lastSkillUse)
        stats.lastSkillUse = skill->lastTimeUse, stats.blows++, hasHelped = a.isHelper;
    auto task = currentTask();
    const bool isNewTask = task != stats.task, hasFought = own->totalExp != stats.experience;
    if (isNewTask) stats.tasks++;
    stats.status = Handle::GetStatus();
    const bool isDone = std::ranges::any_of(
        split(a.end, "|"), [&](auto& end) { return !end.empty() && stats.status.find(end) != std::string::npos; });
    if (isNewTask || hasFought || hasHelped || isDone || AutoTimBoss::IsSearching()) stats.progressAt = now;
    stats.task = std::move(task);
    stats.experience = own->totalExp;
    if (now - stats.progressAt > stats.longestIdle) {
      stats.longestIdle = now - stats.progressAt;
      stats.longestIdleStatus = text(stats.status, " @", TileMap::getMapId(), ".", TileMap::getZoneId());
    }
    auto bag = bagContents();
    if (!bag.empty())
      for (auto& [kind, count] : stats.bag)
        if (const int left = bag.contains(kind) ? bag[kind] : 0; left < count) stats.used[kind] += count - left;
    if (!bag.empty()) stats.bag = std::move(bag);
  }
  std::string nameOf(int tab) const { return text("Ninja", night, tab + 1); }
  // Sets the party lists, so that the party forms by itself, also after a lost connection.
  void fillPartyLists(Preferences& p, int tab) const {
    p.PartyPanelRole = tab == 0 ? AutoParty::Leader : AutoParty::Member;
    p.PartyLeaderName = nameOf(0);
    p.PartyRequestEnabled = true;
    for (int other = 1; other < groupSize; other++)
      p.PartyInviteNames[other - 1] = nameOf(other), p.PartyInviteEnabled[other - 1] = true;
  }
  void prepare(int tab, const Account& a) {
    const auto name = nameOf(tab);
    rig.show(tab);
    enter(name);
    ::Account::keep({"player of " + name});
    say(tab, text("/level ", a.level));
    if (a.classId > 0) say(tab, text("/class ", a.classId));
    untilIn(tab, "the level", [&] { return Char::ownChar()->level >= a.level; });
    auto goods = a.goods;
    goods.insert(goods.end(), {{hpPotion, potions}, {mpPotion, potions}});
    for (auto& [kind, count] : goods)
      for (int i = 0; i < count; i++) say(tab, text("/item ", kind));
  }
  void sendInvitations(int by, int other) {
    const auto [id, name] = rig.in(other, [] { return std::pair(Char::ownChar()->charId, Char::ownChar()->name); });
    rig.in(by, [&] {
      const auto service = Service::GetCurrent();
      // An invitation by an account without a party creates a new party. The account would stay there and not return to
      // the group.
      const bool isOnWayToGroup = by < groupSize && GameScr::getPartyMembers().isEmpty();
      if (!isOnWayToGroup) service->inviteToParty(name);
      service->requestTrade(id), service->requestFight(id);
    });
  }
  // Called every ten minutes: an account loses its connection or dies. If there is a party, this is always its leader.
  void interruptAccount(int time) {
    const int tab = groupSize > 0 ? 0 : time / 2 % ClientManager::tabCount;
    if (rig.in(tab, [] { return Session_ME::isCurrentConnected() && !GameCanvas::isLoading(); }))
      say(tab, time % 2 == 0 ? "/bye" : "/die");
  }
  void noteRequest(const std::string& name, int command, std::string_view body) {
    auto& stats = accountStats.at(std::size_t(name.back() - '1'));
    constexpr int step = firstByte(Cmd::Step);  // isn't counted, because a walk takes many of them
    if (!stats.requests.empty() && command != step) stats.requests.back()++;
    stats.attacksOnPlayers += isAttackOnPlayer(command, body);
  }
  void playNight(const std::vector<Account>& accounts, double minutes) {
    accountStats.assign(accounts.size(), {});
    server.setListener([this](auto& name, int command, std::string_view body) { noteRequest(name, command, body); });
    InfoMe::listeners.push_back(logToast);
    for (int tab = 0; tab < int(accounts.size()); tab++) prepare(tab, accounts[std::size_t(tab)]);
    for (int tab = 0; tab < groupSize; tab++)
      rig.in(tab, [&] { fillPartyLists(ClientSettings::getPreferences(), tab); });
    for (int tab = 0; tab < groupSize; tab++)
      untilIn(tab, "the party", [&] { return GameScr::getPartyMembers().size() == groupSize; });
    for (int tab = 0; tab < int(accounts.size()); tab++) {
      const int map = accounts[std::size_t(tab)].map;
      if (map != village) say(tab, text("/map ", map));
      untilIn(tab, "the map of the account", [=] { return isIn(map); });
    }
    for (int tab = 0; tab < int(accounts.size()); tab++)
      rig.in(tab, [&] {
        auto& p = ClientSettings::getPreferences();
        p.autoReconnect = p.isAHP = p.isAMP = p.isAFood = true;
        p.aHpValue = p.aMpValue = 40, p.aFoodValue = 1;
        accounts[std::size_t(tab)].begin(p);
        accountStats[std::size_t(tab)].bag = bagContents();
        accountStats[std::size_t(tab)].progressAt = steadyMs();
        accountStats[std::size_t(tab)].experience = Char::ownChar()->totalExp;
      });
    say(0, "/unkind");
    const int ticks = int(minutes * 60 * 30);
    for (int i = 0; i < ticks; i++) {
      if (i % 1800 == 0)
        for (auto& stats : accountStats) stats.requests.push_back(0), stats.progress.push_back(stats.experience);
      tick();
      if (i % 10 != 0) continue;
      for (int tab = 0; tab < int(accounts.size()); tab++)
        rig.in(tab, [&] { updateStats(accountStats[std::size_t(tab)], accounts[std::size_t(tab)]); });
      for (int tab = 0; i % 9000 == 2700 && tab < int(accounts.size()); tab++)
        if (const auto act = accounts[std::size_t(tab)].everyFiveMinutes) rig.in(tab, act);
      if (i % 18000 == 2400) interruptAccount(i / 18000);
      if (groupSize > 0 && (i % 18000 == 9000 || i % 18000 == 16200)) say(1, text("/shut ", onTheWay));
      if (i % 2700 == 0)
        sendInvitations(i / 2700 % int(accounts.size()), (i / 2700 + 1 + i / 16200) % int(accounts.size()));
    }
  }
  // Waits until the accounts are on their maps, because some may still be on the way or at the smith. Accounts with an
  // `end` or a `pass` may be anywhere.
  void awaitAllOnTheirMaps(const std::vector<Account>& accounts) {
    say(1, "/unkind");
    for (int tab = 0; tab < int(accounts.size()); tab++) {
      const auto& a = accounts[std::size_t(tab)];
      const bool follows = tab < groupSize && rig.in(tab, [] { return Char::ownChar()->level >= levelForFar; });
      const int home = follows ? accounts[0].map : a.map;
      if (!a.end.empty() || a.pass >= 0) continue;
      untilIn(
          tab, text("the home map of the account that ", a.what).c_str(), [=] { return isIn(home); }, maxIdleMs / 1000);
    }
  }
  void report(const std::vector<Account>& accounts) {
    for (std::size_t i = 0; i < accounts.size(); i++) {
      const auto& stats = accountStats[i];
      std::string used;
      for (auto& [kind, count] : stats.used) used += text(used.empty() ? "" : ", ", count, " x ", kind);
      std::printf(
          "%-34s %6d blows %4d steps of tasks %3d deaths, stood still %3lld s (%s), used %s; %lld experience in "
          "the first hour, %lld in the last, up to %.1f requests a second, %d blows at people; at the end: %s\n",
          accounts[i].what.c_str(), stats.blows, stats.tasks, deaths[i],
          static_cast<long long>(stats.longestIdle / 1000), stats.longestIdleStatus.c_str(), used.c_str(),
          static_cast<long long>(stats.firstHour()), static_cast<long long>(stats.lastHour()), stats.requestsASecond(),
          stats.attacksOnPlayers, stats.status.c_str());
    }
  }
};

// The longest time that an account may take without progress. In a short night it only has to do something at all.
double allowedMs(double minutes) { return std::min(double(maxIdleMs), minutes * 60000 - 2000); }

constexpr double longNight = 120, mostRequestsASecond = 20;

struct Nights : Soak, testing::WithParamInterface<int> {};
TEST_P(Nights, AllAccountsKeepPlaying) {
  const double minutes = numberFromEnvironment("PELQ_SOAK_MINUTES", 3);
  night = GetParam();
  groupSize = night == 2 ? 5 : night == 3 ? 2 : 0;
  const auto& accounts = nights.at(std::size_t(night));
  playNight(accounts, minutes);
  report(accounts);
  for (int tab = 0; tab < groupSize; tab++)
    EXPECT_EQ(rig.in(tab, [] { return GameScr::getPartyMembers().size(); }), groupSize)
        << accounts[std::size_t(tab)].what;
  for (std::size_t i = 0; i < accounts.size(); i++) {
    auto& stats = accountStats[i];
    EXPECT_LT(stats.longestIdle, allowedMs(minutes)) << accounts[i].what << ": " << stats.longestIdleStatus;
    for (int pass : {ancientPass, legendPass})
      EXPECT_LE(stats.used[pass], accounts[i].pass == pass ? 1 + deaths[i] : 0) << accounts[i].what;
    EXPECT_EQ(stats.attacksOnPlayers, 0) << accounts[i].what;
    EXPECT_LT(stats.requestsASecond(), mostRequestsASecond) << accounts[i].what;
    const bool huntsAllNight = minutes >= longNight && accounts[i].end.empty() && !accounts[i].isHelper;
    EXPECT_GE(huntsAllNight ? 2 * stats.lastHour() : stats.firstHour(), stats.firstHour()) << accounts[i].what;
  }
  awaitAllOnTheirMaps(accounts);
}
INSTANTIATE_TEST_SUITE_P(Soak, Nights, testing::Range(0, int(nights.size())));

struct AnyNight : Soak, testing::WithParamInterface<int> {};
TEST_P(AnyNight, RandomSettingsDoNotStopAutomaticPlay) {
  const double minutes = numberFromEnvironment("PELQ_SOAK_MINUTES", 3);
  night = 10 + GetParam();
  const auto accounts = randomAccounts(GetParam());
  playNight(accounts, minutes);
  report(accounts);
  for (std::size_t i = 0; i < accounts.size(); i++)
    EXPECT_LT(accountStats[i].longestIdle, allowedMs(minutes))
        << accounts[i].what << ": " << accountStats[i].longestIdleStatus;
}
INSTANTIATE_TEST_SUITE_P(Soak, AnyNight, testing::Range(0, int(numberFromEnvironment("PELQ_SOAK_ANY", 2))));
}  // namespace
