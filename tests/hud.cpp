// The controls and displays around the world: they fit into every window and show the right values.
#include "screen/hud/hud.h"
#include "auto/area_hunt.h"
#include "game/character/UiNotice.h"
#include "game/character/char_panel.h"
#include "game/tasks/task_texts.h"
#include "map/minimap.h"
#include "panel/Panel.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "rig.h"
#include "screen/hud/BossNotice.h"
#include "screen/hud/Info.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/chat_summary.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/features.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/info_block.h"
#include "screen/hud/status_bar.h"
#include "screen/hud/tracker.h"
#include "screen/menu/quick_menu.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "ui/Menu.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"
#include "world/NClass.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/Task.h"
#include "world/characters/own_action.h"
#include "world/effects/hit_effects.h"
#include "world/game_tables.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/people.h"
#include "world/task_target.h"

namespace {
using namespace GameScr;

// Runs the client in a Rig, without a real window, and compares layout areas, painted pixels and
// state with what a player should see. The EveryWindow tests repeat the layout checks for a list
// of window sizes and zooms, using shownPieces() and overlap(). The Hud tests share a fixture that
// has already entered the game; they change the character or send server messages through link,
// let ticks go by, and then look at the result. Areas are in the game's own units and must be
// multiplied by the zoom to find a pixel.
struct Piece {
  std::string name;
  Area area;
};

// Asks the layout functions for their areas under the current flags, without painting. A new
// control has to be added here, under the same condition that shows it, or the window tests won't
// notice when it collides with something.
std::vector<Piece> shownPieces() {
  std::vector<Piece> all{
      {"status bar", statusBar()},
      {"minimap",
       {TileMap::getViewportX(), TileMap::getViewportY(), TileMap::getViewportWidth(), TileMap::getViewportHeight()}},
      {"grid handle", gridHandle()},
      {"tracker arrow", trackerArrow()},
      {"page button", pageButton()},
      {"quick menu", quickMenuButton()},
      {"step button", stepButton()}};
  // The parameter area is any callable that turns an index into an Area, so both a layout function
  // and a lambda fit.
  const auto add = [&](const std::string& name, int count, auto area) {
    for (int i = 0; i < count; i++) all.push_back({text(name, " ", i), area(i)});
  };
  if (isFeatureBarExpanded())
    for (auto& feature : gridFeatures()) all.push_back({"grid button", gridButton(feature)});
  if (isTrackerExpanded) add("tracker tab", 2, trackerTabButton);
  if (isTrackerExpanded) {
    // For the party tab the whole room up to trackerRight() and trackerBottom() is counted, as the
    // list may grow into it. The task tab counts just the box.
    const auto box = trackerBox(138, 52);
    const bool isParty = trackerTab == 1;
    all.push_back({"tracker box", isParty ? Area{box.x, box.y, trackerRight() - box.x, trackerBottom() - box.y} : box});
  }
  // A width of 0 means that there is no chat box, and then the mail button is left out as well.
  if (chatBox().w > 0) all.insert(all.end(), {{"chat box", chatBox()}, {"mail", mailButton()}});
  // The open side menu takes the place of the fight buttons. Listing both at once would report
  // overlaps that no player can see.
  if (isSideMenuOpen)
    for (auto& feature : sideFeatures()) all.push_back({"side button", sideButton(feature)});
  else add("fight button", CombatButtons, [](int i) { return layoutCombatHud().buttons.at(std::size_t(i)); });
  return all;
}

// An overlap of up to two pixels can't be seen, because the pictures have soft corners.
bool overlap(const Area& a, const Area& b) {
  constexpr int corner = 2;
  // Areas overlap only if they do so on both axes. With a from 0 to 20, a neighbour starting at 18
  // is fine (20 - 2 > 18 is false), while one starting at 17 counts as an overlap.
  return a.x + a.w - corner > b.x && b.x + b.w - corner > a.x && a.y + a.h - corner > b.y && b.y + b.h - corner > a.y;
}

struct Window {
  int w, h, zoom;
};
class EveryWindow : public testing::TestWithParam<Window> {};

TEST_P(EveryWindow, HasRoomForEachPiece) {
  const auto [w, h, zoom] = GetParam();
  Rig rig({}, zoom, {w, h});
  rig.play();
  rig.tick(3);
  // Two rounds reach both sides of shownPieces(): first the side menu with the party tab (true
  // becomes 1), then the fight buttons with tab 0.
  for (bool features : {true, false}) {
    isSideMenuOpen = features;
    trackerTab = features;
    const auto pieces = shownPieces();
    for (auto& a : pieces) {
      // Areas are scaled to window pixels by the zoom that is really in use, which is read from
      // MotherCanvas and not from the parameter. At a width of 1280 and zoom 2, for example, a
      // piece may end at 640.
      EXPECT_TRUE(a.area.x >= 0 && a.area.y >= 0 && (a.area.x + a.area.w) * MotherCanvas::zoom <= w &&
                  (a.area.y + a.area.h) * MotherCanvas::zoom <= h)
          << a.name << " is not completely inside the window";
      // All pieces lie in one vector, so comparing their addresses tests each pair once and no
      // piece against itself.
      for (auto& b : pieces) EXPECT_FALSE(&a < &b && overlap(a.area, b.area)) << a.name << " overlaps " << b.name;
    }
  }
}
TEST_P(EveryWindow, LetsThePlayerLeaveThePanelsByTheirKey) {
  const auto [w, h, zoom] = GetParam();
  Rig rig({}, zoom, {w, h});
  rig.play();
  rig.key(port::F1);
  rig.tick(2);
  ASSERT_TRUE(getIsCharPanel());
  // The command is read after the panel has opened, because it is the panel's own key that has to
  // fit above the lower edge and react to a tap in its middle.
  const auto close = GameScr::instance()->right;
  EXPECT_LE(close->y + mScreen::commandBarHeight, GameCanvas::height);
  rig.tap(close->x + mScreen::commandWidth / 2, close->y + mScreen::commandBarHeight / 2);
  rig.tick(2);
  EXPECT_FALSE(getIsCharPanel());
}
// GoogleTest wants unique names of letters, digits and underscores. The zoom has to be part of the
// name, since 800x600 alone occurs three times.
INSTANTIATE_TEST_SUITE_P(Hud, EveryWindow,
                         testing::Values(Window{800, 600, 1}, Window{1280, 720, 1}, Window{800, 600, 2},
                                         Window{922, 518, 2}, Window{1280, 720, 2}, Window{1280, 720, 3},
                                         Window{1920, 1080, 3}, Window{800, 600, 4}, Window{1280, 720, 4},
                                         Window{1920, 1080, 4}, Window{480, 320, 4}),
                         [](auto& info) { return text(info.param.w, "x", info.param.h, "Zoom", info.param.zoom); });

// The members depend on their order: play() needs the rig, and ownChar() is read after play() has
// brought the character into the game. Moving them would break the fixture.
struct Hud : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();
  const Ref<Char> me = Char::ownChar();

