// The practice server, tested over its socket: the rules for a single player, the save file, and faulty clients.
#include <fstream>

#include "../server/table.h"
#include "practice_client.h"

namespace {
using namespace practice_client;
using practice_client::Message;  // not the class Message of the program

TEST(PracticeServer, NewPlayerReachesTheFirstMap) {
  Server server;
  Client client(server);
  client.exchangeKeys();
  client.send(Out(Cmd::Account).text("An").text("secret").text("0"));
  // A successful registration is answered with the same name and password that were sent.
  EXPECT_EQ(client.await(Cmd::Account).body, Out().text("An").text("secret").body());

  Client player(server);
  const Entry entry = tableEntry(player.play("Nguyễn An"));
  EXPECT_EQ(entry.map, 1);
  // The player must start outside the horizontal range of each door, or he would stand in an exit
  // at once. The y values are unpacked but not needed.
  for (const auto& [minX, minY, maxX, maxY] : entry.doors) EXPECT_TRUE(entry.x < minX || entry.x > maxX);
  player.send(Out(Cmd::MapTemplate).u8(entry.map));
  const std::string map = player.await(Cmd::MapTemplate).body;
  // Two bytes give width and height, then one byte follows per tile: a map of 60 by 20 has 1202
  // bytes. The casts matter because char may be signed, and a width above 127 would turn negative.
  EXPECT_EQ(map.size(), 2u + static_cast<std::uint8_t>(map[0]) * static_cast<std::uint8_t>(map[1]));
}

TEST(PracticeServer, RegisteredAccountNeedsItsPasswordInAnySpellingOfItsName) {
  Server server;
  Client client(server);
  client.exchangeKeys();
  client.send(Out(Cmd::Account).text("Hanzo").text("secret").text("0"));
  client.await(Cmd::Account);
  // The name differs from the registered one in its first letter's case, so the refusal must come
  // from the password and not from an unknown name.
  client.sendLogin("hanzo", "guess");
  EXPECT_NE(Reader(client.await(Cmd::Alert).body).text(), "");
  // The same connection is used again. In the normal mode a refused login leaves it open, unlike
  // in the unkind mode tested below.
  client.sendLogin("hanzo", "secret");
  client.await(Cmd::Versions);
}

TEST(PracticeServer, AGuestWhoRegistersKeepsHisCharacter) {
  Server server;
  Client guest(server), again(server);
  guest.exchangeKeys();
  // The name "-1" with an empty password asks for a guest account. The server answers with an
  // Account message.
  guest.sendLogin("-1", "");
  guest.await(Cmd::Account);
  guest.send(Out(Cmd::DataReady));
  guest.send(Out(Cmd::CreateCharacter).text("Nguyễn An").u8(1).u8(24));
  guest.await(Cmd::SelectCharacter);
  guest.send(Out(Cmd::SelectCharacter).text("Nguyễn An"));
  guest.await(Cmd::MapEntry);
  // The same command as for a new account is sent while the guest is playing. The server must
  // attach the name and password to his existing account instead of making an empty one.
  guest.send(Out(Cmd::Account).text("hanzo").text("secret").text("0"));
  guest.await(Cmd::Account);
  again.logIn("hanzo");
  // The list begins with the number of characters. An account made from scratch would show 0 here.
  EXPECT_EQ(again.await(Cmd::SelectCharacter).body[0], 1);
}

// In unkind mode the server replies late, refuses some requests only with a text, and disconnects after a refused
// login, as other servers do.
TEST(PracticeServer, UnkindServerRefusesByTextDisconnectsAndRepliesLate) {
  constexpr int Nobody = 99;
  Server server;
  Client client(server), guest(server);
  client.play("Nguyễn An");
  // One player switches the mode by chat, but it holds for the whole server, as the refusal of the
  // other client shows.
  client.say("/unkind");
  guest.exchangeKeys();
  guest.send(Out(Cmd::Account).text("").text("secret").text("0"));
  // The text must still arrive although the connection is closed directly afterwards.
  EXPECT_NE(Reader(guest.await(Cmd::Alert).body).text(), "");
  EXPECT_FALSE(guest.isOpen());

  client.await(Cmd::Toast);
  client.send(Out(Cmd::NpcMenu).s16(Nobody));
  // No server time has passed yet, so the delayed reply must not be there. After two seconds it
  // must be.
  EXPECT_THROW(client.await(Cmd::Alert), std::runtime_error);
  server.pass(2000);
  client.await(Cmd::Alert);
  EXPECT_THROW(client.await(Cmd::NpcMenu), std::runtime_error) << "a refusal by text must be the only reply";
}

TEST(PracticeServer, AMonsterFallsAndItsDropIsPickedUp) {
  Server server;
  Client client(server);
  const Entry village = tableEntry(client.play("Trần Bình"));
  // The first monster of the list has index 0, which is the number used in the attacks and
  // expected in the replies below.
  const Entry::Mob mob = village.mobs.at(0);
  client.clearInbox();
  server.pass(2000);
  client.send(Out(Cmd::Step).s16(mob.x).s16(mob.y));
  // A drop is a matter of chance, so the test kills again until one appears. Thirty kills without
  // a drop count as a failure.
  for (int kills = 0; kills < 30; ++kills) {
    // Declared outside the inner loop, because the death message that ends the loop is read a
    // second time for its drop.
    Message last;
    for (int left = mob.hp, blows = 0; left > 0; ++blows) {
      // This limit ends the test if blows stop doing enough damage, instead of letting it run
      // forever.
      ASSERT_LT(blows, 60);
      server.pass(600);
      client.send(Out(Cmd::AttackMobs).u8(0));
      last = client.await([](const Message& m) { return m.command == Cmd::MobHit || m.command == Cmd::MobDeath; });
      Reader in(last.body);
      EXPECT_EQ(in.u8(), 0);
      // A hit carries the health left, while a death carries no such number and counts as 0. That
      // value ends the inner loop.
      const int after = last.command == Cmd::MobHit ? in.s32() : 0;
      EXPECT_LT(after, left);
      left = after;
    }
    EXPECT_EQ(Reader(client.await(Cmd::Exp).body).s64(), 4);
    // A new reader starts again at the first byte. It skips index, number and flag, and whatever
    // follows is the drop. If nothing is left, there was none.
    Reader in(last.body);
    in.u8(), in.s32(), in.flag();
    if (in.left() == 0) {  // the monster has dropped nothing: wait until it is back
      // Nine seconds are enough for the monster to return under its old index. The outer loop then
      // starts again with its full health.
      server.pass(9000);
      EXPECT_EQ(Reader(client.await(Cmd::MobReturn).body).u8(), 0);
      continue;
    }
    // This number identifies the object lying on the ground, and PickUp refers to it.
    const int item = in.s16();
    client.send(Out(Cmd::PickUp).s16(item));
    EXPECT_EQ(Reader(client.await(Cmd::PickUp).body).s16(), item);
    return;
  }
  FAIL() << "thirty monsters have dropped nothing";
}

TEST(PracticeServer, DroppedItemCanBePickedUpAgain) {
  Server server;
  Client client(server);
  client.play("Trần Bình");
  client.send(Out(Cmd::Drop).u8(0));
  const Message reply = client.await(Cmd::Drop);
  Reader dropped(reply.body);
  // The reply repeats the bag slot before the number of the object on the ground. That number is
  // what PickUp expects, not the slot.
  dropped.u8();
  const int item = dropped.s16();
  client.send(Out(Cmd::PickUp).s16(item));
  EXPECT_EQ(Reader(client.await(Cmd::PickUp).body).s16(), item);
}

TEST(PracticeServer, ASwordIsBoughtAndWornAndOthersSeeIt) {
  Server server;
  Client client(server), other(server);
  client.play("Nguyễn An");
  other.play("Trần Bình");
  server.pass(2000);
  constexpr int Smith = 1, Weapons = 2, Dagger = 107, FreeSlot = 4;
  client.say("/level 5");
  // The smith is approached before he is addressed, after two seconds of server time for the long
  // step.
  client.send(Out(Cmd::Step).s16(732).s16(432));
  client.send(Out(Cmd::NpcMenu).s16(Smith));
  const Message menu = client.await(Cmd::NpcMenu);
  EXPECT_EQ(Reader(menu.body).text(), "Mua vũ khí");
  client.send(Out(Cmd::NpcChoice).s8(0).u8(Smith).u8(0).u8(0));
  // The choice doesn't open the shop by itself. The server names a panel, and the client then asks
  // for it with OpenPanel.
  EXPECT_EQ(client.await(Cmd::TitledPanel).body.at(0), Weapons);

  client.send(Out(Cmd::OpenPanel).u8(Weapons));
  const Message shop = client.await(Cmd::Shop);
  // Two bytes come before the first article. The three compared bytes are its index in the shop,
  // 0, and the item id as an s16. The purchase below uses that index.
  EXPECT_EQ(shop.body.substr(2, 3), Out().u8(0).s16(Dagger).body());
  client.send(Out(Cmd::Buy).u8(Weapons).u8(0));
  // Slots 0 to 3 of a new character's bag are taken, so the dagger goes to slot 4.
  EXPECT_EQ(client.await(Cmd::NewItem).body,
            Out().u8(FreeSlot).s16(Dagger).flag(false).s8(0).flag(false).u16(1).body());
  // The reply lists three kinds of money. The first still has the 20000 of a new character, so the
  // price was not taken from it.
  EXPECT_EQ(client.await(Cmd::Buy).body, Out().s32(20000).s32(350).s32(500).body());
  client.send(Out(Cmd::UseItem).u8(FreeSlot));
  EXPECT_EQ(client.await(Cmd::UseItem).body.at(0), FreeSlot);
  const Message look = other.await(Cmd::PlayerWeapon);
  // Others are sent the number of the picture from the item table, not the item id. It is in the
  // last two bytes of the message.
  EXPECT_EQ(look.body.substr(look.body.size() - 2), Out().s16(content().items.at(Dagger).part).body());
}

// The client removes a pet if its egg isn't worn.
TEST(PracticeServer, APetStaysAsLongAsItsEggIsWorn) {
  constexpr int Egg = 39, Owl = 7, BagSlot = 4, EggSlot = 10;
  Server server;
  Client client(server), other(server);
  client.play("Nguyễn An");
  other.play("Trần Bình");
  client.say("/item " + std::to_string(Egg));
  client.send(Out(Cmd::UseItem).u8(BagSlot));
  EXPECT_EQ(client.await(Cmd::OwnPet).body, Out().s16(Owl).flag(false).body());
  const Message shown = other.await(Cmd::PlayerPet);
  // The message for others has more in front, but it ends with the same three bytes that the owner
  // receives.
  EXPECT_EQ(shown.body.substr(shown.body.size() - 3), Out().s16(Owl).flag(false).body());
  client.send(Out(Cmd::BodyToBag).u8(EggSlot));
  // Pet 0 means none, so taking off the egg must remove the pet as well.
  EXPECT_EQ(client.await(Cmd::OwnPet).body, Out().s16(0).flag(false).body());
}

TEST(PracticeServer, ATaskIsTakenDoneStepByStepAndFollowedByTheNext) {
  Server server;
  Client client(server);
  const Entry village = tableEntry(client.play("Nguyễn An"));
  server.pass(2000);
  const practice::TaskKind& task = content().tasks.at(0);
  // Goes to the NPC, opens his menu, chooses the first entry and returns its text. Choosing it is
  // part of the call, so a caller that compares the text has already moved the conversation on.
  const auto talkTo = [&](int npc) {
    for (const practice::Spot& spot : content().maps.at(village.map).npcs)
      if (spot.what == npc) client.send(Out(Cmd::Step).s16(spot.x).s16(spot.y));
    // An older NpcMenu or task message in the inbox could be taken for the answer to this
    // conversation.
    client.clearInbox();
    client.send(Out(Cmd::NpcMenu).s16(npc));
    const std::string entry = Reader(client.await(Cmd::NpcMenu).body).text();
    client.send(Out(Cmd::NpcChoice).s8(0).u8(npc).u8(0).u8(0));
    return entry;
  };
  EXPECT_EQ(talkTo(task.giver), task.name);
  client.await(Cmd::NpcOptions);  // a menu, because the player may also refuse the task
  client.send(Out(Cmd::Task).u8(task.giver).u8(0));
  const Message taken = client.await(Cmd::Task);
  Reader in(taken.body);
  // The task is identified by its index in the table, and progress starts at step 0.
  EXPECT_EQ(in.s16(), 0);
  EXPECT_EQ(in.s8(), 0);
  for (std::size_t step = 0; step < task.steps.size(); ++step) {
    // The last step has another menu entry and another reply. With three steps, the first two
    // bring TaskStep and the third brings TaskFinished.
    const bool isLast = step + 1 == task.steps.size();
    EXPECT_EQ(talkTo(task.steps[step].who), isLast ? "Hoàn thành nhiệm vụ" : "Nói chuyện");
    client.await(isLast ? Cmd::TaskFinished : Cmd::TaskStep);
  }
  const int next = content().tasks.at(1).giver;
  client.send(Out(Cmd::NpcMenu).s16(next));
  // The next giver's menu must offer the second task at once, without a new login or a change of
  // map.
  EXPECT_EQ(Reader(client.await(Cmd::NpcMenu).body).text(), content().tasks.at(1).name);
}

// When a task ends, the server removes its items. The client empties the same slots by itself.
TEST(PracticeServer, TaskItemsAreRemovedWithTheirTask) {
  Server server;
  Client client(server);
  client.play("Naruto1");
  // Creates an item and returns the slot it was put in, which is the first byte of NewItem.
  const auto slotOf = [&](const std::string& item) {
    client.say("/item " + item);
    return client.await(Cmd::NewItem).body.at(0);
  };
  const auto slot = slotOf("211");
  client.say("/tasks 1");
  client.await(Cmd::TaskFinished);
  // The next item must land in the slot that the task item had. If that item were still there, the
  // new one would go to another slot.
  EXPECT_EQ(slotOf("0"), slot);
}

TEST(PracticeServer, TheQuestMasterHasABeastForEveryLevel) {
  constexpr int Master = 25, Beasts = 1;
  // Three levels from low to high check that a beast is found for weak and strong players. Each
  // gets a fresh server, so no earlier order can influence the next.
  for (const int level : {3, 22, 40}) {
    SCOPED_TRACE(level);
    Server server;
    Client client(server);
    const Entry village = tableEntry(client.play("Nguyễn An"));
    client.say("/level " + std::to_string(level));
    server.pass(2000);
    for (const practice::Spot& spot : content().maps.at(village.map).npcs)
      if (spot.what == Master) client.send(Out(Cmd::Step).s16(spot.x).s16(spot.y));
    client.send(Out(Cmd::NpcMenu).s16(Master));
    client.send(Out(Cmd::NpcChoice).s8(0).u8(Master).u8(Beasts).u8(0));
    client.send(Out(Cmd::Task).u8(Master).u8(0));
    // The order begins with its kind, which must match the menu entry that was chosen.
    EXPECT_EQ(Reader(client.await(Cmd::TaskOrder).body).s8(), Beasts);
  }
}

TEST(PracticeServer, UselessItemIsRefusedWithAText) {
  constexpr int Book = 85;
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  client.say("/item 85");
  const int slot = Reader(client.await(Cmd::NewItem).body).u8();
  // Removes toasts that came before the use of the item, so the one read below is the reply to
  // UseItem.
  client.clearInbox();
  client.send(Out(Cmd::UseItem).u8(slot));
  EXPECT_EQ(Reader(client.await(Cmd::Toast).body).text(), "Lúc này chưa cần dùng " + content().items.at(Book).name);
  client.send(Out(Cmd::OfflineTraining).u8(1).s32(1));
  client.await(Cmd::Alert);
  client.clearInbox();
  client.send(Out(Cmd::OfflineTraining).u8(1).s32(1));  // the client repeats this request on every map
  client.say("đi thôi");
  // The chat line was sent after the repeated request. If that request had caused another alert,
  // it would arrive first and be returned here instead.
  EXPECT_EQ(client.await([](const Message& m) { return m.command == Cmd::Alert || m.command == Cmd::MapChat; }).command,
            Cmd::MapChat);
}

TEST(PracticeServer, PotentialPointsAreRefusedBeforeTheCharacterJoinsAClass) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  client.say("/level 5");
  // The level must have changed before points are requested, so that the missing class is the
  // reason for the refusal.
  client.await(Cmd::LevelChange);
  client.send(Out(Cmd::PotentialPoints).u8(0).s16(5));
  client.await(Cmd::Alert);
  client.say("/class 1");
  client.await(Cmd::ClassChange);
  // This is the same request as before, and now it must succeed. Nothing but the class has changed
  // in between.
  client.send(Out(Cmd::PotentialPoints).u8(0).s16(5));
  client.await(Cmd::PotentialPoints);
}

