/*
 * Simulates the platform in memory, so that an app can run with a clock, storage, sound and
 * network that its caller controls. FakeMachine installs the platform, and each frame() moves the
 * time, runs due ticks, delivers network answers and paints. Logged lines, opened addresses,
 * requests and sounds are recorded for later checks. Log and key-value store are locked, since
 * several threads may use them.
 */
#include "port/fake/machine.h"

#include <dirent.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <thread>
#include <utility>

#include "base/text.h"
#include "port/resources.h"

using port::Event;

bool FakeHost::openUrl(const std::string& url) {
  openedUrls.push_back(url);
  return canOpenUrls;
}

void FakeHost::log(LogLevel, std::string_view line) {
  std::lock_guard hold(lock_);
  // Lines are kept in any case; the environment variable only adds a copy on stderr.
  if (std::getenv("PELQ_LOG")) std::fprintf(stderr, "%10.3f %.*s\n", now(), int(line.size()), line.data());
  lines_.emplace_back(line);
}

int FakeHost::logged(std::string_view part) const {
  std::lock_guard hold(lock_);
  return int(std::ranges::count_if(lines_, [&](auto& line) { return line.find(part) != line.npos; }));
}

std::optional<std::string> FakeStore::get(std::string_view key) {
  std::lock_guard hold(lock_);
  const auto it = values.find(key);
  return it == values.end() ? std::nullopt : std::optional(it->second);
}
void FakeStore::set(std::string_view key, std::string_view value) {
  std::lock_guard hold(lock_);
  values.insert_or_assign(std::string(key), value);
}
void FakeStore::erase(std::string_view key) {
  std::lock_guard hold(lock_);
  values.erase(std::string(key));
}
std::vector<std::string> FakeStore::keys() {
  std::lock_guard hold(lock_);
  std::vector<std::string> result;
  for (auto& [key, value] : values) result.push_back(key);
  return result;
}
bool FakeStore::flush() {
  std::lock_guard hold(lock_);
  // A full store keeps its values in memory but leaves the last written copy as it was.
  if (isFull) return false;
  flushes++;
  written = values;
  return true;
}
void FakeStore::watch(Reader reader) {
  std::lock_guard hold(lock_);
  reader_ = std::move(reader);
}
std::optional<port::Bytes> FakeStore::resource(std::string_view path) {
  Reader reader;
  {
    std::lock_guard hold(lock_);
    // The reader is copied under the lock but called after its release, so it can use the store
    // itself without holding up other threads.
    reader = reader_;
  }
  if (reader) reader(path);
  return resources::read(path);
}
std::optional<std::string> FakeStore::readFile(std::string_view name) {
  const auto it = files.find(name);
  return it == files.end() ? std::nullopt : std::optional(it->second);
}
bool FakeStore::writeFile(std::string_view name, std::string_view text) {
  if (!isFull) files.insert_or_assign(std::string(name), text);
  return !isFull;
}
// The first byte marks what seal() has made, so that unseal() can refuse anything else.
port::Bytes FakeStore::seal(std::string_view secret) {
  // An empty secret still gives one byte, the mark. An empty result therefore means that there is
  // no key.
  if (!hasKey) return {};
  port::Bytes sealed{0x5E};
  // Flips all bits, so 'A' (0x41) becomes 0xBE. unseal() flips them back.
  for (char c : secret) sealed.push_back(std::uint8_t(~c));
  return sealed;
}
std::optional<std::string> FakeStore::unseal(port::View sealed) {
  if (sealed.empty() || sealed[0] != 0x5E) return {};
  std::string secret;
  for (auto b : sealed.subspan(1)) secret += char(~b);
  return secret;
}

// Nothing is decoded: any file that isn't empty gives a blank clip, and an empty one gives null.
port::ClipPtr FakeAudio::load(port::View file) { return file.empty() ? nullptr : std::make_shared<port::Clip>(); }
port::ClipPtr FakeAudio::make(std::span<const float> mono, int) {
  return mono.empty() ? nullptr : std::make_shared<port::Clip>();
}
void FakeAudio::once(const port::ClipPtr& clip, float volume) {
  if (!clip) return;
  soundsPlayed++;
  once_.push_back({clip, volume});
}
void FakeAudio::play(port::Track track, const port::ClipPtr& clip, float volume, bool loop, port::Ms from) {
  // A new clip replaces the one on the same track. A null clip leaves the track as it is.
  if (clip) tracks[track] = {clip, volume, loop, from};
}

