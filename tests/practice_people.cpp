// Several players on the practice server: trade, party, clan, duel and hunt.
#include "practice_client.h"

namespace {
using namespace practice_client;
using practice_client::Message;  // not the class Message of the program

TEST(PracticePeople, TwoPlayersSeeEachOtherUntilOneLeaves) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  // The messages for a player who enters or leaves both begin with his id as an s32, so one reader
  // serves both.
  const auto idOf = [](const Message& m) { return Reader(m.body).s32(); };
  EXPECT_EQ(idOf(an.await(Cmd::PlayerEnters)), binh.id);
  EXPECT_EQ(idOf(binh.await(Cmd::PlayerEnters)), an.id);

  server.pass(2000);
  an.send(Out(Cmd::Step).s16(1000).s16(432));
  // The server passes the step on with the mover's id put before the coordinates that An has sent.
  EXPECT_EQ(binh.await(Cmd::Step).body, Out().s32(an.id).s16(1000).s16(432).body());
  an.say("chào");
  // The chat line goes back to its speaker too, so both clients must receive the same id and text.
  for (Client* client : {&an, &binh}) {
    const Message line = client->await(Cmd::MapChat);
    Reader in(line.body);
    EXPECT_EQ(in.s32(), an.id);
    EXPECT_EQ(in.text(), "chào");
  }
  // An sends no farewell. The closed connection alone must make the server tell Bình.
  an.close();
  EXPECT_EQ(idOf(binh.await(Cmd::PlayerLeaves)), an.id);
}

TEST(PracticePeople, ATradeChangesBothBagsAtOnce) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  constexpr int HealthPotions = 26;  // id of the item; the first slot of the bag holds five
  an.send(Out(Cmd::AskTrade).s32(binh.id));
  binh.await(Cmd::AskTrade);
  // The refusal names nobody. The server finds the asking player itself and sends him the name of
  // the one who refused. A refusal must not block the second request that follows.
  binh.send(Out(Cmd::RefuseInvitation));
  EXPECT_EQ(an.await(Cmd::Toast).body, Out().text("Trần Bình đã từ chối").body());
  an.send(Out(Cmd::AskTrade).s32(binh.id));
  EXPECT_EQ(binh.await(Cmd::AskTrade).body, Out().s32(an.id).body());
  binh.send(Out(Cmd::AcceptTrade).s32(an.id));
  EXPECT_EQ(an.await(Cmd::TradeStart).body, Out().text("Trần Bình").body());
  // An offer is the money, the number of slots and then the slots. An gives no money and slot 0,
  // Bình gives 300 and no item.
  an.send(Out(Cmd::TradeOffer).s32(0).u8(1).u8(0));
  binh.send(Out(Cmd::TradeOffer).s32(300).u8(0));
  EXPECT_EQ(binh.await(Cmd::TradeOffer).body, Out().s32(0).s8(1).s16(HealthPotions).flag(false).s16(5).body());
  an.await(Cmd::TradeOffer);
  an.send(Out(Cmd::TradeAgreed));
  // The first agreement is merely shown to the partner. The goods change hands after the second
  // one.
  binh.await(Cmd::TradeAgreed);
  binh.send(Out(Cmd::TradeAgreed));
  // Bình already has five of these potions in slot 0, so the five new ones join that pile instead
  // of taking a new slot. The message carries the number added, not the new total of ten.
  EXPECT_EQ(binh.await(Cmd::MoreOfItem).body, Out().u8(0).s16(5).body());
  // Both began with 20000, so the 300 from Bình leave him 19700 and give An 20300.
  EXPECT_EQ(binh.await(Cmd::TradeDone).body, Out().s32(19700).body());
  EXPECT_EQ(an.await(Cmd::TradeDone).body, Out().s32(20300).body());
  an.send(Out(Cmd::UseItem).u8(0));  // has no effect, because this slot is empty now
  an.send(Out(Cmd::ItemDetails).s8(3).u8(1));
  // The request for details serves as a marker. If the empty slot had still been usable, ItemUsed
  // would have come before the details and this comparison would fail.
  EXPECT_EQ(
      an.await([](const Message& m) { return m.command == Cmd::ItemUsed || m.command == Cmd::ItemDetails; }).command,
      Cmd::ItemDetails);
}

