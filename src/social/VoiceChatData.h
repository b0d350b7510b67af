#pragma once
// One voice message, received or recorded.
#include <algorithm>
#include <cstdint>
#include <memory>

#include "platform/myReader.h"

namespace port {
struct Clip;
}

class VoiceChatData : public Object {
 public:
  VoiceChatData(int codec, int durationMs, Bytes data) : codec(codec), durationMs(durationMs), data(std::move(data)) {}
  int getSeconds() const { return std::max(1, (std::uint16_t(durationMs) + 999) / 1000); }

  int codec;
  int durationMs;
  Bytes data;
  std::shared_ptr<port::Clip> clip;  // made when the message is first played
};
