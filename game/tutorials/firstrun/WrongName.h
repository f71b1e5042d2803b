#pragma once

#include <exception>
#include <optional>
#include <string>

// The free name that the server proposes when it refuses one, as taken or too short; none for any other error.
std::optional<std::string> NameProposedInsteadOf(const std::exception_ptr& error);
