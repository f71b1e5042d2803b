/*
 * Works on UTF-8 text: measures and cuts it, changes case, compares, splits, fills in formats and
 * matches patterns. Plain byte work is done here, while what needs Unicode's tables goes to ICU,
 * through ToIcu and back through FromIcu; the case functions spare ASCII texts that trip. Places
 * in a text are counted in UTF-16 units, as ICU does, and EachCharacter relates these to bytes.
 * TextOrder and Regex build their ICU object once in the constructor and then only read it.
 */
#include "engine/base/Text.h"

#include <unicode/coll.h>
#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/regex.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

bool IsAscii(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](char c) { return static_cast<unsigned char>(c) < 0x80; });
}

icu::UnicodeString ToIcu(std::string_view text) {
  return icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
}

std::string FromIcu(const icu::UnicodeString& text) {
  std::string utf8;
  return text.toUTF8String(utf8);
}

std::size_t BytesOfCharacter(char lead) {
  // The first byte alone tells the length: 0xC3 begins two bytes, 0xE2 three. A stray byte from
  // 0x80 to 0xBF counts as one, so a walk gets on even in broken text.
  const auto byte = static_cast<unsigned char>(lead);
  return byte < 0xC0 ? 1 : byte < 0xE0 ? 2 : byte < 0xF0 ? 3 : 4;
}

// A character at a time: its first byte, the byte behind it, and its length in UTF-16 units.
template <class Visit>
void EachCharacter(std::string_view text, Visit visit) {
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t bytes = BytesOfCharacter(text[at]);
    // A character cut off by the end of the text is clipped, so no visitor reads past it.
    const std::size_t next = std::min(at + bytes, text.size());
    // Only characters of four bytes lie above U+FFFF and need a pair of units: U+1F600 counts 2, é
    // counts 1.
    if (!visit(at, next, bytes == 4 ? 2 : 1)) return;
    at = next;
  }
}

// Counts bytes, not characters: a no-break space (two bytes in UTF-8) and a blank give 3.
std::size_t SpaceAtStart(std::string_view text) {
  std::size_t end = 0;
  while (end < text.size()) {
    if (static_cast<unsigned char>(text[end]) < 0x80) {
      if (!u_isUWhiteSpace(text[end])) break;
      ++end;
      continue;
    }
    const std::size_t bytes = std::min(BytesOfCharacter(text[end]), text.size() - end);
    const icu::UnicodeString character = ToIcu(text.substr(end, bytes));
    if (!u_isUWhiteSpace(character.char32At(0))) break;
    end += bytes;
  }
  return end;
}

std::size_t SpaceAtEnd(std::string_view text) {
  std::size_t start = text.size();
  while (start > 0) {
    // Bytes behind the first of a character have 10 as their top bits. Stepping back over them
    // finds the first one, so that SpaceAtStart is asked about one whole character.
    std::size_t character = start - 1;
    while (character > 0 && (static_cast<unsigned char>(text[character]) & 0xC0) == 0x80) --character;
    if (SpaceAtStart(text.substr(character, start - character)) == 0) break;
    start = character;
  }
  return text.size() - start;
}

