/*
 * Checks the listed pictures in the folders x1 to x4: each must exist as a PNG, and its size must
 * be the listed one times the zoom.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

namespace {

const std::filesystem::path res = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "res";

struct Size {
  int width = 0, height = 0;
};

// A PNG file has its width and height as big-endian numbers at bytes 16 and 20. A missing file
// leaves the zeros, so its size is 0 x 0.
Size pngSize(const std::filesystem::path& path) {
  unsigned char head[24] = {};
  std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
  auto number = [&](int at) { return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]; };
  return {number(16), number(20)};
}

void checkList(const std::filesystem::path& path) {
  std::ifstream list(path);
  for (std::string line; std::getline(list, line);) {
    std::istringstream words(line);
    std::string name, width, height;
    if (line.starts_with('#') || !(words >> name >> width >> height)) continue;
    for (int zoom = 1; zoom <= 4; ++zoom) {
      Size size = pngSize(res / ("x" + std::to_string(zoom)) / (name + ".png"));
      EXPECT_GT(size.width, 0) << name << " is missing at zoom " << zoom;
      // An asterisk accepts any size. A listed 20 means 60 pixels at zoom 3.
      EXPECT_EQ(size.width, width == "*" ? size.width : std::stoi(width) * zoom) << name;
      EXPECT_EQ(size.height, height == "*" ? size.height : std::stoi(height) * zoom) << name;
    }
  }
}

TEST(Pictures, ThoseTheScreensCountOnAreDrawnForEveryZoom) {
  for (auto& list : std::filesystem::directory_iterator("tests/pictures")) checkList(list.path());
}

}  // namespace
