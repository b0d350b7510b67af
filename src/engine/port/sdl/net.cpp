/*
 * Provides blocking TCP connections and HTTP downloads in the background. connect() takes a
 * numeric address, such as resolve() returns, and gives a socket whose errors are thrown as
 * exceptions. get() starts one thread per download, which stores its result in a Request.
 * deliver() later passes finished results to their callbacks on the thread that calls it, so it
 * must be called regularly.
 */
#include "port/sdl/net.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <stdexcept>
#include <system_error>

#include "base/text.h"

namespace {
// errno is read as a default argument, at the moment of the call, before building the message can
// change it.
[[noreturn]] void fail(const std::string& what, int error = errno) {
  throw std::runtime_error(text(what, ": ", std::generic_category().message(error)));
}

// Owns the file descriptor and closes it at the end.
class TcpSocket : public port::Socket {
 public:
  explicit TcpSocket(int fd) : fd_(fd) {}
  ~TcpSocket() override { ::close(fd_); }

  std::size_t read(std::span<std::uint8_t> into) override {
    for (;;) {
      const auto n = ::recv(fd_, into.data(), into.size(), 0);
      // 0 means that the connection was closed, by the other side or by abort(). A signal that
      // interrupts the call is no error.
      if (n >= 0) return std::size_t(n);
      if (errno != EINTR) fail("receive");
    }
  }
  void write(port::View bytes) override {
    while (!bytes.empty()) {
      // May send only a part of the bytes, hence the loop. Without MSG_NOSIGNAL, writing to a
      // closed connection would end the program with a signal.
      const auto n = ::send(fd_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (n < 0 && errno != EINTR) fail("send");
      if (n > 0) bytes = bytes.subspan(std::size_t(n));
    }
  }
  // Wakes a thread that is blocked in read() or write(). The descriptor stays open until the
  // destructor, so that its number can't be given to another file while that thread still uses it.
  void abort() override { ::shutdown(fd_, SHUT_RDWR); }
  int fd() const { return fd_; }

 private:
  int fd_;
};

// Makes the system detect a dead connection that was never closed, for example because a router was restarted.
void enableKeepAlive(int fd) {
  // The system sends a first probe after 10 idle seconds. The connection fails when sent data or
  // probes stay unanswered for 20 seconds.
  const int on = 1, idleSeconds = 10, unansweredMs = 20'000;
  ::setsockopt(fd, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
  ::setsockopt(fd, IPPROTO_TCP, TCP_KEEPIDLE, &idleSeconds, sizeof idleSeconds);
  ::setsockopt(fd, IPPROTO_TCP, TCP_KEEPINTVL, &idleSeconds, sizeof idleSeconds);
  ::setsockopt(fd, IPPROTO_TCP, TCP_USER_TIMEOUT, &unansweredMs, sizeof unansweredMs);
}

void waitUntilConnected(int fd, port::Ms limit, const std::stop_token& stop) {
  const auto end = std::chrono::steady_clock::now() + limit;
  for (;;) {
    pollfd p{fd, POLLOUT, 0};
    // Waits in steps of 20 ms, so that a stop request or the end of the limit is noticed soon.
    if (::poll(&p, 1, 20) > 0) break;
    if (stop.stop_requested()) fail("connect", ECANCELED);
    if (std::chrono::steady_clock::now() >= end) fail("connect", ETIMEDOUT);
  }
  // A socket also becomes writable when connecting has failed. Only SO_ERROR tells the difference.
  int error = 0;
  socklen_t size = sizeof error;
  ::getsockopt(fd, SOL_SOCKET, SO_ERROR, &error, &size);
  if (error) fail("connect", error);
}

// Loads libcurl at the first HTTP request. Most players never need it, and it loads 25 more libraries.
class Curl {
 public:
  Curl() {
    if (const auto start = find<decltype(curl_global_init)>("curl_global_init")) start(CURL_GLOBAL_DEFAULT);
  }

 private:
  // Must stay above the function pointers: members are initialized in this order, and find() needs
  // the library. The constructor's body runs after them.
  void* library_ = ::dlopen("libcurl.so.4", RTLD_NOW | RTLD_LOCAL);
  template <class F>
  F* find(const char* name) const {
    return library_ ? reinterpret_cast<F*>(::dlsym(library_, name)) : nullptr;
  }

 public:  // these functions are null if libcurl isn't installed
  decltype(curl_easy_init)* const open = find<decltype(curl_easy_init)>("curl_easy_init");
  decltype(curl_easy_setopt)* const set = find<decltype(curl_easy_setopt)>("curl_easy_setopt");
  decltype(curl_easy_perform)* const perform = find<decltype(curl_easy_perform)>("curl_easy_perform");
  decltype(curl_easy_cleanup)* const close = find<decltype(curl_easy_cleanup)>("curl_easy_cleanup");
};
const Curl& curl() {
  // Requests run on their own threads, and two may come here at once. The language guarantees that
  // a static local is initialized only once.
  static const Curl loaded;
  return loaded;
}
}  // namespace

std::string SystemNet::resolve(const std::string& host) {
  addrinfo wanted{}, *found = nullptr;
  // Only IPv4, because connect() understands no other addresses. The first address found is used.
  wanted.ai_family = AF_INET;
  wanted.ai_socktype = SOCK_STREAM;
  if (const int error = ::getaddrinfo(host.c_str(), nullptr, &wanted, &found))
    throw std::runtime_error(text(host, ": ", ::gai_strerror(error)));
  char name[INET_ADDRSTRLEN] = {};
  ::inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr, name, sizeof name);
  ::freeaddrinfo(found);
  return name;
}

std::unique_ptr<port::Socket> SystemNet::connect(const std::string& address, int port, port::Ms limit,
                                                 std::stop_token stop) {
  sockaddr_in to{};
  to.sin_family = AF_INET;
  to.sin_port = htons(std::uint16_t(port));
  // Host names fail here and must go through resolve() first.
  if (::inet_pton(AF_INET, address.c_str(), &to.sin_addr) != 1) fail(address, EINVAL);
  // Non-blocking only while connecting, so that the wait can be limited. The flag is removed at
  // the end, because read() and write() would otherwise throw as soon as they had to wait.
  const int fd = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  if (fd < 0) fail("socket");
  // Takes the descriptor before anything else can throw, so that it is closed on each error below.
  auto socket = std::make_unique<TcpSocket>(fd);
  // The size of the receive buffer must be set before connecting, because TCP agrees on the scale
  // of its window at that moment.
  const int on = 1, received = 64 * 1024;
  ::setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  ::setsockopt(fd, SOL_SOCKET, SO_RCVBUF, &received, sizeof received);
  enableKeepAlive(fd);
  if (::connect(fd, reinterpret_cast<sockaddr*>(&to), sizeof to) < 0 && errno != EINPROGRESS) fail("connect");
  waitUntilConnected(fd, limit, stop);
  ::fcntl(fd, F_SETFL, ::fcntl(fd, F_GETFL) & ~O_NONBLOCK);
  return socket;
}

// One download. Its thread writes body and hasSucceeded, and others may read them only once
// isFinished is true.
struct SystemNet::Request {
  std::string url;
  port::Ms limit;
  std::size_t maxBytes;
  std::function<void(std::optional<port::Bytes>)> done;
  port::Bytes body;
  bool hasSucceeded = false;
  std::atomic<bool> isFinished = false, isCancelled = false;
  std::jthread thread;  // must be the last member: it is joined before the others are destroyed

