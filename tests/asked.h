#pragma once
// For a test that is the client's server: what it says and what it is asked for.
//   tell(link, 36, [](myWriter& w) { w.writeByte(2); });  // the client has read it, and no game time has passed
//   tell(36, [](myWriter& w) { w.writeByte(2); });        // the same without a link, to the running TAB
//   requestsOf(link, 28);                                 // since the last time; another TAB's: rig.in(tab, ...)
//   askedFor(link);                                       // all of them as one text
#include <string>
#include <vector>

#include "base/text.h"
#include "controller/Controller.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "peer.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"

inline void tell(Peer::Link& link, int command, const Peer::Fill& fill = {}) {
  link.send(command, fill);
  FakeMachine::settle();
  Session_ME::pumpAll();
}

inline void tell(int command, const Peer::Fill& fill = {}) {
  myWriter w;
  if (fill) fill(w);
  auto message = make<Message>(command, w.toByteArray());
  message->tab = ClientManager::getCurrentTab();
  Controller::GetCurrent()->onMessage(message);
}

inline std::vector<Peer::Request> requestsOf(Peer::Link& link) {
  constexpr int mark = -77;  // the game knows no such command
  Session_ME::GetCurrent()->sendMessage(make<Message>(mark));
  std::vector<Peer::Request> all;
  for (auto r = link.take(); r.command != mark; r = link.take()) all.push_back(std::move(r));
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
