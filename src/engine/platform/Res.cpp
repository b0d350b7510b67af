/*
 * Calculates directions and distances in integers and builds the text of a countdown. The
 * trigonometry rests on one table of sines for 0 to 90 degrees: sinDeg() mirrors it into the other
 * quadrants, cosDeg() shifts sinDeg() by 90 degrees, and angle() searches the quotients of two
 * entries.
 */
#include "platform/Res.h"

#include <array>
#include <climits>
#include <cmath>
#include <numbers>
#include <tuple>

#include "base/text.h"
#include "platform/KavroUtil.h"
#include "platform/mSystem.h"

namespace {
using namespace mSystem;

// The sines of 0..90 degrees, multiplied by 1024.
const std::array<int, 91> sine = [] {
  std::array<int, 91> t{};
  for (std::size_t i = 0; i < t.size(); i++)
    t[i] = int(std::lround(std::sin(double(i) * std::numbers::pi / 180) * 1024));
  return t;
}();

int sineUpTo90(int angle) { return sine[std::size_t(angle)]; }
// At 90 degrees the divisor would be sine[0], which is 0.
int tangent(int angle) { return angle == 90 ? INT_MAX : sineUpTo90(angle) * 1024 / sineUpTo90(90 - angle); }

// Square root by Newton's method. It stops early, so the result may be one too small.
int squareRoot(std::int64_t a) {
  if (a <= 0) return 0;
  for (std::int64_t x = (a + 1) / 2;;) {
    // For a = 25, x goes from 13 to 6, then y = 25 / 12 + 3 = 5 is close enough and is returned.
    const auto y = a / (2 * x) + x / 2;
    if (std::abs(x - y) <= 1) return int(y);
    x = y;
  }
}
}  // namespace

namespace Res {

// The remainder of a negative angle is negative, hence the added turn: -90 becomes 270.
int fixAngle(int angle) { return (angle % 360 + 360) % 360; }

int sinDeg(int angle) {
  const int a = fixAngle(angle);
  if (a < 90) return sineUpTo90(a);
  if (a < 180) return sineUpTo90(180 - a);
  if (a < 270) return -sineUpTo90(a - 180);
  return -sineUpTo90(360 - a);
}
int cosDeg(int angle) { return sinDeg(fixAngle(angle) + 90); }

int tanToAngle(int value) {
  for (int i = 0; i <= 90; i++)
    if (tangent(i) >= value) return i;
  return 0;
}

int angle(int dx, int dy) {
  if (dx == 0) return dy >= 1 ? 90 : 270;
  // 64 bits, because dy * 1024 can exceed an int. For (-10, 10) the slope is 1024, c is 45 and the
  // result 180 - 45 = 135.
  const auto slope = std::abs(std::int64_t(dy) * 1024 / dx);
  const int c = tanToAngle(int(std::min<std::int64_t>(slope, INT_MAX)));
  if (dy >= 0) return dx > 0 ? c : 180 - c;
  return dx > 0 ? 360 - c : 180 + c;
}

int distance(int x1, int y1, int x2, int y2) {
  const auto dx = std::int64_t(x1) - x2, dy = std::int64_t(y1) - y2;
  return squareRoot(dx * dx + dy * dy);
}

std::string timeLeftText(std::int64_t start, std::int64_t duration) {
  const auto left = start + duration - mSystem::currentTimeMillis();
  if (left < second) return "";
  if (left < minute) return text(KavroUtil::twoDigits(left / second), 's');
  if (left < hour) return text(left / minute, 'm', KavroUtil::twoDigits(left % minute / second), 's');
  const auto [unit, letter, part, partLetter] =
      left < day ? std::tuple{hour, 'h', minute, 'm'} : std::tuple{day, 'd', hour, 'h'};
  // Only the next smaller unit is added and the remainder is cut off: 25 hours give "1d01h".
  const auto rest = left % unit / part;
  return rest > 0 ? text(left / unit, letter, KavroUtil::twoDigits(rest), partLetter) : text(left / unit, letter);
}

}  // namespace Res
