// The pop-up menu, dialogs, the ticker and toasts.
#include "game/fight/revival.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "rig.h"
#include "screen/hud/Info.h"
#include "screen/hud/status_bar.h"
#include "ui/InfoItem.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"

namespace {
// Operates menus, dialogs, the ticker and toasts through taps, keys and ticks, and checks what was
// chosen or shown. open() builds a menu whose entries each add their own number to performed, so
// this list tells which entries ran, in what order and how often. Menus, dialogs and tickers
// belong to a tab, and rig.in() reaches those of a hidden one. Many tests let time pass between
// two inputs, because the menu treats quick successive taps differently from separate ones.
struct Overlays : testing::Test {
  Rig rig;
  std::vector<int> performed;

  // Entry i reports firstAction + i. A different firstAction, such as 11 or 50, makes the entries
  // of a second menu recognisable.
  Ref<Menu> open(int count, int firstAction = 1) {
    MyVector<Command> list;
    for (int i = 0; i < count; i++)
      list.addElement(make<Command>(text("Mục ", i), [=, this] { performed.push_back(firstAction + i); }));
    auto menu = GameCanvas::getMenu();
    menu->startAt(list);
    return menu;
  }
};

TEST_F(Overlays, DoubleClickOnACardChoosesNothingInTheNextMenu) {
  const auto menu = GameCanvas::getMenu();
  MyVector<Command> list;
  list.addElement(make<Command>("Thêm", [this] { open(3); }));
  menu->startAt(list);
  rig.run(1);
  const int x = GameCanvas::halfWidth, y = menu->menuY + 30;
  // The first tap opens the menu of three, and the second falls on a card of it only four ticks
  // later. It must choose nothing, but also leave the menu open.
  rig.tap(x, y), rig.tick(4), rig.tap(x, y), rig.tick(4);
  EXPECT_EQ(performed, std::vector<int>());
  EXPECT_TRUE(menu->isShowing);
  rig.run(0.4), rig.tap(x, y), rig.tick(4);
  // The middle of the screen lies on the middle one of three cards, whose number is 2.
  EXPECT_EQ(performed, std::vector<int>{2});
}

TEST_F(Overlays, APressBesideTheCardsThatSlidesOntoOneChoosesNothing) {
  const auto menu = open(2);
  rig.run(1);
  const int x = menu->menuX + 30, y = menu->menuY;
  // The press begins 40 above the cards and ends 30 below their upper edge. It must neither close
  // the menu, as a tap outside would, nor choose the card under the release.
  rig.press(x, y - 40), rig.drag(x, y + 10), rig.drag(x, y + 30), rig.release(x, y + 30);
  rig.tick(5);
  EXPECT_EQ(performed, std::vector<int>());
  EXPECT_TRUE(menu->isShowing);
  rig.run(1);
  rig.tap(x, y + 30);
  rig.tick(5);
  EXPECT_EQ(performed, std::vector<int>{1});
}

TEST_F(Overlays, AChoiceThatWasCancelledDoesNotFireTheNextMenu) {
  open(2);
  rig.run(0.2);
  // FIRE begins a choice that is not carried out at once, and the right soft key cancels it in the
  // meantime. If something of it were left, the menu opened next would perform its own entry,
  // number 11.
  GameCanvas::pressedKeys()[Key::FIRE] = true;
  rig.tick();
  GameCanvas::pressedKeys()[Key::RIGHT_SOFT] = true;
  rig.tick(4);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
  open(2, 11);
  rig.tick(5);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing);
  EXPECT_EQ(performed, std::vector<int>());
}

TEST_F(Overlays, AMenuOfAHiddenTabLeavesTheShownOneAlone) {
  rig.connect(2);
  auto menu = open(14);
  menu->scrollX = 100;
  rig.in(2, [&] { open(1, 50); });
  rig.tick(3);
  EXPECT_EQ(menu->scrollX, 100);
  rig.tap(menu->menuX + 400, menu->menuY + 30);
  rig.tick(3);
  // The tap is 400 from the menu's left edge and the menu is scrolled by 100. 500 / 64 gives entry
  // 7, whose number is 8. If the menu in tab 2 had reset the scrolling, it would be entry 6.
  EXPECT_EQ(performed, std::vector<int>{(400 + 100) / 64 + 1});
  EXPECT_TRUE(rig.in(2, [] { return GameCanvas::getMenu()->isShowing; }));
}

