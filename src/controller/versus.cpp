// The lists of duels to watch or join, and of ranked players to challenge. Both are kept in the same place, so the list
// that arrives last replaces the other one.
#include "base/guard.h"
#include "game/people/people_panels.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
// Reads the rows of a list. Leaves out rows that can't be read.
template <class Read>
void fillVersusList(myReader& in, int count, Read readRow) {
  auto& list = GameScr::getVersusList();
  list.removeAllElements();
  for (; count > 0 && in.available() > 0; count--) guard("versus list", [&] { list.addElement(readRow(in)); });
}

void onVersus(Message& m) {
  fillVersusList(m.reader(), m.reader().readByte(), [](myReader& in) {
    const int id = in.readByte();
    const auto first = in.readUTF();
    return make<DunItem>(id, first, in.readUTF());
  });
  GameScr::openDunItemPanel();
}

void onRanked(Message& m) {
  fillVersusList(m.reader(), m.reader().readUnsignedByte(), [](myReader& in) {
    const auto name = in.readUTF();
    const int rank = in.readInt();
    return make<Ranked>(0, name, rank, in.readUTF());
  });
  GameScr::openChallengePanel();
}

const Incoming rows({{Cmd::Versus, onVersus}, {Cmd::Challenges, onRanked}});
}  // namespace