TEST(PracticeServer, TheBossIsInOneZoneUntilItFalls) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  // Asks for the list of bosses and returns the flag of its first entry, which tells whether that
  // boss is present.
  const auto isThere = [&] {
    client.send(Out(Cmd::BossNotices));
    const Message notice = client.await(Cmd::BossNotices);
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
  client.await(Cmd::MapEntry);
  int found = 0;
  // The test visits thirty zones of the map one after the other and counts living bosses. Each
  // change of zone brings a new MapEntry with the monsters of that zone.
  for (int zone = 0; zone < 30; ++zone) {
    client.send(Out(Cmd::ChangeZone).u8(zone).s8(-1));
    for (const Entry::Mob& mob : tableEntry(client.await(Cmd::MapEntry)).mobs)
      found += content().mobs.at(static_cast<std::size_t>(mob.kind)).boss && mob.hp > 0;
  }
  // A count of 1 rules out both a boss that was announced but never placed and one that was placed
  // in several zones.
  EXPECT_EQ(found, 1);
}

TEST(PracticeServer, CloneAttacksTheOwnersTargetUntilItsTimeIsOver) {
  Server server;
  Client an(server), binh(server);
  // Bình enters first, so he is already watching when An and later the clone appear.
  binh.play("Trần Bình");
  const Entry::Mob mob = tableEntry(an.play("Nguyễn An")).mobs.at(0);
  server.pass(2000);
  an.send(Out(Cmd::Step).s16(mob.x).s16(mob.y));
  an.say("/clone 10");
  // Clones have ids above 1000000, which separates them from players. The messages checked here
  // begin with the id of the one who enters, attacks or leaves.
  const auto isClone = [&](const Message& m) { return Reader(m.body).s32() > 1000000; };
  binh.await([&](const Message& m) { return m.command == Cmd::PlayerEnters && isClone(m); });
  an.send(Out(Cmd::AttackMobs).u8(0));
  binh.await([&](const Message& m) { return m.command == Cmd::AttackMobs && !isClone(m); });
  // An sends no further attack, so what Bình sees next must come from the clone acting by itself.
  server.pass(3000);
  binh.await([&](const Message& m) { return m.command == Cmd::AttackMobs && isClone(m); });
  // Together with the three seconds above, eleven have passed, one more than the ten that the
  // clone was given.
  server.pass(8000);
  binh.await([&](const Message& m) { return m.command == Cmd::PlayerLeaves && isClone(m); });
}

