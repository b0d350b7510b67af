#pragma once
// For tests of automatic play: a character on a flat map with two doors. The test plays the server and moves the clock,
// usually with pass() or skip().
#include "auto/Handle.h"
#include "make_items.h"
#include "maps.h"
#include "requests/Service.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "world/characters/Npc.h"
#include "world/monsters/Mob.h"

inline ItemTemplate kind(int id, int type, int level = 1) { return {id, type, 2, "", "", level, 0, -1, true}; }

struct Hunter : Maps {
  static constexpr int attack = firstByte(Cmd::AttackMobs), zoneList = firstByte(Cmd::ZoneList),
                       changeZone = firstByte(Cmd::ChangeZone), useItem = firstByte(Cmd::UseItem), keeper = 13;
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  void SetUp() override {
    enter({.id = 2, .doors = {{0, 200, 30, 361}, {900, 200, 960, 361}}}, link);
    own->selectedSkill = attackSkill();
  }
  static Ref<Mob> addMob(int x, int y = 360) {
    const int id = GameScr::getMobs().size();
    auto mob = make<Mob>(MobStart{.mobId = id, .currentHp = 100, .maxHp = 100, .x = x, .y = y, .status = 2});
    GameScr::getMobs().addElement(mob);
    return mob;
  }
  static void addKeeper() {
    Npc::npcTemplates = Array<Ref<NpcTemplate>>(keeper + 1, make<NpcTemplate>());
    Npc::npcTemplates[keeper]->npcTemplateId = keeper;
    GameScr::getNpcs().addElement(make<Npc>(0, 1, 200, 360, keeper));
  }
  Ref<Item> item(int id, int type, int quantity) {
    if (own->bag.empty()) own->bag = Array<Ref<Item>>(10);
    const int slot = int(std::ranges::find(own->bag, nullptr) - own->bag.begin());
    return own->bag[slot] = makeItem(make<ItemTemplate>(kind(id, type)), slot, quantity);
  }
  // The requests since the last call: the command of each and the first byte of its body.
  std::vector<std::pair<int, int>> asked() {
    std::vector<std::pair<int, int>> all;
    for (auto& r : requestsOf(link)) all.emplace_back(r.command, r.reader().readByte());
    return all;
  }
  // The requests with this command since the last call: the first byte of each body. Drops all other requests.
  std::vector<int> asked(FirstByte command) {
    std::vector<int> all;
    for (auto& [one, first] : asked())
      if (one == command) all.push_back(first);
    return all;
  }
  void sendZones(std::initializer_list<int> players) {
    tell(link, zoneList, [&](myWriter& w) {
      w.writeByte(std::int64_t(players.size()));
      for (int count : players) w.writeByte(count), w.writeByte(0);
    });
    pass(0.6);
  }
};
