#pragma once
// What the automatic play does in a tick of a TAB that is in the game, on screen or not; also under a screen of
// settings that says playsInBackground. A step adds its row beside its code:
//   AutoStep::Result tick() { return isReturning() ? AutoStep::End : AutoStep::GoOn; }
//   const AutoStep row{AutoStep::CloneReturn, "clone return", tick};
// Steps run in the order of their places, rows of one place in any order, each under a guard of its own. All but
// Recovery rest while the character is dead or a map loads. Nothing here may block.
class AutoStep {
 public:
  enum Place {
    Recovery,
    FoundBoss,
    OrderedMove,  // by the player, to another map
    PartyPanel,
    PlayerAtIt,  // whose hands go before all that follows
    LootWalk,    // free
    FirstTasks,
    Glory,  // free
    UpgradeUnderWay,
    CloneReturn,  // free
    Purchase,
    EntryItems,  // free
    RegionTravel,
    Upgrade,       // free
    StoneRefine,   // free
    UpgradeHold,   // stays in the village for it
    GoHome,        // free
    AreaMonsters,  // free
    Inventory,
    ItemUse,
    PkTarget,
    LeaderBuff,  // free
    Gate,        // free; from here on only when the current mode may act
    KeepAway,
    Mode
  };
  enum Result {
    GoOn,
    Hold,  // it has the character in hand (GameScr::isAutoBusy): places marked free are left out, this tick
    End,   // the same, and that was all for this tick
    Stay,  // that was all, and it may stand where it is for long: nobody frees it
    Items  // as Stay, but the bag and the skills of the bar are looked after as ever
  };
  using Run = Result (*)();
  AutoStep(Place place, const char* tag, Run run);
};
