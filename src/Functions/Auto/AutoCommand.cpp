/*
 * Builds three short menus from the mobs, the loot option and the NPCs around, and carries out
 * what is picked. Each Open method fills an Entries and shows it; a picked command comes back to
 * Choice::perform with its action number and parameter.
 */
#include "Functions/Auto/AutoCommand.h"

#include <cstdlib>

#include "Functions/Auto/AutoLoot.h"
#include "Functions/Auto/Handle.h"
#include "app/GameCanvas.h"
#include "game/GameScr.h"
#include "game/auto_rules.h"
#include "net/Service.h"
#include "ui/Menu.h"
#include "world/Mob.h"
#include "world/MobTemplate.h"
#include "world/Npc.h"

namespace {
constexpr int reach = 22;
enum Action { SlaughterAll = 2, Slaughter, Talk = 6, ToggleNear = 51 };

void talkTo(const Ref<Npc>& npc) {
  const auto own = Char::ownChar();
  // Only the horizontal distance counts here; an NPC at most 22 away is talked to without a step.
  if (std::abs(npc->x - own->x) > reach) Char::stepTo(npc->x, npc->y);
  own->npcFocus = npc;  // its answer is for whoever is talked to
  Service::GetCurrent()->requestNpcMenu(npc->template_->npcTemplateId);
}

struct Choice : IActionListener {
  void perform(int action, const Value& param) override {
    switch (action) {
      case SlaughterAll: return Handle::StartTanSat(-1, -1);
      // A missing parameter becomes -1, which is the same call as for all mobs.
      case Slaughter: return Handle::StartTanSat(param.get<int>(-1), -1);
      case Talk: return talkTo(param.object<Npc>());
      case ToggleNear:
        AutoLoot::ToggleOption(AutoLoot::Near);
        return Handle::Notify(AutoLoot::IsOn(AutoLoot::Near) ? "Bật hút VP" : "Bật nhặt xa");
      default: return;
    }
  }
};

struct Entries {
  MyVector<Command> commands;
  void add(const std::string& caption, int action, const Value& param = {}) {
    // Static because the commands keep a pointer to it and are still used after Entries is gone.
    static Choice choice;
    for (auto& one : commands)
      if (one->caption == caption) return;
    // Ten mobs of one name make one entry, with the parameter of the first.
    commands.addElement(make<Command>(caption, &choice, action, param));
  }
  void open() const { GameCanvas::getMenu()->startAt(commands); }
};

// The initializer hooks the NPC menu into GameScr at program start; the value itself has no use.
const bool isOffered = [] {
  GameScr::autoSwitches.openNpcMenu = AutoCommand::OpenNpcMenu;
  return true;
}();
}  // namespace

void AutoCommand::OpenSlaughterMenu() {
  Entries entries;
  entries.add("Tàn sát all", SlaughterAll);
  for (auto& mob : GameScr::getMobs())
    if (mob && !mob->isBoss && mob->getTemplate()) entries.add(mob->getTemplate()->name, Slaughter, mob->templateId);
  entries.open();
}

void AutoCommand::OpenLootModeMenu() {
  Entries entries;
  entries.add(AutoLoot::IsOn(AutoLoot::Near) ? "Hút VP" : "Nhặt Xa", ToggleNear);
  entries.open();
}

void AutoCommand::OpenNpcMenu() {
  Entries entries;
  for (auto& npc : GameScr::getNpcs())
    if (npc && npc->template_) entries.add(npc->template_->name, Talk, npc);
  entries.open();
}
