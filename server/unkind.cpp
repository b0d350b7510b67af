// Makes the server difficult, as real servers can be, to try out how the client copes ("/unkind" in the chat, or
// --unkind). Replies come late, and some never. Most zones are full, and doors are sometimes closed; the server then
// sends only a text, or only the position of the character. Some NPCs open their shop without a menu. The reply to an
// accepted login repeats the account's name and password; after a refused login, the server disconnects. Optional
// messages and optional parts of messages are left out.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr int delay = 250, longDelay = 1500, zoneTime = 60000;
constexpr int slowPercent = 5, lostPercent = 4, refusedPercent = 25;

// Requests that are never lost, because the game couldn't go on without them: steps, doors, revivals, and all commands
// that share their first byte with MapTemplate. Public chat isn't lost either, because chat commands are sent there.
bool isNeeded(int command) {
  constexpr Cmd needed[] = {Cmd::Step,    Cmd::ChangeMap,  Cmd::Revive, Cmd::ReturnToVillage,
                            Cmd::MapChat, Cmd::MapTemplate};
  return std::any_of(std::begin(needed), std::end(needed), [=](Cmd each) { return firstByte(each) == command; });
}

}  // namespace

void receive(Game& game, Session& session, int command, std::string_view body) {
  const bool isLate = game.isUnkind && session.player;
  if (!isLate && session.delayed.empty()) return handle(game, session, command, body);
  if (isLate && !isNeeded(command) && game.chance(lostPercent)) return;
  const std::int64_t at = game.now + (!isLate ? 0 : game.chance(slowPercent) ? longDelay : delay);
  session.delayed.push_back({command, std::string(body), at});
}

void handleDelayed(Game& game, Session& session) {
  while (!session.closing && !session.delayed.empty() && session.delayed.front().at <= game.now) {
    const Request next = std::move(session.delayed.front());
    session.delayed.pop_front();
    handle(game, session, next.command, next.body);
  }
}

void refuseLogin(const Game& game, Session& session, const std::string& why) {
  alert(session, why);
  session.closing = game.isUnkind;
}

bool refusesMapChange(Game& game) { return game.isUnkind && game.chance(refusedPercent); }

void refuseMapChange(Game& game, Player& player, const std::string& why) {
  const bool isByText = game.isUnkind && game.chance(50);
  if (!isByText) player.session.send(Out(Cmd::Place).s16(player.x).s16(player.y));
  if (isByText || !game.isUnkind) alert(player.session, why);
}

bool isFull(const Game& game, int zone) { return game.isUnkind && (zone + game.now / zoneTime) % 3 != 0; }

int freeZone(const Game& game, int zone) {
  while (isFull(game, zone)) zone = (zone + 1) % zoneCount;
  return zone;
}

}  // namespace practice
