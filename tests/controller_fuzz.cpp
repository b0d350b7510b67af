// Gives the game damaged and random messages and damaged records. A bad message may have no effect, but it must not
// break anything else, and the screens must still be painted. PELQ_FUZZ_SECONDS sets how long this runs.
#include <algorithm>
#include <ctime>
#include <fstream>
#include <map>

#include "fuzz.h"
#include "game_server.h"
#include "login/SelectCharScr.h"
#include "login/start_screen.h"
#include "platform/RMS.h"
#include "png.h"
#include "rig.h"
#include "server_role.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
using namespace game_server;

struct Sample {
  int command;
  Bytes body;
};

std::vector<Sample> makeSamples(std::initializer_list<std::pair<Cmd, WriteBody>> fills) {
  std::vector<Sample> all;
  for (auto& [command, fill] : fills) {
    myWriter w;
    if (isInFamily(command)) w.writeByte(secondByte(command));
    fill(w);
    all.push_back({firstByte(command), w.toByteArray()});
  }
  return all;
}
// The packages of game data. A message with new version numbers comes first, because the client ignores packages that
// it doesn't need.
std::vector<Sample> gamePackages() {
  return makeSamples({{Cmd::Versions, versions({9, 9, 9, 9})},
                      {Cmd::GameData, package(Cmd::GameData)},
                      {Cmd::MapData, package(Cmd::MapData)},
                      {Cmd::SkillData, package(Cmd::SkillData)},
                      {Cmd::ItemData, package(Cmd::ItemData)}});
}
// The messages from the list of characters to the first map.
std::vector<Sample> entryMessages() {
  return makeSamples({{Cmd::SelectCharacter, characters({"Naruto1", "Sakura1"})},
                      {Cmd::OwnCharacter, ownCharacter({{26, 40}, {29, 3}})},
                      {Cmd::CloneCharacter, ownCharacter()},
                      {Cmd::MapEntry, Map{.id = 1}.entry()},
                      {Cmd::MapTemplate, Map{.id = 1}.allTiles()}});
}
const Sample& oneOf(const std::vector<Sample>& samples) {
  return samples[std::size_t(randomInt(0, int(samples.size())))];
}

std::int8_t anyByte() {
  constexpr int extremes[] = {0, 1, -1, 127, -128, 32, 64, -100};
  return std::int8_t(randomInt(0, 2) ? randomInt(0, 256) : extremes[randomInt(0, std::size(extremes))]);
}

Bytes randomBytes(int length) {
  Bytes bytes(length);
  for (auto& b : bytes) b = anyByte();
  return bytes;
}

// Damages a body: may cut it, change some bytes, and put an extremely large or small number into it.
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

// Messages that a practice server has sent, from tests/messages.txt. Each line has the command, then the body in
// hexadecimal.
std::vector<Sample> recordedMessages() {
  std::vector<Sample> all;
  std::ifstream in("tests/messages.txt");
  std::string hex;
  for (int command = 0; in >> command && std::getline(in, hex);) {
    hex = trim(hex);
    Bytes body(int(hex.size() / 2));
    for (int i = 0; i < body.size(); i++)
      body[i] = std::int8_t(std::stoi(hex.substr(std::size_t(2 * i), 2), nullptr, 16));
    all.push_back({command, body});
  }
  return all;
}

