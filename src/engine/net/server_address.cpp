/*
 * Expands the SERVER_ADDRESS rows into per-account fields and their accessors, and joins host and
 * port.
 */
#include "net/server_address.h"

#include "base/text.h"

namespace {
struct State {
  enum { outlivesLogin };
  SERVER_ADDRESS(TAB_FIELD)
};
}  // namespace

namespace ServerAddress {
SERVER_ADDRESS(TAB_DEFINE)
std::string getName() { return text(getServerHost(), ':', getServerPort()); }
}  // namespace ServerAddress
