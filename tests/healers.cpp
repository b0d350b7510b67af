// A healer that plays by itself on the practice server, beside somebody who plays by hand.
#include "game/people/social_state.h"
#include "practice.h"

namespace {
struct Healers : Practice {};

TEST_F(Healers, ALeaderWhoFallsIsWokenWhereItLies) {
  rig.show(1);
  enter("Tsunade");
  rig.show(0);
  enter("Hattori");
  for (int tab : {0, 1}) {
    say(tab, "/level 15");
    if (tab == 1) say(tab, "/class 6");
    say(tab, text("/map ", field));
    untilIn(tab, "the field", [] { return isIn(field); });
  }
  say(0, "/party");
  untilIn(1, "the party", [] { return GameScr::getPartyMembers().size() == 2; });
  rig.in(1, [] { Handle::StartRemoteBuff(true, true); });
  say(0, "/die");
  until("its death", [] { return Char::ownChar()->hp <= 0; });
  until("its revival", [] { return Char::ownChar()->hp > 0; });
  EXPECT_TRUE(isIn(field));
}
}  // namespace
