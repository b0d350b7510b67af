// What players of the practice server do together and to each other.
#include "practice_client.h"

namespace {
using namespace practice_client;
using practice_client::Message;  // not the one of the client

TEST(PracticePeople, TwoPlayersSeeEachOtherUntilOneLeaves) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  const auto idOf = [](const Message& m) { return Reader(m.body).s32(); };
  EXPECT_EQ(idOf(an.await(3)), binh.id);
  EXPECT_EQ(idOf(binh.await(3)), an.id);

  server.pass(2000);
  an.send(Out(1).s16(1000).s16(432));
  EXPECT_EQ(binh.await(1).body, Out(0).s32(an.id).s16(1000).s16(432).body());
  an.say("chào");
  for (Client* client : {&an, &binh}) {
    const Message line = client->await(-23);
    Reader in(line.body);
    EXPECT_EQ(in.s32(), an.id);
    EXPECT_EQ(in.text(), "chào");
  }
  an.close();
  EXPECT_EQ(idOf(binh.await(2)), an.id);
}

TEST(PracticePeople, ATradeChangesBothBagsAtOnce) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  constexpr int HealthPotions = 26;  // five of them lie in the first slot
  an.send(Out(43).s32(binh.id));
  binh.await(43);
  binh.send(Out(56));
  EXPECT_EQ(an.await(-24).body, Out(0).text("Trần Bình đã từ chối").body());
  an.send(Out(43).s32(binh.id));
  EXPECT_EQ(binh.await(43).body, Out(0).s32(an.id).body());
  binh.send(Out(44).s32(an.id));
  EXPECT_EQ(an.await(37).body, Out(0).text("Trần Bình").body());
  an.send(Out(45).s32(0).u8(1).u8(0));
  binh.send(Out(45).s32(300).u8(0));
  EXPECT_EQ(binh.await(45).body, Out(0).s32(0).s8(1).s16(HealthPotions).flag(false).s16(5).body());
  an.await(45);
  an.send(Out(46));
  binh.await(46);
  binh.send(Out(46));
  EXPECT_EQ(binh.await(9).body, Out(0).u8(0).s16(5).body());
  EXPECT_EQ(binh.await(58).body, Out(0).s32(19700).body());
  EXPECT_EQ(an.await(58).body, Out(0).s32(20300).body());
  an.send(Out(11).u8(0));  // has no effect, because this slot is empty now
  an.send(Out(42).s8(3).u8(1));
  EXPECT_EQ(an.await([](const Message& m) { return m.command == 18 || m.command == 42; }).command, 42);
}

TEST(PracticePeople, APartyIsJoinedTalksAndIsLeft) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.send(Out(79).text("Trần Bình"));
  EXPECT_EQ(binh.await(79).body, Out(0).s32(an.id).text("Nguyễn An").body());
  Client chi(server);
  chi.play("Lê Chi");
  chi.send(Out(79).text("Trần Bình"));
  binh.await(79);
  binh.send(Out(80).s32(an.id));  // Bình accepts An's invitation, not Chi's
  const std::string both =
      Out(0).flag(false).s32(an.id).s8(0).text("Nguyễn An").s32(binh.id).s8(0).text("Trần Bình").body();
  EXPECT_EQ(binh.await(82).body, both);
  binh.send(Out(-20).text("đi thôi").flag(false));
  const Message line = an.await(-20);
  EXPECT_EQ(Reader(line.body).text(), "Trần Bình");
  an.send(Out(36));
  const std::string zones = an.await(36).body;
  EXPECT_EQ(zones.substr(1, 4), Out(0).s8(3).s8(2).s8(0).s8(0).body()) << "three players in two parties, then nobody";
  an.forget();
  binh.close();
  EXPECT_EQ(an.await(82).body, Out(0).flag(false).s32(an.id).s8(0).text("Nguyễn An").body());
}

TEST(PracticePeople, WhoAgreesTooLateIsTold) {
  const auto byId = [](const Client& guest) { return Out(0).s32(guest.id).body(); };
  const auto byName = [](const Client&) { return Out(0).text("Trần Bình").body(); };
  struct Case {
    int ask, yes;
    std::string (*guest)(const Client&);
  };
  for (const Case& c : {Case{43, 44, byId}, Case{65, 66, byId}, Case{79, 80, byName}}) {
    SCOPED_TRACE(c.ask);
    Server server;
    Client an(server), binh(server);
    an.play("Nguyễn An");
    binh.play("Trần Bình");
    an.send(Out(c.ask).raw(c.guest(binh)));
    binh.await(c.ask);
    an.close();
    binh.await(2);
    binh.send(Out(c.yes).s32(an.id));
    EXPECT_EQ(binh.await(-24).body, Out(0).text("Lời mời không còn nữa").body());
  }
}

TEST(PracticePeople, AHealerHelpsItsPartyNearbyAndWakesTheDead) {
  constexpr int Fan = 6, Revival = 48, TailWind = 51, State = 8;
  Server server;
  Client an(server), binh(server), chi(server);
  an.play("Nguyễn An"), binh.play("Trần Bình"), chi.play("Lê Chi");  // Chi is in no party
  an.say("/level 15"), an.say("/class " + std::to_string(Fan));
  an.send(Out(79).text("Trần Bình"));
  binh.await(79);
  binh.send(Out(80).s32(an.id));
  an.await(82);
  server.pass(60000);

  an.send(Out(41).s16(TailWind)), an.send(Out(74));
  EXPECT_EQ(binh.await(-30, -101).body.at(0), State);
  EXPECT_THROW(chi.await(-30, -101), std::runtime_error);

  const auto cast = [&](Client& on) { server.pass(12000), an.send(Out(-30, -79).s32(on.id)); };
  an.send(Out(41).s16(Revival));
  cast(binh);  // has no effect on the living
  binh.say("/die");
  binh.await(-11);
  EXPECT_THROW(binh.await(-10), std::runtime_error);
  binh.say("/map 3");  // has no effect on a dead player
  cast(binh);
  binh.await(-10);
  EXPECT_EQ(Reader(chi.await(88).body).s32(), binh.id);
}

