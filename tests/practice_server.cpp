// The practice server, met over its socket as any client would, with a clock moved by hand.
#include "../server/practice_server.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <deque>
#include <functional>
#include <optional>
#include <set>

#include "../server/blobs.h"
#include "../server/content.h"
#include "../server/table.h"
#include "../server/wire.h"

namespace {

using practice::Out;
using practice::Reader;

struct Message {
  int command = 0;
  std::string body;
};

// For one test of one run: others may be at work on this machine.
struct KeptFile {
  const std::string name = testing::TempDir() + "practice-" + std::to_string(::getpid());
  KeptFile() { ::unlink(name.c_str()); }
  ~KeptFile() { ::unlink(name.c_str()); }
  operator const std::string&() const { return name; }
};

class Server {
 public:
  std::int64_t time = 1000;
  std::string save;
  practice::PracticeServer server;

  explicit Server(const std::string& saveFile = "") : save(saveFile), server(options()) {}

  void pass(int milliseconds) {
    for (int i = 0; i < milliseconds; i += 100) time += 100, server.poll(0);
  }

 private:
  practice::PracticeServer::Options options() {
    practice::PracticeServer::Options o;
    o.data = "server/data";
    o.clock = [this] { return time; };
    o.save = save;
    return o;
  }
};

class Peer {
 public:
  explicit Peer(Server& server) : server_(server), socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(server.server.port()));
    EXPECT_EQ(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~Peer() { close(); }

  void close() {
    if (socket_ >= 0) ::close(socket_);
    socket_ = -1;
  }

  void raw(const std::string& bytes) {
    ASSERT_EQ(::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL), ssize_t(bytes.size()));
  }

  void send(const Out& message) {
    std::string frame{static_cast<char>(message.command()), static_cast<char>(message.body().size() >> 8),
                      static_cast<char>(message.body().size())};
    frame += message.body();
    out_.apply(frame.data(), frame.size());
    raw(frame);
  }

  void shakeHands() {
    raw(std::string("\xE5\0\0", 3));
    std::string key = await(-27).body.substr(1);
    for (std::size_t i = 1; i < key.size(); ++i) key[i] = static_cast<char>(key[i] ^ key[i - 1]);
    in_.set(key);
    out_.set(key);
  }

  // The next message of that kind; the others stay.
  Message await(int command, std::optional<int> sub = {}) {
    Message found = await([&](const Message& m) {
      return m.command == command && (!sub || static_cast<std::int8_t>(m.body.at(0)) == *sub);
    });
    if (sub) found.body.erase(0, 1);
    return found;
  }

  Message await(const std::function<bool(const Message&)>& wanted) {
    for (int tries = 0; tries < 200; ++tries) {
      const auto m = std::find_if(inbox_.begin(), inbox_.end(), wanted);
      if (m != inbox_.end()) {
        Message found = *m;
        inbox_.erase(m);
        return found;
      }
      read();
    }
    throw std::runtime_error("the message did not come");
  }

  bool isOpen() {
    for (int tries = 0; tries < 20 && open_; ++tries) read();
    return open_;
  }

  void forget() { inbox_.clear(); }

  void say(const std::string& text) { send(Out(-23).text(text).flag(false)); }

  void sendLogin(const std::string& account, const std::string& password) {
    send(Out(-29, -127).text(account).text(password).text("2.5.1").text("").text("").text("000000000000").u8(0));
  }
  void logIn(const std::string& account) {
    shakeHands();
    sendLogin(account, "secret");
    await(-28, -123);
    send(Out(-28, -101));
  }

  // Into the game with a new character; gives the bytes of the map entry.
  Message play(const std::string& name) {
    logIn("account of " + name);
    EXPECT_EQ(await(-28, -126).body, std::string(1, '\0'));
    send(Out(-28, -125).text(name).u8(1).u8(24));
    await(-28, -126);
    send(Out(-28, -126).text(name));
    id = Reader(await(-30, -127).body).s32();
    return await(-18);
  }

  int id = 0;

