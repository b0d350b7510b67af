// Saves and loads characters, clans and letters in one readable file: each line has a word and its values. Passwords
// aren't saved.
#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

// Options come last because their count isn't written: readItem() takes pairs until the line ends.
// Kind 12, one piece, locked, upgrade 4 and option 7 with value 50 gives "12 1 1 4 7 50".
void write(std::ostream& out, const Item& item) {
  out << item.kind << ' ' << item.count << ' ' << item.locked << ' ' << item.upgrade;
  for (const auto& [option, value] : item.extras) out << ' ' << option << ' ' << value;
  out << '\n';
}

// Empty slots get no line, so the slot number has to be written for the others to find their place
// again.
void write(std::ostream& out, const std::string& where, std::size_t slot, const Item& item) {
  if (item) write(out << "item " << where << ' ' << slot << ' ', item);
}

// The account line must come first, since readLine() creates the character when it meets that
// word. The stake is added to the purse in the file only: with 500 xu in hand and a stake of 200,
// the line says 700 and c.xu stays 500.
void write(std::ostream& out, const std::string& account, const Character& c, const Stake& stake) {
  out << "account " << account << "\nid " << c.id << "\nname " << c.name << "\nlook " << c.gender << ' ' << c.head
      << ' ' << c.classId << "\nexp " << c.exp << "\nhealth " << c.hp << ' ' << c.mp << "\nmoney " << c.yen << ' '
      << earn(c.xu, stake.xu) << ' ' << earn(c.luong, stake.luong) << ' ' << c.storedXu << "\nplace " << c.map << ' '
      << c.x << ' ' << c.y << "\npoints " << c.potentialPoints << ' ' << c.skillPoints;
  for (const int potential : c.potentials) out << ' ' << potential;
  out << '\n';
  for (const auto& [skill, point] : c.skills) out << "skill " << skill << ' ' << point << '\n';
  for (const std::string& name : c.friends) out << "friend " << name << '\n';
  for (const std::string& name : c.enemies) out << "enemy " << name << '\n';
  for (const auto& [name, value] : c.marks) out << "mark " << name << ' ' << value << '\n';
  for (const auto& [name, slots] : c.layouts) {
    out << "layout " << name;
    // Written as numbers, because a raw char could be a space or a line break and would tear the
    // line apart.
    for (const char slot : slots) out << ' ' << int(slot);
    out << '\n';
  }
  for (std::size_t i = 0; i < c.bag.size(); i++) write(out, "bag", i, c.bag[i]);
  for (std::size_t i = 0; i < c.box.size(); i++) write(out, "box", i, c.box[i]);
  for (std::size_t i = 0; i < c.worn.size(); i++) write(out, "worn", i, c.worn[i]);
  write(out, "mount", 0, c.mount);
  // The end of the listing's time isn't written; readListing() sets a new one.
  for (const Listing& l : c.stall) write(out << "stall " << l.id << ' ' << l.price << ' ', l.item);
}

// ---- Reading. A line that can't be read is skipped.
Item readItem(const Game& game, std::istream& in) {  // empty if its kind no longer exists
  Item item;
  in >> item.kind >> item.count >> item.locked;
  // Checks the three required values here, because clear() below wipes the failure that a missing
  // upgrade or the end of the options leaves behind.
  requireValues(in);
  in >> item.upgrade;  // missing in older files
  // The loop ends when a read fails, normally at the end of the line. Without the clear() after
  // it, readLine() would take that for a missing value and reject a good line.
  for (int option = 0, value = 0; in >> option >> value;) item.extras[option] = value;
  in.clear();
  return item.kind >= 0 && item.kind < int(game.content.items.size()) ? item : Item();
}

void readSlot(const Game& game, std::istream& in, Character& c) {
  std::string where;
  std::size_t slot = 0;
  in >> where >> slot;
  // at() throws for a slot beyond the container, so the line is skipped and nothing is written out
  // of bounds. Any other name than these three means the mount, whose slot number is read but not
  // used.
  Item& there = where == "bag"    ? c.bag.at(slot)
                : where == "box"  ? c.box.at(slot)
                : where == "worn" ? c.worn.at(slot)
                                  : c.mount;
  if (const Item item = readItem(game, in)) there = item;
}

