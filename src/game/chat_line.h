#pragma once
// What the player says from the game screen.
#include <string>

#include "base/ref.h"

class ChatTab;

namespace GameScr {
// The receiver is a channel's title or else a player's name. What was said also stands in the own log.
void onChatSubmit(const std::string& text, const std::string& receiver);
void say(const std::string& text, const Ref<ChatTab>& to);

// Some lines are orders. The automatic play puts its answers here.
struct ChatOrders {
  bool (*take)(const std::string& text) = [](auto&) { return false; };  // said to those around; true: it was one
  void (*startPartyHunt)() = nullptr;                                   // "tsn" to them or to the party
};
inline ChatOrders chatOrders;
}  // namespace GameScr
