#pragma once
// Reads the data files: rows of cells that are separated by "|". Lines that start with "#" are comments.

#include <string>
#include <string_view>
#include <vector>

namespace practice {

std::vector<std::string> splitText(std::string_view text, char separator);  // trimmed, no empty pieces
int wholeNumber(std::string_view text);                                     // throws std::runtime_error if it is none

struct Row {
  std::string where;  // file and line, for error texts
  std::vector<std::string> cells;

  const std::string& text(std::size_t column) const;
  int number(std::size_t column) const;
  std::vector<std::string> list(std::size_t column) const { return splitText(text(column), ' '); }
};

std::vector<Row> readTable(const std::string& path);
std::string readFile(const std::string& path);  // throws when it can't be read

}  // namespace practice
