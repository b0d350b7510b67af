#pragma once
// The timeout for the reply to a request. After this time, the game tells the player or repeats the request. It is
// longer than five seconds, because slow connections can pause for so long. Logins have longer timeouts
// (login/login_attempt.h).
namespace reply_timeout {
constexpr int ms = 8000;
}  // namespace reply_timeout
