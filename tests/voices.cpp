// Voice messages: how they are packed, what the talk button sends, and who hears them.
#include <cmath>
#include <numbers>

#include "base/random.h"
#include "practice.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/VoiceChatData.h"
#include "social/messages/layout.h"
#include "social/voice/VoiceAdpcmCodec.h"
#include "social/voice/VoiceChat.h"

namespace {
// Checks voice messages at three levels: the codec alone, the talk button against a scripted link
// and fake audio, and two players on the practice server. speech() makes the sound that both the
// codec tests and the fake microphone use. In the Voices tests, openTalkButton() comes first; then
// press() and release(), or sentAfter(), act on the button, and the length of what askedFor()
// hands over shows whether a recording was sent. That call also empties the list, so a later check
// sees just the newer requests.
constexpr int microphoneRate = 16000;

// Two tones, 180 and 950 hertz, swell and fade with a 3 hertz wave. The peak is at most 0.6 * (1 +
// 0.4) = 0.84, so no sample leaves the range from -1 to 1.
std::vector<float> speech(double seconds) {
  std::vector<float> sound(std::size_t(seconds * microphoneRate));
  for (std::size_t i = 0; i < sound.size(); i++) {
    const double t = double(i) / microphoneRate, tone = 2 * std::numbers::pi * t;
    sound[i] = float(0.6 * std::sin(3 * tone) * (std::sin(180 * tone) + 0.4 * std::sin(950 * tone)));
  }
  return sound;
}

TEST(VoiceCodec, DecodedVoiceIsCloseToTheRecording) {
  const auto said = speech(2);
  // Encoding halves the rate: 2 seconds are 32000 samples at 16000 hertz and about 16000 after
  // decoding. So heard[i] belongs to said[2 * i].
  const auto heard = VoiceAdpcmCodec::Decode(VoiceAdpcmCodec::Encode(said, microphoneRate));
  ASSERT_GE(heard.size(), said.size() / 2);
  double noise = 0, power = 0;
  for (std::size_t i = 0; i < said.size() / 2; i++) {
    noise += std::pow(heard[i] - said[2 * i], 2);
    power += std::pow(said[2 * i], 2);
  }
  EXPECT_LT(noise, power / 300) << "the noise must be 25 decibels below the voice";
}

TEST(VoiceCodec, BlocksHaveTheLayoutThatOthersRead) {
  // A block begins with the first sample, low byte first, and two more bytes; 300 is 44 + 1 * 256.
  // Each further sample takes four bits, the earlier one in the low half: 7 gives 4 and -100 gives
  // F, packed as F4. Three further samples need two bytes, hence 6 in the last case.
  const struct {
    std::vector<std::int16_t> samples;
    Bytes block;
  } cases[] = {{{}, {}},
               {{-2}, {-2, -1, 0, 0}},
               {{0, 7}, {0, 0, 0, 0, 4}},
               {{0, 7, -100}, {0, 0, 0, 0, std::int8_t(0xF4)}},
               {{300, 300, 300, 300}, {44, 1, 0, 0, 0, 0}}};
  for (auto& c : cases) EXPECT_EQ(VoiceAdpcmCodec::EncodeSamples(c.samples), c.block) << c.samples.size();
  // 16000 samples become 8000: 4 bytes for the head and 7999 half bytes, rounded up to 4000.
  EXPECT_EQ(VoiceAdpcmCodec::Encode(speech(1), microphoneRate).size(), 4004);
}

TEST(VoiceCodec, AnyBytesGiveSomethingThatCanBePlayed) {
  for (int size = 0; size < 400; size++) {
    Bytes block(size);
    for (auto& b : block) b = std::int8_t(randomInt(-128, 128));
    const auto sound = VoiceAdpcmCodec::Decode(block);
    // Below 4 bytes there is no complete head. Otherwise one sample comes from the head and two
    // from each further byte: 1 + 2 * (size - 4) = 2 * size - 7.
    EXPECT_EQ(int(sound.size()), size < 4 ? 0 : 2 * size - 7);
    EXPECT_TRUE(std::ranges::all_of(sound, [](float v) { return v >= -1 && v <= 1; }));
  }
}

// link and audio refer into rig, so rig must stay the first member.
struct Voices : testing::Test {
  Rig rig{{}, 1, {800, 600}};
  Peer::Link& link = rig.play();
  FakeAudio& audio = rig.machine.audio;

