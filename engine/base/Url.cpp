/*
 * Escapes and unescapes text for URLs, and turns lists of fields into query text and back. The
 * public pairs share one routine in each direction and differ only in how a blank and a "+" are
 * treated. Writing escapes names and values before joining them, and reading splits before it
 * unescapes, so a "&" or "=" inside a value survives the round trip.
 */
#include "engine/base/Url.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

// Works byte by byte, so a character outside ASCII becomes several escapes: "é" is the bytes C3 A9
// and gives "%C3%A9".
std::string Escape(std::string_view text, std::string_view blank) {
  std::string escaped;
  for (const char c : text) {
    const bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                       c == '_' || c == '.' || c == '~';
    if (plain) {
      escaped += c;
    } else if (c == ' ') {
      escaped += blank;
    } else {
      escaped += '%';
      // Without the cast a signed char above 127 would give a negative index.
      escaped += "0123456789ABCDEF"[static_cast<unsigned char>(c) >> 4];
      escaped += "0123456789ABCDEF"[c & 15];
    }
  }
  return escaped;
}

bool IsHexDigit(char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F'); }

std::string Unescape(std::string_view text, char plus) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Both digits must be there: "%41" gives "A", while "%4" at the end and "%zz" are copied as
    // they stand.
    if (text[i] == '%' && i + 2 < text.size() && IsHexDigit(text[i + 1]) && IsHexDigit(text[i + 2])) {
      plain += static_cast<char>(*ParseHex(text.substr(i + 1, 2)));
      i += 2;
    } else {
      plain += text[i] == '+' ? plus : text[i];
    }
  }
  return plain;
}

// From behind the "?" up to the "#".
std::string_view QueryText(std::string_view url) {
  url = url.substr(0, url.find('#'));
  const std::size_t start = url.find('?');
  return start == std::string_view::npos ? std::string_view() : url.substr(start + 1);
}

}  // namespace

std::string EscapeUrl(std::string_view text) { return Escape(text, "+"); }
std::string EscapeUrlPart(std::string_view text) { return Escape(text, "%20"); }
std::string UnescapeUrl(std::string_view text) { return Unescape(text, ' '); }
std::string UnescapeUrlPart(std::string_view text) { return Unescape(text, '+'); }

std::string WriteUrlFields(const UrlFields& fields) {
  std::string text;
  for (const auto& [name, value] : fields) {
    // Even a field with empty name and value writes "=", so the text is empty only before the
    // first one.
    if (!text.empty()) text += '&';
    text += EscapeUrl(name) + '=' + EscapeUrl(value);
  }
  return text;
}

UrlFields ReadUrlFields(std::string_view text) {
  UrlFields fields;
  for (const std::string& field : Split(text, "&")) {
    if (field.empty()) continue;
    // Without "=" the whole field is the name: for "ab" both places are limited to 2, which leaves
    // an empty value.
    const std::size_t equals = std::min(field.find('='), field.size());
    const std::string_view value = std::string_view(field).substr(std::min(equals + 1, field.size()));
    fields.emplace_back(UnescapeUrl(std::string_view(field).substr(0, equals)), UnescapeUrl(value));
  }
  return fields;
}

UrlFields QueryOf(std::string_view url) { return ReadUrlFields(QueryText(url)); }

bool IsWebAddress(std::string_view url) {
  const std::string start = ToLower(url.substr(0, 8));
  const std::size_t scheme = start.starts_with("https://") ? 8 : start.starts_with("http://") ? 7 : 0;
  if (scheme == 0 || url.size() == scheme || std::string_view("/?#").find(url[scheme]) != std::string_view::npos) {
    return false;
  }
  // Refuses blanks and control characters; the cast lets the bytes of UTF-8 characters pass where
  // char is signed.
  return std::all_of(url.begin(), url.end(), [](char c) { return static_cast<unsigned char>(c) > ' ' && c != 127; });
}

}  // namespace Engine
