/*
 * Turns UTF-8 text into letters and blends them into a target. Each character is decoded, looked
 * up in the cache and, if it is new, rendered from its outline by FreeType into one shared buffer
 * of coverage values. measure(), area() and draw() walk the text in the same way, with a pen in
 * 1/64 pixel, so that their results fit together. They are const but fill the cache, and another
 * lookup may invalidate a glyph that was returned before. Fonts shares the opened files between
 * sizes.
 */
#include "port/sdl/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <climits>
#include <cmath>
#include <stdexcept>

#include "base/text.h"

namespace {
constexpr int commonLetters = 0x2100;  // characters below this: Latin, Greek, Cyrillic, punctuation
constexpr int largestPixels = 400;
// Limits for the cache of a font. Without them, other players could fill the memory by sending rare characters.
constexpr std::size_t mostLetters = 10'000, mostCoverage = 16 << 20;
constexpr const char* fallbackFont = "res/fonts/DejaVuSans-Bold.ttf";  // arrows, stars, hearts and many alphabets

FT_Library library() {
  // Initialized at the first use and then kept. If this throws, the next call tries again.
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("no text drawing");
    return made;
  }();
  return library;
}

// Removes the first character from s and returns it. Each damaged byte counts as one unknown character.
char32_t takeCharacter(std::string_view& s) {
  // s must not be empty. Bytes after its end read as 0, which can't continue a character, so a
  // sequence that is cut off counts as damaged.
  const auto byte = [&](std::size_t i) { return i < s.size() ? std::uint8_t(s[i]) : 0u; };
  const unsigned first = byte(0);
  const std::size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : first >= 0xC0 ? 2 : 1;
  // The mask removes the length bits of the first byte. For 0xC3 0xA9, it leaves 3, and the loop
  // makes 3 << 6 | 0x29 = 0xE9, which is "é".
  char32_t c = length == 1 ? (first < 0x80 ? first : 0xFFFD) : first & (0xFF >> (length + 1));
  for (std::size_t i = 1; i < length; i++) {
    if ((byte(i) & 0xC0) != 0x80) {
      // Removes only the first byte, so that a valid character right after it isn't lost: 0xC3
      // 0x41 gives one unknown character and then "A".
      s.remove_prefix(1);
      return 0xFFFD;
    }
    c = c << 6 | (byte(i) & 0x3F);
  }
  s.remove_prefix(length);
  return c;
}

}  // namespace

TextFont::TextFont(Face face, Face fallback, int pixels, int rim)
    : face_(std::move(face)), fallback_(std::move(fallback)), pixels_(std::clamp(pixels, 1, largestPixels)), rim_(rim) {
  FT_Set_Pixel_Sizes(face_.get(), 0, FT_UInt(pixels_));
  // FreeType gives the ascender in 1/64 pixel. It is rounded up to whole pixels.
  ascent_ = int(face_->size->metrics.ascender + 63) / 64;
  // The height of the face is in font units. With 2384 units, 2048 per em and 20 pixels, it is
  // 23.28, so 23.
  lineHeight_ = int(std::lround(double(face_->height) * pixels_ / face_->units_per_EM));
  commonGlyphs_.resize(commonLetters);
}

