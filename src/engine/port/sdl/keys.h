#pragma once
// Keys of the keyboard as the program names them.
#include <SDL_keyboard.h>

#include <string>
#include <string_view>

int keyOf(SDL_Keycode code);                  // 0: none that the program uses
std::string letterOf(const SDL_Keysym& key);  // what it writes without an input method, on a usual keyboard
int keyNamed(std::string_view name);          // "Enter", "F1", "a"
