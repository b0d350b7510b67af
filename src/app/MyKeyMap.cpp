/*
 * Passes lower-case letters, digits and four signs through unchanged and gives the other keys it
 * knows, except Escape, negative codes, which can't clash with characters.
 */
#include "app/MyKeyMap.h"

#include "port/port.h"

namespace MyKeyMap {
int map(int key) {
  // Capitals fail this test: 'A' is 65, below 'a' at 97.
  if ((key >= 'a' && key <= 'z') || (key >= '0' && key <= '9')) return key;
  switch (key) {
    case ' ':
    case '.':
    case '/':
    case '@': return key;
    case port::Up: return -1;
    case port::Down: return -2;
    case port::Left: return -3;
    case port::Right: return -4;
    case port::Enter:
    case port::KeypadEnter: return -5;
    case port::Backspace: return -8;
    case port::F1: return -21;
    case port::F2: return -22;
    case port::F3: return -23;
    case '-': return -24;
    case '=': return -25;
    case port::Tab: return -26;
    case port::Escape: return escape;
    default: return 0;
  }
}
}  // namespace MyKeyMap
