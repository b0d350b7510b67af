// Plays voice messages: a tapped one at once, new ones one after the other.
#include <deque>

#include "platform/mFont.h"
#include "port/port.h"
#include "settings/ClientSettings.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/VoiceChatData.h"
#include "social/voice/VoiceAdpcmCodec.h"
#include "social/voice/VoiceChat.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"

namespace {
using namespace VoiceChat;
constexpr auto track = port::Track::Voice;
constexpr std::size_t mostWaiting = 10;

// The channel and name are kept with the voice because isWanted() is asked again when its turn
// comes.
struct Waiting {
  ChatTab::Type channel;
  std::string conversation;
  Ref<VoiceChatData> voice;
};
struct State {
  Ref<VoiceChatData> playing;
  std::deque<Waiting> queue;
};

port::Audio& audio() { return port::get().audio; }

// Decides what plays without a tap. A private message also has to belong to the current private
// conversation, not just be allowed by the settings.
bool isWanted(ChatTab::Type channel, const std::string& conversation) {
  const auto& settings = ClientSettings::getPreferences();
  const auto partner = TinNhan::GetPrivateTab();
  switch (channel) {
    case ChatTab::TYPE_PUBLIC: return settings.isVoicePublic;
    case ChatTab::TYPE_PARTY: return settings.isVoiceGroup;
    case ChatTab::TYPE_PRIVATE: return settings.isVoicePrivate && partner && partner->name == conversation;
    case ChatTab::TYPE_WORLD: return settings.isVoiceWorld;
    case ChatTab::TYPE_CLAN: return settings.isVoiceClan;
    default: return false;
  }
}

void onMessage(const Ref<ChatTab>& from, const Ref<ChatMessage>& message) {
  if (!message->voice || message->sender == Char::ownChar()->name) return;
  if (!ClientManager::isOnScreen() || !isWanted(from->type, from->name)) return;
  auto& queue = tab<State>().queue;
  queue.push_back({from->type, from->name, message->voice});
  // When an eleventh message arrives, the oldest waiting one is dropped; it can still be played by
  // a tap.
  if (queue.size() > mostWaiting) queue.pop_front();
}

void playNext() {
  auto& queue = tab<State>().queue;
  // Wait while a voice is playing, and also while the recorder is in use, so that the microphone
  // doesn't pick up a message.
  if (queue.empty() || !ClientManager::isOnScreen() || audio().playing(track) || GetPhase() != Phase::Idle) return;
  const auto next = queue.front();
  queue.pop_front();
  // The settings or the private conversation may have changed since the message was queued. An
  // unwanted entry is dropped, and the next one is looked at on the next tick.
  if (isWanted(next.channel, next.conversation)) Play(next.voice);
}

void stopAll() {
  // The audio track is shared by the accounts, so one that isn't shown must not stop it; it only
  // clears its own state.
  if (ClientManager::isOnScreen()) audio().stop(track);
  tab<State>() = {};
}

const At moments[] = {{Moment::TabTick, "voices", playNext},
                      {Moment::TabLeft, "voices", stopAll},
                      {Moment::ConnectionEnded, "voices", stopAll}};
const bool listens = [] {
  ChatManager::listeners.push_back(onMessage);
  return true;
}();
}  // namespace

namespace VoiceChat {
void Play(const Ref<VoiceChatData>& voice) {
  audio().stop(track);
  // Decode on first play only; the clip stays with the message for later taps. With another codec
  // and no clip, the notice below appears, after the previous voice has already been stopped.
  if (!voice->clip && voice->codec == VoiceAdpcmCodec::codec)
    voice->clip = audio().make(VoiceAdpcmCodec::Decode(voice->data), VoiceAdpcmCodec::rate);
  if (!voice->clip) return InfoMe::showSystemMessageStyled("Khong the phat voice", mFont::style13);
  audio().play(track, voice->clip, 1, false, {});
  tab<State>().playing = voice;
}

void TogglePlay(const Ref<VoiceChatData>& voice) {
  if (IsPlaying(*voice)) audio().stop(track);
  else Play(voice);
}

bool IsPlaying(const VoiceChatData& voice) {
  // "playing" keeps its value after the voice ends, so the track has to be asked too. Messages are
  // compared by address, not by content.
  return tab<State>().playing.shared().get() == &voice && audio().playing(track);
}
}  // namespace VoiceChat
