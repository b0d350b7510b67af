// The lists of friends, and of enemies who have hunted the character. Players can add friends without asking; a
// friendship is mutual when both have added each other. With a scroll, the player can travel to a friend or enemy.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr int meetingScroll = 279, travelDialog = 1;
enum Friendship { Plain, Mutual, Online = 3 };

bool hasFriend(const Character& c, const std::string& name) {
  return std::find(c.friends.begin(), c.friends.end(), name) != c.friends.end();
}

void onAdd(Game& game, Player& player, Reader& in) {
  const std::string name = in.name();
  Player* other = game.online(name);
  if (!other || other == &player) return notice(player, "Người chơi không có mặt");
  if (hasFriend(player.self, name)) return notice(player, name + " đã có trong danh sách");
  player.self.friends.push_back(name);
  const bool mutual = hasFriend(other->self, player.self.name);
  player.session.send(Out(Cmd::FriendAnswer).text(name).s8(mutual ? Mutual : Plain));
  if (mutual) other->session.send(Out(Cmd::FriendAnswer).text(player.self.name).s8(Mutual));
  else other->session.send(Out(Cmd::AddFriend).text(player.self.name));
}

void sendList(Game& game, Player& player, Cmd list, const std::vector<std::string>& names) {
  Out out(list);
  for (const std::string& name : names) out.text(name).s8(game.online(name) ? Online : Plain);
  player.session.send(out);
}
void onFriends(Game& game, Player& player, Reader&) { sendList(game, player, Cmd::Friends, player.self.friends); }
void onEnemies(Game& game, Player& player, Reader&) { sendList(game, player, Cmd::Enemies, player.self.enemies); }

// Removes the enemy with this name. If there is none, removes the friend.
void onRemove(Game&, Player& player, Reader& in) {
  const std::string name = in.text();
  const bool wasEnemy = std::erase(player.self.enemies, name) > 0;
  if (!wasEnemy) std::erase(player.self.friends, name);
  player.session.send(Out(wasEnemy ? Cmd::RemoveEnemy : Cmd::RemoveFriend).text(name));
}

void onGoTo(Game& game, Player& player, Reader& in) {
  const std::string name = in.text();
  const Player* other = game.online(name);
  if (!other) return alert(player.session, name + " hiện không có mặt.");
  const auto isScroll = [](const Item& item) { return item.kind == meetingScroll; };
  if (player.dead || std::none_of(player.self.bag.begin(), player.self.bag.end(), isScroll)) return;
  enterMap(game, player, other->place->map, other->place->zone, other->x, other->y);
}

const InGameHandlers rows{{Cmd::AddFriend, onAdd},
                          {Cmd::Friends, onFriends},
                          {Cmd::Enemies, onEnemies},
                          {Cmd::RemoveFriend, onRemove},
                          {{Cmd::Input, travelDialog}, onGoTo}};

}  // namespace
}  // namespace practice