  int pixelOfBar(int column, int row) {  // column and row in the status bar's grid of 284 x 91
    const auto bar = statusBar();
    // Scales a grid position to the bar's real size and then to pixels at zoom 2. Multiplying
    // first leaves a single rounding at the end: with bar.x 0 and bar.w 142, column 255 gives 255
    // * 142 * 2 / 284 = 255.
    return rig.machine.pixel((bar.x * 284 + column * bar.w) * 2 / 284, (bar.y * 91 + row * bar.h) * 2 / 91);
  }
};

TEST_F(Hud, HealthBarHandlesAnyNumberOfHitPoints) {
  const auto redAt = [&](int column) {
    rig.tick();
    // The shift leaves the red part of the colour, and the tick before it repaints the bar with
    // the new values.
    return pixelOfBar(column, 28) >> 16 > 0xE0;
  };
  // Close to the largest 32-bit number (2,147,483,647), so even doubling it in 32 bits would
  // overflow when the filled part is worked out.
  me->hp = me->maxHp = 2'000'000'000;
  EXPECT_TRUE(redAt(255));
  // A quarter of the maximum: column 120 still lies in the filled part, column 255 doesn't.
  me->hp = 500'000'000;
  EXPECT_TRUE(redAt(120));
  EXPECT_FALSE(redAt(255));
  // A maximum of 0 must give an empty bar and not a division by zero, although hp is still 500
  // million.
  me->maxHp = 0;
  EXPECT_FALSE(redAt(120));
}

TEST_F(Hud, TextsThatFlyTogetherCanBeRead) {
  // All three start at the same point without a tick in between, so the distance of at least 10
  // has to come from startFlyText() itself.
  for (auto said : {"-104", "+18", "-7"}) startFlyText(said, me->x, me->y, 0, -2, 0);
  const auto& texts = getFlyTexts();
  for (std::size_t i = 0; i < 2; i++) EXPECT_GE(texts.at(i + 1).y - texts.at(i).y, 10);
}

