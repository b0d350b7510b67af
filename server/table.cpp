/*
 * Turns text files into rows of trimmed cells and cells into numbers. readTable() gets the whole
 * file from readFile(), then cuts it into lines and each line at its bars. A row remembers its
 * file and line, so a missing cell or a bad number is reported with its place, but only when a
 * caller asks for that cell.
 */
#include "table.h"

#include <charconv>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace practice {
namespace {

std::string_view trimmed(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t\r");
  // Text of nothing but blanks has no last character to measure to.
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

std::vector<std::string> splitText(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  while (!text.empty()) {
    const std::size_t end = text.find(separator);
    const std::string_view piece = trimmed(text.substr(0, end));
    if (!piece.empty()) pieces.emplace_back(piece);
    if (end == std::string_view::npos) break;
    text.remove_prefix(end + 1);
  }
  return pieces;
}

int wholeNumber(std::string_view text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The second test rejects text after the digits, as in "12x".
  if (error != std::errc() || end != text.data() + text.size()) {
    throw std::runtime_error("not a number: '" + std::string(text) + "'");
  }
  return value;
}

const std::string& Row::text(std::size_t column) const {
  if (column >= cells.size()) throw std::runtime_error(where + ": a cell is missing");
  return cells[column];
}

int Row::number(std::size_t column) const {
  try {
    return wholeNumber(text(column));
  } catch (const std::runtime_error& e) {
    throw std::runtime_error(where + ": " + e.what());
  }
}

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't read " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<Row> readTable(const std::string& path) {
  std::istringstream lines(readFile(path));
  std::vector<Row> rows;
  std::string line;
  // Skipped lines are counted too, so error texts show the real line number.
  for (int number = 1; std::getline(lines, line); number++) {
    if (line.empty() || line[0] == '#') continue;
    Row row{path + ":" + std::to_string(number), {}};
    std::string_view rest = line;
    for (;;) {
      const std::size_t bar = rest.find('|');
      // Empty cells are kept, unlike in splitText(), so that columns don't shift: "a||c" gives
      // three cells.
      row.cells.emplace_back(trimmed(rest.substr(0, bar)));
      if (bar == std::string_view::npos) break;
      rest.remove_prefix(bar + 1);
    }
    rows.push_back(std::move(row));
  }
  return rows;
}

}  // namespace practice
