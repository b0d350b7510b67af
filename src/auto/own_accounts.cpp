#include "auto/own_accounts.h"

#include "auto/steps/hunt_order.h"
#include "tabs/ClientManager.h"
#include "world/Char.h"

int tabOf(const std::string& character) {
  const auto name = withoutVipTag(character);
  for (int tab = 0; tab < ClientManager::tabCount && !name.empty(); tab++) {
    const auto own = ClientManager::contextAt(tab)->ownChar;
    if (own && withoutVipTag(own->name) == name) return tab;
  }
  return -1;
}
