#pragma once
// Commands that the player types in map chat ("tsn" also in party chat), mostly for automatic play. A feature adds its
// commands beside its code:
//   const ChatCommand row("as10", [] { As10::Start(); });
// The whole line must be the command; upper and lower case are the same. If several rows have the same command, all of
// them run. chat_commands.cpp has the commands that take any number, such as "gm22", and those of lower folders.
class ChatCommand {
 public:
  ChatCommand(const char* word, void (*run)());
};
