// Characters in one readable file, a word and its values on each line. Passwords are not in it: none are known.
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

void write(std::ostream& out, const Item& item) {
  out << item.kind << ' ' << item.count << ' ' << item.locked << ' ' << item.upgrade;
  for (const auto& [option, value] : item.extras) out << ' ' << option << ' ' << value;
  out << '\n';
}

void write(std::ostream& out, const std::string& where, std::size_t slot, const Item& item) {
  if (item) write(out << "item " << where << ' ' << slot << ' ', item);
}

void write(std::ostream& out, const std::string& account, const Character& c) {
  out << "account " << account << "\nid " << c.id << "\nname " << c.name << "\nlook " << c.gender << ' ' << c.head
      << ' ' << c.classId << "\nexp " << c.exp << "\nhealth " << c.hp << ' ' << c.mp << "\nmoney " << c.yen << ' '
      << c.xu << ' ' << c.luong << ' ' << c.storedXu << "\nplace " << c.map << ' ' << c.x << ' ' << c.y << "\npoints "
      << c.potentialPoints << ' ' << c.skillPoints;
  for (const int potential : c.potentials) out << ' ' << potential;
  out << '\n';
  for (const auto& [skill, point] : c.skills) out << "skill " << skill << ' ' << point << '\n';
  for (const std::string& name : c.friends) out << "friend " << name << '\n';
  for (const std::string& name : c.enemies) out << "enemy " << name << '\n';
  for (const auto& [name, value] : c.marks) out << "mark " << name << ' ' << value << '\n';
  for (const auto& [name, slots] : c.layouts) {
    out << "layout " << name;
    for (const char slot : slots) out << ' ' << int(slot);
    out << '\n';
  }
  for (std::size_t i = 0; i < c.bag.size(); i++) write(out, "bag", i, c.bag[i]);
  for (std::size_t i = 0; i < c.box.size(); i++) write(out, "box", i, c.box[i]);
  for (std::size_t i = 0; i < c.worn.size(); i++) write(out, "worn", i, c.worn[i]);
  write(out, "mount", 0, c.mount);
  for (const Listing& l : c.stall) write(out << "stall " << l.id << ' ' << l.price << ' ', l.item);
}

Item readItem(const Game& game, std::istream& in) {  // none when its kind no longer exists
  Item item;
  in >> item.kind >> item.count >> item.locked;
  if (!in || item.kind < 0 || item.kind >= int(game.content.items.size())) return {};
  in >> item.upgrade;  // older files end before it
  for (int option = 0, value = 0; in >> option >> value;) item.extras[option] = value;
  return item;
}

void readItem(const Game& game, std::istream& in, Character& c) {
  std::string where;
  std::size_t slot = 0;
  in >> where >> slot;
  const Item item = readItem(game, in);
  if (!item) return;
  (where == "bag"    ? c.bag.at(slot)
   : where == "box"  ? c.box.at(slot)
   : where == "worn" ? c.worn.at(slot)
                     : c.mount) = item;
}

void readMoney(std::istream& in, Character& c) {
  in >> c.yen >> c.xu;
  if (int luong = 0, stored = 0; in >> luong >> stored) c.luong = luong, c.storedXu = stored;  // older files have none
}

void readListing(const Game& game, std::istream& in, Character& c) {
  Listing l;
  l.until = game.now + Listing::lifetime;  // counted anew
  in >> l.id >> l.price;
  l.item = readItem(game, in);
  if (l.item) c.stall.push_back(l);
}

void readValue(const Game& game, const std::string& word, std::istream& in, Character& c) {
  if (word == "id") in >> c.id;
  if (word == "name") std::getline(in >> std::ws, c.name);
  if (word == "look") in >> c.gender >> c.head >> c.classId;
  if (word == "exp") in >> c.exp;
  if (word == "health") in >> c.hp >> c.mp;
  if (word == "money") readMoney(in, c);
  if (word == "friend") std::getline(in >> std::ws, c.friends.emplace_back());
  if (word == "enemy") std::getline(in >> std::ws, c.enemies.emplace_back());
  if (word == "place") in >> c.map >> c.x >> c.y;
  if (word == "points") {
    in >> c.potentialPoints >> c.skillPoints;
    for (int& potential : c.potentials) in >> potential;
  }
  if (word == "skill") {
    int skill = 0, point = 0;
    in >> skill >> point;
    if (skill >= 0 && skill < int(game.content.skills.size())) c.skills[skill] = point;
  }
  if (word == "mark") {
    std::string name;
    in >> name >> c.marks[name];
  }
  if (word == "layout") {
    std::string name;
    in >> name;
    for (int slot = 0; in >> slot;) c.layouts[name].push_back(char(slot));
  }
  if (word == "item") readItem(game, in, c);
  if (word == "stall") readListing(game, in, c);
}

}  // namespace

void saveCharacters(Game& game, const std::string& path) {
  const std::string fresh = path + ".new";  // a crash half-way leaves the old file as it was
  std::ofstream out(fresh);
  for (const auto& [account, characters] : game.accounts) {
    for (const auto& c : characters) write(out, account, *c);
  }
  saveClans(game, out);
  saveLetters(game, out);
  out.close();
  if (!out) throw std::runtime_error("can't write " + fresh);
  std::filesystem::rename(fresh, path);
}

void loadCharacters(Game& game, const std::string& path) {
  if (!std::filesystem::exists(path)) return;
  std::istringstream lines(readFile(path));
  std::string line;
  Character* c = nullptr;
  Clan* clan = nullptr;
  while (std::getline(lines, line)) {
    std::istringstream in(line);
    std::string word;
    in >> word;
    if (word == "account") {
      std::string account;
      std::getline(in >> std::ws, account);
      c = game.accounts[accountKey(account)].emplace_back(std::make_unique<Character>()).get();
      continue;
    }
    if (word.starts_with("clan")) {
      clan = loadClan(game, clan, word, in);
      continue;
    }
    if (word.starts_with("letter")) {
      loadLetter(game, word, in);
      continue;
    }
    if (!c) throw std::runtime_error(path + " is no file of characters");
    readValue(game, word, in, *c);
    game.nextId = std::max(game.nextId, c->id + 1);
    if (!game.content.maps.count(c->map)) c->map = 1, c->x = -1;
  }
  std::erase_if(game.clans, [](const auto& named) { return named.second.members.empty(); });
}

}  // namespace practice
