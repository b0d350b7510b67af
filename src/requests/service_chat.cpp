#include "base/text.h"
#include "requests/request.h"

using namespace request;

namespace {
enum Channel { Map = -23, Private = -22, World = -21, Party = -20, Clan = -19 };
constexpr int longestSound = 64000;

auto link(bool hasItem, int source, int index) {
  return [=](myWriter& w) {
    w.writeBoolean(hasItem);
    when(hasItem, i8(source), i8(index))(w);
  };
}
}  // namespace

void Service::chat(Text text, bool hasItem, int source, int index) {
  send(Map, utf(text), link(hasItem, source, index));
}
void Service::chatPrivate(Text name, Text text, bool hasItem, int source, int index) {
  send(Private, utf(name), utf(text), link(hasItem, source, index));
}
void Service::chatWorld(Text text) { send(World, utf(text)); }
void Service::chatParty(Text text, bool hasItem, int source, int index) {
  send(Party, utf(text), link(hasItem, source, index));
}
void Service::chatClan(Text text, bool hasItem, int source, int index) {
  send(Clan, utf(text), link(hasItem, source, index));
}
void Service::sendGreeting(Text to, Text wish, int kind) { send(World, utf(text(to, ' ', wish)), i8(0), i8(kind)); }

void Service::voiceMap(int durationMs, int codec, const Bytes& sound) { sendVoice(Map, "", durationMs, codec, sound); }
void Service::voicePrivate(Text name, int durationMs, int codec, const Bytes& sound) {
  sendVoice(Private, name, durationMs, codec, sound);
}
void Service::voiceWorld(int durationMs, int codec, const Bytes& sound) {
  sendVoice(World, "", durationMs, codec, sound);
}
void Service::voiceParty(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Party, "", durationMs, codec, sound);
}
void Service::voiceClan(int durationMs, int codec, const Bytes& sound) {
  sendVoice(Clan, "", durationMs, codec, sound);
}

// A chat line that says how many seconds the sound takes, then the sound.
void Service::sendVoice(int command, Text name, int durationMs, int codec, const Bytes& sound) {
  if (sound.empty() || sound.size() > longestSound) return;
  const int seconds = std::max(1, (durationMs + 999) / 1000);
  send(command, when(command == Private, utf(name)), utf(text(seconds, '"')), link(false, -1, -1),  //
       i8(1), i8(codec), i16(durationMs), i16(sound.size()), raw(sound));
}
