#pragma once
// Starts the program, passes the window's events on, runs its ticks and frames, and quits. Main thread, except
// isQuitting().
#include "base/ref.h"
#include "base/routine.h"
#include "port/port.h"

class Command;
class mGraphics;

class Main : public port::App {
 public:
  static bool hasStarted();             // false: the start has failed, the log says why
  static bool isQuitting();             // may be called from any thread
  static void quitApplication();        // begins to quit: see quit.h
  static void startRoutine(Routine r);  // for work that belongs to no account; one step each frame

  void start() override;
  void event(const port::Event& e) override;
  void fixedTick() override;
  void frame() override;
  void paint(port::Painter& painter) override;
  void stop() override;
};
