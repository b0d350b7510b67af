#pragma once
// While one lives, nobody hears the player's keys and pointer: for a world that goes on under the screen that has them.
class NoInput {
 public:
  NoInput();
  ~NoInput();
  NoInput(const NoInput&) = delete;
  NoInput& operator=(const NoInput&) = delete;

 private:
  int touchedButton_;
};
