#pragma once
// Draws texts with FreeType. Each letter is rendered four times, each time a quarter of a pixel further to the right,
// and cached without its colour. Main thread.
#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "port/port.h"
#include "port/sdl/raster.h"

struct FT_FaceRec_;

class TextFont : public port::Font {
 public:
  using Face = std::shared_ptr<FT_FaceRec_>;
  // fallback: used for characters that face lacks. rim: how much thicker the letters are on each side, in 1/64 pixel.
  TextFont(Face face, Face fallback, int pixels, int rim = 0);

  port::Size measure(std::string_view utf8, float scale) const override;
  int lineHeight() const override { return lineHeight_; }
  port::Rect area(std::string_view utf8, float x, float y) const;  // the area that draw() would change
  void draw(raster::Target to, port::Rect clip, std::string_view utf8, float x, float y, raster::Pixel color) const;
  const TextFont& variant(float scale, float rim) const;  // the same font in another size or thickness

 private:
  static constexpr int positions = 4;
  struct Shape {
    int left = 0, top = 0, w = 0, h = 0, pitch = 0;
    std::size_t coverage = 0;
  };
  struct Glyph {
    int advance = 0;  // 1/64 pixel
    std::array<Shape, positions> shapes;
  };
  const Glyph& glyph(char32_t c) const;
  Glyph load(char32_t c) const;
  void clearCache() const;

  Face face_, fallback_;
  int pixels_, rim_, ascent_, lineHeight_;
  mutable std::vector<Glyph> glyphs_;
  // For each common character: the index of its glyph + 1, or 0 if it isn't loaded yet.
  mutable std::vector<std::uint32_t> commonGlyphs_;
  mutable std::unordered_map<char32_t, std::uint32_t> rareGlyphs_;
  mutable std::vector<std::uint8_t> coverage_;
  mutable std::map<std::pair<int, int>, std::unique_ptr<TextFont>> variants_;
};

// Opens fonts. Each file is opened only once, and so is each size of it.
class Fonts {
 public:
  std::shared_ptr<TextFont> open(port::Store& store, std::string_view resource, int pixels);

 private:
  TextFont::Face face(port::Store& store, std::string_view resource);

  std::map<std::string, TextFont::Face, std::less<>> faces_;
  std::map<std::pair<std::string, int>, std::shared_ptr<TextFont>> fonts_;
};
