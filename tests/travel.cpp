// Travel from map to map: automatic journeys, doors and the map of the world.
#include "auto/travel.h"
#include "auto/Handle.h"
#include "game/goods/trade.h"
#include "game/world_map/MapScr.h"
#include "map/ClientRegionTravel.h"
#include "map/minimap.h"
#include "map/route.h"
#include "maps.h"
#include "panel/Panel.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "screen/Screen.h"
#include "server_role.h"
#include "ui/InfoMe.h"
#include "world/Task.h"
#include "world/game_tables.h"

namespace {
constexpr Cmd askForNextMap = Cmd::ChangeMap, putBack = Cmd::Place;

// Follows nextStep from map to map and writes the way down. " /0 6" means through door 0 to map 6,
// and " (7 6 0) 43" means talking to npc 7, with menu 6 and option 0, to get to map 43. Gives
// "none" as soon as a map on the way has no next step.
std::string routeOf(int from, int to) {
  std::string route = text(from);
  while (from != to) {
    const auto step = TileMap::nextStep(from, to);
    if (!step) return "none";
    route += step->kind == TileMap::RouteStep::Talk ? text(" (", step->npc, " ", step->menu, " ", step->option, ")")
                                                    : text(" /", step->door);
    route += text(" ", from = step->to);
  }
  return route;
}

struct Travels : Maps {
  // Left, top, right and bottom of two doors, one at each side of the map. The index is the door
  // number in the routes: door 0 ends at x = 30, and door 1 starts at x = 900.
  const std::vector<std::array<int, 4>> doors = {{0, 200, 30, 361}, {900, 200, 960, 361}};

