// Friend lists. Somebody is a friend at once, and a good friend when it is mutual.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

enum Friendship { Plain, Mutual, Online = 3 };

bool knows(const Character& c, const std::string& name) {
  return std::find(c.friends.begin(), c.friends.end(), name) != c.friends.end();
}

void onAdd(Game& game, Player& player, Reader& in) {
  const std::string name = in.name();
  Player* other = game.online(name);
  if (!other || other == &player) return notice(player, "Người chơi không có mặt");
  if (knows(player.self, name)) return notice(player, name + " đã có trong danh sách");
  player.self.friends.push_back(name);
  const bool mutual = knows(other->self, player.self.name);
  player.session.send(Out(84).text(name).s8(mutual ? Mutual : Plain));
  if (mutual) other->session.send(Out(84).text(player.self.name).s8(Mutual));
  else other->session.send(Out(59).text(player.self.name));
}

void onList(Game& game, Player& player, Reader&) {
  Out out(-30, -85);
  for (const std::string& name : player.self.friends) out.text(name).s8(game.online(name) ? Online : Plain);
  player.session.send(out);
}

void onRemove(Game&, Player& player, Reader& in) {
  const std::string name = in.text();
  std::erase(player.self.friends, name);
  player.session.send(Out(-30, -83).text(name));
}

const Playing rows{{59, onAdd}, {{-30, -85}, onList}, {{-30, -83}, onRemove}};

}  // namespace
}  // namespace practice
