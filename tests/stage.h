/*
 * Builds a small world in the program's static tables and lets a test drive it step by step. The
 * constructor prepares language, icons, zoom, ground and content; a test then adds characters and
 * monsters and alternates tick(), which moves them, with paint(), which draws them into the fake
 * machine. Both work on the same static lists in GameScr, so what a test adds is updated and drawn
 * without further calls. The network is optional: connect() must come before requests() and
 * requestNames(), which read from the link it opens.
 */
#pragma once
// For tests of characters, monsters and effects without the rest of the program: flat ground on which a test places
// them. tick() and paint() do the work of the game screen. Body parts, effects and monsters are those of the
// practice server.
#include <functional>
#include <optional>

#include "../server/content.h"
#include "base/base.h"
#include "game/fight/focus.h"
#include "net/Connection.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "peer.h"
#include "platform/Image.h"
#include "platform/ImageLoader.h"
#include "platform/RMS.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "port/fake/machine.h"
#include "screen/hud/hud.h"
#include "server_role.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/SmallImage.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/characters/Part.h"
#include "world/effects/DataSkillEff.h"
#include "world/effects/Effect2.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/GameData.h"
#include "world/effects/SkillPaint.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/typed_values.h"

class Stage {
 public:
  static constexpr int ground = 192, width = 960;
  // Declared first, so that it is built before the other members and destroyed after them.
  FakeMachine machine;

  Stage() {
    ClientManager::initTabs();
    mResources::setLanguage(mResources::VIETNAMESE);
    RMS::saveRecord("tirn_image", Bytes{0, 0});  // no sprite sheets: every icon is a picture of its own
    SmallImage::reloadTable();
    // A static value that outlives a stage, so it is set again for each one.
    TypedValues::runSpeed = 0;
    setZoom(1);
    layGround();
    loadWorld();
  }

  // Stops the image loader and the session first, then waits up to five seconds for the connection
  // threads. This has to happen in the destructor's body, because the members are destroyed right
  // after it.
  ~Stage() {
    ImageLoader::stop();
    Session_ME::Get(0)->close();
    Connection::waitForThreads(5000);  // these threads still use the machine
  }

  // The logical view stays 400 by 240 at each zoom and the window grows instead: zoom 2 gives 800
  // by 480 device pixels. Tests can therefore use the same coordinates at any zoom.
  void setZoom(int zoom) {
    mGraphics::zoomLevel = zoom;
    mFont::loadStyles();
    GameCanvas::width = GameScr::viewWidth = 400;
    GameCanvas::height = GameScr::viewHeight = 240;
    machine.host.size = {400 * zoom, 240 * zoom};
  }

  // A maximum health of 0 marks a character that was not set up yet. Later calls leave position
  // and health alone, so a test may call this as often as it likes.
  Ref<Char> own() {
    auto c = Char::ownChar();
    if (c->maxHp == 0) setUpChar(*c, 100);
    c->charId = 1;
    return c;
  }
  // The default id 2 differs from the own character's 1. Ids are not checked for duplicates, so a
  // test that adds several characters should pass its own.
  Ref<Char> addChar(int x, int id = 2) {
    auto c = make<Char>();
    setUpChar(*c, x);
    c->charId = id;
    GameScr::getCharsInMap().addElement(c);
    return c;
  }
  // The monster's id is its index in the list, taken before it is added: the first gets 0. Zero
  // for health or status means "not given" and is replaced, and then the current health is
  // replaced together with the maximum.
  Ref<Mob> addMob(int x, MobStart start = {}) {
    start.mobId = GameScr::getMobs().size();
    start.x = x;
    start.y = ground;
    if (start.maxHp == 0) start.maxHp = start.currentHp = 100;
    if (start.status == 0) start.status = Mob::STANDING;
    auto m = make<Mob>(start);
    GameScr::getMobs().addElement(m);
    return m;
  }
  // Gives the own character a skill whose animation has this many steps, and selects it.
  Ref<Skill> learn(int steps, int targets = 1, int type = SkillTemplate::ATTACK) {
    auto t = make<SkillTemplate>();
    t->type = type;
    auto skill = make<Skill>();
    skill->template_ = t;
    skill->dx = skill->dy = 60;
    skill->maxTargets = targets;
    own()->selectedSkill = skill;
    auto look = make<SkillPaint>();
    look->groundSteps.resize(std::size_t(steps), SkillInfoPaint{.frame = 13});
    // The table is replaced by this single animation, so learning a second skill also drops the
    // animation of the first.
    GameScr::skillPaints = {look};
    return skill;
  }

