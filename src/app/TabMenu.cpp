/*
 * Builds a menu with one entry for each TAB, sends a line to a local socket, and writes a TAB's
 * state to the log. The menu and its listener share one numbering, firstAction plus the TAB's
 * index. Indexes count from 0, while the captions count from 1.
 */
#include "app/TabMenu.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cstdlib>

#include "app/ClientBootstrap.h"
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/screen/GameScr.h"
#include "net/Session_ME.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
constexpr int firstAction = 20000;

struct Choice : IActionListener {
  void perform(int action, const Value&) override {
    // Action 20003 is index 3, which the player sees as TAB 4.
    const int tab = action - firstAction;
    if (tab == ClientManager::getActiveTab()) return GameCanvas::startOKDlg(text("Đang ở TAB ", tab + 1));
    if (!ClientBootstrap::bootstrapTab(tab)) return GameCanvas::startOKDlg(text("Không thể mở TAB ", tab + 1));
    ClientBootstrap::switchTab(tab);
  }
};

bool tell(const std::string& line) {
  const char* folder = std::getenv("XDG_RUNTIME_DIR");
  const auto path = text(folder ? folder : "/tmp", "/KavroPelq_Control");
  sockaddr_un address{};
  address.sun_family = AF_UNIX;
  // The path must be shorter than the field, so that a zero byte from the cleared address still
  // ends it.
  if (path.size() >= sizeof address.sun_path) return false;
  path.copy(address.sun_path, path.size());
  const int socket = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  // Told means that the whole line was taken in one send. MSG_NOSIGNAL turns a closed other end
  // into a failed send instead of a signal that ends the program.
  const bool isTold = ::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
                      ::send(socket, line.data(), line.size(), MSG_NOSIGNAL) == ssize_t(line.size());
  ::close(socket);
  return isTold;
}
}  // namespace

void TabMenu::show() {
  // Static because the commands keep its address after show has returned.
  static Choice choice;
  MyVector<Command> list;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    const bool isShown = tab == ClientManager::getActiveTab();
    list.addElement(make<Command>(text("TAB ", tab + 1, isShown ? " [Hiện tại]" : ""), &choice, firstAction + tab));
  }
  GameCanvas::getMenu()->startAt(list);
}

void TabBridge::sendSwitch(int tab) {
  // An invalid index is ignored without a notice.
  if (ClientManager::isValidTab(tab) && !tell(text("\xEF\xBB\xBFSWITCH|", tab, '\n')))
    GameCanvas::startOKDlg("CHƯA CẬP NHẬT.");
}

void PelqDiagnostics::log(int tab, std::string_view tag) {
  ClientManager::runInTab(tab, [&] {
    const auto own = ClientManager::currentContext().ownChar;
    ::log(text("[Pelq][TAB=", tab, "][", tag, "] charID=", own ? own->charId : -1,
               " connected=", Session_ME::isCurrentConnected(), " mob=", GameScr::getMobs().size(),
               " char=", GameScr::getCharsInMap().size()));
  });
}
