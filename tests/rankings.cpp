// The rankings as a player reads them, with the test as the server.
#include <optional>

#include "game/events/Ranking.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "rig.h"
#include "server_role.h"

namespace {
// Plays the server for the ranking panel and checks what the panel accepts, draws and requests. A
// test opens the panel, sends the list of tabs and then a page built from a Page, whose defaults
// describe a valid reply and whose changed fields make it faulty. The results are read from
// outside: through the row selection, the pixels of the popup or the requests that reach the link.
// The tabs have to be sent before a page, as the tests do throughout.
constexpr int idMagic = 0x524B0101, powerMagic = 0x50575231;

struct Page {
  int rows = 15, columns = 4;
  std::optional<int> tab;  // the tab that the reply names; none: the reply names no tab
  // A negative ids means that the count sent equals rows; a negative powers leaves out the last
  // block together with trailer. Other values change the announced count but not the data: with
  // ids = 3, the reply claims 3 ids and still carries 15.
  int magic = idMagic, ids = -1, powers = -1, trailer = powerMagic;
};

struct Rankings : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  void send(const Peer::WriteBody& fill) {
    tell(link, Cmd::Rankings, [&](myWriter& w) { fill(w); });
    rig.tick(3);
    rig.run(0.1);
  }
  void sendTabs() {
    send([](myWriter& w) {
      w.writeByte(0), w.writeByte(3);
      for (const char* name : {"A", "", "C"}) w.writeUTF(name), w.writeByte(0);
    });
  }
  void sendPage(const Page& p) {
    // The leading 1 marks a page, where sendTabs writes 0. A row has three strings whatever
    // p.columns says, so that field changes just the headings and their count.
    send([&](myWriter& w) {
      w.writeByte(1), w.writeByte(0), w.writeUTF(""), w.writeByte(p.columns);
      for (int i = 0; i < p.columns; i++) w.writeUTF("C");
      w.writeByte(p.rows);
      for (int i = 0; i < p.rows; i++) {
        w.writeInt(i + 1), w.writeByte(1), w.writeUTF(text("N", i));
        for (int k = 0; k < 3; k++) w.writeUTF("7");
      }
      if (!p.tab) return;
      w.writeInt(p.magic), w.writeByte(*p.tab), w.writeByte(0), w.writeByte(p.ids < 0 ? p.rows : p.ids);
      for (int i = 0; i < p.rows; i++) w.writeInt(i);
      if (p.powers < 0) return;
      w.writeInt(p.trailer), w.writeByte(p.powers);
      for (int i = 0; i < p.rows; i++) w.writeLong(5);
    });
  }
  // True if the page is shown. Only then does the down key select a row.
  bool isShown() {
    // Clears the selection first, since one left from an earlier page would count as a shown page.
    panel::rows().select(-1);
    rig.key('s'), rig.tick(3);
    return panel::rows().selected() >= 0;
  }
};

TEST_F(Rankings, OnlyAValidPageOfTheChosenTabIsShown) {
  const struct {
    Page page;
    bool isShown;
  } cases[] = {{{.tab = 0}, true},
               {{.tab = 1}, false},
               {{.tab = 0, .powers = 15}, true},
               {{.columns = 0}, false},
               {{.columns = 11}, false},
               {{.tab = 0, .magic = 5}, false},
               {{.tab = 0, .ids = 3}, false},
               {{.tab = 0, .powers = 3}, false},
               {{.tab = 0, .powers = 15, .trailer = 5}, false},
               {{}, true}};
  for (auto& c : cases) {
    Ranking::Open();
    sendTabs();
    sendPage(c.page);
    EXPECT_EQ(isShown(), c.isShown) << &c - cases;
  }
}