// Chooses the answer now but delivers it only in answer(). A page that is unknown or larger than
// maxBytes gives an empty optional.
int FakeNet::get(const std::string& url, port::Ms, std::size_t maxBytes,
                 std::function<void(std::optional<port::Bytes>)> done) {
  requested.push_back(url);
  const auto page = pages.find(url);
  std::optional<port::Bytes> body;
  if (page != pages.end() && page->second.size() <= maxBytes) body.emplace(page->second.begin(), page->second.end());
  waiting_[++last_] = [done = std::move(done), body = std::move(body)] { done(body); };
  return last_;
}
void FakeNet::answer() {
  // Takes the waiting requests out first. A request that is made inside a callback then waits for
  // the next answer() and doesn't change the map during the loop.
  const auto due = std::exchange(waiting_, {});
  for (auto& [request, done] : due) done();
}

FakeMachine::FakeMachine() {
  port::use(platform);
  // Rounded, because a sum of fractions can lie just below a whole millisecond and would otherwise
  // lose it.
  environment.steadyMs = [] { return std::int64_t(std::llround(port::get().host.now() * 1000)); };
  environment.log = [](LogLevel level, std::string_view line) { port::get().host.log(level, line); };
}

namespace {
// Makes all sockets acknowledge received data at once. Otherwise the system may wait 40 ms before it does so, and the
// other side stops sending after about ten messages.
void acknowledge() {
  constexpr int mostFiles = 100, now = 1;
  // Simply tries the low file numbers. The call fails without effect on those that aren't TCP
  // sockets, so its result is ignored.
  for (int file = 0; file < mostFiles; file++) ::setsockopt(file, IPPROTO_TCP, TCP_QUICKACK, &now, sizeof now);
}

// Reads the state of each thread in the order in which the threads were started. A thread usually wakes only threads
// that were started later, so a thread that was just woken is rarely missed.
bool isAnotherThreadAtWork() {
  const std::unique_ptr<DIR, int (*)(DIR*)> all(::opendir("/proc/self/task"), ::closedir);
  const int own = ::gettid();
  while (const auto* entry = ::readdir(all.get())) {
    const int thread = std::atoi(entry->d_name);
    // The entries "." and ".." give 0. The calling thread is left out because it is always running
    // here.
    if (thread == 0 || thread == own) continue;
    const int file = ::open(text("/proc/self/task/", thread, "/stat").c_str(), O_RDONLY | O_CLOEXEC);
    char stat[128] = {};  // the file contains: number (name) state ...
    const bool isRead = file >= 0 && ::read(file, stat, sizeof stat - 1) > 0;
    ::close(file);
    // S means asleep, and any other state counts as work. A thread that ended in the meantime
    // can't be read and is passed over.
    if (isRead && std::string_view(stat).find(") S") == std::string_view::npos) return true;
  }
  return false;
}
}  // namespace

void FakeMachine::settle() {
  // Repeated in each round, because the system doesn't keep the quick mode permanently and new
  // sockets may have appeared.
  do acknowledge();
  while (isAnotherThreadAtWork());
}

// Moves the time without running ticks or frames; the game clock stays where it is.
void FakeMachine::skip(std::int64_t ms) {
  host.time = host.time + double(ms) / 1000;
  host.utc += ms;
}

void FakeMachine::frame(port::App& app, double seconds) {
  const auto before = std::llround(host.time * 1000);
  host.time = host.time + seconds;
  // Adds the difference of two rounded times, so that rounding errors don't add up. Three frames
  // of 16.67 ms from 0 add 17, 16 and 17 ms, together 50 rather than 51.
  host.utc += std::llround(host.time * 1000) - before;
  host.clock.advance(seconds, [&] { app.fixedTick(); });
  // Answers come after the ticks and before app.frame(), so the app can use them in the same
  // frame.
  net.answer();
  app.frame();
  painter.begin(host.size, {}, host.window);
  app.paint(painter);
}

void FakeMachine::run(port::App& app, double seconds) {
  // Ends half a frame early, so that small rounding errors in the summed time can't cause an extra
  // frame.
  for (const double end = host.time + seconds - frameSeconds / 2; host.time < end && !host.hasQuit;) frame(app);
}

int FakeMachine::pixel(int x, int y) {
  const bool isInside = x >= 0 && y >= 0 && x < host.size.w && y < host.size.h;
  // Drops the highest byte, so a real pixel is never negative and -1 can stand for a place outside
  // the screen.
  return isInside ? int(*painter.finish().at(x, y) & 0xFFFFFF) : -1;
}
