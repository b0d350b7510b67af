// Saves and loads clans, in the file of the characters.
#include <algorithm>
#include <istream>
#include <ostream>
#include <stdexcept>

#include "rules.h"

namespace practice {
namespace {

// Writes each clan as lines that begin with a keyword, and rebuilds it from them one line at a
// time. A "clan" line makes its clan the current one; readClanLine() returns it, and the caller
// passes it in again with the next line. Free text stands last on its line, where restOf() reads
// it whole, spaces included.
std::string restOf(std::istream& in) {
  std::string text;
  std::getline(in >> std::ws, text);
  return text;
}

void readItem(const Game& game, std::istream& in, Clan& clan) {
  Item item;
  in >> item.kind >> item.count;
  requireValues(in);
  // Empty slots aren't saved, so items move up: those from slots 0 and 3 come back in 0 and 1.
  const auto slot = std::find_if(clan.storage.begin(), clan.storage.end(), [](const Item& i) { return !i; });
  if (item.kind < int(game.content.items.size()) && slot != clan.storage.end()) *slot = item;
}

}  // namespace

void saveClans(const Game& game, std::ostream& out) {
  for (const auto& [name, clan] : game.clans) {
    out << "clan " << name << "\nclan-values " << clan.level << ' ' << clan.exp << ' ' << clan.fund << ' '
        << clan.skills << "\nclan-founded " << clan.founded << "\nclan-notice " << clan.notice << '\n';
    for (const ClanMember& m : clan.members) out << "clan-member " << m.id << ' ' << m.role << ' ' << m.given << '\n';
    for (const Item& item : clan.storage) {
      if (item) out << "clan-item " << item.kind << ' ' << item.count << '\n';
    }
    for (const std::string& entry : clan.log) out << "clan-log " << entry << '\n';
  }
}

Clan* readClanLine(Game& game, Clan* clan, const std::string& word, std::istream& in) {
  if (word == "clan") return &game.clans[restOf(in)];
  if (!clan) throw std::runtime_error("no clan line before it");
  if (word == "clan-values") {
    // The values replace the whole clan, so their line must come before those for members, items
    // and the log, as saveClans() writes it.
    Clan values;
    in >> values.level >> values.exp >> values.fund >> values.skills;
    requireValues(in);
    *clan = values;
  }
  if (word == "clan-founded") clan->founded = restOf(in);
  if (word == "clan-notice") clan->notice = restOf(in);
  if (word == "clan-log") clan->log.push_back(restOf(in));
  if (word == "clan-item") readItem(game, in, *clan);
  if (word == "clan-member") {
    ClanMember m;
    in >> m.id >> m.role >> m.given;
    requireValues(in);
    // Characters must be loaded before their clans: a member without one is dropped, since
    // sendClans() and onMembers() expect a character for each member.
    if (game.character(m.id)) clan->members.push_back(m);
  }
  return clan;
}

}  // namespace practice
