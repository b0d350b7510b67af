// Server messages that change the look of the map: its decorations and its background.
#include "controller/Readmsg.h"
#include "map/canvas_background.h"
#include "map/decorations.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/Image.h"
#include "requests/commands.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/monsters/EggMonters.h"
#include "world/monsters/Mob.h"
#include "world/readers.h"

namespace {
constexpr int companion = -1;

void readTrees(myReader& in, MyVector<ItemTree>& trees) {
  for (int count = in.readUnsignedByte(); count > 0; count--) {
    const int picture = in.readUnsignedByte(), column = in.readUnsignedByte();
    auto tree = make<ItemTree>(column, in.readUnsignedByte());
    tree->treeId = picture;
    trees.addElement(tree);
  }
}

void onDecorations(Message& m) {
  auto& in = m.reader();
  int pictures = in.readByte();
  if (pictures == companion) return Readmsg::onMessage(m);
  auto& images = TileMap::getTreeImages();
  Mob::getEggList().removeAllElements();
  images.clear();
  auto trees = {&GameScr::getTreesBack(), &GameScr::getTreesMid(), &GameScr::getTreesTop()};
  for (auto* list : trees) list->removeAllElements();
  for (; pictures > 0; pictures--) {
    const int id = in.readShort();
    images[id] = Image::fromBytes(readByteArray(m));
  }
  for (auto* list : trees) readTrees(in, *list);
}

void onBackground(Message& m) {
  TileMap::setBgId(m.reader().readByte());
  GameCanvas::loadBackground(TileMap::getBgId());
}

const Incoming rows({{Cmd::Decorations, onDecorations}, {Cmd::Background, onBackground}});
}  // namespace
