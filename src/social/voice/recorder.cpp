// Records a voice message while the talk button is held, and sends it.
#include <algorithm>
#include <cmath>
#include <span>

#include "base/environment.h"
#include "base/text.h"
#include "platform/mFont.h"
#include "port/port.h"
#include "requests/Service.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/VoiceChatData.h"
#include "social/chat_line.h"
#include "social/messages/views.h"
#include "social/voice/VoiceAdpcmCodec.h"
#include "social/voice/VoiceChat.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"

namespace {
using namespace VoiceChat;
// The buffer holds a second more than the longest recording, because step() notices the limit only
// on a tick; finish() cuts off the surplus.
constexpr int microphoneRate = 16000, bufferMs = 4000;
constexpr int holdMs = 180;  // a shorter press records nothing
constexpr int pauseMs = 5000;
constexpr int meterMs = 55, levels = 6;
constexpr std::size_t meterSamples = 128;

port::Audio& audio() { return port::get().audio; }

// A press goes from Idle to Pressed, and after holdMs to Recording. Release leads back to Idle; a
// cancelled or refused press, or one held to the time limit, waits in Blocked until the pointer is
// up.
struct State {
  Phase phase = Phase::Idle;
  std::int64_t since = 0;  // when the phase began
  Ref<ChatTab> to;         // the conversation that was shown when the phase began
  std::int64_t meterAt = 0;
  int level = 0;

