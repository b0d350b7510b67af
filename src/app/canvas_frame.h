#pragma once
// Updates and paints the content of the window: the screen of the shown account, with its dialog or menu, the notice
// box and the account strip. Part of GameCanvas. Main thread.
class mGraphics;

namespace GameCanvas {
void create();  // once, at start
void update();
void paint(mGraphics& g);
}  // namespace GameCanvas
