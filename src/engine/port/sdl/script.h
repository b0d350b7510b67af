#pragma once
// Reads input from a file, for unattended runs. The mouse and the keyboard still work. Each line is one instruction.
// Times are in milliseconds, places in pixels of the picture:
//
//   wait MS                 does nothing for this time
//   tap X Y                 presses and releases the pointer there
//   press X Y, drag X Y, release X Y
//   key NAME                presses and releases a key: Enter, Escape, F1, Left, a, 5 ...
//   hold NAME MS            presses a key and releases it after this time
//   down NAME, up NAME      only presses or only releases a key
//   type TEXT               types the rest of the line
//   wheel N                 turns the wheel; up is positive
//   shot FILE.png           saves the current frame
//   quit                    asks the program to quit, as the system does
//
// Start the program with PELQ_SCRIPT=FILE. Add SDL_VIDEODRIVER=dummy to run it without a display.
#include <fstream>
#include <string>
#include <utility>
#include <vector>

#include "port/port.h"

class Script {
 public:
  explicit Script(const std::string& file);
  // Returns the events for this frame.
  std::vector<port::Event> step(double now);
  std::string takeShot() { return std::exchange(shot_, {}); }  // where to save this frame, or empty

 private:
  void runLine(const std::string& line);
  void schedule(double seconds, port::Event event) { due_.push_back({now_ + seconds, std::move(event)}); }
  void key(int key, double seconds, bool shift = false);
  void type(const std::string& text);

  std::ifstream in_;
  double now_ = 0, next_ = 0;  // next_: when to read the next line
  float x_ = 0, y_ = 0;
  struct Due {
    double time;
    port::Event event;
  };
  std::vector<Due> due_;
  std::string shot_;
};
