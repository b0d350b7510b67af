// Automatic fights with other players on the practice server: whom an account attacks, and in which PK mode.
#include "practice.h"
#include "settings/ClientSettings.h"
#include "world/characters/Char.h"

namespace {
struct PlayerFights : Practice {};

TEST_F(PlayerFights, HuntAttacksOnlyPlayersThatItsRuleAllows) {
  enter("Hattori");
  rig.show(1);
  enter("Momochi");
  rig.show(0);
  for (int tab : {0, 1}) say(tab, "/map 3");
  for (int tab : {0, 1}) untilIn(tab, "the field", [] { return isIn(field); });
  // Accounts of one window recognise each other by name and don't fight. So hide the name of this account.
  rig.in(1, [] { Char::ownChar()->name = ""; });
  auto& settings = ClientSettings::getPreferences();
  settings.PkRulesConfigured = settings.AutoPkDanhSach = true;
  settings.PkTargetMode = 1;
  say(0, "ts");

  enum Rule { Declared = 1, Anybody = 2, OnlyHostile = 3, Willing = 5 };
  struct Case {
    Rule rule;
    const char* other;  // chat command of the other player
    bool isFought;
  };
  for (const Case& c : {Case{OnlyHostile, "/pk 0", false},
                        {OnlyHostile, "/pk 3", true},
                        {Willing, "/pk 0", false},
                        {Willing, "/pk 1", true},
                        {Declared, "/pk 0", true},
                        {Anybody, "/pk 0", true}}) {
    SCOPED_TRACE(testing::Message() << "rule " << c.rule << ", the other " << c.other);
    settings.PkPeopleRule = c.rule;
    say(1, c.other);
    const auto isDead = [] { return Char::ownChar()->isDead(); };
    if (c.isFought) {
      untilIn(1, "the death of the other player", isDead);
      rig.in(1, [] { Service::GetCurrent()->reviveInPlace(); });
      untilIn(1, "the revival of the other player", [=] { return !isDead(); });
    } else {
      for (int i = 0; i < 10 * 30; i++) tick();
      EXPECT_FALSE(rig.in(1, isDead));
    }
  }
}
}  // namespace
