/*
 * Plays a script of input commands, one on each line, as events. step() takes the current time,
 * reads lines until one sets a wait or asks for a shot, and then returns the events whose time has
 * come. runLine() schedules the events of a line, and most commands also move next_, the time
 * before which no further line is read.
 */
#include "port/sdl/script.h"

#include <algorithm>
#include <sstream>

#include "base/environment.h"
#include "base/text.h"
#include "port/sdl/keys.h"

namespace {
using port::Event;
constexpr double tapSeconds = 0.06;  // longer than a tick; otherwise the game would miss the tap or the key press
}  // namespace

Script::Script(const std::string& file) : in_(file) {
  // This is only logged: step() then finds no lines to run.
  if (!in_) logError(text("[Script] can't read ", file));
}

std::vector<Event> Script::step(double now) {
  now_ = now;
  std::string line;
  while (shot_.empty() && now_ >= next_ && std::getline(in_, line)) runLine(line);
  std::vector<Event> events;
  std::erase_if(due_, [&](Due& d) {
    if (d.time > now_) return false;
    events.push_back(std::move(d.event));
    return true;
  });
  return events;
}

void Script::key(int key, double seconds, bool shift) {
  schedule(0, {.type = Event::Type::KeyDown, .key = key, .shift = shift});
  schedule(seconds, {.type = Event::Type::KeyUp, .key = key, .shift = shift});
  next_ = now_ + seconds + tapSeconds;
}

void Script::type(const std::string& typed) {
  for (char32_t c : codePoints(typed)) {
    const bool isUpper = c >= 'A' && c <= 'Z';
    // Characters outside ASCII get no key events, only their text. 'A' is sent as the key 97,
    // which is 'a', with shift.
    if (c < 128) schedule(0, {.type = Event::Type::KeyDown, .key = int(isUpper ? c + 32 : c), .shift = isUpper});
    schedule(0, {.type = Event::Type::Text, .text = fromCodePoint(c)});
    if (c < 128) schedule(0, {.type = Event::Type::KeyUp, .key = int(isUpper ? c + 32 : c), .shift = isUpper});
  }
  next_ = now_ + tapSeconds;
}

void Script::runLine(const std::string& line) {
  std::istringstream words(line);
  std::string what, name;
  words >> what;
  const auto pointer = [&](Event::Type type, double seconds) {
    schedule(seconds, {.type = type, .x = x_, .y = y_});
    // The last call for a line decides. For a tap, the pointer goes up after 0.06 s and the next
    // line runs after 0.12 s at the earliest.
    next_ = now_ + seconds + tapSeconds;
  };
  if (what.empty() || what[0] == '#') return;
  // If the line ends without numbers, the last position stays. "wheel" uses that position too.
  if (what == "tap" || what == "press" || what == "drag" || what == "release") words >> x_ >> y_;

  if (what == "wait") {
    double ms = 0;
    words >> ms;
    next_ = now_ + ms / 1000;
  } else if (what == "tap") {
    pointer(Event::Type::PointerDown, 0);
    pointer(Event::Type::PointerUp, tapSeconds);
  } else if (what == "press") {
    pointer(Event::Type::PointerDown, 0);
  } else if (what == "drag") {
    pointer(Event::Type::PointerMove, 0);
  } else if (what == "release") {
    pointer(Event::Type::PointerUp, 0);
  } else if (what == "key" || what == "hold") {
    double ms = tapSeconds * 1000;
    words >> name >> ms;
    key(keyNamed(name), ms / 1000);
  } else if (what == "down" || what == "up") {
    words >> name;
    schedule(0, {.type = what == "down" ? Event::Type::KeyDown : Event::Type::KeyUp, .key = keyNamed(name)});
    next_ = now_ + tapSeconds;
  } else if (what == "type") {
    // Taken from the whole line, to keep the spaces in the text. Adding 5 skips the word and one
    // space; min() is for a line that ends right after "type", where substr() would throw.
    type(line.substr(std::min(line.size(), line.find("type") + 5)));
  } else if (what == "wheel") {
    Event e{.type = Event::Type::Wheel, .x = x_, .y = y_};
    words >> e.wheel;
    schedule(0, e);
    next_ = now_ + tapSeconds;
  } else if (what == "shot") {
    words >> shot_;
  } else if (what == "quit") {
    schedule(0, {.type = Event::Type::QuitRequest});
  } else {
    logError(text("[Script] unknown: ", line));
  }
}
