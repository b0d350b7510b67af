/*
 * Moves messages between a socket and the main thread. The reader thread connects, sends the
 * handshake, then decodes frames and puts them in a bounded inbox that take() empties. The sender
 * thread waits in the shared Outbox and writes requests once the key has arrived. Errors travel as
 * exceptions up to run(), which turns them into the last piece of news. stop() may come at any
 * moment: it ends the phase, requests the stop and aborts the socket, and the threads then leave
 * without adding news. Reading and writing each keep their own position in the key.
 */
#include "net/Connection.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "base/guard.h"
#include "base/text.h"
#include "platform/ArrayCast.h"
#include "platform/mSystem.h"
#include "platform/utc_now.h"

namespace {
constexpr int keyCommand = -27, extendedCommand = -32;
constexpr int connectLimitMs = 8000, keyLimitMs = 20000, shortLivedMs = 500;
constexpr std::size_t bufferSize = 65536;
constexpr int frameOverhead = 5, maxSentBody = 65535, maxReceivedBody = 16 << 20;
// While this many messages or bytes wait for the main thread, the reader thread pauses.
constexpr std::size_t maxUnread = 2000, maxUnreadBytes = 32 << 20;

// Counts reader threads only. Each one joins its sender before run() returns, so zero means that
// the senders have ended too.
std::atomic<int> running{0};
}  // namespace

void Outbox::add(Ref<Message> message) {
  {
    std::lock_guard hold(lock_);
    waiting_.push_back(std::move(message));
  }
  changed_.notify_all();
}
void Outbox::clear() {
  std::lock_guard hold(lock_);
  waiting_.clear();
}
// Taking the lock for a moment closes a gap: without it, the notification could fall between
// take() checking its condition and going to sleep, and would be missed.
void Outbox::wake() {
  { std::lock_guard hold(lock_); }
  changed_.notify_all();
}
Ref<Message> Outbox::take(const std::stop_token& stop, const std::function<bool()>& isOpen) {
  std::unique_lock hold(lock_);
  // Asking for the next request means that the previous one has been written.
  isWriting_ = false;
  changed_.wait(hold, [&] { return stop.stop_requested() || (!waiting_.empty() && isOpen()); });
  if (stop.stop_requested()) return {};
  auto message = std::move(waiting_.front());
  waiting_.pop_front();
  isWriting_ = true;
  return message;
}
bool Outbox::isAllWritten() {
  std::lock_guard hold(lock_);
  return waiting_.empty() && !isWriting_;
}
std::string Outbox::getTrafficText() const {
  const std::int64_t all = sentBytes + receivedBytes;
  return receivedBytes == 0 ? "" : text(all / 1024, '.', all % 1024 / 102, "Kb");
}

void Connection::KeyStream::apply(std::span<std::uint8_t> bytes) {
  // An empty key must return here, because the loop would index into it.
  if (key.empty()) return;  // the server hasn't sent its key yet, so nothing is encrypted
  for (auto& b : bytes) {
    b ^= key[position];
    if (++position == key.size()) position = 0;
  }
}

Connection::Connection(int tab, std::string host, int port, std::shared_ptr<Outbox> outbox)
    : tab_(tab), host_(trim(host)), port_(port), outbox_(std::move(outbox)) {}

void Connection::start() {
  // Counted before the thread exists, so a waitForThreads() right after start() already sees it.
  running++;
  std::thread([self = shared_from_this()]() mutable {
    guard(text("[Connection] TAB=", self->tab_ + 1, " "), [&] { self->run(); });
    // Release the Connection before counting down. When waitForThreads() returns true, this thread
    // no longer holds one.
    self = nullptr;
    running--;
  }).detach();
}

void Connection::stop() {
  phase_ = Phase::Ended;
  stop_.request_stop();
  // run() stores the socket under the same lock. If it does so only after this check, its phase
  // exchange fails because the phase is already Ended, and it returns.
  std::lock_guard hold(socketLock_);
  if (socket_) socket_->abort();
}

bool Connection::waitForThreads(int limitMs) {
  for (int waited = 0; running > 0 && waited < limitMs; waited++) std::this_thread::sleep_for(port::Ms(1));
  return running == 0;
}

std::optional<Connection::Item> Connection::take() {
  std::lock_guard hold(inboxLock_);
  if (inbox_.empty()) return std::nullopt;
  auto item = std::move(inbox_.front());
  inbox_.pop_front();
  // Must subtract what addNews() added. The size is the unread rest of the body, so nothing may
  // read a message while it is in the inbox.
  unreadBytes_ -= item.size();
  hasRoom_.notify_all();
  return item;
}

bool Connection::isWithoutKey() const {
  return isConnected() && !isKeyReady_ && steadyMs() - connectedMs_ >= keyLimitMs;
}

