/*
 * Takes secrets out of text in two ways that share the list SecretNames. WithoutSecrets looks for
 * the names anywhere in a text and puts stars in place of the value that ValueAfter finds behind
 * them. WithoutSecretFields splits the query of an address and drops whole fields, and there the
 * name must match in full.
 */
#include "game/foundation/logging/WithoutSecrets.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/Text.h"
#include "engine/base/Url.h"

namespace {

constexpr std::array<std::string_view, 5> SecretNames{"access_token", "token", "refresh_token", "client_secret",
                                                      "password"};

// Where the value begins that belongs to a name which ends at `at`: name=value, name%3Dvalue, "name": "value".
std::size_t ValueAfter(std::string_view text, std::size_t at) {
  const std::string_view rest = text.substr(at);
  if (rest.starts_with('=')) return at + 1;
  if (rest.starts_with("%3D") || rest.starts_with("%3d")) return at + 3;
  const std::size_t colon = text.find_first_not_of("\\\" ", at);
  // A JSON key has at least its closing quote before the colon, so a colon straight after the name
  // doesn't count.
  if (colon == at || colon == std::string_view::npos || text[colon] != ':') return std::string_view::npos;
  return text.find_first_not_of("\\\" ", colon + 1);
}

}  // namespace

std::string WithoutSecrets(std::string_view text) {
  std::string masked(text);
  for (const std::string_view name : SecretNames) {
    for (std::size_t at = masked.find(name); at != std::string::npos; at = masked.find(name, at + 1)) {
      const std::size_t start = ValueAfter(masked, at + name.size());
      if (start == std::string::npos) continue;
      // A quoted value runs to the next quote and may hold spaces or &. A bare one ends sooner:
      // token=abc&x=1 becomes token=***&x=1.
      const char* ends = masked[start - 1] == '"' ? "\"" : "&#\"'<> \t\r\n";
      masked.replace(start, std::min(masked.find_first_of(ends, start), masked.size()) - start, "***");
    }
  }
  return masked;
}

std::string WithoutSecretFields(std::string_view url) {
  const std::size_t end = std::min(url.find('#'), url.size());
  const std::size_t question = url.find('?');
  // Also true without any ?, as npos is the largest value. A ? behind the # belongs to the
  // fragment.
  if (question >= end) return std::string(url);
  std::vector<std::string> fields = Engine::Split(url.substr(question + 1, end - question - 1), "&");
  std::erase_if(fields, [](const std::string& field) {
    // Unescaped first, so that %74oken counts as token.
    return std::ranges::find(SecretNames, Engine::UnescapeUrl(field.substr(0, field.find('=')))) != SecretNames.end();
  });
  const std::string query = fields.empty() ? "" : "?" + Engine::Join(fields, "&");
  return std::string(url.substr(0, question)).append(query).append(url.substr(end));
}
