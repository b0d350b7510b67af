// Healers in automatic play: how they heal, buff and revive the leader of their party.
#include "auto/Auto.h"
#include "auto/modes/Buff.h"
#include "hunter.h"
#include "login/account.h"
#include "practice.h"
#include "world/NClass.h"
#include "world/Party.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// Tests the healer's automatic mode in two settings. With Healers, accounts enter a practice game
// and are steered by chat lines, and each step waits until the game has reached the expected
// state. With HealersAlone, a single character, its skills and its leader are put together by
// hand; time moves on with pass(), and the client's requests show what the healer has tried to do.
struct Healers : Practice {};
struct HealersAlone : Hunter {};

TEST_F(Healers, HealerRevivesItsLeader) {
  rig.show(1);
  enter("Tsunade");
  rig.show(0);
  enter("Hattori");
  // Tab 0 becomes the leader and tab 1 the healer, which is why only tab 1 changes its class.
  for (int tab : {0, 1}) {
    say(tab, "/level 15");
    if (tab == 1) say(tab, "/class 6");
    say(tab, text("/map ", field));
    untilIn(tab, "the field", [] { return isIn(field); });
  }
  say(0, "/party");
  untilIn(1, "the party", [] { return GameScr::getPartyMembers().size() == 2; });
  // The mode starts only after the healer's own party list holds both members, so it knows its
  // leader from the beginning.
  rig.in(1, [] { Handle::StartRemoteBuff(true); });
  say(0, "/die");
  // The death has to be awaited first. Right after "/die" the hit points may still be above 0, and
  // the next wait would then end without a revival.
  until("the leader's death", [] { return Char::ownChar()->hp <= 0; });
  until("the leader's revival", [] { return Char::ownChar()->hp > 0; });
  // Still being in the field shows that the leader was revived there and not brought to another
  // map.
  EXPECT_TRUE(isIn(field));
}

TEST_F(Healers, LeaderBuffStaysSwitchedOnAfterAReconnect) {
  enter("Tsunade");
  Account::keep({"player of Tsunade"});
  // No later line enters the game again, so the client has to do it by itself. The account and
  // this setting must therefore be in place before "/bye".
  ClientSettings::getPreferences().autoReconnect = true;
  say(0, "/class 6");
  until("the class", [] { return Char::ownChar()->getClassId() == ClassId::healer; });
  say(0, "buff");
  EXPECT_TRUE(Buff::IsLeaderAuto());
  say(0, "/bye");
  // Without this wait, isLoggedIn could still be true from the old connection and the reconnect
  // would seem to be done at once.
  until("the lost connection", [] { return !Session_ME::isCurrentConnected(); });
  until(
      "the reconnect", [] { return ClientManager::currentContext().isLoggedIn; }, 120);
  EXPECT_TRUE(Buff::IsLeaderAuto());
}

TEST_F(HealersAlone, AHealerLeapsToItsLeaderAndBack) {
  own->nClass = make<NClass>();
  own->nClass->classId = 6;
  // The buff starts as a copy of the attack skill but gets its own template, so that setting the
  // id and type below leaves the attack skill as it is.
  auto buff = make<Skill>(*own->selectedSkill);
  buff->template_ = make<SkillTemplate>();
  buff->template_->id = 51, buff->template_->type = SkillTemplate::ON_ONESELF;
  buff->coolDown = 60000;
  own->skills.addElement(buff);
  auto leader = make<Char>();
  leader->charId = 77, leader->x = 700, leader->y = 360, leader->hp = leader->maxHp = 100;
  GameScr::getCharsInMap().addElement(leader);
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Leader", false));
  Party::link(leader);
  const int x = own->x;
  Handle::StartRemoteBuff(false);
  // Time moves in steps of 0.03 seconds, 0.9 at most, and stops at the first move. One long step
  // could miss the leap, because the healer is back at its old place soon afterwards.
  for (int i = 0; i < 30 && own->x == x; i++) pass(0.03);
  EXPECT_EQ(own->x, 700);
  EXPECT_NE(askedFor(link).find("SelectSkill:03 SkillOnSelf:1 SelectSkill:0:0"), std::string::npos)
      << "after the buff the attack skill must be selected again";
  pass(1.2);
  EXPECT_EQ(own->x, x);
}

TEST_F(HealersAlone, HealerReportsThatItCantGoBack) {
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Leader", false));
  Handle::StartRemoteBuff(true);
  Handle::GetCurrentAuto()->mapId = 162;  // can only be reached with a pass, which the character doesn't have
  pass(1);
  // The expected words say that there is no way to map 162 yet. Only the end is compared, so the
  // text before it is free to change.
  EXPECT_TRUE(Handle::GetStatus().ends_with("chưa có đường về map 162"));
}

TEST_F(HealersAlone, HealerUsesManaPotionsBeforeItTriesToDie) {
  own->nClass = make<NClass>();
  own->nClass->classId = 6;
  auto buff = make<Skill>(*own->selectedSkill);
  buff->template_ = make<SkillTemplate>();
  buff->template_->id = 51, buff->template_->type = SkillTemplate::ON_ONESELF;
  buff->manaUse = 50;
  own->skills.addElement(buff);
  own->level = 20;
  own->mp = 45, own->maxMp = 100;  // above aMpValue, but too little for the buff
  auto leader = make<Char>();
  leader->charId = 77, leader->x = 700, leader->y = 360, leader->hp = leader->maxHp = 100;
  GameScr::getCharsInMap().addElement(leader);
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Leader", false));
  Party::link(leader);
  auto& settings = ClientSettings::getPreferences();
  settings.isAMP = settings.IsDieMP = true;
  // The healer's 45 points are above this limit, so the limit alone gives no reason to drink. The
  // reason has to be the buff's cost of 50.
  settings.aMpValue = 40;
  const auto potion = item(30, 17, 3);
  Handle::StartRemoteBuff(false);
  const auto hasAskedFor = [&](int command) { return !asked(command).empty(); };
  pass(2);
  EXPECT_TRUE(hasAskedFor(useItem));
  pass(2);
  EXPECT_FALSE(hasAskedFor(zoneList)) << "while there are potions, the healer must not try to die for new mana";
  // Empties the whole slot. The last check relies on the mana still being too low for the buff, or
  // the healer would have no reason to die.
  own->bag[potion->index] = nullptr;
  pass(2);
  EXPECT_TRUE(hasAskedFor(zoneList)) << "without potions the healer must try to die, which restores its mana";
}

TEST_F(HealersAlone, HealerDoesNotTryToDieInAVillage) {
  enter({.id = 22}, link);
  ClientSettings::getPreferences().IsDieMP = true;
  own->selectedSkill->manaUse = 50;
  own->mp = 0;
  // RestoreMana() is called directly, ten times at intervals of a second. asked() clears the
  // earlier requests, so each map is judged by its own: 22 is the village, 2 is a map where dying
  // is allowed.
  for (auto [map, dies] : {std::pair{22, false}, {2, true}}) {
    TileMap::setMapId(map);
    asked();
    for (int i = 0; i < 10; i++) Auto::RestoreMana(), pass(1);
    EXPECT_EQ(!asked(zoneList).empty(), dies) << map;
  }
}
}  // namespace