TextFont::Glyph TextFont::load(char32_t c) const {
  Glyph glyph;
  // If both faces lack the character, the main one draws its sign for missing characters.
  const bool isFallback = fallback_ && !FT_Get_Char_Index(face_.get(), c) && FT_Get_Char_Index(fallback_.get(), c);
  FT_Face face = (isFallback ? fallback_ : face_).get();
  // Must be set before each load, because fonts of other sizes share the same face and may have
  // changed its size.
  FT_Set_Pixel_Sizes(face, 0, FT_UInt(pixels_));
  // Light hinting changes letters only vertically, so that their widths and distances stay as designed.
  if (FT_Load_Char(face, c, FT_LOAD_TARGET_LIGHT)) return glyph;
  FT_GlyphSlot slot = face->glyph;
  // FreeType gives this advance in 1/65536 pixel. A width of 10.5 pixels is 688128, which becomes
  // 672 in 1/64 pixel.
  glyph.advance = int(slot->linearHoriAdvance / 1024);
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return glyph;
  if (rim_) {
    // This makes the outline grow to the right and upwards. Moving it back by rim_ spreads the
    // growth over both sides. The advance stays the same, so the letters of a thicker text stand
    // exactly where those of the plain text do.
    FT_Outline_Embolden(&slot->outline, 2 * rim_);
    FT_Outline_Translate(&slot->outline, -rim_, -rim_);
  }
  for (auto& shape : glyph.shapes) {
    const FT_Outline& outline = slot->outline;
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const int left = int(std::floor(box.xMin / 64.0)), bottom = int(std::floor(box.yMin / 64.0));
    shape.w = int(std::ceil(box.xMax / 64.0)) - left;
    shape.h = int(std::ceil(box.yMax / 64.0)) - bottom;
    shape.left = left;
    // FreeType counts upwards from the baseline, but top counts downwards from the top of the
    // line. With an ascent of 15, a bottom of -3 and a height of 14, top is 4.
    shape.top = ascent_ - bottom - shape.h;
    shape.pitch = (shape.w + 3) / 4 * 4;
    // An offset and not a pointer, because coverage_ moves in memory when it grows.
    shape.coverage = coverage_.size();
    // The new bytes are 0. This is necessary because FreeType draws into the bitmap without
    // clearing it.
    coverage_.resize(coverage_.size() + std::size_t(shape.pitch) * shape.h);
    FT_Bitmap bitmap{};
    bitmap.buffer = coverage_.data() + shape.coverage;
    bitmap.width = unsigned(shape.w);
    bitmap.rows = unsigned(shape.h);
    bitmap.pitch = shape.pitch;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    bitmap.num_grays = 256;
    // Moves the outline to the corner of its bitmap. After rendering, it is moved back and a
    // quarter of a pixel further to the right, ready for the next shape.
    FT_Outline_Translate(&slot->outline, -left * 64, -bottom * 64);
    FT_Outline_Get_Bitmap(library(), &slot->outline, &bitmap);
    FT_Outline_Translate(&slot->outline, left * 64 + 64 / positions, bottom * 64);
  }
  return glyph;
}

const TextFont::Glyph& TextFont::glyph(char32_t c) const {
  // Must happen before number is taken, since clearing would make that reference invalid. The
  // returned glyph is valid only until the next call.
  if (glyphs_.size() >= mostLetters || coverage_.size() >= mostCoverage) clearCache();
  std::uint32_t& number = c < commonLetters ? commonGlyphs_[c] : rareGlyphs_[c];
  if (!number) {
    glyphs_.push_back(load(c));
    number = std::uint32_t(glyphs_.size());
  }
  return glyphs_[number - 1];
}

void TextFont::clearCache() const {
  // All four must be emptied together: the numbers refer to glyphs_, and the glyphs refer to
  // coverage_. commonGlyphs_ keeps its size, because glyph() indexes it without a check.
  glyphs_.clear();
  coverage_.clear();
  rareGlyphs_.clear();
  std::ranges::fill(commonGlyphs_, 0u);
}

port::Size TextFont::measure(std::string_view utf8, float scale) const {
  if (scale != 1) return variant(scale, 0).measure(utf8, 1);
  int width = 0;
  while (!utf8.empty()) width += glyph(takeCharacter(utf8)).advance;
  // Rounds the width up, so 672 / 64 = 10.5 becomes 11. An empty text has no width but still the
  // height of a line.
  return {(width + 63) / 64, lineHeight_};
}

