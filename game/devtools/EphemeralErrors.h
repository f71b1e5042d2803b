#pragma once

#include <string>
#include <string_view>

// What a line of the recent errors says before the error, so that a picture of the screen tells whose it was.
namespace EphemeralErrors {

std::string AddGoldCandidateIfNecessary(std::string message, std::string_view version);  // "GC3 - "
std::string AddIdAndServerIfNecessary(std::string message);                              // "#M1234 - "
std::string AddBranchNameIfNecessary(std::string message);

}  // namespace EphemeralErrors