void Connection::addNews(News news, Ref<Message> message) {
  std::unique_lock hold(inboxLock_);
  const auto hasRoom = [this] { return inbox_.size() < maxUnread && unreadBytes_ < maxUnreadBytes; };
  // The limits are checked before adding, so one message may pass them: with 30 MiB waiting, a
  // body of 16 MiB still goes in and makes 46. A stop also ends the wait, even when there is room,
  // hence the second test.
  if (!hasRoom_.wait(hold, stop_.get_token(), hasRoom) || stop_.stop_requested()) return;
  inbox_.push_back({news, std::move(message)});
  unreadBytes_ += inbox_.back().size();
}

// The reader thread: resolves the host, connects, and reads until the connection ends.
void Connection::run() {
  try {
    auto socket = openSocket();
    std::lock_guard hold(socketLock_);
    socket_ = std::move(socket);
  } catch (const std::exception& e) {
    if (stop_.stop_requested()) return;
    logError(text("CONNECT TAB ", tab_ + 1, " HOST=", host_, " PORT=", port_, " ERROR: ", e.what()));
    phase_ = Phase::Ended;
    return addNews(News::NotReached);
  }
  // Set before the phase becomes Up. Otherwise isWithoutKey() on the main thread could subtract 0
  // and report a timeout at once.
  connectedMs_ = steadyMs();
  // Gives idleMs in the log a starting point if no message ever arrives.
  lastReceiveMs_ = mSystem::currentTimeMillis();
  auto connecting = Phase::Connecting;
  // Fails if stop() has set Ended in the meantime; a plain assignment would bring a stopped
  // connection back to Up.
  if (!phase_.compare_exchange_strong(connecting, Phase::Up)) return;
  addNews(News::Connected);

  std::jthread sender;  // the end of this function stops and joins it
  bool isShortLived = true;
  try {
    // Written before the sender thread starts, so it is the first frame and two threads never
    // write to the socket at once.
    write({std::uint8_t(keyCommand), 0, 0});
    log(text("[Pelq][HANDSHAKE SENT] TAB=", tab_ + 1));
    sender = std::jthread([this](std::stop_token end) { sendRequests(end); });
    // Left only by an exception; a socket closed by the server also ends up in the handler below.
    for (;;) receive();
  } catch (const std::exception& e) {
    if (stop_.stop_requested()) return;
    isShortLived = steadyMs() - connectedMs_ <= shortLivedMs && !isSendFailed_;
    logLostConnection(e);
  }
  phase_ = Phase::Ended;
  addNews(isShortLived ? News::ShortLived : News::Lost);
}

std::unique_ptr<port::Socket> Connection::openSocket() {
  if (host_.empty()) throw std::invalid_argument("Server host is empty.");
  if (port_ <= 0 || port_ > 65535) throw std::invalid_argument(text("Server port is invalid. port=", port_));
  auto& net = port::get().net;
  const auto address = net.resolve(host_);  // can't be cancelled, so check for a stop afterwards
  if (stop_.stop_requested()) throw std::runtime_error("stopped");
  log(text("[Pelq][CONNECT ENDPOINT] TAB=", tab_ + 1, " HOST=", host_, " IP=", address, " PORT=", port_));
  auto socket = net.connect(address, port_, port::Ms(connectLimitMs), stop_.get_token());
  log(text("[Pelq][TCP CONNECTED] TAB=", tab_ + 1, " IP=", address, " PORT=", port_));
  return socket;
}

void Connection::receive() {
  auto message = readMessage();
  lastReceiveMs_ = mSystem::currentTimeMillis();
  lastCommand_ = message->command;
  // The key must be in place before the next frame is read, so it is handled here and never
  // reaches the inbox.
  if (message->command == keyCommand) readKey(message->reader());
  else addNews(News::Message, std::move(message));
}

// Reads the command, the length and the body in that order, each through the key, whose position
// moves with every byte. The command is signed: byte 229 becomes -27. An extended frame carries
// its real command in a second byte and a length of four bytes instead of two.
Ref<Message> Connection::readMessage() {
  int command = std::int8_t(readNumber(1));
  const bool isExtended = command == extendedCommand;
  if (isExtended && !isKeyReady_) throw std::runtime_error("extended frame before the key");
  if (isExtended) command = std::int8_t(readNumber(1));
  const int length = readNumber(isExtended ? 4 : 2);
  if (length < 0 || length > maxReceivedBody) throw std::runtime_error(text("Độ dài message không hợp lệ: ", length));

  // Let the body grow as its data arrives. The length may be wrong, so don't allocate all of it at once.
  std::vector<std::uint8_t> body;
  while (body.size() < std::size_t(length)) {
    const auto have = body.size();
    // A body of 150000 bytes grows in three rounds, to 65536, 131072 and 150000.
    body.resize(have + std::min(std::size_t(length) - have, bufferSize));
    readBytes(std::span(body).subspan(have));
  }
  outbox_->receivedBytes += length + frameOverhead;
  readKey_.apply(body);
  auto message = make<Message>(command, ArrayCast::toSbytes(body));
  message->tab = tab_;
  return message;
}

