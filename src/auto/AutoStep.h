#pragma once
// The steps of automatic play. They run in each tick for each account that is in the game, background accounts
// included. While another screen covers the game, they only run if that screen's playsInBackground() is true. To add a
// step, write a row beside its code:
//   AutoStep::Result tick() { return isReturning() ? AutoStep::End : AutoStep::GoOn; }
//   const AutoStep row{AutoStep::CloneReturn, "clone return", tick};
// Steps run in the order of `Place`; those of the same place in any order. If a step throws, the others still run. Only
// if the step Gate throws, the later steps are skipped.
// While the character is dead or a map loads, only Recovery runs. Steps above Gate also run without a mode; a step that
// needs one checks for it. A step must not block.
class AutoStep {
 public:
  enum Place {
    Recovery,      // revives a dead character, frees a stuck one; ends the player's orders at a death
    Upkeep,        // potions, food, buffs, points, reviving others; also while the player is acting
    BossSearch,    // looks for a boss in all zones
    OrderedMove,   // the player has sent the character to another map
    Party,         // forms the party, and tells its members where to hunt
    PlayerActive,  // while the player is acting, most later steps are skipped
    LootWalk,      // walks to items on the ground
    RestAfterDeaths,
    Glory,            // tasks for fame
    UpgradeUnderWay,  // goes on with an upgrade of the equipment
    CloneReturn,      // summons the clone again
    Purchase,         // buys passes
    EntryItems,       // uses passes to enter an area
    RegionTravel,     // keeps other steps away during a journey that needs a pass
    Upgrade,          // begins to upgrade the equipment
    StoneRefine,      // refines stones at the smith's
    UpgradeHold,      // waits in the village for stones
    GoHome,           // brings a character back that attacks without a mode
    AreaMonsters,     // requests new monsters on maps where they don't come by themselves
    Inventory,        // sells, drops, picks up and refines items; chooses the next item to use
    ItemUse,
    PkTarget,    // chooses a player to attack
    LeaderBuff,  // buffs, and other skills that aren't attacks
    KeepAway,    // from dangerous monsters
    Gate,        // the steps below only run if the current mode is ready
    Mode         // the current mode: a hunt, a quest, …
  };
  // These steps need a free character: they are skipped after a step that has returned Hold.
  static constexpr Place needFreeCharacter[] = {LootWalk, Glory,        CloneReturn, EntryItems, Upgrade, StoneRefine,
                                                GoHome,   AreaMonsters, LeaderBuff,  KeepAway,   Gate,    Mode};
  static constexpr Place itemsAndBuffs[] = {Inventory, ItemUse, LeaderBuff};

  enum Result {
    GoOn,
    Hold,  // this step uses the character (GameScr::isAutoBusy): skip needFreeCharacter in this tick
    End,   // skip all later steps; the character counts as busy, unless the step is LeaderBuff or a later one
    Stay,  // skip all later steps in this tick, but the character doesn't count as busy
    Items  // like Stay, but itemsAndBuffs still run
  };
  using Run = Result (*)();
  AutoStep(Place place, const char* tag, Run run);
};
