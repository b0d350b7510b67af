#pragma once
// For tests that play the server: tell() sends a message, the others return what the client has requested.
//   tell(link, Cmd::ZoneList, [](myWriter& w) { w.writeByte(2); });  // handled on return; no game time passes
//   tell(Cmd::ZoneList, [](myWriter& w) { w.writeByte(2); });        // without a connection, to the current account
//   requestsOf(link, Cmd::ChangeZone);                               // the requests since the last call
//   askedFor(link);                                                  // all requests since the last call, as one text
// requestsOf() and askedFor() read all requests, so those that a call doesn't return are lost. Both need the account of
// the link as the current one: rig.in(tab, [&] { return askedFor(link); }).
#include <string>
#include <vector>

#include "base/text.h"
#include "controller/Controller.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "peer.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"

inline void tell(Peer::Link& link, Cmd command, const Peer::WriteBody& fill = {}) {
  link.send(command, fill);
  FakeMachine::settle();
  Session_ME::pumpAll();
}

// If the command has a second byte, `fill` has to write it, too.
inline void tell(Peer::Link& link, int command, const Peer::WriteBody& fill) {
  link.send(command, fill);
  FakeMachine::settle();
  Session_ME::pumpAll();
}

inline void tell(int command, const Bytes& body) {
  auto message = make<Message>(command, body);
  message->tab = ClientManager::getCurrentTab();
  Controller::GetCurrent()->onMessage(message);
}
inline void tell(int command, const Peer::WriteBody& fill) {
  myWriter w;
  fill(w);
  tell(command, w.toByteArray());
}
inline void tell(Cmd command, const Peer::WriteBody& fill = {}) {
  myWriter w;
  if (isInFamily(command)) w.writeByte(secondByte(command));
  if (fill) fill(w);
  tell(firstByte(command), w.toByteArray());
}

inline std::vector<Peer::Request> requestsOf(Peer::Link& link) {
  constexpr int mark = -77;  // a command that the game never sends: marks the end
  Session_ME::GetCurrent()->sendMessage(make<Message>(mark));
  std::vector<Peer::Request> all;
  for (auto r = link.nextRequest(); r.command != mark; r = link.nextRequest()) all.push_back(std::move(r));
  return all;
}
inline std::vector<Peer::Request> requestsOf(Peer::Link& link, Cmd command) {
  auto all = requestsOf(link);
  std::erase_if(all, [=](auto& r) { return !r.is(command); });
  return all;
}

// The requests whose command has this first byte. All commands of a family share it.
inline std::vector<Peer::Request> requestsOf(Peer::Link& link, int command) {
  auto all = requestsOf(link);
  std::erase_if(all, [=](auto& r) { return r.command != command; });
  return all;
}

// All requests since the last call as one text, such as "ExpelFromParty:2 InviteToParty:0:5Ban19": the name of each,
// then its body, in which bytes below '0' are written as ":number". Leaves out requests for boss notices, because the
// program sends them all the time.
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
