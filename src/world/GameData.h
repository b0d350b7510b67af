#pragma once
// Images of effects by effect id, shared by all TABs: from the TAB's records, else the resources, else the server,
// which is asked again after 11 seconds. Main thread.
#include <cstdint>

#include "base/array.h"
#include "base/mHashtable.h"

class EffectData;
struct MyImage;

namespace GameData {
inline mHashtable<MyImage> images;         // by the id's decimal text
inline mHashtable<EffectData> effectData;  // kept by the effects themselves
inline int idBase = 0;                     // added to effect ids before they are looked up here

Ref<MyImage> getImage(int id);                              // its image may still be null
void setImageData(int id, const Array<std::int8_t>& file);  // the server's answer; empty: it has none
}  // namespace GameData
