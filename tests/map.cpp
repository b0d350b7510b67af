// Maps: entering one, also when its tiles come late or damaged, and what the player then sees and hears.
#include <future>

#include "map/canvas_background.h"
#include "map/map_image.h"
#include "map/tile_images.h"
#include "maps.h"
#include "platform/Sound.h"
#include "tiles/tiles.h"
#include "ui/Dialog.h"

namespace {
// Plays the server while the client enters maps, and checks what the client requests, draws and
// plays. An entry message makes the client ask for that map's tiles, and the map opens when they
// have come; the tests vary the order, the damage and the absence of these messages. Maps::enter()
// does the whole exchange, while tests about the exchange itself send each message by hand. Time
// passes only as the rig runs ticks or moves its clock. MapSeams builds its own rig, because its
// window and zoom differ from case to case.
TEST_F(Maps, TheLastOfTwoEntriesIsEnteredWithItsOwnTiles) {
  auto& link = rig.play();
  const Map first{.id = 5, .columns = 30, .rows = 20}, second{.id = 7, .columns = 50, .rows = 25};
  link.send(Cmd::MapEntry, first.entry());
  link.send(Cmd::MapEntry, second.entry());
  EXPECT_EQ(awaitRequest(link), 5);
  EXPECT_EQ(awaitRequest(link), 7);
  link.send(Cmd::MapTemplate, first.allTiles());
  rig.run(0.2);
  // The late tiles of map 5 must not open map 7, which is still waiting for its own.
  EXPECT_FALSE(isIn(7));
  link.send(Cmd::MapTemplate, second.allTiles());
  rig.until([&] { return isIn(7); });
  EXPECT_EQ(TileMap::getColumns(), 50);
}

TEST_F(Maps, MessagesBeforeTheTilesAreHandledLaterInOrder) {
  auto& link = rig.play();
  const Map map{.x = 200};
  link.send(Cmd::MapEntry, map.entry());
  // That makes 1200 messages, 600 for x = 250 and then 600 for x = 300, all before the tiles
  // arrive.
  for (int x = 250; x <= 300; x += 50)  // as many messages as a busy server may send
    for (int i = 0; i < 600; i++) link.send(Cmd::Place, [&](myWriter& w) { w.writeShort(x), w.writeShort(map.y); });
  link.send(Cmd::Task, [](myWriter& w) {
    w.writeShort(1), w.writeByte(0), w.writeUTF("Bài học"), w.writeUTF(""), w.writeByte(0);
  });
  link.send(Cmd::ClearTask);  // the server takes this task back
  EXPECT_EQ(awaitRequest(link), map.id);
  link.send(Cmd::MapTemplate, map.allTiles());
  rig.until([&] { return isIn(map.id); });
  // The entry says 200 and the last message 300, so a queue that dropped its end or changed the
  // order would show here. The task likewise is gone only if ClearTask is handled after Task.
  EXPECT_EQ(Char::ownChar()->x, 300);
  EXPECT_FALSE(Char::ownChar()->task);
}

TEST_F(Maps, DamagedTilesAreAskedForOnceMore) {
  auto& link = rig.play();
  const Map map;
  link.send(Cmd::MapEntry, map.entry());
  EXPECT_EQ(awaitRequest(link), map.id);
  link.send(Cmd::MapTemplate, game_server::shortened(map.allTiles(), 7));
  // This is the second request, caused by the damaged answer.
  EXPECT_EQ(awaitRequest(link), map.id);
  link.send(Cmd::MapTemplate, map.allTiles());
  rig.until([&] { return isIn(map.id); });
}

TEST_F(Maps, MissingTilesEndOneAccountWithANotice) {
  auto& playing = rig.play(0);
  enter({.id = 3}, playing);
  const Map lost{.id = 9};
  rig.play(1).send(Cmd::MapEntry, lost.entry());
  rig.play(2).send(Cmd::MapEntry, lost.entry());
  // Tab 1 gets damaged tiles for its first request and again for the repeated one, which ends it.
  // Tab 2 gets no answer at all and is still waiting after this.
  for (int times = 0; times < 2; times++) {
    EXPECT_EQ(awaitRequest(rig.play(1)), lost.id);
    rig.play(1).send(Cmd::MapTemplate, game_server::shortened(lost.allTiles(), 1));
  }
  rig.until([&] { return isAtStart(1); });
  EXPECT_FALSE(isAtStart(2));
  // Moves the clock 31 seconds on, by which time tab 2 must have given up too.
  skip(31);
  for (int tab : {1, 2}) {
    EXPECT_TRUE(isAtStart(tab)) << tab;
    EXPECT_TRUE(rig.in(tab, GameCanvas::getCurrentDialog)) << tab;
  }
  // The account in tab 0 has stayed on its map, and can still enter another one.
  EXPECT_TRUE(isIn(3));
  enter({.id = 4}, playing);
}

TEST_F(Maps, MapOpensAlsoIfItsEntryMessageIsCutOff) {
  auto& link = rig.play();
  const Map map;
  link.send(Cmd::MapEntry, game_server::shortened(map.entry(), 12));
  link.send(Cmd::MapTemplate, map.allTiles());
  rig.until([&] { return isIn(map.id); });
  // The damage is logged once, and the map opens all the same.
  EXPECT_EQ(rig.logged("loadInfoMap ERROR"), 1);
}

// The maps have water with nothing above it, tiles that the tileset has no picture for, and tiles of unknown kinds.
TEST_F(Maps, AnyTilesCanBeDrawn) {
  auto& link = rig.play();
  for (int tileset : {-3, 0, 1, 2, 3, 4, 5, 6}) {
    Map map{.id = 10 + tileset, .tileset = tileset, .columns = 16, .rows = 32};
    // Eight kinds, each twice, fill the top row of 16 columns. The loop below fills the other rows
    // with every value from 0 to 255.
    for (int id : {19, 134, 25, 76, 12, 17, 23, 35}) map.tiles.insert(map.tiles.end(), 2, id);
    for (int i = 16; i < 16 * 32; i++) map.tiles.push_back(i % 256);
    map.x = 100, map.y = 60;
    enter(map, link);
    rig.tick(2);
    constexpr int deepWater = TileMap::TILE_WATER | TileMap::TILE_DEEP;
    // The top row has nothing above it, so none of its tiles may count as both water and deep.
    for (int column = 0; column < 16; column++) EXPECT_NE(TileMap::tileBitsAtTile(column, 0) & deepWater, deepWater);
    // These are the pixels just left of the first column and just right of the last one.
    for (int x : {-1, 16 * TileMap::tileSize})
      EXPECT_FALSE(TileMap::hasTileBits(x, 50, 0)) << "no tile is beside a map";
  }
  for (auto* failure : {"out of range", "null reference"}) EXPECT_EQ(rig.logged(failure), 0);
}

TEST_F(Maps, GroundDefinedByTheServerHoldsACharacter) {
  // x is the middle of column 220 and y the top of row 156. All tiles are sky, so only the cell
  // named by the server can stop the fall.
  Map map{.columns = 255, .rows = 160, .x = 220 * 24 + 12, .y = 156 * 24, .standableCells = {{220, 156}}};
  map.tiles.assign(255 * 160, Map::sky);
  enter(map, rig.play());
  // 156 * 255 + 220 = 40000. The index is above 32767, so it would not fit into a signed 16-bit
  // number.
  ASSERT_TRUE(TileMap::getServerGroundTiles().contains(40000));
  Char::ownChar()->y -= 60;
  Char::ownChar()->state = Char::STATE_FALL;
  rig.run(1);
  EXPECT_EQ(Char::ownChar()->y, map.y);
}

TEST_F(Maps, MissingPictureDoesNotDelayTheOthers) {
  std::promise<void> gate;
  const auto opened = gate.get_future().share();
  rig.machine.store.watch([=](std::string_view path) {
    // Holds back whoever loads picture 36 until the gate opens, while the other pictures go on
    // loading.
    if (path.ends_with("5/36")) opened.wait();
  });
  Map map{.tileset = 5};
  // The first 600 tiles are sky. After them picture 36 is at the odd places and 50 at the even
  // ones, so both are needed side by side.
  for (int i = 0; i < 40 * 30; i++) map.tiles.push_back(i < 600 ? Map::sky : i % 2 ? 36 : 50);
  enter(map, rig.play());
  // Tiles count their pictures from 1, this list from 0.
  rig.until([] { return TileMap::tileImages(5).get(50 - 1); });
  EXPECT_FALSE(TileMap::tileImages(5).isDone(36 - 1));
  skip(6);
  // After six more seconds the map image must exist although picture 36 is still held back.
  EXPECT_TRUE(TileMap::getMapImage());
  gate.set_value();
  rig.until([] { return TileMap::tileImages(5).get(36 - 1); });
}

TEST_F(Maps, OnlyTheAccountOnScreenIsHeard) {
  auto& audio = rig.machine.audio;
  const auto theme = [&] { return audio.tracks.at(port::Track::Theme).clip; };
  Sound::setEnabled(true);
  enter({.id = 1}, rig.play(0));
  rig.tick();
  const auto first = theme();
  Map fall{.id = 5};
  // Rows 0 to 14 have tile 17 in columns 0 to 9 and sky beside it; below is ground. For example, i
  // = 45 is row 1, column 5, and so tile 17.
  for (int i = 0; i < 40 * 30; i++) fall.tiles.push_back(i / 40 < 15 ? i % 40 < 10 ? 17 : Map::sky : Map::ground);
  enter(fall, rig.play(1), 1);
  rig.run(0.5);
  // Tab 1 has entered its map while tab 0 is on the screen, so neither theme nor water may change
  // yet.
  EXPECT_EQ(theme(), first);
  EXPECT_FALSE(audio.playing(port::Track::Water));
  rig.show(1);
  rig.run(0.5);
  EXPECT_FALSE(audio.playing(port::Track::Theme));
  EXPECT_FLOAT_EQ(audio.tracks.at(port::Track::Water).volume, 0.1f);
  // 900 / 24 is column 37, far from the tiles of kind 17, which end at x = 240.
  Char::ownChar()->x = 900;
  rig.run(1);
  EXPECT_FALSE(audio.playing(port::Track::Water));
}

// Villages and schools play their theme once when an account arrives. Fields have no theme.
TEST_F(Maps, ThemeIsPlayedOnceOnArrival) {
  constexpr int village = 1, school = 27, field = 39;
  auto& tracks = rig.machine.audio.tracks;
  const auto theme = [&] { return tracks.contains(port::Track::Theme) ? tracks.at(port::Track::Theme).clip : nullptr; };
  Sound::setEnabled(true);
  auto &one = rig.play(0), &two = rig.play(1);
  enter({.id = village}, one);
  enter({.id = village}, two, 1);
  rig.run(1);
  const auto ofVillage = theme();
  ASSERT_TRUE(ofVillage);
  EXPECT_FALSE(tracks.at(port::Track::Theme).isLooping);

  tracks.clear();  // the theme has ended
  rig.show(1);
  rig.run(1);
  // Showing the other tab is no arrival, even though that account came to the village while
  // hidden.
  EXPECT_FALSE(theme()) << "the theme must not begin again for another account on the same map";
  enter({.id = field}, one);
  rig.show(0);
  rig.run(1);
  EXPECT_FALSE(theme());
  enter({.id = school}, one);
  rig.run(1);
  EXPECT_TRUE(theme());
  EXPECT_NE(theme(), ofVillage);
}

// No gap may be seen between two tiles while the camera moves, or between the map and the edge of the window. This must
// also be true in a small window, and for a map that is narrower than the window.
struct MapSeams : testing::TestWithParam<int> {};
TEST_P(MapSeams, NothingShinesThroughTheGround) {
  const port::Size window = GetParam() == 3 ? port::Size{922, 518} : port::Size{1280, 720};
  Rig rig({}, GetParam(), window);
  auto& link = rig.play();
  // At parameter 1 the map is 40 * 24 = 960 wide in a window of 1280, the case of a map narrower
  // than the window.
  const Map map{.columns = GetParam() == 1 ? 40 : 120, .rows = 60};
  link.send(Cmd::MapEntry, map.entry());
  link.send(Cmd::MapTemplate, map.allTiles());
  // Waits for the ground's picture too, since a tile without its picture would look like a gap.
  rig.until([] { return TileMap::getPixelWidth() > 0 && TileMap::tileImages(1).get(Map::earth - 1); });
  GameCanvas::setBgReady(false);
  // With the background picture off, this magenta shows wherever no tile covers the window.
  GameCanvas::setBgFillColor(0xFF00FF);
  auto own = Char::ownChar();
  own->y = 58 * 24;
  rig.tick(3);
  for (int frame = 0; frame < 6; frame++) {
    // The small steps in both directions let the camera pass through different positions between
    // whole tiles.
    own->x += 3, own->y -= 1;
    rig.run(1.0 / 60);
    const auto seen = rig.machine.painter.screenshot();
    const auto isHole = [&](int x, int y) {
      return seen.px[std::size_t(y * window.w + x)] == port::Color{0xFF, 0, 0xFF};
    };
    // One full row of pixels crosses all upright seams, and one full column all level ones. Row
    // 500 also lies inside the small window, which is 518 high.
    for (int x = 0; x < window.w; x++) ASSERT_FALSE(isHole(x, 500)) << x;
    for (int y = 0; y < window.h; y++) ASSERT_FALSE(isHole(300, y)) << y;
  }
}
// Range() leaves out its end, so the parameters are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Zoom, MapSeams, testing::Range(1, 5));
}  // namespace