TEST(PracticeServer, CharactersOutliveTheServerInAFile) {
  const TemporarySave file;
  {
    Server server(file);
    Client client(server);
    client.play("Nguyễn An");
    // No server time has passed since the character was created, so a save made at intervals would
    // not be enough here.
    EXPECT_NE(practice::readFile(file).find("name Nguyễn An"), std::string::npos)
        << "a new character must be saved at once";
    client.say("/level 7");
    client.await(Cmd::LevelChange);
    client.send(Out(Cmd::SelectSkill).s16(1));
    server.pass(200);
  }
  Server server(file);
  Client client(server);
  client.logIn("account of Nguyễn An");
  const Message list = client.await(Cmd::SelectCharacter);
  Reader in(list.body);
  EXPECT_EQ(in.s8(), 1);
  in.s8();
  EXPECT_EQ(in.text(), "Nguyễn An");
  in.text();
  // The level set by chat before the restart must appear in the list, before the character is even
  // chosen.
  EXPECT_EQ(in.u8(), 7);
  // This is the password that the tests register with. It must not stand in the file as plain
  // text.
  EXPECT_EQ(practice::readFile(file).find("secret"), std::string::npos);
  client.send(Out(Cmd::SelectCharacter).text("Nguyễn An"));
  client.await(Cmd::MapEntry);
  client.send(Out(Cmd::LoadRecord).text("CSkill"));  // the selected skill
  // The record has one byte with the number of the skill chosen on the first server, so that
  // choice was saved too.
  EXPECT_EQ(client.await(Cmd::LoadRecord).body, Out().text("CSkill").block("\x01").u8(0).body());
}

