#include "port/sdl/window.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "base/text.h"
#include "port/sdl/keys.h"

using port::Event;

namespace {
// Without xdg-open, SDL_OpenURL() reports success although no page opens.
bool isXdgOpenInstalled() {
  const char* path = std::getenv("PATH");
  for (auto& folder : split(path ? path : "", ":"))
    if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  return false;
}
}  // namespace

Window::Window(std::vector<std::string> args, port::Store& store) : args_(std::move(args)), store_(store) {
  // Don't use the graphics card: it would only copy the finished frame, and its driver takes a hundred megabytes.
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // The game decides when to quit, because it may ask the player first.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(text("No window: ", SDL_GetError()));
  // If there is no display, SDL chooses the driver "offscreen". The player would wait for a window that never appears.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver == "offscreen" && !std::getenv("SDL_VIDEODRIVER"))
    throw std::runtime_error("No window: there is no display");
  window_.reset(SDL_CreateWindow("Pelq", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, pictureSize_.w, pictureSize_.h,
                                 SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE));
  if (!window_) throw std::runtime_error(text("No window: ", SDL_GetError()));
  SDL_StopTextInput();
  if (const char* file = std::getenv("PELQ_SCRIPT")) script_ = std::make_unique<Script>(file);
}

Window::~Window() {
  window_.reset();
  SDL_Quit();
}

int Window::run(port::App& app, MemoryPainter& painter, const std::function<void()>& everyFrame) {
  app.start();
  double last = now();
  while (!hasEnded_) {
    const double time = now();
    handleEvents(app);
    clock_.advance(time - std::exchange(last, time), [&] { app.fixedTick(); });
    everyFrame();
    app.frame();
    paint(app, painter);
    waitForNextFrame();
  }
  app.stop();
  return 0;
}

void Window::handleEvents(port::App& app) {
  // If a text field was open when the player pressed the keys, SDL also sends the typed letters. Otherwise letterOf()
  // makes them from the keys.
  const bool hasTextEvents = isTyping_;
  for (SDL_Event e; SDL_PollEvent(&e);) {
    if (auto event = translated(e)) app.event(*event);
    if (hasTextEvents || e.type != SDL_KEYDOWN) continue;
    if (auto letter = letterOf(e.key.keysym); !letter.empty()) app.event({.type = Event::Type::Text, .text = letter});
  }
  if (script_)
    for (auto& event : script_->step(now())) app.event(event);
}

std::optional<Event> Window::translated(const SDL_Event& e) {
  switch (e.type) {
    case SDL_QUIT: return Event{.type = Event::Type::QuitRequest};
    case SDL_APP_DIDENTERBACKGROUND: return Event{.type = Event::Type::Pause};
    case SDL_APP_DIDENTERFOREGROUND: return Event{.type = Event::Type::Resume};
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      const int key = keyOf(e.key.keysym.sym);
      if (!key) return {};
      return Event{.type = e.type == SDL_KEYDOWN ? Event::Type::KeyDown : Event::Type::KeyUp,
                   .key = key,
                   .shift = (e.key.keysym.mod & KMOD_SHIFT) != 0,
                   .ctrl = (e.key.keysym.mod & KMOD_CTRL) != 0,
                   .repeat = e.key.repeat != 0};
    }
    case SDL_TEXTINPUT: isComposing_ = false; return Event{.type = Event::Type::Text, .text = composed(e.text.text)};
    case SDL_TEXTEDITING:
      isComposing_ = e.edit.text[0] != 0;
      return Event{.type = Event::Type::Compose, .text = composed(e.edit.text)};
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (e.button.button != SDL_BUTTON_LEFT) return {};
      if (e.type == SDL_MOUSEBUTTONUP) return pointer(Event::Type::PointerUp, e.button.x, e.button.y);
      if (!isOnPicture(e.button.x, e.button.y)) return {};
      return pointer(Event::Type::PointerDown, e.button.x, e.button.y);
    case SDL_MOUSEMOTION: return pointer(Event::Type::PointerMove, e.motion.x, e.motion.y);
    case SDL_MOUSEWHEEL: {
      auto turned = pointer(Event::Type::Wheel, e.wheel.mouseX, e.wheel.mouseY);
      turned.wheel = e.wheel.preciseY;
      return turned;
    }
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_EXPOSED || e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        needsRedraw_ = true;
      if (e.window.event == SDL_WINDOWEVENT_CLOSE) return Event{.type = Event::Type::CloseRequest};
      if (e.window.event == SDL_WINDOWEVENT_RESTORED) return Event{.type = Event::Type::Resume};
      if (e.window.event != SDL_WINDOWEVENT_FOCUS_LOST && e.window.event != SDL_WINDOWEVENT_FOCUS_GAINED) return {};
      isInBackground_ = e.window.event == SDL_WINDOWEVENT_FOCUS_LOST;
      return Event{.type = isInBackground_ ? Event::Type::FocusLost : Event::Type::FocusGained};
    default: return {};
  }
}

