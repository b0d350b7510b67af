/*
 * Sends chat lines, greetings and voice messages to the map, one player, the world, the party or
 * the clan. Text and voice share the same commands: a voice message starts like a text line
 * without an item and continues with the sound. The voice methods only choose the channel and
 * leave the format to sendVoice().
 */
#include "base/text.h"
#include "requests/request.h"

using namespace request;

namespace {
// The size is sent in 16 bits. 64000 fits if they are read as unsigned, whereas 65536 would arrive
// as 0.
constexpr int longestSound = 64000;

auto itemLink(bool hasItem, int source, int index) {
  return [=](myWriter& w) {
    // The flag is written in either case, but source and index only after a true one. So the -1
    // values from sendVoice() never reach the message.
    w.writeBoolean(hasItem);
    when(hasItem, i8(source), i8(index))(w);
  };
}
}  // namespace

void Service::chat(Text text, bool hasItem, int source, int index) {
  send(Cmd::MapChat, utf(text), itemLink(hasItem, source, index));
}
void Service::chatPrivate(Text name, Text text, bool hasItem, int source, int index) {
  send(Cmd::PrivateChat, utf(name), utf(text), itemLink(hasItem, source, index));
}
void Service::chatWorld(Text text) { send(Cmd::WorldChat, utf(text)); }
void Service::chatParty(Text text, bool hasItem, int source, int index) {
  send(Cmd::PartyChat, utf(text), itemLink(hasItem, source, index));
}
void Service::chatClan(Text text, bool hasItem, int source, int index) {
  send(Cmd::ClanChat, utf(text), itemLink(hasItem, source, index));
}
void Service::sendGreeting(Text to, Text wish, int kind) {
  // The 0 stands where sendVoice() writes its false item flag, and kind stands where it writes 1.
  send(Cmd::WorldChat, utf(text(to, ' ', wish)), i8(0), i8(kind));
}

void Service::voiceMap(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Cmd::MapChat, "", durationMs, codec, sound);
}
void Service::voicePrivate(Text name, int durationMs, int codec, const Bytes& sound) {
  sendVoice(Cmd::PrivateChat, name, durationMs, codec, sound);
}
void Service::voiceWorld(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Cmd::WorldChat, "", durationMs, codec, sound);
}
void Service::voiceParty(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Cmd::PartyChat, "", durationMs, codec, sound);
}
void Service::voiceClan(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Cmd::ClanChat, "", durationMs, codec, sound);
}

// A voice message is a chat line whose text is the length in seconds, followed by the sound.
void Service::sendVoice(Cmd channel, Text name, int durationMs, int codec, const Bytes& sound) {
  // Such a sound is dropped without telling the caller.
  if (sound.empty() || sound.size() > longestSound) return;
  // Rounds up to whole seconds, at least one: 0 and 1000 ms give 1, 1001 ms gives 2.
  const int seconds = std::max(1, (durationMs + 999) / 1000);
  send(channel, when(channel == Cmd::PrivateChat, utf(name)), utf(text(seconds, '"')), itemLink(false, -1, -1),  //
       i8(1), i8(codec), i16(durationMs), i16(sound.size()), raw(sound));
}