TEST(PracticePeople, AClanIsPaidAndRuledByItsOfficersAndOutlivesTheServer) {
  const TemporarySave file;
  {
    Server server(file);
    Client an(server), binh(server);
    an.play("Nguyễn An");
    binh.play("Trần Bình");
    an.send(Out(92).s16(21).text("Lá Tre"));
    EXPECT_EQ(an.await(-28, -96).body, Out(0).text("Lá Tre").s32(500).body());
    binh.send(Out(-30, -62).s32(an.id));  // refused, because nobody has invited them
    an.send(Out(-30, -63).s32(binh.id));
    EXPECT_EQ(binh.await(-30, -63).body, Out(0).s32(an.id).text("Lá Tre").body());
    binh.send(Out(-30, -62).s32(an.id));
    an.await(-30, -62);

    binh.send(Out(-28, -89).s32(100));  // refused: only officers may take, give and expel
    binh.send(Out(-28, -61).u8(0).text("Trần Bình"));
    binh.send(Out(-28, -93).text("Nguyễn An"));
    binh.send(Out(-28, -90).s32(50000));  // refused: more than they have
    binh.send(Out(-28, -90).s32(300));
    EXPECT_EQ(binh.await(-28, -116).body, Out(0).s32(19700).s32(400).body());
    an.send(Out(-28, -94).text("Trần Bình").s8(3));
    EXPECT_EQ(Reader(an.await(-28, -112).body).s16(), 2);
    server.pass(200);
  }
  Server server(file);
  Client binh(server);
  binh.logIn("account of Trần Bình");
  binh.await(-28, -126);
  binh.send(Out(-28, -126).text("Trần Bình"));
  const Message self = binh.await(-30, -127);
  Reader in(self.body);
  in.s32();
  EXPECT_EQ(in.text(), "Lá Tre");
  EXPECT_EQ(in.s8(), 3);
  binh.send(Out(-28, -114));
  const std::string log = Reader(binh.await(-28, -114).body).text();
  EXPECT_EQ(log.substr(0, log.rfind(',', log.find('\n'))), "Trần Bình,2,300");
}

TEST(PracticePeople, WhoHuntsIsListedUntilTheyAreRemoved) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.say("/map 3"), an.await(-18);  // in a village nobody can be hunted
  an.send(Out(68).s32(binh.id));
  EXPECT_EQ(an.await(-24).body, Out(0).text("Không thể giao đấu với người này lúc này").body()) << "he isn't there";
  binh.say("/map 3"), binh.await(-18);
  an.send(Out(68).s32(binh.id));
  an.send(Out(-30, -84));
  an.await(-30, -84);  // by now the server has also handled the hunt
  binh.send(Out(-30, -84));
  EXPECT_EQ(Reader(binh.await(-30, -84).body).text(), "Nguyễn An");
  binh.send(Out(-30, -83).text("Nguyễn An"));
  EXPECT_EQ(Reader(binh.await(-30, -82).body).text(), "Nguyễn An");
  binh.send(Out(-30, -84));
  EXPECT_EQ(binh.await(-30, -84).body, "");
}

TEST(PracticePeople, ADuelIsAgreedOnAndNobodyDiesOfIt) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.send(Out(65).s32(binh.id));
  EXPECT_EQ(Reader(binh.await(65).body).s32(), an.id);
  binh.send(Out(66).s32(an.id));
  binh.await(66);
  int left = 1000;
  for (int blows = 0; left > 1; ++blows) {
    ASSERT_LT(blows, 60);
    server.pass(600);
    an.send(Out(61).s32(binh.id));
    const Message blow = binh.await(62);
    Reader in(blow.body);
    EXPECT_EQ(in.s32(), binh.id);
    left = in.s32();
  }
  EXPECT_EQ(left, 1);
  EXPECT_EQ(an.await(67).body, Out(67).s32(binh.id).s32(an.id).s32(1).body());
}

TEST(PracticePeople, WhoIsAtPeaceIsHurtOnlyByTheHostileAndNeverInAVillage) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  const auto strike = [&] { server.pass(600), an.send(Out(61).s32(binh.id)); };
  const auto choose = [&](int mode) { an.send(Out(-30, -93).s8(mode)), an.await(-30, -92); };
  choose(3);
  strike();
  choose(0);
  for (Client* client : {&an, &binh}) client->say("/map 3"), client->await(-18);
  strike();
  choose(3);
  strike();
  const Message first = binh.await(62);
  Reader in(first.body);
  in.s32();
  const int left = in.s32(), damage = in.s32();
  const Message seen = an.await([&](const Message& m) { return m.command == 3 && Reader(m.body).s32() == binh.id; });
  Reader player(seen.body);
  player.s32(), player.text(), player.flag(), player.s8(), player.s8(), player.s8(), player.s16(), player.text();
  EXPECT_EQ(left + damage, player.s32());

  for (int blows = 0; blows < 30; ++blows) strike();
  binh.await(-11);
  EXPECT_EQ(an.await(-28, -117).body, std::string(1, '\1'));

  an.say("/item 257");
  an.send(Out(11).u8(Reader(an.await(8).body).u8()));
  EXPECT_EQ(an.await(-28, -117).body, std::string(1, '\0'));
}
}  // namespace
