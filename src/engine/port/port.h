#pragma once
// Everything that the program needs from a machine: six services, and a main loop that calls the App. port/sdl
// implements it for real computers, port/fake for tests: without a screen, and with a clock that the test moves. A
// function that fails returns an empty result, or throws if its comment says so. Main thread, unless a comment says
// otherwise.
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
Size imageSize(View file);  // read from the header, so decodeImage() may still fail; 0 x 0 for other formats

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

// Draws a frame. Coordinates are screen pixels, divided by the factor of scale(). Each edge of a rectangle is
// rounded by itself, so that adjacent rectangles leave no gap.
struct Painter {
  virtual ~Painter() = default;
  virtual TexturePtr upload(const Bitmap&) = 0;                         // any thread
  virtual FontPtr openFont(std::string_view resource, int pixels) = 0;  // null if it can't be opened
  virtual void scale(float) = 0;                                        // scales the whole frame
  virtual void clip(const Rect* r) = 0;  // null: no clip; an empty rectangle: nothing is drawn
  virtual void fill(const RectF&, Color) = 0;
  virtual void line(float x1, float y1, float x2, float y2, Color) = 0;
  virtual void draw(const Texture&, const Rect& src, const RectF& dst, Turn = {}) = 0;
  // rim: how many pixels thicker the letters are on each side; for the shadow behind a text.
  virtual void text(const Font&, std::string_view utf8, float x, float y, Color, float scale = 1, float rim = 0) = 0;
  // Begins a piece of the frame; the next reusePiece() ends it. Pass isSame = true if the piece looks as it did in the
  // last frame. If the result is true, the piece was copied from the last frame, and the caller must not draw it.
  virtual bool reusePiece(const void* piece, bool isSame) = 0;
  virtual Bitmap screenshot() = 0;
};

// Keys that write no character. Any other key is given as its lower-case character.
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
    CloseRequest,  // the player wants to close the window
    QuitRequest    // the system asks the program to end
  };
  Type type{};
  int key = 0;  // a Key or a lower-case character
  bool shift = false, ctrl = false, repeat = false;
  float x = 0, y = 0, wheel = 0;  // x, y: screen pixels from the top left; wheel: up is positive
  std::string text;               // Text: typed text; Compose: unfinished text of an input method
};

struct TextInput {
  virtual ~TextInput() = default;
  virtual void start(const Rect& field) = 0;  // field: where the input method shows its suggestions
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
  virtual void once(const ClipPtr&, float volume) = 0;  // plays the clip once; several can play at the same time
  virtual void stopOnce() = 0;                          // stops all clips that once() has started
  virtual void play(Track, const ClipPtr&, float volume, bool loop, Ms from) = 0;  // from: where in the clip to begin
  virtual void stop(Track) = 0;
  virtual bool playing(Track) const = 0;
  virtual void setVolume(Track, float) = 0;
  virtual bool hasMicrophone() const = 0;
  virtual bool startCapture(int rate, Ms longest) = 0;  // false: the microphone could not be opened
  virtual std::vector<float> captured() = 0;            // all samples of the recording, mono
  virtual void stopCapture() = 0;
};

// Saves preferences and files. If the program crashes while it saves, each key has either its old or its new value. Any
// thread.
struct Store {
  virtual ~Store() = default;
  virtual std::optional<std::string> get(std::string_view key) = 0;
  virtual void set(std::string_view key, std::string_view value) = 0;
  virtual void erase(std::string_view key) = 0;
  virtual std::vector<std::string> keys() = 0;
  // Writes all changed keys to disk, or none of them. Returns false after a failure; the changes then stay in memory
  // for the next attempt.
  virtual bool flush() = 0;
  virtual std::optional<Bytes> resource(std::string_view path) = 0;        // with or without its file extension
  virtual std::optional<std::string> readFile(std::string_view name) = 0;  // in the folder with the data of the program
  virtual bool writeFile(std::string_view name, std::string_view text) = 0;
  virtual Bytes seal(std::string_view secret) = 0;  // encrypts a password; empty if that isn't possible now
  virtual std::optional<std::string> unseal(View) = 0;
};

struct Socket {  // read() and write() block, so don't call them on the main thread
  virtual ~Socket() = default;
  virtual std::size_t read(std::span<std::uint8_t>) = 0;  // 0: the connection was closed; throws on an error
  virtual void write(View) = 0;                           // throws on an error
  virtual void abort() = 0;                               // any thread; ends a blocked read() or write()
};
struct Net {
  virtual ~Net() = default;
  // Any thread. Returns the first IPv4 address; throws if there is none.
  virtual std::string resolve(const std::string& host) = 0;
  // Any thread. Throws when it fails, takes longer than the limit or is told to stop.
  virtual std::unique_ptr<Socket> connect(const std::string& address, int port, Ms limit, std::stop_token) = 0;
  // Fetches a page over HTTP and passes it to done, on the main thread. done gets nothing if the request has failed or
  // the page is larger than maxBytes. Returns a number for cancel().
  virtual int get(const std::string& url, Ms limit, std::size_t maxBytes,
                  std::function<void(std::optional<Bytes>)> done) = 0;
  virtual void cancel(int request) = 0;
};

struct Host {
  virtual ~Host() = default;
  virtual std::int64_t utcMs() const = 0;  // any thread
  virtual double now() const = 0;          // real seconds since the start; any thread
  virtual double gameTime() const = 0;     // game time at the current frame in seconds; setTimeScale() makes it faster
  virtual double fixedTime() const = 0;    // game time at the current tick in seconds
  virtual int frame() const = 0;
  virtual void setTimeScale(double) = 0;
  virtual void setFrameRate(int) = 0;
  virtual Size screen() const = 0;
  virtual Size monitor() const = 0;
  virtual void setWindow(Size) = 0;
  virtual std::string deviceId() const = 0;
  virtual const std::vector<std::string>& args() const = 0;
  virtual bool openUrl(const std::string&) = 0;      // only opens http and https; must not call a shell
  virtual void log(LogLevel, std::string_view) = 0;  // any thread
  virtual void quit() = 0;                           // the loop ends after this frame
};

struct App {
  virtual ~App() = default;
  virtual void start() = 0;
  virtual void event(const Event&) = 0;
  virtual void fixedTick() = 0;  // every 0.033 s of game time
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

// Sets the services of the running program. Call it once, before App::start().
void use(Platform&);
Platform& get();  // the services; throws before use()

// Runs the main loop. Each pass handles events, runs the due ticks (at most 10), and paints a frame.
int run(App&, Platform&);
}  // namespace port