TEST_F(Overlays, RevivalMenuClosesWhenTheCharacterIsRevived) {
  rig.play();
  const auto own = Char::ownChar();
  own->hp = 0;
  rig.tick(5);
  GameScr::openRevivalMenu();
  rig.tick(5);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing);
  // Nothing is pressed here; the menu has to notice by itself that the character has hp again.
  own->hp = 10;
  rig.tick(5);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
}

TEST_F(Overlays, PressThatBeganBeforeTheMenuIsIgnored) {
  const auto menu = open(3);
  const int x = menu->menuX + 30, inside = menu->menuY + 30;
  // The menu was opened only to learn where its cards will be.
  menu->isShowing = false;
  // At the first height the release would choose a card, at the second it would close the menu.
  for (const int y : {inside, 100}) {
    rig.press(x, y), rig.tick();
    open(3);
    rig.run(0.5), rig.release(x, y), rig.run(0.5);
    EXPECT_TRUE(menu->isShowing) << "a press that began before the menu opened must not close it, at y " << y;
    EXPECT_EQ(performed, std::vector<int>())
        << "a press that began before the menu opened must choose nothing, at y " << y;
    menu->isShowing = false;
  }
  open(3), rig.tap(x, inside), rig.run(0.5);
  EXPECT_EQ(performed, std::vector<int>{1});
}

TEST_F(Overlays, TheWheelBringsTheRestOfALongMenu) {
  for (const int count : {3, 14}) {
    const auto menu = open(count);
    rig.tick();
    // The screen has two pixels for each unit of the menu's coordinates. The scroll bar is looked
    // for 3 units above the cards.
    const int x = (menu->menuX + 8) * 2, y = (menu->menuY - 3) * 2;
    EXPECT_EQ(rig.machine.pixel(x, y) == 0xFFD321, count == 14)
        << "a menu must have a scroll bar only if it has more entries than fit";
    GameCanvas::wheelTurned(-2);
    rig.tick();
    // Two steps of the wheel bring entry 2 to the place of the first card. The short menu has
    // nothing to scroll and stays.
    EXPECT_EQ(menu->indexAt(menu->menuX + 30, menu->menuY + 30), count == 14 ? 2 : 0);
    menu->isShowing = false;
  }
}

TEST_F(Overlays, ALongCaptionHasRoomForAllItsLines) {
  const auto menu = GameCanvas::getMenu();
  const auto heightWith = [&](const std::string& caption) {
    const auto command = make<Command>(caption);
    MyVector<Command> list;
    list.addElement(command);
    menu->isShowing = false;
    menu->startAt(list);
    EXPECT_GE(menu->itemHeight, command->subCaptions.size() * mFont::style11->getHeight()) << caption;
    return menu->itemHeight;
  };
  const int usual = heightWith("Mua");
  EXPECT_GT(heightWith("Đổi điểm tích lũy lấy trang bị thời trang vĩnh viễn của mùa giải trước"), usual);
  // The height must be worked out anew for each menu; one that only grew would still be too large
  // here.
  EXPECT_EQ(heightWith("Mua"), usual);
}

TEST_F(Overlays, OnlyATapOnOneItemChooses) {
  const struct {
    int from, to;
    // Cards begin every 64 units. A movement of 4 still counts as a tap, one of 6 does not. From
    // 58 to 65 the finger crosses to the next card, and 62 lies in the gap between two cards.
    std::vector<int> expected;
  } cases[] = {{30, 30, {1}}, {30, 34, {1}}, {30, 36, {}}, {58, 65, {}}, {62, 62, {}}};
  for (auto& c : cases) {
    performed.clear();
    auto menu = open(3);
    rig.tick();
    rig.press(menu->menuX + c.from, menu->menuY + 30);
    rig.drag(menu->menuX + c.to, menu->menuY + 30);
    rig.release(menu->menuX + c.to, menu->menuY + 30);
    rig.tick(3);
    EXPECT_EQ(performed, c.expected) << c.from << " to " << c.to;
    menu->isShowing = false;
    rig.run(0.5);  // the next tap must not count as a double click
  }
}

