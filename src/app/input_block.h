#pragma once
// While a InputBlock object exists, code gets no keys and no pointer. For updating the game below a screen that is
// using them, and for automatic attacks.
class InputBlock {
 public:
  InputBlock();
  ~InputBlock();
  InputBlock(const InputBlock&) = delete;
  InputBlock& operator=(const InputBlock&) = delete;

 private:
  int touchedButton_;
};