TEST(PracticePeople, PartyIsJoinedUsedForChatAndLeft) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.send(Out(Cmd::InviteToParty).text("Trần Bình"));
  EXPECT_EQ(binh.await(Cmd::InviteToParty).body, Out().s32(an.id).text("Nguyễn An").body());
  // A second invitation makes Bình choose. If the server kept just the latest one or ignored the
  // id in the acceptance, he would land in Chi's party or in none.
  Client chi(server);
  chi.play("Lê Chi");
  chi.send(Out(Cmd::InviteToParty).text("Trần Bình"));
  binh.await(Cmd::InviteToParty);
  binh.send(Out(Cmd::AcceptParty).s32(an.id));  // Bình accepts An's invitation, not Chi's
  // The list holds a flag and then id, s8 and name for each member. The player who invited stands
  // before the one who joined.
  const std::string both =
      Out().flag(false).s32(an.id).s8(0).text("Nguyễn An").s32(binh.id).s8(0).text("Trần Bình").body();
  EXPECT_EQ(binh.await(Cmd::PartyMembers).body, both);
  binh.send(Out(Cmd::PartyChat).text("đi thôi").flag(false));
  const Message line = an.await(Cmd::PartyChat);
  EXPECT_EQ(Reader(line.body).text(), "Trần Bình");
  an.send(Out(Cmd::ZoneList));
  const std::string zones = an.await(Cmd::ZoneList).body;
  // After one leading byte come two numbers per zone: players, then parties. Chi counts as the
  // second party although nobody has accepted her invitation.
  EXPECT_EQ(zones.substr(1, 4), Out().s8(3).s8(2).s8(0).s8(0).body()) << "three players in two parties, then nobody";
  // An has already been sent a member list when Bình joined. Without this, the check below could
  // read that old list with two names.
  an.clearInbox();
  binh.close();
  EXPECT_EQ(an.await(Cmd::PartyMembers).body, Out().flag(false).s32(an.id).s8(0).text("Nguyễn An").body());
}

// The same story runs for trade, duel and party: the host disconnects between his invitation and
// its acceptance.
TEST(PracticePeople, LateAcceptanceIsReported) {
  const auto byId = [](const Client& guest) { return Out().s32(guest.id).body(); };
  // An invitation to a party is addressed by name, the other two by id. The parameter stays
  // unnamed, but both lambdas need the same signature to fit the function pointer in Case.
  const auto byName = [](const Client&) { return Out().text("Trần Bình").body(); };
  struct Case {
    Cmd ask, yes;
    std::string (*guest)(const Client&);
  };
  for (const Case& c : {Case{Cmd::AskTrade, Cmd::AcceptTrade, byId}, Case{Cmd::AskDuel, Cmd::AcceptDuel, byId},
                        Case{Cmd::InviteToParty, Cmd::AcceptParty, byName}}) {
    SCOPED_TRACE(nameOf(c.ask));
    Server server;
    Client an(server), binh(server);
    an.play("Nguyễn An");
    binh.play("Trần Bình");
    an.send(Out(c.ask).raw(c.guest(binh)));
    binh.await(c.ask);
    an.close();
    // Bình must know that An is gone before he accepts. Otherwise the acceptance could reach the
    // server before the disconnection and succeed.
    binh.await(Cmd::PlayerLeaves);
    binh.send(Out(c.yes).s32(an.id));
    EXPECT_EQ(binh.await(Cmd::Toast).body, Out().text("Lời mời không còn nữa").body());
  }
}