// The area of the picture in the window: as large as possible, in the centre, with its proportions kept.
SDL_Rect Window::pictureAreaIn(const SDL_Surface& surface) const {
  const int w = std::clamp(surface.h * pictureSize_.w / pictureSize_.h, 1, surface.w);
  const int h = std::clamp(surface.w * pictureSize_.h / pictureSize_.w, 1, surface.h);
  return {(surface.w - w) / 2, (surface.h - h) / 2, w, h};
}

// False on the black borders. Clicks there are ignored; otherwise they would press what is at the edge of the picture.
bool Window::isOnPicture(int x, int y) const {
  const SDL_Point place{x, y};
  return SDL_PointInRect(&place, &pictureArea_);
}

Event Window::pointer(Event::Type type, int x, int y) const {
  return {.type = type,
          .x = float(x - pictureArea_.x) * float(pictureSize_.w) / float(pictureArea_.w),
          .y = float(y - pictureArea_.y) * float(pictureSize_.h) / float(pictureArea_.h)};
}

void Window::paint(port::App& app, MemoryPainter& painter) {
  SDL_Surface* surface = SDL_GetWindowSurface(window_.get());
  if (!surface || SDL_GetWindowFlags(window_.get()) & SDL_WINDOW_MINIMIZED) return;
  const SDL_Rect place = pictureAreaIn(*surface);
  const bool needsFullUpdate = std::exchange(needsRedraw_, false) || !SDL_RectEquals(&place, &pictureArea_);
  if (needsFullUpdate) {
    pictureArea_ = place;
    SDL_FillRect(surface, nullptr, 0);  // makes the borders black
    painter.redrawAll();
  }
  const SDL_PixelFormat& format = *surface->format;
  auto* first = static_cast<std::uint8_t*>(surface->pixels) + place.y * surface->pitch + place.x * format.BytesPerPixel;
  // Draw directly into the pixels of the window, if they have the same format.
  const bool hasSameFormat = format.format == SDL_PIXELFORMAT_RGB888;
  raster::Target into;
  if (hasSameFormat) into = {reinterpret_cast<raster::Pixel*>(first), surface->pitch / 4};
  painter.begin(pictureSize_, into, {place.w, place.h});
  app.paint(painter);
  const raster::Target frame = painter.finish();
  std::vector<SDL_Rect> changed;
  for (auto& part : painter.changed()) changed.push_back({place.x + part.x, place.y + part.y, part.w, part.h});
  if (!changed.empty() && !hasSameFormat)
    SDL_ConvertPixels(place.w, place.h, SDL_PIXELFORMAT_RGB888, frame.first, frame.pitch * 4, format.format, first,
                      surface->pitch);
  if (needsFullUpdate) SDL_UpdateWindowSurface(window_.get());
  else if (!changed.empty()) SDL_UpdateWindowSurfaceRects(window_.get(), changed.data(), int(changed.size()));
  if (!std::exchange(isShown_, true)) SDL_ShowWindow(window_.get());
  if (const auto file = script_ ? script_->takeShot() : ""; !file.empty() && !painter.save(file))
    logError(text("[Script] can't write ", file));
}

