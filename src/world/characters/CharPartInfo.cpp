/*
 * Reads the server's message with part offsets and mount icons into static tables. loadPartOffsets
 * empties the part and mount tables, then reads the blocks in the order in which the message holds
 * them. The blocks carry counts but no total length, so one value read too many or too few shifts
 * everything after it.
 */
#include "world/characters/CharPartInfo.h"

#include "base/guard.h"
#include "net/Message.h"
#include "platform/server_tables.h"

namespace {
using P = CharPartInfo;
const ServerTables shared{P::tableA1, P::tableA2, P::tableA3,   P::tableB1,
                          P::tableB2, P::tableB3, P::pairTable, P::mountFrameTable};

void readPart(myReader& in, CharPartInfo::Table& table) {
  const int numbers = in.readByte();
  const int partId = in.readShort();
  CharPartInfo info;
  info.value = in.readShort();
  // numbers also counts the part id and the value, hence minus 2: with 8, six numbers are left,
  // which is two mounts with three each.
  for (int i = 0; i < numbers - 2; i += 3) {
    const int mount = in.readShort(), dx = in.readShort(), dy = in.readShort();
    info.offsets[mount] = {dx, dy};
  }
  table[partId] = std::move(info);
}

void readGroup(myReader& in, std::initializer_list<CharPartInfo::Table*> tables) {
  // One count serves all the tables of the group, each with that many parts.
  const int parts = in.readUnsignedByte();
  for (auto* table : tables)
    for (int i = 0; i < parts; i++) readPart(in, *table);
}

Array<int> readIcons(myReader& in) {
  Array<int> icons(in.readByte());
  for (int& icon : icons) icon = in.readShort();
  return icons;
}
}  // namespace

void CharPartInfo::loadPartOffsets(Message& m) {
  for (auto* table : {&tableA1, &tableA2, &tableA3, &tableB1, &tableB2, &tableB3}) table->clear();
  mountFrameTable.clear();
  guard("part offsets", [&] {
    auto& in = m.reader();
    readGroup(in, {&tableA1, &tableA2, &tableA3});
    const int numbers = in.readUnsignedByte();
    for (int i = 0; i < numbers; i += 2) {
      const int key = in.readShort();
      pairTable[key] = in.readShort();
    }
    readGroup(in, {&tableB1, &tableB2, &tableB3});
    for (int mounts = in.readByte(); mounts > 0; mounts--) {
      const int mount = in.readShort();
      Array<Array<int>> poses(6);
      for (auto& pose : poses) pose = readIcons(in);
      mountFrameTable[mount] = std::move(poses);
    }
  });
}