TEST(PracticeServer, DamagedSaveFileLosesOnlyItsBadLines) {
  const TemporarySave file;
  const std::string text =
      "account an\nid 1\nname An\nlook 1 24 127\nexp 5000\nitem bag 99 26 5 0\nitem bag 3 26 5 0\n"
      "acc\nid 2\nname Binh\nexp 7\n"  // a character whose account line is damaged
      "account chi\nid x\nname Chi\n";
  std::ofstream(file.name) << text;
  // The save file is read while the server is constructed, so the capture has to start before
  // that.
  testing::internal::CaptureStderr();
  Server server(file);
  const std::string said = testing::internal::GetCapturedStderr();
  for (int line = 1; line <= 14; line++) {
    const bool isBad = line == 4 || line == 6 || (line >= 8 && line <= 11) || line == 13;
    EXPECT_EQ(said.find(file.name + ":" + std::to_string(line) + " ") != said.npos, isBad) << line;
  }
  // The damaged file is kept as a copy with its full text, because the next save would lose the
  // dropped lines for good.
  EXPECT_EQ(practice::readFile(file.name + ".damaged"), text);

  // Chi must still be able to play although the id in the file was unreadable.
  for (const std::string name : {"An", "Chi"}) {
    Client client(server);
    client.logIn(name);
    client.await(Cmd::SelectCharacter);
    client.send(Out(Cmd::SelectCharacter).text(name));
    client.await(Cmd::MapEntry);
    if (name != "An") continue;
    client.send(Out(Cmd::ItemDetails).s8(3).u8(3));
    client.await(Cmd::ItemDetails);
  }
}