 private:
  void read() {
    server_.server.poll(1);
    char buffer[65536];
    const ssize_t got = ::recv(socket_, buffer, sizeof buffer, MSG_DONTWAIT);
    if (got == 0) open_ = false;
    if (got <= 0) return;
    if (in_.ready()) in_.apply(buffer, static_cast<std::size_t>(got));
    bytes_.append(buffer, static_cast<std::size_t>(got));
    for (;;) {
      const bool isLong = !bytes_.empty() && bytes_[0] == '\xE0';
      const std::size_t head = isLong ? 6 : 3;
      if (bytes_.size() < head) return;
      Reader in(bytes_);
      if (isLong) in.u8();
      const int command = in.s8();
      const std::size_t length = static_cast<std::size_t>(isLong ? in.s32() : in.u16());
      if (bytes_.size() < head + length) return;
      inbox_.push_back({command, bytes_.substr(head, length)});
      bytes_.erase(0, head + length);
    }
  }

  Server& server_;
  int socket_;
  bool open_ = true;
  practice::KeyStream in_, out_;
  std::string bytes_;
  std::deque<Message> inbox_;
};

struct Entry {  // what a map entry says
  int map, x, y;
  struct Mob {
    int kind, hp, x, y;
  };
  std::vector<std::array<int, 4>> doors;
  std::vector<Mob> mobs;
};

Entry entryOf(const Message& message) {
  Reader in(message.body);
  Entry e{in.u8(), 0, 0, {}, {}};
  in.s8(), in.s8(), in.s8(), in.text(), in.s8();
  e.x = in.s16();
  e.y = in.s16();
  for (int left = in.s8(); left > 0; --left) e.doors.push_back({in.s16(), in.s16(), in.s16(), in.s16()});
  for (int left = in.s8(); left > 0; --left) {
    for (int flag = 0; flag < 5; ++flag) in.flag();
    Entry::Mob mob{in.s16(), 0, 0, 0};
    in.s8();
    mob.hp = in.s32();
    in.u8(), in.s32();
    mob.x = in.s16();
    mob.y = in.s16();
    in.s8(), in.s8(), in.flag();
    e.mobs.push_back(mob);
  }
  in.s8();
  for (int left = in.s8(); left > 0; --left) in.s8(), in.s16(), in.s16(), in.s8();
  for (int left = in.s8(); left > 0; --left) in.s16(), in.s16(), in.s16(), in.s16();
  in.text(), in.u8();
  EXPECT_EQ(in.left(), 0u);
  return e;
}

const practice::Content& world() {
  static const practice::Content content = practice::Content::load("server/data");
  return content;
}

TEST(PracticeServer, FromTheFirstByteIntoAMap) {
  Server server;
  Peer peer(server);
  peer.shakeHands();
  peer.send(Out(118).text("An").text("secret").text("0"));
  EXPECT_EQ(peer.await(118).body, Out(0).text("An").text("secret").body());

  Peer player(server);
  const Entry entry = entryOf(player.play("Nguyễn An"));
  EXPECT_EQ(entry.map, 1);
  for (const auto& [minX, minY, maxX, maxY] : entry.doors) EXPECT_TRUE(entry.x < minX || entry.x > maxX);
  player.send(Out(-28, -109).u8(entry.map));
  const std::string map = player.await(-28, -109).body;
  EXPECT_EQ(map.size(), 2u + static_cast<std::uint8_t>(map[0]) * static_cast<std::uint8_t>(map[1]));
}

TEST(PracticeServer, ARegisteredAccountWantsItsPasswordHoweverItsNameIsWritten) {
  Server server;
  Peer peer(server);
  peer.shakeHands();
  peer.send(Out(118).text("Hanzo").text("secret").text("0"));
  peer.await(118);
  peer.sendLogin("hanzo", "guess");
  EXPECT_NE(Reader(peer.await(-26).body).text(), "");
  peer.sendLogin("hanzo", "secret");
  peer.await(-28, -123);
}

// Late, short and rude: what a client has to live with elsewhere.
TEST(PracticeServer, AnUnkindOneRefusesByTextHangsUpAndAnswersLate) {
  constexpr int Registered = 118, Nobody = 99;
  Server server;
  Peer peer(server), guest(server);
  peer.play("Nguyễn An");
  peer.say("/unkind");
  guest.shakeHands();
  guest.send(Out(Registered).text("").text("secret").text("0"));
  EXPECT_NE(Reader(guest.await(-26).body).text(), "");
  EXPECT_FALSE(guest.isOpen());

  peer.await(-24);
  peer.send(Out(40).s16(Nobody));
  EXPECT_THROW(peer.await(-26), std::runtime_error);
  server.pass(2000);
  peer.await(-26);
  EXPECT_THROW(peer.await(40), std::runtime_error) << "the text is all";
}

