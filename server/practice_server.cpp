/*
 * Runs the whole game on one thread, in rounds. A round waits for the sockets, reads the clock,
 * serves the clients in order, ticks and saves when due, accepts at most one newcomer, then
 * flushes output and removes sessions. A session that fails is only marked as closing until that
 * last step, so the indexes that match sockets to sessions hold while clients are served. The stop
 * flag is read between rounds.
 */
#include "practice_server.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "rules.h"

namespace practice {
namespace {

constexpr int tickTime = 100, saveInterval = 60000, loginTimeout = 30000;  // milliseconds
constexpr std::size_t mostClients = 64;
const std::string SessionKey("\x2a\x13\x55\x07", 4);

// Milliseconds since 1970. Changing the computer's time later has no effect. The clock goes on while a laptop sleeps,
// because players expect auctions to end at the announced time.
std::int64_t steadyClock() {
  using namespace std::chrono;
  const auto sinceBoot = [] {
    timespec now{};
    ::clock_gettime(CLOCK_BOOTTIME, &now);
    return seconds(now.tv_sec) + nanoseconds(now.tv_nsec);
  };
  // The time of day is read only once, at the first call; later calls add the time since boot.
  // With 1000 s on the clock and 200 s since boot, start is 800 s, and 60 s later the result is
  // 800 + 260 = 1060 s, given in milliseconds.
  static const auto start = system_clock::now().time_since_epoch() - sinceBoot();
  return duration_cast<milliseconds>(start + sinceBoot()).count();
}

// Looks for a folder beside the program, in the working folder, and in all folders above these two.
std::string findFolder(const std::string& name) {
  namespace fs = std::filesystem;
  std::error_code ignored;
  // An unreadable link gives an empty path, so that search is skipped and the working folder still
  // gets its turn.
  for (fs::path from : {fs::read_symlink("/proc/self/exe", ignored).parent_path(), fs::current_path(ignored)}) {
    for (; !from.empty(); from = from.parent_path()) {
      if (fs::exists(from / name, ignored)) return (from / name).string();
      // The parent of the root is the root itself, so without this the loop would never end.
      if (from == from.parent_path()) break;
    }
  }
  return "";
}

int listenOn(int port) {
  const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  const int yes = 1;
  ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(std::uint16_t(port));
  // A failed socket() ends up here too, because bind() rejects its -1. Nothing owns the socket
  // yet, so it is closed before the throw.
  if (::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || ::listen(socket, 16) != 0) {
    ::close(socket);
    throw PortTaken("can't listen on port " + std::to_string(port));
  }
  return socket;
}

}  // namespace

struct PracticeServer::Impl {
  // Must stay ahead of game and listeningSocket: fields are built in the order of their
  // declaration, and those two read the options.
  Options options;
  Game game;
  int listeningSocket;
  std::atomic<bool> stopping = false;
  std::int64_t nextTick = 0, nextSave = 0;
  int savedId = 0;  // game.nextId at the last save
  Listener listener;

  explicit Impl(Options o)
      : options(std::move(o)),
        game(options.data.empty() ? findFolder("server/data") : options.data),
        listeningSocket(listenOn(options.port)) {
    game.clock = options.clock ? options.clock : steadyClock;
    game.now = game.clock();
    game.pictures = options.pictures.empty() ? findFolder("res") : options.pictures;
    game.random.seed(options.seed ? options.seed : unsigned(game.now));
    game.isUnkind = options.unkind;
    if (!options.save.empty()) loadCharacters(game, options.save);
    savedId = game.nextId;
  }

  ~Impl() {
    for (const auto& session : game.sessions) leaveGame(game, *session);
    save();
    ::close(listeningSocket);
  }

  void save() {
    if (options.save.empty()) return;
    // The destructor saves too, and an exception that left it would end the program. After a
    // failure the game goes on, and the next save tries again.
    try {
      saveCharacters(game, options.save);
    } catch (const std::exception& e) {
      std::fprintf(stderr, "%s\n", e.what());
    }
  }

  void accept() {
    const int socket = ::accept4(listeningSocket, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    if (socket < 0) return;
    if (game.sessions.size() >= mostClients) return (void)::close(socket);
    const int yes = 1;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    auto session = std::make_unique<Session>();
    session->connection = std::make_unique<Connection>(socket, SessionKey);
    session->since = game.now;
    game.sessions.push_back(std::move(session));
  }

  // A message that can't be read ends only its sender's connection. The others play on.
  void serve(Session& session, bool hasData) {
    try {
      const auto handleMessage = [&](int command, std::string_view body) {
        if (listener && session.player) listener(session.player->self.name, command, body);
        if (!session.closing) receive(game, session, command, body);
      };
      if (hasData && !session.connection->receive(handleMessage)) session.closing = true;
      // Runs without new data too, since a delayed message can fall due while its client is
      // silent.
      handleDelayed(game, session);
    } catch (const std::exception& e) {
      std::fprintf(stderr, "a client was disconnected: %s\n", e.what());
      session.closing = true;
    }
  }

  void closeSessions() {
    for (const auto& session : game.sessions) {
      const bool isTooLate = session->account.empty() && game.now - session->since >= loginTimeout;
      if (!session->connection->flush() || isTooLate) session->closing = true;
    }
    for (const auto& session : game.sessions) {
      if (session->closing) leaveGame(game, *session);
    }
    std::erase_if(game.sessions, [](const auto& session) { return session->closing; });
  }

  void poll(int milliseconds) {
    std::vector<pollfd> sockets{{listeningSocket, POLLIN, 0}};
    for (const auto& session : game.sessions) {
      // An idle socket can nearly always be written to, so asking for POLLOUT with no output
      // waiting would make poll() return at once, again and again.
      const short events = session->connection->wantsToWrite() ? POLLIN | POLLOUT : POLLIN;
      sockets.push_back({session->connection->socket(), events, 0});
    }
    ::poll(sockets.data(), sockets.size(), milliseconds);
    game.now = game.clock();
    for (std::size_t i = 1; i < sockets.size(); i++) {
      serve(*game.sessions[i - 1], sockets[i].revents & (POLLIN | POLLHUP | POLLERR));
    }
    if (game.now >= nextTick) {
      // Counts from now, not from the planned time, so a delay causes no burst of ticks: one due
      // at 1000 but run at 1250 puts the next at 1350.
      nextTick = game.now + tickTime;
      tick(game);
    }
    // Saves each minute, and earlier when nextId has changed. The first round finds nextSave at 0
    // and only sets the schedule.
    if (game.now >= nextSave || game.nextId != savedId) {
      if (nextSave > 0) save();
      nextSave = game.now + saveInterval;
      savedId = game.nextId;
    }
    if (sockets[0].revents & POLLIN) accept();
    closeSessions();
  }
};

PracticeServer::PracticeServer(Options options) : impl_(std::make_unique<Impl>(std::move(options))) {}

PracticeServer::~PracticeServer() = default;

int PracticeServer::port() const {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  ::getsockname(impl_->listeningSocket, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

void PracticeServer::poll(int milliseconds) { impl_->poll(milliseconds); }

void PracticeServer::run() {
  while (!impl_->stopping) impl_->poll(tickTime);
}

void PracticeServer::stop() { impl_->stopping = true; }

void PracticeServer::setListener(Listener listener) { impl_->listener = std::move(listener); }
int PracticeServer::clients() const { return int(impl_->game.sessions.size()); }

}  // namespace practice
