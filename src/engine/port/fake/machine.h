#pragma once
// A machine for tests. It draws real pixels into memory, uses real sockets on this computer, keeps preferences in
// memory and counts sounds. Time passes only when the test says so.
//
//   FakeMachine machine;                     // from now on port::get() returns this machine
//   machine.run(app, 2.0);                   // runs two seconds of frames and ticks
//   EXPECT_EQ(machine.pixel(40, 60), 0xFF0000);
//   machine.painter.save("/tmp/a.png");      // saves the frame, to look at it
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "port/clock.h"
#include "port/port.h"
#include "port/sdl/net.h"
#include "port/sdl/painter.h"

struct FakeHost : port::Host {
  std::atomic<std::int64_t> utc = 1'700'000'000'000;
  std::atomic<double> time = 0;
  Clock clock;
  port::Size size{1280, 720}, monitorSize{1920, 1080};
  port::Size window{};  // set it to test a window that the player has resized
  int frameRate = 60;
  std::vector<std::string> arguments, openedUrls;
  bool canOpenUrls = true, hasQuit = false;

  std::int64_t utcMs() const override { return utc; }
  double now() const override { return time; }
  double gameTime() const override { return clock.time(); }
  double fixedTime() const override { return clock.fixedTime(); }
  int frame() const override { return clock.frame(); }
  void setTimeScale(double scale) override { clock.scale = scale; }
  void setFrameRate(int rate) override { frameRate = rate; }
  port::Size screen() const override { return size; }
  port::Size monitor() const override { return monitorSize; }
  void setWindow(port::Size s) override { size = s; }
  std::string deviceId() const override { return "0123456789abcdef"; }
  const std::vector<std::string>& args() const override { return arguments; }
  bool openUrl(const std::string& url) override;
  void log(LogLevel, std::string_view line) override;
  void quit() override { hasQuit = true; }
  int logged(std::string_view part) const;  // how many logged lines contain part

 private:
  mutable std::mutex lock_;
  std::vector<std::string> lines_;
};

struct FakeInput : port::TextInput {
  bool isOpen = false, isComposing = false;
  std::string copied;
  void start(const port::Rect&) override { isOpen = true; }
  void stop() override { isOpen = isComposing = false; }
  bool composing() const override { return isComposing; }
  std::string clipboard() override { return copied; }
  void setClipboard(std::string_view s) override { copied = s; }
};

// The preferences are in "values". flush() copies them to "written", which stands for the disk.
struct FakeStore : port::Store {
  std::map<std::string, std::string, std::less<>> values, written, files;
  int flushes = 0;
  bool isFull = false, hasKey = true;

  // Sets a function that is called before each resource is read, on the thread that reads it.
  using Reader = std::function<void(std::string_view path)>;
  void watch(Reader reader);

  std::optional<std::string> get(std::string_view key) override;
  void set(std::string_view key, std::string_view value) override;
  void erase(std::string_view key) override;
  std::vector<std::string> keys() override;
  bool flush() override;
  std::optional<port::Bytes> resource(std::string_view path) override;
  std::optional<std::string> readFile(std::string_view name) override;
  bool writeFile(std::string_view name, std::string_view text) override;
  port::Bytes seal(std::string_view secret) override;
  std::optional<std::string> unseal(port::View) override;

 private:
  std::mutex lock_;
  Reader reader_;
};

struct FakeAudio : port::Audio {
  struct Sound {
    port::ClipPtr clip;
    float volume = 0;
    bool isLooping = false;
    port::Ms from{};
  };
  std::vector<Sound> once_;  // sounds that once() has played since the last stopOnce()
  std::map<port::Track, Sound> tracks;
  std::vector<float> microphone;  // the sound that the microphone records; empty: there is none
  int soundsPlayed = 0;           // how often once() has played a sound

  port::ClipPtr load(port::View file) override;
  port::ClipPtr make(std::span<const float> mono, int rate) override;
  void once(const port::ClipPtr& clip, float volume) override;
  void stopOnce() override { once_.clear(); }
  void play(port::Track track, const port::ClipPtr& clip, float volume, bool loop, port::Ms from) override;
  void stop(port::Track track) override { tracks.erase(track); }
  bool playing(port::Track track) const override { return tracks.contains(track); }
  void setVolume(port::Track track, float volume) override { tracks[track].volume = volume; }
  bool hasMicrophone() const override { return !microphone.empty(); }
  bool startCapture(int, port::Ms) override { return hasMicrophone(); }
  std::vector<float> captured() override { return microphone; }
  void stopCapture() override {}
};

// Sockets are real. The map "pages" holds the reply to an HTTP request, by address. Requests for other addresses fail.
struct FakeNet : SystemNet {
  std::map<std::string, std::string> pages;
  std::vector<std::string> requested;
  int get(const std::string& url, port::Ms, std::size_t maxBytes,
          std::function<void(std::optional<port::Bytes>)> done) override;
  void cancel(int request) override { waiting_.erase(request); }
  void answer();  // called once a frame: completes the HTTP requests

 private:
  std::map<int, std::function<void()>> waiting_;
  int last_ = 0;
};

class FakeMachine {
 public:
  FakeMachine();

  FakeHost host;
  FakeStore store;
  FakeInput input;
  FakeAudio audio;
  FakeNet net;
  MemoryPainter painter{store};
  port::Platform platform{painter, input, audio, store, net, host};

  static constexpr double frameSeconds = 1 / 60.0;
  // Waits until all other threads of the program are idle, so that everything sent has arrived and all pictures are
  // decoded. Tests then don't depend on how busy the computer is.
  static void settle();
  void skip(std::int64_t ms);                                 // moves the real time, but not the game time
  void frame(port::App& app, double seconds = frameSeconds);  // moves the clock by `seconds` and runs one frame
  void run(port::App& app, double seconds);
  int pixel(int x, int y);  // 0xRRGGBB of the last frame; -1 outside
};
