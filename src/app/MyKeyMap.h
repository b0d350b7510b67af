#pragma once
// From the keys of the machine (port::Key or a character) to the key codes of the game; 0 for a key it has no use for.
namespace MyKeyMap {
constexpr int escape = 27;
int map(int key);
}  // namespace MyKeyMap
