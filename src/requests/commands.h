#pragma once
// The commands of the network protocol by name; commands.def lists them. Each of four numbers stands for a whole family
// of commands: the first byte of the data then tells which one is meant. The Cmd of such a command has the number of
// the family in its high byte.
#include <cstdint>
#include <string_view>

class Message;

constexpr std::int16_t inFamily(int family, int number) { return std::int16_t(family * 256 + std::uint8_t(number)); }

enum class Cmd : std::int16_t {
#define MAIN(name, number) name = number,
#define CHARACTER(name, number) name = inFamily(-30, number),
#define DATA(name, number) name = inFamily(-28, number),
#define LOGIN(name, number) name = inFamily(-29, number),
#define PANEL(name, number) name = inFamily(-124, number),
#include "requests/commands.def"
#undef MAIN
#undef CHARACTER
#undef DATA
#undef LOGIN
#undef PANEL
};

constexpr bool isInFamily(Cmd c) { return int(c) < -128; }
constexpr int firstByte(Cmd c) { return isInFamily(c) ? int(c) >> 8 : int(c); }
constexpr int secondByte(Cmd c) { return std::int8_t(c); }

Cmd commandOf(Message& m);       // doesn't change the reading position
std::string_view nameOf(Cmd c);  // for logs; empty for a number that has no name
