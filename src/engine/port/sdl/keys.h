#pragma once
// Keys of the keyboard as the program names them.
#include <SDL_keyboard.h>

#include <string_view>

int keyOf(SDL_Keycode code);          // 0: none that the program uses
int keyNamed(std::string_view name);  // "Enter", "F1", "a"
