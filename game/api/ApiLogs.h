#pragma once

#include <string>
#include <string_view>

// The log lines of requests. No address is written with the player's tokens in it.
namespace APILogs {

void Error(std::string_view message, std::string_view url = {});
void WithUrl(std::string_view message, std::string_view url);

}  // namespace APILogs
