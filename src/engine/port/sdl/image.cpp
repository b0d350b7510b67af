#include <SDL_image.h>

#include <memory>

#include "port/port.h"

namespace {
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

unsigned number(port::View b, std::size_t at, int bytes, bool isBigEndian) {
  unsigned n = 0;
  for (int i = 0; i < bytes; i++) n |= unsigned(b[at + i]) << 8 * (isBigEndian ? bytes - 1 - i : i);
  return n;
}

// The size that a file claims, read before anything is allocated for it.
port::Size claimedSize(port::View b) {
  const std::string_view text(reinterpret_cast<const char*>(b.data()), b.size());
  const auto starts = [&](std::string_view s) { return text.size() >= 26 && text.starts_with(s); };
  if (starts("\x89PNG")) return {int(number(b, 16, 4, true)), int(number(b, 20, 4, true))};
  if (starts("GIF8")) return {int(number(b, 6, 2, false)), int(number(b, 8, 2, false))};
  if (starts("BM")) return {int(number(b, 18, 4, false)), std::abs(int(number(b, 22, 4, false)))};
  if (!starts("\xFF\xD8")) return {};
  for (std::size_t at = 2; at + 9 < b.size() && b[at] == 0xFF;) {
    const int marker = b[at + 1];
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) return {int(number(b, at + 7, 2, true)), int(number(b, at + 5, 2, true))};
    at += 2 + number(b, at + 2, 2, true);
  }
  return {};
}
}  // namespace

std::optional<port::Bitmap> port::decodeImage(View file, int maxSide) {
  const Size claimed = claimedSize(file);
  if (claimed.w < 1 || claimed.h < 1 || claimed.w > maxSide || claimed.h > maxSide) return {};
  Surface read(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1), SDL_FreeSurface);
  if (!read || read->w > maxSide || read->h > maxSide) return {};
  Surface s(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  if (!s) return {};
  Bitmap result{{s->w, s->h}, {}};
  result.px.reserve(std::size_t(s->w) * s->h);
  for (int y = 0; y < s->h; y++) {
    auto* row = reinterpret_cast<const Color*>(static_cast<const std::uint8_t*>(s->pixels) + y * s->pitch);
    result.px.insert(result.px.end(), row, row + s->w);
  }
  return result;
}