TEST_F(Rankings, TableShowsTheColumnsThatFit) {
  Ranking::Open();
  sendTabs();
  const auto picture = [&](int columns) {
    // This page names no tab, so it ends after the rows. Pixels are read at twice the popup
    // coordinates. Four columns fit: three give another picture, while 5 and 10 must look exactly
    // like 4.
    sendPage({.columns = columns});
    std::vector<int> pixels;
    for (int x = 0; x < GameScr::getPopupWidth() * 2; x++)
      for (int y = 0; y < 200; y++)
        pixels.push_back(rig.machine.pixel(GameScr::getPopupX() * 2 + x, GameScr::getPopupY() * 2 + y));
    return pixels;
  };
  const auto four = picture(4);
  EXPECT_NE(picture(3), four);
  for (int columns : {5, 10}) EXPECT_EQ(picture(columns), four) << columns;
}

TEST_F(Rankings, LostReplyIsNotConfusedWithTheNextOne) {
  Ranking::Open();
  sendTabs();
  rig.keys({port::Right});  // the page of the first tab never comes
  sendPage({});             // names no tab, so it may be the page of the first tab
  EXPECT_FALSE(isShown());
  rig.keys({port::Left, port::Right});
  // After 16 seconds the unanswered requests no longer make a page without a tab ambiguous, so the
  // one for the tab chosen next is accepted.
  rig.machine.skip(16000);
  rig.keys({port::Right});
  sendPage({});
  EXPECT_TRUE(isShown());
}

TEST_F(Rankings, TapOnTheShownTabRequestsItsPageAgain) {
  Ranking::Open();
  sendTabs();
  // Takes the requests made so far, so that the check below sees those caused by the tap.
  requestsOf(link);
  rig.tap(GameScr::getPopupX() + 20, GameScr::getPopupY() + 24);  // taps the tab that is shown already
  rig.tick(12);
  const auto asked = requestsOf(link, Cmd::Rankings);
  EXPECT_TRUE(std::ranges::any_of(asked, [](auto& r) { return r.body == Bytes{3, 1, 0, 0}; }));
}

TEST_F(Rankings, ReplyForAClosedPanelIsNotUsedForALaterOne) {
  Ranking::Open();
  sendTabs();
  GameScr::closeAllPanels();
  sendPage({});
  Ranking::Open();
  sendTabs();
  sendPage({});
  EXPECT_TRUE(isShown());
}

// Six of the fifteen rows fit on a page. The last page shows the last six.
TEST_F(Rankings, PagesAreTurnedByKeysAndFollowTheSelection) {
  const struct {
    // With 15 rows, 'd' moves the top row from 0 to 6 and then to 9, where it stays. From there
    // 'a' leads to 6, not to 9 - 6 = 3. Eight presses of 's' move the selection beyond the first
    // six rows, so the second page appears.
    std::vector<int> keys;
    const char* first;  // the name in the top row
  } cases[] = {{{'a'}, "N0"},
               {{'d'}, "N6"},
               {{'d', 'd', 'd'}, "N9"},
               {{'d', 'd', 'a'}, "N6"},
               {{'s', 's', 's', 's', 's', 's', 's', 's'}, "N6"}};
  for (auto& c : cases) {
    Ranking::Open();
    sendTabs();
    sendPage({.tab = 0});
    for (int key : c.keys) rig.keys({key});
    // Empties the record of requests; the tap on the top row then reveals its name through the
    // player that is asked for.
    askedFor(link);
    rig.tap(GameScr::getPopupX() + GameScr::getPopupWidth() - 80, GameScr::getPopupY() + 50);
    rig.tick(2);
    EXPECT_EQ(askedFor(link), text("ViewPlayer:0:2", c.first)) << &c - cases;
  }
}

TEST_F(Rankings, PlayersAreLookedUpAndClansAreNot) {
  for (int tab : {0, 2}) {
    Ranking::Open();
    sendTabs();
    for (int i = 0; i < tab; i++) rig.keys({port::Right});
    sendPage({.tab = tab});
    askedFor(link);
    rig.keys({'s', port::Enter});
    EXPECT_EQ(askedFor(link), tab == 0 ? "ViewPlayer:0:2N0" : "");
    EXPECT_TRUE(GameScr::getIsRankingPanel()) << "the ranking must stay open until the reply has come";
  }
}
}  // namespace
