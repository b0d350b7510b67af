#pragma once
// How long the game waits for the reply to a request before it tells the player or repeats the request. Longer than
// five seconds, because slow connections can pause for so long. Logins have longer timeouts (login/login_attempt.h).
namespace reply_timeout {
constexpr int ms = 8000;
}  // namespace reply_timeout
