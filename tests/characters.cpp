// Characters: how they walk, fight, ride and look, and what the client sends to the server about its own character.
#include <gtest/gtest.h>

#include "game/fight/own_attack.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "stage.h"
#include "world/Effect.h"
#include "world/Party.h"
#include "world/characters/CharPartInfo.h"
#include "world/characters/MovePoint.h"
#include "world/characters/char_look.h"
#include "world/characters/pending_damage.h"
#include "world/effects/Arrow.h"
#include "world/effects/Domsang.h"
#include "world/effects/hit_effects.h"
#include "world/people.h"

namespace {
// Puts one own character on a simulated stage and checks what comes out: its place, state, frame,
// focus and looks, and the requests it causes. The tests write the character's fields directly,
// let time go by with stage.tick() or stage.pass(), and then read the fields again or take the
// recorded requests. Taking the requests empties the record, so a bare call of stage.requests()
// drops what came before the step under test. Where a failure in painting or updating would be
// caught and logged, the tests count log lines instead. Tables such as the effect templates are
// static, so a test fills them before it uses them.
class Characters : public testing::Test {
 protected:
  Stage stage;
  const Ref<Char> me = stage.own();

  // The speed gets the sign of the direction: run(-1, 4) gives vx = -4. The tick may change state
  // and speed again, so a test that wants to keep up the pressure calls this before each tick.
  void run(int dir, int speed) {
    me->state = Char::STATE_RUN;
    me->dir = dir;
    me->vx = speed * dir;
  }
  // Replaces the whole table of templates by a single entry, because the effect below refers to
  // template 0. The start time is counted in seconds, hence the division of the clock's
  // milliseconds by 1000.
  static Ref<Effect> effect(int type, int param) {
    Effect::templates = Array<Ref<EffectTemplate>>(1, make<EffectTemplate>());
    Effect::templates[0]->type = type;
    return make<Effect>(0, int(mSystem::currentTimeMillis() / 1000), 60000, param);
  }
};

// ---- Reports to the server

TEST_F(Characters, PositionIsSentAfterSomeTimeOrDistance) {
  stage.connect();
  stage.tick();
  EXPECT_EQ(stage.requestNames(), "Step ") << "the first position must be sent at once";
  me->x += 40;
  stage.tick();
  EXPECT_EQ(stage.requestNames(), "") << "a step of 40 pixels must wait until some time has passed";
  stage.pass(250);
  stage.tick();
  EXPECT_EQ(stage.requestNames(), "Step ");
  // The distance counts from the position that was sent last. 40 pixels stayed below the limit and
  // had to wait for the time; 50 reach it without any waiting.
  me->x += 50;
  stage.tick();
  const auto sent = stage.requests();
  ASSERT_EQ(sent.size(), 1u) << "a step of 50 pixels must be sent at once";
  EXPECT_EQ(sent[0].reader().readShort(), me->x);
}

TEST_F(Characters, ExitRequestsTheNextMapOnceAndThePositionIsSentAgainThere) {
  stage.connect();
  // The exit reaches from x 300 to x 340, so the character is inside it at 310.
  TileMap::getWaypoints().addElement(make<Waypoint>(300, 0, 340, 200));
  stage.tick();
  // Drops the first position, so that the list below holds only what the exit causes.
  stage.requests();
  me->x = 310;
  // The character stands in the exit during all twenty ticks, yet one ChangeMap may be sent,
  // because the first one marks the map as loading.
  stage.tick(20);
  EXPECT_EQ(stage.requestNames(), "Step ChangeMap ");
  EXPECT_TRUE(Char::isMapLoading());

  // From here the test does by hand what the arrival on a new map does. The character stays at x
  // 310, so the Step expected below can't come from a movement; it comes from forgetting the last
  // position and marking a new one as pending.
  TileMap::getWaypoints().removeAllElements();  // the next map has no exits
  Char::setMapChangeRequested(false);
  Char::setMapLoading(false);
  Service::GetCurrent()->forgetLastMove();
  me->moveSendPending = true;
  stage.tick();
  EXPECT_EQ(stage.requestNames(), "Step ");
}

TEST_F(Characters, LongStepIsSentAsSeveralPositions) {
  stage.connect();
  stage.tick();
  stage.requests();
  EXPECT_TRUE(Char::stepTo(260, -1));
  std::string places;
  for (auto& r : stage.requests()) places += text(r.reader().readShort(), " ");
  // The start is at x 100, so the way of 160 pixels gives three full steps of 50 and a rest of 10,
  // which ends exactly on the target.
  EXPECT_EQ(places, "150 200 250 260 ")
      << "the server must get one position for every 50 pixels, but not the first, which it knows";
  EXPECT_EQ(me->x, 260);
  // The character is already there, so a second step to the same place reports that nothing was
  // done.
  EXPECT_FALSE(Char::stepTo(260, -1));
}

// ---- Moving

TEST_F(Characters, AJumpTurnsOverAndLandsOnItsGround) {
  me->state = Char::STATE_JUMP;
  // y grows downwards, so a negative vy goes up.
  me->vy = -10;
  me->vx = 3;
  std::string frames;
  // The limit of 40 ticks ends the loop even if the character stays in the air; the checks below
  // then fail instead of the test hanging.
  for (int i = 0; i < 40 && me->state != Char::STATE_STAND; i++) {
    stage.tick();
    frames += text(me->frame, " ");
  }
  // One frame is noted per tick, so this also demands that the four frames of the turn follow each
  // other without a gap or a repetition.
  EXPECT_NE(frames.find("8 9 10 11"), frames.npos) << frames;
  EXPECT_EQ(me->y, Stage::ground);
  EXPECT_GT(me->x, 130);
}

TEST_F(Characters, CharacterMovedDuringAJumpLandsAtItsNewPlace) {
  // The ledge is 120 pixels above the ground, because smaller values of y are higher.
  const int ledge = Stage::ground - 120;
  TileMap::setTileBitsAt(me->x, ledge, TileMap::TILE_GROUND);
  me->state = Char::STATE_JUMP;
  me->vy = -10;
  for (int i = 0; i < 40 && me->state != Char::STATE_FALL; i++) stage.tick();
  // The jump must not have reached the ledge by itself, or the landing below would prove nothing
  // about the move.
  ASSERT_GT(me->y, ledge);
  Char::stepTo(me->x, ledge - 30);  // to a place in the air above the ledge
  stage.tick(40);
  // Landing here shows that the fall looks for ground below the new place, and doesn't keep the
  // ground that it had found below the old one.
  EXPECT_EQ(me->y, ledge);
}

TEST_F(Characters, AWallStopsARunAndAnEdgeEndsInAFall) {
  TileMap::setTileBitsAt(144, Stage::ground - 24, TileMap::TILE_WALL_LEFT);
  const int start = me->x;
  // At speed 100 a single step from x 100 would end at 200, far behind the wall at 144. The wall
  // must therefore be found on the way, not just at the end of the step.
  for (int speed : {8, 100}) {  // 100 can be set by a chat command
    me->x = start;
    for (int i = 0; i < 20; i++) {
      run(1, speed);
      stage.tick();
    }
    // x is the middle of the character, so it stops when its side touches the wall, at half its
    // width before 144.
    EXPECT_EQ(me->x, 144 - me->sideExtent) << speed;
  }
  // Takes the ground away to the left. The character stands just before x 144, and 20 ticks at 4
  // pixels cover 80, which is enough to get over the gap at 72.
  TileMap::clearTileBitsAt(72, Stage::ground, TileMap::TILE_GROUND);
  for (int i = 0; i < 20 && me->state != Char::STATE_FALL; i++) {
    run(-1, 4);
    stage.tick();
  }
  EXPECT_EQ(me->state, Char::STATE_FALL);
}

TEST_F(Characters, WalkEndsAtItsTargetAtAnySpeed) {
  for (int speed : {8, 40}) {
    me->x = 130;
    me->speed = speed;
    me->currentMove = make<MovePoint>(400, Stage::ground);
    stage.tick(120);
    // Accepts 380 to 460. The target is 400, but at speed 40 a step may carry the character past
    // it; what must not happen is that it walks on.
    EXPECT_NEAR(me->x, 420, 40) << speed;
  }
}

TEST_F(Characters, WalkJumpsOntoAStepAndStopsAtAWall) {
  // The upper floor begins at x 240 and lies one tile above the ground. The wall at its edge keeps
  // the character from walking into it, so a jump is the way up.
  constexpr int edge = 240, top = Stage::ground - TileMap::tileSize;
  for (int x = edge; x < 600; x += TileMap::tileSize) TileMap::setTileBitsAt(x, top, TileMap::TILE_GROUND);
  TileMap::setTileBitsAt(edge, top, TileMap::TILE_WALL_LEFT);
  // Both walks begin at the same place on the ground, so they differ only in the height of the
  // wall.
  const auto walk = [&] {
    me->x = 130;
    me->y = Stage::ground;
    me->currentMove = make<MovePoint>(400, Stage::ground);
    stage.tick(150);
  };
  walk();
  EXPECT_NEAR(me->x, 400, 20);
  EXPECT_EQ(me->y, top);
  // The wall is now two tiles high, which ends the walk instead of causing a jump.
  TileMap::setTileBitsAt(edge, top - TileMap::tileSize, TileMap::TILE_WALL_LEFT);
  walk();
  EXPECT_EQ(me->x, edge - me->sideExtent);
  // The move must be given up as well, or the character would go on pressing against the wall.
  EXPECT_FALSE(me->currentMove);
}

TEST_F(Characters, OthersWalkFromPointToPointAndCatchUpWhenTheyAreLate) {
  auto other = stage.addChar(100);
  for (int i = 1; i <= 5; i++) other->queueMoveTo(100 + 10 * i, Stage::ground);
  stage.tick();
  // A few waiting points are walked, not skipped: after one tick the character may not be near the
  // end at 150.
  EXPECT_LT(other->x, 130);
  stage.tick(60);
  EXPECT_NEAR(other->x, 150, 3);
  // Six points at once mean that the character is late. Then it must be at the last one, 260,
  // within two ticks.
  for (int i = 1; i <= 6; i++) other->queueMoveTo(200 + 10 * i, Stage::ground);
  stage.tick(2);
  EXPECT_EQ(other->x, 260);
  EXPECT_TRUE(other->moveQueue.isEmpty());
  for (int i = 1; i <= 7; i++) {
    other->queueMoveTo(260 + 10 * i, Stage::ground);
    // The character is already on its way to the first point when the other six arrive, so the
    // queue grows during a walk. The end is 260 + 7 * 10 = 330.
    if (i == 1) stage.tick(2);
  }
  stage.tick(20);
  EXPECT_EQ(other->x, 330);
  EXPECT_LT(other->frame, 2) << "a character that has arrived must stand, not run on the spot";
}

TEST_F(Characters, OnlyTheServerDecidesAboutADeath) {
  // The damage equals all that could be expected to kill, once as announced and once as applied,
  // and still one hit point must remain.
  addPendingDamage(500);
  me->applyDamage(500, 0, false, 0);
  EXPECT_EQ(me->hp, 1);
  me->hp = 2;
  me->maxHp = 1000;
  me->effects.addElement(effect(13, 0));
  GameCanvas::blinkShort = true;
  stage.tick();
  EXPECT_EQ(me->hp, 1) << "poison must leave one hit point, because only the server decides about a death";
  me->effects.removeAllElements();
  // This call brings the death, and at the given place: x becomes 140 wherever the character stood
  // before.
  me->startDying(140, Stage::ground);
  stage.tick(60);
  EXPECT_EQ(me->state, Char::STATE_DEAD);
  EXPECT_EQ(me->x, 140);
  me->revive();
  // Reviving fills the hit points up to maxHp, which was set to 1000 above.
  EXPECT_EQ(me->hp, 1000);
  EXPECT_EQ(me->state, Char::STATE_STAND);
}

TEST_F(Characters, DeathEndsTheAttackThatIsUnderWay) {
  stage.learn(9);
  GameScr::castSelectedSkill(false);
  // Two ticks into an animation of nine steps, so the attack is still running when the death
  // comes.
  stage.tick(2);
  me->startDying(140, Stage::ground);
  stage.tick(3);
  EXPECT_EQ(me->frame, 21) << "a dead character must lie on the ground";
  me->revive();
  // If the animation were kept, the revived character would go on with the old attack.
  EXPECT_FALSE(me->skillPaint);
}

// ---- Fighting

TEST_F(Characters, PkModesAndPartyDecideWhoCanBeAttacked) {
  // The values are map ids, which are passed to TileMap::setMapId().
  enum Place { Field = 2, Village = 1 };
  struct Case {
    int mine, theirs;
    bool isDuel, isHunted;
    int map;
    bool isAllowed;
    bool isInParty = false;
  };
  // The columns are both modes, duel, hunt, map, result and party. Modes 0 and 3 may fight in the
  // field, but neither in the village nor as members of one party. A duel overrides both limits,
  // as its cases with Village and with a party show; a hunt does not count in the village.
  const Case cases[] = {{0, 0, false, false, Field, false},       {0, 3, false, false, Field, true},
                        {0, 3, false, false, Village, false},     {1, 1, false, false, Field, true},
                        {1, 0, false, false, Field, false},       {2, 2, false, false, Field, true},
                        {2, 2, false, false, Village, false},     {2, 3, false, false, Field, false},
                        {4, 6, false, false, Field, true},        {4, 4, false, false, Field, false},
                        {0, 0, true, false, Village, true},       {0, 0, false, true, Field, true},
                        {0, 0, false, true, Village, false},      {4, 6, false, false, Village, false},
                        {4, 6, false, false, Field, false, true}, {0, 3, false, false, Field, false, true},
                        {2, 2, false, false, Field, false, true}, {0, 0, true, false, Field, true, true}};
  auto skill = stage.learn(9);
  // The 5 is the id of the other character. The duel, the hunt and the party entry below refer to
  // it.
  auto other = stage.addChar(120, 5);
  for (auto& c : cases) {
    me->pkType = c.mine;
    other->pkType = c.theirs;
    // Duel, hunt and party are set anew for each case, so that nothing is left over from the one
    // before.
    me->duelCharId = c.isDuel ? 5 : Char::nobody;
    me->huntCharId = c.isHunted ? 5 : Char::nobody;
    TileMap::setMapId(c.map);
    GameScr::getPartyMembers().removeAllElements();
    if (c.isInParty) GameScr::getPartyMembers().addElement(make<Party>(5, 0, "", false));
    EXPECT_EQ(Char::isTargetable(other), c.isAllowed) << c.mine << " " << c.theirs << " map " << c.map;
  }
  me->duelCharId = 5;
  // The kind of skill counts more than the duel, which alone would allow the attack.
  skill->template_->type = SkillTemplate::REVIVE;
  EXPECT_FALSE(Char::isTargetable(other));
}

// A cast strikes once, whatever the number of steps in its animation. In the list, -9 means nine steps and an arrow.
TEST_F(Characters, ACastStrikesOnce) {
  stage.connect();
  GameScr::arrowPaints = {make<Arrowpaint>()};
  auto mob = stage.addMob(me->x + 40, {.templateId = 1});
  for (const int steps : {1, 2, 3, 9, 10, -9}) {
    auto skill = stage.learn(std::abs(steps));
    if (steps < 0) GameScr::skillPaints[0]->groundSteps[2].arrowId = 1;
    me->mobFocus = mob;
    // Empties the record, so that the count starts at zero for each number of steps.
    stage.requests();
    GameScr::castSelectedSkill(false);
    // 40 ticks are far more than the longest animation here needs, so a second strike at its end
    // would be counted too.
    stage.tick(40);
    int strikes = 0;
    for (auto& r : stage.requests()) strikes += r.is(Cmd::AttackMobs);
    EXPECT_EQ(strikes, 1) << steps << " steps";
    EXPECT_FALSE(me->skillPaint);
  }
}

TEST_F(Characters, AttackHitsTheNearestMonstersUpToItsLimit) {
  stage.connect();
  stage.learn(9, 3);
  for (const int x : {130, 150, 170, 190, 400}) stage.addMob(x, {.templateId = 0});
  me->mobFocus = GameScr::getMobs().elementAt(1);
  GameScr::castSelectedSkill(false);
  stage.tick(7);
  Bytes hit;
  for (auto& r : stage.requests())
    if (r.is(Cmd::AttackMobs)) hit = r.body;
  // The bytes are the indexes of the monsters. The one in focus, 1 at x 150, comes first; 0 at 130
  // and 2 at 170 fill the limit of three, and 3 at 190 is left out although it is near.
  EXPECT_EQ(hit, (Bytes{1, 0, 2}));
  // The client shows the hit at once; no answer from a server has come in this test.
  EXPECT_EQ(GameScr::getMobs().elementAt(2)->status, Mob::HURT);
}

TEST_F(Characters, SkillOnCooldownUsesNoMana) {
  auto skill = stage.learn(9);
  skill->coolDown = 500;
  skill->manaUse = 10;
  me->mp = me->maxMp = 50;
  GameScr::castSelectedSkill(false);
  // 100 of the 500 have passed, so the second cast is refused before it is paid for: 50 - 10 = 40,
  // not 30.
  stage.pass(100);
  GameScr::castSelectedSkill(false);
  EXPECT_EQ(me->mp, 40);
}

TEST_F(Characters, FocusKeyGoesRoundAndAutomaticFocusTakesTheNearest) {
  stage.learn(9);
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  auto item = make<ItemMap>(1, 7, 150, Stage::ground);
  GameScr::getItemMaps().addElement(item);
  auto far = stage.addMob(160, {.templateId = 0}), near = stage.addMob(130, {.templateId = 0});
  stage.tick(2);
  // The item at 150 and the monster at 160 are farther away than this one at 130.
  EXPECT_EQ(me->mobFocus.get(), near);
  std::string order;
  for (int i = 0; i < 4; i++) {
    GameScr::nextFocus();
    order += me->itemFocus ? "item " : me->mobFocus.get() == far ? "far " : "near ";
  }
  // The round starts from the near monster, passes the item and the far one, and begins again
  // after three presses.
  EXPECT_EQ(order, "item far near item ");
  GameScr::getItemMaps().removeAllElements();
  GameScr::getMobs().removeAllElements();
  // Gives up the test's own reference too, so that it doesn't keep the item alive after the lists
  // were emptied.
  item = nullptr;
  GameScr::nextFocus();
  EXPECT_FALSE(GameScr::isFocusLocked());
}

// ---- Looks

TEST_F(Characters, UnknownPartsDoNotStopThePainting) {
  for (const int id : {-1, 3, 5000, 32767}) {
    me->headPart = me->bodyPart = me->legPart = me->weaponPart = id;
    // The character's own field is the loop counter, so each of the frames 0 to 29 is painted with
    // the unknown parts.
    for (me->frame = 0; me->frame < 30; me->frame++) stage.paint();
    me->frame = 0;
  }
  me->frame = 99;  // this frame doesn't exist, but the server may name it in a skill
  stage.paint();
  EXPECT_EQ(stage.machine.host.logged("own character"), 0)
      << "unknown parts must not stop the painting of the name and the bars";
}

TEST_F(Characters, NamesOfNeighboursStandAboveEachOther) {
  const auto neighbour = stage.addChar(me->x + 5);
  me->name = "Naruto", neighbour->name = "Sakura";
  neighbour->alwaysShowName = true;
  // A dead character is tested too, since its name may stand at another height than that of a
  // standing one.
  for (const int state : {Char::STATE_STAND, Char::STATE_DEAD}) {
    neighbour->state = state;
    stage.paint();
    EXPECT_GE(std::abs(me->nameBlockTop - neighbour->nameBlockTop), 9)
        << "the names must not overlap, in state " << state;
  }
}

TEST_F(Characters, PkIconDoesNotCoverNames) {
  constexpr int skull = 1121;
  const auto neighbour = stage.addChar(me->x);
  me->name = "Naruto", neighbour->name = "Sakura";
  neighbour->alwaysShowName = true;
  me->pkType = neighbour->pkType = Char::PK_TYPE_3;
  // Painting asks for the image and the ticks let it arrive, so both must alternate until it is
  // ready. The paint after the loop then works with the known height of the icon.
  for (stage.paint(); !SmallImage::isReady(skull); stage.paint()) stage.tick();
  stage.paint();
  constexpr int margins = 4;  // transparent margins of the name and the icon
  const int highest = std::min(me->nameBlockTop, neighbour->nameBlockTop);
  // The left side is the lower edge of the icon, which starts at the top of the name block. As y
  // grows downwards, it may reach at most 4 pixels into the highest of the names.
  for (auto& c : {me, neighbour})
    EXPECT_LE(c->getY() - c->nameBlockHeight + SmallImage::getHeightOf(skull), highest + margins) << c->name;
}

TEST_F(Characters, HealthBarDoesNotCoverNames) {
  constexpr int riderExtraHeight = 15, letters = 8;
  const auto neighbour = stage.addChar(me->x);
  me->name = "Naruto";
  // The different height moves the neighbour's bar away from its usual place, towards the name of
  // the own character.
  neighbour->height = me->height + riderExtraHeight;
  stage.paint();
  // hpBarY is a place on the screen and nameBlockTop one on the map, so the camera's position is
  // added before they are compared.
  const int bar = neighbour->hpBarY + GameScr::getCameraY();
  EXPECT_TRUE(me->nameBlockTop + letters <= bar || me->nameBlockTop >= bar)
      << "name " << me->nameBlockTop << ", bar " << bar;
}

TEST_F(Characters, RiderKeepsItsMask) {
  constexpr int foxMask = 29, horse = 485;
  auto mount = make<Item>();
  mount->template_ = make<ItemTemplate>(horse, 33, 2, "Ngựa", "", 1, 1, -1, false);
  me->mountSlots[4] = mount;
  me->headPart = foxMask;
  for (int state : {Char::STATE_RUN, Char::STATE_JUMP}) {
    me->state = state;
    // The third image of the mask must be used as the rider's head, while running as well as in a
    // jump.
    EXPECT_EQ(riderHead(*me).icon, Part::find(foxMask)->images[2].iconId);
  }
}

// The server describes costumes and mounts. Lists in a description may be empty, and frames may be missing.
TEST_F(Characters, MountWithEmptyListsIsPainted) {
  // Writes the description in the order in which setData() reads it. The length of the sequence is
  // one byte, but its entries are shorts, so -1 can be among them.
  const auto mountDescription = [](const std::vector<int>& sequence) {
    myWriter w;
    for (const int byte : {1, 0, 0, 0, 8, 8}) w.writeByte(byte);  // one rectangle
    w.writeShort(1);                                              // one frame without parts
    w.writeByte(0);
    w.writeByte(std::int64_t(sequence.size()));
    for (const int entry : sequence) w.writeShort(entry);
    return w.toByteArray();
  };
  // The lengths are 0, 1, 4, 12 and 16, so code that counts on fixed places in the list meets its
  // end at different points.
  const std::vector<int> sequences[] = {{},
                                        {1},
                                        {1, 0, 0, 0},
                                        {1, 0, 0, 0, -1, -1, -1, -1, -1, -1, -1, -1},
                                        {0, 0, 3, 4, -1, 5, -1, 9, -1, 0, -1, 0, -1, 0, -1, 0}};
  int id = 700;
  for (auto& sequence : sequences) {
    auto data = make<EffectData>();
    data->setData(mountDescription(sequence));
    GameData::effectData.putValue(text(id), data);
    // A new id for each list makes sure that the data of the list before is not used again.
    me->costumes[Char::COSTUME_MOUNT].id = me->costumes[Char::COSTUME_HEAD].id = id++;
    for (const int state : {1, 2, 3, 4, 10}) {
      me->state = state;
      me->y = Stage::ground;
      stage.tick(4);
      stage.paint();
    }
  }
  // Ends the first kind of mount. The second half tests one whose frames come from
  // mountFrameTable: no lists at all, then six and two empty ones.
  me->costumes[Char::COSTUME_MOUNT].id = -1;
  auto horse = make<Item>();
  horse->template_ = make<ItemTemplate>(900, 33, 2, "Ngựa", "", 1, 1, -1, false);
  me->mountSlots[4] = horse;
  for (const Array<Array<int>>& frames : {Array<Array<int>>(), Array<Array<int>>(6), Array<Array<int>>(2)}) {
    CharPartInfo::mountFrameTable[900] = frames;
    me->loadMountFrames();
    run(1, 4);
    stage.tick(5);
    stage.paint();
    EXPECT_TRUE(me->isRidingFramed);
  }
  EXPECT_EQ(stage.machine.host.logged("own character") + stage.machine.host.logged("[body]"), 0);
}

TEST_F(Characters, CostumeOfAMountEndsWithTheMount) {
  auto mount = make<Item>();
  mount->template_ = make<ItemTemplate>(901, 33, 2, "Sói", "", 1, 1, 37, false);
  me->mountSlots[4] = mount;
  // The call does more than answer: it also puts the 37 of the item's template into the costume,
  // which the next line checks before any tick has run.
  EXPECT_FALSE(me->hasMountPartInfo());
  EXPECT_EQ(me->costumes[Char::COSTUME_MOUNT].id, 37);
  me->mountSlots[4] = nullptr;
  stage.tick();
  EXPECT_EQ(me->costumes[Char::COSTUME_MOUNT].id, -1);
  // Ten ids, all -1 except that of the mount, in the form in which the server sets costumes.
  Array<int> ids(10, -1);
  ids[Char::COSTUME_MOUNT] = 50;
  me->setEffectParts(ids);
  stage.tick();
  EXPECT_EQ(me->costumes[Char::COSTUME_MOUNT].id, 50)
      << "a costume that the server has set must stay when no mount is worn";
}

TEST_F(Characters, SparklesOfAMountDoNotPileUp) {
  auto mount = make<Item>();
  mount->template_ = make<ItemTemplate>(443, 33, 2, "Hỏa kỳ lân", "", 1, 1, -1, false);
  mount->tier = 3;
  me->mountSlots[4] = mount;
  me->isRidingA = true;
  me->mountSpeedOption = 500;
  stage.tick(200);
  // New sparkles must appear and old ones must go. After 200 ticks, fewer than 20 may be left.
  EXPECT_GT(me->sparkles.size(), 0);
  EXPECT_LT(me->sparkles.size(), 20);
}

TEST_F(Characters, CharacterWithBrokenDataDoesNotStopTheOthers) {
  // The broken character is added first, so an error that escaped from its update would also keep
  // the other one from moving.
  auto broken = stage.addChar(80, 5), other = stage.addChar(120, 6);
  broken->effects.addElement(effect(7, 0));
  // An effect without its template makes the update of this character fail in each tick.
  broken->effects.elementAt(0)->template_ = nullptr;
  other->queueMoveTo(200, Stage::ground);
  run(1, 4);
  stage.tick(40);
  EXPECT_GT(other->x, 180);
  EXPECT_GT(me->x, 100);
  EXPECT_EQ(stage.machine.host.logged("[character]"), 1) << "the failure must be logged once, not in every tick";
}

TEST_F(Characters, EachTabHasItsOwnCharacterAndCooldowns) {
  auto skill = make<Skill>();
  skill->skillId = 5;
  skill->coolDown = 1000;
  Skills::addSkill(skill);
  Skills::getSkill(5)->markUsed(0, false);
  EXPECT_TRUE(Skills::getSkill(5)->isCooldown());
  Char::setSeasonScore(1600);
  // Inside the call, the static functions work on the data of tab 3, which has its own character,
  // no running cooldown and no season score. Afterwards tab 0's data must be back unchanged.
  ClientManager::runInTab(3, [&] {
    EXPECT_NE(Char::ownChar(), me);
    EXPECT_FALSE(Skills::getSkill(5)->isCooldown());
    EXPECT_EQ(Char::seasonTier(), 0);
  });
  EXPECT_EQ(Char::ownCharOf(7), me);
  EXPECT_EQ(Char::seasonTier(), 3);
  // A new login in the same tab must start with a new character and without the cooldowns of the
  // old one.
  Char::resetForLogin();
  EXPECT_NE(Char::ownChar(), me);
  EXPECT_FALSE(Skills::getSkill(5)->isCooldown());
}
}  // namespace
