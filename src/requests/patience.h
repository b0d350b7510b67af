#pragma once
// How long an answer of the server is waited for, whatever was asked. Slow lines pause for five seconds.
namespace patience {
constexpr int answerMs = 8000;  // what hasn't come by then doesn't come
}  // namespace patience
