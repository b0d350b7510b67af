#pragma once
// Builds requests: send(command, field, field ...). Only for the service_*.cpp files. A field is a function object that
// writes itself. It runs inside send(), so that an error, such as a missing item, drops only the request.
#include "base/guard.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"

namespace request {

// Numbers by their width in bits. A number that is too big loses its high bits.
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
struct raw {  // the bytes without their count in front
  const Bytes& v;
  void operator()(myWriter& w) const { w.writeBytes(v); }
};

template <class... F>
auto when(bool on, F... fields) {
  return [=](myWriter& w) {
    if (on) (fields(w), ...);
  };
}

// A slot of the bag. Drops the request if an earlier one may still change what is in the slot.
struct bagSlot {
  int v;
  void operator()(myWriter& w) const {
    if (awaited::mayChange(v)) throw std::runtime_error("something else comes into that slot");
    w.writeByte(v);
  }
};

// A slot whose content this request changes. Until the wait for the reply is over, other requests about the slot are
// dropped.
struct changedSlot {
  int v;
  void operator()(myWriter& w) const {
    bagSlot{v}(w);
    awaited::begin(awaited::BagSlot, v);
  }
};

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
