#pragma once
// Integer trigonometry by whole degrees (values x 1024, y points down), distances, and the "time left" text. The
// results are the same on every machine.
#include <cstdint>
#include <string>
#include <string_view>

#include "base/ref.h"

namespace Res {
int sinDeg(int angle);
int cosDeg(int angle);
int fixAngle(int angle);      // into 0..359
int tanToAngle(int tangent);  // the smallest of 0..90 degrees whose tangent x 1024 reaches it; 0 when none
int angle(int dx, int dy);    // 0..360, from the positive x axis towards the positive y axis; 270 for (0, 0)
int distance(int x1, int y1, int x2, int y2);                         // may be one or two off: 1 gives 0
std::string timeLeftText(std::int64_t start, std::int64_t duration);  // ms; "05s", "5m07s", "3h05m", "2d", "" when over
}  // namespace Res
