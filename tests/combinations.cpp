// Combines everything that the player may be doing (situations) with everything that may happen meanwhile (events).
// After each event: typed text is still there and can be continued; everything that is open can be closed; the
// character can walk and open its bag, or ask to be revived; items and money are what the server has said; automatic
// play goes on; no unexpected request was sent; and another account hasn't changed.
// PELQ_CROSS=all runs all combinations. Otherwise each event is combined with a quarter of the situations.
#include <cstdlib>
#include <set>

#include "auto/auto_attack.h"
#include "game/character/char_panel.h"
#include "game/events/activities.h"
#include "game/events/welfare.h"
#include "game/goods/lucky_wheel.h"
#include "game/goods/trade.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "game/tasks/task_panel.h"
#include "game/workshop/staging.h"
#include "hunter.h"
#include "login/Reconnect.h"
#include "login/account.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/info_box.h"
#include "screen/menu/game_menu.h"
#include "social/ChatTextField.h"
#include "social/chat_line.h"
#include "social/messages/open_messages.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/characters/own_action.h"

namespace {
// Runs one GoogleTest case per event and repeats the event in one situation after another on the
// same fixture. combineWith() resets the game, begins the situation, throws away the requests made
// so far, lets the event happen and then checks the requests, the fight, the player's controls and
// the other account, in that order. The goods left in the first situation, standing, are the
// measure for the others. The test plays the server itself: tell() sends its messages, and link
// and neighbour give the requests of the two accounts.
constexpr int potion = 300, sword = 301, stone = 0, partner = 7, otherMap = 3, neighbourMap = 4;
constexpr const char* typed = "167";

// Requests that the program may send without a command by the player.
using Requests = std::initializer_list<int>;
constexpr int step = firstByte(Cmd::Step), leaveTrade = firstByte(Cmd::Close),
              toVillage = firstByte(Cmd::ReturnToVillage), mapTiles = firstByte(Cmd::MapTemplate),
              offlineTraining = firstByte(Cmd::OfflineTraining), bossNotices = firstByte(Cmd::BossNotices);
// Situation and Event store a std::initializer_list, and a copy of one only points to the same
// elements. These lists are therefore named constants that live as long as the tables.
constexpr Requests fighting = {Hunter::attack, toVillage}, trading = {leaveTrade}, reading = {bossNotices},
                   arriving = {mapTiles, offlineTraining, step};

struct Crossings;
struct Situation {
  const char* name;
  void (*begin)(Crossings&);
  bool isTyping = false;
  Requests expectedRequests = {};
};
struct Event {
  const char* name;
  void (*happen)(Crossings&);
  Requests expectedRequests = {};
  int index = 0;  // index in events; decides which situations the event is combined with
};

// GoogleTest makes a new fixture for each event, but the situations of that event share it. What
// one combination leaves behind must be undone by prepareCombination(), while account 1 is set up
// once and must stay as SetUp() left it.
struct Crossings : Hunter, testing::WithParamInterface<Event> {
  Peer::Link& neighbour = rig.play(1, "Sasuke");
  bool wasInputLost = false;  // the connection was lost while an input box was open, which closes the box

  Crossings() {
    ItemTemplates::addTemplate(make<ItemTemplate>(potion, 16, 2, "Bình máu", "", 1, 0, -1, true));
    ItemTemplates::addTemplate(make<ItemTemplate>(sword, 1, 2, "Kiếm", "", 1, 0, -1, false));
    ItemTemplates::addTemplate(make<ItemTemplate>(stone, 26, 2, "Đá", "", 1, 0, -1, false));
  }

  void SetUp() override {
    Hunter::SetUp();
    enter({.id = neighbourMap}, neighbour, 1);
    run(0.5);
    // Inside rig.in(1, ...), Char::ownChar() is the character of the second account. Its 500 coins
    // are what checkOtherAccount() expects, and reading the requests here clears those of its own
    // arrival.
    rig.in(1, [&] { Char::ownChar()->coins = 500, requestsOf(neighbour); });
  }

  // ---- The server
  void enterMap(int map, int zone = 0) {
    const Map entered{.id = map, .zone = zone};
    tell(Cmd::MapChange);
    run(0.1);
    tell(Cmd::MapEntry, entered.entry());
    tell(Cmd::MapTemplate, entered.allTiles());
  }
  static void writeItem(myWriter& w, int kind, int count) {
    w.writeShort(kind), w.writeBoolean(false);
    if (kind == sword) w.writeByte(0);
    w.writeBoolean(false), w.writeShort(count);
  }