  void pass(int ms) { machine.skip(ms); }
  // One step is 33 ms. The tick counter rises before the updates, and the focus is chosen after
  // the characters have moved but before the monsters do. The own character is updated apart from
  // the list, so adding it there too would update it twice.
  void tick(int count = 1) {
    for (int i = 0; i < count; i++) {
      pass(33);
      GameCanvas::gameTick++;
      each(GameScr::getCharsInMap(), "character", [](Char& c) { c.update(); });
      guard("own character", [] { Char::ownChar()->update(); });
      guard("focus", GameScr::updateAutoFocus);
      each(GameScr::getMobs(), "monster", [](Mob& m) { m.update(); });
      each(GameScr::getNpcs(), "NPC", [](Npc& n) { n.update(); });
      each(GameScr::getItemMaps(), "ground item", [](ItemMap& i) { i.update(); });
      Effect2::updateAll();
    }
  }
  // Draws from back to front, so later calls cover earlier ones. Each call also moves the clock on
  // by a sixtieth of a second, but leaves the tick counter as it is.
  void paint() {
    machine.host.clock.advance(1 / 60.0, [] {});
    machine.painter.begin(machine.host.size);
    mGraphics g;
    g.setColor(0x6E8FB0);
    g.fillRect(0, 0, 400, 240);
    // The sky was filled in screen coordinates. From here on coordinates are those of the world:
    // with the camera at x 100, an object at 150 appears at 50.
    g.translate(-GameScr::getCameraX(), -GameScr::getCameraY());
    g.setColor(0x54703A);
    g.fillRect(0, ground, width, 100);
    each(GameScr::getNpcs(), "NPC", [&](Npc& n) { n.paint(g); });
    each(GameScr::getMobs(), "monster", [&](Mob& m) { m.paint(g); });
    each(GameScr::getItemMaps(), "ground item", [&](ItemMap& i) { i.paint(g); });
    each(GameScr::getCharsInMap(), "character", [&](Char& c) { c.paint(g); });
    guard("own character", [&] { Char::ownChar()->paint(g); });
    GameScr::paintNames(g);
    each(Effect2::getWorldEffects(), "effect", [&](Effect2& e) { e.paint(g); });
    SmallImage::update();
  }
  // Connects account 0 to the test, which plays its server from now on.
  void connect() {
    Session_ME::Get(0)->connect("127.0.0.1", peer_.port());
    // The client has to start connecting before the test can accept. Afterwards its threads settle
    // and the messages that have arrived are handled.
    link_ = peer_.accept();
    machine.settle();
    Session_ME::pumpAll();
  }
  std::vector<Peer::Request> requests() { return requestsOf(*link_); }
  // Puts a space after each name, the last one included, so an expected text must end with a space
  // too.
  std::string requestNames() {
    std::string all;
    for (auto& r : requests()) {
      Message m(r.command, r.body);
      all += text(nameOf(commandOf(m)), " ");
    }
    return all;
  }
  // The command is always 0, so the result suits code that reads just the body.
  static Message message(const std::function<void(myWriter&)>& fill) {
    myWriter w;
    fill(w);
    return Message(0, w.toByteArray());
  }

 private:
  static void setUpChar(Char& c, int x) {
    c.x = x;
    c.y = ground;
    c.hp = c.maxHp = 100;
    c.state = Char::STATE_STAND;
    c.speed = 4;
    c.isMainBody = true;
    c.gender = 1;
    c.headPart = 2;
    c.bodyPart = 1;
    c.legPart = 0;
    c.weaponPart = 15;
  }

  // Sets the sizes first, then an empty map, then one ground tile per column at the height of the
  // ground. Tiles above and below it stay empty.
  static void layGround() {
    constexpr int columns = width / TileMap::tileSize, rows = 12;
    TileMap::setColumns(columns);
    TileMap::setRows(rows);
    TileMap::setPixelWidth(width);
    TileMap::setPixelHeight(rows * TileMap::tileSize);
    GameScr::setTileEndX(columns);
    GameScr::setTileEndY(rows);
    TileMap::getTiles() = TileMap::getTileBitsArray() = Array<int>(columns * rows);
    for (int x = 0; x < width; x += TileMap::tileSize) TileMap::setTileBitsAt(x, ground, TileMap::TILE_GROUND);
  }

  Peer peer_;
  std::optional<Peer::Link> link_;

  static void loadWorld() {
    // Read once per process and shared by the stages, while the tables below are built anew for
    // each one. The path is relative, so tests must run from the directory that contains it.
    static const auto world = practice::Content::load("server/data");
    // Takes the entry type from the table itself. The expression inside decltype is never
    // executed, so the table may still be empty.
    auto fill = [](auto& table, const auto& kinds, auto read) {
      using Entry = std::decay_t<decltype(*table[0])>;
      table = Array<Ref<Entry>>(int(kinds.size()));
      for (int i = 0; i < table.size(); i++) table[i] = read(kinds[std::size_t(i)]);
    };
    fill(GameScr::parts, world.parts, [](const practice::PartKind& k) {
      auto p = make<Part>(k.type);
      // The type of the part decides how many images there are. Surplus frames are ignored, and
      // images without a frame keep their default.
      for (int i = 0; i < p->images.size() && i < int(k.frames.size()); i++) {
        const auto& f = k.frames[std::size_t(i)];
        p->images[i] = {f.icon, f.dx, f.dy};
      }
      return p;
    });
    fill(GameScr::effectPaints, world.effects, [](const std::vector<practice::Frame>& frames) {
      auto e = make<EffectCharPaint>();
      for (auto& f : frames) e->frames.push_back({f.dx, f.dy, f.icon});
      return e;
    });
    fill(Mob::arrMobTemplate, world.mobs, [](const practice::MobKind& k) {
      auto t = make<MobTemplate>();
      t->kind = k.movement;
      t->rangeMove = k.range;
      t->speed = k.speed;
      t->hp = k.hp;
      t->name = k.name;
      t->images = Array<Ref<Image>>(4);
      // Each monster has four pictures, numbered from 0 to 3: picture 5 would be read from 5_0 to
      // 5_3. They come from the x1 directory at any zoom.
      for (int i = 0; i < 4; i++) t->images[i] = Image::createImage(text("res/x1/mob/", k.picture, "_", i));
      return t;
    });
  }
};
