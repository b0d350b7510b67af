// The rules of the practice server for a single player, tested over its socket.
#include <fstream>

#include "../server/table.h"
#include "practice_client.h"

namespace {
using namespace practice_client;
using practice_client::Message;  // not the one of the client

TEST(PracticeServer, FromTheFirstByteIntoAMap) {
  Server server;
  Client client(server);
  client.exchangeKeys();
  client.send(Out(118).text("An").text("secret").text("0"));
  EXPECT_EQ(client.await(118).body, Out(0).text("An").text("secret").body());

  Client player(server);
  const Entry entry = entryOf(player.play("Nguyễn An"));
  EXPECT_EQ(entry.map, 1);
  for (const auto& [minX, minY, maxX, maxY] : entry.doors) EXPECT_TRUE(entry.x < minX || entry.x > maxX);
  player.send(Out(-28, -109).u8(entry.map));
  const std::string map = player.await(-28, -109).body;
  EXPECT_EQ(map.size(), 2u + static_cast<std::uint8_t>(map[0]) * static_cast<std::uint8_t>(map[1]));
}

TEST(PracticeServer, ARegisteredAccountWantsItsPasswordHoweverItsNameIsWritten) {
  Server server;
  Client client(server);
  client.exchangeKeys();
  client.send(Out(118).text("Hanzo").text("secret").text("0"));
  client.await(118);
  client.sendLogin("hanzo", "guess");
  EXPECT_NE(Reader(client.await(-26).body).text(), "");
  client.sendLogin("hanzo", "secret");
  client.await(-28, -123);
}

TEST(PracticeServer, AGuestWhoRegistersKeepsHisCharacter) {
  Server server;
  Client guest(server), again(server);
  guest.exchangeKeys();
  guest.sendLogin("-1", "");
  guest.await(118);
  guest.send(Out(-28, -101));
  guest.send(Out(-28, -125).text("Nguyễn An").u8(1).u8(24));
  guest.await(-28, -126);
  guest.send(Out(-28, -126).text("Nguyễn An"));
  guest.await(-18);
  guest.send(Out(118).text("hanzo").text("secret").text("0"));
  guest.await(118);
  again.logIn("hanzo");
  EXPECT_EQ(again.await(-28, -126).body[0], 1);
}

// In unkind mode the server answers late, refuses with texts and closes connections, as other servers do.
TEST(PracticeServer, AnUnkindOneRefusesByTextHangsUpAndAnswersLate) {
  constexpr int Registered = 118, Nobody = 99;
  Server server;
  Client client(server), guest(server);
  client.play("Nguyễn An");
  client.say("/unkind");
  guest.exchangeKeys();
  guest.send(Out(Registered).text("").text("secret").text("0"));
  EXPECT_NE(Reader(guest.await(-26).body).text(), "");
  EXPECT_FALSE(guest.isOpen());

  client.await(-24);
  client.send(Out(40).s16(Nobody));
  EXPECT_THROW(client.await(-26), std::runtime_error);
  server.pass(2000);
  client.await(-26);
  EXPECT_THROW(client.await(40), std::runtime_error) << "the text is all";
}

TEST(PracticeServer, AMonsterFallsAndItsDropIsPickedUp) {
  Server server;
  Client client(server);
  const Entry village = entryOf(client.play("Trần Bình"));
  const Entry::Mob mob = village.mobs.at(0);
  client.forget();
  server.pass(2000);
  client.send(Out(1).s16(mob.x).s16(mob.y));
  for (int kills = 0; kills < 30; ++kills) {
    Message last;
    for (int left = mob.hp, blows = 0; left > 0; ++blows) {
      ASSERT_LT(blows, 60);
      server.pass(600);
      client.send(Out(60).u8(0));
      last = client.await([](const Message& m) { return m.command == -1 || m.command == -4; });
      Reader in(last.body);
      EXPECT_EQ(in.u8(), 0);
      const int after = last.command == -1 ? in.s32() : 0;
      EXPECT_LT(after, left);
      left = after;
    }
    EXPECT_EQ(Reader(client.await(5).body).s64(), 4);
    Reader in(last.body);
    in.u8(), in.s32(), in.flag();
    if (in.left() == 0) {  // the monster has dropped nothing: wait until it is back
      server.pass(9000);
      EXPECT_EQ(Reader(client.await(-5).body).u8(), 0);
      continue;
    }
    const int item = in.s16();
    client.send(Out(-14).s16(item));
    EXPECT_EQ(Reader(client.await(-14).body).s16(), item);
    return;
  }
  FAIL() << "thirty monsters and not one drop";
}

TEST(PracticeServer, WhoHasPutAThingDownCanTakeItUpAgain) {
  Server server;
  Client client(server);
  client.play("Trần Bình");
  client.send(Out(-12).u8(0));
  const Message reply = client.await(-12);
  Reader dropped(reply.body);
  dropped.u8();
  const int item = dropped.s16();
  client.send(Out(-14).s16(item));
  EXPECT_EQ(Reader(client.await(-14).body).s16(), item);
}

TEST(PracticeServer, ASwordIsBoughtAndWornAndOthersSeeIt) {
  Server server;
  Client client(server), other(server);
  client.play("Nguyễn An");
  other.play("Trần Bình");
  server.pass(2000);
  constexpr int Smith = 1, Weapons = 2, Dagger = 107, FreeSlot = 4;
  client.say("/level 5");
  client.send(Out(1).s16(732).s16(432));
  client.send(Out(40).s16(Smith));
  const Message menu = client.await(40);
  EXPECT_EQ(Reader(menu.body).text(), "Mua vũ khí");
  client.send(Out(29).s8(0).u8(Smith).u8(0).u8(0));
  EXPECT_EQ(client.await(30).body.at(0), Weapons);

  client.send(Out(-30, -103).u8(Weapons));
  const Message shop = client.await(33);
  EXPECT_EQ(shop.body.substr(2, 3), Out(0).u8(0).s16(Dagger).body());
  client.send(Out(13).u8(Weapons).u8(0));
  EXPECT_EQ(client.await(8).body, Out(0).u8(FreeSlot).s16(Dagger).flag(false).s8(0).flag(false).u16(1).body());
  EXPECT_EQ(client.await(13).body, Out(0).s32(20000).s32(350).s32(500).body());
  client.send(Out(11).u8(FreeSlot));
  EXPECT_EQ(client.await(11).body.at(0), FreeSlot);
  const Message look = other.await(-30, -117);
  EXPECT_EQ(look.body.substr(look.body.size() - 2), Out(0).s16(content().items.at(Dagger).part).body());
}

// The client removes a pet if its egg isn't worn.
TEST(PracticeServer, APetStaysAsLongAsItsEggIsWorn) {
  constexpr int Egg = 39, Owl = 7, BagSlot = 4, EggSlot = 10;
  Server server;
  Client client(server), other(server);
  client.play("Nguyễn An");
  other.play("Trần Bình");
  client.say("/item " + std::to_string(Egg));
  client.send(Out(11).u8(BagSlot));
  EXPECT_EQ(client.await(-30, -69).body, Out(0).s16(Owl).flag(false).body());
  const Message shown = other.await(-30, -68);
  EXPECT_EQ(shown.body.substr(shown.body.size() - 3), Out(0).s16(Owl).flag(false).body());
  client.send(Out(15).u8(EggSlot));
  EXPECT_EQ(client.await(-30, -69).body, Out(0).s16(0).flag(false).body());
}

TEST(PracticeServer, ATaskIsTakenDoneStepByStepAndFollowedByTheNext) {
  Server server;
  Client client(server);
  const Entry village = entryOf(client.play("Nguyễn An"));
  server.pass(2000);
  const practice::TaskKind& task = content().tasks.at(0);
  const auto talkTo = [&](int npc) {
    for (const practice::Spot& spot : content().maps.at(village.map).npcs)
      if (spot.what == npc) client.send(Out(1).s16(spot.x).s16(spot.y));
    client.forget();
    client.send(Out(40).s16(npc));
    const std::string entry = Reader(client.await(40).body).text();
    client.send(Out(29).s8(0).u8(npc).u8(0).u8(0));
    return entry;
  };
  EXPECT_EQ(talkTo(task.giver), task.name);
  client.await(39);  // a menu, because the player may also refuse the task
  client.send(Out(47).u8(task.giver).u8(0));
  const Message taken = client.await(47);
  Reader in(taken.body);
  EXPECT_EQ(in.s16(), 0);
  EXPECT_EQ(in.s8(), 0);
  for (std::size_t step = 0; step < task.steps.size(); ++step) {
    const bool isLast = step + 1 == task.steps.size();
    EXPECT_EQ(talkTo(task.steps[step].who), isLast ? "Hoàn thành nhiệm vụ" : "Nói chuyện");
    client.await(isLast ? 49 : 48);
  }
  const int next = content().tasks.at(1).giver;
  client.send(Out(40).s16(next));
  EXPECT_EQ(Reader(client.await(40).body).text(), content().tasks.at(1).name);
}

// When a task ends, the server removes its items. The client empties the same slots by itself.
TEST(PracticeServer, WhatATaskWasAboutIsGoneWithIt) {
  Server server;
  Client client(server);
  client.play("Naruto1");
  const auto slotOf = [&](const std::string& item) {
    client.say("/item " + item);
    return client.await(8).body.at(0);
  };
  const auto slot = slotOf("211");
  client.say("/tasks 1");
  client.await(49);
  EXPECT_EQ(slotOf("0"), slot);
}

TEST(PracticeServer, TheQuestMasterHasABeastForEveryLevel) {
  constexpr int Master = 25, Beasts = 1;
  for (const int level : {3, 22, 40}) {
    SCOPED_TRACE(level);
    Server server;
    Client client(server);
    const Entry village = entryOf(client.play("Nguyễn An"));
    client.say("/level " + std::to_string(level));
    server.pass(2000);
    for (const practice::Spot& spot : content().maps.at(village.map).npcs)
      if (spot.what == Master) client.send(Out(1).s16(spot.x).s16(spot.y));
    client.send(Out(40).s16(Master));
    client.send(Out(29).s8(0).u8(Master).u8(Beasts).u8(0));
    client.send(Out(47).u8(Master).u8(0));
    EXPECT_EQ(Reader(client.await(96).body).s8(), Beasts);
  }
}

TEST(PracticeServer, WhatIsOfNoUseNowIsRefusedInWords) {
  constexpr int Book = 85;
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  client.say("/item 85");
  const int slot = Reader(client.await(8).body).u8();
  client.forget();
  client.send(Out(11).u8(slot));
  EXPECT_EQ(Reader(client.await(-24).body).text(), "Lúc này chưa cần dùng " + content().items.at(Book).name);
  client.send(Out(-50).u8(1).s32(1));
  client.await(-26);
  client.forget();
  client.send(Out(-50).u8(1).s32(1));  // the client repeats this request on every map
  client.say("đi thôi");
  EXPECT_EQ(client.await([](const Message& m) { return m.command == -26 || m.command == -23; }).command, -23);
}

TEST(PracticeServer, TheBossIsInOneZoneUntilItFalls) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  const auto isThere = [&] {
    client.send(Out(-124, 6));
    const Message notice = client.await(-124, 6);
    Reader in(notice.body);
    in.u8(), in.text();
    return in.flag();
  };
  server.pass(200);
  EXPECT_FALSE(isThere());
  client.say("/boss");
  server.pass(200);
  EXPECT_TRUE(isThere());
  client.say("/map 4");
  client.await(-18);
  int found = 0;
  for (int zone = 0; zone < 30; ++zone) {
    client.send(Out(28).u8(zone).s8(-1));
    for (const Entry::Mob& mob : entryOf(client.await(-18)).mobs)
      found += content().mobs.at(static_cast<std::size_t>(mob.kind)).boss && mob.hp > 0;
  }
  EXPECT_EQ(found, 1);
}

