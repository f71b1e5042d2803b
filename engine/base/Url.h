#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Names and values in their order; a name may come again.
using UrlFields = std::vector<std::pair<std::string, std::string>>;

std::string EscapeUrl(std::string_view text);        // a blank becomes "+"
std::string EscapeUrlPart(std::string_view text);    // a blank becomes "%20"
std::string UnescapeUrl(std::string_view text);      // "+" becomes a blank; what is no escape stays
std::string UnescapeUrlPart(std::string_view text);  // "+" stays

std::string WriteUrlFields(const UrlFields& fields);
UrlFields ReadUrlFields(std::string_view text);
UrlFields QueryOf(std::string_view url);

bool IsWebAddress(std::string_view url);  // http or https, with a host

}  // namespace Engine
