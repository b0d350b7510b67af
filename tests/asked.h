#pragma once
// What the program has asked a test's server for since the last time: "-30:-86:2 79:0:5Ban19", the command of each
// request and its body, letters and digits as they are. Without the notices of bosses, which it asks for all the time.
#include <string>

#include "base/text.h"
#include "net/Message.h"
#include "net/Service.h"
#include "peer.h"

inline std::string askedFor(Peer::Link& link) {
  constexpr int mark = 99;
  const Bytes bossNotices{6};
  Service::GetCurrent()->sendMessage(make<Message>(mark));
  std::string all;
  for (auto r = link.take(); r.command != mark; r = link.take()) {
    if (r.command == -124 && r.body == bossNotices) continue;
    all += text(all.empty() ? "" : " ", r.command);
    for (auto b : r.body) all += b >= '0' ? std::string(1, char(b)) : text(':', int(b));
  }
  return all;
}
