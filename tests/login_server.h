#pragma once
// For tests that play the server from the login until the character is in the game, with one LoginServer per account:
//   LoginServer server(rig, 0);                  // account 0 logs in
//   server.answers[Cmd::MapTemplate] = nullptr;  // this request gets no reply
//   server.until(isAt<SelectCharScr>);
#include <map>

#include "game_server.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "rig.h"
#include "screen/Screen.h"
#include "ui/MsgDlg.h"

namespace game_server {
inline void login(const std::string& account) {
  startConnecting();
  sendLogin({account, "secret"});
}

template <class Screen>
bool isAt() {
  return bool(as<Screen>(GameCanvas::getCurrentScreen()));
}
inline bool isPlaying() { return isAt<GameScr::Screen>() && !GameCanvas::isLoading(); }
inline bool isNoticeShown() {
  auto dialog = as<MsgDlg>(GameCanvas::getCurrentDialog());
  return dialog && !dialog->isWait && dialog->center;
}

// The server of one account. It answers the requests for the login, the game data, the characters and the tiles of a
// map. A test may replace these answers and add others.
class LoginServer {
 public:
  using Answer = std::function<void(Peer::Link&)>;

  LoginServer(Rig& rig, int tab) : LoginServer(rig, tab, connect(rig, tab)) {
    rig.in(tab, [] { login("an"); });
  }
  LoginServer(Rig& rig, int tab, Peer::Link& link) : rig_(rig), tab_(tab), link_(&link) {
    answers[Cmd::Login] = reply(Cmd::Versions, versions());
    for (Cmd kind : packageKinds) answers[kind] = reply(kind, package(kind));
    answers[Cmd::DataReady] = reply(Cmd::SelectCharacter, characters({"Naruto1"}));
    answers[Cmd::MapTemplate] = reply(Cmd::MapTemplate, Map().allTiles());
  }

  static Answer reply(Cmd command, WriteBody body) {
    return [=](Peer::Link& link) { link.send(command, body); };
  }
  static Answer replyOnceThen(Answer first, Answer then) {
    auto count = std::make_shared<int>(0);
    return [=](Peer::Link& link) { ((*count)++ == 0 ? first : then)(link); };
  }

  std::map<Cmd, Answer> answers;
  std::map<Cmd, int> requestCounts;

  void serve() {
    while (isOpen_ && !link_->isSilent()) {
      const auto request = nextRequest();
      Message message(request.command, request.body);
      const Cmd command = commandOf(message);
      requestCounts[command]++;
      if (auto it = answers.find(command); it != answers.end() && it->second) it->second(*link_);
    }
  }
  template <class F>
  void until(F condition, Caller caller = Caller::current()) {
    rig_.until(
        [&] {
          serve();
          return rig_.in(tab_, condition);
        },
        caller);
  }
  void send(Cmd command, const WriteBody& body) { link_->send(command, body); }
  bool isConnected() const { return Session_ME::Get(tab_)->isConnected(); }
  void cut(Caller caller = Caller::current()) {
    rig_.pass(1);  // a connection that is lost within half a second counts as failed, not as lost
    isOpen_ = false;
    link_->cut();
    rig_.until([&] { return !isConnected(); }, caller);
    rig_.pass(1);
  }

 private:
  static Peer::Link& connect(Rig& rig, int tab) {
    rig.connect(0);  // does nothing if account 0 is still connected
    rig.show(tab);
    return rig.connect(tab);
  }
  Peer::Request nextRequest() {
    try {
      return link_->nextRequest();
    } catch (const std::runtime_error&) {  // the client has closed the connection
      isOpen_ = false;
      return {};
    }
  }
  Rig& rig_;
  int tab_;
  Peer::Link* link_;
  bool isOpen_ = true;
};
}  // namespace game_server
