#pragma once
// Turns the given number of cards in the card game, one after another. Ends early when the tickets are used up.
#include <cstdint>

#include "auto/Auto.h"

class AutoLatHinh : public Auto {
 public:
  static void OpenMenu();
  static void Start(int count);  // does nothing if count is below 1
  static void OnRefused(const std::string& why);

  explicit AutoLatHinh(int count) : left_(count) {}
  std::string ToString() const override;
  bool NeedsNoPlace() const override { return true; }
  void Run() override;

 private:
  int left_;
  bool hasTickets_ = false;
};
