#pragma once
// Words that the player types in map chat to steer the automatic play. A feature adds its own beside its code:
//   const ChatCommand row("as10", [] { As10::Start(); });
// The whole line must be the word, in any case. Everybody who listens to a word is told ("end" stops whatever runs).
// Words with a number are in chat_commands.cpp.
class ChatCommand {
 public:
  ChatCommand(const char* word, void (*run)());
};
