// Draws the SVG files of a folder as PNG files for the zoom levels 1 to 4: draw_art res/art build/res
//
// res/art/hd/btnl.svg becomes build/res/x1/hd/btnl.png ... x4/hd/btnl.png. The size is the width and height of the SVG
// file times the zoom. Only changed files are drawn again, or all if this program has changed. The library that draws
// them doesn't support use, clipPath, mask, filter and text, and the ends of a gradient must be percentages
// (x2="0%" y2="100%").
//
// A file "variants.txt" in any folder lists pictures that are made from others, one in each line. The names of pictures
// are relative to that folder. The source may be the target of an earlier line:
//
//   target source [from=to ...] [size=WxH] [zoom=N]
//
//   from=to    replaces every "from" in the text of the source with "to", for another colour or angle
//   size=WxH   the size at zoom 1, if it differs from that of the source
//   zoom=N     makes the picture only for this zoom level
//   {a..b}     in target, source or a "to": makes a picture for each number; several ranges count up together
#include <SDL_image.h>
#include <cstdlib>
#include <iterator>
#include <memory>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr int largestZoom = 4;

using Replacements = std::vector<std::pair<std::string, std::string>>;

struct Picture {
  fs::path source;
  fs::file_time_type changed;
  std::vector<Replacements> replace;  // applied in order; a variant of a variant may have two lists
  int width = 0, height = 0;          // 0: the size of the source
};

using Pictures = std::map<std::pair<int, std::string>, Picture>;  // by zoom and name

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't read it");
  return {std::istreambuf_iterator<char>(file), {}};
}

// Makes all replacements in one pass, so that two colours can be swapped.
std::string replaced(const std::string& text, const Replacements& changes) {
  std::string result;
  for (std::size_t at = 0; at < text.size();) {
    const std::pair<std::string, std::string>* found = nullptr;
    for (auto& change : changes)
      if (!found && text.compare(at, change.first.size(), change.first) == 0) found = &change;
    result += found ? found->second : text.substr(at, 1);
    at += found ? found->first.size() : 1;
  }
  return result;
}

int sizeAttribute(const std::string& svg, const std::string& name) {
  auto root = svg.find("<svg"), end = svg.find('>', root);
  auto at = svg.find(" " + name + "=\"", root);
  if (root == svg.npos || at == svg.npos || at > end) throw std::runtime_error("no " + name);
  double value = std::atof(svg.c_str() + at + name.size() + 3);
  if (value < 1 || value > 4096 || value != std::floor(value)) throw std::runtime_error("odd " + name);
  return static_cast<int>(value);
}

struct SurfaceCloser {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceCloser>;

Surface rasterise(const std::string& svg, int width, int height) {
  Surface drawn(IMG_LoadSizedSVG_RW(SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size())), width, height));
  if (!drawn) throw std::runtime_error(IMG_GetError());
  Surface result(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!result) throw std::runtime_error(SDL_GetError());
  return result;
}

// Makes a picture smaller. Every new pixel is the mean of the old ones that it covers, weighted by their opacity.
Surface shrink(const SDL_Surface& from, int width, int height) {
  Surface to(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
  if (!to) throw std::runtime_error(SDL_GetError());
  auto pixel = [](const SDL_Surface& s, int x, int y) { return static_cast<Uint8*>(s.pixels) + y * s.pitch + x * 4; };
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      int left = x * from.w / width, right = std::max(left + 1, (x + 1) * from.w / width);
      int top = y * from.h / height, bottom = std::max(top + 1, (y + 1) * from.h / height);
      unsigned sum[4] = {};
      for (int v = top; v < bottom; ++v)
        for (int u = left; u < right; ++u) {
          const Uint8* p = pixel(from, u, v);
          for (int i = 0; i < 3; ++i) sum[i] += p[i] * p[3];
          sum[3] += p[3];
        }
      unsigned count = (right - left) * (bottom - top);
      Uint8* p = pixel(*to, x, y);
      for (int i = 0; i < 3; ++i) p[i] = sum[3] ? static_cast<Uint8>((sum[i] + sum[3] / 2) / sum[3]) : 0;
      p[3] = static_cast<Uint8>((sum[3] + count / 2) / count);
    }
  return to;
}

void draw(const Picture& picture, int zoom, const fs::path& target) {
  std::string svg = readFile(picture.source);
  for (auto& changes : picture.replace) svg = replaced(svg, changes);
  int width = sizeAttribute(svg, "width"), height = sizeAttribute(svg, "height");
  // The library draws small pictures badly. Draw a larger one and shrink it.
  int fine = zoom == 4 ? 4 : zoom == 3 ? 6 : 4;
  if (width * height < 256 * 256) fine *= 2;
  Surface large = rasterise(svg, width * fine, height * fine);
  Surface small =
      shrink(*large, (picture.width ? picture.width : width) * zoom, (picture.height ? picture.height : height) * zoom);
  fs::create_directories(target.parent_path());
  if (IMG_SavePNG(small.get(), target.c_str()) != 0) throw std::runtime_error(IMG_GetError());
}