TEST(PracticeServer, AMonsterFallsAndItsDropIsPickedUp) {
  Server server;
  Peer peer(server);
  const Entry village = entryOf(peer.play("Trần Bình"));
  const Entry::Mob mob = village.mobs.at(0);
  peer.forget();
  server.pass(2000);
  peer.send(Out(1).s16(mob.x).s16(mob.y));
  for (int kills = 0; kills < 30; ++kills) {
    Message last;
    for (int left = mob.hp, blows = 0; left > 0; ++blows) {
      ASSERT_LT(blows, 60);
      server.pass(600);
      peer.send(Out(60).u8(0));
      last = peer.await([](const Message& m) { return m.command == -1 || m.command == -4; });
      Reader in(last.body);
      EXPECT_EQ(in.u8(), 0);
      const int after = last.command == -1 ? in.s32() : 0;
      EXPECT_LT(after, left);
      left = after;
    }
    EXPECT_EQ(Reader(peer.await(5).body).s64(), 4);
    Reader in(last.body);
    in.u8(), in.s32(), in.flag();
    if (in.left() == 0) {  // nothing dropped: wait until it stands again
      server.pass(9000);
      EXPECT_EQ(Reader(peer.await(-5).body).u8(), 0);
      continue;
    }
    const int item = in.s16();
    peer.send(Out(-14).s16(item));
    EXPECT_EQ(Reader(peer.await(-14).body).s16(), item);
    return;
  }
  FAIL() << "thirty monsters and not one drop";
}

TEST(PracticeServer, TwoPlayersSeeEachOtherUntilOneLeaves) {
  Server server;
  Peer an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  const auto idOf = [](const Message& m) { return Reader(m.body).s32(); };
  EXPECT_EQ(idOf(an.await(3)), binh.id);
  EXPECT_EQ(idOf(binh.await(3)), an.id);

  server.pass(2000);
  an.send(Out(1).s16(1000).s16(432));
  EXPECT_EQ(binh.await(1).body, Out(0).s32(an.id).s16(1000).s16(432).body());
  an.say("chào");
  for (Peer* peer : {&an, &binh}) {
    const Message line = peer->await(-23);
    Reader in(line.body);
    EXPECT_EQ(in.s32(), an.id);
    EXPECT_EQ(in.text(), "chào");
  }
  an.close();
  EXPECT_EQ(idOf(binh.await(2)), an.id);
}

TEST(PracticeServer, ASwordIsBoughtAndWornAndOthersSeeIt) {
  Server server;
  Peer peer(server), other(server);
  peer.play("Nguyễn An");
  other.play("Trần Bình");
  server.pass(2000);
  constexpr int Smith = 1, Weapons = 2, Dagger = 107, FreeSlot = 4;
  peer.say("/level 5");
  peer.send(Out(1).s16(732).s16(432));
  peer.send(Out(40).s16(Smith));
  const Message menu = peer.await(40);
  EXPECT_EQ(Reader(menu.body).text(), "Mua vũ khí");
  peer.send(Out(29).s8(0).u8(Smith).u8(0).u8(0));
  EXPECT_EQ(peer.await(30).body.at(0), Weapons);

  peer.send(Out(-30, -103).u8(Weapons));
  const Message shop = peer.await(33);
  EXPECT_EQ(shop.body.substr(2, 3), Out(0).u8(0).s16(Dagger).body());
  peer.send(Out(13).u8(Weapons).u8(0));
  EXPECT_EQ(peer.await(8).body, Out(0).u8(FreeSlot).s16(Dagger).flag(false).s8(0).flag(false).u16(1).body());
  EXPECT_EQ(peer.await(13).body, Out(0).s32(20000).s32(350).s32(500).body());
  peer.send(Out(11).u8(FreeSlot));
  EXPECT_EQ(peer.await(11).body.at(0), FreeSlot);
  const Message look = other.await(-30, -117);
  EXPECT_EQ(look.body.substr(look.body.size() - 2), Out(0).s16(world().items.at(Dagger).part).body());
}

