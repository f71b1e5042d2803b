#pragma once

#include <string>
#include <string_view>

// What views show for something that is missing.
namespace ViewRelatedExtensions {

inline constexpr std::string_view NAView = "N/A";

// The same, and logs which type ("Models.Dollars") a view missed.
std::string NAViewNullRef(std::string_view type);

}  // namespace ViewRelatedExtensions
