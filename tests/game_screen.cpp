// The game screen: which panels it closes, and what it updates by itself.
#include "game/character/char_panel.h"
#include "game/people/people_panels.h"
#include "game/people/zone_list.h"
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "maps.h"
#include "panel/Panel.h"
#include "requests/awaited.h"
#include "screen/returned_players.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/TinNhan.h"
#include "social/messages/open_messages.h"
#include "world/effects/Effect2.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// The player is logged in but in no map yet, so each test calls enter() first, with the map that
// it needs.
struct GameScreens : Maps {
  Peer::Link& link = rig.play();
  // Lets two ticks pass, so that the client can react, and then takes the requests. A second call
  // therefore counts only new ones.
  int countSent(FirstByte command) {
    rig.tick(2);
    return int(requestsOf(link, command).size());
  }
};

struct Working : Effect2 {
  int updates = 0, paints = 0;
  void update() override { updates++; }
  void paint(mGraphics&) override { paints++; }
};
// Fails in both update() and paint(), so the loop for each of them must catch the error by itself.
struct Broken : Effect2 {
  void update() override { throw OutOfRange(); }
  void paint(mGraphics&) override { throw OutOfRange(); }
};

TEST_F(GameScreens, BrokenEffectDoesNotStopTheOthers) {
  enter({}, link);
  auto after = make<Working>();
  for (auto* list : {&Effect2::getWorldEffects(), &Effect2::getHudEffects()}) list->addElement(make<Broken>());
  // The working effect is added behind the broken one. It is reached only if the loop goes on
  // after the error.
  Effect2::getWorldEffects().addElement(after);
  rig.run(0.2);
  EXPECT_GT(after->updates, 3);
  EXPECT_GT(after->paints, 3);
}

TEST_F(GameScreens, PanelsCloseAtTheNextLogin) {
  enter({}, link);
  rig.key(port::F1);
  ASSERT_TRUE(GameScr::isAnyPanelOpen());
  // Without a current instance the next call of instance() has to make a new screen, as at a
  // login.
  GameScr::setCurrentInstance(nullptr);
  GameScr::instance()->switchToMe();
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
}

TEST_F(GameScreens, MapChangeClosesOnlyPanelsOfThePlace) {
  enter({}, link);
  // Tells whether the open panel survives the message about a map change. The result is read
  // before everything is closed, and the closing gives the next panel a clean start.
  const auto staysOpen = [&] {
    EXPECT_TRUE(GameScr::isAnyPanelOpen());
    tell(link, Cmd::MapChange);
    const bool isOpen = GameScr::isAnyPanelOpen();
    TinNhan::Close();
    GameScr::closeAllPanels();
    return isOpen;
  };
  constexpr int medicine = 6, store = 14, upgrade = 10, market = 37, settings = 40;
  for (int type : {medicine, store, upgrade, market, settings}) {
    GameScr::openShop(type);
    EXPECT_FALSE(staysOpen()) << type;
  }
  for (auto open : {GameScr::openZonePanel, GameScr::openCharsInMapPanel, GameScr::openChallengePanel}) {
    open();
    EXPECT_FALSE(staysOpen());
  }
  for (auto open : {GameScr::openViewedCharPanel, GameScr::openFriendPanel, GameScr::openMessages}) {
    open();
    EXPECT_TRUE(staysOpen());
  }
  GameScr::openShop(medicine);
  enter({}, link);
  EXPECT_FALSE(GameScr::isAnyPanelOpen()) << "a shop must close on a new map, also if the server has not announced it";
  TinNhan::Open(TinNhan::PUBLIC);
  enter({}, link);
  EXPECT_TRUE(GameScr::getIsTinNhanPanel());
  Char::ownChar()->startDying(Char::ownChar()->x, Char::ownChar()->y);
  rig.until([] { return Char::ownChar()->state == Char::STATE_DEAD; });
  EXPECT_TRUE(GameScr::getIsTinNhanPanel());
}

TEST_F(GameScreens, PositionIsRequestedForAPlayerWhoWasOutOfViewForLong) {
  enter({.columns = 200}, link);
  auto other = make<Char>();
  other->charId = 7;
  GameScr::getCharsInMap().addElement(other);
  const auto goAwayFor = [&](int seconds) {
    // With 200 columns the map is wide enough for x = 4000 to be far out of view of the character.
    // Both the shown place and the one from the server are moved, so the player doesn't walk
    // there.
    other->x = 4000, other->y = other->serverY = 360, other->serverX = 4000;
    rig.tick(2);
    skip(seconds);
    other->x = other->serverX = 220;
    return countSent(Cmd::PlayerPlaces);
  };
  EXPECT_EQ(goAwayFor(5), 0);
  // The limit lies between 5 and 12 seconds. The next line checks that one return causes one
  // request, not one per tick.
  EXPECT_EQ(goAwayFor(12), 1);
  EXPECT_EQ(countSent(Cmd::PlayerPlaces), 0);
}

TEST_F(GameScreens, ViewedPlayerIsUpdatedOncePerTick) {
  enter({}, link);
  auto other = make<Char>();
  other->charId = 7;
  other->fightMark = 29;  // counts down every second tick
  GameScr::getCharsInMap().addElement(other);
  GameScr::setViewedChar(other);
  rig.tick(10);
  // Ten ticks take 5 from 29. If the player were updated twice per tick, as one in the map and as
  // the viewed one, 19 would be left.
  EXPECT_EQ(other->fightMark, 24);
}

TEST_F(GameScreens, HighStonesAreRefinedNineAtATimeIfThereIsRoom) {
  enter({}, link);
  // Nine stones of each of two kinds fill 18 slots, and slot 18 stays free for the result.
  auto& bag = Char::ownChar()->bag = Array<Ref<Item>>(19);
  for (int i = 0; i < 18; i++) {
    bag[i] = make<Item>();
    bag[i]->template_ = make<ItemTemplate>();
    bag[i]->template_->templateId = i < 9 ? 455 : 456;
    bag[i]->quantity = 1;
    bag[i]->index = i;
  }
  auto& settings = ClientSettings::getPreferences();
  EXPECT_EQ(countSent(Cmd::RefineHighStones), 0);
  settings.autoTTTC = true;
  GameScr::placeOrderInBackground({.item = bag[0], .materials = {}, .gem = nullptr});
  EXPECT_EQ(countSent(Cmd::RefineHighStones), 0)
      << "no stones may be refined while the player's own order waits for its reply";
  awaited::end(awaited::Work);
  skip(3);
  EXPECT_EQ(countSent(Cmd::RefineHighStones), 1);
  EXPECT_TRUE(awaited::isPending(awaited::Work));
  // The automatic request has marked the work as pending again. Without this line the last check
  // would pass because of the wait and not because of the full bag.
  awaited::end(awaited::Work);
  bag[18] = bag[0];
  skip(3);
  EXPECT_EQ(countSent(Cmd::RefineHighStones), 0);
}
}  // namespace
