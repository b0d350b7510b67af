// Server messages that change the player's character, and the camera that follows it.
#include "game/character/experience.h"
#include "game/fight/skill_slots.h"
#include "game/goods/trade.h"
#include "panel/items/receive_notices.h"
#include "rig.h"
#include "server_role.h"
#include "tiles/TileMap.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/camera.h"
#include "world/game_tables.h"

namespace {
// Members are set up in the order of declaration: the rig first, then play() brings an account
// into the game and returns the server's end of its connection, and only then is the player's
// character looked up. The tests send through link and check own.
struct OwnValues : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  // The entry at a level's number is the experience needed to leave that level, so the levels 1 to
  // 3 take 100, 200 and 300 and the whole table adds up to 600.
  void SetUp() override { GameScr::levelExp = {0, 100, 200, 300}; }
  // The condition should still be false when the message is sent. If it held already, the
  // expectations after it could run before the client has handled the message.
  template <class F>
  void send(Cmd command, const Peer::WriteBody& body, F until) {
    link.send(command, body);
    rig.until(until);
  }
};

TEST_F(OwnValues, TheLevelFollowsFromTheWholeExperience) {
  const struct {
    std::int64_t total;
    int level;
    std::int64_t exp;
  } cases[] = {{0, 1, 0}, {99, 1, 99}, {100, 2, 0}, {650, 4, 50}};
  // 650 uses up the whole table of 600, which gives level 4 with 50 left over.
  for (auto& c : cases) {
    const auto p = GameScr::levelFromExp(c.total);
    EXPECT_EQ(p.level, c.level) << c.total;
    EXPECT_EQ(p.exp, c.exp) << c.total;
  }
  // Leaving level 2 takes 100 + 200. A level beyond the table, such as 99, gets the sum of all
  // entries.
  EXPECT_EQ(GameScr::totalExpToLevel(2), 300);
  EXPECT_EQ(GameScr::totalExpToLevel(99), 600);

  send(
      Cmd::LevelChange,
      [](myWriter& w) {
        // The experience of 120 makes level 2 with 20 left, since 100 are used up by level 1. The
        // wait below looks at the last number of the body, so the fields before it have been read
        // by then.
        w.writeByte(4), w.writeInt(300), w.writeInt(200), w.writeLong(120);
        for (int v : {1, 2, 3, 4}) w.writeShort(v);
        w.writeInt(5), w.writeInt(6);
      },
      [&] { return own->potentials[3] == 6; });
  EXPECT_EQ(own->level, 2);
  EXPECT_EQ(own->exp, 20);
  EXPECT_EQ(own->maxHp, 300);
}

TEST_F(OwnValues, NewPotentialsHealOnlyTheLiving) {
  const auto potentials = [](int points) {
    return [=](myWriter& w) {
      w.writeByte(4), w.writeInt(300), w.writeInt(200), w.writeShort(points);
      w.writeShort(1), w.writeShort(1), w.writeInt(1), w.writeInt(1);
    };
  };
  // The first message carries a maximum of 300 hit points but must leave a dead character at 0.
  // The point counts 7 and 8 differ so that each wait ends with its own message.
  own->state = Char::STATE_DEAD;
  own->hp = 0;
  send(Cmd::PotentialPoints, potentials(7), [&] { return own->potentialPoints == 7; });
  EXPECT_EQ(own->hp, 0);
  own->setStand();
  send(Cmd::PotentialPoints, potentials(8), [&] { return own->potentialPoints == 8; });
  EXPECT_EQ(own->hp, 300);
}

TEST_F(OwnValues, SkillListUpdatesLevelsEverywhereAndPlacesNewSkills) {
  const auto sword = make<SkillTemplate>(), shield = make<SkillTemplate>();
  sword->type = SkillTemplate::ATTACK;
  shield->id = 1, shield->type = SkillTemplate::ON_ONESELF;
  // Skills 1 and 2 are two levels of the sword, as they share its template. Skill 3 is the shield,
  // which the character doesn't have yet.
  for (int id : {1, 2, 3}) {
    auto skill = make<Skill>();
    skill->template_ = id == 3 ? shield : sword;
    skill->skillId = skill->point = id;
    Skills::addSkill(skill);
  }
  // Skill 1 is put in three places, and the new list must replace it by skill 2 in each of them.
  own->selectedSkill = own->lastSkill = GameScr::getOnscreenSkills()[0] = Skills::getSkill(1);
  send(
      Cmd::Skills,
      [](myWriter& w) {
        w.writeByte(4), w.writeInt(300), w.writeInt(200), w.writeShort(0);
        w.writeByte(2), w.writeShort(2), w.writeShort(3);
      },
      [&] { return own->selectedSkill->point == 2; });
  EXPECT_EQ(own->lastSkill->point, 2);
  const auto& buttons = GameScr::getOnscreenSkills();
  EXPECT_EQ(buttons[0]->point, 2);
  // The shield is new, so it takes the next free button, and the button after that stays empty.
  EXPECT_EQ(buttons[1], Skills::getSkill(3));
  EXPECT_FALSE(buttons[2]);
}

