#pragma once
// Texts drawn with FreeType. A letter is drawn once for each quarter of a pixel it can begin at and kept as a shape
// without colour. Main thread.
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
  TextFont(Face face, Face spare, int pixels, int rim = 0);  // spare: for what the face lacks; rim: 1/64 pixel

  port::Size measure(std::string_view utf8, float scale) const override;
  int lineHeight() const override { return lineHeight_; }
  port::Rect area(std::string_view utf8, float x, float y) const;  // all that draw() may touch
  void draw(raster::Target to, port::Rect clip, std::string_view utf8, float x, float y, raster::Pixel color) const;
  const TextFont& variant(float scale, float rim) const;  // the same face in another size or thicker, as sharp as this

 private:
  static constexpr int phases = 4;
  struct Shape {
    int left = 0, top = 0, w = 0, h = 0, pitch = 0;
    std::size_t coverage = 0;
  };
  struct Glyph {
    int advance = 0;  // 1/64 pixel
    std::array<Shape, phases> shapes;
  };
  const Glyph& glyph(char32_t c) const;
  Glyph load(char32_t c) const;
  void forget() const;

  Face face_, spare_;
  int pixels_, rim_, ascent_, lineHeight_;
  mutable std::vector<Glyph> glyphs_;
  mutable std::vector<std::uint32_t> common_;  // number of the glyph + 1 by character, for those of every alphabet
  mutable std::unordered_map<char32_t, std::uint32_t> rare_;
  mutable std::vector<std::uint8_t> coverage_;
  mutable std::map<std::pair<int, int>, std::unique_ptr<TextFont>> variants_;
};

// Opens every file once, and every size of it.
class Fonts {
 public:
  std::shared_ptr<TextFont> open(port::Store& store, std::string_view resource, int pixels);

 private:
  TextFont::Face face(port::Store& store, std::string_view resource);

  std::map<std::string, TextFont::Face, std::less<>> faces_;
  std::map<std::pair<std::string, int>, std::shared_ptr<TextFont>> fonts_;
};