  Voices() {
    Char::ownChar()->charId = 1;
    audio.microphone = speech(1.5);
    VoiceChat::mostBytes = 64000;
  }
  void openTalkButton() {
    TinNhan::Open(TinNhan::PUBLIC);
    rig.tick();
    const auto toggle = TinNhan::GetFooter().toggle;
    rig.tap(toggle.x + 10, toggle.y + 10);
    askedFor(link);
  }
  void press() {
    const auto button = TinNhan::GetFooter().line;
    rig.press(button.x + 20, button.y + 10);
  }
  void release(int up = 0) {
    const auto button = TinNhan::GetFooter().line;
    if (up > 0) rig.drag(button.x + 20, button.y + 10 - up);
    rig.release(button.x + 20, button.y + 10 - up);
  }
  // Holds the talk button for some seconds. Returns the length of the requests, or 0 if nothing was sent.
  int sentAfter(double seconds, int up = 0) {
    press();
    rig.run(seconds);
    release(up);
    return int(askedFor(link).size());
  }
  static Peer::WriteBody voice(const std::string& words) {
    // The closure keeps its own copy of words, because it runs later, when the message is written.
    return [=](myWriter& w) {
      w.writeInt(9), w.writeUTF(words), w.writeByte(0);
      w.writeShort(5), w.writeShort(2), w.writeByte(0);
      const auto block = VoiceAdpcmCodec::Encode(speech(1), microphoneRate);
      w.writeByte(1), w.writeByte(1), w.writeShort(1000), w.writeShort(block.size());
      w.writeBytes(block);
    };
  }
  bool isHeard() const { return audio.playing(port::Track::Voice); }
};

TEST_F(Voices, OnlyALongPressSendsAMessage) {
  openTalkButton();
  EXPECT_EQ(sentAfter(0.1), 0) << "a tap must not send a voice message";
  EXPECT_EQ(sentAfter(1, 60), 0) << "a press that slides off the button must not send a voice message";
  // At the lower rate even one second takes 4004 bytes, so 3000 is exceeded.
  VoiceChat::mostBytes = 3000;
  EXPECT_EQ(sentAfter(1), 0) << "a recording that is larger than the limit must not be sent";
  VoiceChat::mostBytes = 64000;
  EXPECT_GT(sentAfter(1), 4000);
  EXPECT_EQ(sentAfter(1), 0) << "a second voice message must wait";
  rig.run(5);
  press();
  rig.run(3.3);
  EXPECT_GT(askedFor(link).size(), 4000u) << "a recording must be sent by itself after three seconds";
  rig.run(1);
  // The recording has already gone out, so letting go must not send it again.
  release();
  EXPECT_EQ(askedFor(link), "");
}

TEST_F(Voices, NothingIsRecordedAfterTheWindowCloses) {
  openTalkButton();
  press();
  rig.run(1);
  EXPECT_EQ(VoiceChat::GetPhase(), VoiceChat::Phase::Recording);
  TinNhan::Close();
  rig.run(0.1);
  EXPECT_EQ(VoiceChat::GetPhase(), VoiceChat::Phase::Idle);
  release();
  EXPECT_EQ(askedFor(link), "");
}

TEST_F(Voices, RecordingGoesOnlyToTheConversationWhereItBegan) {
  openTalkButton();
  press();
  rig.run(1);
  TinNhan::Open(ChatManager::addPrivateTab("Hanzo"));
  rig.run(0.5);
  release();
  // Opening a private tab may cause small requests of its own; a voice of one second would be over
  // 4000 bytes.
  EXPECT_LT(askedFor(link).size(), 100u);
}

TEST_F(Voices, WithoutAMicrophoneTheButtonSaysSo) {
  openTalkButton();
  audio.microphone.clear();
  EXPECT_EQ(sentAfter(0.1), 0);
  const auto notices = ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages;
  EXPECT_EQ(notices.lastElement()->text, "Không thể khởi động microphone");
  EXPECT_EQ(VoiceChat::GetPhase(), VoiceChat::Phase::Idle);
}

TEST_F(Voices, VoicesOfTheShownAccountPlayOneAfterAnother) {
  auto& other = rig.play(1, "Kage");
  for (int tab : {0, 1}) rig.in(tab, [] { ClientSettings::getPreferences().isVoicePublic = true; });
  const auto received = [&](int tab) {
    return rig.in(tab, [] { return ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages.size(); });
  };
  other.send(Cmd::MapChat, voice("1\""));
  rig.until([&] { return received(1) == 1; });
  rig.run(0.2);
  // The message has reached account 1, but account 0 is shown, so it stays silent.
  EXPECT_FALSE(isHeard());
  link.send(Cmd::MapChat, voice("1\""));
  link.send(Cmd::MapChat, voice("2\""));
  rig.until([&] { return received(0) == 2; });
  rig.until([&] { return isHeard(); });
  const auto first = audio.tracks.at(port::Track::Voice).clip;
  rig.run(0.2);
  // Same clip: the second message waits instead of replacing the first.
  EXPECT_EQ(audio.tracks.at(port::Track::Voice).clip, first);
  audio.stop(port::Track::Voice);
  rig.run(0.1);
  EXPECT_TRUE(isHeard());
  rig.show(1);
  rig.run(0.2);
  EXPECT_FALSE(isHeard());
}

TEST_F(Practice, ARecordedVoiceIsHeardByTheNextPlayer) {
  enter("Naruto1");
  rig.show(1);
  enter("Sasuke1");
  rig.machine.audio.microphone = speech(1.5);
  VoiceChat::mostBytes = 64000;
  TinNhan::Open(TinNhan::PUBLIC);
  rig.tick();
  const auto toggle = TinNhan::GetFooter().toggle;
  rig.tap(toggle.x + 10, toggle.y + 10);
  const auto button = TinNhan::GetFooter().line;
  rig.press(button.x + 20, button.y + 10);
  rig.run(1.2);
  rig.release(button.x + 20, button.y + 10);
  rig.show(0);
  ClientSettings::getPreferences().isVoicePublic = true;
  until("the voice", [&] { return rig.machine.audio.playing(port::Track::Voice); });
  const auto heard = ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages.lastElement();
  EXPECT_EQ(heard->sender, "Sasuke1");
  // The length is that of the fake microphone's sound, 1.5 seconds, not the 1.2 seconds of the
  // press.
  EXPECT_EQ(heard->voice->durationMs, 1500);
  const auto own = rig.in(1, [] { return ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages; });
  EXPECT_EQ(own.size(), 1) << "the own message must be listed once, although the server sends it back";
}
}  // namespace