// Takes at most 4 bytes, highest first: 1 and 44 give 300. Four bytes with the top bit set give a
// negative number, which readMessage() rejects as a length.
int Connection::readNumber(int bytes) {
  std::uint8_t b[4];
  const std::span read(b, std::size_t(bytes));
  readBytes(read);
  readKey_.apply(read);
  std::uint32_t v = 0;
  for (auto byte : read) v = v << 8 | byte;
  return int(v);
}

// Serves requests from buffer_ and reads the socket only when that is empty. If 10 bytes are left
// and 25 are wanted, it copies 10, reads again and continues with the other 15. What remains is
// kept for the next call.
void Connection::readBytes(std::span<std::uint8_t> bytes) {
  while (!bytes.empty()) {
    if (bufferAt_ == bufferEnd_) {
      bufferAt_ = 0;
      bufferEnd_ = socket_->read(buffer_);
      if (bufferEnd_ == 0) throw std::runtime_error("Socket đóng khi đang đọc message.");
    }
    const auto n = std::min(bytes.size(), bufferEnd_ - bufferAt_);
    std::copy_n(buffer_.begin() + std::ptrdiff_t(bufferAt_), n, bytes.begin());
    bufferAt_ += n;
    bytes = bytes.subspan(n);
  }
}

// Each byte of the key is the XOR of all received key bytes up to it. Both sides use the key from the next frame on.
void Connection::readKey(myReader& body) {
  const int length = body.readByte();
  // Leaves the connection open without a key, so isWithoutKey() becomes true after the time limit.
  // An empty key ends the connection at once.
  if (length < 0) return logError(text("GET KEY TAB ", tab_ + 1, " ERROR: length ", length));
  if (length == 0) throw std::runtime_error("empty key");
  KeyStream stream;
  std::uint8_t sum = 0;
  // Received bytes 5, 3, 6 give the key 5, 6, 0.
  for (int i = 0; i < length; i++) stream.key.push_back(sum ^= std::uint8_t(body.readByte()));
  readKey_ = stream;
  {
    std::lock_guard hold(writeLock_);
    writeKey_ = stream;
  }
  // Set only after writeKey_ is in place, or the sender could write a request unencrypted. The
  // flag isn't guarded by the outbox's lock, so the sender has to be woken to look at it again.
  isKeyReady_ = true;
  outbox_->wake();
  log(text("[Pelq][HANDSHAKE READY] TAB=", tab_ + 1, " KEY_LENGTH=", length));
}

// The sender thread. A request that is queued after stop() stays in the outbox for the next connection.
void Connection::sendRequests(std::stop_token end) {
  // take() sleeps on a plain condition variable, which doesn't notice a stop request by itself.
  // Without this callback, joining the sender could hang.
  const std::stop_callback wake(end, [this] { outbox_->wake(); });
  const auto isOpen = [this] { return isKeyReady_ && !stop_.stop_requested(); };
  while (auto message = outbox_->take(end, isOpen)) {
    try {
      writeFrame(*message);
    } catch (const std::exception& e) {
      if (stop_.stop_requested() || end.stop_requested()) return;
      logError(
          text("[NET SEND FAILURE TAB ", tab_ + 1, "] UTC=", utcNow(), " command=", message->command, "\n", e.what()));
      // Set before the abort, so that run() sees it when its read fails and reports Lost even
      // within the first half second.
      isSendFailed_ = true;
      // The reader thread then handles what has already arrived, and reports the lost connection.
      return socket_->abort();
    }
  }
}

void Connection::writeFrame(Message& m) {
  const auto& body = m.writer().written();
  // The length field has two bytes. A longer request is logged and skipped, and the connection
  // goes on.
  if (body.size() > maxSentBody) return logError(text("Request ", m.command, " is too long: ", body.size(), " bytes"));
  std::vector<std::uint8_t> frame;
  frame.reserve(body.size() + 3);
  frame.push_back(std::uint8_t(m.command));
  // High byte first: a body of 300 bytes is sent as 1, 44.
  frame.push_back(std::uint8_t(body.size() >> 8));
  frame.push_back(std::uint8_t(body.size()));
  frame.insert(frame.end(), body.begin(), body.end());
  {
    // readKey() replaces writeKey_ on the reader thread. The lock isn't needed for the socket
    // write itself.
    std::lock_guard hold(writeLock_);
    writeKey_.apply(frame);
  }
  write(frame);
}

void Connection::write(const std::vector<std::uint8_t>& frame) {
  socket_->write(frame);
  // Replaces the 3 header bytes by the flat overhead that received frames are counted with: a body
  // of 10 bytes counts as 15.
  outbox_->sentBytes += std::int64_t(frame.size()) - 3 + frameOverhead;
}

void Connection::logLostConnection(const std::exception& e) const {
  logError(text("[NET DISCONNECT TAB ", tab_ + 1, "] UTC=", utcNow(), " host=", host_, ':', port_,
                " sessionMs=", steadyMs() - connectedMs_, " lastCommand=", lastCommand_,
                " idleMs=", mSystem::currentTimeMillis() - lastReceiveMs_, " ", e.what()));
}
