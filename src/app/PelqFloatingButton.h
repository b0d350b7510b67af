#pragma once
// The account strip: a small button with the name of the shown account, over most screens. A tap on it opens the list
// of the other accounts; the "+" beside it opens one more account. The player can drag the button.
class mGraphics;

namespace PelqFloatingButton {
void paint(mGraphics& g);
bool handlePointer();  // true if the strip has used the pointer
bool closeList();      // true if the list was open
void cancelGesture();  // forgets a press or drag that has begun
void Select(int tab);  // shows this account, and opens it first if needed
// Closes this account after its last chat lines were sent. It stays open if the player shows it meanwhile.
void Close(int tab);
}  // namespace PelqFloatingButton