TEST(PracticeServer, BidsAndStakesAreReturnedAfterARestart) {
  const TemporarySave file;
  // Cuts 25 characters from the line break before "money", which leaves 18 for the amounts. It
  // reads the file, not the server, so it shows what would survive a restart.
  const auto money = [&] {
    const std::string all = practice::readFile(file);
    return all.substr(all.find("\nmoney "), 25);
  };
  {
    Server server(file);
    // The client is a temporary object and disconnects at the end of this statement.
    Client(server).play("Nguyễn An");
    server.pass(200);
  }
  const std::string before = money();
  {
    Server server(file);
    Client client(server);
    client.logIn("account of Nguyễn An");
    client.await(Cmd::SelectCharacter);
    client.send(Out(Cmd::SelectCharacter).text("Nguyễn An"));
    client.await(Cmd::MapEntry);
    server.pass(200);
    client.send(Out(Cmd::Auction).u8(3).s32(1).s32(10));      // a bid for the first item of the auction
    client.send(Out(Cmd::Bets).s8(2).s8(0).s8(1).s32(40));    // a bet on an even number
    client.send(Out(Cmd::Input).s16(100).text("300").s8(0));  // a stake on the wheel
    EXPECT_EQ(Reader(client.await(Cmd::Auction).body.substr(1)).u8(), 1);
    client.await(Cmd::TitledText);
    // The stake of 300 and the bet of 40 leave 19660. The bid of 10 is not part of this sum.
    // Waiting for it makes sure that the money was really taken before the server stops.
    client.await([](const Message& m) { return m.command == Cmd::Buy && Reader(m.body).s32() == 20000 - 340; });
  }
  // The round was still open when the server ended, so the file must hold the money as if nothing
  // had been placed.
  EXPECT_EQ(money(), before);
}

