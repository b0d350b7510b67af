#pragma once
// From the keys of the machine (port::Key or a character) to the key codes of the game; 0 for a key it has no use for.
namespace MyKeyMap {
int map(int key);
}
