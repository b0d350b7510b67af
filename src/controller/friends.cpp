// Friends, friend requests and enemies.
#include "base/text.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/row_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/feature_panel.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
// Keeps the lists of friends, friend requests and enemies in GameScr in step with the server. A
// complete list replaces the old one through readFriends(), while other messages add or remove a
// single name, looked up with indexOf(). A request is a row of type Asking, which has its own list
// and can also stand among the friends, so removing a friend removes the request as well. Answers
// from the server are compared with Added (0) and Confirmed (1).
enum FriendType { Added, Confirmed, Online = 3, Asking };
constexpr int mostRequests = 100;

int indexOf(const MyVector<Friend>& list, const std::string& name) {
  int i = 0;
  while (i < list.size() && list.elementAt(i)->friendName != name) i++;
  return i < list.size() ? i : -1;
}

// Sorts only while the panel is open. A closed panel needs no order yet, as onFriends() sorts
// whenever a full list arrives.
void sortShown() {
  if (GameScr::getIsFriendPanel()) GameScr::sortFriends();
}

void onRequest(Message& m) {
  auto request = make<Friend>(m.reader().readUTF(), Asking);
  const auto& name = request->friendName;
  auto& requests = GameScr::getFriendRequests();
  // A repeated request is dropped here, before the notice, so the player is told once while the
  // first is still held.
  if (indexOf(requests, name) >= 0) return;
  // Makes room by dropping the oldest request: with 100 held, entry 0 goes and the new one becomes
  // entry 99.
  if (requests.size() >= mostRequests) requests.removeElementAt(0);
  requests.addElement(request);
  InfoMe::showSystemMessageStyled(text(name, " ", mResources::addedYouAsFriend), mFont::style10);
  // With the panel closed the request waits in its own list, and onFriends() adds it to the
  // friends later. Somebody already listed gets no second row.
  if (!GameScr::getIsFriendPanel() || indexOf(GameScr::getFriends(), name) >= 0) return;
  GameScr::getFriends().addElement(request);
  sortShown();
}

void onAnswer(Message& m) {
  const auto name = m.reader().readUTF();
  const int type = m.reader().readByte();
  auto& friends = GameScr::getFriends();
  // Done for each type of answer, because the request is settled either way.
  GameScr::removeFriendRequest(name);
  if (type == Added) {
    InfoMe::showSystemMessage(text(mResources::youAdded, " ", name, " ", mResources::toTheList));
    friends.addElement(make<Friend>(name, type));
  } else if (type == Confirmed) {
    friends.removeElementAt(indexOf(friends, name));
    InfoMe::showSystemMessage(text(mResources::youAnd, " ", name, " ", mResources::becameFriend));
    friends.insertElementAt(make<Friend>(name, Online), 0);
  }
  sortShown();
  if (GameScr::getIsFriendPanel()) Service::GetCurrent()->requestFriendList();  // the reply tells who is online
}

void readFriends(myReader& in, MyVector<Friend>& list) {
  list.removeAllElements();
  // No count precedes the rows, so reading goes on until fewer than two bytes are left.
  while (in.available() >= 2) {
    // The name gets its own statement because, as arguments of one call, the type byte could be
    // read before it.
    const auto name = in.readUTF();
    list.addElement(make<Friend>(name, in.readByte()));
  }
}

void onFriends(Message& m) {
  auto& friends = GameScr::getFriends();
  readFriends(m.reader(), friends);
  // Has to follow readFriends(), which clears the list and would take the requests out again. Both
  // lists then share the same request objects.
  for (auto& request : GameScr::getFriendRequests()) friends.addElement(request);
  GameScr::sortFriends();
  panel::endLoadingRows();
}

void onEnemies(Message& m) {
  readFriends(m.reader(), GameScr::getEnemies());
  GameScr::sortEnemies();
  panel::endLoadingRows();
}

void onFriendRemoved(Message& m) {
  const auto name = m.reader().readUTF();
  auto& friends = GameScr::getFriends();
  if (const int i = indexOf(friends, name); i >= 0) {
    friends.removeElementAt(i);
    GameScr::removeFriendRequest(name);
  }
}

void onEnemyRemoved(Message& m) {
  auto& enemies = GameScr::getEnemies();
  const int i = indexOf(enemies, m.reader().readUTF());
  if (i >= 0) enemies.removeElementAt(i);
}

const Incoming rows({{Cmd::AddFriend, onRequest},
                     {Cmd::FriendAnswer, onAnswer},
                     {Cmd::Friends, onFriends},
                     {Cmd::Enemies, onEnemies},
                     {Cmd::RemoveFriend, onFriendRemoved},
                     {Cmd::RemoveEnemy, onEnemyRemoved}});
}  // namespace