TEST(PracticeServer, ACloneStrikesWhatItsOwnerStrikesUntilItsTimeIsOver) {
  Server server;
  Client an(server), binh(server);
  binh.play("Trần Bình");
  const Entry::Mob mob = entryOf(an.play("Nguyễn An")).mobs.at(0);
  server.pass(2000);
  an.send(Out(1).s16(mob.x).s16(mob.y));
  an.say("/clone 10");
  const auto isClone = [&](const Message& m) { return Reader(m.body).s32() > 1000000; };
  binh.await([&](const Message& m) { return m.command == 3 && isClone(m); });
  an.send(Out(60).u8(0));
  binh.await([&](const Message& m) { return m.command == 60 && !isClone(m); });
  server.pass(3000);
  binh.await([&](const Message& m) { return m.command == 60 && isClone(m); });
  server.pass(8000);
  binh.await([&](const Message& m) { return m.command == 2 && isClone(m); });
}

TEST(PracticeServer, CharactersOutliveTheServerInAFile) {
  const TemporarySave file;
  {
    Server server(file);
    Client client(server);
    client.play("Nguyễn An");
    EXPECT_NE(practice::readFile(file).find("name Nguyễn An"), std::string::npos) << "before the power is cut";
    client.say("/level 7");
    client.await(-30, -124);
    client.send(Out(41).s16(1));
    server.pass(200);
  }
  Server server(file);
  Client client(server);
  client.logIn("account of Nguyễn An");
  const Message list = client.await(-28, -126);
  Reader in(list.body);
  EXPECT_EQ(in.s8(), 1);
  in.s8();
  EXPECT_EQ(in.text(), "Nguyễn An");
  in.text();
  EXPECT_EQ(in.u8(), 7);
  EXPECT_EQ(practice::readFile(file).find("secret"), std::string::npos);
  client.send(Out(-28, -126).text("Nguyễn An"));
  client.await(-18);
  client.send(Out(-30, -65).text("CSkill"));  // the selected skill
  EXPECT_EQ(client.await(-30, -65).body, Out(0).text("CSkill").block("\x01").u8(0).body());
}