// Changes nothing but A to Z, whatever the C locale says. The two cases lie 32 apart: 'A' is 65,
// 'a' is 97.
char LowerAscii(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
char UpperAscii(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }

template <char Change(char)>
std::string EachAscii(std::string_view text) {
  std::string changed(text);
  std::transform(changed.begin(), changed.end(), changed.begin(), Change);
  return changed;
}

icu::UnicodeString WithoutMarks(const icu::UnicodeString& text) {
  UErrorCode status = U_ZERO_ERROR;
  // NFD takes é apart into e and an accent, the loop drops the accent, and NFC joins again what
  // was taken apart but kept, such as Korean syllables.
  const icu::UnicodeString apart = icu::Normalizer2::getNFDInstance(status)->normalize(text, status);
  icu::UnicodeString bare;
  for (int32_t i = 0; i < apart.length(); i = apart.moveIndex32(i, 1)) {
    if (u_charType(apart.char32At(i)) != U_NON_SPACING_MARK) bare.append(apart.char32At(i));
  }
  return icu::Normalizer2::getNFCInstance(status)->normalize(bare, status);
}

// Letters whose stroke or bond is no mark that could be taken off. Small ones only.
icu::UnicodeString WithPlainLetters(icu::UnicodeString text) {
  // The case has to be folded before this, so that Ø has become ø and is found. The text may grow,
  // as æ becomes two letters.
  constexpr std::pair<char16_t, const char16_t*> plain[] = {{u'ø', u"o"}, {u'ł', u"l"}, {u'đ', u"d"},  {u'ð', u"d"},
                                                            {u'ħ', u"h"}, {u'ı', u"i"}, {u'æ', u"ae"}, {u'œ', u"oe"}};
  for (const auto& [letter, typed] : plain) text.findAndReplace(icu::UnicodeString(letter), icu::UnicodeString(typed));
  return text;
}

std::string CaseFolded(std::string_view text) {
  // Meant for comparing, not for showing: ß becomes ss, so "Straße" equals "STRASSE". For ASCII
  // both ways give the same, so a text that went one way can be compared with one that went the
  // other.
  return IsAscii(text) ? EachAscii<LowerAscii>(text) : FromIcu(ToIcu(text).foldCase());
}

std::string FirstChanged(std::string_view text, std::string change(std::string_view)) {
  if (text.empty()) return "";
  // Hands over the whole first character, not its first byte. The result may be longer: ToUpper
  // makes "SS" of ß.
  const std::size_t first = std::min(BytesOfCharacter(text[0]), text.size());
  return change(text.substr(0, first)) + std::string(text.substr(first));
}

const icu::Collator& AsCollator(const std::shared_ptr<const void>& collator) {
  // The void pointer was made from an icu::Collator pointer in the constructor and must be cast
  // back to just that type. The shared_ptr still deletes it rightly, since it remembers its first
  // type.
  return *static_cast<const icu::Collator*>(collator.get());
}

const icu::RegexPattern& AsPattern(const std::shared_ptr<const void>& pattern) {
  return *static_cast<const icu::RegexPattern*>(pattern.get());
}

std::vector<std::string> GroupNamesOf(const icu::RegexPattern& pattern, std::string_view text) {
  std::vector<std::string> names;
  // ICU tells the number for a name but is not asked for a list, so the names are looked up in the
  // pattern's own text. The same three signs also begin a look-behind, (?<= or (?<!, whose
  // supposed name ICU refuses, and it is skipped.
  for (std::size_t at = text.find("(?<"); at != std::string_view::npos; at = text.find("(?<", at + 1)) {
    const std::string name(text.substr(at + 3, text.find('>', at) - at - 3));
    UErrorCode status = U_ZERO_ERROR;
    const int32_t number = pattern.groupNumberFromName(name.c_str(), -1, status);
    if (U_FAILURE(status)) continue;
    // Names stand at their group's number less one, with empty ones for groups without a name:
    // (a)(?<year>b) gives an empty name and "year". Groups behind the last named one have no
    // entry.
    names.resize(std::max<std::size_t>(names.size(), number));
    names[number - 1] = name;
  }
  return names;
}

// Walks the matches in order; `visit` says whether to go on.
template <class Visit>
void EachMatch(const icu::RegexPattern& pattern, const icu::UnicodeString& text, Visit visit) {
  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<icu::RegexMatcher> matcher(pattern.matcher(text, status));
  // The status is asked first because there may be no matcher if making it failed. An error during
  // the search ends the walk just as the last match does.
  while (U_SUCCESS(status) && matcher->find(status) && visit(*matcher)) {
  }
}

RegexMatch MatchAt(const icu::RegexMatcher& matcher, const std::vector<std::string>& names) {
  UErrorCode status = U_ZERO_ERROR;
  RegexMatch match;
  match.text = FromIcu(matcher.group(status));
  match.start = matcher.start(status);
  match.length = matcher.end(status) - match.start;
  // ICU's group 0 is the whole match, which is already in `text`; so groups[0] is ICU's group 1.
  for (int32_t group = 1; group <= matcher.groupCount(); ++group) {
    RegexMatch::Group& found = match.groups.emplace_back();
    if (group <= static_cast<int32_t>(names.size())) found.name = names[group - 1];
    // A start of -1 means that the group took no part, and its text stays unset: (a)|(b) on "b"
    // leaves the first group without a text. A group that matched nothing gets an empty one.
    if (matcher.start(group, status) >= 0) found.text = FromIcu(matcher.group(group, status));
  }
  return match;
}

}  // namespace

