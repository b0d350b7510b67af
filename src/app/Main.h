#pragma once
// The running program: start, the loops that the window drives, pause, and the way out. Main thread, except the flags.
#include <atomic>
#include <string>

#include "base/ref.h"
#include "base/routine.h"
#include "port/port.h"

class Command;
class mGraphics;

class Main : public port::App {
 public:
  static inline std::string IMEI;  // the device's identifier
  static constexpr const char* res = "res";

  static bool hasStarted();                           // false: what was missing is in the log
  static bool isQuitting();                           // any thread
  static void quitApplication();                      // sockets closed at once, every TAB saved, then the window
  static void saveWindowSize(int width, int height);  // for the next start
  static void startRoutine(Routine r);                // belongs to the program, not to a TAB; one step each frame

  void start() override;
  void event(const port::Event& e) override;
  void fixedTick() override;
  void frame() override;
  void paint(port::Painter& painter) override;
  void stop() override;
};