TEST(PracticeServer, ADamagedFileCostsItsBadLinesAlone) {
  const TemporarySave file;
  const std::string text =
      "account an\nid 1\nname An\nlook 1 24 127\nexp 5000\nitem bag 99 26 5 0\nitem bag 3 26 5 0\n"
      "acc\nid 2\nname Binh\nexp 7\n"  // a character whose account line is damaged
      "account chi\nid x\nname Chi\n";
  std::ofstream(file.name) << text;
  testing::internal::CaptureStderr();
  Server server(file);
  const std::string said = testing::internal::GetCapturedStderr();
  for (int line = 1; line <= 14; line++) {
    const bool isBad = line == 4 || line == 6 || (line >= 8 && line <= 11) || line == 13;
    EXPECT_EQ(said.find(file.name + ":" + std::to_string(line) + " ") != said.npos, isBad) << line;
  }
  EXPECT_EQ(practice::readFile(file.name + ".damaged"), text);

  for (const std::string name : {"An", "Chi"}) {
    Client client(server);
    client.logIn(name);
    client.await(-28, -126);
    client.send(Out(-28, -126).text(name));
    client.await(-18);
    if (name != "An") continue;
    client.send(Out(42).s8(3).u8(3));
    client.await(42);
  }
}

TEST(PracticeServer, WhatIsBidBetOrOnTheWheelIsThereAgainAfterARestart) {
  const TemporarySave file;
  const auto money = [&] {
    const std::string all = practice::readFile(file);
    return all.substr(all.find("\nmoney "), 25);
  };
  {
    Server server(file);
    Client(server).play("Nguyễn An");
    server.pass(200);
  }
  const std::string before = money();
  {
    Server server(file);
    Client client(server);
    client.logIn("account of Nguyễn An");
    client.await(-28, -126);
    client.send(Out(-28, -126).text("Nguyễn An"));
    client.await(-18);
    server.pass(200);
    client.send(Out(120).u8(3).s32(1).s32(10));           // a bid for the first item of the auction
    client.send(Out(-124, 5).s8(2).s8(0).s8(1).s32(40));  // a bet on an even number
    client.send(Out(92).s16(100).text("300").s8(0));      // a stake on the wheel
    EXPECT_EQ(Reader(client.await(120).body.substr(1)).u8(), 1);
    client.await(53);
    client.await([](const Message& m) { return m.command == 13 && Reader(m.body).s32() == 20000 - 340; });
  }
  EXPECT_EQ(money(), before);
}

