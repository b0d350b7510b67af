#pragma once
// The speech bubble over a character.
#include <string>

#include "app/tab.h"
#include "world/Effect2.h"

class Char;
class Command;

class ChatPopup : public Effect2 {
 public:
  Ref<Command> nextCommand;  // brings the next page of a long speech

  // The speech of the running TAB that has more pages; null when none has.
  static Ref<ChatPopup> getCurrent() { return tab<State>().paged; }
  static void setCurrent(Ref<ChatPopup> speech) { tab<State>().paged = std::move(speech); }
  static void addChatPopup(const std::string&, int /*ticks*/, const Ref<Char>&) {}

 private:
  struct State {
    Ref<ChatPopup> paged;
  };
};
