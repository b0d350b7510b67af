#pragma once
// Plays a file of instructions instead of a person, one a line, times in milliseconds, places in window pixels:
//
//   wait MS                 nothing for a while
//   tap X Y                 press and release there
//   press X Y, drag X Y, release X Y
//   key NAME                down and up: Enter, Escape, F1, Left, a, 5 ...
//   hold NAME MS            down, and up after a while
//   down NAME, up NAME      the halves of it
//   type TEXT               the rest of the line, as a person would type it
//   wheel N                 up is positive
//   shot FILE.png           the frame as it is on the screen
//   quit                    closes the window
//
// PELQ_SCRIPT=FILE gives it to the program, SDL_VIDEODRIVER=dummy runs that without a screen.
#include <fstream>
#include <string>
#include <utility>
#include <vector>

#include "port/port.h"

class Script {
 public:
  explicit Script(const std::string& file);
  // What happens in this frame.
  std::vector<port::Event> step(double now);
  std::string takeShot() { return std::exchange(shot_, {}); }  // where to, when the frame is to be kept

 private:
  void read(const std::string& line);
  void at(double seconds, port::Event event) { due_.push_back({now_ + seconds, std::move(event)}); }
  void key(int key, double seconds, bool shift = false);
  void type(const std::string& text);

  std::ifstream in_;
  double now_ = 0, next_ = 0;  // the next line is read at that time
  float x_ = 0, y_ = 0;
  struct Due {
    double time;
    port::Event event;
  };
  std::vector<Due> due_;
  std::string shot_;
};