TEST(PracticeServer, MoneyStopsAtItsLimit) {
  const TemporarySave file;
  // The character starts one below the limit, with a pile of 50 in slot 3 whose gift brings him
  // money.
  std::ofstream(file.name) << "account an\nid 1\nname An\nmoney 1999999999 0 0 0\nitem bag 3 43 50 0 0\n";
  Server server(file);
  Client client(server);
  client.logIn("an");
  client.await(Cmd::SelectCharacter);
  client.send(Out(Cmd::SelectCharacter).text("An"));
  client.await(Cmd::MapEntry);
  client.send(Out(Cmd::GiveToClan).u8(3));
  const Message money = client.await(Cmd::Buy);
  // The first four bytes are another kind of money. The second s32 must stop at exactly two
  // thousand million, which still fits into 32 bits.
  EXPECT_EQ(Reader(std::string_view(money.body).substr(4)).s32(), 2'000'000'000);
}

TEST(PracticeServer, WonAuctionItemComesInALetter) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  server.pass(200);
  client.send(Out(Cmd::Auction).u8(3).s32(1).s32(10));
  client.await(Cmd::Auction);
  // Time passes in steps of a minute with a chat line in each, so the player is not silent during
  // the eight minutes.
  for (int minute = 0; minute < 8; minute++) client.send(Out(Cmd::MapChat).text("!")), server.pass(60000);
  // Other letters may arrive as well, so the text is searched for the auction house as the sender.
  client.await(
      [](const Message& m) { return m.command == Cmd::Mail && m.body.find("Nhà đấu giá") != std::string::npos; });
}

