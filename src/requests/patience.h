#pragma once
// How long the client waits for the reply to any request. Slow connections can pause for five seconds, so it is longer.
namespace patience {
constexpr int answerMs = 8000;
}  // namespace patience
