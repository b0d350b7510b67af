/*
 * Builds the parts of the real machine, connects them as one port::Platform and runs the app in
 * its window.
 */
#include "port/sdl/machine.h"

#include <cstdlib>
#include <filesystem>

#include "port/sdl/audio.h"
#include "port/sdl/net.h"
#include "port/sdl/store.h"
#include "port/sdl/window.h"

namespace {
std::filesystem::path dataFolder() {
  // A variable that is empty counts as one that isn't set.
  const auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
  if (auto given = variable("PELQ_DATA"); !given.empty()) return given;
  if (auto data = variable("XDG_DATA_HOME"); !data.empty()) return data + "/pelq";
  return variable("HOME") + "/.local/share/pelq";
}

struct RealMachine : port::Machine {
  explicit RealMachine(std::vector<std::string> args) : store(dataFolder()), window(std::move(args), store) {}
  port::Platform& platform() override { return services; }
  bool isDataShared() const override { return store.isDataShared(); }
  bool hasLostSettings() const override { return store.hasLostSettings(); }

  // The order matters: window and painter receive the store, and services refers to the members
  // above it. They are destroyed in reverse order.
  DiskStore store;
  Window window;
  MemoryPainter painter{store};
  DeviceAudio audio;
  SystemNet net;
  port::Platform services{painter, window, audio, store, net, window};
};
}  // namespace

std::unique_ptr<port::Machine> port::openMachine(int count, char** words) {
  return std::make_unique<RealMachine>(std::vector<std::string>(words, words + count));
}

int port::run(App& app, Platform& platform) {
  // Works only with a platform from openMachine(). With another one, these casts throw
  // std::bad_cast. The window gets a callback that hands out finished downloads.
  auto& net = dynamic_cast<SystemNet&>(platform.net);
  return dynamic_cast<Window&>(platform.host).run(app, dynamic_cast<MemoryPainter&>(platform.painter), [&] {
    net.deliver();
  });
}
