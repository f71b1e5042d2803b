#pragma once

#include <string>
#include <vector>

namespace Local {

// The lines of a file in localserver/data/, without the heads of its columns.
using Cells = std::vector<std::string>;
std::vector<Cells> ReadTable(const char* name);
// The names of all in one of its folders, in order.
std::vector<std::string> TablesIn(const char* folder);

int Whole(const std::string& text);
float Fraction(const std::string& text);

}  // namespace Local