  // Waits until the client asks for the next map, then puts the character at (400, 360), on the
  // ground between both doors.
  void refuseDoor(Peer::Link& link) {
    await(link, askForNextMap);
    link.send(putBack, [](myWriter& w) { w.writeShort(400), w.writeShort(360); });
  }
  int countToasts(const std::string& message) {
    int times = 0;
    for (auto& row : InfoMe::getRows()) times += row->text == message;
    return times;
  }
};

TEST_F(Travels, RouteIsTheShortestForTheLevel) {
  struct Case {
    int from, to, level;
    bool isMainBody;
    const char* route;
  };
  auto own = Char::ownChar();
  own->taskOrders.addElement(make<TaskOrder>(0, 0, 1, "", "", 0, 200));  // this task is on a map that is in no table
  // The pairs differ in one condition. At level 8, the way from 1 to 72 takes nine steps, and at
  // level 9 an npc leads there directly. The main body may go from 9 to 10 at level 17 but not at
  // 16. Maps that cannot be reached, or are in no table, give "none" even at level 99.
  for (auto& c : {Case{2, 7, 1, false, "2 /0 6 /0 7"}, Case{10, 43, 1, false, "10 (7 6 0) 43"},
                  Case{1, 72, 8, false, "1 /0 2 /0 6 /3 21 /0 22 (7 6 0) 43 /0 41 /1 40 /0 39 /0 72"},
                  Case{1, 72, 9, false, "1 (8 2 0) 72"}, Case{2, 98, 1, false, "2 /1 1 (25 3 0) 98"},
                  Case{9, 10, 16, true, "none"}, Case{9, 10, 17, true, "9 /1 10"}, Case{3, 74, 99, false, "none"},
                  Case{3, 300, 99, false, "none"}}) {
    own->level = c.level;
    own->isMainBody = c.isMainBody;
    EXPECT_EQ(routeOf(c.from, c.to), c.route) << c.from << " to " << c.to;
  }
  own->taskOrders.removeAllElements();
  // A task on map 60 opens a way by npc to that map, which the route then uses.
  own->taskOrders.addElement(make<TaskOrder>(0, 0, 1, "", "", 0, 60));
  EXPECT_EQ(routeOf(1, 60), "1 (25 0 3) 60");
  own->level = 1, own->isMainBody = true;
  EXPECT_EQ(routeOf(3, 1), "none");
  GameScr::taskMaps = {Array<int>{1}};
  EXPECT_EQ(routeOf(3, 1), "3 /0 1") << "a beginner may go to the map of the first task";
}

TEST_F(Travels, BackgroundCharacterTravelsThroughDoors) {
  auto& link = rig.play(1);
  // Levels limit where a main body may go, so the journey uses the other kind of character.
  rig.in(1, [] { Char::ownChar()->isMainBody = false; });
  enter({.id = 2, .doors = doors}, link, 1);
  rig.in(1, [] { TileMap::travelTo(7); });
  for (int next : {6, 7}) {
    await(link, askForNextMap);
    enter({.id = next, .doors = doors}, link, 1);
  }
  rig.run(1);
  EXPECT_FALSE(rig.in(1, TileMap::isTravelling));
  EXPECT_EQ(rig.in(1, [] { return TileMap::travelTo(7); }), TileMap::Travel::Arrived);
}

// Map 99 has doors to the maps 98, 101, 100 and 102. The last three have a door to map 103. In this test, map 99 lacks
// the door to 102, and map 101 the door to 103.
TEST_F(Travels, ClosedOrMissingDoorsLeadToAnotherRouteOrOneNotice) {
  auto& link = rig.play();
  // Doors are 40 wide, so the tolerance of 40 in expectDoor accepts a character anywhere inside
  // the door that starts at x.
  const auto door = [](int x) { return std::array{x, 200, x + 40, 361}; };
  const Map fork{.id = 99, .doors = {door(0), door(300), door(600)}}, deadEnd{.id = 101, .doors = {door(0)}};
  const auto expectDoor = [&](int x) { EXPECT_NEAR(Char::ownChar()->x, x, 40); };
  enter(fork, link);
  TileMap::travelTo(103);
  // The same door is tried three times before the journey gives it up. The check follows directly
  // after the refusal, while the character still stands in the door: the new position has been
  // sent, but the client has not handled it yet.
  for (int times = 0; times < 3; times++) refuseDoor(link), expectDoor(600);
  // Door 2, to map 100, is now closed, so the fourth request comes from door 1, which leads to map
  // 101.
  await(link, askForNextMap), expectDoor(300);
  enter(deadEnd, link);
  await(link, askForNextMap), expectDoor(0);
  // Map 101 offered just the way back. With door 2 refused and map 101 a dead end, no way is left,
  // and the journey ends with a single notice.
  enter(fork, link);
  rig.until([] { return !TileMap::isTravelling(); });
  EXPECT_EQ(countToasts("Không thể chuyển map!"), 1);
  // Empties the list, so that the count at the end covers just the repeated orders.
  InfoMe::getRows().removeAllElements();
  for (auto& map : {deadEnd, fork}) {  // there is still no way from either map, and no new message
    enter(map, link);
    for (int ticks = 0; ticks < 100; ticks++) TileMap::travelTo(103), rig.tick();
    EXPECT_EQ(TileMap::travelTo(103), TileMap::Travel::NoWay);
    EXPECT_TRUE(requestsOf(link, askForNextMap).empty());
  }
  EXPECT_EQ(countToasts("Không thể chuyển map!"), 0);
  Handle::MoveToMap(103);  // an order of the player tries all doors again
  await(link, askForNextMap), expectDoor(600);
}

TEST_F(Travels, JourneyGoesOnFromAnUnexpectedMap) {
  auto& link = rig.play();
  Char::ownChar()->isMainBody = false;
  enter({.id = 3, .doors = doors}, link);
  TileMap::travelTo(7);
  // The journey had planned its way from map 3. It must look for the next step from the map where
  // the character really is.
  enter({.id = 6, .doors = doors}, link);  // the character is taken to another map
  await(link, askForNextMap);
  EXPECT_LT(Char::ownChar()->x, 30);  // the first door of map 6 leads to map 7
}

// Some servers send only a text when a door stays closed, others the character's position in the doorway.
TEST_F(Travels, ARefusedDoorLeavesTheCharacterFreeToWalkAway) {
  auto& link = rig.play();
  enter({.id = 2, .doors = doors}, link);
  const auto own = Char::ownChar();
  const auto goIn = [&] { own->x = 15, own->y = 360; };
  goIn();
  await(link, askForNextMap);
  link.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Cửa này vẫn chưa được mở."); });
  // The text alone has to end the wait. The character is then set beside the door: if it stayed
  // inside, the client would ask again at once.
  rig.until([&] { return !Char::isMapChangeRequested(); });
  EXPECT_FALSE(own->isInWaypoint());
  EXPECT_LT(own->x, 60);

  skip(2);
  goIn();
  await(link, askForNextMap);
  // This position is inside door 0 itself. The client must still not ask again, which the last
  // check makes sure of.
  tell(link, putBack, [](myWriter& w) { w.writeShort(15), w.writeShort(360); });
  rig.run(0.6);  // the client waits, because the server may still send a reason
  ASSERT_FALSE(InfoMe::isEmpty()) << "the player must be told that the door stays closed";
  EXPECT_EQ(InfoMe::getRows().lastElement()->text, "Hiện chưa vào được.");
  rig.run(1);
  EXPECT_TRUE(requestsOf(link, askForNextMap).empty());
}

TEST_F(Travels, UnansweredDoorFreesTheCharacter) {
  auto& link = rig.play();
  enter({.id = 2, .doors = doors}, link);
  const auto own = Char::ownChar();
  const auto goIn = [&] { own->x = 15, own->y = 360, await(link, askForNextMap); };
  // The wait ends in two ways: with a message of the server, or without any answer after at most
  // about nine seconds.
  for (const bool isTold : {true, false}) {
    goIn();
    if (isTold) tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Cấp 20 mới được vào"); });
    else rig.pass(8.5);
    rig.run(0.6);
    EXPECT_FALSE(Char::isMapChangeRequested()) << isTold;
    EXPECT_FALSE(own->isInWaypoint());
    rig.pass(2);
  }
  goIn();
  tell(link, Cmd::MapChange, [](myWriter&) {});
  // Longer than the wait that ended without an answer above, so the announcement must have
  // switched that time limit off.
  rig.pass(9);
  EXPECT_TRUE(Char::isMapChangeRequested()) << "after the announcement of a new map, the client must wait for it";
}

TEST_F(Travels, RefusalDuringAJourneyNeedsNoAnswer) {
  const std::string refusal = "Cửa này vẫn chưa được mở.";
  auto& link = rig.play();
  enter({.id = 2, .doors = doors}, link);
  Handle::MoveToMap(1);
  await(link, askForNextMap);
  tell(link, Cmd::Alert, [&](myWriter& w) { w.writeUTF(refusal); });
  EXPECT_FALSE(GameCanvas::getCurrentDialog())
      << "while another way may be open, a refusal must not be shown as a notice";
  // The refusal still reaches the player, as a line that needs no tap.
  EXPECT_EQ(countToasts(refusal), 1);
}

TEST_F(Travels, JourneyStopsOnCommandAndWhenThePlayerWalks) {
  auto& link = rig.play();
  enter({.id = 2, .doors = doors}, link);
  // The plus signs turn the lambdas into plain function pointers. Without them the two would have
  // different types and could not share one list.
  for (auto stop :
       {+[](Rig&) { TileMap::stopTravel(); }, +[](Rig& rig) { rig.hold(port::Left), rig.letGo(port::Left); }}) {
    TileMap::travelTo(1);
    // A refused door leaves the journey waiting for its next try. This is the moment at which a
    // stop could be overlooked and the character walk off again.
    refuseDoor(link);
    rig.until([] { return !Char::isMapChangeRequested(); });
    stop(rig);
    const int x = Char::ownChar()->x;
    rig.run(2);
    EXPECT_FALSE(TileMap::isTravelling());
    EXPECT_FALSE(Char::isMapChangeRequested());
    // The tolerance allows for sliding to a stop after the key press.
    EXPECT_NEAR(Char::ownChar()->x, x, 30);
  }
}

TEST_F(Travels, TheDoorsOfTheRegionsAreLearnedByWalkingThroughThem) {
  auto& link = rig.play();
  enter({.id = 163, .doors = doors}, link);
  // Nothing has been learned about map 163 yet, so the first door is tried.
  const auto firstTry = ClientRegionTravel::nextStep(163, 165);
  ASSERT_TRUE(firstTry);
  EXPECT_EQ(firstTry->door, 0);
  // Walks into door 1 by hand. The arrival on map 165 then shows where that door leads.
  Char::ownChar()->x = 930, Char::ownChar()->y = 360;
  await(link, askForNextMap);
  enter({.id = 165, .doors = doors}, link);
  // A stored entry is the map, the door and the map behind it. Others may come before it, so just
  // the end of the string is compared.
  rig.until([] { return RMS::loadString("region_portals_v2").value_or("").ends_with("163,1,165;"); });
  enter({.id = 163, .doors = doors}, link);
  EXPECT_EQ(ClientRegionTravel::nextStep(163, 165)->door, 1);
}

TEST_F(Travels, EachJourneyThroughTheHubTriesItsOwnDoorFirst) {
  constexpr int hub = 138, firstInner = 134;
  auto& link = rig.play();
  const std::vector<std::array<int, 4>> four{
      {100, 300, 130, 361}, {300, 300, 330, 361}, {500, 300, 530, 361}, {700, 300, 730, 361}};
  for (const int to : {137, 134, 136, 136}) {  // 136 twice: the second time after its door was refused
    enter({.id = hub, .doors = four}, link);
    // Between door 1, which ends at 330, and door 2, which starts at 500, so the character is in
    // no door when the journey begins.
    Char::ownChar()->x = 400;
    TileMap::travelTo(to);
    await(link, askForNextMap);
    // Door i starts at 200 * i + 100, so x / 200 is its index. For map 137 the character stands
    // between 700 and 730, which gives 3 = 137 - 134.
    EXPECT_EQ(Char::ownChar()->x / 200, to - firstInner) << to;
    ClientRegionTravel::noteClosed(hub, to - firstInner);
    TileMap::stopTravel();
  }
}

TEST_F(Travels, HeldKeyStillWalksAfterADialogAndADoor) {
  auto& link = rig.play();
  // 200 columns make the map wide enough that its edge does not stop the character during the
  // test.
  enter({.columns = 200, .x = 100}, link);
  Char::ownChar()->speed = 4;
  const auto isWalking = [&] {  // true if the character walks, not if it only slides to a stop
    const int x = Char::ownChar()->x;
    rig.run(0.3);
    return Char::ownChar()->x - x > 15;
  };
  rig.hold('d');
  EXPECT_TRUE(isWalking());
  GameCanvas::startOKDlg("Xin chào");
  rig.run(0.2);
  EXPECT_FALSE(isWalking());
  GameCanvas::endDialog();
  EXPECT_TRUE(isWalking());
  enter({.id = 3, .columns = 200, .x = 100}, link);
  EXPECT_TRUE(isWalking());
  GameCanvas::startOKDlg("Xin chào");
  // The key is let go while the dialog has the input. The game must still notice, or the character
  // would walk on when the dialog ends.
  rig.letGo('d');
  GameCanvas::endDialog();
  rig.run(0.2);
  EXPECT_FALSE(isWalking());
}

// The map of the world, on which the player taps a place to travel there.
struct MapScreens : Travels {
  // x and y count from the upper left corner of the map image, which is centred and then shifted
  // 12 to the left. The added 10 moves the tap from the corner of a place into it.
  void tapPlace(int x, int y) {
    const int side = GameCanvas::loadImage("/wm")->getHeight();
    rig.tap(GameCanvas::halfWidth - side / 2 - 12 + x + 10, GameCanvas::halfHeight - side / 2 + y + 10);
  }
  int requests(Peer::Link& link) {  // the number of teleports that were requested
    // Gives the requests time to arrive before they are counted.
    rig.tick(3);
    return int(requestsOf(link, Cmd::Teleport).size());
  }
};

TEST_F(MapScreens, EscapeGoesBackToTheGame) {
  GameScr::openWorldMap();
  rig.tick();
  rig.key(port::Escape);
  EXPECT_TRUE(as<GameScr::Screen>(GameCanvas::getCurrentScreen()));
}

TEST_F(MapScreens, ImportantNoticesAreShownOverTheMap) {
  rig.play();
  const struct {
    const char* what;
    std::function<void()> happen;
  } cases[] = {{"a trade", GameScr::openTrade}, {"death", [] { Char::ownChar()->startDying(100, 100); }}};
  for (auto& c : cases) {
    // Closes the trade of the first round, which would otherwise still be open when the map is
    // opened again.
    GameScr::closeAllPanels();
    GameScr::openWorldMap();
    rig.tick(3);
    ASSERT_TRUE(as<MapScr>(GameCanvas::getCurrentScreen())) << c.what;
    c.happen();
    rig.tick(3);
    EXPECT_TRUE(as<GameScr::Screen>(GameCanvas::getCurrentScreen())) << c.what;
  }
  GameScr::openWorldMap();  // the player may open the map also while the character is dead
  rig.tick(3);
  EXPECT_TRUE(as<MapScr>(GameCanvas::getCurrentScreen()));
}

TEST_F(MapScreens, SecondTapOnTheWorldMapTravels) {
  auto& link = rig.play();
  enter({.id = 1, .doors = doors}, link);
  for (int times = 0; times < 2; times++) {
    rig.tap(TileMap::getViewportX() + 20, TileMap::getViewportY() + 20);
    ASSERT_TRUE(as<MapScr>(GameCanvas::getCurrentScreen()));
    rig.hold(port::Right), rig.letGo(port::Right);
    MapScr::getInstance()->right->performAction();
  }
  GameScr::openWorldMap();
  // The first tap on a place just selects it. The second tap on the same place asks for the
  // teleport and returns to the game.
  tapPlace(174, 88);
  EXPECT_EQ(MapScr::getInstance()->selectedPlace, 3);
  EXPECT_EQ(requests(link), 0);
  tapPlace(174, 88);
  EXPECT_EQ(GameCanvas::getCurrentScreen(), GameScr::instance());
  EXPECT_EQ(requests(link), 1);
  EXPECT_FALSE(TileMap::isTravelling()) << "the client must not walk before the server had time to move the character";
  // The server has not moved the character in this time, so the client falls back to an ordinary
  // journey to the same map.
  rig.run(2.2);
  EXPECT_EQ(TileMap::getTravelTarget(), 3);
}

TEST_F(MapScreens, RefusalOfAMissingMapIsTheOnlyMessage) {
  auto& link = rig.play();
  enter({.id = 1, .doors = doors}, link);
  TileMap::mapNames = Array<std::string>(10, "");
  GameScr::openWorldMap();
  MapScr::getInstance()->selectedPlace = 3;
  MapScr::getInstance()->left->performAction();
  ASSERT_EQ(requests(link), 1);
  tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Máy chủ này chưa có bản đồ đó."); });
  // Longer than the 2.2 seconds after which the journey on foot has begun in the test above. The
  // refusal must cancel that journey, or its own failure would add a second message.
  rig.run(3);
  EXPECT_EQ(countToasts("Không thể chuyển map!"), 0);
}
}  // namespace
