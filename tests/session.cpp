// Connections: the key exchange, messages and requests, and how a connection ends.
#include "net/Session_ME.h"

#include <gtest/gtest.h>

#include "../server/practice_server.h"
#include "base/environment.h"
#include "base/text.h"
#include "login/login_attempt.h"
#include "net/IMessageHandler.h"
#include "peer.h"
#include "port/fake/machine.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"

namespace {
using Raw = std::vector<std::uint8_t>;

// Collects the events of a connection, one word for each: "ok", "fail", "lost", or the first byte of a message's body
// (0 for an empty one).
struct EventLog : IMessageHandler {
  std::string all;
  // Runs after the word has been added, both for a failed and for a lost connection. It may be
  // empty.
  std::function<void()> onEnd;
  void onMessage(Ref<Message> m) override { all += text(m->reader().readUnsignedByte(), ' '); }
  void onConnectOK() override { all += "ok "; }
  void onConnectionFail() override { end("fail "); }
  void onDisconnected() override { end("lost "); }
  void end(const char* how) {
    all += how;
    if (onEnd) onEnd();
  }
};

// A network that goes on connecting to port 9 until the client gives up.
struct EndlessNet : SystemNet {
  // Stands in for a server that never answers. Other ports connect as usual, so one test can use
  // both.
  std::unique_ptr<port::Socket> connect(const std::string& address, int port, port::Ms limit,
                                        std::stop_token stop) override {
    while (port == 9 && !stop.stop_requested()) std::this_thread::sleep_for(port::Ms(1));
    return SystemNet::connect(address, port, limit, stop);
  }
};

class Sessions : public testing::Test {
 protected:
  void SetUp() override {
    // Needs an entry in events for each tab, so the list below must not be shorter than tabCount.
    for (int i = 0; i < ClientManager::tabCount; i++) Session_ME::Get(i)->setHandler(events[i]);
  }
  void TearDown() override {
    // The sessions outlive a single test. Closing them comes first, since the threads that the
    // next line waits for end with their connections.
    for (int i = 0; i < ClientManager::tabCount; i++) Session_ME::Get(i)->close();
    EXPECT_TRUE(Connection::waitForThreads(2000)) << "every thread must end with its connection";
  }

  void pass(int ms) { machine.skip(ms); }
  Peer::Link connect(Peer& to, int tab = 0) {
    // The count is taken before connecting. Taken later, it could already include the new
    // handshake, and the loop below would never end.
    const int keys = machine.host.logged("HANDSHAKE READY");
    Session_ME::Get(tab)->connect("127.0.0.1", to.port());
    auto link = to.accept();
    while (machine.host.logged("HANDSHAKE READY") == keys) std::this_thread::yield();
    return link;
  }
  // Sends a new key, and waits until the client has read this key and everything sent before it. This needs no tick.
  void untilReceived(Peer::Link& link, const Peer::Key& key = {9}) {
    // A connection keeps its order, so once the log reports this key, the client has read all
    // earlier frames too. They are not yet delivered, because nothing here calls pumpAll().
    const int keys = machine.host.logged("HANDSHAKE READY");
    link.sendKey(key);
    while (machine.host.logged("HANDSHAKE READY") == keys) std::this_thread::yield();
  }
  // Waits for these events. Fails if others come.
  void expectEvents(const std::string& all, int tab = 0) {
    // Stops as soon as enough text has come, or after 2000 rounds. The log is compared as a whole,
    // so each call has to repeat the events since the log was last cleared.
    for (int i = 0; i < 2000 && events[tab]->all.size() < all.size(); i++) {
      machine.settle();
      Session_ME::pumpAll();
    }
    EXPECT_EQ(events[tab]->all, all);
  }