void readId(Game& game, std::istream& in, Character& c) {
  in >> c.id;
  // Zero is what replaceMissingIds() takes for "no id", so it can't be accepted here. The lookup
  // can't find this character itself, because its id hasn't been stored yet.
  if (c.id <= 0 || game.character(c.id)) throw std::runtime_error("the id is invalid or in use");
}

void readLook(const Game& game, std::istream& in, Character& c) {
  in >> c.gender >> c.head >> c.classId;
  (void)game.content.classes.at(std::size_t(c.classId));  // throws if the class doesn't exist, which skips the line
}

void readMoney(std::istream& in, Character& c) {
  in >> c.yen >> c.xu;
  requireValues(in);
  // Both are read into locals first, so a line that has only one of them changes neither.
  if (int luong = 0, stored = 0; in >> luong >> stored) c.luong = luong, c.storedXu = stored;  // missing in older files
  in.clear();
}

void readPlace(const Game& game, std::istream& in, Character& c) {
  in >> c.map >> c.x >> c.y;
  // A map that is gone doesn't cost the character its line: it moves to map 1, and y keeps the
  // value read.
  if (!game.content.maps.contains(c.map)) c.map = 1, c.x = -1;
}

void readPoints(std::istream& in, Character& c) {
  in >> c.potentialPoints >> c.skillPoints;
  // Too few numbers leave the stream failed and too many leave text behind; readLine() rejects the
  // line in both cases.
  for (int& potential : c.potentials) in >> potential;
}

void readSkill(const Game& game, std::istream& in, Character& c) {
  int skill = 0, point = 0;
  in >> skill >> point;
  // A skill that is gone is dropped without an exception, so it doesn't make the file count as
  // damaged.
  if (skill >= 0 && skill < int(game.content.skills.size())) c.skills[skill] = point;
}

// The left side of >> is evaluated first since C++17, so the name is already read when marks[name]
// looks it up.
void readMark(std::istream& in, Character& c) {
  std::string name;
  in >> name >> c.marks[name];
}

void readLayout(std::istream& in, Character& c) {
  std::string name;
  in >> name;
  // Must come before the loop, whose clear() would hide a missing name.
  requireValues(in);
  for (int slot = 0; in >> slot;) c.layouts[name].push_back(char(slot));
  in.clear();
}

void readListing(const Game& game, std::istream& in, Character& c) {
  Listing l;
  l.until = game.now + Listing::lifetime;  // its time on the market starts again
  in >> l.id >> l.price;
  // Also covers the id and the price: if one of them couldn't be read, the stream has failed and
  // readItem() throws.
  l.item = readItem(game, in);
  if (l.item) c.stall.push_back(l);
}

// Works on the copy that readLine() passes, so a reader may throw half-way. Names are read to the
// end of the line because they may contain spaces; std::ws skips the space after the word.
void readValue(Game& game, const std::string& word, std::istream& in, Character& c) {
  if (word == "id") return readId(game, in, c);
  if (word == "name") return void(std::getline(in >> std::ws, c.name));
  if (word == "look") return readLook(game, in, c);
  if (word == "exp") return void(in >> c.exp);
  if (word == "health") return void(in >> c.hp >> c.mp);
  if (word == "money") return readMoney(in, c);
  if (word == "friend") return void(std::getline(in >> std::ws, c.friends.emplace_back()));
  if (word == "enemy") return void(std::getline(in >> std::ws, c.enemies.emplace_back()));
  if (word == "place") return readPlace(game, in, c);
  if (word == "points") return readPoints(in, c);
  if (word == "skill") return readSkill(game, in, c);
  if (word == "mark") return readMark(in, c);
  if (word == "layout") return readLayout(in, c);
  if (word == "item") return readSlot(game, in, c);
  if (word == "stall") return readListing(game, in, c);
  throw std::runtime_error("unknown word");
}

struct Owner {  // the character or clan that the next lines are for
  // Points at an object held by a unique_ptr, so it stays valid when the account's list grows.
  Character* character = nullptr;
  Clan* clan = nullptr;
};

