#pragma once
// White PNG pictures, as a server sends them, and correct checksums for pictures that a test has damaged.
#include <SDL_image.h>
#include <zlib.h>

#include "platform/myReader.h"
#include "port/port.h"

inline Bytes png(port::Size size) {
  SDL_Surface* white = SDL_CreateRGBSurfaceWithFormat(0, size.w, size.h, 32, SDL_PIXELFORMAT_RGBA32);
  SDL_FillRect(white, nullptr, 0xFFFFFFFF);
  Bytes file(1000 + 5 * size.w * size.h);
  SDL_RWops* out = SDL_RWFromMem(&file[0], file.size());
  IMG_SavePNG_RW(white, out, 0);
  const auto length = SDL_RWtell(out);
  SDL_RWclose(out);
  SDL_FreeSurface(white);
  return Bytes(file.begin(), file.begin() + length);
}

// Corrects the checksums of a damaged PNG, so that only the decoder can notice the damage.
inline void repairChecksums(Bytes& png) {
  const auto number = [&](int at) {
    unsigned n = 0;
    for (int i = 0; i < 4; i++) n = n << 8 | std::uint8_t(png[at + i]);
    return n;
  };
  for (int at = 8; at + 12 <= png.size();) {
    const unsigned length = number(at);
    if (length > unsigned(png.size() - at - 12)) return;
    const auto sum = crc32(0, reinterpret_cast<const Bytef*>(&png[at + 4]), length + 4);
    for (int i = 0; i < 4; i++) png[at + 8 + int(length) + i] = std::int8_t(sum >> (24 - 8 * i));
    at += 12 + int(length);
  }
}