  // Every change of phase goes through here, so that leaving Recording always stops the
  // microphone. The whole state is replaced, which also resets the meter and notes the
  // conversation now shown.
  void enter(Phase next) {
    if (phase == Phase::Recording && next != Phase::Recording) audio().stopCapture();
    *this = {.phase = next, .since = steadyMs(), .to = TinNhan::GetShownTab()};
  }
  void reset() { enter(Phase::Idle); }
};
// Kept apart from State, because enter() overwrites that and would forget the wait between two
// messages.
struct Sending {
  std::int64_t readyAt = 0;
};

std::int64_t elapsed() { return steadyMs() - tab<State>().since; }

void say(const std::string& notice, const Ref<mFont>& font = mFont::style13) {
  InfoMe::showSystemMessageStyled(notice, font);
}

void refuse() {
  say("Không thể khởi động microphone");
  // Blocked rather than Idle: the talk button calls Press() again while it is held, and would
  // repeat the failure and its notice.
  tab<State>().enter(Phase::Blocked);
}

// ---- Sending
void sendTo(const ChatTab& tab, int ms, const Bytes& sound) {
  const auto service = Service::GetCurrent();
  constexpr int codec = VoiceAdpcmCodec::codec;
  switch (tab.type) {
    case ChatTab::TYPE_WORLD: return service->voiceWorld(ms, codec, sound);
    case ChatTab::TYPE_CLAN: return service->voiceClan(ms, codec, sound);
    case ChatTab::TYPE_PARTY: return service->voiceParty(ms, codec, sound);
    case ChatTab::TYPE_PRIVATE: return service->voicePrivate(tab.name, ms, codec, sound);
    default: return service->voiceMap(ms, codec, sound);
  }
}

void send(std::span<const float> sound, int ms) {
  auto& readyAt = tab<Sending>().readyAt;
  // Checked before encoding, to save the work. The seconds are rounded up: 3200 ms left are shown
  // as 4.
  if (const auto wait = readyAt - steadyMs(); wait > 0) return say(text("Voice ", (wait + 999) / 1000, "s"));
  const auto block = VoiceAdpcmCodec::Encode(sound, microphoneRate);
  if (block.size() > mostBytes) {
    logWarning(text("A voice message of ", block.size(), " bytes was not sent"));
    return say("Chức Năng Đang Đóng");
  }
  std::string reason;
  if (!TinNhan::CanSend(reason)) {
    if (!reason.empty()) say(reason);
    return;
  }
  // step() has just checked that this is still the conversation in which the press began.
  const auto to = TinNhan::GetShownTab();
  const auto voice = make<VoiceChatData>(VoiceAdpcmCodec::codec, ms, block);
  sendTo(*to, ms, block);
  ChatManager::addOwnMessage(to, text(voice->getSeconds(), '"'), nullptr, voice);
  GameScr::pauseChat(TinNhan::pauseMs);
  // Set only after sending, so a recording refused above doesn't make the player wait.
  readyAt = steadyMs() + pauseMs;
}

void finish(Phase next) {
  const auto held = elapsed();
  // Take the sound before enter(), which stops the capture.
  const auto sound = audio().captured();
  tab<State>().enter(next);
  const auto most = std::size_t(microphoneRate) * longestMs / 1000;
  // The length comes from the samples, not from the time held: 24000 samples at 16000 a second are
  // 1500 ms. Without samples the time held is used, so that a brief press is called too short and
  // a longer one reports missing sound.
  const int ms = sound.empty() ? int(held) : int(std::min(sound.size(), most) * 1000 / microphoneRate);
  if (ms < shortestMs) return say("Voice quá ngắn");
  if (sound.empty()) return say("Không lấy được dữ liệu voice");
  send(std::span(sound).first(std::min(sound.size(), most)), ms);
}

// ---- Recording
void startRecording() {
  if (!audio().startCapture(microphoneRate, port::Ms(bufferMs))) return refuse();
  tab<State>().enter(Phase::Recording);
}

int loudness() {
  const auto sound = audio().captured();
  // The last 128 samples cover 8 ms. There may be fewer just after the start, or none.
  const auto last = std::span(sound).last(std::min(sound.size(), meterSamples));
  if (last.empty()) return 0;
  double squares = 0;
  for (float v : last) squares += double(v) * v;
  // The root mean square is amplified 32 times, and the power below lifts quiet speech. A value of
  // 0.01 becomes 0.32, then about 0.62, which gives level 3.
  const double volume = std::min(1.0, std::sqrt(squares / double(last.size())) * 32);
  return std::clamp(int(std::pow(volume, 0.42) * 6.01), 0, levels);
}

// The level changes by small steps, so that the display doesn't flicker.
void updateMeter() {
  auto& s = tab<State>();
  if (steadyMs() - s.meterAt < meterMs) return;
  s.meterAt = steadyMs();
  // At most one level down or two up in each update, so a rise from 0 to 6 takes three updates.
  s.level = std::clamp(loudness(), s.level - 1, s.level + 2);
}

// Runs every tick, not with the window's input, because a dialog may cover the window, or the window may have been
// closed.
void step() {
  const auto phase = GetPhase();
  if (phase == Phase::Idle || !ClientManager::isOnScreen()) return;
  // Closing the window discards the recording without a notice.
  if (!GameScr::getIsTinNhanPanel()) return CancelRecording();
  // Otherwise words meant for one conversation would be sent to another. Blocked is left out, as
  // nothing remains to cancel there.
  if (phase != Phase::Blocked && !(tab<State>().to == TinNhan::GetShownTab())) return CancelWithNotice();
  const bool isHeld = GameCanvas::isPointerDown();
  if (phase == Phase::Recording) {
    updateMeter();
    // If time ran out with the pointer still down, go to Blocked; from Idle the held button would
    // start the next recording at once.
    if (!isHeld || elapsed() >= longestMs) finish(isHeld ? Phase::Blocked : Phase::Idle);
  } else if (!isHeld) {
    // Released before recording began, or after a cancelled press: back to Idle, and nothing is
    // sent.
    CancelRecording();
  } else if (phase == Phase::Pressed && elapsed() >= holdMs) {
    startRecording();
  }
}

const At moments[] = {{Moment::TabTick, "voice recorder", step},
                      {Moment::TabLeft, "voice recorder", CancelRecording},
                      {Moment::ConnectionEnded, "voice recorder", CancelRecording}};
}  // namespace

namespace VoiceChat {
Phase GetPhase() { return tab<State>().phase; }
int GetLevel() { return tab<State>().level; }
// Rounded up, so 900 ms left still show 1, and 0 appears only at the limit.
int GetSecondsLeft() { return int(std::max<std::int64_t>(0, longestMs - elapsed()) + 999) / 1000; }

void Press() {
  // The talk button calls this repeatedly while held; only the first call may start a press.
  if (GetPhase() != Phase::Idle) return;
  if (!audio().hasMicrophone()) return refuse();
  tab<State>().enter(Phase::Pressed);
}

void CancelWithNotice() {
  if (GetPhase() == Phase::Recording) say("Đã hủy ghi âm", mFont::style11);
  // Blocked keeps the press dead until release, even if the pointer slides back onto the button.
  tab<State>().enter(Phase::Blocked);
}

void CancelRecording() { tab<State>().reset(); }
}  // namespace VoiceChat
