// Accounts that lose their connection log in again by themselves, however often and whenever it is cut.
#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <tuple>

#include "../server/practice_server.h"
#include "app/Main.h"
#include "base/guard.h"
#include "base/random.h"
#include "base/text.h"
#include "failures.h"
#include "login/CreateCharScr.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "net/IMessageHandler.h"
#include "net/Session_ME.h"
#include "peer.h"
#include "platform/ImageLoader.h"
#include "platform/mResources.h"
#include "port/fake/machine.h"
#include "requests/Service.h"
#include "screen/Screen.h"
#include "settings/ClientSettings.h"
#include "tabs/ClientManager.h"
#include "world/characters/Char.h"

namespace {
// The messages of the server in these tests. Each contains two numbers: that of its connection, and its own,
// counted from 0.
enum { Characters = 2, Map = 3, Talk = 4 };

// Handles the messages of one account in place of the game. Checks their order, and changes the screens that a
// reconnect depends on.
struct Game : IMessageHandler {
  explicit Game(int tab) : tab(tab) {}
  const int tab;
  // The value -1 in link means that no message has come on this connection yet. With last = -1,
  // the first number expected is 0.
  int link = -1, last = -1;  // connection and number of the last message
  bool isWrong = false;      // a message came late, twice, out of order or to another account

  void onMessage(Ref<Message> m) override {
    auto& context = ClientManager::currentContext();
    const int from = m->reader().readInt(), n = m->reader().readInt();
    // The flag is never cleared, so one fault anywhere in a long run is still seen at the end.
    // After message 4, for example, both a second 4 and a 6 set it, as only 5 is last + 1. The
    // first message of a connection may name any link; the later ones must repeat it.
    isWrong |= context.tabId != tab || (link >= 0 && from != link) || n != last + 1;
    link = from;
    last = n;
    if (m->command == Characters) {
      auto screen = make<SelectCharScr>();
      screen->names = {"Lan", text("ninja", tab), ""};
      context.currentScreen = screen;
      // Marks the login as answered. A test that leaves the flag set makes the client wait for a
      // reply.
      LoginScr::setLoginSent(false);
      Reconnect::current().choose(screen->names);
    }
    if (m->command == Map) {
      context.isLoggedIn = true;
      context.currentScreen = make<GameScr::Screen>();
    }
  }
  // A new connection has its own number and counts from 0 again, so the expectations of the old
  // one must go.
  void onConnectOK() override { link = last = -1; }
  // A failed attempt is treated like a lost connection, so the reconnect goes on with another try.
  void onConnectionFail() override { onDisconnected(); }
  void onDisconnected() override {
    ClientManager::currentContext().isLoggedIn = false;
    Reconnect::current().begin();
  }
};

// The server's side of one connection. answer() replies to the requests of the client.
struct ServerSide {
  Peer::Link link;
  int number;
  // Belongs to one connection: a new ServerSide starts at 0, which matches the reset in
  // Game::onConnectOK.
  int sent = 0;
  void send(int command) {
    link.send(command, [&](myWriter& w) {
      w.writeInt(number);
      w.writeInt(sent++);
    });
  }
  void answer() {
    // Empties the queue of requests and ignores those that need no reply here. It does not wait
    // for more, so callers repeat it while the client moves from login to character choice.
    while (!link.isSilent()) {
      const auto asked = link.nextRequest();
      if (asked.is(Cmd::Login)) send(Characters);
      if (asked.is(Cmd::SelectCharacter)) send(Map);
    }
  }
};

class Reconnects : public testing::Test {
 protected:
  void SetUp() override {
    mResources::setLanguage(mResources::VIETNAMESE);
    for (int tab = 0; tab < ClientManager::tabCount; tab++) {
      games[tab] = make<Game>(tab);
      // Account and session calls act on the current tab, so the setup of an account has to run
      // inside its own tab.
      ClientManager::runInTab(tab, [&] {
        auto& context = ClientManager::currentContext();
        context.tabId = tab;
        context.isReady = true;
        Account::use({text("account", tab), "secret"});
        Account::setCharacter(text("ninja", tab));
        Session_ME::GetCurrent()->setHandler(games[tab]);
      });
    }
  }
  void TearDown() override {
    // The sessions must be closed before the wait below, because their threads end with the
    // connections.
    for (int tab = 0; tab < ClientManager::tabCount; tab++) Session_ME::Get(tab)->close();
    EXPECT_TRUE(Connection::waitForThreads(2000)) << "every thread must end with its connection";
    ImageLoader::stop();  // it may still load the background of the start screen
  }
  void tick(int ms = 33) {
    // Time moves by hand here. Messages are pumped before the reconnects are stepped, so a loss
    // reported in this tick is already known to stepAll.
    machine.settle();
    machine.skip(ms);
    Session_ME::pumpAll();
    Reconnect::stepAll();
  }
  template <class F>
  void until(F condition, int ms = 33, Caller caller = Caller::current()) {
    // Gives up after 5000 ticks: 165 seconds of machine time at 33 ms, or 5000 seconds at 1000 ms.
    // With ms = 0 the clock stands still, which lets a test wait for something without using up a
    // delay that it measures.
    for (int i = 0; i < 5000 && !condition(); i++) tick(ms);
    expectCameTrue(bool(condition()), caller);
  }
  // Being logged in is not enough: the reconnect must also have ended.
  bool isInGame(int tab) const { return ClientManager::contextAt(tab)->isLoggedIn && !Reconnect::of(tab).isOn(); }