port::Rect TextFont::area(std::string_view utf8, float x, float y) const {
  int pen = int(std::lround(x * 64)), left = INT_MAX, right = INT_MIN, top = INT_MAX, bottom = INT_MIN;
  while (!utf8.empty()) {
    const Glyph& glyph = this->glyph(takeCharacter(utf8));
    // Must round as draw() does, or letters could leave this area. A pen at 60 gives 68: pixel 1,
    // shape 0. A pen at 20 gives 28: pixel 0, shape 1.
    const int at = pen + 32 / positions;
    const Shape& shape = glyph.shapes[std::size_t(at & 63) * positions / 64];
    pen += glyph.advance;
    if (!shape.w || !shape.h) continue;
    left = std::min(left, (at >> 6) + shape.left);
    right = std::max(right, (at >> 6) + shape.left + shape.w);
    top = std::min(top, shape.top);
    bottom = std::max(bottom, shape.top + shape.h);
  }
  // If no letter has visible pixels, as in a text of spaces, left is still greater than right and
  // the area is empty.
  return left > right ? port::Rect{} : port::Rect{left, int(std::lround(y)) + top, right - left, bottom - top};
}

void TextFont::draw(raster::Target to, port::Rect clip, std::string_view utf8, float x, float y,
                    raster::Pixel color) const {
  int pen = int(std::lround(x * 64));
  const int top = int(std::lround(y));
  while (!utf8.empty()) {
    const Glyph& glyph = this->glyph(takeCharacter(utf8));
    const int at = pen + 32 / positions;  // so that the next line rounds to the nearest quarter of a pixel
    const Shape& shape = glyph.shapes[std::size_t(at & 63) * positions / 64];
    const port::Rect whole{(at >> 6) + shape.left, top + shape.top, shape.w, shape.h},
        seen = raster::common(whole, clip);
    // Comes before the check, because letters outside the clip must move the pen too.
    pen += glyph.advance;
    if (seen.w <= 0 || seen.h <= 0) continue;
    const auto* first = coverage_.data() + shape.coverage + std::ptrdiff_t(seen.y - whole.y) * shape.pitch;
    raster::drawShape(to, seen, first + (seen.x - whole.x), shape.pitch, color);
  }
}

const TextFont& TextFont::variant(float scale, float rim) const {
  // Clamps as the constructor does, so that the key matches the size the font really gets. A rim
  // of 1.5 pixels becomes 96.
  const int pixels = std::clamp(int(std::lround(float(pixels_) * scale)), 1, largestPixels), thickness = int(rim * 64);
  if (pixels == pixels_ && thickness == rim_) return *this;
  // The variants belong to this font, so a returned reference lives as long as it does.
  auto& font = variants_[{pixels, thickness}];
  if (!font) font = std::make_unique<TextFont>(face_, fallback_, pixels, thickness);
  return *font;
}

TextFont::Face Fonts::face(port::Store& store, std::string_view resource) {
  auto& face = faces_[std::string(resource)];
  if (face) return face;
  auto file = store.resource(resource);
  if (!file) return nullptr;
  auto bytes = std::make_shared<port::Bytes>(std::move(*file));
  FT_Face opened = nullptr;
  if (FT_New_Memory_Face(library(), bytes->data(), FT_Long(bytes->size()), 0, &opened)) return nullptr;
  // FreeType reads from the bytes as long as the face is open and doesn't copy them. The deleter
  // holds them until the face is closed.
  return face = {opened, [bytes](FT_Face f) { FT_Done_Face(f); }};
}

std::shared_ptr<TextFont> Fonts::open(port::Store& store, std::string_view resource, int pixels) {
  auto& font = fonts_[{std::string(resource), pixels}];
  if (font) return font;
  auto main = face(store, resource);
  // Null if the main font can't be opened; the entry stays empty, and the next call tries again. A
  // missing fallback font is no error.
  return main ? font = std::make_shared<TextFont>(main, face(store, fallbackFont), pixels) : nullptr;
}