std::string anyText() {
  constexpr const char* parts[] = {"a", "ắ", " ", "\n", "Wi ", "漢", "\x1B[2J", "\xFF", "c1"};
  const int same = randomInt(0, 2) ? randomInt(0, std::size(parts)) : -1;
  std::string all;
  for (int letters = randomInt(0, randomInt(0, 3) ? 300 : 20'000); letters > 0; letters--)
    all += parts[same < 0 ? randomInt(0, std::size(parts)) : same];
  return all.substr(0, 65'535);
}

// Replaces one of the texts in the body by a random one.
Bytes withOtherText(const Bytes& body) {
  std::vector<int> texts;
  for (int i = 0; i + 3 < body.size(); i++) {
    const int end = i + 2 + (std::uint8_t(body[i]) << 8 | std::uint8_t(body[i + 1]));
    const bool isText = end > i + 2 && end <= body.size() &&
                        std::all_of(body.begin() + i + 2, body.begin() + end, [](auto b) { return b < 0 || b >= 32; });
    if (isText) texts.push_back(i);
  }
  if (texts.empty()) return body;
  const int at = texts[std::size_t(randomInt(0, int(texts.size())))];
  const int length = std::uint8_t(body[at]) << 8 | std::uint8_t(body[at + 1]);
  myWriter w;
  w.writeBytes(Bytes(body.begin(), body.begin() + at));
  const auto other = anyText();
  w.writeShort(std::int64_t(other.size()));
  w.writeBytes(Bytes(other.begin(), other.end()));
  w.writeBytes(Bytes(body.begin() + at + 2 + length, body.end()));
  return w.toByteArray();
}

// A message with a monster's pictures, each undamaged, damaged at random, or damaged with correct checksums.
Sample monsterPictures() {
  const int templateId = randomInt(0, 5), count = randomInt(1, 12);
  return makeSamples({{Cmd::MobPictures, [&](myWriter& w) {
                         w.writeShort(templateId), w.writeByte(0), w.writeByte(count);
                         for (int i = 0; i < count; i++) {
                           Bytes file = png({randomInt(1, randomInt(0, 5) ? 60 : 1200), randomInt(1, 60)});
                           const int kind = randomInt(0, 4);
                           if (kind > 0) file = damaged(file);
                           if (kind > 1) repairChecksums(file);
                           w.writeInt(file.size()), w.writeBytes(file);
                         }
                         w.writeByte(0), w.writeInt(0);
                       }}})[0];
}

// A random message, mostly of one of the four command families.
Sample anyMessage() {
  constexpr int families[] = {firstByte(Cmd::OwnCharacter), firstByte(Cmd::GameData), firstByte(Cmd::Login),
                              firstByte(Cmd::Welfare)};
  const int command = randomInt(0, 3) ? families[randomInt(0, 4)] : randomInt(-128, 128);
  return {command, randomBytes(randomInt(0, randomInt(0, 10) ? 60 : 3000))};
}

void receive(const Sample& sample) {
  tell(sample.command, [&](myWriter& w) { w.writeBytes(sample.body); });
}

TEST(ControllerFuzz, NoMessageCrashesOrBlocksTheGame) {
  Fuzz fuzz(5000);
  Rig rig;
  const auto packages = gamePackages(), steps = entryMessages();
  for (auto& sample : packages) receive(sample);
  for (int count = 0; fuzz.goesOn(); count++) {
    if (count % 100 == 0) {
      Session_ME::Get(0)->close();
      GameCanvas::resetToLoginTab();
      for (auto& sample : steps) receive(sample);
    }
    if (randomInt(0, 2)) {
      receive(anyMessage());
    } else {
      const auto& good = oneOf(randomInt(0, 30) ? steps : packages);
      receive({good.command, damaged(good.body)});
    }
    if (count % 5 == 0) rig.program.fixedTick();
    if (count % 50 == 0) rig.tick();
  }
}

double processorSeconds() { return double(std::clock()) / CLOCKS_PER_SEC; }

TEST(ControllerFuzz, NoTextAndNoPictureStopsTheGame) {
  constexpr double limit = 3;  // seconds for a message and the next frame; the sanitizers make both slow
  Fuzz fuzz(500);
  Rig rig;
  const auto packages = gamePackages(), steps = entryMessages(), real = recordedMessages();
  ASSERT_GT(real.size(), 200u);
  for (auto& sample : packages) receive(sample);
  for (int count = 0; fuzz.goesOn(); count++) {
    if (count % 50 == 0) {
      Session_ME::Get(0)->close();
      GameCanvas::resetToLoginTab();
      for (auto& sample : steps) receive(sample);
    }
    for (auto& t : Mob::arrMobTemplate) t->images = {}, t->imagesAskedAt = 1;  // as if all pictures had been requested
    auto sample = randomInt(0, 4) ? oneOf(real) : monsterPictures();
    if (randomInt(0, 4)) sample.body = withOtherText(sample.body);
    const double before = processorSeconds();
    receive(sample);
    rig.tick();
    const double took = processorSeconds() - before;
    EXPECT_LT(took, limit) << "too slow: command " << sample.command << ", " << int(sample.body.size()) << " bytes";
  }
}

TEST(ControllerFuzz, NoStoredRecordStopsALogin) {
  Fuzz fuzz(100);
  Rig rig;
  const auto packages = gamePackages(), steps = entryMessages();
  const auto announced = makeSamples({{Cmd::Versions, versions()}})[0];
  for (auto& sample : packages) receive(sample);
  constexpr const char* records[] = {"data",       "map",         "skillnhanban", "item",      "tirn_part",
                                     "tirn_skill", "tirn_effect", "tirn_arrow",   "tirn_image"};
  std::map<std::string, Bytes> goodRecords;
  for (auto* record : records) goodRecords[record] = RMS::loadRecord(record);
  const Versions v;
  const std::pair<const char*, int> versionRecords[] = {
      {"dataVersion", v.data}, {"mapVersion", v.map}, {"skillVersion", v.skill}, {"itemVersion", v.item}};
  while (fuzz.goesOn()) {
    receive(makeSamples({{Cmd::ClearCache, [](myWriter&) {}}})[0]);  // the client forgets the game data
    for (auto& [record, bytes] : goodRecords)
      RMS::saveRecord(record, randomInt(0, 4) ? damaged(bytes) : randomBytes(30));
    for (auto& [record, version] : versionRecords) RMS::saveInt8(record, version);
    receive(announced);
    receive(oneOf(packages));
    receive(steps[0]);
    rig.tick();
    EXPECT_TRUE(as<SelectCharScr>(GameCanvas::getCurrentScreen()));
    GameCanvas::resetToLoginTab();
  }
}
}  // namespace
