#pragma once
// Integer trigonometry in whole degrees, distances, and the "time left" text. Sines, cosines and tangents are
// multiplied by 1024. The y axis points down.
#include <cstdint>
#include <string>
#include <string_view>

#include "base/ref.h"

namespace Res {
int sinDeg(int angle);
int cosDeg(int angle);
int fixAngle(int angle);      // the same direction as an angle in 0..359
int tanToAngle(int tangent);  // the angle in 0..90, rounded up
int angle(int dx, int dy);    // 0..360, from the positive x axis towards the positive y axis; 270 for (0, 0)
int distance(int x1, int y1, int x2, int y2);                         // may be one too small
std::string timeLeftText(std::int64_t start, std::int64_t duration);  // ms; "05s", "5m07s", "3h05m", "2d", "" below 1 s
}  // namespace Res