TEST(PracticePeople, HealerHelpsTheNearbyPartyAndRevives) {
  constexpr int Fan = 6, Revival = 48, TailWind = 51, State = 8;
  Server server;
  Client an(server), binh(server), chi(server);
  an.play("Nguyễn An"), binh.play("Trần Bình"), chi.play("Lê Chi");  // Chi is in no party
  // The class is set by a chat command, since a new character has none and the skills below belong
  // to this one.
  an.say("/level 15"), an.say("/class " + std::to_string(Fan));
  an.send(Out(Cmd::InviteToParty).text("Trần Bình"));
  binh.await(Cmd::InviteToParty);
  binh.send(Out(Cmd::AcceptParty).s32(an.id));
  // An waits for the member list, so the party surely exists before the skill is cast.
  an.await(Cmd::PartyMembers);
  server.pass(60000);

  an.send(Out(Cmd::SelectSkill).s16(TailWind)), an.send(Out(Cmd::SkillOnSelf));
  EXPECT_EQ(binh.await(Cmd::BeginEffect).body.at(0), State);
  // Chi stands on the same map but outside the party. The exception means that no such message has
  // come for her.
  EXPECT_THROW(chi.await(Cmd::BeginEffect), std::runtime_error);

  // Twelve seconds pass before every cast, so two casts never follow each other directly.
  const auto cast = [&](Client& on) { server.pass(12000), an.send(Out(Cmd::SkillOnPlayer).s32(on.id)); };
  an.send(Out(Cmd::SelectSkill).s16(Revival));
  cast(binh);  // has no effect on the living
  binh.say("/die");
  binh.await(Cmd::OwnDeath);
  // Bình is dead now and no further cast has been made. A revival here would mean that the cast on
  // the living player was kept or had an effect.
  EXPECT_THROW(binh.await(Cmd::Revive), std::runtime_error);
  binh.say("/map 3");  // has no effect on a dead player
  cast(binh);
  binh.await(Cmd::Revive);
  // Bystanders get another message than the revived player himself, and it begins with his id.
  EXPECT_EQ(Reader(chi.await(Cmd::PlayerRevival).body).s32(), binh.id);
}

TEST(PracticePeople, ClanHasRolesAndMoneyAndIsSaved) {
  // The file is declared outside the inner block, so it outlives the first server and hands its
  // data to the second.
  const TemporarySave file;
  {
    Server server(file);
    Client an(server), binh(server);
    an.play("Nguyễn An");
    binh.play("Trần Bình");
    an.send(Out(Cmd::Input).s16(21).text("Lá Tre"));
    EXPECT_EQ(an.await(Cmd::ClanFounded).body, Out().text("Lá Tre").s32(500).body());
    binh.send(Out(Cmd::AcceptClanInvitation).s32(an.id));  // refused, because nobody has invited Bình
    an.send(Out(Cmd::InviteToClan).s32(binh.id));
    EXPECT_EQ(binh.await(Cmd::InviteToClan).body, Out().s32(an.id).text("Lá Tre").body());
    binh.send(Out(Cmd::AcceptClanInvitation).s32(an.id));
    an.await(Cmd::AcceptClanInvitation);

    binh.send(Out(Cmd::ClanFunds).s32(100));  // this and the next two are refused to an ordinary member
    binh.send(Out(Cmd::GiveClanItem).u8(0).text("Trần Bình"));
    binh.send(Out(Cmd::ExpelFromClan).text("Nguyễn An"));
    binh.send(Out(Cmd::ClanXu).s32(50000));  // refused: more than Bình has
    binh.send(Out(Cmd::ClanXu).s32(300));
    // Bình pays 300 of his 20000. The clan's 400 includes this gift, so it held 100 before.
    EXPECT_EQ(binh.await(Cmd::ClanBudget).body, Out().s32(19700).s32(400).body());
    // Role 3 is given here and read again after the restart, to show that it was saved with the
    // member.
    an.send(Out(Cmd::ClanRole).text("Trần Bình").s8(3));
    EXPECT_EQ(Reader(an.await(Cmd::ClanMembers).body).s16(), 2);
    server.pass(200);
  }
  Server server(file);
  Client binh(server);
  binh.logIn("account of Trần Bình");
  binh.await(Cmd::SelectCharacter);
  binh.send(Out(Cmd::SelectCharacter).text("Trần Bình"));
  const Message self = binh.await(Cmd::OwnCharacter);
  Reader in(self.body);
  in.s32();
  EXPECT_EQ(in.text(), "Lá Tre");
  EXPECT_EQ(in.s8(), 3);
  binh.send(Out(Cmd::ClanLog));
  const std::string log = Reader(binh.await(Cmd::ClanLog).body).text();
  // The first newline ends the first entry, and the search backwards from there finds its last
  // comma. Cutting at that comma drops the last field, so the comparison covers name, kind and
  // amount.
  EXPECT_EQ(log.substr(0, log.rfind(',', log.find('\n'))), "Trần Bình,2,300");
}

