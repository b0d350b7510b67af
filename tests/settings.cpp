// The settings panel and the game menu, by taps and keys.
#include "game/settings/settings.h"
#include "auto/bag/AutoLoot.h"
#include "buttons.h"
#include "game/character/char_panel.h"
#include "game/character/own_state.h"
#include "game/settings/rows.h"
#include "game_server.h"
#include "login/account.h"
#include "map/canvas_background.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "screen/hud/hud_areas.h"
#include "screen/menu/account_protection.h"
#include "screen/menu/game_menu.h"
#include "screen/menu/quick_menu.h"
#include "server_role.h"
#include "settings_panel.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/NClass.h"

namespace {
using P = Preferences;
namespace r = mResources;

// The settings of an account are there again after a restart, and no other account has them.
TEST_F(SettingsPanel, EachAccountKeepsItsOwnSettings) {
  // Each case names a switch by its tab and its visible title, and the member of Preferences it
  // must change. One switch from each part of the table is enough to show that taps, storage and
  // loading agree on the same field.
  struct Case {
    Settings::Tab tab;
    std::string title;
    bool P::*field;
  };
  const Case cases[] = {{Settings::General, r::optionNight, &P::isNightMode},
                        {Settings::General, r::optionHideChatSummary, &P::isPaintChatSummary},
                        {Settings::General, r::optionKeepPanels, &P::isChangeMapSameUI},
                        {Settings::Auto, r::optionAutoPotential, &P::isAutoPotential},
                        {Settings::Auto, r::optionBurnAndHide, &P::isAutoBurnAndHide},
                        {Settings::Auto, r::optionFreeZone, &P::TanSatMapTrong},
                        {Settings::Battle, "Đánh TA", &P::IsTinhAnh},
                        {Settings::Battle, "Đánh theo ID", &P::DanhQuaiTheoId},
                        {Settings::Advanced, "Auto PK", &P::AutoPkDanhSach},
                        {Settings::Advanced, "Tự mua CĐK", &P::AutoMuaCamDiaKhu}};
  rig.connect(1);
  // A default-constructed Preferences is the reference, so the test relies on the account starting
  // with default settings. One tap must then move each switch away from its default.
  const P before;
  for (auto& [tab, title, field] : cases) {
    open(tab);
    tap(title);
    EXPECT_NE(preferences().*field, before.*field) << title;
  }
  // Both tabs are first reset to defaults in memory, so whatever differs after load() came from
  // storage. Tab 0 must get its ten switched values back, so its comparison with the defaults is
  // false, while tab 1 must still match them, because it belongs to another account.
  for (int tab : {0, 1}) {
    rig.in(tab, [&] {
      preferences() = {};
      ClientSettings::load();
      for (auto& c : cases) EXPECT_EQ(preferences().*c.field == before.*c.field, tab == 1) << c.title;
    });
  }
}

// The first tap of a double click can open a panel or a screen, and the second then lands on
// whatever appeared under the same spot. The test does this once with the quick menu and once
// within the panel, and compares the stored settings.
TEST_F(SettingsPanel, DoubleClickThatOpensThePanelSwitchesNothing) {
  const auto doubleClick = [&](const Area& place) {
    // The pause keeps this pair of taps apart from earlier ones. Within the pair the gap is just
    // 0.1 seconds.
    rig.run(1);
    rig.tap(place), rig.run(0.1), rig.tap(place), rig.tick(3);
  };
  // The comma expression saves first, so the returned string shows the switches as they are in
  // memory now and not as they were last stored.
  const auto stored = [] { return ClientSettings::save(), RMS::loadString("ClientSettingsV1"); };
  const auto before = stored();
  const auto entries = GameScr::getQuickMenuItems();
  rig.tap(GameScr::quickMenuButton());
  // The last entry of the quick menu is taken as the one for the settings, and the assertion below
  // confirms it. If entries are reordered, this index must follow.
  doubleClick(GameScr::quickMenuEntry(int(entries.size()) - 1));
  ASSERT_TRUE(GameScr::getIsSettingsPanel());
  EXPECT_EQ(stored(), before);

  // The first click of this double click opens another screen. The second one must change nothing there.
  open(Settings::Advanced);
  // The panel is laid out in three columns with a margin of 12 on both sides, hence the 24. The
  // area below is the last 40 pixels of the second column, as 12 + 2 * width is where that column
  // ends.
  const int width = (GameScr::getPopupWidth() - 24) / 3;
  doubleClick({GameScr::getPopupX() + 12 + 2 * width - 40, GameScr::getSettingsTop() + 180, 40, 26});
  EXPECT_FALSE(GameCanvas::getCurrentScreen() == GameScr::instance());
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  EXPECT_EQ(stored(), before);
}

// This switch spends all saved points at once, and they can't be taken back. So it asks first.
TEST_F(SettingsPanel, SavedPointsAreSpentByItselfOnlyAfterAQuestion) {
  // The refusal comes first because agreeing uses up the 65 points. After a refusal the points are
  // intact and no request has left, so the same tap must ask again in the second pass.
  Char::ownChar()->nClass = make<NClass>();
  Char::ownChar()->nClass->classId = 1;
  Char::ownChar()->potentialPoints = 65;
  for (const bool isAgreed : {false, true}) {
    open(Settings::Auto);
    tap(r::optionAutoPotential);
    const auto question = as<MsgDlg>(GameCanvas::getCurrentDialog());
    ASSERT_TRUE(question);
    (isAgreed ? question->left : question->right)->performAction();
    GameScr::closeAllPanels();
    rig.tick(3);
    EXPECT_EQ(requestsOf(link, Cmd::PotentialPoints).size(), isAgreed ? 1 : 0);
    EXPECT_EQ(Char::ownChar()->potentialPoints, isAgreed ? 0 : 65);
  }
}

// Covers the ways to set a limit: typing after a tap on its box, typing after F1 on the selected
// row, and stepping with Left and Right. The steps build on each other's values, so their order
// matters.
TEST_F(SettingsPanel, ValuesAreTypedOrStepped) {
  open(Settings::Auto);
  tap(r::optionHpBelow, true);
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "while potions are not used automatically, their limit cannot be set";
  tap(r::optionHpBelow);
  // Starting from 20, the inputs "95", "" and "4x" must leave the value alone, and "45" is the
  // first one taken over. Rejected inputs come first so that 20 stays the expected value for all
  // of them.
  for (auto [typed, percent] : {std::pair{"95", 20}, {"", 20}, {"4x", 20}, {"45", 45}}) {
    tap(r::optionHpBelow, true);
    answer(typed);
    EXPECT_EQ(preferences().aHpValue, percent) << typed;
    // A rejected input may leave a dialog open, which would be in the way of the next tap.
    GameCanvas::endDialogs();
  }
  rig.run(0.3);  // the player presses the next key a moment later
  rig.key(port::Right);
  // One step to the right adds ten to the typed value, from 45 to 55, and does not jump to a round
  // number.
  EXPECT_EQ(preferences().aHpValue, 55);
  // Down selects the row of the next limit, whose switch is still off. Enter turns it on, and from
  // then on Left and Right change its value.
  rig.key(port::Down);
  rig.key(port::Enter);
  EXPECT_TRUE(preferences().isAMP);
  for (int i = 0; i < 3; i++) rig.key(port::Left);
  EXPECT_EQ(preferences().aMpValue, 10);
  rig.key(port::F1);
  answer("33");
  EXPECT_EQ(preferences().aMpValue, 33);
  preferences().aFoodValue = 5;  // between two choices of the setting, which are 1, 10, 20 and so on
  rig.run(0.3);
  rig.key(port::Down);
  // From 5, a step down must land on the next lower choice, 1. Subtracting ten as in the rows
  // above would give -5.
  rig.key(port::Left);
  EXPECT_EQ(preferences().aFoodValue, 1);
}

// On a row with a value, Left and Right change that value. On the check boxes of this tab they
// move between columns instead, and must not switch the boxes they pass.
TEST_F(SettingsPanel, MovingToTheNextColumnSwitchesNothing) {
  open(Settings::General);
  GameScr::setPanelFocus(1);
  GameScr::setListSelect(0);
  const auto stored = [] { return ClientSettings::save(), RMS::loadString("ClientSettingsV1"); };
  const auto before = stored();
  // Three steps each way have to end on row 0 again, so movement to the left must undo movement to
  // the right. The check in between proves that the selection moved at all, as otherwise unchanged
  // settings would mean nothing.
  for (int i = 0; i < 3; i++) rig.key(port::Right);
  EXPECT_GT(GameScr::getListSelect(), 0);
  for (int i = 0; i < 3; i++) rig.key(port::Left);
  EXPECT_EQ(GameScr::getListSelect(), 0);
  EXPECT_EQ(stored(), before);
  EXPECT_FALSE(Sound::isEnabled());
}

TEST_F(SettingsPanel, EveryRowIsExplainedInOneLineOfTheSmallestWindow) {
  // The width in pixels that a hint may take up, measured with the font style15.
  constexpr int room = 455;
  for (int language : {mResources::ENGLISH, mResources::VIETNAMESE}) {
    mResources::setLanguage(language);
    for (int tab = 0; tab < Settings::tabCount; tab++) {
      open(Settings::Tab(tab));
      // With no row selected, hint() returns the text for the whole tab. An index past the last
      // row gives the same text, which is how the loop below finds the end without knowing the
      // number of rows.
      GameScr::setListSelect(-1);
      const auto ofAll = settings::hint();
      int rows = 0;
      for (;; rows++) {
        GameScr::setListSelect(rows);
        const auto hint = settings::hint();
        if (hint == ofAll) break;  // there are no more rows
        EXPECT_FALSE(hint.empty()) << tab << ": " << rows;
        EXPECT_LE(mFont::style15->getWidth(hint), room) << hint;
      }
      // A row whose hint equals the text of the tab would end the loop early, and the rows after
      // it would go unchecked. This lower bound catches a loop that stops too soon.
      EXPECT_GT(rows, 10) << tab;
    }
  }
}

TEST_F(SettingsPanel, ThePointerSelectsARowWithoutChangingIt) {
  open(Settings::General);
  const auto before = settings::hint();
  // Moving the pointer over a row has to select it, which shows in the hint, while the switch of
  // that row stays off.
  rig.drag(GameScr::getPopupX() + 30, GameScr::getSettingsTop() + 45);
  EXPECT_EQ(settings::hint(), mResources::hintNight);
  EXPECT_NE(settings::hint(), before);
  EXPECT_FALSE(preferences().isNightMode);
  // Changing the tab must also replace the hint, so that it doesn't keep describing a row of the
  // tab before.
  rig.tap(GameScr::panelTabArea(Settings::Loot, Settings::tabCount));
  EXPECT_TRUE(settings::hint().starts_with("Nhặt ")) << settings::hint();
}

TEST_F(SettingsPanel, AProtectedAccountSpendsNothingByItself) {
  // State 1 is a locked account, the one that is offered "unlock" in the menu test below. Taps on
  // the three switches for potions and food must then have no effect.
  GameScr::setAccountLockState(1);
  open(Settings::Auto);
  for (auto& title : {r::optionHpBelow, r::optionMpBelow, r::optionFoodBelow}) tap(title);
  EXPECT_FALSE(preferences().isAHP || preferences().isAMP || preferences().isAFood);
}

// The code must never be readable on the screen. The entries of the menu depend on whether there is a code and
// whether the account is locked.
TEST_F(SettingsPanel, ProtectionCodeIsHiddenWhileTyping) {
  // State 0 has no code yet, so one can only be activated. State 1 has a code and is locked, and
  // state 2 has a code but is unlocked, so "unlock" is missing there.
  const std::pair<int, std::vector<std::string>> cases[] = {{0, {r::activate}},
                                                            {1, {r::unlock, r::removeProtection, r::changePassword}},
                                                            {2, {r::removeProtection, r::changePassword}}};
  for (auto& [state, captions] : cases) {
    GameScr::setAccountLockState(state);
    GameCanvas::getMenu()->isShowing = false;
    GameScr::openAccountProtection();
    EXPECT_EQ(menuEntries(), captions) << state;
  }
  // The menu of the last case, state 2, is still open here, because the loop closes the menu
  // before it opens the next one and not afterwards.
  press(r::removeProtection);
  EXPECT_EQ(GameCanvas::getInputDlg()->field->inputType, TField::INPUT_PASSWORD);
  answer("123456");
}

TEST_F(SettingsPanel, NewProtectionCodeIsTypedTwice) {
  const auto sent = [&] { return requestsOf(link, Cmd::ActivateProtection).size(); };
  GameScr::setAccountLockState(0);
  GameScr::openAccountProtection();
  press(r::activate);
  GameCanvas::getCurrentDialog()->left->performAction();
  sent();
  answer("123456");
  answer("123457");
  EXPECT_EQ(shownText(), r::passwordsDiffer);
  EXPECT_EQ(sent(), 0u);
  // Closing the message leads back to the field for the repetition. The first code is kept, so
  // typing "123456" once more completes the pair and sends a single request.
  GameCanvas::endDialog();
  answer("123456");
  EXPECT_EQ(sent(), 1u);
}

TEST_F(SettingsPanel, TheLandscapeComesBackWithFullGraphicsInEveryTab) {
  rig.play(1, "Naruto");
  GameScr::toggleLowGraphics();
  // Both tabs load their background between the two toggles, while graphics are reduced. The
  // second toggle therefore has to bring the landscape back in both, not just in the tab that is
  // shown.
  for (int tab : {0, 1}) rig.in(tab, [] { GameCanvas::loadBackground(4); });
  GameScr::toggleLowGraphics();
  for (int tab : {0, 1}) {
    rig.show(tab);
    rig.until(GameCanvas::isBgReady);
  }
}

// A confirmed logout is for the account that was shown then, even if the player switches to another one.
TEST_F(SettingsPanel, LogoutEndsOnlyItsAccount) {
  rig.play(1, "Naruto");
  rig.show(1);
  GameScr::openMainMenu();
  press(mResources::gameMenu[4]);
  // The command is kept and run while tab 1 is shown, and tab 0 is shown right after it with no
  // tick between. The logout thus has to remember its tab instead of using the current one two
  // seconds later.
  const auto yes = GameCanvas::getCurrentDialog()->left;
  yes->performAction();
  rig.show(0);
  rig.run(2);
  EXPECT_EQ(GameCanvas::getCurrentScreen(), GameScr::instance());
  EXPECT_NE(rig.in(1, [] { return GameCanvas::getCurrentScreen(); }), rig.in(1, GameScr::instance));
}

TEST_F(SettingsPanel, OnlyAGuestCanRegisterFromTheMenu) {
  Char::ownChar()->level = 10;
  for (const std::string name : {"naruto", "tmpusr1"}) {
    Account::use({name});
    GameScr::openMainMenu();
    // The expected value comes from isGuest() itself. The test ties the menu entry to the kind of
    // account and leaves open which names count as guests.
    EXPECT_EQ(bool(offered(r::accountVerification)), Account::current().isGuest()) << name;
    GameCanvas::getMenu()->isShowing = false;
  }
}

TEST_F(SettingsPanel, DyingFromTheMenuNeedsAConfirmation) {
  const auto own = Char::ownChar();
  own->state = Char::STATE_STAND, own->hp = own->maxHp = 10;
  GameScr::openMainMenu();
  press(mResources::gameMenu[20]);
  // Choosing the entry may only ask. The goodbye in chatPopup shows whether the action has
  // started, so it must be missing before "yes" and present after it.
  EXPECT_FALSE(own->chatPopup);
  press(mResources::yes);
  EXPECT_TRUE(own->chatPopup) << "the character must say goodbye before it dies";
}

// With the setting "Keep panels open", the settings and the character's own panel open again after a map change, just
// as they were, until the player closes them.
TEST_F(SettingsPanel, APinnedPanelComesBackAfterAMapChange) {
  Char::ownChar()->state = Char::STATE_STAND;
  // The lambda owns its counter, which is why it is mutable. Each call enters a map with a new id,
  // starting at 1, so it is a real change of map each time.
  auto changeMap = [&, id = 1]() mutable {
    const game_server::Map next{.id = id++};
    tell(link, Cmd::MapEntry, next.entry());
    tell(link, Cmd::MapTemplate, next.allTiles());
    rig.until([] { return !GameCanvas::isLoading(); });
    Char::ownChar()->hp = 100;
    rig.tick(2);
  };
  // The pass without pinning comes first, so its panels must be gone before the pinned pass, whose
  // last panel stays open for the checks after the loop.
  for (const bool isPinned : {false, true}) {
    preferences().isChangeMapSameUI = isPinned;
    GameScr::openOwnCharPanel();
    changeMap();
    EXPECT_EQ(GameScr::getIsCharPanel(), isPinned);
    open(Settings::Auto);
    rig.key(port::Down);
    changeMap();
    EXPECT_EQ(GameScr::getIsSettingsPanel(), isPinned);
  }
  // The reopened panel must keep its tab and its row. The row is 1 because a single Down was
  // pressed after opening.
  EXPECT_EQ(GameScr::getSettingsTab(), Settings::Auto);
  EXPECT_EQ(GameScr::getListSelect(), 1);
  // Closing by the player ends the pinning too: after two more ticks no panel may have come back,
  // although the setting is still on.
  GameScr::instance()->right->performAction();
  rig.tick(2);
  EXPECT_FALSE(GameScr::isAnyPanelOpen());

  // The scroll position survives closing the panel, but belongs to the tab it was made in, so
  // another tab starts at 0.
  GameScr::openOwnCharPanelAt(CharTab::Information);
  for (int i = 0; i < 3; i++) rig.key(port::Down), rig.run(0.5);
  const int offset = panel::rows().offset();
  EXPECT_GT(offset, 0);
  GameScr::closeAllPanels();
  rig.tick(2);
  EXPECT_EQ(panel::rows().offset(), offset);
  GameScr::showCharTab(CharTab::Skills);
  EXPECT_EQ(panel::rows().offset(), 0);
}
}  // namespace