  // Members are destroyed in reverse order, so the machine has to be declared first to outlive the
  // peer and the sessions.
  FakeMachine machine;
  Peer peer;
  Ref<Session_ME> session = Session_ME::Get(0);
  Array<Ref<Game>> games = Array<Ref<Game>>(ClientManager::tabCount);
};

TEST_F(Reconnects, AfterAPauseTheSameCharacterPlaysAgain) {
  Account::setCharacter("[VIP]ninja0");  // the name that the game shows, with a prefix
  session->connect("127.0.0.1", peer.port());
  peer.accept().cut();
  until([&] { return Reconnect::current().isOn(); });
  // The first delay is 5 seconds: after 4 there must be no attempt yet, and one more second starts
  // it.
  tick(4000);
  EXPECT_FALSE(session->isConnecting() || session->isConnected());
  tick(1000);
  auto link = peer.accept();
  until([&] { return machine.host.logged("LOGIN_SENT") == 1; });
  // One request comes before the login. The login then has to carry the saved name and password in
  // this order.
  EXPECT_EQ(link.nextRequest().reader().readByte(), -125);
  const auto login = link.nextRequest();
  auto r = login.reader();
  EXPECT_EQ(r.readByte(), -127);
  EXPECT_EQ(r.readUTF(), "account0");
  EXPECT_EQ(r.readUTF(), "secret");
  EXPECT_EQ(r.readUTF(), "2.5.1");
  ServerSide serverSide{std::move(link), 1};
  serverSide.send(Characters);
  until([&] { return machine.host.logged("CHARACTER_SENT") == 1; });
  const auto choice = serverSide.link.nextRequest();
  auto c = choice.reader();
  EXPECT_EQ(c.readByte(), -126);
  // The prefix is gone: the saved "[VIP]ninja0" must be matched with "ninja0" from the list of
  // characters, and the name from the list is sent.
  EXPECT_EQ(c.readUTF(), "ninja0");
  serverSide.send(Map);
  until([&] { return isInGame(0); });
}

// The same character may be played on another computer that also reconnects by itself. The two computers
// must not throw each other out all the time.
TEST_F(Reconnects, RepeatedDisconnectsIncreaseTheDelay) {
  session->connect("127.0.0.1", peer.port());
  ServerSide serverSide{peer.accept(), 1};
  // Stays in the game for the given seconds, cuts the connection and returns how long the client
  // takes to come back. It leaves the account in the game again, which the next call relies on.
  const auto secondsUntilBack = [&](int stay) {
    tick(stay * 1000);
    serverSide.link.cut();
    // Waits without moving the clock, so that the time below starts when the reconnect does. The
    // next wait moves in steps of a second, hence the tolerance of 2 in the comparison.
    until([&] { return Reconnect::current().isOn(); }, 0);
    const auto since = machine.host.utc.load();
    until([&] { return peer.hasNewConnection(); }, 1000);
    const int away = int(machine.host.utc - since) / 1000;
    // The new connection gets the next number, because Game tells connections apart by it.
    serverSide = {peer.accept(), serverSide.number + 1};
    until([&] {
      serverSide.answer();
      return isInGame(0);
    });
    return away;
  };
  using Stay = std::pair<int, int>;
  // Each pair is the stay and the expected delay, in seconds. The delay doubles after a short
  // stay: 5, 10, 20. A stay of 30 still counts as short and gives 40, while 90 brings it back to
  // 5. After 160 comes 300 instead of 320, and it grows no further. The order of the rows matters,
  // since each delay follows from the one before.
  for (const auto& [stay, away] : {Stay{3, 5},
                                   {3, 10},
                                   {3, 20},
                                   {30, 40},
                                   {90, 5},
                                   {3, 10},
                                   {3, 20},
                                   {3, 40},
                                   {3, 80},
                                   {3, 160},
                                   {3, 300},
                                   {3, 300}})
    EXPECT_NEAR(secondsUntilBack(stay), away, 2) << stay;
}

TEST_F(Reconnects, ASilentServerIsTriedAgainAndAgain) {
  session->connect("127.0.0.1", peer.port());
  peer.accept().cut();
  until([&] { return Reconnect::current().isOn(); });
  // The count starts at 1 so that it equals the number of log entries after each round. The delay
  // stays at 5 seconds in all three rounds, unlike the one after short stays in the game.
  for (int attempt = 1; attempt < 4; attempt++) {
    tick(5000);
    // The connection is made but no key follows, so the client counts as connected and still
    // cannot go on. It has to stay alive for 19.9 seconds and be closed by the client at 20. The
    // wait in between must not move the clock, or this limit would be missed.
    auto silent = peer.acceptWithoutKey();
    until([&] { return session->isConnected(); }, 0);
    tick(19900);
    EXPECT_TRUE(session->isConnected());
    tick(100);
    EXPECT_FALSE(session->isConnected());
    EXPECT_EQ(machine.host.logged("RETRY phase=2"), attempt);
  }
}

TEST_F(Reconnects, RefusedLoginsAreRepeatedAfterTheSameDelay) {
  session->connect("127.0.0.1", peer.port());
  peer.accept().cut();
  until([&] { return Reconnect::current().isOn(); });
  int logins = 0;
  // The first wait is just the delay of 5 seconds. The later ones are measured from a sent login,
  // after which 30 seconds pass before the same delay, so 35 in all. It must not double here.
  for (const int away : {5, 30 + 5, 30 + 5, 30 + 5}) {
    const auto since = machine.host.utc.load();
    until([&] { return peer.hasNewConnection(); }, 1000);
    EXPECT_NEAR(double(machine.host.utc - since) / 1000, away, 2);
    const auto link = peer.accept();
    logins++;
    until([&] { return machine.host.logged("LOGIN_SENT") == logins; });
    LoginScr::setLoginSent(false);  // as if the server had refused the login
  }
}

TEST_F(Reconnects, ReconnectEndsWithoutSavedLoginData) {
  Account::use({""});
  session->connect("127.0.0.1", peer.port());
  peer.accept().cut();
  until([&] { return Reconnect::current().isOn(); });
  tick(5000);
  auto link = peer.accept();
  until([&] { return machine.host.logged("NO_SAVED_ACCOUNT") == 1; });
  EXPECT_FALSE(Reconnect::current().isOn());
  // Starts a reconnect by hand, so that one is under way when the session is closed. Closing must
  // end it, or the account would log in again after its session was closed on purpose.
  Reconnect::current().begin();
  session->close();
  EXPECT_FALSE(Reconnect::current().isOn());
}

TEST_F(Reconnects, SixAccountsReconnectAfterAnyDisconnect) {
  // A fixed seed gives the same sequence of random numbers in each run.
  setRandomSeed(7);
  const auto openFiles = [] {
    // Counts the open descriptors of this process. The iterator itself opens one, but it does so
    // in both counts, so the comparison holds.
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), std::filesystem::directory_iterator());
  };
  const auto filesBefore = openFiles();
  std::vector<ServerSide> serverSides;
  int links = 0, cuts = 0;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    Session_ME::Get(tab)->connect("127.0.0.1", peer.port());
    ClientManager::runInTab(tab, [] { sendLogin({"a", "b"}); });
  }
  const auto serve = [&] {
    while (peer.hasNewConnection()) guard("accept", [&] { serverSides.push_back({peer.accept(), links++}); });
    // The index moves on only after success. When an entry is erased, the next one slides into its
    // place and would otherwise be skipped.
    for (std::size_t i = 0; i < serverSides.size();) {
      try {
        serverSides[i].answer();
        // Sends 0 to 3 extra messages, so that a cut can also fall into a row of them and the
        // check of the numbers has something to find.
        for (int n = randomInt(0, 4); n > 0; n--) serverSides[i].send(Talk);
        i++;
      } catch (const std::exception&) {  // the client has closed this connection
        serverSides.erase(serverSides.begin() + long(i));
      }
    }
  };
  while (cuts < 1000) {
    serve();
    for (int tab = 0; tab < ClientManager::tabCount; tab++)
      ClientManager::runInTab(tab, [] { Service::GetCurrent()->requestZoneList(); });
    if (!serverSides.empty() && randomInt(0, 4) == 0) {
      // Destroying the server's side cuts the connection at whatever point the account has
      // reached: before the login, during the character choice or in the game.
      serverSides.erase(serverSides.begin() + randomInt(0, int(serverSides.size())));
      cuts++;
    }
    // Without any connection there is nothing to serve, so larger steps get through the delays
    // faster. Otherwise steps of less than a second vary the moment of the next cut.
    tick(serverSides.empty() ? 10000 : randomInt(1, 900));
  }
  const auto areAllInGame = [&] {
    // The server must keep answering during this wait, or accounts that are still logging in would
    // never arrive. With steps of 500 ms the wait covers 2500 seconds, well beyond the longest
    // delay of 300.
    serve();
    for (int tab = 0; tab < ClientManager::tabCount; tab++)
      if (!isInGame(tab) || !Session_ME::Get(tab)->isConnected()) return false;
    return true;
  };
  until(areAllInGame, 500);
  for (auto& game : games)
    EXPECT_FALSE(game->isWrong) << "a message was late, repeated or out of order in account " << game->tab;
  // Both ends must be closed and the threads finished before the descriptors are counted, since
  // open connections would be counted too.
  serverSides.clear();
  for (int tab = 0; tab < ClientManager::tabCount; tab++) Session_ME::Get(tab)->close();
  EXPECT_TRUE(Connection::waitForThreads(2000));
  EXPECT_EQ(openFiles(), filesBefore);
}

