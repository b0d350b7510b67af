#include "net/server_address.h"

namespace {
struct State {
  enum { outlivesLogin };
  SERVER_ADDRESS(TAB_FIELD)
};
}  // namespace

namespace ServerAddress {
SERVER_ADDRESS(TAB_DEFINE)
}  // namespace ServerAddress
