// Whatever a server sends or a record holds: it costs at most its own effect. Good messages come cut, damaged and with
// absurd numbers, and the screens have to show what they leave. PELQ_FUZZ_SECONDS sets how long.
#include <chrono>
#include <map>

#include "controller/Controller.h"
#include "game_server.h"
#include "platform/RMS.h"
#include "rig.h"
#include "ui/SelectCharScr.h"

namespace {
using namespace game_server;

struct Sample {
  int command;
  Bytes body;
};

std::vector<Sample> goodMessages() {
  const std::pair<int, Fill> fills[] = {{-28, versions()},
                                        {-28, versions({1, 2, 3, 4})},
                                        {-28, package(-122)},
                                        {-28, package(-121)},
                                        {-28, package(-120)},
                                        {-28, package(-119)},
                                        {-28, characters({"Naruto1", "Sakura1"})},
                                        {-28, mapTemplate(40, 12)},
                                        {-30, ownCharacter(-127, {{26, 40}, {29, 3}})},
                                        {-30, ownCharacter(115)},
                                        {-18, mapEntry(1)}};
  std::vector<Sample> all;
  for (auto& [command, fill] : fills) {
    myWriter w;
    fill(w);
    all.push_back({command, w.toByteArray()});
  }
  return all;
}

std::int8_t anyByte() {
  constexpr int telling[] = {0, 1, -1, 127, -128, 32, 64, -100};
  return std::int8_t(randomInt(0, 2) ? randomInt(0, 256) : telling[randomInt(0, std::size(telling))]);
}

Bytes random(int length) {
  Bytes bytes(length);
  for (auto& b : bytes) b = anyByte();
  return bytes;
}

// Cut, with some bytes changed, and now and then a number in the middle as large or small as it gets.
Bytes damaged(Bytes body) {
  if (randomInt(0, 3) == 0) body = Bytes(body.begin(), body.begin() + randomInt(0, body.size() + 1));
  if (body.empty()) return body;
  for (int changes = randomInt(0, 4); changes > 0; changes--) body[randomInt(0, body.size())] = anyByte();
  if (randomInt(0, 3) == 0) {
    const int at = randomInt(0, body.size());
    const auto extreme = std::int8_t(randomInt(0, 2) ? 0x7F : 0x80);
    for (int i = at; i < std::min(at + 8, body.size()); i++)
      body[i] = i == at ? extreme : std::int8_t(randomInt(-1, 1));
  }
  return body;
}

// Any command, or one of the four with a second one in their first byte.
Sample anyMessage() {
  constexpr int families[] = {-30, -28, -29, -124};
  const int command = randomInt(0, 3) ? families[randomInt(0, 4)] : randomInt(-128, 128);
  return {command, random(randomInt(0, randomInt(0, 10) ? 60 : 3000))};
}

bool isFuzzing(std::chrono::steady_clock::time_point since) {
  const auto* seconds = std::getenv("PELQ_FUZZ_SECONDS");
  return std::chrono::steady_clock::now() - since < std::chrono::seconds(seconds ? std::atoi(seconds) : 2);
}

void seed() {
  const auto* chosen = std::getenv("PELQ_FUZZ_SEED");
  const auto value = chosen ? std::strtoull(chosen, nullptr, 10) : randomBits();
  std::printf("PELQ_FUZZ_SEED=%llu\n", static_cast<unsigned long long>(value));
  std::fflush(stdout);
  setRandomSeed(value);
}

void receive(const Sample& sample) {
  auto message = make<Message>(sample.command, sample.body);
  message->tab = ClientManager::getCurrentTab();
  Controller::GetCurrent()->onMessage(message);
}

TEST(ControllerFuzz, NoMessageCostsMoreThanItself) {
  seed();
  Rig rig;
  Session_ME::Get(0)->close();
  const auto good = goodMessages();
  const auto start = std::chrono::steady_clock::now();
  int count = 0;
  for (; isFuzzing(start); count++) {
    const auto& sample = good[std::size_t(randomInt(0, int(good.size())))];
    if (count % 200 < 20) receive(good[std::size_t(count % 20) % good.size()]);
    else receive(randomInt(0, 2) ? anyMessage() : Sample{sample.command, damaged(sample.body)});
    if (count % 10 == 0) rig.tick();
    if (count % 500 == 0) {
      Session_ME::Get(0)->close();
      GameCanvas::resetToLoginTab();
    }
  }
  EXPECT_GT(count, 0);
  EXPECT_EQ(rig.logged("MAIN"), rig.logged("MAIN START SUCCESS"));
}

TEST(ControllerFuzz, NoStoredRecordStopsALogin) {
  const auto start = std::chrono::steady_clock::now();
  seed();
  Rig rig;
  const auto good = goodMessages();
  constexpr const char* records[] = {"data",       "map",         "skillnhanban", "item",      "tirn_part",
                                     "tirn_skill", "tirn_effect", "tirn_arrow",   "tirn_image"};
  for (auto& sample : good) receive(sample);
  std::map<std::string, Bytes> whole;
  for (auto* record : records) whole[record] = RMS::loadRecord(record);
  while (isFuzzing(start)) {
    receive({-29, {2}});  // the tables count as unknown, the records are gone
    for (auto& [record, bytes] : whole) RMS::saveRecord(record, randomInt(0, 4) ? damaged(bytes) : random(30));
    for (auto* version : {"dataVersion", "mapVersion", "skillVersion", "itemVersion"}) RMS::saveInt8(version, 1);
    receive(good[0]);
    for (int i = 2; i < 7; i++) receive(good[std::size_t(i)]);
    rig.tick();
    EXPECT_TRUE(as<SelectCharScr>(GameCanvas::getCurrentScreen()));
    GameCanvas::resetToLoginTab();
  }
}
}  // namespace
