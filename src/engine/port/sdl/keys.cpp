/*
 * Maps SDL key codes and key names to the program's own keys, and keys to the text they type. One
 * table serves both directions of lookup: keyOf() searches it by code and keyNamed() by name. Keys
 * that aren't in it follow from ranges of codes.
 */
#include "port/sdl/keys.h"

#include "port/port.h"

namespace {
struct Row {
  SDL_Keycode code;
  int key;
  const char* name;
};
// Several codes may lead to the same key, such as both Shift keys, but each row has its own name.
constexpr Row rows[] = {
    {SDLK_RETURN, port::Enter, "Enter"},
    {SDLK_KP_ENTER, port::KeypadEnter, "KeypadEnter"},
    {SDLK_ESCAPE, port::Escape, "Escape"},
    {SDLK_BACKSPACE, port::Backspace, "Backspace"},
    {SDLK_DELETE, port::Delete, "Delete"},
    {SDLK_TAB, port::Tab, "Tab"},
    {SDLK_LEFT, port::Left, "Left"},
    {SDLK_RIGHT, port::Right, "Right"},
    {SDLK_UP, port::Up, "Up"},
    {SDLK_DOWN, port::Down, "Down"},
    {SDLK_HOME, port::Home, "Home"},
    {SDLK_END, port::End, "End"},
    {SDLK_PAGEUP, port::PageUp, "PageUp"},
    {SDLK_PAGEDOWN, port::PageDown, "PageDown"},
    {SDLK_LSHIFT, port::Shift, "Shift"},
    {SDLK_RSHIFT, port::Shift, "RightShift"},
    {SDLK_LCTRL, port::Control, "Control"},
    {SDLK_RCTRL, port::Control, "RightControl"},
    {SDLK_LALT, port::Alt, "Alt"},
    {SDLK_RALT, port::Alt, "RightAlt"},
    {SDLK_SPACE, ' ', "Space"},
    {SDLK_KP_0, '0', "Keypad0"},
    {SDLK_KP_PERIOD, '.', "KeypadPeriod"},
    {SDLK_KP_PLUS, '+', "KeypadPlus"},
    {SDLK_KP_MINUS, '-', "KeypadMinus"},
    {SDLK_KP_MULTIPLY, '*', "KeypadMultiply"},
    {SDLK_KP_DIVIDE, '/', "KeypadDivide"},
};
}  // namespace

int keyOf(SDL_Keycode code) {
  if (code >= SDLK_F1 && code <= SDLK_F12) return port::F1 + code - SDLK_F1;
  // SDL numbers the keypad from 1 to 9 and puts 0 after them, so 0 needs a row in the table.
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return '1' + code - SDLK_KP_1;
  for (auto& row : rows)
    if (row.code == code) return row.key;
  // SDL uses the character itself as the code of a printable key, so "a" stays 97.
  return code > 32 && code < 256 ? code : 0;
}

std::string letterOf(const SDL_Keysym& key) {
  const int code = keyOf(key.sym);
  if (code < ' ' || code > 126 || key.mod & (KMOD_CTRL | KMOD_ALT)) return {};
  // Shift and Caps Lock cancel each other out, but only for letters. Digits and signs depend on
  // Shift alone.
  const bool isShifted = key.mod & KMOD_SHIFT, isCapital = isShifted != bool(key.mod & KMOD_CAPS);
  if (code >= 'a' && code <= 'z') return {char(isCapital ? code - 32 : code)};
  constexpr std::string_view plain = "`1234567890-=[]\\;',./", shifted = "~!@#$%^&*()_+{}|:\"<>?";
  // Both strings have the same order, so the position of "1" in the first gives "!" in the second.
  // A character that isn't there, such as a space, stays as it is.
  const auto at = isShifted ? plain.find(char(code)) : plain.npos;
  return {at == plain.npos ? char(code) : shifted[at]};
}

int keyNamed(std::string_view name) {
  if (name.size() == 1) return name[0];
  for (auto& row : rows)
    if (row.name == name) return row.key;
  // SDL returns 0 for an unknown name, and so does keyOf() then.
  return keyOf(SDL_GetKeyFromName(std::string(name).c_str()));
}