TEST(PracticeServer, PurchaseOfASoldListingBuysNoOther) {
  Server server;
  Client seller(server), friendly(server), buyer(server);
  seller.play("Nguyễn An"), friendly.play("Nguyễn Minh"), buyer.play("Nguyễn Lan");
  seller.send(Out(Cmd::SellOnStall).u8(0).s32(1));
  seller.await(Cmd::SellOnStall);
  friendly.send(Out(Cmd::BuyStallEntry).s32(1));
  friendly.await(Cmd::Market);
  // The stall is empty again, and the second listing must not get the number of the sold one.
  // Otherwise the buyer, who still sees the old offer for 1, would pay 15000 for something else.
  seller.send(Out(Cmd::SellOnStall).u8(1).s32(15000));
  seller.await(Cmd::SellOnStall);
  buyer.send(Out(Cmd::BuyStallEntry).s32(1));
  EXPECT_NE(buyer.await(Cmd::Alert).body.find("đã được bán"), std::string::npos);
}

TEST(PracticeServer, ClientWithoutALoginIsDisconnected) {
  Server server;
  Client silent(server), player(server);
  // Exchanging keys does not count as a login, so the time limit goes on for this client.
  silent.exchangeKeys();
  player.logIn("an");
  server.pass(29000);
  EXPECT_TRUE(silent.isOpen());
  // The limit lies between 29 and 31 seconds. The second client has logged in and must stay
  // connected beyond it.
  server.pass(2000);
  EXPECT_FALSE(silent.isOpen());
  EXPECT_TRUE(player.isOpen());
}

TEST(PracticeServer, AScrollLeadsToAPlaceOfItsListOrHome) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  constexpr int scroll = 3;  // bag slot of the scroll
  // Each pair is a choice in the scroll's list and the map it must lead to. The type is written
  // out for the first pair alone, and the others take it over.
  for (auto [choice, map] : {std::pair{1, 27}, {4, 1}, {5, 22}}) {
    client.say("/item 35");
    client.send(Out(Cmd::UseItemChoice).u8(scroll).u8(choice));
    EXPECT_EQ(tableEntry(client.await(Cmd::MapEntry)).map, map);
  }
}