void Window::waitForNextFrame() {
  using namespace std::chrono;
  constexpr int backgroundRate = 30;  // while another window has the focus: one frame for each tick
  const int rate = isInBackground_ ? std::min(rate_, backgroundRate) : rate_;
  const auto frame = nanoseconds(1'000'000'000 / std::max(rate, 1));
  next_ += frame;
  // After a late frame, the next one comes earlier. After a longer stall, don't catch up.
  next_ = std::max(next_, steady_clock::now() - frame);
  // If SDL fetches several keys at once, it puts the text of an input method after all of them, and letters that are
  // typed fast change their order. Fetch the keys every few milliseconds, to get them one by one.
  constexpr auto betweenKeys = 4ms;
  for (; isTyping_ && steady_clock::now() + betweenKeys < next_; SDL_PumpEvents())
    std::this_thread::sleep_for(betweenKeys);
  std::this_thread::sleep_until(next_);
}

std::int64_t Window::utcMs() const {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

double Window::now() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count(); }

port::Size Window::monitor() const {
  SDL_DisplayMode mode;
  if (SDL_GetDesktopDisplayMode(0, &mode) != 0) return {};
  return {mode.w, mode.h};
}

void Window::setWindow(port::Size size) {
  if (size.w < 1 || size.h < 1) return;
  pictureSize_ = size;
  SDL_SetWindowSize(window_.get(), size.w, size.h);
  SDL_SetWindowPosition(window_.get(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  // If the window doesn't fit the screen together with its title bar, maximize it. Otherwise the lowest buttons would
  // be off the screen.
  constexpr int titleHeight = 40;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) == 0 && (size.w > room.w || size.h + titleHeight > room.h))
    SDL_MaximizeWindow(window_.get());
}

// A random number that is created once for this installation. It says nothing about the computer.
std::string Window::deviceId() const {
  if (auto id = store_.readFile("device"); id && !id->empty()) return *id;
  std::string id;
  std::FILE* random = std::fopen("/dev/urandom", "rb");
  for (int i = 0; i < 32; i++) id += "0123456789abcdef"[random ? std::fgetc(random) & 15 : 0];
  if (random) std::fclose(random);
  store_.writeFile("device", id);
  return id;
}

bool Window::openUrl(const std::string& url) {
  const bool isWeb = url.starts_with("http://") || url.starts_with("https://");
  return isWeb && isXdgOpenInstalled() && SDL_OpenURL(url.c_str()) == 0;
}

void Window::log(LogLevel level, std::string_view line) {
  static std::mutex lock;
  std::lock_guard hold(lock);
  const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "WARNING " : "";
  std::fprintf(stderr, "%10.3f %s%.*s\n", now(), mark, int(line.size()), line.data());
}

void Window::start(const port::Rect& field) {
  const double scale = double(pictureArea_.w) / pictureSize_.w;
  SDL_Rect r{pictureArea_.x + int(field.x * scale), pictureArea_.y + int(field.y * scale), int(field.w * scale),
             int(field.h * scale)};
  SDL_SetTextInputRect(&r);
  if (!std::exchange(isTyping_, true)) SDL_StartTextInput();
}

void Window::stop() {
  if (std::exchange(isTyping_, false)) SDL_StopTextInput();
  isComposing_ = false;
}

std::string Window::clipboard() {
  char* copied = SDL_GetClipboardText();
  std::string result = composed(copied ? copied : "");
  SDL_free(copied);
  return result;
}

void Window::setClipboard(std::string_view copied) { SDL_SetClipboardText(std::string(copied).c_str()); }
