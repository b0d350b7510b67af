#include <SDL_image.h>
#include <zlib.h>

#include <algorithm>
#include <memory>

#include "port/port.h"

namespace {
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Frees the memory in which SDL keeps the last error of this thread. SDL does it by itself only for threads that it has
// started.
struct SdlErrorCleanup {
  ~SdlErrorCleanup() { SDL_TLSCleanup(); }
};

unsigned number(port::View b, std::size_t at, int bytes, bool isBigEndian) {
  unsigned n = 0;
  for (int i = 0; i < bytes; i++) n |= unsigned(b[at + i]) << 8 * (isBigEndian ? bytes - 1 - i : i);
  return n;
}

std::string_view lettersOf(port::View b) { return {reinterpret_cast<const char*>(b.data()), b.size()}; }

constexpr std::string_view pngStart = "\x89PNG\r\n\x1a\n";
bool isPng(port::View b) { return lettersOf(b).starts_with(pngStart); }

// Returns a PNG with only those parts that the picture needs, because texts and colour profiles could unpack to
// gigabytes. Empty if a checksum is wrong or the file is incomplete. The library might never finish reading an
// incomplete file.
port::Bytes partsOfPng(port::View b) {
  constexpr std::string_view needed[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
  constexpr std::size_t partOverhead = 12;  // bytes for the length, name and checksum of a part
  if (!isPng(b)) return {};
  port::Bytes parts(b.begin(), b.begin() + pngStart.size());
  for (std::size_t at = pngStart.size(); b.size() - at >= partOverhead;) {
    const std::size_t length = number(b, at, 4, true);
    if (length > b.size() - at - partOverhead) return {};
    if (crc32(0, &b[at + 4], uInt(length + 4)) != number(b, at + 8 + length, 4, true)) return {};
    const auto name = lettersOf(b.subspan(at + 4, 4));
    const auto part = b.subspan(at, length + partOverhead);
    if (std::ranges::find(needed, name) != std::end(needed)) parts.insert(parts.end(), part.begin(), part.end());
    if (name == "IEND") return parts;
    at += part.size();
  }
  return {};
}

// Reads the size of a picture from its header, before memory is allocated for it. 0 x 0 for formats other than PNG, BMP
// and JPEG, so that they are never decoded. With a GIF file, the library would free memory that it doesn't own.
port::Size claimedSize(port::View b) {
  const auto starts = [&](std::string_view s) { return b.size() >= 26 && lettersOf(b).starts_with(s); };
  if (starts(pngStart)) return {int(number(b, 16, 4, true)), int(number(b, 20, 4, true))};
  if (starts("BM")) return {int(number(b, 18, 4, false)), std::abs(int(number(b, 22, 4, false)))};
  if (!starts("\xFF\xD8")) return {};
  // In a JPEG, the size stands after other markers, which this loop skips by their length. Refuse the picture if one of
  // them has no length, because the loop could then find a false size. Real pictures have no such marker there.
  for (std::size_t at = 2; at + 9 < b.size() && b[at] == 0xFF;) {
    const int marker = b[at + 1];
    const bool hasLength = marker >= 0xC0 && marker != 0xFF && (marker < 0xD0 || marker > 0xD9);
    if (!hasLength) return {};
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) return {int(number(b, at + 7, 2, true)), int(number(b, at + 5, 2, true))};
    at += 2 + number(b, at + 2, 2, true);
  }
  return {};
}

// A JPEG may repeat its scans thousands of times, and decoding each takes as long as the whole picture. Real ones have
// about ten at most.
bool hasTooManyScans(port::View jpeg) {
  int scans = 0;
  for (std::size_t at = 0; at + 1 < jpeg.size(); at++) scans += jpeg[at] == 0xFF && jpeg[at + 1] == 0xDA;
  return scans > 30;
}

// Opens only the format whose size was checked. SDL_image would also try others, such as SVG, on the same bytes.
SDL_Surface* load(port::View file) {
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> in(SDL_RWFromConstMem(file.data(), int(file.size())),
                                                              SDL_RWclose);
  if (isPng(file)) return IMG_LoadPNG_RW(in.get());
  if (lettersOf(file).starts_with("BM")) return IMG_LoadBMP_RW(in.get());
  return hasTooManyScans(file) ? nullptr : IMG_LoadJPG_RW(in.get());
}
}  // namespace

port::Size port::imageSize(View file) { return isPng(file) ? claimedSize(partsOfPng(file)) : claimedSize(file); }

std::optional<port::Bitmap> port::decodeImage(View file, int maxSide) {
  thread_local const SdlErrorCleanup cleanup;
  const Bytes png = partsOfPng(file);
  if (isPng(file)) file = png;
  const Size claimed = claimedSize(file);
  if (claimed.w < 1 || claimed.h < 1 || claimed.w > maxSide || claimed.h > maxSide) return {};
  Surface read(load(file), SDL_FreeSurface);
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
