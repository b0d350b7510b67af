// The own party, requests to join it, and the parties that can be joined.
#include "world/Party.h"
#include "base/text.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/feature_panel.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// Keeps the party lists in GameScr in step with the server's messages. The member list is rebuilt
// whole, with at most six entries, and Party::relinkAll() follows because the entries are new
// objects. The first entry is the leader, an order that onNewLeader() maintains by swapping. Join
// requests and found parties have lists of their own, and the table at the end ties the handlers
// to their commands.
constexpr int mostMembers = 6;

void onJoinRequest(Message& m) {
  auto& in = m.reader();
  const auto name = in.readUTF();
  auto request = make<Party>(ClassId::unknown, 0, name, 0);
  if (in.available() >= 4) {  // older servers send the name alone
    const int id = in.readInt(), classId = in.readByte();
    request = make<Party>(classId, in.readUnsignedByte(), name, 0);
    request->charId = id;
    if (in.available() >= 2) request->clanName = in.readUTF();
  }
  GameScr::addPartyRequest(request);
  // The lookup follows the insertion, so a request that the list did not keep brings no message.
  const bool isQuestion = GameScr::findPartyRequest(name) && !GameScr::getIsPartyPanel();
  if (isQuestion) InfoMe::showSystemMessage(text(name, " ", mResources::asksToJoinParty));
}

void onMembers(Message& m) {
  auto& in = m.reader();
  auto& members = GameScr::getPartyMembers();
  members.removeAllElements();
  const bool isLocked = in.readBoolean();
  while (in.available() >= 4 && members.size() < mostMembers) {
    const int id = in.readInt(), classId = in.readByte();
    members.addElement(make<Party>(id, classId, in.readUTF(), isLocked));
  }
  Party::relinkAll();
}

void forget() { GameScr::getPartyMembers().removeAllElements(); }

void onExpelled(Message&) {
  // Empties the list before the event, so whatever reacts to PartyLeft already finds no members.
  forget();
  runEvent(Moment::PartyLeft);
  InfoMe::showSystemMessage(mResources::expelledFromParty);
}

void onNewLeader(Message& m) {
  auto& members = GameScr::getPartyMembers();
  const int index = m.reader().readByte();
  const auto leader = members.elementAt(index), before = members.elementAt(0);
  // With index 2 and the members A, B, C, A goes to place 2 and then C to place 0, which gives C,
  // B, A. Both were fetched before the first write, so neither is lost.
  members.setElementAt(before, index);
  if (leader) members.setElementAt(leader, 0);
  if (leader) InfoMe::showSystemMessageStyled(text(leader->name, mResources::isNowPartyLeader), mFont::style11);
}

void onParties(Message& m) {
  auto& in = m.reader();
  auto& found = GameScr::getPartySearchList();
  found.removeAllElements();
  while (in.available() >= 4) {
    const int classId = in.readByte(), level = in.readUnsignedByte();
    // Read in a statement of its own, because C++ leaves the order of function arguments open and
    // the name precedes the last byte.
    const auto leader = in.readUTF();
    found.addElement(make<Party>(classId, level, leader, in.readByte()));
  }
  // Runs for an empty result too, so the loading state ends in any case.
  panel::endLoadingRows();
}

const Incoming rows({{Cmd::AskForParty, onJoinRequest},
                     {Cmd::PartyMembers, onMembers},
                     {Cmd::LeaveParty, [](Message&) { forget(); }},
                     {Cmd::PartyLeader, onNewLeader},
                     {Cmd::ExpelFromParty, onExpelled},
                     {Cmd::Parties, onParties},
                     {Cmd::LockParty, [](Message& m) {
                        const bool isLocked = m.reader().readBoolean();
                        for (auto& member : GameScr::getPartyMembers())
                          member->isLock = isLocked;  // for every member, because each could be the next leader
                      }}});
}  // namespace
