#include "port/resources.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {
constexpr const char* extensions[] = {"", ".png", ".ttf", ".otf", ".wav", ".txt", ".jpg", ".bmp"};

// Returns the folder that the variable PELQ_RES names, if it is set, otherwise the folders "res" beside the program and
// above it. The outermost comes first, so that a file in the source tree replaces the one that the build has made.
std::vector<fs::path> findFolders() {
  if (const char* given = std::getenv("PELQ_RES")) return {given};
  std::vector<fs::path> found;
  std::error_code failed;
  fs::path folder = fs::read_symlink("/proc/self/exe", failed).parent_path();
  for (int up = 0; up < 4 && folder.has_relative_path(); up++, folder = folder.parent_path())
    if (fs::is_directory(folder / "res", failed)) found.insert(found.begin(), folder / "res");
  return found;
}
}  // namespace

std::optional<port::Bytes> resources::read(std::string_view path) {
  static const std::vector<fs::path> folders = findFolders();
  while (path.starts_with('/')) path.remove_prefix(1);
  if (path.starts_with("res/")) path.remove_prefix(4);
  if (path.find("..") != path.npos) return {};
  for (auto& folder : folders)
    for (auto* extension : extensions) {
      const fs::path file = folder / (std::string(path) + extension);
      std::error_code failed;
      if (!fs::is_regular_file(file, failed)) continue;
      std::ifstream in(file, std::ios::binary);
      port::Bytes bytes(fs::file_size(file, failed));
      if (!failed && in.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()))) return bytes;
    }
  return {};
}