  // ---- The player
  void run(double seconds) { rig.run(seconds); }
  void typeText() {
    run(0.1);
    rig.type(typed);
  }
  static std::string typedText() {
    // An input box counts before the chat line. If an event opens a box over a half-written line,
    // this returns the text of the box, and checkPlayerCanGoOn() sees from it that the line is
    // covered.
    if (const auto input = as<InputDlg>(GameCanvas::getCurrentDialog())) return input->field->text;
    return ChatTextField::instance()->field->text;
  }
  static bool isAnythingOpen() {
    return GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing || GameScr::isAnyPanelOpen() ||
           ChatTextField::instance()->isShown() || InfoDlg::isWaiting();
  }
  void closeAll() {
    const auto close = [&] {
      // The limit of eight makes a window that ignores Escape end in a failed check and not in an
      // endless loop. In that case closeAll() takes 1.6 + 1.1 + 1.6 seconds, and 9 more if a wait
      // is still shown.
      for (int i = 0; i < 8 && isAnythingOpen(); i++) rig.key(port::Escape), run(0.2);
    };
    close(), run(1.1), close();  // the second call closes questions that waited while the player typed
    if (InfoDlg::isWaiting()) run(9);
  }
  static std::string goods() {
    std::string all = text(Char::ownChar()->coins, " xu");
    // The multiset sorts the entries, so an item may change its slot without changing the result,
    // but a split or merged stack does change it. After arrive() the result is: 10000 xu, 1 of 0,
    // 1 of 0, 1 of 301, 3 of 300, 3 of 300, 3 of 300.
    std::multiset<std::string> items;
    for (auto& item : Char::ownChar()->bag)
      if (item) items.insert(text(", ", item->quantity, " of ", item->template_->templateId));
    for (auto& item : items) all += item;
    return all;
  }

  // ---- Preparing the next combination
  void prepareCombination() {
    if (!Session_ME::Get(0)->isConnected()) rig.play();
    GameCanvas::endDialogs();
    GameScr::closeAllPanels();
    ChatTextField::instance()->close();
    InfoDlg::hide();
    Handle::EndAuto();
    GameScr::setIsTuDanh(false);
    wasInputLost = false;
    arrive();
  }
  // Puts the character into the game, as after a login, always with the same map, items and money.
  void arrive() {
    // After a new login Char::ownChar() may be another object, so own is fetched again. The skill
    // has to be read from the old one before that.
    const auto skill = own->selectedSkill;
    own = Char::ownChar();
    own->selectedSkill = skill;
    own->maxHp = 100;
    tell(Cmd::Revive);
    // Other code relies on these slots: 0 is offered in the trade, 5 and 7 go into the workshops,
    // and 9 stays empty for the event that brings a new item.
    own->bag = Array<Ref<Item>>(12);
    own->coins = 10000;
    for (int slot : {0, 2, 4}) give(slot, potion, 3);
    for (int slot : {5, 6}) give(slot, stone, 1);
    give(7, sword, 1);
    enterMap(2);
    run(0.3);
    auto other = make<Char>();
    other->charId = partner, other->name = "Hattori", other->hp = other->maxHp = 10, other->x = 500, other->y = 360;
    GameScr::getCharsInMap().addElement(other);
  }
  void give(int slot, int kind, int count) {
    own->bag[slot] = makeItem(ItemTemplates::getTemplate(kind), slot, count);
    own->bag[slot]->detailsLoaded = true;
  }

