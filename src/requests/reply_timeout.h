#pragma once
// How long the game waits for the reply to a request before it reports or repeats it. Slow connections can pause for
// five seconds, so it is longer than that. Logins have longer timeouts (login/login_attempt.h).
namespace reply_timeout {
constexpr int ms = 8000;
}  // namespace reply_timeout