void readLine(Game& game, std::istream& in, Owner& owner) {
  std::string word;
  in >> word;
  // A second "id" or "clan-values" line belongs to the next character or clan, whose first line couldn't be read. Skip
  // it, so that it doesn't change the previous one.
  if (word == "id" && owner.character && owner.character->id > 0) owner.character = nullptr;
  if (word == "clan-values" && owner.clan && !owner.clan->founded.empty()) owner.clan = nullptr;

  // Letters and clans are handled before the check for a character, because they don't belong to
  // one.
  if (word.starts_with("letter")) return loadLetter(game, word, in);
  if (word.starts_with("clan")) return void(owner.clan = readClanLine(game, owner.clan, word, in));
  if (word == "account") {
    std::getline(in >> std::ws, word);
    // Each account line starts a new character, so an account with three characters has three such
    // lines.
    owner.character = game.accounts[accountKey(word)].emplace_back(std::make_unique<Character>()).get();
    return;
  }
  if (!owner.character) throw std::runtime_error("no account line before it");
  // Makes a line all or nothing. "health 50" sets hp in the copy, then fails for want of mp, and
  // the real character keeps both old values.
  Character changed = *owner.character;
  readValue(game, word, in, changed);
  requireValues(in);
  if (in >> word) throw std::runtime_error("too many values");
  *owner.character = std::move(changed);
}

// Replaces the id or the name of a character if its line was skipped.
void replaceMissingIds(Game& game) {
  // Needs a full pass of its own before any id is handed out. With ids 7 and 0 and nextId at 1,
  // nextId first becomes 8; then the second character gets 8. In a single pass it could get an id
  // that a later character has.
  for (const auto& [account, characters] : game.accounts)
    for (const auto& c : characters) game.nextId = std::max(game.nextId, c->id + 1);
  for (const auto& [account, characters] : game.accounts)
    for (const auto& c : characters) {
      if (c->id == 0) c->id = game.nextId++;
      if (c->name.empty()) c->name = account;
    }
}

bool flushToDisk(const std::string& path) {
  // Reading rights are enough: fsync() flushes the file's data, whichever descriptor wrote it.
  const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isWritten = file >= 0 && ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  return isWritten;
}

}  // namespace

void saveCharacters(Game& game, const std::string& path) {
  const std::string newPath = path + ".new";  // a crash or a power cut half-way leaves the old file as it was
  std::ofstream out(newPath);
  Stakes stakes;
  // The stakes must be complete before the loop, which looks them up by character id.
  addBids(game, stakes);
  addBets(game, stakes);
  addDraws(game, stakes);
  for (const auto& [account, characters] : game.accounts) {
    for (const auto& c : characters) write(out, account, *c, stakes[c->id]);
  }
  saveClans(game, out);
  saveLetters(game, out);
  // Closing writes out the last buffered data, so the test of the stream has to come after it to
  // notice a full disk.
  out.close();
  if (!out || !flushToDisk(newPath)) throw std::runtime_error("can't write " + newPath);
  // Replaces the old file in one step. It has to follow the flush, or a power cut could leave the
  // new name on a file whose data never reached the disk.
  std::filesystem::rename(newPath, path);
}

void requireValues(const std::istream& in) {
  // A failure stays set, so one check covers all reads before it. Reaching the end of the line
  // right after the last value isn't a failure.
  if (in.fail()) throw std::runtime_error("a value is missing");
}

void loadCharacters(Game& game, const std::string& path) {
  // No file means a first start, not an error: the game begins without characters.
  if (!std::filesystem::exists(path)) return;
  std::istringstream lines(readFile(path));
  std::string line;
  Owner owner;
  bool isDamaged = false;
  for (int number = 1; std::getline(lines, line); number++) {
    std::istringstream in(line);
    // Catching per line confines the damage to that line; the rest still loads.
    try {
      readLine(game, in, owner);
    } catch (const std::exception& e) {
      std::fprintf(stderr, "%s:%d is left out (%s): %s\n", path.c_str(), number, e.what(), line.c_str());
      isDamaged = true;
    }
  }
  replaceMissingIds(game);
  std::erase_if(game.clans, [](const auto& named) { return named.second.members.empty(); });
  if (!isDamaged) return;
  // The next save writes only what was loaded, so the skipped lines would be lost without this
  // copy. A later damaged load overwrites it.
  const std::string copy = path + ".damaged";
  std::filesystem::copy_file(path, copy, std::filesystem::copy_options::overwrite_existing);
  std::fprintf(stderr, "The file as it was is kept as %s\n", copy.c_str());
}

}  // namespace practice