  // ---- The connection
  void cut(bool reconnects) {
    ClientSettings::getPreferences().autoReconnect = reconnects;
    // Must be read before the cut, since the box is gone afterwards.
    wasInputLost = bool(as<InputDlg>(GameCanvas::getCurrentDialog()));
    link.cut();
    rig.until([&] { return isAtStart(0); });
    run(1);
    closeAll();
    rig.tap(20, GameCanvas::height - 10), run(0.1);
    EXPECT_TRUE(GameCanvas::getMenu()->isShowing) << "the left soft key of the start screen doesn't open its menu";
    rig.key(port::Escape), run(0.1);
  }
  void logInAgain() {
    cut(false);
    rig.play();
    arrive();
  }
  void reconnect() {
    Account::keep({"an"});
    cut(true);
    rig.machine.skip(300000);  // after several short connections, the client waits some minutes before it reconnects
    pass(1);
    // From here the test answers as the server. The client has to send Login and then
    // SelectCharacter by itself, as no key is pressed for it.
    link = rig.peer.accept();
    await(link, Cmd::Login);
    tell(Cmd::SelectCharacter, game_server::characters({"Ninja"}));
    await(link, Cmd::SelectCharacter);
    arrive();
    rig.until([] { return !Reconnect::of(0).isOn(); });
  }

  // ---- Rules that hold after every event
  void checkRequests(const Situation& s, const Event& e) {
    for (auto& r : requestsOf(link)) {
      // It is enough if one of the two lists names the request. While trading, for example, Close
      // passes with every event, but an attack passes only in the situation that fights by itself.
      const bool isExpected =
          std::ranges::count(s.expectedRequests, r.command) || std::ranges::count(e.expectedRequests, r.command);
      EXPECT_TRUE(isExpected || r.is(Cmd::BossNotices))
          << "neither the player nor automatic play has caused the request " << r.command;
    }
  }
  void checkFight() {
    if (GameScr::isOwnCharDown()) return;
    // A fresh monster is put near the character, because the first one may be dead or left behind
    // on another map. checkRequests() has already taken the earlier requests, so an attack found
    // now is a new one.
    addMob(own->x + 30);
    run(3);
    EXPECT_FALSE(asked(attack).empty()) << "the character no longer fights";
  }
  void checkOtherAccount() {
    rig.in(1, [&] {
      EXPECT_EQ(askedFor(neighbour), "") << "another account has sent a request";
      EXPECT_EQ(goods(), "500 xu");
      EXPECT_FALSE(isAnythingOpen()) << "something has opened in another account";
      EXPECT_EQ(TileMap::getMapId(), neighbourMap);
    });
  }
  // Checks that the player can go on typing, close everything that is open, and then walk and open the bag, or revive.
  // Returns the items and money that are left.
  std::string checkPlayerCanGoOn(const Situation& s) {
    if (s.isTyping && !wasInputLost && GameCanvas::getCurrentScreen() == GameScr::instance()) {
      // The text is covered if a dialog other than an input box is on top, or if the visible field
      // holds something else, such as a new question. Escape is pressed only while that is so,
      // because one more would close the player's own field.
      const auto isCovered = [] {
        const auto top = GameCanvas::getCurrentDialog();
        return (top && !as<InputDlg>(top)) || typedText() != typed;
      };
      for (int i = 0; i < 3 && isCovered(); i++) rig.key(port::Escape), run(0.2);
      EXPECT_EQ(typedText(), typed) << "what was typed is gone";
      rig.type("9");
      EXPECT_EQ(typedText(), text(typed, 9)) << "the field takes no more letters";
    }
    closeAll();
    EXPECT_FALSE(isAnythingOpen()) << "something stays open that the player can't close";
    // Taken after closeAll(), because an open trade still holds goods: tradeWithGoods() leaves
    // 9700 coins, and with no other event, closing the trade has to bring back the 10000.
    const auto left = goods();
    if (GameScr::isOwnCharDown()) {
      rig.key(port::Enter);
      EXPECT_TRUE(GameCanvas::getMenu()->isShowing) << "a dead player can't open the menu of the revival";
      return left;
    }
    const int x = own->x;
    for (int key : {'a', 'd'}) rig.hold(key), run(0.4), rig.letGo(key);
    EXPECT_NE(own->x, x) << "the character can't walk";
    rig.key(port::F1);
    run(0.1);
    EXPECT_TRUE(GameScr::getIsCharPanel()) << "the bag doesn't open";
    return left;
  }
};

// ---- Situations
template <int shop>
void open(Crossings& c) {
  GameScr::openShop(shop);
  c.run(0.1);
}
// The kind of template argument picks the overload: open<6> opens a shop by its number,
// open<GameScr::openTaskPanel> calls that function. Both have the signature that Situation::begin
// needs.
template <void (*openIt)()>
void open(Crossings& c) {
  openIt();
  c.run(0.1);
}
void trade(Crossings& c) {
  tell(Cmd::TradeStart, [](myWriter& w) { w.writeUTF("Hattori"); });
  c.run(0.1);
}
void tradeWithGoods(Crossings& c) {
  trade(c);
  GameScr::putInto(GameScr::tradeSlots, c.own->bag[0]);
  GameScr::setTradeMyXu(300), c.own->coins -= 300;
  c.run(0.1);
}

// Standing must stay first, because it is the measure for the goods. The place in the table also
// decides which events a situation meets, so a row inserted in the middle changes the pairs of
// those after it.
constexpr Situation situations[] = {
    {"standing", [](auto&) {}},
    {"writing a line", [](auto& c) { GameScr::openChat(), c.typeText(); }, true},
    {"typing an amount",
     [](auto& c) { tell(Cmd::Input, [](myWriter& w) { w.writeUTF("Bao nhiêu?"), w.writeShort(7); }), c.typeText(); },
     true},
    {"reading a notice", [](auto& c) { GameCanvas::startOKDlg("Thông báo"), c.run(0.1); }},
    {"invited to a trade", [](auto& c) { tell(Cmd::AskTrade, [](myWriter& w) { w.writeInt(partner); }), c.run(0.1); }},
    {"waiting for a reply", [](auto& c) { InfoDlg::showWait(""), c.run(0.1); }},
    {"in the menu", open<GameScr::openMainMenu>},
    {"bag", [](auto& c) { GameScr::openOwnCharPanel(), GameScr::selectCharCell(2), c.run(0.1); }},
    {"menu of an item",
     [](auto& c) { GameScr::openOwnCharPanel(), GameScr::selectCharCell(2), c.run(0.1), c.rig.key(port::F1); }},
    {"settings", open<40>},
    {"friends", open<GameScr::openFriendPanel>},
    {"players here", open<GameScr::openCharsInMapPanel>},
    {"tasks", open<GameScr::openTaskPanel>},
    {"welfare", open<GameScr::openWelfare>, false, reading},
    {"activities", open<GameScr::openActivities>},
    {"messages", open<GameScr::openMessages>},
    {"result", [](auto& c) { GameScr::showInfoBox("Kết quả", "Một dòng", false), c.run(0.1); }},
    {"shop", open<6>},
    {"chest", open<4>},
    {"upgrading",
     [](auto& c) {
       open<10>(c);
       GameScr::putIntoCell(GameScr::upgradeTarget, c.own->bag[7]), GameScr::putUpgradeMaterial(c.own->bag[5]);
     }},
    {"refining", [](auto& c) { open<12>(c), GameScr::putInto(GameScr::refineSlots, c.own->bag[5]), c.run(0.1); }},
    {"trading", trade, false, trading},
    {"trading with goods", tradeWithGoods, false, trading},
    {"dead",
     [](auto& c) {
       tell(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), w.writeShort(200), w.writeShort(360); }), c.run(1.5);
     }},
    {"fighting by itself", [](auto& c) { c.addMob(260), GameScr::setIsTuDanh(true), c.run(0.3); }, false, fighting},
};

