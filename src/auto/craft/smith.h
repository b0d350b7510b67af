#pragma once
// What the modes that work at a smith's share: how near they go, and how long they wait, in ms.
namespace smith {
constexpr int reach = 30;
constexpr int phaseMs = 120000, answerMs = 15000, lateAnswerMs = 60000;
constexpr int lookMs = 250;
constexpr int refinedMs = 8000;  // for the answer about a refined item or gem
}  // namespace smith