TEST(PracticeServer, AFullPurseStaysFull) {
  const TemporarySave file;
  std::ofstream(file.name) << "account an\nid 1\nname An\nmoney 1999999999 0 0 0\nitem bag 3 43 50 0 0\n";
  Server server(file);
  Client client(server);
  client.logIn("an");
  client.await(-28, -126);
  client.send(Out(-28, -126).text("An"));
  client.await(-18);
  client.send(Out(126).u8(3));
  const Message told = client.await(13);
  EXPECT_EQ(Reader(std::string_view(told.body).substr(4)).s32(), 2'000'000'000);
}

TEST(PracticeServer, WhatIsWonAtTheAuctionLiesInALetter) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  server.pass(200);
  client.send(Out(120).u8(3).s32(1).s32(10));
  client.await(120);
  for (int minute = 0; minute < 8; minute++) client.send(Out(-23).text("!")), server.pass(60000);
  client.await([](const Message& m) { return m.command == 127 && m.body.find("Nhà đấu giá") != std::string::npos; });
}

TEST(PracticeServer, WhatIsSoldMeanwhileIsNotSomethingDearerNow) {
  Server server;
  Client seller(server), friendly(server), buyer(server);
  seller.play("Nguyễn An"), friendly.play("Nguyễn Minh"), buyer.play("Nguyễn Lan");
  seller.send(Out(102).u8(0).s32(1));
  seller.await(102);
  friendly.send(Out(105).s32(1));
  friendly.await(103);
  seller.send(Out(102).u8(1).s32(15000));
  seller.await(102);
  buyer.send(Out(105).s32(1));
  EXPECT_NE(buyer.await(-26).body.find("đã được bán"), std::string::npos);
}