TEST(PracticeServer, DeadPlayerRevivesThereForGoldOrInTheVillage) {
  Server server;
  Client client(server);
  client.play("Nguyễn An");
  client.say("/map 4");
  EXPECT_EQ(tableEntry(client.await(Cmd::MapEntry)).map, 4);
  client.say("/die");
  client.await(Cmd::OwnDeath);
  client.send(Out(Cmd::Revive));
  EXPECT_EQ(Reader(client.await(Cmd::GoldBars).body).s32(), 499)
      << "a revival at the place of death must cost one of the 500 gold";
  client.await(Cmd::Revive);
  client.say("/die");
  client.await(Cmd::OwnDeath);
  client.send(Out(Cmd::ReturnToVillage));
  // The revival comes first and then the entry to map 1, although the player died on map 4.
  client.await(Cmd::Revive);
  EXPECT_EQ(tableEntry(client.await(Cmd::MapEntry)).map, 1);
}

TEST(PracticeServer, CharacterThatFallsOutOfTheMapDiesOnTheGround) {
  Server server;
  Client client(server);
  const Entry village = tableEntry(client.play("Nguyễn An"));
  server.pass(2000);
  const practice::MapKind& map = content().maps.at(village.map);
  const practice::Spot& npc = map.npcs.at(0);
  // The map's height is counted in tiles of 24 units, so this y is its lower edge: 20 tiles give
  // 480.
  client.send(Out(Cmd::Step).s16(npc.x).s16(map.height * 24));
  const std::string death = client.await(Cmd::OwnDeath).body;
  // The NPC stands on the ground, so his position is where the body must lie. The step used his x,
  // and the server has to replace the y. One byte comes before the coordinates.
  EXPECT_EQ(death.substr(1), Out().s16(npc.x).s16(npc.y).body());
}

TEST(PracticeServer, ASecondLoginTakesTheCharacterOver) {
  Server server;
  Client old(server), second(server);
  old.play("Nguyễn An");
  second.logIn("account of Nguyễn An");
  second.await(Cmd::SelectCharacter);
  second.send(Out(Cmd::SelectCharacter).text("Nguyễn An"));
  // The same id shows that the running character was handed over and not loaded a second time
  // beside the old one.
  EXPECT_EQ(Reader(second.await(Cmd::OwnCharacter).body).s32(), old.id);
  EXPECT_FALSE(old.isOpen());
}

TEST(PracticeServer, InvalidMessagesEndOnlyTheirConnection) {
  Server server;
  Client player(server);
  player.play("Nguyễn An");
  // The cases are text that is no key exchange, a command number sent before any login, a string
  // that claims 65535 bytes but has five, a step that is too short, and a name with a line break,
  // which would split its line in the save file.
  const std::vector<std::function<void(Client&)>> invalidRequests{
      [](Client& p) { p.sendRaw("GET / HTTP/1.1\r\n\r\n"); },
      [](Client& p) { p.exchangeKeys(), p.send(Out(Cmd{-28})); },
      [](Client& p) { p.exchangeKeys(), p.send(Out(Cmd::Login).u16(65535).raw("short")); },
      [](Client& p) { p.play("Trần Bình"), p.send(Out(Cmd::Step).u8(1)); },
      [](Client& p) { p.logIn("b"), p.send(Out(Cmd::CreateCharacter).text("two\nlines").u8(0).u8(11)); },
  };
  for (const auto& talk : invalidRequests) {
    Client client(server);
    talk(client);
    EXPECT_FALSE(client.isOpen());
  }
  Client curious(server);  // unknown messages and values out of range are ignored
  curious.play("Lê Chi Mai");
  // These messages are well formed, but their numbers point at nothing, such as bag slot 255 or
  // skill 900. A player who sends them must keep his connection.
  for (const Out& message :
       {Out(Cmd::ArenaDuel).u8(1), Out(Cmd::AttackMobs).u8(250), Out(Cmd::UseItem).u8(255), Out(Cmd::PickUp).s16(-5),
        Out(Cmd::SelectSkill).s16(900), Out(Cmd::ItemDetails).s8(3).u8(200), Out(Cmd::Buy).u8(2).u8(90),
        Out(Cmd::SaveRecord).text("x").block("y").u8(0)}) {
    curious.send(message);
  }
  EXPECT_TRUE(curious.isOpen());
  // This player was connected during all the faulty ones. His chat line must still be answered, so
  // the server itself has kept running.
  player.say("còn đây");
  player.await(Cmd::MapChat);
}
}  // namespace
