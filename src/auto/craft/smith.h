#pragma once
// Distance (pixels) and times (ms) that automatic upgrading and refining share.
namespace smith {
constexpr int reach = 30;            // how near the character goes to the smith
constexpr int lookMs = 250;          // between two checks whether there is something to do
constexpr int stuckMs = 120000;      // gives up if no request could be sent for so long
constexpr int answerMs = 15000;      // longest wait for most replies
constexpr int lateAnswerMs = 60000;  // how much longer to wait after telling the player that the reply is late
constexpr int refinedMs = 8000;      // longest wait for the reply about a refined item or gem
}  // namespace smith