// The client lets a pet go whose egg is not among the worn things.
TEST(PracticeServer, APetStaysAsLongAsItsEggIsWorn) {
  constexpr int Egg = 39, Owl = 7, BagSlot = 4, EggSlot = 10;
  Server server;
  Peer peer(server), other(server);
  peer.play("Nguyễn An");
  other.play("Trần Bình");
  peer.say("/item " + std::to_string(Egg));
  peer.send(Out(11).u8(BagSlot));
  EXPECT_EQ(peer.await(-30, -69).body, Out(0).s16(Owl).flag(false).body());
  const Message shown = other.await(-30, -68);
  EXPECT_EQ(shown.body.substr(shown.body.size() - 3), Out(0).s16(Owl).flag(false).body());
  peer.send(Out(15).u8(EggSlot));
  EXPECT_EQ(peer.await(-30, -69).body, Out(0).s16(0).flag(false).body());
}

TEST(PracticeServer, ATradeChangesBothBagsAtOnce) {
  Server server;
  Peer an(server), binh(server);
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
  an.send(Out(11).u8(0));  // the slot is empty now
  an.send(Out(42).s8(3).u8(1));
  EXPECT_EQ(an.await([](const Message& m) { return m.command == 18 || m.command == 42; }).command, 42);
}

TEST(PracticeServer, APartyIsJoinedTalksAndIsLeft) {
  Server server;
  Peer an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  an.send(Out(79).text("Trần Bình"));
  EXPECT_EQ(binh.await(79).body, Out(0).s32(an.id).text("Nguyễn An").body());
  binh.send(Out(80).s32(an.id));
  const std::string both =
      Out(0).flag(false).s32(an.id).s8(0).text("Nguyễn An").s32(binh.id).s8(0).text("Trần Bình").body();
  EXPECT_EQ(binh.await(82).body, both);
  binh.send(Out(-20).text("đi thôi").flag(false));
  const Message line = an.await(-20);
  EXPECT_EQ(Reader(line.body).text(), "Trần Bình");
  an.forget();
  binh.close();
  EXPECT_EQ(an.await(82).body, Out(0).flag(false).s32(an.id).s8(0).text("Nguyễn An").body());
}

TEST(PracticeServer, EveryLevelFindsItsMonstersOnFoot) {
  std::set<int> reached{1};
  for (std::deque<int> open{1}; !open.empty(); open.pop_front())
    for (auto& door : world().maps.at(open.front()).doors)
      if (world().maps.count(door.to) && reached.insert(door.to).second) open.push_back(door.to);
  for (int level = 1; level <= 40; ++level) {
    const auto suits = [&](auto& spot) {
      const auto& kind = world().mobs.at(static_cast<std::size_t>(spot.what));
      return kind.damage > 0 && !kind.boss && std::abs(kind.level - level) <= 6;
    };
    EXPECT_TRUE(std::ranges::any_of(reached, [&](int map) {
      return std::ranges::any_of(world().maps.at(map).mobs, suits);
    })) << level;
  }
}

TEST(PracticeServer, AHealerHelpsItsPartyNearbyAndWakesTheDead) {
  constexpr int Fan = 6, Revival = 48, TailWind = 51, State = 8;
  Server server;
  Peer an(server), binh(server), chi(server);
  an.play("Nguyễn An"), binh.play("Trần Bình"), chi.play("Lê Chi");  // who is in no party
  an.say("/level 15"), an.say("/class " + std::to_string(Fan));
  an.send(Out(79).text("Trần Bình"));
  binh.await(79);
  binh.send(Out(80).s32(an.id));
  an.await(82);
  server.pass(60000);

  an.send(Out(41).s16(TailWind)), an.send(Out(74));
  EXPECT_EQ(binh.await(-30, -101).body.at(0), State);
  EXPECT_THROW(chi.await(-30, -101), std::runtime_error);

  const auto cast = [&](Peer& on) { server.pass(12000), an.send(Out(-30, -79).s32(on.id)); };
  an.send(Out(41).s16(Revival));
  cast(binh);  // who is alive
  binh.say("/die");
  binh.await(-11);
  EXPECT_THROW(binh.await(-10), std::runtime_error);
  binh.say("/map 3");  // the dead stay where they are
  cast(binh);
  binh.await(-10);
  EXPECT_EQ(Reader(chi.await(88).body).s32(), binh.id);
}

