#pragma once
// For a test that is the client's server: what it says and what it is asked for.
//   tell(link, Cmd::ZoneList, [](myWriter& w) { w.writeByte(2); });  // the client has read it, and no game time passed
//   tell(Cmd::ZoneList, [](myWriter& w) { w.writeByte(2); });        // the same without a link, to the running TAB
//   requestsOf(link, Cmd::ChangeZone);                               // since the last time; another TAB's: rig.in(tab,
//   ...) askedFor(link);                                                  // all of them as one text
#include <string>
#include <vector>

#include "base/text.h"
#include "controller/Controller.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "peer.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"

inline void tell(Peer::Link& link, Cmd command, const Peer::Fill& fill = {}) {
  link.send(command, fill);
  FakeMachine::settle();
  Session_ME::pumpAll();
}

inline void tell(Peer::Link& link, int command, const Peer::Fill& fill) {  // it brings the second number along
  link.send(command, fill);
  FakeMachine::settle();
  Session_ME::pumpAll();
}

inline void tell(int command, const Bytes& body) {
  auto message = make<Message>(command, body);
  message->tab = ClientManager::getCurrentTab();
  Controller::GetCurrent()->onMessage(message);
}
inline void tell(int command, const Peer::Fill& fill) {
  myWriter w;
  fill(w);
  tell(command, w.toByteArray());
}
inline void tell(Cmd command, const Peer::Fill& fill = {}) {
  myWriter w;
  if (isInFamily(command)) w.writeByte(secondByte(command));
  if (fill) fill(w);
  tell(firstByte(command), w.toByteArray());
}

inline std::vector<Peer::Request> requestsOf(Peer::Link& link) {
  constexpr int mark = -77;  // the game knows no such command
  Session_ME::GetCurrent()->sendMessage(make<Message>(mark));
  std::vector<Peer::Request> all;
  for (auto r = link.take(); r.command != mark; r = link.take()) all.push_back(std::move(r));
  return all;
}
inline std::vector<Peer::Request> requestsOf(Peer::Link& link, Cmd command) {
  auto all = requestsOf(link);
  std::erase_if(all, [=](auto& r) { return !r.is(command); });
  return all;
}

// By its first byte: whole families, too.
inline std::vector<Peer::Request> requestsOf(Peer::Link& link, int command) {
  auto all = requestsOf(link);
  std::erase_if(all, [=](auto& r) { return r.command != command; });
  return all;
}

// As text: "ExpelFromParty:2 InviteToParty:0:5Ban19", the name of each request and its body, letters and digits as they
// are. Without the notices of bosses, which the program asks for all the time.
inline std::string askedFor(Peer::Link& link) {
  std::string all;
  for (auto& r : requestsOf(link)) {
    Message m(r.command, r.body);
    const auto command = commandOf(m);
    if (command == Cmd::BossNotices) continue;
    all += text(all.empty() ? "" : " ", nameOf(command));
    for (int i = isInFamily(command); i < r.body.size(); i++)
      all += r.body[i] >= '0' ? std::string(1, char(r.body[i])) : text(':', int(r.body[i]));
  }
  return all;
}
