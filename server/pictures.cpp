// Sends the pictures that clients request: monsters, and icons that the clients' own files lack. They come from the art
// that the build has drawn. If a monster has no picture there, the server draws a plain oval.
#include <algorithm>
#include <filesystem>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

constexpr int frameCount = 4;

std::uint32_t crc(const std::string& bytes) {
  std::uint32_t value = ~0u;
  for (const char c : bytes) {
    value ^= std::uint8_t(c);
    for (int bit = 0; bit < 8; bit++) value = value >> 1 ^ (0xEDB88320u & (0u - (value & 1)));
  }
  return ~value;
}

std::string pngChunk(const std::string& name, const std::string& data) {
  Out out;
  out.s32(std::int64_t(data.size())).raw(name + data);
  return out.s32(crc(name + data)).body();
}

// An uncompressed PNG: a coloured oval with an eye, so that a monster can be told from the ground.
std::string drawnOval(int width, int height, int frame) {
  std::string pixels;
  for (int y = 0; y < height; y++) {
    pixels.push_back(0);
    for (int x = 0; x < width; x++) {
      const int dx = (2 * x - width) * height, dy = (2 * y - height) * width, r = width * height;
      const bool inside = std::int64_t{dx} * dx + std::int64_t{dy} * dy < std::int64_t{r} * r;
      const bool eye = x > width * 2 / 3 && x < width * 5 / 6 && y > height / 4 && y < height / 2;
      const int red = frame == 2 ? 230 : 120, shade = eye ? 255 : 90 + 20 * frame;
      for (const int part : {eye ? 255 : red, shade, shade, inside ? 255 : 0}) pixels.push_back(char(part));
    }
  }
  std::uint32_t a = 1, b = 0;
  for (const char c : pixels) a = (a + std::uint8_t(c)) % 65521, b = (b + a) % 65521;

  std::string packed = "\x78\x01";
  for (std::size_t at = 0; at < pixels.size(); at += 65535) {
    const std::string part = pixels.substr(at, 65535);
    const int length = int(part.size());
    packed.push_back(at + 65535 >= pixels.size() ? 1 : 0);
    for (const int v : {length, ~length}) packed.push_back(char(v)), packed.push_back(char(v >> 8));
    packed += part;
  }
  const std::string head = Out().s32(width).s32(height).u8(8).u8(6).u8(0).u8(0).u8(0).body();
  return "\x89PNG\r\n\x1a\n" + pngChunk("IHDR", head) +
         pngChunk("IDAT", packed + Out().s32(std::int64_t(b) << 16 | a).body()) + pngChunk("IEND", "");
}

std::string builtPicture(const Game& game, int zoom, const std::string& name) {
  const std::string path = game.pictures + "/x" + std::to_string(zoom) + "/" + name + ".png";
  return std::filesystem::exists(path) ? readFile(path) : "";
}

// A boss has one picture with four poses: two for walking, one for being hurt, one for attacking. The client shows
// frame 10 when a boss is hurt or dies, so frames 4 to 9 only fill the gap.
Out& writeBossFrames(Out& out) {
  constexpr int frameWidth = 68, frameHeight = 48, hurt = 2, strike = 3;
  const auto frames = [&out](std::initializer_list<int> list) {
    out.u8(int(list.size()));
    for (const int frame : list) out.u8(frame);
  };
  out.flag(true);
  frames({0, 0, 0, 1, 1, 1});
  out.u8(2);
  for (int attack = 0; attack < 2; attack++) frames({0, 1, strike, strike});
  out.s32(1).s8(frameCount);
  for (int pose = 0; pose < frameCount; pose++)
    out.s8(pose).u8(pose % 2 * frameWidth).u8(pose / 2 * frameHeight).u8(frameWidth).u8(frameHeight);
  constexpr int poses[] = {0, 1, hurt, strike, 0, 0, 0, 0, 0, 0, hurt};
  out.s16(int(std::size(poses)));
  for (const int pose : poses) out.s8(1).s16(-frameWidth / 2).s16(-frameHeight).s8(pose);
  return out;
}

void onMobPictures(Game& game, Session& session, Reader& in) {
  const int id = in.s16();
  if (id < 0 || id >= int(game.content.mobs.size())) return;
  const MobKind& kind = game.content.mobs[std::size_t(id)];
  Out out(Cmd::MobPictures);
  const int pictures = kind.boss ? 1 : frameCount;
  out.s16(id).s8(kind.hovers).u8(pictures);
  for (int frame = 0; frame < pictures; frame++) {
    const std::string picture = builtPicture(game, session.zoom, "mob/" + kind.picture + "_" + std::to_string(frame));
    out.block(picture.empty() ? drawnOval(32 * session.zoom, 28 * session.zoom, frame) : picture);
  }
  session.send(kind.boss ? writeBossFrames(out) : out.flag(false).s32(0));
}

void onIcon(Game& game, Session& session, Reader& in) {
  const int id = in.s32();
  const std::string picture = builtPicture(game, session.zoom, "Small" + std::to_string(id));
  if (!picture.empty()) session.send(Out(Cmd::SmallImage).s32(id).block(picture));
}

const AnytimeHandlers rows{{Cmd::MobPictures, onMobPictures}, {Cmd::SmallImage, onIcon}};

}  // namespace
}  // namespace practice
