/*
 * Runs the sessions of the accounts on the main thread. pumpAll() enters each account in turn and
 * calls pump(), which takes news from the current Connection and passes it to deliver(), where it
 * becomes handler calls and events. A session keeps one Outbox and hands it to each new
 * Connection, so requests queued without a connection go out once the next key has arrived, unless
 * dropConnection() has cleared them first.
 */
#include "net/Session_ME.h"

#include <utility>

#include "base/guard.h"
#include "base/text.h"
#include "net/Connection.h"
#include "net/IMessageHandler.h"
#include "net/server_address.h"
#include "platform/connected_server.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"

namespace {
constexpr int maxMessages = 32, maxPumpMs = 3;  // limits for one session in one tick
constexpr int threadsEndLimitMs = 300;
}  // namespace

Session_ME::Session_ME(int tab) : tab_(tab), outbox_(std::make_shared<Outbox>()) {
  log(text("init Session_ME - TAB ", tab + 1));
}
Session_ME::~Session_ME() {
  if (!connection_) return;
  connection_->stop();
  Connection::waitForThreads(threadsEndLimitMs);
}

Ref<Session_ME> Session_ME::getAt(int tab) {
  // The first call creates the sessions of all accounts together.
  static const auto all = [] {
    Array<Ref<Session_ME>> sessions(ClientManager::tabCount);
    for (int i = 0; i < sessions.size(); i++) sessions[i] = make<Session_ME>(i);
    return sessions;
  }();
  return ClientManager::isValidTab(tab) ? all[tab] : nullptr;
}
Ref<Session_ME> Session_ME::Get(int tab) { return getAt(ClientManager::isValidTab(tab) ? tab : 0); }
Ref<Session_ME> Session_ME::GetCurrent() { return Get(ClientManager::getCurrentTab()); }
bool Session_ME::isCurrentConnected() { return GetCurrent()->isConnected(); }
std::string Session_ME::getCurrentTrafficText() { return GetCurrent()->outbox_->getTrafficText(); }

bool Session_ME::isConnected() const { return connection_ && connection_->isConnected(); }
bool Session_ME::isConnecting() const { return connection_ && connection_->isConnecting(); }
bool Session_ME::isKeyReady() const { return connection_ && connection_->isKeyReady(); }
void Session_ME::setHandler(Ref<IMessageHandler> handler) { handler_ = std::move(handler); }
void Session_ME::sendMessage(Ref<Message> message) {
  if (message) outbox_->add(std::move(message));
}

void Session_ME::connect(const std::string& host, int port) {
  if (disposed_) return;
  // A connection that has ended by itself is neither, so it is simply replaced, and requests that
  // are still queued go to the new one.
  if (isConnected() || isConnecting()) {
    if (host == host_ && port == port_) return;
    dropConnection();  // also removes queued requests, such as a login for the old server
  }
  // host may refer to host_ itself, as in reconnectToLast(), so host_ mustn't be cleared before
  // this.
  host_ = host;
  port_ = port;
  ClientManager::runInTab(tab_, [&] {
    serverLogin_ = ServerAddress::getServerLogin();
    setConnectedServer(text(host, ':', port));
  });
  log(text("[Pelq][TAB=", tab_, "][SESSION] CONNECT ", host, ':', port));
  connection_ = std::make_shared<Connection>(tab_, host, port, outbox_);
  connection_->start();
}

void Session_ME::reconnectToLast() {
  // Needed first, because connect() does nothing while the session is still connected to the same
  // server.
  dropConnection();
  // connect() reads this number back, so it has to be restored before the call.
  ClientManager::runInTab(tab_, [&] { ServerAddress::setServerLogin(serverLogin_); });
  connect(host_, port_);
}

void Session_ME::dropConnection() {
  if (connection_) connection_->stop();
  connection_ = nullptr;
  outbox_->clear();
}

void Session_ME::close() {
  wasConnectionLost_ = false;
  dropConnection();
  ClientManager::runInTab(tab_, [] { runEvent(Moment::ConnectionEnded), runEvent(Moment::ConnectionClosed); });
  outbox_->clear();  // the steps above may have queued requests, which the next server must not get
}

void Session_ME::shutdown() {
  if (disposed_) return;
  close();
  disposed_ = true;
}

void Session_ME::pumpAll() {
  for (int i = 0; i < ClientManager::tabCount; i++)
    ClientManager::runInTab(i, [&] { guard("Session", [&] { getAt(i)->pump(); }); });
}

void Session_ME::pump() {
  const auto start = mSystem::currentTimeMillis();
  // Time is checked between items, so a slow handler can exceed it: at 2 ms per message, two are
  // handled. News without a message doesn't count towards the 32.
  for (int messages = 0; messages < maxMessages && mSystem::currentTimeMillis() - start < maxPumpMs;) {
    // Look at connection_ each time, because a handler may have closed or replaced it.
    const auto item = connection_ ? connection_->take() : std::nullopt;
    if (!item) break;
    if (item->message) messages++;
    guard("Session", [&] { deliver(*item); });
  }
  // The mark is cleared even without an open connection, so that it can't hit a later one.
  if (std::exchange(isMarkedLost_, false) && isConnected()) {
    logError(text("[NET SILENT TAB ", tab_ + 1, "] The server answers nothing any more"));
    deliver({Connection::News::Lost, {}});
  }
  if (connection_ && connection_->isWithoutKey()) {
    dropConnection();
    if (handler_) handler_->onConnectionFail();
  }
}

void Session_ME::deliver(const Connection::Item& item) {
  using News = Connection::News;
  // This copy keeps the handler alive and in use for the whole call, even if an event or the
  // handler itself sets another one.
  const auto handler = handler_;
  if (item.news == News::Message) {
    if (handler) handler->onMessage(item.message);
    return;
  }
  if (item.news == News::Connected) {
    if (handler) handler->onConnectOK();
    return;
  }
  // Comes before the handler is told. The handler may connect again and queue requests, which a
  // later drop would remove.
  dropConnection();
  if (item.news != News::NotReached) {
    wasConnectionLost_ = true;
    runEvent(Moment::ConnectionEnded);
  }
  if (!handler) return;
  if (item.news == News::Lost) handler->onDisconnected();
  else handler->onConnectionFail();
}
