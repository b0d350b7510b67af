/*
 * Applies the chosen frame rate and measures the real one. Tick() counts frames and, once two
 * seconds have passed, divides the three counters by the elapsed time and starts again. Apply()
 * also starts again, so that a measurement doesn't mix two rates.
 */
#include "platform/ClientFps.h"

#include <cstdio>
#include <string>

#include "base/environment.h"
#include "base/text.h"
#include "port/port.h"

namespace {
constexpr const char* record = "Vumo_Client_FPS";
constexpr double measureSeconds = 2;

// The current measurement: when it began, and what was counted since.
double start = 0;
int frames = 0, renders = 0, ticks = 0;
int lastRender = -1;
bool isLogDue = false;

void restartMeasurement() {
  start = port::get().host.now();
  frames = renders = ticks = 0;
}
}  // namespace

namespace ClientFps {
void Init() {
  const auto stored = number(port::get().store.get(record).value_or(""));
  // Anything but a stored 30 or 120, including no value, gives 60.
  TargetFps = stored == 30 || stored == 120 ? int(*stored) : 60;
  Apply();
}

void Next() {
  TargetFps = TargetFps == 30 ? 60 : TargetFps == 60 ? 120 : 30;
  Apply();
  port::get().store.set(record, std::to_string(TargetFps));
  port::get().store.flush();
}

void Apply() {
  port::get().host.setFrameRate(TargetFps);
  restartMeasurement();
  // One line is logged after each Apply(), not after each measurement.
  isLogDue = true;
}

void Tick() {
  frames++;
  const double elapsed = port::get().host.now() - start;
  if (elapsed < measureSeconds) return;
  // 121 frames in 2.02 seconds give 59.9.
  ActualFps = float(frames / elapsed);
  RenderFps = float(renders / elapsed);
  LogicFps = float(ticks / elapsed);
  if (isLogDue) {
    char line[100];
    std::snprintf(line, sizeof line, "[FPS] target=%d actual=%.1f render=%.1f logic=%.1f", TargetFps, ActualFps,
                  RenderFps, LogicFps);
    log(line);
    isLogDue = false;
  }
  restartMeasurement();
}

void CountRender() {
  const int frame = port::get().host.frame();
  // Several calls within one frame count once.
  if (frame != lastRender) renders++;
  lastRender = frame;
}

void CountLogic() { ticks++; }
}  // namespace ClientFps
