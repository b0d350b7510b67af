#include "login/data_versions.h"

#include <array>

#include "base/base.h"
#include "login/game_packages.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "platform/server_tables.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "world/characters/Char.h"
#include "world/characters/CharPartInfo.h"
#include "world/game_tables.h"

namespace {
enum Kind { GameKind, MapKind, SkillKind, ItemKind, kindCount };
constexpr int noVersion = 1000;  // real versions are smaller

struct Source {
  const char* record;
  const char* versionRecord;
  int (*read)(myReader&);
  void (Service::*request)();
};
constexpr std::array<Source, kindCount> sources{{
    {"data", "dataVersion", readGameData, &Service::requestGameData},
    {"map", "mapVersion", readMapData, &Service::requestMapData},
    {"skill", "skillVersion", readSkillData, &Service::requestSkillData},
    {"item", "itemVersion", readItemData, &Service::requestItemData},
}};

// The version of one kind of game data that is loaded now. All accounts on the same server share the data.
struct Package {
  int version = noVersion;
  std::string record;  // name of the record in which this data is saved
};
std::array<Package, kindCount> packages;
bool areDrawingTablesLoaded = false;
const ServerTables shared{packages, areDrawingTablesLoaded};

// For each kind of data: the version that the server announced at the last login of the current account, and whether
// that version is loaded. Kept when the player chooses another character.
struct State {
  enum { outlivesLogin };
  std::array<int, kindCount> announced{noVersion, noVersion, noVersion, noVersion};
  std::array<bool, kindCount> isCurrent{};
  std::array<bool, kindCount> hasFailed{};
};

// The skills of the main body and those of a clone body are saved in two records. Until the server has sent the
// character, the record of the clone body is used.
std::string recordOf(Kind kind) {
  return kind == SkillKind && !Char::ownChar()->isMainBody ? "skillnhanban" : sources[kind].record;
}

void read(Kind kind, const Bytes& bytes) {
  myReader in(bytes);
  const int version = sources[kind].read(in);
  packages[kind] = {version, recordOf(kind)};
  if (kind == GameKind || kind == SkillKind) areDrawingTablesLoaded = false;
}

bool loadStored(Kind kind, int version) {
  const auto& loaded = packages[kind];
  if (loaded.version == version && loaded.record == recordOf(kind)) return true;
  if (RMS::loadInt8(sources[kind].versionRecord) != version) return false;
  const auto stored = RMS::loadRecord(recordOf(kind));
  return !stored.empty() && stored[0] == version && guard(sources[kind].record, [&] { read(kind, stored); });
}

void request(Kind kind) {
  (&*Service::GetCurrent()->*sources[kind].request)();
  startLoginTimeout(packageTimeoutMs);
}

void askForCharacters() {
  if (std::ranges::count(tab<State>().isCurrent, false) > 0) return;
  if (!std::exchange(areDrawingTablesLoaded, true)) {
    GameScr::loadEffects();
    GameScr::loadArrows();
    GameScr::loadSkillPaints();
  }
  Service::GetCurrent()->sendDataReady();
  startLoginTimeout(replyTimeoutMs);
}

void onVersions(Message& m) {
  ServerTables::open();
  auto& login = tab<State>() = {};
  for (int& version : login.announced) version = m.reader().readByte();
  for (Kind kind : {GameKind, MapKind, SkillKind, ItemKind}) {
    login.isCurrent[kind] = loadStored(kind, login.announced[kind]);
    if (!login.isCurrent[kind]) request(kind);
  }
  askForCharacters();
  CharPartInfo::loadPartOffsets(m);
}

// Requests a damaged package again. If that one is damaged, too, the login fails.
void onDamaged(Kind kind) {
  auto& login = tab<State>();
  if (login.isCurrent[kind]) return;
  if (std::exchange(login.hasFailed[kind], true)) return failLogin(mResources::serverBusy);
  request(kind);
}

template <Kind kind>
void onPackage(Message& m) {
  const auto& login = tab<State>();
  const bool isAwaited = login.announced[kind] != noVersion && !login.isCurrent[kind];
  if (!isAwaited) return;
  const auto bytes = m.reader().readBytes(m.reader().available());
  if (!guard(text("package ", sources[kind].record, ' '), [&] { read(kind, bytes); })) return onDamaged(kind);
  RMS::beginBatch();
  RMS::saveRecord(recordOf(kind), bytes);
  RMS::saveInt8(sources[kind].versionRecord, packages[kind].version);
  RMS::endBatch();
  tab<State>().isCurrent[kind] = true;
  askForCharacters();
}

void onClearCache(Message&) {
  RMS::clearDataCache();
  for (auto& package : packages) package.version = noVersion;
}

const Incoming rows({{Cmd::Versions, onVersions},
                     {Cmd::GameData, onPackage<GameKind>},
                     {Cmd::MapData, onPackage<MapKind>},
                     {Cmd::SkillData, onPackage<SkillKind>},
                     {Cmd::ItemData, onPackage<ItemKind>},
                     {Cmd::ClearCache, onClearCache}});
}  // namespace

bool loadOwnSkillData() {
  const int version = tab<State>().announced[SkillKind];
  const auto stored = RMS::loadRecord(recordOf(SkillKind));
  return !stored.empty() && stored[0] == version && loadStored(SkillKind, version);
}
