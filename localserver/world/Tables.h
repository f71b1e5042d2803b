#pragma once

#include <string>
#include <vector>

namespace Local {

// The lines of a file in localserver/data/, without the heads of its columns.
using Cells = std::vector<std::string>;
std::vector<Cells> ReadTable(const char* name);

int Whole(const std::string& text);
float Fraction(const std::string& text);

}  // namespace Local
