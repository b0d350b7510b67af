#pragma once
// How voices travel: IMA ADPCM, four bits for a sample, all of it in one block that begins with the first sample as it
// is. 8000 samples a second, one channel.
#include <span>
#include <vector>

#include "platform/myReader.h"

namespace VoiceAdpcmCodec {
constexpr int codec = 1, rate = 8000;

Bytes Encode(std::span<const float> sound, int soundRate);  // -1 to 1; louder ones are cut
Bytes EncodeSamples(std::span<const std::int16_t> samples);
std::vector<float> Decode(const Bytes& block);  // empty when it is none
}  // namespace VoiceAdpcmCodec
