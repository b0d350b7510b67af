/*
 * Works out how many seconds a timed effect has left.
 */
#include "world/Effect.h"

#include "platform/mSystem.h"
#include "platform/server_tables.h"

static const ServerTables shared{Effect::templates};

Effect::Effect(int templateId, int startTime, int durationMs, int param)
    : template_(templates[templateId]), startTime(startTime), duration(durationMs / 1000), param(param) {
  if (!template_) throw NullReference();
}

int Effect::secondsLeft() const {
  // A start of 1000 with 5900 ms gives 0 at second 1005, and isOver() turns true at 1006.
  return int(startTime + std::int64_t(duration) - mSystem::currentTimeMillis() / 1000);
}
