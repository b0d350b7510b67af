#include "requests/Service.h"

#include "net/Message.h"
#include "net/Session_ME.h"
#include "tabs/ClientManager.h"

namespace {
Ref<Message> withSub(int command, int sub) {
  auto message = make<Message>(command);
  message->writer().writeByte(sub);
  return message;
}
}  // namespace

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

Ref<Message> Service::subMessage30(int sub) { return withSub(-30, sub); }
Ref<Message> Service::subMessage28(int sub) { return withSub(-28, sub); }
Ref<Message> Service::subMessage29(int sub) { return withSub(-29, sub); }
void Service::sendMessage(Ref<Message> message) { session_->sendMessage(std::move(message)); }
