/*
 * Masks forbidden words, one sign for each character. SetForbiddenWords builds a tree of folded
 * letters. Filter walks along the sentence, asks LengthOfWordAt wherever a word may begin, and
 * copies the rest from the original bytes. The manager takes the words from the server's reply and
 * starts with a switch from the stored preferences.
 */
#include "game/chat/text/ProfanityFilter.h"

#include <algorithm>

#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/chat/text/Folding.h"
#include "game/foundation/storage/StoredPreferences.h"

namespace Murmurat {
namespace {

// A code point fits in 21 bits, so no two pairs share a key: place 2 and "a" give 2 * 2097152 + 97
// = 4194401.
std::uint64_t StepKey(std::size_t from, char32_t letter) { return static_cast<std::uint64_t>(from) << 21 | letter; }

// Only these join two words to one: "ß" or a digit beside a word leaves it whole.
bool IsAsciiLetter(char32_t folded) { return folded >= U'a' && folded <= U'z'; }

}  // namespace

void ProfanityFilter::SetForbiddenWords(const std::vector<std::string>& forbiddenWords) {
  _steps.clear();
  // Place 0 is the root, where each word starts.
  std::size_t places = 1;
  for (std::size_t word = 0; word < forbiddenWords.size(); ++word) {
    if (IsBlank(forbiddenWords[word])) continue;
    // Stays valid while the map grows, as its elements don't move. It is set by the end, since
    // blank words are skipped.
    Step* last = nullptr;
    for (const char32_t letter : Folded(forbiddenWords[word])) {
      const auto [step, isNew] = _steps.try_emplace(StepKey(last ? last->next : 0, letter));
      if (isNew) step->second.next = places++;
      last = &step->second;
    }
    last->wordThatEnds = std::min(last->wordThatEnds, word);
  }
}

std::size_t ProfanityFilter::LengthOfWordAt(std::u32string_view folded, std::size_t start) const {
  std::size_t length = 0;
  std::size_t first = NoWord;
  std::size_t place = 0;
  for (std::size_t end = start; end < folded.size();) {
    const auto step = _steps.find(StepKey(place, folded[end]));
    if (step == _steps.end()) break;
    place = step->second.next;
    ++end;
    // The word listed first wins, not the longest: with "dog" before "dog house" the length is 3,
    // the other way round 9. A letter right behind rules out an end here, but the walk goes on.
    if (step->second.wordThatEnds >= first || (end < folded.size() && IsAsciiLetter(folded[end]))) continue;
    first = step->second.wordThatEnds;
    length = end - start;
  }
  return length;
}

std::string ProfanityFilter::Filter(std::string_view sentence) const {
  if (!_enabled.Value() || _steps.empty()) return std::string(sentence);
  const std::u32string folded = Folded(sentence);
  std::string result;
  std::size_t byte = 0;
  const auto skip = [&](std::size_t characters) {
    const std::size_t start = byte;
    for (; characters > 0; --characters) {
      do ++byte;
      while (byte < sentence.size() && (static_cast<unsigned char>(sentence[byte]) & 0xC0) == 0x80);
    }
    // Broken text can have more characters than places to step to, and substr would throw behind
    // the end.
    byte = std::min(byte, sentence.size());
    return sentence.substr(start, byte - start);
  };
  for (std::size_t i = 0; i < folded.size();) {
    const bool isInsideWord = i > 0 && IsAsciiLetter(folded[i - 1]);
    const std::size_t length = isInsideWord ? 0 : LengthOfWordAt(folded, i);
    if (length == 0) {
      result += skip(1);
      ++i;
    } else {
      skip(length);
      // Counted in characters, so a letter of two bytes gets one sign.
      result.append(length, CensorChar());
      i += length;
    }
  }
  return result;
}

}  // namespace Murmurat

// Until the login brings the account's own switch.
ProfanityFilterManager::ProfanityFilterManager()
    : ProfanityFilter(SettingsPlayerPrefs::EnableAircraftSettings.Value()) {}

Observable<Unit> ProfanityFilterManager::RefreshProfanityFilter() {
  return Api::AccountCalls::WordsFiltered() |
         Map([](const APIJSON::ACCOUNT::WORDS_FILTERED::WordsFiltered& reply) { return reply.words.badWords; }) |
         NotNull() | Map([this](const std::vector<std::string>& badWords) {
           // The words are in place before the Unit is passed on. A reply without a list leaves
           // the old ones.
           OnWordFilteredChanged(badWords);
           return Unit();
         });
}

void ProfanityFilterManager::SetFilterEnabled(bool enabled, bool post) {
  // Without a post the server isn't told, and the switch changes at once.
  if (!post) return SetCensorProperty(enabled);
  Api::AccountCalls::WordFilter(enabled) |
      SubscribeWithDefaultErrorAndRetryPopup(_lifetime, [this, enabled] { SetCensorProperty(enabled); });
}
