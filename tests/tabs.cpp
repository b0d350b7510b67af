// Six accounts in one window: what one of them does or breaks must not affect the others.
#include "app/ClientBootstrap.h"
#include "app/PelqFloatingButton.h"
#include "base/random.h"
#include "buttons.h"
#include "game/people/zone_list.h"
#include "login/start_screen.h"
#include "panel/Panel.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "rig.h"
#include "screen/Screen.h"
#include "screen/menu/game_menu.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/camera.h"

namespace {
// tab<Counted>() gives the instance of the account in which it is called, so value starts at 0 in
// an account that has not set it.
struct Counted {
  int value = 0;
};

// A game screen that counts its updates and the input that it gets.
struct CountingScreen : GameScr::Screen {
  int updates = 0, heldSeen = 0, tapsSeen = 0;
  bool fails = false;
  void update() override {
    updates++;
    if (GameCanvas::heldKeys()[Key::D]) heldSeen++;
    if (GameCanvas::isPointerJustRelease()) tapsSeen++;
    if (fails) throw NullReference();
  }
  // Drops the pressed keys after an update, so that a press is not seen again. Held keys are
  // another state, which update() counts.
  void updateKey() override { GameCanvas::clearKeyPressed(); }
  void paint(mGraphics&) override {}
};
// Starts a game in the account and then puts the counting screen in its place. Both the instance
// of GameScr and the current screen belong to an account, so they must be set inside rig.in.
// Playing in another account does not show it: the account that was shown stays so.
Ref<CountingScreen> showCountingScreen(Rig& rig, int tab) {
  rig.play(tab);
  auto screen = make<CountingScreen>();
  rig.in(tab, [&] {
    GameScr::setCurrentInstance(screen);
    GameCanvas::setCurrentScreen(screen);
  });
  return screen;
}

TEST(Tabs, ValuesOfOneAccountAreNotVisibleInAnother) {
  Rig rig;
  // The exception passes through two nested accounts. Both calls must switch back on the way out,
  // which leaves tab 0 current, and the 7 that was stored in tab 3 must survive.
  EXPECT_THROW(ClientManager::runInTab(3,
                                       [] {
                                         tab<Counted>().value = 7;
                                         ClientManager::runInTab(5, [] { throw NullReference(); });
                                       }),
               NullReference);
  EXPECT_EQ(ClientManager::getCurrentTab(), 0);
  EXPECT_EQ(tab<Counted>().value, 0);
  int inside = 0, outside = -1;
  // A new thread starts in tab 0 and finds the 7 once it enters tab 3, so values belong to the tab
  // and not to the thread. Because outside starts at -1, the 0 proves that the thread has read it.
  std::thread([&] {
    outside = tab<Counted>().value;
    ClientManager::runInTab(3, [&] { inside = tab<Counted>().value; });
  }).join();
  EXPECT_EQ(inside, 7);
  EXPECT_EQ(outside, 0);
}

TEST(Tabs, OpeningAnAccountKeepsTheGameSpeedAndClosingOneRestoresIt) {
  Rig rig;
  // The value is in tenths above normal speed: 5 gives a scale of 1 + 5 / 10 = 1.5, and 10 gives
  // 2.
  const auto speedUp = [](int tenths) {
    ClientSettings::getPreferences().isGameSpeed = true;
    ClientSettings::getPreferences().gameSpeedValue = tenths;
    ClientSettings::applyGameSpeed();
  };
  speedUp(5);
  rig.show(2);
  EXPECT_EQ(rig.machine.host.clock.scale, 1.5);
  speedUp(10);
  // The clock is shared by the window, but the preferences belong to an account. When account 2
  // closes, the scale must return from 2 to the 1.5 of account 0.
  PelqFloatingButton::Close(2);
  EXPECT_EQ(rig.machine.host.clock.scale, 1.5);
}

TEST(Tabs, KeysAndTapsReachOnlyTheShownAccount) {
  Rig rig;
  auto shown = showCountingScreen(rig, 0), hidden = showCountingScreen(rig, 2);
  rig.hold('d');
  rig.tap(200, 150);
  rig.tick(3);
  EXPECT_GT(shown->heldSeen, 3);
  EXPECT_EQ(shown->tapsSeen, 1);
  // The hidden account does go on updating, so the zeros below mean that no input reached it and
  // not that it stood still.
  EXPECT_GT(hidden->updates, 3);
  EXPECT_EQ(hidden->heldSeen + hidden->tapsSeen, 0);
}

TEST(Tabs, FailingAccountDoesNotAffectOthersOrFloodTheLog) {
  Rig rig;
  auto shown = showCountingScreen(rig, 0), broken = showCountingScreen(rig, 1), last = showCountingScreen(rig, 5);
  broken->fails = true;
  const int before = last->updates;
  rig.run(9);
  // The account fails at each update for nine seconds, yet this leaves two entries. The log counts
  // accounts from 1, so tab 1 appears as 2.
  EXPECT_EQ(rig.logged("[Pelq BACKGROUND TAB 2] "), 2);
  // A background account updates about every 33 ms: 9 / 0.033 is about 273 updates. The failures
  // in tab 1 must not cost tab 5 more than two of them.
  EXPECT_NEAR(last->updates - before, 9 / 0.033, 2);
  EXPECT_GE(shown->updates, last->updates);
}

TEST(Tabs, DelayedLogoutEndsTheAccountThatRequestedIt) {
  Rig rig;
  rig.play(0), rig.play(1, "Naruto");
  GameScr::openMainMenu();
  press(mResources::gameMenu[4]);
  press(mResources::yes);
  // The logout was confirmed in account 0 but is still waiting. Another account is shown before it
  // happens, so the logout must remember its own account instead of taking the shown one.
  rig.show(1);
  rig.run(1.5);
  EXPECT_FALSE(rig.in(0, [] { return bool(as<GameScr::Screen>(GameCanvas::getCurrentScreen())); }));
  EXPECT_TRUE(as<GameScr::Screen>(GameCanvas::getCurrentScreen()));
}

TEST(Tabs, AnswerIsIgnoredAfterItsSessionHasEnded) {
  Rig rig;
  showCountingScreen(rig, 0);
  int answers = 0;
  // Returns the "yes" command itself. The test can then run it later, when its dialog or even its
  // session is gone.
  auto ask = [&] {
    GameCanvas::startYesNoDlg("?", make<Command>("yes", [&] { answers++; }), nullptr);
    return GameCanvas::getMsgDlg()->left;
  };
  auto answer = ask();
  rig.show(1);
  answer->performAction();
  EXPECT_EQ(answers, 0);
  rig.show(0);
  answer->performAction();
  EXPECT_EQ(answers, 1);
  answer = ask();
  // The new game runs in the same tab, so a comparison of tab numbers would accept the old answer.
  // It must be bound to the session in which the question was asked.
  rig.in(0, [] { GameCanvas::resetToLoginTab(); });
  rig.play(0);
  answer->performAction();
  EXPECT_EQ(answers, 1);
}

TEST(Tabs, ClosedAccountLosesItsConnectionAndCanBeOpenedAgain) {
  Rig rig;
  auto& first = rig.play(0);
  rig.show(1);
  PelqFloatingButton::Close(0);
  EXPECT_TRUE(first.isClosed());
  EXPECT_FALSE(rig.in(0, [] { return Session_ME::isCurrentConnected(); }));
  rig.show(0);
  EXPECT_EQ(ClientManager::getShownTab(), 0);
  EXPECT_TRUE(GameCanvas::getCurrentScreen());
}

TEST(Tabs, LostConnectionOfABackgroundAccountIsReported) {
  // The listener stays in the shared list after the test, so the text that it appends to must live
  // as long as the program.
  static std::string told;
  InfoMe::listeners.push_back([](const std::string& line, bool) { told += line; });
  Rig rig;
  rig.play();
  auto& hidden = rig.play(1, "Naruto");
  rig.show(0);
  rig.pass(1);
  hidden.cut();
  rig.until([] { return told.find("[2] Naruto: " + mResources::connectionLost) != told.npos; });
}

// In the list of accounts, the X that closes an account is beside its name. So the program asks before it closes an
// account that plays. The list stays open, so that the player can close another account.
TEST(Tabs, PlayingAccountIsClosedOnlyAfterAQuestion) {
  Rig rig;
  rig.play();
  rig.play(1, "Naruto");
  // Without a panel, the list hangs at the right edge from a third of the height. Its button is at
  // top + 12, and the X of the first other account at top + 40.
  const int right = GameCanvas::width, top = GameCanvas::height / 3;
  rig.tap(right - 60, top + 12);
  // The first round declines and the second agrees. The second tap on the X hits because the list
  // is still open after the first answer.
  for (const bool isAgreed : {false, true}) {
    rig.tap(right - 16, top + 40);
    const auto question = GameCanvas::getCurrentDialog();
    ASSERT_TRUE(question);
    EXPECT_TRUE(ClientManager::isTabReady(1));
    const auto& answer = isAgreed ? question->left : question->right;
    rig.tap(answer->x + 5, answer->y + 5);
    rig.tick();
    EXPECT_EQ(ClientManager::isTabReady(1), !isAgreed);
    EXPECT_FALSE(GameCanvas::getCurrentDialog());
  }
  rig.play(2, "Sasuke");
  rig.tap(right - 16, top + 40);
  ASSERT_TRUE(GameCanvas::getCurrentDialog());
  rig.show(2);
  rig.show(0);
  EXPECT_FALSE(GameCanvas::getCurrentDialog())
      << "the question must close when another account is shown, because it may be about that one";
}

// While a panel is open, the list of accounts is in the lower right corner and opens upwards.
struct StripBesidePanel : Rig {
  StripBesidePanel() {
    play();
    play(1, "Naruto");
    GameScr::openZonePanel();
    tick(2);
    // The rows stand above this button: y - 32 is the row of account 1.
    button = {GameCanvas::width - 50, GameCanvas::height - 12};
  }
  std::pair<int, int> button;
};

TEST(Tabs, ADoubleClickOnTheStripOpensNothingAndAQuestionDoesNotLockIt) {
  StripBesidePanel rig;
  const auto [x, y] = rig.button;
  rig.tap(x, y), rig.tap(x, y);
  EXPECT_EQ(ClientManager::getShownTab(), 0);
  EXPECT_FALSE(ClientManager::isTabReady(2));
  GameCanvas::ask("?", make<Command>(mResources::yes));
  // Lets enough time pass that the next tap does not count as part of the double click.
  rig.run(0.6);
  rig.tap(x, y), rig.tap(x, y - 32);
  EXPECT_EQ(ClientManager::getShownTab(), 1);
  // The question belongs to account 0 and must still be there after the switch to account 1.
  EXPECT_TRUE(rig.in(0, GameCanvas::getCurrentDialog));
}

TEST(Tabs, ADoubleClickClosesOneAccount) {
  Rig rig;
  rig.play();
  // These accounts are opened but do not play, so the X closes them without a question. The second
  // tap lands on the same spot, where it must not close account 2 as well.
  for (int tab : {1, 2}) ClientBootstrap::bootstrapTab(tab);
  const int right = GameCanvas::width, top = GameCanvas::height / 3;
  rig.tap(right - 60, top + 12);
  rig.tap(right - 16, top + 40), rig.tap(right - 16, top + 40);
  EXPECT_FALSE(ClientManager::isTabReady(1));
  EXPECT_TRUE(ClientManager::isTabReady(2));
}

TEST(Tabs, EscapeFoldsTheStripBeforeItClosesThePanelBelow) {
  StripBesidePanel rig;
  const auto [x, y] = rig.button;
  rig.tap(x, y);
  rig.key(port::Escape);
  EXPECT_TRUE(GameScr::getIsZonePanel());
  rig.tap(x, y - 32);  // where the other account was listed
  EXPECT_EQ(ClientManager::getShownTab(), 0);
}

TEST(Tabs, ListOfAccountsStaysOpenWhenAPanelCloses) {
  StripBesidePanel rig;
  const auto [x, y] = rig.button;
  rig.tap(x, y);
  GameScr::closeAllPanels();
  rig.tick(2);
  // The same position as while the panel was open. An open list must neither fold nor jump to its
  // usual place at a third of the height.
  rig.tap(x, y - 32);
  EXPECT_EQ(ClientManager::getShownTab(), 1);
}

TEST(Tabs, StripOfAccountsDoesNotCoverALongMenu) {
  Rig rig;
  rig.play();
  GameScr::openZonePanel();
  rig.tick(2);
  const auto isShown = [&] {
    int white = 0;  // pixels of the "+" beside the button
    // Pixels are counted at twice the game's coordinates, so these 40 by 40 pixels are 20 by 20
    // units in the lower right corner. The threshold of 10 ignores a few stray white pixels.
    for (int x = 10; x < 50; x++)
      for (int y = 10; y < 50; y++)
        white += rig.machine.pixel(GameCanvas::width * 2 - x, GameCanvas::height * 2 - y) == 0xFFFFFF;
    return white > 10;
  };
  EXPECT_TRUE(isShown());
  bool isChosen = false;
  MyVector<Command> rows;
  // All nine rows set the same flag, so the test does not depend on which of them lies under the
  // tap.
  for (int i = 0; i < 9; i++) rows.addElement(make<Command>("Sắp xếp", [&] { isChosen = true; }));
  GameCanvas::getMenu()->startAt(rows);
  rig.tick(20);
  EXPECT_FALSE(isShown());
  rig.tap(GameCanvas::width - 40, GameCanvas::height - 12);
  rig.tick(5);
  EXPECT_TRUE(isChosen);
}

TEST(Tabs, SoftKeysAreResetForTheNextGame) {
  Rig rig;
  rig.play();
  GameScr::instance()->left = make<Command>("Sắp xếp");
  GameCanvas::resetToLoginScr();
  rig.tick(2);
  EXPECT_FALSE(GameScr::instance()->left);
}

TEST(Tabs, AccountsCanBeOpenedShownAndClosedInAnyOrder) {
  Rig rig;
  // A fixed seed repeats the same taps in every run, so the round printed by a failed check can be
  // reached again.
  setRandomSeed(7);
  for (int i = 0; i < 80; i++) {
    if (randomInt(0, 4) == 0) rig.key(randomInt(0, 2) ? port::Escape : port::Enter);
    // Tap where the open list of accounts is, or just beside it.
    const int x = GameCanvas::width - 1 - randomInt(0, 140), y = GameCanvas::height / 3 + randomInt(0, 220);
    rig.tap(x, y);
    ASSERT_TRUE(GameCanvas::getCurrentScreen()) << i;
    ASSERT_TRUE(ClientManager::isTabReady(ClientManager::getShownTab())) << i;
  }
  // A failure inside an account is caught and logged, as with the broken screen above, so the
  // checks in the loop alone would not notice it.
  EXPECT_EQ(rig.logged("ERROR"), 0);
}

TEST(Tabs, OpeningAnAccountKeepsTheSoundSetting) {
  Rig rig;
  // Loads first, so that saving changes just the sound setting of account 1. That stored value
  // must not override the current sound when the account is shown.
  rig.in(1, [] {
    ClientSettings::load();
    ClientSettings::getPreferences().isSound = false;
    ClientSettings::save();
  });
  Sound::setEnabled(true);
  GameCanvas::lowGraphic = true;
  rig.show(1);
  EXPECT_TRUE(Sound::isEnabled());
  EXPECT_TRUE(GameCanvas::lowGraphic);
}

TEST(Tabs, TheReturnToLoginForgetsTheGame) {
  Rig rig;
  rig.play(0);
  // Leftovers of a game: an entry in the list of mobs and the loading state. Neither may keep the
  // login screen from appearing by the next tick.
  GameScr::getMobs().addElement(nullptr);
  GameCanvas::setLoading(true);
  GameCanvas::resetToLoginScr();
  rig.tick();
  EXPECT_TRUE(GameScr::getMobs().isEmpty());
  EXPECT_FALSE(ClientManager::currentContext().isLoggedIn);
  EXPECT_TRUE(as<SelectServerScr>(GameCanvas::getCurrentScreen()));
}
}  // namespace
