/*
 * Plays single sounds, a theme and the sound of falling water through the platform's audio. theme
 * and waterVolume remember the last request, so that calls in every tick reach the audio only when
 * something changes. All clips come from loadClip(), which loads each on demand.
 */
#include "platform/Sound.h"

#include <array>

#include "base/environment.h"
#include "base/text.h"
#include "platform/RMS.h"
#include "port/port.h"
#include "tabs/ClientManager.h"

namespace {
using port::Track;
port::Audio& audio() { return port::get().audio; }

bool isOn = false;
int theme = Sound::none;
float waterVolume = 0;

// Loads a sound when it is played for the first time. Short sounds stay in memory. Long ones, such as the themes of
// the maps, are unloaded when they have ended.
port::ClipPtr loadClip(int id) {
  struct CachedClip {
    // Remembers a failed load, so that it isn't tried again at each call.
    bool isMissing = false;
    port::ClipPtr shortClip;
    std::weak_ptr<port::Clip> playing;
  };
  static std::array<CachedClip, Sound::count> clips;
  if (id < 0 || id >= Sound::count || clips[std::size_t(id)].isMissing) return nullptr;
  CachedClip& cached = clips[std::size_t(id)];
  if (auto clip = cached.playing.lock()) return clip;

  constexpr int sameAs29 = 20;
  constexpr std::size_t longClip = 100'000;  // bytes
  const auto file = port::get().store.resource(text("res/music/", id == sameAs29 ? 29 : id));
  const auto clip = file ? audio().load(*file) : nullptr;
  // A short clip is owned here. A long one is only observed, so it is loaded again once nobody
  // else holds it.
  cached = {!clip, clip && file->size() < longClip ? clip : nullptr, clip};
  return clip;
}
}  // namespace

namespace Sound {
bool isEnabled() { return isOn; }

void setEnabled(bool on) {
  isOn = on;
  RMS::saveInt8("isSound", isOn ? 1 : 2);
  if (isOn) return;
  stopSounds();
  // The setters also reset theme and waterVolume, so that both sounds can start again after the
  // sound is switched on.
  setTheme(none, 0);
  setWater(0);
}

void playSound(int id, float volume) {
  if (isOn && ClientManager::isOnScreen()) audio().once(loadClip(id), volume);
}

void click() { playSound(1, 0.5f); }

void stopSounds() { audio().stopOnce(); }

void setTheme(int id, float volume) {
  if (!isOn) id = none;
  if (id == theme) return;
  // Set even if the clip is missing, so that the next tick doesn't try again.
  theme = id;
  if (const auto wanted = loadClip(id)) audio().play(Track::Theme, wanted, volume, false, {});
  else audio().stop(Track::Theme);
}

void setWater(float volume) {
  constexpr int falling = 17;
  if (!isOn) volume = 0;
  if (volume == waterVolume) return;
  if (volume == 0) audio().stop(Track::Water);
  else if (waterVolume == 0) audio().play(Track::Water, loadClip(falling), volume, true, {});
  else audio().setVolume(Track::Water, volume);
  waterVolume = volume;
}
}  // namespace Sound
