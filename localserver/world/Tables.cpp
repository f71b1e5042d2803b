/*
 * Reads the comma-separated tables that the world is built from. ReadTable splits a file into
 * lines and ReadRow splits each line into cells; Whole and Fraction then turn single cells into
 * numbers. A file that can't be read or a cell that is no number throws.
 */
#include "localserver/world/Tables.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

namespace Local {
namespace {

constexpr const char* DataFolder = "localserver/data";

// Commas between quotes belong to the cell: a,"b,c" gives the two cells a and b,c. A line has at
// least one cell, and an empty one wherever two commas meet.
Cells ReadRow(std::string_view line) {
  Cells row(1);
  bool isQuoted = false;
  char previous = 0;
  for (const char character : line) {
    if (character == '"') {
      if (!isQuoted && previous == '"') row.back() += '"';  // written twice it stands for itself
      isQuoted = !isQuoted;
    } else if (character == ',' && !isQuoted) {
      row.emplace_back();
    } else {
      row.back() += character;
    }
    previous = character;
  }
  return row;
}

}  // namespace

std::vector<Cells> ReadTable(const char* name) {
  const Engine::Path file = Engine::Path(DataFolder) / name;
  const auto content = Engine::ReadFile(file);
  if (!content) throw std::runtime_error("The local server can't read " + file.string());
  std::vector<Cells> rows;
  // Lines are split before quotes are looked at, so a cell can't contain a line break. Empty lines
  // are dropped.
  for (const std::string& line : Engine::Split(*content, "\n")) {
    if (!line.empty()) rows.push_back(ReadRow(line));
  }
  rows.erase(rows.begin());  // the heads of the columns
  return rows;
}

std::vector<std::string> TablesIn(const char* folder) {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(Engine::Path(DataFolder) / folder)) {
    // The folder stays in front of the name, so each result can be handed to ReadTable.
    names.push_back((folder / file.path().filename()).string());
  }
  // The file system gives its entries in no particular order.
  std::ranges::sort(names);
  return names;
}

int Whole(const std::string& text) { return Engine::ParseInt32(text).value(); }
float Fraction(const std::string& text) { return Engine::ParseFloat(text).value(); }

}  // namespace Local
