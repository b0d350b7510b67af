// The own character's side tasks. The server names them by their kind, so there is only one of each.
#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "world/Task.h"
#include "world/characters/Char.h"

namespace {
// Keeps the own character's list of side tasks in step with the server. onTaskOrder() adds an
// entry; the later messages carry only its kind, by which Char::findTaskOrder() finds it again. An
// order must therefore have arrived before its progress can be counted or it can be removed.
constexpr int changeEffect = 21, doneEffect = 61;

void onTaskOrder(Message& m) {
  auto& in = m.reader();
  const int kind = in.readByte(), count = in.readInt(), needed = in.readInt();
  const auto name = in.readUTF(), description = in.readUTF();
  const int mobTemplate = in.readUnsignedByte(), map = in.readUnsignedByte();
  auto own = Char::ownChar();
  own->taskOrders.addElement(make<TaskOrder>(kind, count, needed, name, description, mobTemplate, map));
  own->playCharEffectB(changeEffect);
}

void onProgress(Message& m) {
  auto order = Char::findTaskOrder(m.reader().readByte());
  // Without such an order the new count stays unread.
  if (!order) return;
  order->count = m.reader().readInt();
  // If 10 are needed, a count of 9 plays nothing and 10 plays the effect. The order stays listed
  // until onTaskDone().
  if (order->count == order->maxCount) Char::ownChar()->playCharEffectB(doneEffect);
}

void onTaskDone(Message& m) {
  auto own = Char::ownChar();
  if (auto order = Char::findTaskOrder(m.reader().readByte())) own->taskOrders.removeElement(order);
  own->playCharEffectB(changeEffect);
}

const Incoming rows({{Cmd::TaskOrder, onTaskOrder}, {Cmd::TaskProgress, onProgress}, {Cmd::TaskDone, onTaskDone}});
}  // namespace