std::size_t Utf16Length(std::string_view text) {
  std::size_t length = 0;
  EachCharacter(text, [&](std::size_t, std::size_t, std::size_t units) {
    length += units;
    return true;
  });
  return length;
}

std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t count) {
  // The sum could wrap round when a caller asks for a huge count to mean the rest of the text.
  const std::size_t end = count > NotFound - start ? NotFound : start + count;
  std::string part;
  std::size_t place = 0;
  EachCharacter(text, [&](std::size_t from, std::size_t to, std::size_t units) {
    // A pair of units that either edge would split is left out: of a, U+1F600 and b, the first two
    // units give "a" and the two from 2 on give "b".
    if (place >= start && place + units <= end) part += text.substr(from, to - from);
    place += units;
    return place < end;
  });
  return part;
}

std::size_t Utf16IndexOf(std::string_view text, std::string_view part, std::size_t from) {
  std::size_t firstByte = text.size();
  std::size_t place = 0;
  EachCharacter(text, [&](std::size_t byte, std::size_t, std::size_t units) {
    if (place >= from) {
      firstByte = byte;
      return false;
    }
    place += units;
    return true;
  });
  // The text ended before `from`. A `from` equal to the length is still valid: the search then
  // starts at the very end, where only an empty part is found.
  if (place < from) return NotFound;
  const std::size_t found = text.find(part, firstByte);
  // The search gives a byte, the caller wants units: in "éa" the a is at byte 2 and at unit 1.
  return found == std::string_view::npos ? NotFound : Utf16Length(text.substr(0, found));
}

std::u16string ToUtf16(std::string_view text) {
  const icu::UnicodeString units = ToIcu(text);
  return {units.getBuffer(), static_cast<std::size_t>(units.length())};
}

std::string FromUtf16(std::u16string_view text) {
  // This constructor reads the caller's units where they are, without a copy; false says that no
  // zero has to follow them.
  return FromIcu(icu::UnicodeString(false, text.data(), static_cast<int32_t>(text.size())));
}

std::u32string ToCodePoints(std::string_view text) {
  const icu::UnicodeString units = ToIcu(text);
  std::u32string points;
  // Steps by whole characters, so a pair of units becomes one code point.
  for (int32_t i = 0; i < units.length(); i = units.moveIndex32(i, 1))
    points += static_cast<char32_t>(units.char32At(i));
  return points;
}

std::string FromCodePoint(char32_t codePoint) { return FromIcu(icu::UnicodeString(static_cast<UChar32>(codePoint))); }

std::string ToAscii(std::string_view text) {
  std::string ascii;
  EachCharacter(text, [&](std::size_t from, std::size_t to, std::size_t units) {
    if (to - from == 1) {
      ascii += static_cast<unsigned char>(text[from]) < 0x80 ? text[from] : '?';
    } else {
      // One mark for each UTF-16 unit, so that places counted in units still fit: é gives one,
      // U+1F600 gives two.
      ascii.append(units, '?');
    }
    return true;
  });
  return ascii;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  std::size_t from = 0;
  // An empty separator would be found at `from` again and again without end, so it leaves the text
  // in one piece. Empty pieces are kept: "a,,b" gives "a", "" and "b", and an empty text gives one
  // empty piece.
  for (std::size_t at; !separator.empty() && (at = text.find(separator, from)) != std::string_view::npos;) {
    pieces.emplace_back(text.substr(from, at - from));
    from = at + separator.size();
  }
  pieces.emplace_back(text.substr(from));
  return pieces;
}

std::vector<std::string> SplitWords(std::string_view text) {
  std::vector<std::string> words;
  std::string word;
  EachCharacter(text, [&](std::size_t from, std::size_t to, std::size_t) {
    const std::string_view character = text.substr(from, to - from);
    if (!IsBlank(character)) {
      word += character;
    } else if (!word.empty()) {
      // The exchange also empties `word` for the next one. A run of white space finds it empty and
      // adds nothing, so unlike Split this gives no empty pieces.
      words.push_back(std::exchange(word, {}));
    }
    return true;
  });
  if (!word.empty()) words.push_back(std::move(word));
  return words;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string text;
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    if (i > 0) text += separator;
    text += pieces[i];
  }
  return text;
}