void addPicture(Pictures& pictures, const std::string& name, const Picture& picture, int onlyZoom) {
  for (int zoom = 1; zoom <= largestZoom; ++zoom)
    if (!onlyZoom || zoom == onlyZoom) pictures[{zoom, name}] = picture;
}

// Returns "tile4" for "tile{3..5}" and step 1. A text without a range stays as it is. Raises steps to the length of the
// range.
std::string expandRange(const std::string& text, int step, int& steps) {
  auto open = text.find('{'), dots = text.find("..", open), close = text.find('}', open);
  if (open == text.npos || dots == text.npos || close == text.npos) return text;
  int first = std::atoi(text.c_str() + open + 1), last = std::atoi(text.c_str() + dots + 2);
  steps = std::max(steps, last - first + 1);
  return text.substr(0, open) + std::to_string(first + step) + text.substr(close + 1);
}

void readVariant(Pictures& pictures, const std::string& line, const fs::path& list, const fs::path& art) {
  int steps = 1;
  for (int step = 0; step < steps; ++step) {
    std::istringstream words(line);
    std::string target, source, word;
    if (!(words >> target >> source)) return;
    auto nameOf = [&](const std::string& text) {
      return (list.parent_path() / expandRange(text, step, steps)).lexically_normal().lexically_relative(art).string();
    };
    auto known = pictures.find({largestZoom, nameOf(source)});
    if (known == pictures.end()) throw std::runtime_error("no " + nameOf(source));
    Picture picture = known->second;
    Replacements changes;
    int zoom = 0;
    while (words >> word) {
      auto equals = word.find('=');
      if (equals == word.npos || equals == 0) throw std::runtime_error("not from=to: " + word);
      std::string from = word.substr(0, equals), to = expandRange(word.substr(equals + 1), step, steps);
      if (from == "zoom") zoom = std::atoi(to.c_str());
      else if (from == "size") std::sscanf(to.c_str(), "%dx%d", &picture.width, &picture.height);
      else changes.emplace_back(from, to);
    }
    if (!changes.empty()) picture.replace.push_back(changes);
    picture.changed = std::max(picture.changed, fs::last_write_time(list));
    addPicture(pictures, nameOf(target), picture, zoom);
  }
}

std::vector<std::string> failures;

void addFailure(const fs::path& where, const std::exception& error) {
  failures.push_back(where.string() + ": " + error.what());
}

Pictures findPictures(const fs::path& art) {
  Pictures pictures;
  std::vector<fs::path> lists;
  for (auto& entry : fs::recursive_directory_iterator(art)) {
    const fs::path& path = entry.path();
    if (path.filename() == "variants.txt") lists.push_back(path);
    if (path.extension() != ".svg") continue;
    addPicture(pictures, path.lexically_relative(art).replace_extension().string(), {path, entry.last_write_time()}, 0);
  }
  // Read the lists of outer folders first, because the lists further in may use their pictures.
  std::ranges::sort(lists, {}, [](const fs::path& list) { return std::pair(list.string().size(), list); });
  for (auto& list : lists) {
    std::ifstream file(list);
    for (std::string line; std::getline(file, line);) try {
        if (!line.starts_with('#')) readVariant(pictures, line, list, art);
      } catch (const std::exception& error) {
        addFailure(list, error);
      }
  }
  return pictures;
}

struct Job {
  const Picture* picture;
  int zoom;
  fs::path target;
  std::string failure;
};

}  // namespace

int main(int count, char** words) {
  if (count != 3) {
    std::fprintf(stderr, "usage: draw_art FOLDER_OF_SVG_FILES RESOURCE_FOLDER\n");
    return 2;
  }
  fs::path art = words[1], res = words[2];
  auto toolChanged = fs::last_write_time("/proc/self/exe");

  Pictures pictures = findPictures(art);
  std::vector<Job> jobs;
  for (auto& [key, picture] : pictures) {
    fs::path target = res / ("x" + std::to_string(key.first)) / (key.second + ".png");
    std::error_code missing;
    auto drawn = fs::last_write_time(target, missing);
    if (missing || drawn < picture.changed || drawn < toolChanged) jobs.push_back({&picture, key.first, target, ""});
  }

  if (!jobs.empty()) std::printf("%zu pictures to draw\n", jobs.size());
  std::atomic<std::size_t> next = 0;
  auto work = [&] {
    for (std::size_t i; (i = next++) < jobs.size();) try {
        draw(*jobs[i].picture, jobs[i].zoom, jobs[i].target);
      } catch (const std::exception& error) {
        jobs[i].failure = error.what();
      }
  };
  {
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
  }

  for (auto& job : jobs)
    if (!job.failure.empty()) addFailure(job.target, std::runtime_error(job.failure));
  for (auto& failure : failures) std::fprintf(stderr, "%s\n", failure.c_str());
  return failures.empty() ? 0 : 1;
}
