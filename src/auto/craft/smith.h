#pragma once
// For all features that work at a smith's: how near the character goes, in pixels, and how long it waits, in ms.
namespace smith {
constexpr int reach = 30;
constexpr int phaseMs = 120000, answerMs = 15000, lateAnswerMs = 60000;
constexpr int lookMs = 250;
constexpr int refinedMs = 8000;  // for the reply about a refined item or gem
}  // namespace smith