  // Makes the transfer give up, so that joining the thread afterwards doesn't wait for the whole
  // download.
  ~Request() { isCancelled = true; }

  static std::size_t appendBody(const char* data, std::size_t, std::size_t count, void* self) {
    auto& r = *static_cast<Request*>(self);
    // Returning fewer bytes than were offered makes libcurl fail the transfer. With maxBytes =
    // 100, a body of 90 bytes and 20 new ones, nothing more is stored.
    if (r.body.size() + count > r.maxBytes) return 0;
    r.body.insert(r.body.end(), data, data + count);
    return count;
  }
  static int isAborted(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Request*>(self)->isCancelled;
  }
  void run() {
    const Curl& curl = ::curl();
    // Without libcurl, c is null and its deleter is never called. The request still finishes, as a
    // failure.
    if (const std::unique_ptr<CURL, void (*)(CURL*)> c(curl.open ? curl.open() : nullptr, curl.close); c) {
      curl.set(c.get(), CURLOPT_URL, url.c_str());
      curl.set(c.get(), CURLOPT_PROTOCOLS_STR, "http,https");
      curl.set(c.get(), CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
      curl.set(c.get(), CURLOPT_FOLLOWLOCATION, 1L);
      curl.set(c.get(), CURLOPT_MAXREDIRS, 5L);
      // Counts HTTP statuses from 400 on as failures, so that an error page isn't delivered as the
      // file.
      curl.set(c.get(), CURLOPT_FAILONERROR, 1L);
      // Without this, libcurl may use signals for its timeouts, which doesn't work well with
      // several threads.
      curl.set(c.get(), CURLOPT_NOSIGNAL, 1L);
      curl.set(c.get(), CURLOPT_TIMEOUT_MS, long(limit.count()));
      curl.set(c.get(), CURLOPT_WRITEFUNCTION, appendBody);
      curl.set(c.get(), CURLOPT_WRITEDATA, this);
      // Progress reports are off by default. Without them, isAborted() would never be called, and
      // cancelling would have no effect.
      curl.set(c.get(), CURLOPT_NOPROGRESS, 0L);
      curl.set(c.get(), CURLOPT_XFERINFOFUNCTION, isAborted);
      curl.set(c.get(), CURLOPT_XFERINFODATA, this);
      hasSucceeded = curl.perform(c.get()) == CURLE_OK;
    }
    // Must come last: deliver() takes the body as soon as it sees this.
    isFinished = true;
  }
};

int SystemNet::get(const std::string& url, port::Ms limit, std::size_t maxBytes,
                   std::function<void(std::optional<port::Bytes>)> done) {
  auto request = std::make_shared<Request>();
  request->url = url;
  request->limit = limit;
  request->maxBytes = maxBytes;
  request->done = std::move(done);
  // Starts only after the fields are set, because the thread reads them at once. The plain pointer
  // stays valid, since destroying the request joins the thread.
  request->thread = std::jthread([r = request.get()] { r->run(); });
  requests_[++lastRequest_] = std::move(request);
  return lastRequest_;
}

void SystemNet::cancel(int request) {
  const auto it = requests_.find(request);
  if (it == requests_.end()) return;
  // The request stays in requests_ until deliver() removes it. Erasing it here would make the
  // caller wait for the thread. Unknown or already delivered numbers are ignored.
  it->second->done = nullptr;
  it->second->isCancelled = true;
}

void SystemNet::deliver() {
  for (auto it = requests_.begin(); it != requests_.end();) {
    if (!it->second->isFinished) {
      ++it;
      continue;
    }
    const auto request = std::move(it->second);
    // Removed before the callback runs, so that a cancel() of the same number from inside it finds
    // nothing.
    it = requests_.erase(it);
    if (request->done) request->done(request->hasSucceeded ? std::optional(std::move(request->body)) : std::nullopt);
  }
}
