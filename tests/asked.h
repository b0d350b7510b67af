#pragma once
// For a test that is the client's server: what it says and what it is asked for.
//   tell(link, 36, [](myWriter& w) { w.writeByte(2); });  // the client has read it, and no game time has passed
//   requestsOf(link, 28);                                 // since the last time; another TAB's: rig.in(tab, ...)
//   askedFor(link);                                       // all of them as one text
#include <string>
#include <thread>
#include <vector>

#include "base/text.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "peer.h"
#include "requests/Service.h"

namespace marks {  // show how far the other side has read; the game knows no such command
constexpr int command = -77;
inline int lastHeard = 0;
inline const Incoming row(Family::Main, {{command, [](Message& m) { lastHeard = m.reader().readInt(); }}});
}  // namespace marks

inline void tell(Peer::Link& link, int command, const Peer::Fill& fill = {}) {
  link.send(command, fill);
  const int mark = marks::lastHeard + 1;
  link.send(marks::command, [=](myWriter& w) { w.writeInt(mark); });
  for (int i = 0; i < 5000 && marks::lastHeard != mark; i++) {
    Session_ME::pumpAll();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (marks::lastHeard != mark) throw std::runtime_error("the client doesn't listen");
}

inline std::vector<Peer::Request> requestsOf(Peer::Link& link) {
  Service::GetCurrent()->sendMessage(make<Message>(marks::command));
  std::vector<Peer::Request> all;
  for (auto r = link.take(); r.command != marks::command; r = link.take()) all.push_back(std::move(r));
  return all;
}
inline std::vector<Peer::Request> requestsOf(Peer::Link& link, int command) {
  auto all = requestsOf(link);
  std::erase_if(all, [=](auto& r) { return r.command != command; });
  return all;
}

// As text: "-30:-86:2 79:0:5Ban19", the command of each request and its body, letters and digits as they are. Without
// the notices of bosses, which the program asks for all the time.
inline std::string askedFor(Peer::Link& link) {
  const Bytes bossNotices{6};
  std::string all;
  for (auto& r : requestsOf(link)) {
    if (r.command == -124 && r.body == bossNotices) continue;
    all += text(all.empty() ? "" : " ", r.command);
    for (auto b : r.body) all += b >= '0' ? std::string(1, char(b)) : text(':', int(b));
  }
  return all;
}
