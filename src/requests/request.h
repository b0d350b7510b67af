#pragma once
// How a request is written: send(command, field, field ...). A field is anything that writes itself; it is evaluated
// only then, so that whatever is missing ends the request and not its caller. For the Service_*.cpp files alone.
#include <array>

#include "base/guard.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "world/Item.h"

namespace request {

// Numbers by width; what doesn't fit loses its high bits.
struct i8 {
  std::int64_t v;
  void operator()(myWriter& w) const { w.writeByte(v); }
};
struct i16 {
  std::int64_t v;
  void operator()(myWriter& w) const { w.writeShort(v); }
};
struct i32 {
  std::int64_t v;
  void operator()(myWriter& w) const { w.writeInt(v); }
};
struct flag {
  bool v;
  void operator()(myWriter& w) const { w.writeBoolean(v); }
};
struct utf {
  std::string_view v;
  void operator()(myWriter& w) const { w.writeUTF(v); }
};
struct raw {  // no count before it
  const Bytes& v;
  void operator()(myWriter& w) const { w.writeBytes(v); }
};

template <class... F>
auto when(bool on, F... fields) {
  return [=](myWriter& w) {
    if (on) (fields(w), ...);
  };
}

// A slot of the bag whose content is known.
struct bagSlot {
  int v;
  void operator()(myWriter& w) const {
    if (awaited::isMoving(v)) throw std::runtime_error("something else comes into that slot");
    w.writeByte(v);
  }
};

// The same for a request that changes it.
struct changedSlot {
  int v;
  void operator()(myWriter& w) const {
    bagSlot{v}(w);
    awaited::begin(awaited::BagSlot, v);
  }
};

// The bag index of an item that must be there.
inline auto indexOf(const Ref<Item>& item) {
  return [&item](myWriter& w) { bagSlot{item->index}(w); };
}
// Those of all filled slots.
inline auto indexes(const Array<Ref<Item>>& slots) {
  return [&slots](myWriter& w) {
    for (auto& item : slots)
      if (item) bagSlot{item->index}(w);
  };
}
inline int countFilled(const Array<Ref<Item>>& slots) {
  return int(std::count_if(slots.begin(), slots.end(), [](auto& item) { return bool(item); }));
}

}  // namespace request

template <class... F>
void Service::send(Cmd command, const F&... fields) {
  guard("Service", [&] {
    auto message = make<Message>(firstByte(command));
    if (isInFamily(command)) message->writer().writeByte(secondByte(command));
    (fields(message->writer()), ...);
    session_->sendMessage(message);
  });
}
