#pragma once
// While a NoInput object exists, code gets no keys and no pointer. For updating the game below a screen that is using
// them, and for automatic attacks.
class NoInput {
 public:
  NoInput();
  ~NoInput();
  NoInput(const NoInput&) = delete;
  NoInput& operator=(const NoInput&) = delete;

 private:
  int touchedButton_;
};