std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view by) {
  // What is put in isn't searched again, so `by` may contain `what`: with "aa" for "a", "aba"
  // gives "aabaa".
  return what.empty() ? std::string(text) : Join(Split(text, what), by);
}

std::string Trim(std::string_view text) { return TrimStart(TrimEnd(text)); }
std::string TrimStart(std::string_view text) { return std::string(text.substr(SpaceAtStart(text))); }
std::string TrimEnd(std::string_view text) { return std::string(text.substr(0, text.size() - SpaceAtEnd(text))); }
bool IsBlank(std::string_view text) { return SpaceAtStart(text) == text.size(); }

std::string ToLower(std::string_view text) {
  return IsAscii(text) ? EachAscii<LowerAscii>(text) : FromIcu(ToIcu(text).toLower(icu::Locale::getRoot()));
}

std::string ToUpper(std::string_view text) {
  return IsAscii(text) ? EachAscii<UpperAscii>(text) : FromIcu(ToIcu(text).toUpper(icu::Locale::getRoot()));
}

std::string FirstToLower(std::string_view text) { return FirstChanged(text, ToLower); }
std::string FirstToUpper(std::string_view text) { return FirstChanged(text, ToUpper); }

std::string RemoveAccents(std::string_view text) {
  return IsAscii(text) ? std::string(text) : FromIcu(WithoutMarks(ToIcu(text)));
}

std::string Folded(std::string_view text) {
  // "Cœur" and "COEUR" both give "coeur", one through ICU and the other by the short way.
  return IsAscii(text) ? EachAscii<LowerAscii>(text) : FromIcu(WithPlainLetters(WithoutMarks(ToIcu(text)).foldCase()));
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return CaseFolded(a) == CaseFolded(b); }
bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
  return Contains(CaseFolded(text), CaseFolded(part));
}
bool StartsWithIgnoringCase(std::string_view text, std::string_view part) {
  return StartsWith(CaseFolded(text), CaseFolded(part));
}
bool ContainsIgnoringCaseAndAccents(std::string_view text, std::string_view part) {
  return Contains(Folded(text), Folded(part));
}

TextOrder::TextOrder(std::string_view culture, Case letterCase) {
  UErrorCode status = U_ZERO_ERROR;
  icu::Locale locale = icu::Locale::forLanguageTag({culture.data(), static_cast<int32_t>(culture.size())}, status);
  if (locale.isBogus()) locale = icu::Locale::getRoot();
  // ICU calls do nothing when handed a failed status, so an error from a bad language tag must be
  // cleared before the collator is made for the root locale.
  status = U_ZERO_ERROR;
  std::shared_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  if (U_FAILURE(status)) throw std::runtime_error("No text order is installed");
  // The second level still tells accents apart but not case: a equals A, but not á.
  if (letterCase == Case::Ignored) collator->setStrength(icu::Collator::SECONDARY);
  _collator = std::move(collator);
}

int TextOrder::Compare(std::string_view a, std::string_view b) const {
  UErrorCode status = U_ZERO_ERROR;
  return AsCollator(_collator).compareUTF8({a.data(), static_cast<int32_t>(a.size())},
                                           {b.data(), static_cast<int32_t>(b.size())}, status);
}

std::string FormatWith(std::string_view pattern, const std::vector<FormatArgument>& arguments) {
  std::string text;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    // A doubled brace stands for one brace and is checked before anything else, so {{0}} writes
    // {0} and takes no argument.
    if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
      text += c;
      ++i;
      continue;
    }
    const std::size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
    const auto index = end == std::string_view::npos ? std::nullopt : ParseUInt64(pattern.substr(i + 1, end - i - 1));
    // A place without a matching argument stays as written: "{0} of {{1}} {5}" with the single
    // argument 3 gives "3 of {1} {5}". The argument's own text isn't searched for braces, since
    // `i` moves on in the pattern only.
    if (index && *index < arguments.size()) {
      text += arguments[*index].Text();
      i = end;
    } else {
      text += c;
    }
  }
  return text;
}

std::string RegexMatch::GroupText(std::size_t index) const {
  // Index 0 is the first group, not the whole match. A group that doesn't exist and one that took
  // no part both read as empty.
  return index < groups.size() ? groups[index].text.value_or("") : "";
}

