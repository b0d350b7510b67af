/*
 * Runs one HTTP request at a time; its callback just stores the answer, and poll() passes it to
 * the handler.
 */
#include "platform/Net.h"

#include <chrono>
#include <memory>
#include <optional>

#include "base/text.h"
#include "port/port.h"

namespace {
constexpr port::Ms kLimit{30000};
constexpr std::size_t kLargest = 1 << 20;

struct Request {
  int id = 0;
  Ref<HTTPHandler> handler;
  std::optional<std::string> answer;
};
std::shared_ptr<Request> pending;
}  // namespace

namespace Net {

void httpGet(const std::string& link, Ref<HTTPHandler> handler) {
  if (pending) {
    logError("GET HTTP BUSY");
    port::get().net.cancel(pending->id);
  }
  logWarning(text("REQUEST ", link));
  auto request = std::make_shared<Request>();
  request->handler = std::move(handler);
  pending = request;
  // The callback fills its own Request. If that one has been replaced, pending no longer points to
  // it and poll() ignores the answer.
  request->id = port::get().net.get(link, kLimit, kLargest, [request](std::optional<port::Bytes> body) {
    request->answer = body ? composed({reinterpret_cast<const char*>(body->data()), body->size()}) : "";
  });
}

void poll() {
  if (!pending || !pending->answer) return;
  const auto request = std::move(pending);
  // Cleared before the handler runs, so that onResponse() can start the next request.
  pending = nullptr;
  request->handler->onResponse(*request->answer);
}

}  // namespace Net
