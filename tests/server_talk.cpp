// Messages of the server about goods, offers and people, and its questions.
#include "buttons.h"
#include "game/goods/trade.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/staged_items.h"
#include "make_items.h"
#include "panel/Panel.h"
#include "rig.h"
#include "server_role.h"
#include "social/ChatManager.h"
#include "social/ChatPopup.h"
#include "social/Clan.h"
#include "social/TinNhan.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/Party.h"
#include "world/characters/Npc.h"
#include "world/people.h"

namespace {
constexpr int herb = 7;

struct ServerTalk : testing::Test {
  // The order of these members matters: the link comes from rig.play(), and the character is
  // fetched after the account has begun to play.
  Rig rig;
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  void SetUp() override {
    own->charId = 1;
    // The slots are 0 to 239. This leaves room for slot 200, which doesn't fit in a signed byte,
    // while 255 still fits in an unsigned one but is no slot.
    own->bag = Array<Ref<Item>>(240);
    ItemTemplates::addTemplate(make<ItemTemplate>(herb, 18, 2, "Thuốc", "", 1, 1, -1, true));
  }
  // The index is the bag slot that the item belongs to. The item isn't put there, so a test can
  // place it in a trade or a workshop and see whether it finds its way back.
  static Ref<Item> item(int index, int quantity = 1) {
    return makeItem(ItemTemplates::getTemplate(herb), index, quantity);
  }
};

// Writes the texts one after another without a count. The list is copied into the returned
// function, which therefore doesn't depend on the caller's argument.
const Peer::WriteBody texts(std::vector<std::string> all) {
  return [=](myWriter& w) {
    for (auto& t : all) w.writeUTF(t);
  };
}

TEST_F(ServerTalk, TheBagIsKeptInStepUpToItsLastSlot) {
  constexpr int slot = 200;
  const auto forSlot = [](int number, std::initializer_list<int> shorts = {}) {
    // An initializer_list doesn't own its numbers, so the function keeps a copy of them in a
    // vector.
    return [=, values = std::vector(shorts)](myWriter& w) {
      w.writeByte(number);
      for (int v : values) w.writeShort(v);
    };
  };
  // The quantity in this slot runs through the whole test: 5 on arrival, 5 + 3 = 8, 8 - 2 = 6, 6 -
  // 5 = 1 after the sale, and then nothing.
  tell(link, Cmd::NewItem,
       [](myWriter& w) { w.writeByte(slot), w.writeShort(herb), w.writeByte(0), w.writeByte(0), w.writeShort(5); });
  ASSERT_TRUE(own->bag[slot]);
  EXPECT_EQ(own->bag[slot]->quantity, 5);
  tell(link, Cmd::MoreOfItem, forSlot(slot, {3}));
  EXPECT_EQ(own->bag[slot]->quantity, 8);
  tell(link, Cmd::ItemUsed, forSlot(slot, {2}));
  EXPECT_EQ(own->bag[slot]->quantity, 6);
  tell(link, Cmd::Sell, [](myWriter& w) { w.writeByte(slot), w.writeInt(70), w.writeShort(5); });
  EXPECT_EQ(own->bag[slot]->quantity, 1);
  EXPECT_EQ(own->yen, 70);
  // Without a number the message uses up one piece. It is the last one, so the slot must become
  // empty and not keep an item of quantity 0.
  tell(link, Cmd::ItemUsed, forSlot(slot));
  EXPECT_FALSE(own->bag[slot]);

  // The slot is empty by now, so there is no item whose quantity could be set. This message and
  // the next must change nothing in the bag and leave one line each in the log.
  tell(link, Cmd::ItemCount, forSlot(slot, {9}));
  tell(link, Cmd::NewItem, [](myWriter& w) { w.writeByte(255), w.writeShort(herb); });
  EXPECT_EQ(rig.logged("cmd=7 Cập nhật số lượng ở ô túi trống: 200"), 1);
  EXPECT_EQ(rig.logged("cmd=8 Ô túi nhận vật phẩm không hợp lệ: 255"), 1);
}

TEST_F(ServerTalk, AnOfferOfMoreThanFitsShowsTheFirstItems) {
  tell(link, Cmd::TradeStart, texts({"An"}));
  GameScr::setTradeMyState(1);
  // The quantities run from 1 to 40, so a 12 in the last of the twelve places shows that the first
  // items were kept, in their order.
  tell(link, Cmd::TradeOffer, [](myWriter& w) {
    w.writeInt(500), w.writeByte(40);
    for (int i = 0; i < 40; i++) w.writeShort(herb), w.writeByte(0), w.writeShort(i + 1);
  });
  const auto offer = GameScr::getTradeOtherItems();
  ASSERT_EQ(offer.size(), 12);
  EXPECT_EQ(offer[11]->quantity, 12);
  EXPECT_EQ(GameScr::getTradeOtherXu(), 500);
  // The clock counts milliseconds and the deadline seconds. tell() lets no game time pass, so the
  // clock still shows the moment of the offer.
  EXPECT_EQ(GameScr::getTradeDeadline(), rig.machine.host.utc / 1000 + 5);
}

TEST_F(ServerTalk, ItemsAndMoneyAreExchangedOnlyByAFinishedTrade) {
  own->coins = 1000;
  own->bag[3] = item(3);
  // Does by hand what a player does when making an offer: the item moves from bag slot 3 into the
  // trade, and 400 of the 1000 coins are set aside, which leaves 600.
  const auto offer = [&] {
    tell(link, Cmd::TradeStart, texts({"An"}));
    auto mine = GameScr::getTradeMyItems();
    std::swap(mine[0], own->bag[3]);
    GameScr::setTradeMyItems(mine);
    GameScr::setTradeMyXu(400), GameScr::setTradeOtherXu(50);
    own->coins -= 400;
  };
  offer();
  // Closing the panel breaks off the trade. The client must tell the server, add the 400 coins
  // again and put the item back into slot 3.
  GameScr::closeAllPanels();
  EXPECT_EQ(requestsOf(link, Cmd::Close).size(), 1u);
  EXPECT_EQ(own->coins, 1000);
  ASSERT_TRUE(own->bag[3]);

  offer();
  // The goods of the other side come as an ordinary new item while the trade is still open, before
  // the message that ends it.
  tell(link, Cmd::NewItem,
       [](myWriter& w) { w.writeByte(9), w.writeShort(herb), w.writeByte(0), w.writeByte(0), w.writeShort(1); });
  // 650 is the new total and not a gain: 600 left after the offer, plus 50 from the other side.
  // The item that was offered must not return to the bag this time.
  tell(link, Cmd::TradeDone, [](myWriter& w) { w.writeInt(650); });
  EXPECT_EQ(requestsOf(link, Cmd::Close).size(), 1u)
      << "the client must confirm the end of the trade, because some servers wait for that";
  EXPECT_FALSE(GameScr::getIsTradePanel());
  EXPECT_EQ(own->coins, 650);
  EXPECT_FALSE(own->bag[3]);
  EXPECT_TRUE(own->bag[9]);
  // One row names everything received: the item that came during the trade and the 50 xu, which is
  // 650 - 600.
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Bạn nhận được Thuốc, 50 Xu");
}

TEST_F(ServerTalk, NpcMenuHasTheEntriesOfTheServerAndOfItsKind) {
  auto kind = make<NpcTemplate>();
  kind->npcTemplateId = 4;
  // Of the first list only "Nói chuyện" appears in the menu below, after the entries of the
  // server. The empty second list must add no entry.
  kind->texts = {{"Nói chuyện", "Về làng", "Về trường"}, {}};
  // Templates are looked up by id, so the array needs five places for id 4. All of them share the
  // same template.
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(5, kind);
  const auto npc = make<Npc>(0, 1, 100, 100, 4);
  GameScr::getNpcs().addElement(npc);
  // Puts the NPC where the player stands and into focus, as if the player had just spoken to it.
  const auto meet = [&] {
    npc->x = own->x, npc->y = own->y;
    own->npcFocus = npc;
  };

  tell(link, Cmd::NpcMenu, texts({"Mua", "Bán"}));
  EXPECT_TRUE(menuEntries().empty()) << "the menu of an NPC must not open if the player has not spoken to one";
  meet();
  tell(link, Cmd::NpcMenu, texts({"Mua", "Bán"}));
  EXPECT_EQ(menuEntries(), (std::vector<std::string>{"Mua", "Bán", "Nói chuyện"}));
  meet();
  // The line break divides the speech into two pages. The popup shows "Một" until the player goes
  // on, and then "Hai".
  tell(link, Cmd::NpcSpeech, [](myWriter& w) { w.writeShort(4), w.writeUTF("Một\nHai"); });
  ASSERT_TRUE(ChatPopup::getCurrent());
  rig.run(40);  // the player reads slowly
  ChatPopup::getCurrent()->nextCommand->performAction();
  rig.run(1);
  ASSERT_TRUE(npc->chatPopup);
  EXPECT_EQ(npc->chatPopup.get()->text, "Hai");

  GameCanvas::getMenu()->isShowing = false;
  meet();
  tell(link, Cmd::NpcMenu, texts({"Học", "Thi"}));  // a late menu of another NPC
  // The second menu must replace the first one. If the entries were collected, "Học" and "Thi"
  // would still be in the list.
  tell(link, Cmd::NpcMenu, texts({"Mua", "Bán"}));
  EXPECT_EQ(menuEntries(), (std::vector<std::string>{"Mua", "Bán", "Nói chuyện"}));
  // Throws away the requests made so far, so that the next call returns just what the choice
  // causes.
  requestsOf(link);
  npc->x += 500;  // the NPC is far away when the player chooses
  // Moves the selection from "Mua" to "Bán". The pause lets the menu handle this key before Enter
  // arrives.
  rig.key(port::Right);
  rig.run(0.6);
  rig.key(port::Enter);
  rig.run(0.3);
  const auto sent = requestsOf(link);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_TRUE(sent[0].is(Cmd::NpcChoice));
  // The 4 is the template id of the NPC, and the 1 is the place of "Bán", counted from 0.
  EXPECT_EQ(sent[0].body, (Bytes{0, 4, 1, 0}));
}

TEST_F(ServerTalk, ATapForTheShownAccountAnswersNoMenuOfAnother) {
  auto& other = rig.play(1);
  // Runs in account 1, because requestsOf() needs the account of the link as the current one. Each
  // call also uses up the requests, so the next one counts from zero.
  const auto choicesSent = [&] { return rig.in(1, [&] { return requestsOf(other, Cmd::NpcChoice).size(); }); };
  tell(other, Cmd::ServerMenu, texts({"Rời đi", "Ở lại"}));
  // Only clears the requests that have piled up; the count isn't needed.
  choicesSent();
  ASSERT_FALSE(rig.in(1, [] { return menuEntries(); }).empty());
  const auto place = rig.in(1, [] { return std::pair(GameCanvas::getMenu()->menuX, GameCanvas::getMenu()->menuY); });
  // Account 0 is the one on the screen, so this press belongs to it, although the menu of account
  // 1 has an entry at the same place.
  rig.press(place.first + 5, place.second + 5);
  // Another menu arrives between press and release. Neither half of the tap may count for account
  // 1.
  tell(other, Cmd::ServerMenu, texts({"Nữa"}));
  rig.release(place.first + 5, place.second + 5);
  rig.run(1);
  EXPECT_EQ(choicesSent(), 0u);
  // Two entries mean that the first menu is still open. "Nữa" alone would be one.
  EXPECT_EQ(rig.in(1, [] { return menuEntries().size(); }), 2u);
}

TEST_F(ServerTalk, OnlyWebLinksAreOpened) {
  for (const char* url : {"file:///etc/passwd", "ssh://host", "https://example.com/game"}) {
    tell(link, Cmd::WebLink, texts({"Tải", "Thôi", url, "Có bản mới"}));
    // The player agrees each time, so it is the client that must turn down the first two
    // addresses.
    GameCanvas::getMsgDlg()->left->performAction();
  }
  EXPECT_EQ(rig.machine.host.openedUrls, std::vector<std::string>{"https://example.com/game"});
}

TEST_F(ServerTalk, DetailsReachAnItemAlsoInATradeOrWorkshop) {
  const auto details = [](int index) {
    // The price depends on the index (95, 96 and 97), so details that reach the wrong item show up
    // in the check.
    return [=](myWriter& w) { w.writeByte(3), w.writeByte(index), w.writeLong(-1), w.writeInt(90 + index); };
  };
  GameScr::Items staged(12);
  // The place in the trade differs from the index of the item. The search must compare indexes,
  // not places.
  staged[2] = item(5);
  GameScr::setTradeMyItems(staged);
  GameScr::setProcessItem(item(6));
  own->bag[7] = item(7);
  for (int index : {5, 6, 7}) tell(link, Cmd::ItemDetails, details(index));
  for (auto& i : {staged[2], GameScr::getProcessItem(), own->bag[7]}) {
    EXPECT_TRUE(i->detailsLoaded) << i->index;
    EXPECT_EQ(i->sellPrice, 90 + i->index);
  }
}

TEST_F(ServerTalk, ClanWithTooManyItemsStillShowsItsBeasts) {
  // The second line has no fields and must be skipped without harm to the third. The third has an
  // empty name, and its kind of entry needs none.
  tell(link, Cmd::ClanLog, [](myWriter& w) { w.writeUTF("Ana,2,15000,10:20\nhỏng\n,4,500,08:00"); });
  tell(link, Cmd::ClanGoods, [](myWriter& w) {
    w.writeByte(127);
    // The client keeps 30 of the 127 items but has to read all of them. If it stopped after 30, it
    // would take the other 97 items, 4 bytes each, for the beasts.
    for (int i = 0; i < 127; i++) w.writeShort(1), w.writeShort(herb);
    w.writeByte(1), w.writeUTF("Rồng"), w.writeShort(1), w.writeShort(2), w.writeInt(5000), w.writeByte(0);
    w.writeUTF("Trứng"), w.writeByte(3);
  });
  EXPECT_EQ(Char::getClan()->log,
            "c2Ana đóng góp quỹ gia tộc, ngân sách tăng 15.000 xu lúc 10:20\n"
            "c1Thu phí duy trì gia tộc, ngân sách giảm 500 xu lúc 08:00\n");
  EXPECT_EQ(Char::getClan()->items.size(), 30);
  ASSERT_EQ(GameScr::getClanBeasts().size(), 1);
  EXPECT_EQ(GameScr::getClanBeasts().elementAt(0)->stars, 3);
  rig.play(1);
  EXPECT_FALSE(rig.in(1, Char::getClan)) << "the clan of one account must not appear in another one";
}

TEST_F(ServerTalk, ShopRequestsItsGoodsAndReturnsItemsOfTheLastPanel) {
  const auto open = [](int type) { return [=](myWriter& w) { w.writeByte(type), w.writeUTF(""), w.writeUTF(""); }; };
  const auto askedForGoods = [&] {
    // Counts requests for panel 8 alone, because opening other panels may send the same command.
    return std::ranges::count_if(requestsOf(link, Cmd::OpenPanel), [](auto& r) { return r.body[1] == 8; });
  };
  tell(link, Cmd::TitledPanel, open(8));
  EXPECT_EQ(askedForGoods(), 1);
  tell(link, Cmd::Shop, [](myWriter& w) { w.writeByte(8), w.writeByte(1), w.writeByte(0), w.writeShort(herb); });
  ASSERT_EQ(GameScr::shopItems(8).size(), 1);

  tell(link, Cmd::TitledPanel, open(10));
  EXPECT_FALSE(GameScr::openedShop());
  auto staged = GameScr::getUpgradeSlots();
  staged[0] = item(4);
  staged[1] = item(5);
  // Items 4 and 5 are now in the upgrade slots. When the next panel opens, item 4 goes back to its
  // empty slot, but item 5 must not overwrite what is in slot 5 by then.
  GameScr::setUpgradeSlots(staged);
  own->bag[5] = item(5, 99);  // the server has put something else there
  tell(link, Cmd::TitledPanel, open(8));
  EXPECT_EQ(askedForGoods(), 1) << "the shop must request its list again, because purchases name only a place in it";
  EXPECT_TRUE(own->bag[4]);
  EXPECT_EQ(own->bag[5]->quantity, 99);
}

// A chat message has a sender and a text. Level and head, an item and a voice may follow or be missing.
TEST_F(ServerTalk, ChatMessagesReachTheirChannelAndMarkTheirSender) {
  const auto line = [](std::string who, std::string what) { return texts({std::move(who), std::move(what)}); };
  tell(link, Cmd::PrivateChat, line("An", "Chào"));
  tell(link, Cmd::PrivateChat, line("An", "Chào"));  // the server sends it twice by mistake
  tell(link, Cmd::ClanChat, line("Gia tộc", "Họp"));
  // Only the id of the speaker is sent, and nobody with this id is on the map, so the message
  // appears under "ID 77". The 30 is the level.
  tell(link, Cmd::MapChat,
       [](myWriter& w) { w.writeInt(77), w.writeUTF("Ai đó?"), w.writeByte(0), w.writeShort(30), w.writeShort(2); });
  const auto talk = ChatManager::findPrivateTab("An");
  ASSERT_TRUE(talk);
  EXPECT_EQ(talk->messages.size(), 1);
  EXPECT_EQ(ChatManager::channel(ChatTab::TYPE_CLAN)->messages.elementAt(0)->text, "Họp");
  EXPECT_EQ(ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages.elementAt(0)->sender, "ID 77");
  EXPECT_EQ(TinNhan::GetCharMeta("ID 77").level, 30);
  // An is counted once. Messages of the clan and the map don't add senders here.
  EXPECT_EQ(ChatManager::countNewSenders(), 1);
  EXPECT_TRUE(ChatManager::hasNewClanMessage());

  TinNhan::Open(TinNhan::PUBLIC);
  TinNhan::SetView(TinNhan::PRIVATE);
  TinNhan::SetPrivateTab(talk);
  // Clears both marks by hand, so that the check below sees only what the next message does. The
  // conversation with An is open on the screen and must stay unmarked, while Binh's is not and
  // must be reported.
  talk->isReportedByHud = talk->isUnread = false;
  tell(link, Cmd::PrivateChat, line("An", "Đi không?"));
  tell(link, Cmd::PrivateChat, line("Binh", "Này"));
  EXPECT_FALSE(talk->isUnread || talk->isReportedByHud);
  EXPECT_TRUE(ChatManager::findPrivateTab("Binh")->isReportedByHud);

  // The texts differ, because a repeated message would be dropped as above. Of the numbers 0 to 59
  // the last 25 remain, 35 to 59.
  for (int i = 0; i < 60; i++) tell(link, Cmd::PrivateChat, line("An", text("Câu ", i)));
  EXPECT_EQ(talk->messages.size(), 25)
      << "the conversation must keep the last 25 messages, because each one takes two lines";
  EXPECT_EQ(talk->messages.lastElement()->text, "Câu 59");
}

TEST_F(ServerTalk, PlayerWhoComesBackIntoViewIsUpToDate) {
  const auto player = make<Char>();
  player->charId = 77;
  player->clanName = "Hổ";
  GameScr::getCharsInMap().addElement(player);
  // The player is already on the map with an old clan name. The message must update this object,
  // which the test still holds.
  tell(link, Cmd::PlayerInfo, [](myWriter& w) { w.writeInt(77), w.writeUTF("Rồng"); });
  EXPECT_EQ(player->clanName, "Rồng");
}

TEST_F(ServerTalk, PeopleAreListedInOrder) {
  const auto people = [](std::vector<std::pair<std::string, int>> all) {
    return [=](myWriter& w) {
      for (auto& [name, type] : all) w.writeUTF(name), w.writeByte(type);
    };
  };
  tell(link, Cmd::AddFriend, texts({"Chi"}));
  // Chi isn't in this list but must stay, in front of the others. These follow as An, Binh, Dung,
  // although the message has Binh first.
  tell(link, Cmd::Friends, people({{"Binh", 3}, {"An", 3}, {"Dung", 0}}));
  std::string names;
  for (auto& f : GameScr::getFriends()) names += f->friendName + " ";
  EXPECT_EQ(names, "Chi An Binh Dung ");

  // The name of the last request repeats the first, "Người 0". The 24 different names are still
  // more than the 20 that are kept.
  for (int i = 0; i < 25; i++) tell(link, Cmd::AskForParty, texts({text("Người ", i % 24)}));
  EXPECT_EQ(GameScr::getPartyRequests().size(), 20);
  tell(link, Cmd::PartyMembers, [](myWriter& w) {
    w.writeByte(1);
    for (int i = 0; i < 8; i++) w.writeInt(i), w.writeByte(1), w.writeUTF(text("P", i));
  });
  EXPECT_EQ(GameScr::getPartyMembers().size(), 6);
  // The leader is given by place. P2 changes places with P0, so P0 is at 2 afterwards; if the
  // others just moved up, P1 would be there.
  tell(link, Cmd::PartyLeader, [](myWriter& w) { w.writeByte(2); });
  EXPECT_EQ(GameScr::getPartyMembers().elementAt(0)->name, "P2");
  EXPECT_EQ(GameScr::getPartyMembers().elementAt(2)->name, "P0");
}
}  // namespace