// ---- Events
const Event events[] = {
    {"nothing", [](auto&) {}},
    {"a notice", [](auto&) { tell(Cmd::Alert, [](myWriter& w) { w.writeUTF("Bảo trì lúc 12 giờ"); }); }},
    {"a toast", [](auto&) { tell(Cmd::Toast, [](myWriter& w) { w.writeUTF("Một dòng"); }); }},
    {"a trade invitation", [](auto&) { tell(Cmd::AskTrade, [](myWriter& w) { w.writeInt(partner); }); }},
    {"a question with a text field",
     [](auto&) { tell(Cmd::Input, [](myWriter& w) { w.writeUTF("Tên?"), w.writeShort(8); }); }},
    {"a new item",
     [](auto&) { tell(Cmd::NewItem, [](myWriter& w) { w.writeByte(9), Crossings::writeItem(w, potion, 2); }); }},
    {"more potions", [](auto&) { tell(Cmd::MoreOfItem, [](myWriter& w) { w.writeByte(0), w.writeShort(2); }); }},
    {"an item is gone", [](auto&) { tell(Cmd::ItemRemoved, [](myWriter& w) { w.writeByte(0); }); }},
    {"an item is dropped",
     [](auto&) {
       // Slot 5 holds the stone that the upgrading and refining situations have put into a cell,
       // so there the item disappears while it is in use.
       tell(Cmd::Drop, [](myWriter& w) { w.writeByte(5), w.writeShort(1), w.writeShort(9), w.writeShort(9); });
     }},
    {"an item goes into the chest",
     [](auto&) { tell(Cmd::BagToBox, [](myWriter& w) { w.writeByte(5), w.writeByte(0); }); }},
    {"money", [](auto&) { tell(Cmd::Buy, [](myWriter& w) { w.writeInt(9000), w.writeInt(1), w.writeInt(2); }); }},
    {"money and life",
     [](auto&) {
       tell(Cmd::MoneyAndLife, [](myWriter& w) {
         for (int v : {9000, 1, 2, 90, 90}) w.writeInt(v);
         w.writeByte(0);
       });
     }},
    {"the bag is sorted", [](auto&) { tell(Cmd::SortBag); }},
    {"an effect begins anew",
     [](auto&) {
       tell(Cmd::ReplaceEffect, [](myWriter& w) { w.writeByte(0), w.writeInt(0), w.writeInt(9), w.writeShort(1); });
     }},
    {"an answer of a workshop",
     [](auto&) {
       tell(Cmd::Gems, [](myWriter& w) {
         w.writeByte(9);
         for (int v : {2, 10000, 1}) w.writeInt(v);
       });
     }},
    {"another zone", [](auto& c) { c.enterMap(2, 4); }, arriving},
    {"another map", [](auto& c) { c.enterMap(otherMap); }, arriving},
    {"death",
     [](auto& c) {
       tell(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), w.writeShort(200), w.writeShort(360); }), c.run(1.5);
     }},
    {"revival", [](auto&) { tell(Cmd::Revive); }},
    {"revival by a map change", [](auto& c) { tell(Cmd::OwnHp, [](myWriter& w) { w.writeInt(50); }), c.enterMap(2); },
     arriving},
    {"another account is shown for a while", [](auto& c) { c.rig.show(1), c.run(1), c.rig.show(0); }},
    {"the connection is lost", [](auto& c) { c.logInAgain(); }, arriving},
    {"the connection is lost and the account reconnects", [](auto& c) { c.reconnect(); }, arriving},
    {"twenty seconds pass", [](auto& c) { c.pass(20); }},
};