TEST(PracticeServer, WhoDoesNotLogInIsSentAway) {
  Server server;
  Client silent(server), player(server);
  silent.exchangeKeys();
  player.logIn("an");
  server.pass(29000);
  EXPECT_TRUE(silent.isOpen());
  server.pass(2000);
  EXPECT_FALSE(silent.isOpen());
  EXPECT_TRUE(player.isOpen());
}

TEST(PracticeServer, AScrollLeadsToAPlaceOfItsListOrHome) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  constexpr int scroll = 3;  // bag slot of the scroll
  for (auto [choice, map] : {std::pair{1, 27}, {4, 1}, {5, 22}}) {
    client.say("/item 35");
    client.send(Out(12).u8(scroll).u8(choice));
    EXPECT_EQ(entryOf(client.await(-18)).map, map);
  }
}

TEST(PracticeServer, ADeadPlayerWakesUpThereForGoldOrInTheVillage) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  client.say("/map 4");
  EXPECT_EQ(entryOf(client.await(-18)).map, 4);
  client.say("/die");
  client.await(-11);
  client.send(Out(-10));
  EXPECT_EQ(Reader(client.await(-30, -72).body).s32(), 499) << "to wake up there costs one gold";
  client.await(-10);
  client.say("/die");
  client.await(-11);
  client.send(Out(-9));
  client.await(-10);
  EXPECT_EQ(entryOf(client.await(-18)).map, 1);
}

TEST(PracticeServer, WhoFallsOutOfTheWorldLiesOnItsGround) {
  Server server;
  Client client(server);
  const Entry village = entryOf(client.play("Nguyễn An"));
  server.pass(2000);
  const practice::MapKind& map = content().maps.at(village.map);
  const practice::Spot& npc = map.npcs.at(0);
  client.send(Out(1).s16(npc.x).s16(map.height * 24));
  const std::string death = client.await(-11).body;
  EXPECT_EQ(death.substr(1), Out(0).s16(npc.x).s16(npc.y).body());
}

TEST(PracticeServer, ASecondLoginTakesTheCharacterOver) {
  Server server;
  Client old(server), fresh(server);
  old.play("Nguyễn An");
  fresh.logIn("account of Nguyễn An");
  fresh.await(-28, -126);
  fresh.send(Out(-28, -126).text("Nguyễn An"));
  EXPECT_EQ(Reader(fresh.await(-30, -127).body).s32(), old.id);
  EXPECT_FALSE(old.isOpen());
}

TEST(PracticeServer, RubbishEndsOneConnectionAndHarmsNobodyElse) {
  Server server;
  Client player(server);
  player.play("Nguyễn An");
  const std::vector<std::function<void(Client&)>> rubbish{
      [](Client& p) { p.raw("GET / HTTP/1.1\r\n\r\n"); },
      [](Client& p) { p.exchangeKeys(), p.send(Out(-28)); },
      [](Client& p) { p.exchangeKeys(), p.send(Out(-29, -127).u16(65535).raw("short")); },
      [](Client& p) { p.play("Trần Bình"), p.send(Out(1).u8(1)); },
      [](Client& p) { p.logIn("b"), p.send(Out(-28, -125).text("two\nlines").u8(0).u8(11)); },
  };
  for (const auto& talk : rubbish) {
    Client client(server);
    talk(client);
    EXPECT_FALSE(client.isOpen());
  }
  Client curious(server);  // messages that are only unknown or out of range are ignored
  curious.play("Lê Chi Mai");
  for (const Out& message : {Out(99).u8(1), Out(60).u8(250), Out(11).u8(255), Out(-14).s16(-5), Out(41).s16(900),
                             Out(42).s8(3).u8(200), Out(13).u8(2).u8(90), Out(-30, -67).text("x").block("y").u8(0)}) {
    curious.send(message);
  }
  EXPECT_TRUE(curious.isOpen());
  player.say("còn đây");
  player.await(-23);
}
}  // namespace