  FakeMachine machine;
  Peer peer;
  Ref<Session_ME> session = Session_ME::Get(0);
  Array<Ref<EventLog>> events = {make<EventLog>(), make<EventLog>(), make<EventLog>(),
                                 make<EventLog>(), make<EventLog>(), make<EventLog>()};
};

void sendNumber(Peer::Link& link, int n) {
  link.send(1, [&](myWriter& w) { w.writeByte(n); });
}
Ref<Message> request(int command, const Bytes& body = {}) {
  auto m = make<Message>(command);
  m->writer().writeBytes(body);
  return m;
}

TEST_F(Sessions, EverythingAfterTheHandshakeIsEncrypted) {
  session->sendMessage(request(5, {7}));  // waits for the connection and its key
  session->connect("127.0.0.1", peer.port());
  auto link = peer.acceptWithoutKey();
  // The client's request for a key goes out unencrypted: 0xE5 is command -27, followed by a length
  // of 0. The waiting request 5 must not be sent yet.
  EXPECT_EQ(link.readRaw(3), (Raw{0xE5, 0, 0}));
  session->sendMessage(request(6));
  EXPECT_TRUE(link.isSilent());
  link.sendKey({1, 2, 3});
  // Each byte of the key is first combined with the one before by XOR: 1, 1 ^ 2 = 3, 3 ^ 3 = 0.
  // The frames 5, 0, 1, 7 and 6, 0, 0 are then combined with 1, 3, 0 in turn. The key runs on from
  // one frame to the next, so the 6 meets the 3.
  EXPECT_EQ(link.readRaw(7), (Raw{4, 3, 1, 6, 6 ^ 3, 0, 1}));
}

TEST_F(Sessions, FramesOfBothKindsArrive) {
  auto link = connect(peer);
  // 0x8000 is the first length that is negative as a signed short. The 100000 bytes of the next
  // message don't fit in 16 bits at all.
  link.send(1, [](myWriter& w) { w.writeBytes(Bytes(0x8000, 3)); });
  link.send(2, [](myWriter& w) { w.writeBytes(Bytes(100000, 4)); });
  link.send(3);
  expectEvents("ok 3 4 0 ");
}

TEST_F(Sessions, DamageEndsTheConnection) {
  const Bytes frames[] = {
      {-32, 1, -128, 0, 0, 0},  // a negative length
      {-32, 1, 1, 0, 0, 1},     // more than 16 MB
      {-27, 0, 1, 0},           // an empty key
  };
  for (auto& frame : frames) {
    events[0]->all = "";
    auto link = connect(peer);
    link.sendFrame(frame);
    // No game time passes between the handshake and the end, so this counts as a failed connection
    // and not as a lost one.
    expectEvents("ok fail ");
    EXPECT_TRUE(link.isClosed());
  }
  events[0]->all = "";
  session->connect("127.0.0.1", peer.port());
  auto link = peer.acceptWithoutKey();
  link.sendFrame({-32, 1, 0, 0, 0, 0});  // a long frame before the key exchange
  expectEvents("ok fail ");
}

TEST_F(Sessions, AHugeLengthCostsNothingUntilTheBytesCome) {
  auto link = connect(peer);
  // The length is 0x00FFFFFF, one byte less than 16 MB, so it is allowed. Only one byte of the
  // body follows, and the client must go on waiting until the connection is cut.
  link.sendFrame({-32, 1, 0, -1, -1, -1, 5});
  EXPECT_TRUE(link.isSilent());
  link.cut();
  expectEvents("ok fail ");
}

TEST_F(Sessions, TheEncryptionKeyMayChangeDuringAConnection) {
  auto link = connect(peer);
  sendNumber(link, 1);
  for (int i = 0; i < 50; i++) {
    // The client must have read the new key before the request is made. Otherwise the request
    // could leave under the old key, and the peer would read it with the new one.
    untilReceived(link, {std::uint8_t(i), 0x55, std::uint8_t(3 * i)});
    session->sendMessage(request(5, {std::int8_t(i)}));
    EXPECT_EQ(link.nextRequest().body, Bytes{std::int8_t(i)});
  }
}

TEST_F(Sessions, EarlyDisconnectCountsAsFailedConnection) {
  for (auto [ms, notice] : {std::pair{300, "ok 7 fail "}, {2000, "ok 7 lost "}}) {
    events[0]->all = "";
    auto link = connect(peer);
    pass(ms);
    sendNumber(link, 7);  // a message that was sent before the end arrives first
    link.cut();
    expectEvents(notice);
    EXPECT_FALSE(session->isConnected());
  }
}

TEST_F(Sessions, ATickDeliversAtMost32MessagesInOrder) {
  auto link = connect(peer);
  std::string first = "ok ", all;
  for (int i = 0; i < 40; i++) {
    sendNumber(link, i);
    all += text(i, ' ');
    if (i < 32) first += text(i, ' ');
  }
  // Makes sure that all 40 messages wait in the client before the first tick. Otherwise a short
  // first delivery could just mean that some were still on their way.
  untilReceived(link);
  Session_ME::pumpAll();
  // The "ok" doesn't count towards the 32: the first tick brings it and the numbers 0 to 31, the
  // second brings 32 to 39.
  EXPECT_EQ(events[0]->all, first);
  Session_ME::pumpAll();
  EXPECT_EQ(events[0]->all, "ok " + all);
}

TEST_F(Sessions, TooManyMessagesWaitOnTheServer) {
  constexpr int sent = 10'000;
  auto link = connect(peer);
  Bytes frame(1027);  // 10 MB in all, more than the client and the two sockets can store
  // Command 5 with a length of 4 * 256 = 1024, which with the 3 bytes in front makes 1027.
  frame[0] = 5, frame[1] = 4;
  std::atomic<int> done = 0;
  // Sending blocks once the client takes no more, so it needs its own thread. It is declared after
  // the link, the frame and the counter, so it is joined before they go.
  std::jthread server([&] {
    for (; done < sent; done++) link.sendFrame(frame);
  });
  machine.settle();
  EXPECT_LT(done, sent);
  for (int i = 0; i < 20'000 && events[0]->all.size() < 2 * sent + 3; i++) {
    machine.settle();
    Session_ME::pumpAll();
  }
  EXPECT_EQ(events[0]->all.size(), 2u * sent + 3);  // "ok ", then "0 " for each
}

TEST_F(Sessions, ARequestLeavesOnTheConnectionOfItsTab) {
  auto first = connect(peer, 0);
  auto third = connect(peer, 2);
  ClientManager::setShownTab(0);
  // Tab 0 is on the screen, but the request is made in tab 2 and has to use the connection of that
  // tab.
  ClientManager::runInTab(2, [] { Service::GetCurrent()->returnToVillage(); });
  EXPECT_TRUE(third.nextRequest().is(Cmd::ReturnToVillage));
  EXPECT_TRUE(first.isSilent());
}

TEST_F(Sessions, ASilentServerIsGivenUpAfter20Seconds) {
  session->connect("127.0.0.1", peer.port());
  auto link = peer.acceptWithoutKey();
  expectEvents("ok ");
  link.readRaw(3);
  pass(19000);
  Session_ME::pumpAll();
  EXPECT_TRUE(session->isConnected());
  // 19 seconds were still within the limit; this makes it 20. The key never came, so the
  // connection counts as failed.
  pass(1000);
  expectEvents("ok fail ");
  EXPECT_TRUE(link.isClosed());
}

TEST_F(Sessions, ConnectionWithoutAServerFails) {
  // The temporary peer is gone at the end of this line, which leaves a port where nobody listens.
  const int port = Peer().port();
  session->connect("127.0.0.1", port);
  expectEvents("fail ");
  session->connect("", port);
  expectEvents("fail fail ");
  session->connect("::1", port);
  expectEvents("fail fail fail ");
}

TEST_F(Sessions, AnotherServerMayBeChosenWhileTheFirstStillConnects) {
  EndlessNet endless;
  port::Platform platform{machine.painter, machine.input, machine.audio, machine.store, endless, machine.host};
  port::use(platform);
  session->connect("127.0.0.1", 9);
  EXPECT_TRUE(session->isConnecting());
  // Connecting again gives up the attempt on port 9. That attempt must not report a failure, so
  // the log starts with the "ok" of the new connection.
  auto link = connect(peer);
  sendNumber(link, 1);
  expectEvents("ok 1 ");
  session->connect("127.0.0.1", 9);
  session->close();
  // The thread of the last attempt uses `endless`, which ends with this test, so it has to finish
  // first.
  EXPECT_TRUE(Connection::waitForThreads(2000));
  Session_ME::pumpAll();
  EXPECT_EQ(events[0]->all, "ok 1 ");
  // The fixture lives longer than the local platform, so its own platform must be in use again
  // before this test returns.
  port::use(machine.platform);
}

TEST_F(Sessions, MessagesOfAClosedConnectionDoNotReachTheNextOne) {
  auto old = connect(peer);
  sendNumber(old, 1);
  // The message now waits in the client, undelivered. Closing must drop it together with the "ok"
  // of this connection.
  untilReceived(old);
  session->close();
  // Requests are treated the other way round: one made while there is no connection waits for the
  // next.
  session->sendMessage(request(10));
  auto link = connect(peer);
  EXPECT_EQ(link.nextRequest().command, 10);
  sendNumber(link, 2);
  expectEvents("ok 2 ");
}

TEST_F(Sessions, ThePracticeServerUnderstandsALogin) {
  practice::PracticeServer server({.data = "server/data"});
  const auto awaitAnswer = [&](const std::string& all) {
    for (int i = 0; i < 2000 && events[3]->all != all; i++) {
      // Server and client share this thread, so they take turns.
      server.poll(1);
      Session_ME::pumpAll();
    }
    EXPECT_EQ(events[3]->all, all);
  };
  ClientManager::runInTab(3, [&] {
    Session_ME::GetCurrent()->connect("localhost", server.port());
    sendLogin({"somebody", "secret"});
  });
  awaitAnswer("ok 133 ");  // 133: the versions of the game data
  Service::Get(3)->sendDataReady();
  awaitAnswer("ok 133 130 ");  // 130: the list of characters
}

TEST_F(Sessions, AHandlerMayConnectAgainWhenTheConnectionEnds) {
  auto link = connect(peer);
  // After two seconds the end counts as a lost connection and not as a failed one.
  pass(2000);
  events[0]->onEnd = [&] {
    events[0]->onEnd = nullptr;
    // Connects while the end of the old connection is still being reported. The second "ok" shows
    // that this doesn't close the new one.
    session->connect("127.0.0.1", peer.port());
  };
  link.cut();
  expectEvents("ok lost ok ");
}
}  // namespace