std::string RegexMatch::GroupText(std::string_view name) const {
  const auto found = std::find_if(groups.begin(), groups.end(), [&](const Group& group) { return group.name == name; });
  return found == groups.end() ? "" : found->text.value_or("");
}

Regex::Regex(std::string_view pattern, unsigned options) {
  uint32_t flags = 0;
  if (options & IgnoreCase) flags |= UREGEX_CASE_INSENSITIVE;
  if (options & MultiLine) flags |= UREGEX_MULTILINE;
  if (options & DotMatchesLines) flags |= UREGEX_DOTALL;
  UErrorCode status = U_ZERO_ERROR;
  UParseError place;
  std::shared_ptr<const icu::RegexPattern> compiled(icu::RegexPattern::compile(ToIcu(pattern), flags, place, status));
  // Must come before the next line, which follows the pointer: a pattern that doesn't compile
  // leaves none.
  if (U_FAILURE(status)) throw InvalidPattern(Format("{0} in the pattern {1}", u_errorName(status), pattern));
  _groupNames = GroupNamesOf(*compiled, pattern);
  _pattern = std::move(compiled);
}

std::string Regex::Escape(std::string_view literal) {
  std::string pattern;
  for (const char c : literal) {
    // Letters and digits get no backslash, since that would give them a meaning, as in \d. The
    // bytes of characters beyond ASCII pass unchanged.
    if (std::string_view("\\^$.|?*+()[]{}-#&~/ ").find(c) != std::string_view::npos) pattern += '\\';
    pattern += c;
  }
  return pattern;
}

bool Regex::IsIn(std::string_view text) const { return First(text).has_value(); }

bool Regex::MatchesWhole(std::string_view text) const {
  UErrorCode status = U_ZERO_ERROR;
  // The matcher reads this text without copying it, so it needs a variable that lives as long as
  // the matcher.
  const icu::UnicodeString units = ToIcu(text);
  const std::unique_ptr<icu::RegexMatcher> matcher(AsPattern(_pattern).matcher(units, status));
  return U_SUCCESS(status) && matcher->matches(status) && U_SUCCESS(status);
}

std::optional<RegexMatch> Regex::First(std::string_view text) const {
  std::optional<RegexMatch> first;
  EachMatch(AsPattern(_pattern), ToIcu(text), [&](const icu::RegexMatcher& matcher) {
    first = MatchAt(matcher, _groupNames);
    return false;
  });
  return first;
}

std::vector<RegexMatch> Regex::All(std::string_view text) const {
  std::vector<RegexMatch> all;
  EachMatch(AsPattern(_pattern), ToIcu(text), [&](const icu::RegexMatcher& matcher) {
    all.push_back(MatchAt(matcher, _groupNames));
    return true;
  });
  return all;
}

std::string Regex::Replace(std::string_view text, std::string_view by) const {
  // `by` goes in literally: $1 doesn't stand for a group here, as it would in ICU's own replacing.
  return Replace(text, [&](const RegexMatch&) { return std::string(by); });
}

std::string Regex::Replace(std::string_view text, const std::function<std::string(const RegexMatch&)>& by) const {
  const icu::UnicodeString units = ToIcu(text);
  icu::UnicodeString replaced;
  int32_t done = 0;
  // `done` is the end of the last match, in units of the same text that All searched. With # for
  // each digit, "a1b2" is built from a, #, b and #, and the line behind the loop adds what follows
  // the last match, or the whole text when there was none.
  for (const RegexMatch& match : All(text)) {
    const auto start = static_cast<int32_t>(match.start);
    replaced.append(units, done, start - done).append(ToIcu(by(match)));
    done = start + static_cast<int32_t>(match.length);
  }
  return FromIcu(replaced.append(units, done, units.length() - done));
}

std::string ReplaceAllIgnoringCase(std::string_view text, std::string_view what, std::string_view by) {
  // Searches the text itself, not a folded copy, whose places wouldn't fit, as folding can change
  // the length. An empty `what` would match between all characters, so the text is returned as it
  // is.
  return what.empty() ? std::string(text) : Regex(Regex::Escape(what), Regex::IgnoreCase).Replace(text, by);
}

}  // namespace Engine
