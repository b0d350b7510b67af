#pragma once
// The system's keyboard for text fields: capitals, input methods, paste. The field that has the focus and is being
// painted takes the keys; nothing else gets them meanwhile.
#include "base/ref.h"

class TField;
namespace port {
struct Event;
}

namespace NativeTextInput {
void Select(const Ref<TField>& field);                    // it got the focus
void Register(const Ref<TField>& field, int dx, int dy);  // it is painted, with this translation
void ClearFocus();
bool IsActive(const TField& field);
bool HasActiveField();
bool HandleEvent(const port::Event& e);  // true: the event is used up
}  // namespace NativeTextInput