TEST_F(Hud, ATickerTextMovesNoButton) {
  const auto places = [] { return std::array{gridArea(), statusBar(), trackerArrow()}; };
  rig.tick(3);
  const auto before = places();
  Info::addInfo("Thế giới: xin chào mọi người", 100, mFont::style10);
  rig.run(0.3);
  // Without a ticker on the screen the comparison below would hold for no reason.
  ASSERT_TRUE(Info::getCurrent());
  EXPECT_EQ(places(), before);
  const auto ticker = tickerRoom();
  for (auto& place : places()) EXPECT_FALSE(overlap(ticker, place));
}

TEST_F(Hud, ADoubleClickOpensWhatAClickOpens) {
  const auto shop = gridButton(gridFeatures().back());
  // Naming the pair's type lets the lambdas become function pointers, so one list can hold both
  // buttons.
  for (const auto& [button, isOpen] :
       {std::pair<Area, bool (*)()>(shop, [] { return GameCanvas::getMenu()->isShowing; }),
        {quickMenuButton(), [] { return isQuickMenuOpen; }}}) {
    rig.tap(button);
    // The second tap comes 0.2 seconds after the first and must not close what has just been
    // opened. After a pause of a second the same tap does close it.
    rig.run(0.2);
    rig.tap(button);
    rig.tick(2);
    EXPECT_TRUE(isOpen());
    rig.run(1);
    rig.tap(button);
    rig.tick(2);
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(Hud, HiddenInterfaceShowsOpenPanelsAndIgnoresTaps) {
  setInterfaceHidden(true);
  rig.tick(2);
  rig.tap(gridButton(gridFeatures()[4]));
  rig.tick(2);
  EXPECT_FALSE(isAnyPanelOpen());
  // At zoom 2 the screen is twice GameCanvas::width pixels wide, so this x is its centre; the y
  // lies 20 units below the top of a popup.
  const auto middle = [&] { return rig.machine.pixel(GameCanvas::width, getPopupY() * 2 + 40); };
  const int world = middle();
  rig.key(port::F1);
  rig.tick(2);
  ASSERT_TRUE(isAnyPanelOpen());
  // The colour differs from that of the bare world, so the panel is really painted and not merely
  // marked as open.
  EXPECT_NE(middle(), world);
}

TEST_F(Hud, EveryFlyTextEnds) {
  // Texts that stand still, rise or sink must all end, so their end can't depend on leaving the
  // screen. An age of -1 marks an entry that is no longer in use.
  for (int dy : {0, -2, 5}) startFlyText("-5", me->x, me->y, 0, dy, 0);
  rig.tick(40);
  for (auto& t : getFlyTexts()) EXPECT_EQ(t.age, -1);
}

TEST_F(Hud, BossNoticesEndWhenTheServerSendsNoMore) {
  // count is what the message announces and entries is what it really contains, which allows a
  // message that ends too early.
  const auto send = [&](int count, int entries) {
    link.send(Cmd::BossNotices, [&](myWriter& w) {
      w.writeByte(count);
      for (int i = 0; i < entries; i++) {
        w.writeUTF("Hỏa Kỳ Lân"), w.writeBoolean(false);
        w.writeInt(75), w.writeUTF("Rừng Aokigahara");
      }
    });
  };
  send(1, 1);
  rig.until(BossNotice::isShown);
  send(3, 1);  // this message ends too early, so the notice stays
  // The logged line is the sign that the broken message has been handled; checking earlier would
  // prove nothing.
  rig.until([&] { return rig.logged("[BOSS NOTICE] ") == 1; });
  EXPECT_TRUE(BossNotice::isShown());
  rig.run(13);
  EXPECT_FALSE(BossNotice::isShown());
}

TEST_F(Hud, ATextTooLongForItsPlaceIsCutWhereItFits) {
  auto& font = *mFont::style10;
  std::string endless;
  // This letter takes three bytes in UTF-8, so a cut at any byte could split it. The check for a
  // whole letter before the dots rules that out.
  for (int i = 0; i < 20'000; i++) endless += "ắ";
  const auto cut = hud::shortened(endless, font, 100);
  EXPECT_TRUE(cut.ends_with("ắ..."));
  EXPECT_LE(font.getWidth(cut), 100);
  // One more letter would be too wide, so the cut text is the longest that fits and not just a
  // short one.
  EXPECT_GT(font.getWidth("ắ" + cut), 100);
  EXPECT_EQ(hud::shortened("Xin chào", font, 100), "Xin chào");
}

TEST_F(Hud, ConnectionEndsAfterAMinuteWithoutMessages) {
  rig.pass(90);  // the server has never answered a request for boss notices, so silence doesn't end the connection
  EXPECT_TRUE(Session_ME::Get(0)->isConnected());
  // Even an empty list counts as an answer. From here on silence matters: after 50 seconds the
  // connection still stands, after 65 it is closed.
  link.send(Cmd::BossNotices, [](myWriter& w) { w.writeByte(0); });
  rig.pass(50);
  EXPECT_TRUE(Session_ME::Get(0)->isConnected());
  rig.pass(15);
  EXPECT_FALSE(Session_ME::Get(0)->isConnected());
}

// The tracker was last laid out when there was no party, so it has no rows for the members. Painting a party that was
// joined in the background must not crash the program.
TEST_F(Hud, APartyJoinedWhileAnotherAccountWasShownIsPainted) {
  rig.tick();
  rig.play(1, "Sasuke"), rig.show(1);
  trackerTab = 1;
  // link still belongs to account 0, although account 1 is the one being shown.
  link.send(Cmd::PartyMembers,
            [](myWriter& w) { w.writeBoolean(false), w.writeInt(5), w.writeByte(1), w.writeUTF("Ninja"); });
  // The party list is read inside account 0, since a plain call here would look at the account
  // that is shown.
  rig.until([&] { return rig.in(0, [] { return !getPartyMembers().isEmpty(); }); });
  ClientBootstrap::switchTab(0);
  rig.frame(0.001);  // paints account 0 before its next tick
}

// Some servers go on counting steps after the last one, until they report the task as done.
TEST_F(Hud, TaskWithTooManyStepsDoesNotHideOtherNotices) {
  // begun is the step named in the task message and more the number of step messages after it. In
  // the first case 1 + 1 = 2 lies behind the last index of two steps, so the last name must stay;
  // without any steps the text is empty.
  const struct {
    std::vector<std::string> steps;
    int begun, more;
    std::string told;
  } cases[] = {{{"Đi", "Về"}, 1, 1, "Về"}, {{"Đi", "Về"}, 2, 0, "Về"}, {{}, 0, 1, ""}};
  for (auto& c : cases) {
    tell(link, Cmd::Task, [&](myWriter& w) {
      w.writeShort(3), w.writeByte(c.begun), w.writeUTF("Việc"), w.writeUTF("");
      w.writeByte(std::int64_t(c.steps.size()));
      for (auto& step : c.steps) w.writeUTF(step);
    });
    for (int i = 0; i < c.more; i++) tell(link, Cmd::TaskStep);
    // The position in the table gives each round a friend of its own: Bạn0, Bạn1, Bạn2.
    const auto friendly = text("Bạn", &c - cases);
    tell(link, Cmd::PrivateChat, [&](myWriter& w) { w.writeUTF(friendly), w.writeUTF("Chào"); });
    // The reset makes sure that a value of 0 or more was written by the two ticks below and isn't
    // left from an earlier round.
    noticeRowX.fill(-1);
    rig.tick(2);
    EXPECT_EQ(getMainTaskStep(), c.told);
    EXPECT_GE(noticeRowX[0], 0) << "the block must still show the notice about a message of " << friendly;
  }
}

TEST_F(Hud, TrackerDescribesTasks) {
  // The current step is index 1, which has no name and a goal of 10; 3 of these are done.
  me->task = make<Task>(1, 1, "Bài học", "", Array<std::string>{"Đánh bù nhìn", ""}, Array<int>{-1, 10}, 3);
  EXPECT_EQ(getMainTaskStep(), "Đánh bù nhìn 3/10");  // a step without a name continues the step before it
  me->task = nullptr;
  me->taskId = 0;
  taskMaps = {{-1}};
  TileMap::mapNames = Array<std::string>(80, "Trường");
  EXPECT_EQ(getMainTaskStep(), "Nhận NV ở Trường");
  // Far behind the single row of taskMaps, so the answer must be an empty text and not an access
  // out of range.
  me->taskId = 300;
  EXPECT_EQ(getMainTaskStep(), "");
  me->taskId = 9;  // the next task is to join a class
  // Ten rows make index 9 the last valid one, which is the task tested next; 10 is then the first
  // id outside the tables.
  taskMaps = taskNpcs = Array<Array<int>>(10, Array<int>{-1});
  TileMap::mapNames[1] = "Làng Tre";
  EXPECT_EQ(getMainTaskStep(), "Vào lớp ở Làng Tre, Trường, Trường");
  constexpr int master = 9, ahead = 57;
  me->nClass = make<NClass>();
  me->nClass->classId = 1;
  EXPECT_EQ(getTaskMark(master), ahead);
  me->taskId = 10;  // there is no task 10
  EXPECT_EQ(getTaskMark(master), -1);
}

TEST_F(Hud, TheChatBoxKeepsLongLinesInsideAndCanBeUnfolded) {
  for (int i = 0; i < 30; i++)
    ChatSummary::add({"[TG]", "Sasuke", "một câu rất dài mà không ai đọc hết được cả", 11, 11, 11});
  // Thirty equal messages fold into equally many lines each, so their total would be a multiple of
  // 30. Exactly 50 shows that the list is limited.
  EXPECT_EQ(ChatSummary::getLines().size(), 50);
  // The tag and the sender are painted in front of the text, so their width counts towards the
  // room too.
  for (auto& line : ChatSummary::getLines())
    EXPECT_LE(mFont::style8->getWidth(text(line->tag, line->sender)) + line->text.width, chatTextWidth());
  const auto folded = chatBox();
  rig.tap(folded.x + folded.w - 8, folded.y + 8);
  EXPECT_TRUE(getIsChatSummaryExpanded());
  EXPECT_GT(chatBox().h, folded.h);
}

TEST_F(Hud, TheBagButtonTellsOfNewItemsUntilTheBagIsSeen) {
  UiNotice::markNotice();
  rig.tick();
  EXPECT_TRUE(UiNotice::hasNotice());
  openOwnCharPanel();
  rig.tick();
  EXPECT_FALSE(UiNotice::hasNotice());
  // The panel is still open here, so the new mark must not be reported, not even before the next
  // tick.
  UiNotice::markNotice();
  EXPECT_FALSE(UiNotice::hasNotice());
}

TEST_F(Hud, WithoutPicturesTheControlsAreStillThere) {
  for (auto* picture : {&hud::attack, &hud::attackHeld, &hud::button, &hud::buttonHeld}) *picture = HudImage("/none");
  // The attack button is laid out and painted only while the side menu is closed.
  isSideMenuOpen = false;
  const auto attack = layoutCombatHud().buttons[AttackButton];
  rig.tick();
  EXPECT_EQ(rig.machine.pixel((attack.x + 1) * 2, attack.y * 2), 0xB57830);
}

TEST_F(Hud, HuntOrderedByTheServerTakesOneMonsterAfterAnother) {
  link.send(Cmd::FocusMob, [](myWriter& w) { w.writeByte(-1), w.writeInt(400); });
  rig.until(getIsAreaHunt);
  Mob::arrMobTemplate = Array<Ref<MobTemplate>>(1, make<MobTemplate>());
  for (int x : {900, 150, 120})
    getMobs().addElement(
        make<Mob>(MobStart{.mobId = getMobs().size(), .currentHp = 1, .x = x, .status = Mob::STANDING}));
  // This monster is dead, but the animation of the last hit isn't over.
  getMobs().addElement(make<Mob>(MobStart{.mobId = 3, .x = 110, .status = Mob::HURT}));
  me->x = 100, me->y = 0, me->mp = 10;
  me->state = Char::STATE_STAND;
  setAutoAttackState(1);
  // Monsters are taken in the order of the list and not by distance: from x 100 the one at 150
  // comes before the one at 120. Then the search starts over, passing by the monster at 900 and
  // the dead one.
  for (int expected : {1, 2, 1}) {
    scanHuntTargets();
    ASSERT_TRUE(me->mobFocus);
    EXPECT_EQ(me->mobFocus.get()->mobId, expected);
    // The scan itself has put the player at the monster's home position.
    EXPECT_EQ(me->x, me->mobFocus.get()->homeX);
    // Clearing the focus stands for the monster's death; the next scan then has to choose another
    // one.
    me->mobFocus = nullptr;
  }
  me->mp = 0;
  // Without mana the scan must select nothing, although the same monsters are still there.
  scanHuntTargets();
  EXPECT_FALSE(me->mobFocus);

  // The game screen looks for the next monster. This one is too far away to be selected without a hunt.
  getMobs().removeAllElements();
  getMobs().addElement(make<Mob>(MobStart{.currentHp = 1, .x = 480, .status = Mob::STANDING}));
  me->mp = me->maxMp = 10;
  // The test doesn't call scanHuntTargets() this time, so only the running game can bring the
  // player to 480.
  rig.until([this] { return me->x == 480; });
}
}  // namespace
