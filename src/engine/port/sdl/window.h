/*
 * Connects SDL to the game. Each pass of run() hands SDL and script events to the app, advances
 * the clock, lets the app compute and paint a frame, then sleeps until the next is due. paint()
 * fits the picture into the window and stores its place in pictureArea_, which pointer events and
 * text fields need to convert coordinates.
 */
#pragma once
// The window of the real program: main loop, events, text input, clipboard, clocks and log.
#include <SDL.h>

#include <chrono>
#include <memory>
#include <optional>

#include "port/clock.h"
#include "port/port.h"
#include "port/sdl/painter.h"
#include "port/sdl/script.h"

class Window : public port::Host, public port::TextInput {
 public:
  Window(std::vector<std::string> args, port::Store& store);
  ~Window() override;

  int run(port::App& app, MemoryPainter& painter, const std::function<void()>& everyFrame);

  std::int64_t utcMs() const override;
  double now() const override;
  double gameTime() const override { return clock_.time(); }
  double fixedTime() const override { return clock_.fixedTime(); }
  int frame() const override { return clock_.frame(); }
  void setTimeScale(double scale) override { clock_.scale = scale; }
  // Zero or less counts as 1. Without the focus, at most 30 is used.
  void setFrameRate(int rate) override { rate_ = rate; }
  port::Size screen() const override { return pictureSize_; }
  port::Size monitor() const override;
  void setWindow(port::Size) override;
  std::string deviceId() const override;
  const std::vector<std::string>& args() const override { return args_; }
  bool openUrl(const std::string&) override;
  void log(LogLevel, std::string_view) override;
  // run() still finishes the current pass, then calls app.stop().
  void quit() override { hasEnded_ = true; }

  void start(const port::Rect& field) override;
  void stop() override;
  bool composing() const override { return isComposing_; }
  std::string clipboard() override;
  void setClipboard(std::string_view) override;

 private:
  void handleEvents(port::App& app);
  std::optional<port::Event> translated(const SDL_Event& e);
  void paint(port::App& app, MemoryPainter& painter);
  SDL_Rect pictureAreaIn(const SDL_Surface& surface) const;
  bool isOnPicture(int x, int y) const;
  // With a 1280x720 picture in a 1920x1200 window, the area is 1920x1080 below a border of 60, so
  // (960, 600) becomes (640, 360).
  port::Event pointer(port::Event::Type type, int x, int y) const;
  void waitForNextFrame();

  std::vector<std::string> args_;
  port::Store& store_;
  std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)> window_{nullptr, SDL_DestroyWindow};
  port::Size pictureSize_{1280, 720};
  SDL_Rect pictureArea_{0, 0, 1280, 720};  // in pixels of the window
  Clock clock_;
  const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
  // When the next frame is due. Must stay below start_, because members are initialized in the
  // order of declaration.
  std::chrono::steady_clock::time_point next_ = start_;
  int rate_ = 60;
  bool hasEnded_ = false, isShown_ = false, isTyping_ = false, isComposing_ = false;
  bool needsRedraw_ = false;     // the content of the window is lost and must be drawn again
  bool isInBackground_ = false;  // another window has the focus
  std::unique_ptr<Script> script_;
};