// Runs the whole program with a practice server that is restarted.
TEST(Reconnect, PlayerIsBackInTheGameAfterAServerRestart) {
  // The process number keeps test runs at the same time from sharing a directory.
  const auto save = std::filesystem::temp_directory_path() / text("pelq_reconnect_", ::getpid());
  auto server = std::make_unique<practice::PracticeServer>(
      practice::PracticeServer::Options{.data = "server/data", .save = save.string()});
  // The client gets its address once, at the start. A restarted server therefore has to listen on
  // this same port.
  const int port = server->port();
  FakeMachine machine;
  machine.host.arguments = {"--server", text("127.0.0.1:", port)};
  Main program;
  const auto until = [&](auto condition, Caller caller = Caller::current()) {
    // The server runs in this loop too, so it answers between frames. The limit is 3000 frames of
    // 0.3 seconds, or 900 seconds of machine time.
    for (int i = 0; i < 3000 && !condition(); i++) {
      machine.settle();
      server->poll(0);
      machine.settle();
      machine.frame(program, 0.3);
    }
    expectCameTrue(bool(condition()), caller);
  };
  const auto isPlaying = [] {
    auto& context = ClientManager::currentContext();
    // All three are needed: after a loss, one of them can still hold while another no longer does.
    return context.isLoggedIn && as<GameScr::Screen>(context.currentScreen) && Session_ME::GetCurrent()->isConnected();
  };

  program.start();
  until([] { return Session_ME::GetCurrent()->isKeyReady(); });
  Account::keep({"somebody", "secret"});
  ClientSettings::getPreferences().autoReconnect = true;
  auto service = Service::GetCurrent();
  sendLogin({"somebody", "secret"});
  until([&] { return as<CreateCharScr>(ClientManager::currentContext().currentScreen); });
  service->createCharacter("langhe", 0, 11);
  until([&] { return SelectCharScr::getInstance()->hasCharacters(); });
  service->selectCharacter("langhe");
  until(isPlaying);

  for (int restarts = 0; restarts < 2; restarts++) {
    // The old server must be gone before the next one is made, because both use the same port and
    // the same save directory. The character survives the restart through that directory.
    server = nullptr;
    // Runs frames without a server for 12 seconds, long enough for attempts at a reconnect to
    // fail. The function until cannot be used here, as it polls the server.
    const auto awaySince = machine.host.utc.load();
    while (machine.host.utc < awaySince + 12000) machine.frame(program, 0.3);
    EXPECT_FALSE(isPlaying());
    server = std::make_unique<practice::PracticeServer>(practice::PracticeServer::Options{
        .port = port, .data = "server/data", .save = save.string(), .clock = [&] { return machine.host.utc.load(); }});
    until(isPlaying);
    EXPECT_EQ(Char::ownChar()->name, "langhe");
  }
  service->chat("/wait 40");  // the server sends the player away for 40 seconds
  until([&] { return !isPlaying(); });
  const auto awaySince = machine.host.utc.load();
  until(isPlaying);
  // The time is taken after the loss was noticed, when a little of the 40 seconds is already over,
  // so 39 are enough.
  EXPECT_GE(machine.host.utc - awaySince, 39000);
  program.stop();
  server = nullptr;  // the server saves when it ends, so delete the file afterwards
  std::filesystem::remove_all(save);
}
}  // namespace
