#include "net/server_address.h"

namespace {
struct State {
  static constexpr bool outlivesLogin = true;
  SERVER_ADDRESS(TAB_FIELD)
};
}  // namespace

namespace ServerAddress {
SERVER_ADDRESS(TAB_DEFINE)
}  // namespace ServerAddress
