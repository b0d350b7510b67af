#pragma once
// Translates the keys of SDL, and the names of keys, into the keys of port/port.h.
#include <SDL_keyboard.h>

#include <string>
#include <string_view>

int keyOf(SDL_Keycode code);                  // 0 if the program doesn't use this key
std::string letterOf(const SDL_Keysym& key);  // the text that the key types on a US keyboard; may be empty
int keyNamed(std::string_view name);          // "Enter", "F1", "a"
