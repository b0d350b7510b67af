/*
 * Checks the picture and sound files that the program uses, and the tool that draws the pictures.
 * The finished files are looked up in the res folder near the test program, while the lists of
 * expected pictures are read relative to the working directory, so the tests must start in the
 * folder that contains tests/pictures. Sizes come from the header of a PNG file, without decoding
 * the picture. The last test runs the tool on small sources of its own and leaves res alone.
 */
#include <gtest/gtest.h>
#include <unistd.h>
#include <iterator>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

namespace {

// Two levels above the running program: /p/build/tests gives /p/res. /proc/self/exe exists on
// Linux and doesn't depend on the working directory.
const std::filesystem::path res = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "res";

struct Size {
  int width = 0, height = 0;
};

// A PNG file has its width at byte 16 and its height at byte 20. A missing file leaves the zeros
// in head and so gives width 0, which checkList() reports.
Size pngSize(const std::filesystem::path& path) {
  unsigned char head[24] = {};
  std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
  // The high byte comes first: 00 00 00 1B is 27.
  auto number = [&](int at) { return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]; };
  return {number(16), number(20)};
}

void checkList(const std::filesystem::path& path) {
  std::ifstream list(path);
  for (std::string line; std::getline(list, line);) {
    std::istringstream words(line);
    std::string name, width, height;
    // Skips comments and lines with fewer than three words.
    if (line.starts_with('#') || !(words >> name >> width >> height)) continue;
    for (int zoom = 1; zoom <= 4; ++zoom) {
      Size size = pngSize(res / ("x" + std::to_string(zoom)) / (name + ".png"));
      EXPECT_GT(size.width, 0) << name << " is missing at zoom " << zoom;
      // The list has sizes for zoom 1, so a width of 10 must be 30 at zoom 3. "*" accepts any size
      // and must not reach stoi(), which would throw.
      EXPECT_EQ(size.width, width == "*" ? size.width : std::stoi(width) * zoom) << name;
      EXPECT_EQ(size.height, height == "*" ? size.height : std::stoi(height) * zoom) << name;
    }
  }
}

TEST(Pictures, ListedPicturesExistForEveryZoom) {
  for (auto& list : std::filesystem::directory_iterator("tests/pictures")) checkList(list.path());
}

// A missing sound would only be noticed as silence. A click must be short, or it ends long after the tap.
TEST(Sounds, AllAreMadeAndTheClickIsShort) {
  for (int id = 0; id < 34; ++id)
    EXPECT_TRUE(std::filesystem::exists(res / "music" / (std::to_string(id) + ".wav"))) << id;
  // The limit is 44100 / 5 = 8820 bytes, including the file's header.
  EXPECT_LT(std::filesystem::file_size(res / "music/1.wav"), 22050 * 2 / 5);
}

// Draws pictures in a folder that only this test uses. A picture that has changed must be drawn again, and so must the
// pictures that are made from it.
TEST(Pictures, VariantsFollowTheirSource) {
  const auto folder = std::filesystem::temp_directory_path() / ("pelq_art_" + std::to_string(getpid()));
  const auto art = folder / "art", out = folder / "res";
  std::filesystem::create_directories(art);
  // The temporary stream closes the file at the end of the statement, before the tool reads it.
  auto write = [&](const char* name, const std::string& text) { std::ofstream(art / name) << text; };
  auto square = [](const std::string& color) {
    return R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"><rect width="4" height="4" fill=")" + color +
           R"("/></svg>)";
  };
  auto draw = [&] {
    const auto tool = res.parent_path() / "tools/draw_art";
    return std::system((tool.string() + " " + art.string() + " " + out.string() + " > /dev/null").c_str());
  };
  auto bytes = [&](const char* name) {
    std::ifstream file(out / "x2" / name, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
  };

  write("red.svg", square("#ff0000"));
  write("green.svg", square("#00ff00"));
  write("blue.svg", square("#0000ff"));
  // A chain of two steps: a1 and a2 are red turned green, and b is a2 turned blue. large is 9
  // wide, so 27 at zoom 3.
  write("variants.txt", "a{1..2} red #ff0000=#00ff00\nb a2 #00ff00=#0000ff\nlarge red size=9x5\n");
  ASSERT_EQ(draw(), 0);
  EXPECT_EQ(bytes("a1.png"), bytes("green.png"));
  EXPECT_EQ(bytes("b.png"), bytes("blue.png"));
  EXPECT_EQ(pngSize(out / "x3/large.png").width, 27);

  // Yellow contains none of the replaced colours, so b must now come out yellow instead of blue.
  write("red.svg", square("#ffff00"));
  // Makes the source clearly newer than the drawn picture, even if both were written within the
  // same tick of the file system's clock.
  std::filesystem::last_write_time(art / "red.svg",
                                   std::filesystem::last_write_time(out / "x4/b.png") + std::chrono::seconds(1));
  ASSERT_EQ(draw(), 0);
  EXPECT_NE(bytes("b.png"), bytes("blue.png"));
  std::filesystem::remove_all(folder);
}

}  // namespace
