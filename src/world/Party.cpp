/*
 * Fills the rows of the people lists and ties party rows to characters on the map. Rows are
 * matched by charId: link and unlink change one row, relinkAll looks up again everyone but the own
 * character.
 */
#include "world/Party.h"

#include <array>

#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/people.h"
#include "world/surroundings.h"

namespace {
Ref<Party> memberRow(int charId) {
  // Rows may be null and are skipped; the result is null for someone outside the party.
  for (auto& row : GameScr::getPartyMembers())
    if (row && row->charId == charId) return row;
  return nullptr;
}
}  // namespace

Party::Party(int classId, int level, std::string name, int size)
    : classId(classId), level(level), classIconId(classIcon(classId)), name(std::move(name)), size(size) {}

Party::Party(int charId, int classId, std::string name, bool isLock)
    : charId(charId),
      classId(classId),
      classIconId(classIcon(classId)),
      name(std::move(name)),
      isLock(isLock),
      member(findOwnOrPlayer(charId)) {}

// For example, 2 gives 1181, and 7 gives -1.
int Party::classIcon(int classId) {
  static constexpr std::array icons{647, 1182, 1181, 643, 645, 676, 1119};
  return classId >= 0 && classId < int(icons.size()) ? icons[std::size_t(classId)] : -1;
}

// The own row keeps its link. Any other becomes null when its player isn't found on the map.
void Party::relinkAll() {
  const int ownId = Char::ownChar()->charId;
  for (auto& row : GameScr::getPartyMembers())
    if (row && row->charId != ownId) row->member = GameScr::findCharInMap(row->charId);
}

void Party::link(const Ref<Char>& c) {
  if (auto row = memberRow(c->charId)) row->member = c;
}

void Party::unlink(int charId) {
  if (auto row = memberRow(charId)) row->member = nullptr;
}

// An unknown class gets icon 0 here, where Party keeps -1.
Member::Member(int classId, int level, int type, std::string name, int pointClan, bool isOnline)
    : classIconId(std::max(0, Party::classIcon(classId))),
      level(level),
      type(type),
      name(std::move(name)),
      isOnline(isOnline),
      pointClan(pointClan) {}
