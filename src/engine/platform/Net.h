#pragma once
// Fetches one text over HTTP at a time. Main thread; the answer comes from poll(), once every fixed tick.
#include <string>

#include "base/ref.h"

class HTTPHandler : public Object {
 public:
  virtual void onResponse(const std::string& text) = 0;  // "" after any failure
};

namespace Net {
void httpGet(const std::string& link, Ref<HTTPHandler> handler);  // replaces a request that still runs
void poll();
}  // namespace Net
