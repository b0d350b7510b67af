#pragma once
// The format of voice messages: IMA ADPCM with four bits for a sample, all in one block that begins with the first
// sample, uncompressed. 8000 samples a second, one channel.
#include <span>
#include <vector>

#include "platform/myReader.h"

namespace VoiceAdpcmCodec {
constexpr int codec = 1, rate = 8000;

Bytes Encode(std::span<const float> sound, int soundRate);  // samples from -1 to 1; louder ones are cut
Bytes EncodeSamples(std::span<const std::int16_t> samples);
std::vector<float> Decode(const Bytes& block);  // empty if the block is too short
}  // namespace VoiceAdpcmCodec
