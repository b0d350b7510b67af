// Server messages about people, panels, tasks and decorations.
#include "game/character/char_panel.h"
#include "game/workshop/staged_items.h"
#include "map/decorations.h"
#include "panel/Panel.h"
#include "panel/panel_state.h"
#include "rig.h"
#include "server_role.h"
#include "social/Clan.h"
#include "social/TinNhan.h"
#include "ui/MsgDlg.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/people.h"

namespace {
TEST(ServerPeople, ThePlayerLeavesAPanelThatTheServerHasOpened) {
  Rig rig;
  rig.play();
  tell(Cmd::ZoneList, [](myWriter& w) { w.writeByte(1), w.writeByte(5), w.writeByte(0); });
  ASSERT_TRUE(GameScr::isAnyPanelOpen());
  rig.key(port::F2);
  EXPECT_FALSE(GameScr::isAnyPanelOpen());

  // If the list of zones comes late, the player may have opened another panel. The list must not replace this panel.
  TinNhan::Open(TinNhan::PUBLIC);
  // This is the same message as above. Only the open TinNhan panel makes the difference.
  tell(Cmd::ZoneList, [](myWriter& w) { w.writeByte(1), w.writeByte(5), w.writeByte(0); });
  EXPECT_TRUE(GameScr::getIsTinNhanPanel());
}

TEST(ServerPeople, LookingAtAPlayerOpensAPanelThatCloses) {
  Rig rig;
  rig.play();
  auto player = make<Char>();
  player->charId = 9;
  // The message names the player just by id and name, and the panel must show this very object. So
  // it has to be on the map before the message arrives.
  GameScr::getCharsInMap().addElement(player);
  tell(Cmd::ViewPlayer, [](myWriter& w) { w.writeInt(9), w.writeUTF("An"); });
  ASSERT_TRUE(GameScr::getIsCharPanel());
  EXPECT_EQ(GameScr::getViewedChar(), player);
  EXPECT_EQ(GameScr::getPanelTab(), GameScr::getCharPanelTabs()[0]);
  rig.key(port::F2);
  EXPECT_FALSE(GameScr::getIsCharPanel());
}

TEST(ServerPeople, EndedHuntFreesTheHunter) {
  Rig rig;
  rig.play();
  const auto own = Char::ownChar();
  tell(Cmd::HuntBegins, [](myWriter& w) { w.writeInt(9); });
  EXPECT_EQ(own->huntCharId, 9);
  // HuntOver carries the player's own id here, not the 9 of the other player. Any negative
  // huntCharId then means nobody.
  tell(Cmd::HuntOver, [&](myWriter& w) { w.writeInt(own->charId); });
  EXPECT_LT(own->huntCharId, 0);
}

TEST(ServerPeople, DamagedRowDoesNotHideTheOthers) {
  Rig rig;
  rig.play();
  tell(Cmd::Versus, [](myWriter& w) {
    w.writeByte(3);
    w.writeByte(1), w.writeUTF("An"), w.writeUTF("Binh");
    // The -1 stands where the length of the first name belongs, and the row ends there. The third
    // row starts right after these two bytes, so the reader must drop this row without losing its
    // place.
    w.writeByte(2), w.writeShort(-1);
    w.writeByte(3), w.writeUTF("Chi"), w.writeUTF("Dung");
  });
  const auto& list = GameScr::getVersusList();
  ASSERT_EQ(list.size(), 2);
  EXPECT_EQ(as<DunItem>(list.elementAt(1))->nameB, "Dung");
}

TEST(ServerPeople, AnInvitationIsAnsweredByTheAccountThatGotIt) {
  // An id above 65535. An answer that cut it to 16 bits would return 4464.
  constexpr int inviter = 70000;
  Rig rig;
  rig.play();
  auto& link = rig.play(1);
  // tell() addresses the account that is current at that moment, here 1. Outside rig.in() account
  // 0 is current again, and it must not show the dialog.
  rig.in(1, [] { tell(Cmd::InviteToParty, [](myWriter& w) { w.writeInt(inviter), w.writeUTF("An"); }); });
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  ASSERT_TRUE(rig.in(1, GameCanvas::getCurrentDialog));
  rig.show(1);
  GameCanvas::getMsgDlg()->left->performAction();
  EXPECT_EQ(link.next(Cmd::AcceptParty).reader().readInt(), inviter);
}

TEST(ServerPeople, TooManyInvitationsAreRefused) {
  Rig rig;
  rig.play();
  for (int i = 0; i < 1000; i++)
    tell(Cmd::InviteToParty, [=](myWriter& w) { w.writeInt(70000 + i), w.writeUTF(text("An", i)); });
  int refused = 0;
  // Each round refuses the shown dialog, and the tick lets the next one open. The limit of 100
  // ends the loop if the client has kept too many.
  for (; GameCanvas::getCurrentDialog() && refused < 100; refused++) GameCanvas::cancelDialog(), rig.tick();
  EXPECT_EQ(refused, 21);
}

TEST(ServerPeople, NewFriendIsListedOnceAndFirst) {
  Rig rig;
  rig.play();
  const auto answer = [](const char* name, int type) {
    tell(Cmd::FriendAnswer, [=](myWriter& w) { w.writeUTF(name), w.writeByte(type); });
  };
  answer("An", 0);
  answer("Binh", 0);
  // Binh is already listed before An with type 0. This answer must change that entry and not add a
  // second one. A type of 1 in the message becomes 3 in the list, while 0 stays 0.
  answer("Binh", 1);
  answer("Chi", 1);
  std::string names;
  for (auto& f : GameScr::getFriends()) names += text(f->friendName, f->type, " ");
  EXPECT_EQ(names, "Chi3 Binh3 An0 ");
}

TEST(ServerPeople, LeavingAClanDoesNotChangeOtherAccounts) {
  Rig rig;
  const auto join = [] {
    // Account 0 gets id 7 and account 1 gets id 8, so each call of leave() below names the player
    // of one of them.
    Char::ownChar()->charId = 7 + ClientManager::getCurrentTab();
    tell(Cmd::ClanFounded, [](myWriter& w) { w.writeUTF("Lá"), w.writeInt(10); });
    tell(Cmd::ClanLog, [](myWriter& w) { w.writeUTF(""); });
  };
  for (int tab : {0, 1}) rig.play(tab), rig.in(tab, join);
  const auto leave = [](int id) { tell(Cmd::ExpelFromClan, [=](myWriter& w) { w.writeInt(id); }); };
  leave(8);  // another member leaves
  EXPECT_TRUE(Char::getClan());
  leave(7);
  EXPECT_FALSE(Char::getClan());
  EXPECT_EQ(Char::ownChar()->clanName, "");
  EXPECT_TRUE(rig.in(1, Char::getClan));
  EXPECT_EQ(rig.in(1, [] { return Char::ownChar()->clanName; }), "Lá");
}

TEST(ServerPeople, FinishedGemWorkEmptiesItsSlots) {
  Rig rig;
  rig.play();
  const auto result = [](int kind) {
    tell(Cmd::Gems,
         [=](myWriter& w) { w.writeByte(kind), w.writeInt(1), w.writeInt(2), w.writeInt(3), w.writeByte(9); });
  };
  const auto blade = make<Item>();
  const auto fillWorkshop = [&] {
    GameScr::setProcessItem(blade);
    GameScr::setProcessSlots(GameScr::Items(24, make<Item>()));
  };
  // The order matters, because all rounds share one blade. Kind 2 must leave its upgrade at 0,
  // which can be seen only before kind 1 sets it to 9. Kind 0 alone also takes the blade out of
  // the workshop.
  for (int kind : {2, 1, 0}) {
    fillWorkshop();
    result(kind);
    EXPECT_EQ(GameScr::getProcessItem(), kind == 0 ? nullptr : blade) << kind;
    EXPECT_EQ(blade->upgrade, kind == 2 ? 0 : 9) << kind;
    EXPECT_FALSE(GameScr::getProcessSlots()[23]) << kind;
  }
  EXPECT_EQ(Char::ownChar()->yen, 3);
}

TEST(ServerPeople, ATaskIsFollowedStepByStep) {
  Rig rig;
  rig.play();
  tell(Cmd::Task, [](myWriter& w) {
    w.writeShort(12), w.writeByte(0), w.writeUTF("Vào đời"), w.writeUTF("Gặp trưởng làng");
    w.writeByte(2), w.writeUTF("Đi"), w.writeUTF("Về");
    w.writeShort(0), w.writeShort(5);  // the second step has nothing to count
  });
  const auto own = Char::ownChar();
  ASSERT_TRUE(own->task);
  // The 5 is the last value of the message and belongs to the first step. Nothing is left for the
  // second, which gets -1.
  EXPECT_EQ(own->task->counts, (Array<int>{5, -1}));
  tell(Cmd::TaskCount, [](myWriter& w) { w.writeShort(4); });
  EXPECT_EQ(own->task->count, 4);
  tell(Cmd::TaskStep);
  EXPECT_EQ(own->task->count, 0);
  EXPECT_TRUE(own->task->isLastStep());
  // TaskFinished has no body, so the client works out the next task itself: 12 + 1 = 13.
  own->taskId = 12;
  tell(Cmd::TaskFinished);
  EXPECT_EQ(own->taskId, 13);
  EXPECT_FALSE(own->task);
}

TEST(ServerPeople, NewDecorationsTakeThePlaceOfTheOldOnes) {
  Rig rig;
  rig.play();
  const auto decorate = [](std::vector<int> counts) {
    tell(Cmd::Decorations, [=](myWriter& w) {
      // A picture of two bytes, which no decoder can read.
      w.writeByte(1), w.writeShort(300), w.writeInt(2), w.writeByte(0), w.writeByte(0);
      for (int count : counts) {
        w.writeByte(count);
        for (int i = 0; i < count; i++) w.writeByte(44), w.writeByte(200), w.writeByte(i);
      }
    });
  };
  const auto counts = [] {
    return std::array{GameScr::getTreesBack().size(), GameScr::getTreesMid().size(), GameScr::getTreesTop().size()};
  };
  decorate({1, 2, 3});
  EXPECT_EQ(counts(), (std::array{1, 2, 3}));
  // Columns are 24 wide and a tree stands in the middle of one: 200 * 24 + 12 = 4812. Read as a
  // signed byte, 200 would be -56.
  EXPECT_EQ(GameScr::getTreesTop().elementAt(2)->x, 200 * 24 + 12);
  // Lists that were extended instead of replaced would have 1, 2 and 4 trees.
  decorate({0, 0, 1});
  EXPECT_EQ(counts(), (std::array{0, 0, 1}));
}
}  // namespace