std::vector<Event> numberedEvents() {
  std::vector<Event> all(std::begin(events), std::end(events));
  for (std::size_t i = 0; i < all.size(); i++) all[i].index = int(i);
  return all;
}

TEST_P(Crossings, LeaveEverythingInOrder) {
  const auto& event = GetParam();
  const auto combineWith = [&](const Situation& s) {
    SCOPED_TRACE(text("while ", s.name));
    prepareCombination();
    s.begin(*this);
    // Reading the requests also removes them, so those that the situation caused at its start
    // aren't blamed on the event.
    requestsOf(link);
    event.happen(*this);
    run(0.5);
    // This comes before the other checks, since they make the character fight and walk, and what
    // that sends would count as unexpected.
    checkRequests(s, event);
    if (std::ranges::count(s.expectedRequests, attack)) checkFight();
    const auto left = checkPlayerCanGoOn(s);
    checkOtherAccount();
    return left;
  };
  // Only the presence of the variable is tested, so any value, even an empty one, turns on all
  // combinations.
  const char* runAll = std::getenv("PELQ_CROSS");
  constexpr int everyNth = 4;
  const auto expected = combineWith(situations[0]);
  for (int i = 1; i < int(std::size(situations)); i++) {
    // There are 24 situations besides standing, so each event gets six. The event with index 1, a
    // notice, gets 3, 7, 11, 15, 19 and 23, and four events in a row cover all 24.
    if (!runAll && (i + event.index) % everyNth != 0) continue;
    EXPECT_EQ(combineWith(situations[i]), expected) << situations[i].name;
  }
}
// GoogleTest wants unique names of letters, digits and underscores. An event's name may therefore
// hold only letters, digits and spaces: "a notice" becomes a_notice.
INSTANTIATE_TEST_SUITE_P(All, Crossings, testing::ValuesIn(numberedEvents()), [](auto& info) {
  std::string name = info.param.name;
  std::ranges::replace(name, ' ', '_');
  return name;
});
}  // namespace
