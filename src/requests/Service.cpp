/*
 * Keeps one Service for each tab, bound to that tab's session; the first call of Get builds them
 * all, and later calls share them.
 */
#include "requests/Service.h"

#include "net/Message.h"
#include "net/Session_ME.h"
#include "tabs/ClientManager.h"

Service::Service(int tab) : session_(Session_ME::Get(tab)) {}

Ref<Service> Service::Get(int tab) {
  static const auto all = [] {
    Array<Ref<Service>> services(ClientManager::tabCount);
    for (int i = 0; i < services.size(); i++) services[i] = make<Service>(i);
    return services;
  }();
  return all[ClientManager::isValidTab(tab) ? tab : 0];
}
Ref<Service> Service::GetCurrent() { return Get(ClientManager::getCurrentTab()); }