TEST_F(Overlays, AClickBetweenTwoTicksChoosesToo) {
  const auto menu = open(3);
  rig.tick();
  const float x = float(menu->menuX + 30) * 2, y = float(menu->menuY + 30) * 2;
  // Both events arrive before the next tick. A menu that only looked at the pointer's state once
  // per tick would miss the press. Events are in pixels, hence the doubled coordinates.
  for (const auto type : {port::Event::Type::PointerDown, port::Event::Type::PointerUp})
    rig.program.event({.type = type, .x = x, .y = y});
  rig.tick(4);
  EXPECT_EQ(performed, std::vector<int>{1});
}

TEST_F(Overlays, AnErrorAfterAWaitBoxStaysOpen) {
  auto update = [](int times) {
    for (int i = 0; i < times; i++) GameCanvas::getMsgDlg()->update();
  };
  GameCanvas::startWaitDlgNoCancel();
  update(10);
  GameCanvas::startOKDlg("Lỗi");
  // A wait box closes by itself after enough updates, as the end of this test shows. The error box
  // uses the same dialog, so the count of the wait box must not go on for it.
  update(600);
  EXPECT_TRUE(GameCanvas::getCurrentDialog());
  GameCanvas::startWaitDlgNoCancel();
  update(500);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(Overlays, CommandCanOpenItsDialogAgain) {
  int count = 0;
  const auto replace = [&] {
    count++;
    GameCanvas::startYesNoDlg("Câu hai", make<Command>("Có"), make<Command>("Không"));
  };
  auto dialog = GameCanvas::getMsgDlg();
  dialog->setInfo("Câu một", nullptr, make<Command>("OK", replace), nullptr);
  dialog->show();
  // Three keys at once could each trigger the command, but it must run a single time.
  GameCanvas::pressedKeys()[Key::FIRE] = GameCanvas::pressedKeys()[Key::LEFT_SOFT] =
      GameCanvas::pressedKeys()[Key::RIGHT_SOFT] = true;
  rig.tick(3);
  EXPECT_EQ(count, 1);
  // The command replaces the dialog it belongs to. If the dialog closed after running its command,
  // the new question would vanish with it.
  EXPECT_EQ(GameCanvas::getMsgDlg()->lines[0], "Câu hai");
}

TEST_F(Overlays, ALongTextFitsALowScreen) {
  GameCanvas::width = 322;
  GameCanvas::height = 182;
  GameCanvas::startOKDlg(mResources::accountNotVerified);
  // The long message may take at most 182 - 38 = 144 of the height.
  EXPECT_LE(GameCanvas::getMsgDlg()->boxHeight, 182 - 38);
}

TEST_F(Overlays, APromptInAHiddenTabTakesNoKeys) {
  rig.connect(2);
  auto ask = [] {
    GameCanvas::getInputDlg()->setInfo("?", make<Command>("OK", GameCanvas::endDialog), TField::INPUT_ANY);
    return GameCanvas::getInputDlg()->field;
  };
  auto shown = ask();
  rig.tick(2);
  // The prompt in tab 2 opens after the shown one, yet it must not take the keyboard until its tab
  // is shown.
  auto hidden = rig.in(2, ask);
  rig.type("abc");
  EXPECT_EQ(shown->text, "abc");
  EXPECT_EQ(hidden->text, "");
  rig.show(2);
  rig.tick(2);
  rig.type("xyz");
  EXPECT_EQ(hidden->text, "xyz");
}

TEST_F(Overlays, IdleTickerOfAnotherAccountDoesNotHideTheShownOne) {
  Info::addInfo("Máy chủ sắp bảo trì", 100, mFont::style10);
  for (int i = 0; i < 5; i++) {
    Info::update();
    // Tab 3 has no text. Its updates run between those of the shown tab and must not end the
    // other's text.
    rig.in(3, Info::update);
  }
  EXPECT_TRUE(Info::getCurrent());
  EXPECT_FALSE(rig.in(3, Info::getCurrent));
}

TEST_F(Overlays, TheTickerShowsEachTextInItsTurn) {
  struct TickerScreen : mScreen {
    // This screen paints nothing but the ticker, so the white pixels counted below come from its
    // text.
    void paint(mGraphics& g) override { Info::paint(g); }
    bool showsAccountStrip() const override { return false; }
  };
  GameCanvas::setCurrentScreen(make<TickerScreen>());
  GameCanvas::showHealthWarning = false;
  for (auto said : {"Bảo trì", "Chào mừng"}) {
    Info::addInfo(said, 10, mFont::style10);
    while (Info::getState() != 2) Info::update();
    rig.tick();
    int bright = 0;
    const auto room = GameScr::tickerRoom();
    for (int x = 0; x < 100; x++)
      for (int y = 0; y < 2 * room.h; y++) bright += rig.machine.pixel(2 * room.x + x, 2 * room.y + y) == 0xFFFFFF;
    // The loop after this check runs until the ticker is empty, so that the second text is not
    // joined to the first.
    EXPECT_GT(bright, 50) << said;
    while (Info::getCurrent()) Info::update();
  }
}

TEST_F(Overlays, TickerTextsThatBeginAlikeAreJoinedButNotWithoutEnd) {
  Info::addInfo("Naruto nhận được kiếm", 100, mFont::style10);
  Info::addInfo("Naruto nhận được đao", 100, mFont::style10);
  // The second text loses the beginning that both share, and only its rest is added after a comma.
  EXPECT_EQ(Info::getQueue().elementAt(0)->text, "Naruto nhận được kiếm, đao");
  for (int i = 0; i < 100; i++) Info::addInfo(text("Naruto nhận được vật phẩm số ", i), 100, mFont::style10);
  // Joining stops before a text gets longer than 500, and a new entry begins.
  EXPECT_GT(Info::getQueue().size(), 1);
  for (auto& item : Info::getQueue()) EXPECT_LE(length(item->text), 500);
}

TEST_F(Overlays, JoinedTickerTextsKeepTheirNumbersAndNames) {
  for (const auto [first, second, shown] :
       {std::array{"Naruto: kiếm giá 1000 xu", "Naruto: kiếm giá 1500 xu", "Naruto: kiếm giá 1000 xu, 1500 xu"},
        std::array{"longvuong1: bán áo", "longvuong2: mua áo", "longvuong1: bán áo, longvuong2: mua áo"}}) {
    Info::addInfo(first, 100, mFont::style10);
    Info::addInfo(second, 100, mFont::style10);
    // The texts of the first pair are still in the queue, so the last entry is the one to check.
    EXPECT_EQ(Info::getQueue().elementAt(Info::getQueue().size() - 1)->text, shown);
  }
}

TEST_F(Overlays, FifthToastRemovesTheOldest) {
  for (int i = 0; i < 4; i++) InfoMe::showSystemMessage(text("Tin ", i));
  // Gives the first four toasts time to appear before the fifth comes.
  for (int i = 0; i < 20; i++) InfoMe::update(GameScr::toastRoom());
  InfoMe::showSystemMessage("Tin 4");
  for (int i = 0; i < 8; i++) InfoMe::update(GameScr::toastRoom());
  ASSERT_EQ(InfoMe::getRows().size(), 4);
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Tin 4");
  // The newest toast is in row 0 and the oldest in the last row, so "Tin 0" is the one that went.
  EXPECT_EQ(InfoMe::getRows().elementAt(3)->text, "Tin 1");
  for (int i = 0; i < 200; i++) InfoMe::update(GameScr::toastRoom());
  EXPECT_TRUE(InfoMe::isEmpty());
}
}  // namespace
