#pragma once
// Everything the program asks of the machine: six services and the loop that calls the App. The real ones stand in
// port/sdl, port/fake has one without a screen and with a clock that tests move. A failure is an empty result, or an
// exception where a comment says so. Main thread only unless a comment says otherwise.
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "base/environment.h"

namespace port {
using Bytes = std::vector<std::uint8_t>;
using View = std::span<const std::uint8_t>;
using Ms = std::chrono::milliseconds;

struct Size {
  int w = 0, h = 0;
  bool operator==(const Size&) const = default;
};
struct Rect {
  int x = 0, y = 0, w = 0, h = 0;
  bool operator==(const Rect&) const = default;
};
struct RectF {
  float x = 0, y = 0, w = 0, h = 0;
};
struct Color {
  std::uint8_t r = 0, g = 0, b = 0, a = 255;
  bool operator==(const Color&) const = default;
};
struct Turn {
  bool flipX = false, flipY = false;
  int degrees = 0;  // flips first, then turns clockwise about the centre
  bool operator==(const Turn&) const = default;
};
struct Bitmap {
  Size size;
  std::vector<Color> px;  // row 0 is the top row
};

std::optional<Bitmap> decodeImage(View file, int maxSide = 8192);  // PNG, BMP, JPEG; any thread
Size imageSize(View file);                                         // as it claims; 0 x 0 for others and damaged ones

struct Texture {
  virtual ~Texture() = default;
  virtual Size size() const = 0;
  virtual Bitmap pixels() const = 0;
};
struct Font {
  virtual ~Font() = default;
  virtual Size measure(std::string_view utf8, float scale = 1) const = 0;  // pixels
  virtual int lineHeight() const = 0;
};
using TexturePtr = std::shared_ptr<Texture>;
using FontPtr = std::shared_ptr<Font>;

// Screen pixels. Rounds all four edges of a destination, so that neighbours meet.
struct Painter {
  virtual ~Painter() = default;
  virtual TexturePtr upload(const Bitmap&) = 0;
  virtual FontPtr openFont(std::string_view resource, int pixels) = 0;  // null when the resource is missing
  virtual void scale(float) = 0;                                        // the GUI scale, applied to the finished frame
  virtual void clip(const Rect* r) = 0;                                 // null: none; an empty one lets nothing through
  virtual void fill(const RectF&, Color) = 0;
  virtual void line(float x1, float y1, float x2, float y2, Color) = 0;
  virtual void draw(const Texture&, const Rect& src, const RectF& dst, Turn = {}) = 0;
  // rim: pixels that every letter is thicker all around, for what lies behind a text.
  virtual void text(const Font&, std::string_view utf8, float x, float y, Color, float scale = 1, float rim = 0) = 0;
  // What is drawn from here to the next call is one piece of the frame. True: isSame, and the last frame's is there
  // again, so that nothing is left to draw.
  virtual bool again(const void* piece, bool isSame) = 0;
  virtual Bitmap screenshot() = 0;
};

// Named keys; printable ones are their lower-case character.
enum Key : int {
  Enter = 256,
  KeypadEnter,
  Escape,
  Backspace,
  Delete,
  Tab,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12,
  Shift,
  Control,
  Alt
};

struct Event {
  enum class Type {
    KeyDown,
    KeyUp,
    Text,
    Compose,
    PointerDown,
    PointerMove,
    PointerUp,
    PointerCancel,
    Wheel,
    FocusLost,
    FocusGained,
    Pause,
    Resume,
    CloseRequest,  // somebody wants the window closed
    QuitRequest    // the system ends the program
  };
  Type type{};
  int key = 0;  // a character or a Key
  bool shift = false, ctrl = false, repeat = false;
  float x = 0, y = 0, wheel = 0;  // screen pixels, origin top left; wheel: up is positive
  std::string text;               // Text: what was typed; Compose: the unfinished part
};

struct TextInput {
  virtual ~TextInput() = default;
  virtual void start(const Rect& field) = 0;  // places the composition window under the field
  virtual void stop() = 0;
  virtual bool composing() const = 0;
  virtual std::string clipboard() = 0;
  virtual void setClipboard(std::string_view) = 0;
};

struct Clip {
  virtual ~Clip() = default;
};
using ClipPtr = std::shared_ptr<Clip>;
enum class Track { Theme, Water, Voice };
struct Audio {
  virtual ~Audio() = default;
  virtual ClipPtr load(View file) = 0;
  virtual ClipPtr make(std::span<const float> mono, int rate) = 0;
  virtual void once(const ClipPtr&, float volume) = 0;                             // overlapping one-shots
  virtual void stopOnce() = 0;                                                     // ends all of them
  virtual void play(Track, const ClipPtr&, float volume, bool loop, Ms from) = 0;  // from: a loop may begin later
  virtual void stop(Track) = 0;
  virtual bool playing(Track) const = 0;
  virtual void setVolume(Track, float) = 0;
  virtual bool hasMicrophone() const = 0;
  virtual bool startCapture(int rate, Ms longest) = 0;  // false: it could not be opened
  virtual std::vector<float> captured() = 0;            // all samples so far, one channel
  virtual void stopCapture() = 0;
};

// Any thread. Preferences survive a crash at any moment: each key holds its old or its new value.
struct Store {
  virtual ~Store() = default;
  virtual std::optional<std::string> get(std::string_view key) = 0;
  virtual void set(std::string_view key, std::string_view value) = 0;
  virtual void erase(std::string_view key) = 0;
  virtual std::vector<std::string> keys() = 0;
  virtual bool flush() = 0;  // writes the changed keys at once, all or none; false: they stay changed in memory
  virtual std::optional<Bytes> resource(std::string_view path) = 0;        // as given, then with the known endings
  virtual std::optional<std::string> readFile(std::string_view name) = 0;  // application data folder
  virtual bool writeFile(std::string_view name, std::string_view text) = 0;
  virtual Bytes seal(std::string_view secret) = 0;  // protected form of a saved password
  virtual std::optional<std::string> unseal(View) = 0;
};

struct Socket {  // blocking; one for each connection attempt
  virtual ~Socket() = default;
  virtual std::size_t read(std::span<std::uint8_t>) = 0;  // 0: closed by the peer; throws on an error
  virtual void write(View) = 0;                           // throws on an error
  virtual void abort() = 0;                               // any thread; ends both directions at once
};
struct Net {
  virtual ~Net() = default;
  virtual std::string resolve(
      const std::string& host) = 0;  // any thread; first IPv4 address; throws when there is none
  // Any thread. Throws when it fails, takes longer than the limit or is told to stop.
  virtual std::unique_ptr<Socket> connect(const std::string& address, int port, Ms limit, std::stop_token) = 0;
  // done runs on the main thread, with nothing when it failed or was larger than maxBytes.
  virtual int get(const std::string& url, Ms limit, std::size_t maxBytes,
                  std::function<void(std::optional<Bytes>)> done) = 0;
  virtual void cancel(int request) = 0;
};

struct Host {
  virtual ~Host() = default;
  virtual std::int64_t utcMs() const = 0;  // any thread
  virtual double now() const = 0;          // seconds since start, steady, unscaled; any thread
  virtual double gameTime() const = 0;     // this frame's time on the scaled clock
  virtual double fixedTime() const = 0;    // the fixed-step clock
  virtual int frame() const = 0;
  virtual void setTimeScale(double) = 0;
  virtual void setFrameRate(int) = 0;
  virtual Size screen() const = 0;
  virtual Size monitor() const = 0;
  virtual void setWindow(Size) = 0;
  virtual std::string deviceId() const = 0;
  virtual const std::vector<std::string>& args() const = 0;
  virtual bool openUrl(const std::string&) = 0;      // never through a shell
  virtual void log(LogLevel, std::string_view) = 0;  // any thread
  virtual void quit() = 0;                           // the loop ends after this frame
};

struct App {
  virtual ~App() = default;
  virtual void start() = 0;
  virtual void event(const Event&) = 0;
  virtual void fixedTick() = 0;  // every 0.033 s of the scaled clock
  virtual void frame() = 0;
  virtual void paint(Painter&) = 0;
  virtual void stop() = 0;
};

struct Platform {
  Painter& painter;
  TextInput& input;
  Audio& audio;
  Store& store;
  Net& net;
  Host& host;
};

// The services of the running program. Set before App::start, never changed while it runs.
void use(Platform&);
Platform& get();  // throws before use()

int run(App&, Platform&);  // the window's loop: events, fixed ticks due (at most 10), frame, paint
}  // namespace port
