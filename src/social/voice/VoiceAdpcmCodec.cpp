/*
 * Packs sound into blocks of four-bit codes and unpacks them again. Encode brings samples of
 * another rate to 8000 a second and passes them to EncodeSamples, while Decode goes from a block
 * straight back to samples. Both directions move a Predictor with the same apply(), so the encoder
 * knows exactly what the listener will have decoded and its rounding errors don't add up. A change
 * to apply() or to the tables therefore changes both sides, and also how older blocks sound.
 */
#include "social/voice/VoiceAdpcmCodec.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace {
constexpr int header = 4;
constexpr std::array<int, 89> steps{
    7,    8,     9,     10,    11,    12,    13,    14,    16,    17,    19,    21,    23,    25,   28,
    31,   34,    37,    41,    45,    50,    55,    60,    66,    73,    80,    88,    97,    107,  118,
    130,  143,   157,   173,   190,   209,   230,   253,   279,   307,   337,   371,   408,   449,  494,
    544,  598,   658,   724,   796,   876,   963,   1060,  1166,  1282,  1411,  1552,  1707,  1878, 2066,
    2272, 2499,  2749,  3024,  3327,  3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845, 8630,
    9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};
// Indexed by the lower three bits of a code: small differences make the next step finer, large
// ones make it coarser much faster.
constexpr std::array<int, 8> indexChanges{-1, -1, -1, -1, 2, 4, 6, 8};

// Encoder and decoder each keep the last decoded sample and the index of the step size. A code of four bits gives the
// difference to the next sample: its sign, then whether to add a whole step, half a step and a quarter.
struct Predictor {
  int value = 0, index = 0;

  // Example: with value 0 and index 0 the step is 7, so code 7 adds 0 + 7 + 3 + 1 = 11, and the
  // index rises to 8, where the step is 16.
  void apply(int code) {
    const int step = steps[std::size_t(index)];
    int difference = step >> 3;
    if (code & 4) difference += step;
    if (code & 2) difference += step >> 1;
    if (code & 1) difference += step >> 2;
    value = std::clamp(code & 8 ? value - difference : value + difference, -32768, 32767);
    index = std::clamp(index + indexChanges[std::size_t(code & 7)], 0, int(steps.size()) - 1);
  }
  int encode(int sample) {
    int step = steps[std::size_t(index)], rest = std::abs(sample - value), code = sample < value ? 8 : 0;
    for (int bit = 4; bit > 0; bit >>= 1, step >>= 1) {
      if (rest < step) continue;
      code |= bit;
      rest -= step;
    }
    // Follow the decoded value, not the true sample; the next difference must start where the
    // decoder will be.
    apply(code);
    return code;
  }
};
}  // namespace

namespace VoiceAdpcmCodec {
Bytes Encode(std::span<const float> sound, int soundRate) {
  if (sound.empty() || soundRate <= 0) return {};
  std::vector<std::int16_t> samples(std::max<std::size_t>(1, sound.size() * rate / std::size_t(soundRate)));
  for (std::size_t i = 0; i < samples.size(); i++) {
    const auto from = std::min(i * std::size_t(soundRate) / rate, sound.size() - 1);
    samples[i] = std::int16_t(std::clamp(sound[from], -1.0f, 1.0f) * 32767);
  }
  return EncodeSamples(samples);
}

Bytes EncodeSamples(std::span<const std::int16_t> samples) {
  if (samples.empty()) return {};
  // The first sample is in the header, so n samples need n - 1 codes: 8000 samples take 4 + 4000
  // bytes. The block must start as zeros, since codes are merged into it with "or" and the step
  // index in byte 2 is left at 0.
  Bytes block(header + int(samples.size()) / 2);
  Predictor p{.value = samples[0]};
  block[0] = std::int8_t(p.value);
  block[1] = std::int8_t(p.value >> 8);
  for (std::size_t i = 1; i < samples.size(); i++) {
    auto& both = block[header + int(i - 1) / 2];  // two codes in a byte, the earlier one in the lower half
    both = std::int8_t(both | p.encode(samples[i]) << (i % 2 == 1 ? 0 : 4));
  }
  return block;
}

std::vector<float> Decode(const Bytes& block) {
  if (block.size() < header) return {};
  // The low byte is read unsigned, the high byte keeps the sign. The index comes from the message,
  // so it is limited to the table.
  Predictor p{.value = std::int16_t(std::uint8_t(block[0]) | block[1] << 8),
              .index = std::min<int>(std::uint8_t(block[2]), int(steps.size()) - 1)};
  std::vector<float> sound{float(p.value) / 32768};
  sound.reserve(std::size_t(2 * block.size()));
  for (int i = header; i < block.size(); i++)
    for (int shift : {0, 4}) {
      p.apply(block[i] >> shift & 15);
      sound.push_back(float(p.value) / 32768);
    }
  return sound;
}
}  // namespace VoiceAdpcmCodec
