#include "platform/Sound.h"

#include <array>
#include <utility>

#include "base/text.h"
#include "platform/mGraphics.h"
#include "port/port.h"
#include "tabs/ClientManager.h"

namespace {
port::Audio& audio() { return port::get().audio; }

// Read when first heard. Long ones, the themes of the maps, are forgotten when they have ended.
port::ClipPtr clip(int id) {
  struct Known {
    bool isMissing = false;
    port::ClipPtr kept;
    std::weak_ptr<port::Clip> playing;
  };
  static std::array<Known, Sound::count> clips;
  if (id < 0 || id >= Sound::count || clips[std::size_t(id)].isMissing) return nullptr;
  Known& known = clips[std::size_t(id)];
  if (auto clip = known.playing.lock()) return clip;

  constexpr int sameAs29 = 20;
  constexpr std::size_t longClip = 100'000;  // bytes
  const auto file = port::get().store.resource(text("res/music/", id == sameAs29 ? 29 : id));
  const auto clip = file ? audio().load(*file) : nullptr;
  known = {!clip, clip && file->size() < longClip ? clip : nullptr, clip};
  return clip;
}

bool isAudible() { return Sound::isEnabled && !Sound::isMuted && ClientManager::isOnScreen(); }

void play(port::Track track, int id, float volume, bool isLoop) {
  if (isAudible()) audio().play(track, clip(id), volume, isLoop);
}
}  // namespace

namespace Sound {
void playSound(int id, float volume) {
  if (isAudible()) audio().once(clip(id), volume);
}

void click() { playSound(1, 0.5f); }

void stopSound(int) { audio().stopOnce(); }
void muteAll() {
  isMuted = true;
  audio().stopOnce();
}
void stopAll() {
  audio().stopOnce();
  stopMusic();
  stopWater();
  stopRun();
}

void playMusic(int id, float volume) { play(port::Track::Music, id, volume, true); }
bool isMusicPlaying() { return audio().playing(port::Track::Music); }
float getMusicVolume() { return audio().volume(port::Track::Music); }
void setMusicVolume(float volume) { audio().setVolume(port::Track::Music, volume); }
void stopMusic() { audio().stop(port::Track::Music); }

void stopWater() { audio().stop(port::Track::Water); }
void stopRun() { audio().stop(port::Track::Run); }
}  // namespace Sound
