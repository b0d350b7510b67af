#pragma once
// The images of effects, shared by all accounts. They are read from the saved records, else from the resources, else
// requested from the server; the request is repeated after 11 seconds. Main thread.
#include <cstdint>

#include "base/array.h"
#include "base/mHashtable.h"

class EffectData;
struct MyImage;

namespace GameData {
inline mHashtable<MyImage> images;         // key: the id as text
inline mHashtable<EffectData> effectData;  // descriptions of effects, used by DataSkillEff; key: the id as text
inline int idBase = 0;                     // added to an effect id to get the id of its image

Ref<MyImage> getImage(int id);  // never null, but the image in it is null until it is loaded
void setImageData(int id, const Array<std::int8_t>& file);  // the server's reply; empty: it has no such image
}  // namespace GameData
