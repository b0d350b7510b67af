#pragma once
// Typing into text fields, with capitals, input methods and paste. While a field has the focus and is painted, it gets
// the keys, unless a menu is open. Other code still gets these keys: Escape, F1 and F2; in forms and panels also Up and
// Down; in the game also Tab, except in the party box. Enter runs the field's doneCommand, or else the centre command
// of the dialog or screen. Main thread.
#include "base/ref.h"

class TField;
namespace port {
struct Event;
}

namespace NativeTextInput {
void Select(const Ref<TField>& field);                    // call when a field gets the focus
void Register(const Ref<TField>& field, int dx, int dy);  // call whenever a field is painted; dx, dy: translation
// Call when a frame shows the last picture again without painting; otherwise the field would lose the keys.
void KeepActive();
void ClearFocus();
bool IsActive(const TField& field);    // this field has the focus and is painted
bool ShowsCaret(const TField& field);  // IsActive(), and no open menu takes the keys
bool HasActiveField();                 // a field of the current account has the focus and is painted
Ref<TField> GetActive();               // the field with the focus if it is painted, else null

bool HandleEvent(const port::Event& e);  // true: the event is handled, pass it to nobody else
void update();                           // each frame: switches the system's text input on or off
inline bool paintsUnderDialog = false;   // set while a screen below a dialog is painted
}  // namespace NativeTextInput