// The server attacks with the skill that it was told last, so the client must send the selected skill again after a new
// list of skills.
TEST_F(OwnValues, SelectedSkillIsSentAfterANewSkillList) {
  for (int id : {0, 4}) {
    const auto skill = make<Skill>();
    skill->template_ = make<SkillTemplate>();
    skill->template_->type = SkillTemplate::ATTACK;
    skill->template_->id = skill->skillId = id;
    Skills::addSkill(skill);
  }
  own->selectedSkill = Skills::getSkill(4);
  // Forgets the requests that were sent before the new list.
  requestsOf(link);
  tell(link, Cmd::Skills, [](myWriter& w) {
    w.writeByte(4), w.writeInt(300), w.writeInt(200), w.writeShort(0);
    w.writeByte(2), w.writeShort(0), w.writeShort(4);
  });
  const auto told = requestsOf(link, Cmd::SelectSkill);
  ASSERT_FALSE(told.empty());
  // The last request counts. Its body is the number 4 in two bytes, high byte first.
  EXPECT_EQ(told.back().body, (Bytes{0, 4}));
}

// The server's balance still includes the money that the player has offered in a trade.
TEST_F(OwnValues, BalanceDuringATradeExcludesTheOffer) {
  // Of the balance of 1000, 400 are on offer, so 600 must remain as coins.
  GameScr::setTradeMyXu(400);
  send(
      Cmd::ClanXu, [](myWriter& w) { w.writeInt(1000); }, [&] { return own->coins != 0; });
  EXPECT_EQ(own->coins + GameScr::getTradeMyXu(), 1000);
}

// Some servers give a character the largest number there is, so that it never dies. Regeneration must not overflow it.
TEST_F(OwnValues, RegenerationDoesNotOverflow) {
  own->hp = own->maxHp = own->mp = own->maxMp = INT32_MAX;
  own->hpRegen = own->mpRegen = 50;
  // A gain of 50 on top of INT32_MAX would overflow a signed number, so both values must stay
  // where they are.
  rig.run(10);
  EXPECT_EQ(own->hp, INT32_MAX);
  EXPECT_EQ(own->mp, INT32_MAX);
}

TEST_F(OwnValues, MoneyStopsAtItsLimit) {
  const auto say = [&](Cmd command, int amount) { tell(link, command, [=](myWriter& w) { w.writeInt(amount); }); };
  // Each purse has room for 5 more, so a gain of 90 must stop at the limit. Moving 90 coins to the
  // box then takes the full 90 from the purse, while the box stops at its own limit.
  own->yen = own->coins = own->goldBars = own->storedCoins = INT32_MAX - 5;
  say(Cmd::GainedYen, 90), say(Cmd::GainedXu, 90), say(Cmd::ReceivedLuong, 90);
  for (const int purse : {own->yen, own->coins, own->goldBars}) EXPECT_EQ(purse, INT32_MAX);
  say(Cmd::XuToBox, 90);
  EXPECT_EQ(own->coins, INT32_MAX - 90);
  EXPECT_EQ(own->storedCoins, INT32_MAX);
}

TEST_F(OwnValues, GainsAreReportedAtIntervalsUnlessTheAccountHidesThem) {
  EXPECT_TRUE(GameScr::allowGainNotice());
  // A notice that is allowed starts the wait for the next one, which ends between 1.4 and 1.6
  // seconds. The refused call at 1.4 seconds must not start the wait again.
  rig.run(1.4);
  EXPECT_FALSE(GameScr::allowGainNotice());
  rig.run(0.2);
  EXPECT_TRUE(GameScr::allowGainNotice());
  rig.run(2);
  GameScr::setHideReceiveNotice(true);
  EXPECT_FALSE(GameScr::allowGainNotice());
  // Account 2 hasn't hidden its notices, so the setting of the account in front must not affect
  // it.
  EXPECT_TRUE(rig.in(2, GameScr::allowGainNotice));
}

struct Camera : OwnValues {
  void placeCharacter(int columns, int x) {
    TileMap::setColumns(columns);
    TileMap::setRows(60);
    own->x = x;
    own->y = 700;
    GameScr::loadCamera();
  }
  int moved(int by) {  // how far the camera moves in one tick after the character has moved this far
    const int before = GameScr::getCameraX();
    own->x += by;
    GameScr::followCamera();
    return GameScr::getCameraX() - before;
  }
};

TEST_F(Camera, ClosesAQuarterOfTheGapAndJumpsOverALargeOne) {
  // A gap of 3 would give 0.75, which becomes a whole pixel, so that the camera doesn't stop short
  // of its goal. A gap of 900 is closed in one tick.
  const std::pair<int, int> steps[] = {{0, 0}, {3, 1}, {-3, -1}, {100, 25}, {-100, -25}, {900, 900}};
  for (auto& [by, expected] : steps) {
    // Puts the camera back on the character, so that the gap is exactly the distance of this step.
    placeCharacter(200, 2000);
    EXPECT_EQ(moved(by), expected) << by;
  }
}

TEST_F(Camera, StaysInsideTheMap) {
  placeCharacter(200, 10);
  // The outermost column at each side stays out of view: the view starts at 24 and ends at 199 *
  // 24 on a map of 200 columns.
  EXPECT_EQ(GameScr::getCameraX(), 24);
  placeCharacter(200, 4790);
  EXPECT_EQ(GameScr::getCameraX(), 199 * 24 - GameScr::viewWidth);
  placeCharacter(3, 40);
  moved(0);
  EXPECT_EQ(GameScr::getCameraX(), (3 * 24 - GameScr::viewWidth) / 2)
      << "a map that is narrower than the window must be in its middle";
  placeCharacter(0, 40);
  EXPECT_EQ(GameScr::getTileEndX(), 0);
}
}  // namespace
