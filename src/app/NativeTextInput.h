#pragma once
// The system's keyboard for text fields: capitals, input methods, paste. The field that has the focus and is being
// painted takes the keys; nothing else gets them meanwhile. Enter performs the field's doneCommand, or else the centre
// command of the dialog or screen.
#include "base/ref.h"

class TField;
namespace port {
struct Event;
}

namespace NativeTextInput {
void Select(const Ref<TField>& field);                    // it got the focus
void Register(const Ref<TField>& field, int dx, int dy);  // it is painted, with this translation
void StayShown();                                         // the last frame is shown again, without painting it
void ClearFocus();
bool IsActive(const TField& field);   // it gets its text from here
bool IsWritten(const TField& field);  // the next letter, too: no menu takes it. It looks like that
bool HasActiveField();                // somebody is typing into a field
Ref<TField> GetActive();              // into that one

bool HandleEvent(const port::Event& e);  // true: the event is used up
void update();                           // every frame: tells the system where the text appears
inline bool paintsUnderDialog = false;   // what is painted now lies under a dialog
}  // namespace NativeTextInput
