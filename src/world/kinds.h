#pragma once
// Numbers that servers use for classes, items, NPCs, monsters, maps and so on, if the program treats them in a special
// way. `Rules` has limits of the game.
struct ClassId {
  enum : int { none = 0, healer = 6, unknown = 255 };
};

struct ItemType {
  enum : int {
    weapon = 1,  // types up to 15 are also indexes of Char::body
    shirt = 2,
    trousers = 6,
    lastWorn = 9,
    beast = 15,  // equipment of a beast; books have the same type
    book = 15,
    hpPotion = 16,
    mpPotion = 17,
    food = 18,
    yen = 19,
    announcesItself = 20,  // the server itself tells the player about such items
    opensPanel = 24,
    stone = 26,
    insurance = 28
  };
};

struct ItemId {
  enum : int {
    returnScroll = 35,  // for this scroll and returnCharm, the player chooses the destination
    returnCharm = 37,
    woodenSword = 194,
    transferCrystal = 454,
    firstGem = 652,
    lastGem = 655
  };
  static bool isGem(int id) { return id >= firstGem && id <= lastGem; }
};

struct OptionId {
  enum : int { enhancement = 85, gemPoints = 104 };
};

struct NpcId {
  enum : int {
    headmaster = 0,
    foodSeller = 4,
    areaGuide = 5,
    smith = 6,
    ferryman = 7,
    coachman = 8,
    cloneKeeper = 12,
    zoneKeeper = 13,
    questMaster = 25,
    marketKeeper = 28,
    lantern = 31
  };
};

struct ShopId {  // also panels that sell nothing
  enum : int {
    chest = 4,
    lockedFood = 9,  // sold for yen
    upgrade = 10,
    store = 14,
    carefulUpgrade = 31,
    market = 37,
    flipCards = 38,
    settings = 40
  };
};

struct MobId {
  enum : int {
    sinkingBoulder = 98,
    sinkingStump = 99,
    candyEater = 144,
    firstWithFrameTable = 168,  // from this template on, monsters/mob_frames.cpp has the frames
    lurker = 168,               // hidden until it has a target, like burrower and digger
    burrower = 175,             // not painted while hidden, like digger and egg
    hider = 176,
    prowler = 177,
    roller = 178,
    digger = 179,
    egg = 202
  };
  static bool sinks(int id) { return id == sinkingBoulder || id == sinkingStump; }
};

struct MobRank {
  enum : int { none, elite, chief, beast };
};

struct SkillId {
  enum : int { hide = 15 };
};

// Types of the buffs and debuffs of a character.
struct EffectType {
  enum : int { food = 0, asleep = 2, stunned = 3, dodge = 7, hidden = 11, trapped = 14, healing = 17, hpPotion = 21 };
};

struct AnimationId {
  enum : int {
    hit = 49,
    puff = 60,  // a character or monster appears or disappears
    awakening = 77
  };
};

struct MapId {
  enum : int { smithVillage = 22, stoneArea = 98, clanWar = 111, candy = 130 };
};

struct MapType {
  enum : int { achievement = 1, season = 2, faction = 3 };
};

struct ClanRole {
  enum : int { none = -1, member, elite, elder, deputy, leader };
  static bool isOfficer(int role) { return role >= elder && role <= leader; }
};

struct Rules {
  enum : int {
    highestLevel = 200,
    highestId = 32767,   // of item and monster templates
    zones = 30,          // in each map, numbered from 0
    upgradeStones = 18,  // the most in one upgrade, including the insurance
    transferFrom = 12,   // lowest upgrade of equipment that can be transferred
    transferCrystals = 20
  };
};
