// Small helpers of the game: texts for numbers and times, integer geometry, splitting texts and opening links.
#include <gtest/gtest.h>

#include "base/text.h"
#include "platform/KavroUtil.h"
#include "platform/Res.h"
#include "platform/mSystem.h"
#include "rig.h"
#include "ui/links.h"

namespace {
TEST(Utilities, CompactNumbers) {
  // Digits are cut and not rounded: 100099 gives 100K, and 999999999 gives 999M9. The digit after
  // the letter is a tenth of the unit, so 150500 is 150K5. Units start at 100000, and B is the
  // largest, however long the number gets.
  const std::pair<std::int64_t, const char*> cases[] = {
      {-5, "0"},        {99999, "99999"},     {100000, "100K"},   {100099, "100K"},    {150500, "150K5"},
      {1500000, "1M5"}, {999999999, "999M9"}, {1000000000, "1B"}, {2500000000, "2B5"}, {100000000000000, "100000B"},
  };
  for (auto [n, wanted] : cases) EXPECT_EQ(mSystem::formatCompactNumber(n), wanted);
}

TEST(Utilities, GroupedNumbersAndDurations) {
  const std::pair<std::int64_t, const char*> numbers[] = {
      {-1000, ""}, {-5, "-5"}, {999, "999"}, {1005, "1.005"}, {1000001, "1.000.001"}};
  for (auto [n, wanted] : numbers) EXPECT_EQ(KavroUtil::formatThousands(n), wanted);
  // groupDigits works on text, so the sign must not count as a digit of the first group, and an
  // empty text stays empty.
  EXPECT_EQ(KavroUtil::groupDigits("-4321"), "-4.321");
  EXPECT_EQ(KavroUtil::groupDigits("987654"), "987.654");
  EXPECT_EQ(KavroUtil::groupDigits(""), "");
  // A unit gives way to the next one late: 60 seconds are still 00:60, 3659 are 60:59, and 89999
  // are 24h59'. Only 90000 seconds, which are 25 hours, turn into 1d1h.
  const std::pair<int, const char*> durations[] = {{0, "00:00"},   {60, "00:60"},     {61, "01:01"},  {3659, "60:59"},
                                                   {3660, "1h1'"}, {89999, "24h59'"}, {90000, "1d1h"}};
  for (auto [seconds, wanted] : durations) EXPECT_EQ(KavroUtil::formatDuration(seconds), wanted);
}

TEST(Utilities, TimeLeft) {
  FakeMachine machine;
  constexpr std::int64_t minute = 60000, hour = 60 * minute, day = 24 * hour;
  const std::pair<std::int64_t, const char*> cases[] = {{-5000, ""},
                                                        {999, ""},
                                                        {9000, "09s"},
                                                        {42000, "42s"},
                                                        {minute, "1m00s"},
                                                        {5 * minute + 7000, "5m07s"},
                                                        {hour, "1h"},
                                                        {hour + 59000, "1h"},
                                                        {3 * hour + 5 * minute, "3h05m"},
                                                        {3 * hour + 45 * minute, "3h45m"},
                                                        {day + 1000, "1d"},
                                                        {2 * day + 5 * hour, "2d05h"},
                                                        {2 * day + 12 * hour, "2d12h"}};
  // The start lies 100 ms in the past and the span is 100 ms longer, so exactly the wanted time is
  // left. From one hour on, seconds are dropped.
  for (auto [left, wanted] : cases) EXPECT_EQ(Res::timeLeftText(machine.host.utc - 100, left + 100), wanted) << left;
}

TEST(Utilities, AnglesAndDistances) {
  // Results are integers scaled by 1024, so the sine of 30 degrees is 512 and that of 1 degree,
  // about 17.9, becomes 18.
  EXPECT_EQ(Res::sinDeg(-90), -1024);
  EXPECT_EQ(Res::sinDeg(1), 18);
  EXPECT_EQ(Res::sinDeg(360), 0);
  EXPECT_EQ(Res::sinDeg(720 + 30), 512);
  EXPECT_EQ(Res::cosDeg(180), -1024);
  // A positive dy points to 90 degrees. No distance at all gives 270, and a direction just short
  // of a full turn gives 360 instead of 0.
  const int cases[][3] = {{0, 0, 270},   {0, 5, 90},   {1, 1, 45},      {-1, 1, 135},
                          {-1, -1, 225}, {1, -1, 315}, {2000, -1, 360}, {-1, 1 << 21, 90}};
  for (const auto& [dx, dy, angle] : cases) EXPECT_EQ(Res::angle(dx, dy), angle) << dx << ' ' << dy;
  // The length is rounded, as 2 and 2 give 3 for 2.83. The square of 600000 does not fit in 32
  // bits.
  const int distances[][3] = {{0, 0, 0}, {1, 0, 0}, {0, 2, 2}, {2, 2, 3}, {-6, 8, 10}, {600000, 0, 600000}};
  for (const auto& [dx, dy, distance] : distances) EXPECT_EQ(Res::distance(-300000, 7, dx - 300000, dy + 7), distance);
}

TEST(Utilities, SplitKeepsEmptyPartsAndTakesLongTexts) {
  // There is one part more than there are separators, so even an empty text gives one part.
  EXPECT_EQ(split("a,,b,", ","), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(split("", ",").size(), 1);
  EXPECT_EQ(split(std::string(200000, ','), ",").size(), 200001);
}

TEST(Utilities, ALinkThatCantBeOpenedIsShown) {
  Rig rig;
  auto& host = rig.machine.host;
  host.canOpenUrls = false;
  for (auto link : {"file:///etc/passwd", "sh -c x", "https://example.org/game"}) {
    GameMidlet::openLink(link);
    EXPECT_TRUE(GameCanvas::getCurrentDialog()) << link;
    GameCanvas::endDialog();
  }
  // All three links end in a dialog, but only the web address was ever handed to the host.
  EXPECT_EQ(host.openedUrls, std::vector<std::string>{"https://example.org/game"});
}

}  // namespace
