// Changes of the own character's money and bag that close all panels.
#include "game/goods/trade.h"
#include "game/panel/panels.h"
#include "game/workshop/order.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "ui/Info.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
void onXu(Message& m) {
  GameScr::setOwnXu(m.reader().readInt());
  GameScr::closeAllPanels();
}

void onConverted(Message& m) {
  GameScr::closeAllPanels();
  // The message has two pairs of slot and result. The slot is read in its own statement, because
  // C++ doesn't fix the order in which the arguments of a call are evaluated, and the result byte
  // must come second.
  for (int i = 0; i < 2; i++) {
    const auto item = GameScr::slotFromServer(m.reader().readUnsignedByte());
    GameScr::applyWorkResult(*item, m.reader().readByte());
  }
  Info::addInfo(mResources::equipmentTransformed, 20, mFont::style4);
}

const Incoming rows({{Cmd::ClanXu, onXu}, {Cmd::Transform, onConverted}});
}  // namespace
