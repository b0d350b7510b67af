#pragma once
// How long an answer of the server is waited for, whatever was asked. Slow lines pause for five seconds.
namespace patience {
constexpr int answerMs = 8000;    // what hasn't come by then doesn't come
constexpr int underWayMs = 1000;  // after a passing line, which may be the refusal: what was sent with it is here then
}  // namespace patience