TEST(PracticeServer, AClanIsPaidAndRuledByItsOfficersAndOutlivesTheServer) {
  const KeptFile file;
  {
    Server server(file);
    Peer an(server), binh(server);
    an.play("Nguyễn An");
    binh.play("Trần Bình");
    an.send(Out(92).s16(21).text("Lá Tre"));
    EXPECT_EQ(an.await(-28, -96).body, Out(0).text("Lá Tre").s32(500).body());
    binh.send(Out(-30, -62).s32(an.id));  // nobody has invited them
    an.send(Out(-30, -63).s32(binh.id));
    EXPECT_EQ(binh.await(-30, -63).body, Out(0).s32(an.id).text("Lá Tre").body());
    binh.send(Out(-30, -62).s32(an.id));
    an.await(-30, -62);

    binh.send(Out(-28, -89).s32(100));  // not theirs to take, nor to give or to expel
    binh.send(Out(-28, -61).u8(0).text("Trần Bình"));
    binh.send(Out(-28, -93).text("Nguyễn An"));
    binh.send(Out(-28, -90).s32(50000));  // more than they have
    binh.send(Out(-28, -90).s32(300));
    EXPECT_EQ(binh.await(-28, -116).body, Out(0).s32(19700).s32(400).body());
    an.send(Out(-28, -94).text("Trần Bình").s8(3));
    EXPECT_EQ(Reader(an.await(-28, -112).body).s16(), 2);
    server.pass(200);
  }
  Server server(file);
  Peer binh(server);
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

TEST(PracticeServer, ATaskIsTakenDoneStepByStepAndFollowedByTheNext) {
  Server server;
  Peer peer(server);
  const Entry village = entryOf(peer.play("Nguyễn An"));
  server.pass(2000);
  const practice::TaskKind& task = world().tasks.at(0);
  const auto talkTo = [&](int npc) {
    for (const practice::Spot& spot : world().maps.at(village.map).npcs)
      if (spot.what == npc) peer.send(Out(1).s16(spot.x).s16(spot.y));
    peer.forget();
    peer.send(Out(40).s16(npc));
    const std::string entry = Reader(peer.await(40).body).text();
    peer.send(Out(29).s8(0).u8(npc).u8(0).u8(0));
    return entry;
  };
  EXPECT_EQ(talkTo(task.giver), task.name);
  peer.await(39);  // nobody has to take it
  peer.send(Out(47).u8(task.giver).u8(0));
  const Message taken = peer.await(47);
  Reader in(taken.body);
  EXPECT_EQ(in.s16(), 0);
  EXPECT_EQ(in.s8(), 0);
  for (std::size_t step = 0; step < task.steps.size(); ++step) {
    const bool isLast = step + 1 == task.steps.size();
    EXPECT_EQ(talkTo(task.steps[step].who), isLast ? "Hoàn thành nhiệm vụ" : "Nói chuyện");
    peer.await(isLast ? 49 : 48);
  }
  const int next = world().tasks.at(1).giver;
  peer.send(Out(40).s16(next));
  EXPECT_EQ(Reader(peer.await(40).body).text(), world().tasks.at(1).name);
}

TEST(PracticeServer, WhoHuntsIsListedUntilTheyAreRemoved) {
  Server server;
  Peer an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  for (Peer* peer : {&an, &binh}) peer->say("/map 3"), peer->await(-18);  // nobody is hunted in a village
  an.send(Out(68).s32(binh.id));
  an.send(Out(-30, -84));
  an.await(-30, -84);  // the hunt has arrived, too
  binh.send(Out(-30, -84));
  EXPECT_EQ(Reader(binh.await(-30, -84).body).text(), "Nguyễn An");
  binh.send(Out(-30, -83).text("Nguyễn An"));
  EXPECT_EQ(Reader(binh.await(-30, -82).body).text(), "Nguyễn An");
  binh.send(Out(-30, -84));
  EXPECT_EQ(binh.await(-30, -84).body, "");
}

TEST(PracticeServer, ADuelIsAgreedOnAndNobodyDiesOfIt) {
  Server server;
  Peer an(server), binh(server);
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

TEST(PracticeServer, WhoIsAtPeaceIsHurtOnlyByTheHostileAndNeverInAVillage) {
  Server server;
  Peer an(server), binh(server);
  an.play("Nguyễn An");
  binh.play("Trần Bình");
  const auto strike = [&] { server.pass(600), an.send(Out(61).s32(binh.id)); };
  const auto choose = [&](int mode) { an.send(Out(-30, -93).s8(mode)), an.await(-30, -92); };
  choose(3);
  strike();
  choose(0);
  for (Peer* peer : {&an, &binh}) peer->say("/map 3"), peer->await(-18);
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

TEST(PracticeServer, TheBossIsInOneZoneUntilItFalls) {
  Server server;
  Peer peer(server);
  peer.play("Nguyễn An");
  const auto isThere = [&] {
    peer.send(Out(-124, 6));
    const Message notice = peer.await(-124, 6);
    Reader in(notice.body);
    in.u8(), in.text();
    return in.flag();
  };
  server.pass(200);
  EXPECT_FALSE(isThere());
  peer.say("/boss");
  server.pass(200);
  EXPECT_TRUE(isThere());
  peer.say("/map 4");
  peer.await(-18);
  int found = 0;
  for (int zone = 0; zone < 30; ++zone) {
    peer.send(Out(28).u8(zone).s8(-1));
    for (const Entry::Mob& mob : entryOf(peer.await(-18)).mobs)
      found += world().mobs.at(static_cast<std::size_t>(mob.kind)).boss && mob.hp > 0;
  }
  EXPECT_EQ(found, 1);
}

TEST(PracticeServer, ACloneStrikesWhatItsOwnerStrikesUntilItsTimeIsOver) {
  Server server;
  Peer an(server), binh(server);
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
  const KeptFile file;
  {
    Server server(file);
    Peer peer(server);
    peer.play("Nguyễn An");
    peer.say("/level 7");
    peer.await(-30, -124);
    peer.send(Out(41).s16(1));
    server.pass(200);
  }
  Server server(file);
  Peer peer(server);
  peer.logIn("account of Nguyễn An");
  const Message list = peer.await(-28, -126);
  Reader in(list.body);
  EXPECT_EQ(in.s8(), 1);
  in.s8();
  EXPECT_EQ(in.text(), "Nguyễn An");
  in.text();
  EXPECT_EQ(in.u8(), 7);
  EXPECT_EQ(practice::readFile(file).find("secret"), std::string::npos);
  peer.send(Out(-28, -126).text("Nguyễn An"));
  peer.await(-18);
  peer.send(Out(-30, -65).text("CSkill"));  // the skill in use
  EXPECT_EQ(peer.await(-30, -65).body, Out(0).text("CSkill").block("\x01").u8(0).body());
}

TEST(PracticeServer, ADeadPlayerWakesUpInTheVillage) {
  Server server;
  Peer peer(server);
  peer.play("Nguyễn An");
  peer.say("/map 4");
  EXPECT_EQ(entryOf(peer.await(-18)).map, 4);
  peer.say("/die");
  peer.await(-11);
  peer.send(Out(-9));
  peer.await(-10);
  EXPECT_EQ(entryOf(peer.await(-18)).map, 1);
}

TEST(PracticeServer, ASecondLoginTakesTheCharacterOver) {
  Server server;
  Peer old(server), fresh(server);
  old.play("Nguyễn An");
  fresh.logIn("account of Nguyễn An");
  fresh.await(-28, -126);
  fresh.send(Out(-28, -126).text("Nguyễn An"));
  EXPECT_EQ(Reader(fresh.await(-30, -127).body).s32(), old.id);
  EXPECT_FALSE(old.isOpen());
}

TEST(PracticeServer, RubbishEndsOneConnectionAndHarmsNobodyElse) {
  Server server;
  Peer player(server);
  player.play("Nguyễn An");
  const std::vector<std::function<void(Peer&)>> rubbish{
      [](Peer& p) { p.raw("GET / HTTP/1.1\r\n\r\n"); },
      [](Peer& p) { p.shakeHands(), p.send(Out(-28)); },
      [](Peer& p) { p.shakeHands(), p.send(Out(-29, -127).u16(65535).raw("short")); },
      [](Peer& p) { p.play("Trần Bình"), p.send(Out(1).u8(1)); },
      [](Peer& p) { p.logIn("b"), p.send(Out(-28, -125).text("two\nlines").u8(0).u8(11)); },
  };
  for (const auto& talk : rubbish) {
    Peer peer(server);
    talk(peer);
    EXPECT_FALSE(peer.isOpen());
  }
  Peer curious(server);  // what is only unknown or out of range is dropped
  curious.play("Lê Chi Mai");
  for (const Out& message : {Out(99).u8(1), Out(60).u8(250), Out(11).u8(255), Out(-14).s16(-5), Out(41).s16(900),
                             Out(42).s8(3).u8(200), Out(13).u8(2).u8(90), Out(-30, -67).text("x").block("y").u8(0)}) {
    curious.send(message);
  }
  EXPECT_TRUE(curious.isOpen());
  player.say("còn đây");
  player.await(-23);
}

std::set<int> idsIn(const std::string& table, const std::function<int(Reader&)>& entry) {
  Reader in(table);
  std::set<int> ids;
  for (int left = in.s16(); left > 0; --left) ids.insert(entry(in));
  EXPECT_EQ(in.left(), 0u);
  return ids;
}

TEST(PracticeWorld, EveryPackageIsReadToItsLastByteAndNamesOnlyWhatExists) {
  const practice::Blobs blobs = practice::Blobs::of(world());
  Reader skill(blobs.skill);
  std::set<int> skills;
  skill.s8();
  for (int left = skill.s8(); left > 0; --left) skill.text();
  for (int classes = skill.u8(); classes > 0; --classes) {
    skill.text();
    for (int left = skill.s8(); left > 0; --left) {
      skills.insert(skill.s8());
      skill.text(), skill.s8(), skill.s8(), skill.s16(), skill.text();
      for (int levels = skill.s8(); levels > 0; --levels) {
        skill.s16(), skill.s8(), skill.s8(), skill.s16(), skill.s32(), skill.s16(), skill.s16(), skill.s8();
        for (int options = skill.s8(); options > 0; --options) skill.s16(), skill.s8();
      }
    }
  }
  EXPECT_EQ(skill.left(), 0u);

  Reader data(blobs.data);
  data.s8();
  std::vector<std::string> records;
  for (int i = 0; i < 5; ++i) records.push_back(data.bytes(data.s32()));
  const auto frames = [](Reader& in, int count) {
    for (; count > 0; --count) in.s16(), in.s8(), in.s8();
  };
  const std::set<int> effects = idsIn(records[1], [&](Reader& in) {
    const int id = in.s16();
    return frames(in, in.s8()), id;
  });
  int part = 0;
  const std::set<int> parts = idsIn(records[3], [&](Reader& in) {
    static const int counts[] = {8, 18, 10, 2};
    return frames(in, counts[in.s8()]), part++;
  });
  const std::set<int> looks = idsIn(records[4], [&](Reader& in) {
    const int id = in.s16(), hit = in.s16();
    EXPECT_TRUE(effects.count(hit - 1)) << "skill " << id;
    in.s8();
    for (int sequence = 0; sequence < 2; ++sequence) {
      const int steps = in.s8();
      EXPECT_GE(steps, 3);
      in.bytes(steps * 25);
    }
    return id;
  });
  EXPECT_EQ(looks, skills);
  for (int tasks = data.s8(); tasks > 0; --tasks) {
    for (int steps = data.s8(); steps > 0; --steps) {
      const int map = data.s8();  // -1: the school's
      EXPECT_TRUE(map == -1 || world().maps.count(map)) << map;
      EXPECT_LT(data.s8(), static_cast<int>(world().npcs.size()));
    }
  }
  for (int left = data.u8(); left > 0; --left) data.s64();
  for (int table = 0; table < 10; ++table)
    for (int left = data.s8(); left > 0; --left) EXPECT_GE(data.s32(), 0);
  for (int left = data.s8(); left > 0; --left) data.s8(), data.s8(), data.text(), data.s16();
  EXPECT_EQ(data.left(), 0u);

  Reader item(blobs.item);
  item.s8();
  for (int left = item.u8(); left > 0; --left) item.text(), item.s8();
  for (int left = item.s16(); left > 0; --left) {
    item.s8(), item.s8(), item.text(), item.text(), item.s8(), item.s16();
    const int worn = item.s16();
    EXPECT_TRUE(worn < 0 || parts.count(worn)) << worn;
    item.flag();
  }
  EXPECT_EQ(item.left(), 0u);

  Reader map(blobs.map);
  map.s8();
  for (int left = map.u8(); left > 0; --left) map.text();
  for (int left = map.s8(); left > 0; --left) {
    const std::string name = map.text();
    for (int i = 0; i < 3; ++i) {
      const int look = map.s16();
      EXPECT_TRUE(look < 0 || parts.count(look)) << name;
    }
    EXPECT_EQ(map.s8(), 0);
  }
  for (int left = map.s16(); left > 0; --left) map.s8(), map.text(), map.s32(), map.s8(), map.s8();
  EXPECT_EQ(map.left(), 0u);
}

TEST(PracticeWorld, TablesNameOnlyWhatExists) {
  const practice::Content& c = world();
  const auto isItem = [&](int id) { return id >= 0 && id < static_cast<int>(c.items.size()); };
  for (const auto& [type, items] : c.shops) {
    for (const int id : items) EXPECT_TRUE(isItem(id)) << "shop " << type;
  }
  for (const practice::MobKind& mob : c.mobs) {
    for (const auto& [item, percent] : mob.drops) EXPECT_TRUE(isItem(item)) << mob.name;
  }
  for (const practice::ItemKind& item : c.items) {
    for (const auto& [option, value] : item.options) EXPECT_LT(option, static_cast<int>(c.options.size())) << item.name;
  }
}

TEST(PracticeWorld, EveryDoorLeadsToAMapAndComesOutBesideTheWayBack) {
  // The client plans its routes by this table: a map's doors have to stand in the order of its neighbours.
  const std::map<int, std::vector<int>> neighbours{
      {1, {2, 3}},        {2, {6, 1}},    {3, {1, 4}},    {4, {3, 5}},    {5, {7, 4}},    {6, {7, 2, 20, 21}},
      {7, {6, 5, 8}},     {8, {7, 9}},    {9, {8}},       {20, {6}},      {21, {22, 6}},  {22, {23, 21}},
      {23, {22, 69, 25}}, {25, {23, 26}}, {26, {27, 25}}, {69, {70, 23}}, {70, {69, 71}}, {71, {72, 70}},
      {27, {26, 28}},     {72, {71, 39}}, {134, {138}},   {138, {134}},   {162, {}},      {167, {}}};
  const std::set<int> closed{28, 39};
  ASSERT_EQ(world().maps.size(), neighbours.size());
  for (const auto& [id, map] : world().maps) {
    EXPECT_EQ(map.tiles.size(), static_cast<std::size_t>(map.width * map.height)) << map.name;
    std::vector<int> order;
    for (const practice::Door& door : map.doors) {
      order.push_back(door.to);
      EXPECT_EQ(map.groundBelow(door.arriveX, door.arriveY), door.arriveY) << map.name;
      EXPECT_FALSE(practice::isGround(map.tileset, map.tile(door.arriveX / 24, door.arriveY / 24 - 1))) << map.name;
      for (const practice::Door& other : map.doors) {
        EXPECT_TRUE(door.arriveX < other.minX || door.arriveX > other.maxX) << map.name << " to " << door.to;
      }
      EXPECT_TRUE(closed.count(door.to) || world().maps.at(door.to).doorTo(id)) << map.name;
    }
    EXPECT_EQ(order, neighbours.at(id)) << map.name;
    for (const practice::Spot& spot : map.mobs) {  // it walks a straight line: the ground has to be level there
      const practice::MobKind& mob = world().mobs.at(static_cast<std::size_t>(spot.what));
      const int range = mob.movement >= 4 ? 0 : mob.range;
      for (int x = spot.x - range; x <= spot.x + range; x += 5) {
        const bool level =
            practice::isGround(map.tileset, map.tile(x / 24, spot.y / 24)) && map.groundBelow(x, spot.y - 24) == spot.y;
        EXPECT_TRUE(level) << map.name << ", column " << spot.x / 24 << " at " << x / 24;
        if (!level) break;
      }
    }
  }
}

}  // namespace