TEST(PracticePeople, HunterIsListedAsAnEnemyUntilRemoved) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.say("/map 3"), an.await(Cmd::MapEntry);  // in a village nobody can be hunted
  an.send(Out(Cmd::HuntPlayer).s32(binh.id));
  EXPECT_EQ(an.await(Cmd::Toast).body, Out().text("Không thể giao đấu với người này lúc này").body())
      << "a player who is on another map cannot be hunted";
  binh.say("/map 3"), binh.await(Cmd::MapEntry);
  an.send(Out(Cmd::HuntPlayer).s32(binh.id));
  an.send(Out(Cmd::Enemies));
  an.await(Cmd::Enemies);  // by now the server has also handled the hunt
  binh.send(Out(Cmd::Enemies));
  EXPECT_EQ(Reader(binh.await(Cmd::Enemies).body).text(), "Nguyễn An");
  // One command removes friends and enemies alike. The kind of the reply shows from which list the
  // name was taken.
  binh.send(Out(Cmd::RemoveFriend).text("Nguyễn An"));
  EXPECT_EQ(Reader(binh.await(Cmd::RemoveEnemy).body).text(), "Nguyễn An");
  binh.send(Out(Cmd::Enemies));
  EXPECT_EQ(binh.await(Cmd::Enemies).body, "");
}

TEST(PracticePeople, DuelNeedsConsentAndKillsNobody) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.send(Out(Cmd::AskDuel).s32(binh.id));
  EXPECT_EQ(Reader(binh.await(Cmd::AskDuel).body).s32(), an.id);
  binh.send(Out(Cmd::AcceptDuel).s32(an.id));
  // The duel must have begun before the first blow, or the blows would fall on a player who is not
  // in a duel.
  binh.await(Cmd::AcceptDuel);
  // Any value above 1 would do here. It lets the loop start and is replaced by the health in the
  // first reply.
  int left = 1000;
  for (int blows = 0; left > 1; ++blows) {
    ASSERT_LT(blows, 60);
    server.pass(600);
    an.send(Out(Cmd::AttackPlayers).s32(binh.id));
    const Message blow = binh.await(Cmd::PlayerVitals);
    Reader in(blow.body);
    EXPECT_EQ(in.s32(), binh.id);
    left = in.s32();
  }
  // The loop would also end at 0, so this check is what tells a spared loser from a dead one.
  EXPECT_EQ(left, 1);
  EXPECT_EQ(an.await(Cmd::DuelEnd).body, Out(Cmd::DuelEnd).s32(binh.id).s32(an.id).s32(1).body());
}

TEST(PracticePeople, PeacefulPlayerIsHurtOnlyByHostileOnesOutsideVillages) {
  Server server;
  Client an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  // No reply is awaited here, because two of the first three strikes must have no effect and so
  // bring none.
  const auto strike = [&] { server.pass(600), an.send(Out(Cmd::AttackPlayers).s32(binh.id)); };
  const auto choose = [&](int mode) { an.send(Out(Cmd::PkMode).s8(mode)), an.await(Cmd::PlayerPkMode); };
  choose(3);
  strike();
  choose(0);
  for (Client* client : {&an, &binh}) client->say("/map 3"), client->await(Cmd::MapEntry);
  strike();
  choose(3);
  strike();
  const Message first = binh.await(Cmd::PlayerVitals);
  Reader in(first.body);
  in.s32();
  const int left = in.s32(), damage = in.s32();
  const Message seen =
      an.await([&](const Message& m) { return m.command == Cmd::PlayerEnters && Reader(m.body).s32() == binh.id; });
  Reader player(seen.body);
  player.s32(), player.text(), player.flag(), player.s8(), player.s8(), player.s8(), player.s16(), player.text();
  // Health left plus damage must give the full health that Bình had on entering. A strike that had
  // worked in the village or in peaceful mode would make the sum too small.
  EXPECT_EQ(left + damage, player.s32());

  // Thirty blows are more than enough. Those that come after his death must do no harm to the
  // test.
  for (int blows = 0; blows < 30; ++blows) strike();
  binh.await(Cmd::OwnDeath);
  EXPECT_EQ(an.await(Cmd::ClanPkPoints).body, std::string(1, '\1'));

  an.say("/item 257");
  an.send(Out(Cmd::UseItem).u8(Reader(an.await(Cmd::NewItem).body).u8()));
  // The length is given explicitly, because a literal "\0" would turn into an empty string instead
  // of one zero byte.
  EXPECT_EQ(an.await(Cmd::ClanPkPoints).body, std::string(1, '\0'));
}
}  // namespace
