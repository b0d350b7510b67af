// Sends damaged and random bytes over a connection. They may end this connection, but must not break anything else.
// PELQ_FUZZ_SECONDS sets how long this runs.
#include <gtest/gtest.h>

#include "base/guard.h"
#include "base/random.h"
#include "fuzz.h"
#include "net/IMessageHandler.h"
#include "net/Session_ME.h"
#include "peer.h"
#include "platform/KavroUtil.h"
#include "port/fake/machine.h"

namespace {
// Reads message bodies like a faulty handler: values of any kind in any order, also beyond the end.
struct AnyReader : IMessageHandler {
  int received = 0;
  void onMessage(Ref<Message> m) override {
    received++;
    auto& r = m->reader();
    guard("fuzz", [&] {
      for (int i = 0; i < 20; i++) readOne(r);
    });
  }
  static void readOne(myReader& r) {
    Bytes some(randomInt(0, 50));
    switch (randomInt(0, 10)) {
      case 0: r.readByte(); break;
      case 1: r.readBoolean(); break;
      case 2: r.readShort(); break;
      case 3: r.readUnsignedShort(); break;
      case 4: r.readInt(); break;
      case 5: r.readLong(); break;
      case 6: r.readUTF(); break;
      case 7: r.readInto(some); break;
      case 8: KavroUtil::readByteArrayFrom(r); break;
      case 9: r.readBytes(r.readByte()); break;
    }
    EXPECT_GE(r.available(), 0);
  }
  void onConnectionFail() override {}
  void onDisconnected() override {}
  void onConnectOK() override {}
};

std::int8_t anyByte() {
  constexpr int extremes[] = {0, 1, -1, 127, -128, -27, -32, -124};
  return std::int8_t(randomInt(0, 2) ? randomInt(0, 256) : extremes[randomInt(0, std::size(extremes))]);
}

// Mostly complete frames, some of them with damaged bytes.
Bytes anyFrames() {
  std::vector<std::int8_t> all;
  for (int frames = randomInt(1, 8); frames > 0; frames--) {
    const int length = randomInt(0, randomInt(0, 20) ? 60 : 3000);
    const bool isLong = randomInt(0, 8) == 0;
    if (isLong) all.insert(all.end(), {-32, anyByte(), 0, 0});
    if (!isLong) all.push_back(anyByte());
    all.push_back(std::int8_t(length >> 8));
    all.push_back(std::int8_t(length));
    for (int i = 0; i < length; i++) all.push_back(anyByte());
    if (randomInt(0, 6) == 0) all[std::size_t(randomInt(0, int(all.size())))] = anyByte();
  }
  return Bytes(all.begin(), all.end());
}

TEST(SessionFuzz, DamageEndsAtMostItsConnection) {
  Fuzz fuzz(100);
  FakeMachine machine;
  Peer peer;
  auto session = Session_ME::Get(0);
  auto reader = make<AnyReader>();
  session->setHandler(reader);
  while (fuzz.goesOn()) {
    session->close();
    session->connect("127.0.0.1", peer.port());
    auto link = randomInt(0, 10) ? peer.accept() : peer.acceptWithoutKey();
    guard("fuzz", [&] {
      for (int i = 0; i < 20 && session->isConnected(); i++) {
        link.sendFrame(anyFrames());
        session->sendMessage(make<Message>(anyByte()));
        machine.settle();
        Session_ME::pumpAll();
      }
    });
    link.cut();
    for (int i = 0; i < 1000 && session->isConnected(); i++) {
      machine.settle();
      Session_ME::pumpAll();
    }
    EXPECT_FALSE(session->isConnected());
    for (int i = 0; i < 20; i++) Session_ME::pumpAll();  // handles what arrived before the end
  }
  session->close();
  EXPECT_TRUE(Connection::waitForThreads(2000));
  EXPECT_GT(reader->received, 100);
}
}  // namespace
