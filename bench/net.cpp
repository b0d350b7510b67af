// Benchmarks of messages, connections and saved records. The latency is the time from sendMessage() until the server
// has read the request, over loopback.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "../tests/peer.h"
#include "base/text.h"
#include "net/IMessageHandler.h"
#include "net/Session_ME.h"
#include "platform/RMS.h"
#include "port/fake/machine.h"
#include "port/sdl/store.h"

namespace {
// The first benchmark passes a message through memory only. The ones for frames and latency use
// Connected, which opens a connection for each tab to a Peer in the same process, while extra
// threads play the server. Their messages have a fixed size, so a reader knows how many bytes to
// wait for. The last benchmark replaces the store of the fake machine by one on disk and saves
// records in batches.
void messageWrittenAndRead(benchmark::State& state) {
  for (auto _ : state) {
    Message out(1);
    out.writer().writeByte(7);
    out.writer().writeShort(1000);
    out.writer().writeInt(123456);
    Message in(out.command, out.getData());
    benchmark::DoNotOptimize(in.reader().readByte() + in.reader().readShort() + in.reader().readInt());
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(messageWrittenAndRead);

// One counter serves all tabs. It is a plain int without a lock, so onMessage() must run on the
// thread that reads it.
struct Counter : IMessageHandler {
  int messages = 0;
  void onMessage(Ref<Message>) override { messages++; }
  void onConnectionFail() override {}
  void onDisconnected() override {}
  void onConnectOK() override {}
};

struct Connected {
  explicit Connected(int tabs) {
    for (int tab = 0; tab < tabs; tab++) {
      Session_ME::Get(tab)->setHandler(counter);
      Session_ME::Get(tab)->connect("127.0.0.1", peer.port());
      // Each connection is accepted before the next one is opened, so links[tab] is the server's
      // end of that tab. The wait for the key then keeps the handshake out of the measured time.
      links.push_back(peer.accept());
      while (!Session_ME::Get(tab)->isKeyReady()) std::this_thread::yield();
    }
  }
  // This body runs before the members are destroyed, so the sessions close and their threads get
  // time to end while the links, the peer and the machine still exist.
  ~Connected() {
    for (int tab = 0; tab < int(links.size()); tab++) Session_ME::Get(tab)->close();
    Connection::waitForThreads(1000);
  }
  FakeMachine machine;
  Peer peer;
  Ref<Counter> counter = make<Counter>();
  std::vector<Peer::Link> links;
};

// A frame has 3 bytes before its 7 bytes of content, so a batch is 20,000 bytes for each
// connection.
constexpr int batchSize = 2000, frameSize = 3 + 7;

void framesSent(benchmark::State& state) {
  Connected c(int(state.range(0)));
  for (auto _ : state) {
    // The threads are joined when this vector goes out of scope at the end of the iteration, so
    // the measured time lasts until the server has read every byte.
    std::vector<std::jthread> readers;
    for (auto& link : c.links) readers.emplace_back([&link] { link.readRaw(batchSize * frameSize); });
    for (int i = 0; i < batchSize; i++)
      for (int tab = 0; tab < int(c.links.size()); tab++) {
        auto m = make<Message>(1);
        m->writer().writeBytes(Bytes(frameSize - 3, 1));
        Session_ME::Get(tab)->sendMessage(m);
      }
  }
  // With 6 connections, an iteration counts as 12,000 messages.
  state.SetItemsProcessed(state.iterations() * batchSize * state.range(0));
}
BENCHMARK(framesSent)->Arg(1)->Arg(6)->UseRealTime()->Unit(benchmark::kMillisecond);

void framesReceived(benchmark::State& state) {
  Connected c(int(state.range(0)));
  for (auto _ : state) {
    // The count must be 0 before the writers start, because the loop below compares it with a
    // single batch.
    c.counter->messages = 0;
    std::vector<std::jthread> writers;
    for (auto& link : c.links)
      writers.emplace_back([&link] {
        Bytes frames(batchSize * frameSize);
        // Frame 1, for example, starts at byte 10: its command goes to byte 10 and its length, 7,
        // to byte 12.
        for (int i = 0; i < batchSize; i++) frames[i * frameSize] = 1, frames[i * frameSize + 2] = frameSize - 3;
        link.sendFrame(frames);
      });
    while (c.counter->messages < batchSize * int(c.links.size())) Session_ME::pumpAll();
  }
  state.SetItemsProcessed(state.iterations() * batchSize * state.range(0));
}
BENCHMARK(framesReceived)->Arg(1)->Arg(6)->UseRealTime()->Unit(benchmark::kMillisecond);

void latency(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  Connected c(1);
  std::vector<double> us;
  for (auto _ : state) {
    Clock::time_point read;
    std::jthread server([&] {
      c.links[0].readRaw(frameSize);
      read = Clock::now();
    });
    std::this_thread::sleep_for(port::Ms(1));  // a pause, as between the requests of the game
    // The clock starts after the pause but before the message is built, so building it is part of
    // the latency.
    const auto sent = Clock::now();
    auto m = make<Message>(1);
    m->writer().writeBytes(Bytes(frameSize - 3, 1));
    Session_ME::Get(0)->sendMessage(m);
    // Only after join() may `read` be used here, because the server thread writes it.
    server.join();
    us.push_back(std::chrono::duration<double, std::micro>(read - sent).count());
  }
  std::sort(us.begin(), us.end());
  // With 1000 sorted samples these are the elements 500 and 990. The loop's own real time includes
  // the pause, so the latency is reported in counters.
  state.counters["median_us"] = us[us.size() / 2];
  state.counters["99%_us"] = us[us.size() * 99 / 100];
}
BENCHMARK(latency)->Iterations(1000)->Unit(benchmark::kMillisecond);

void thousandRecordsInABatch(benchmark::State& state) {
  FakeMachine machine;
  const auto folder = std::filesystem::temp_directory_path() / "pelq_bench";
  std::filesystem::create_directories(folder);
  DiskStore disk(folder);
  // Everything but the store comes from the fake machine, so the records really go to the disk.
  port::Platform platform{machine.painter, machine.input, machine.audio, disk, machine.net, machine.host};
  port::use(platform);
  std::int8_t round = 0;
  for (auto _ : state) {
    RMS::beginBatch();
    // The content changes with each round, so a batch never repeats the bytes of the one before
    // it.
    for (int i = 0; i < 1000; i++) RMS::saveRecord(text("icon ", i), Bytes(200, round));
    RMS::endBatch();
    round++;
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(thousandRecordsInABatch)->UseRealTime()->Unit(benchmark::kMillisecond);
}  // namespace
