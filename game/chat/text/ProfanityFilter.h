#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/foundation/Engine.h"

namespace Murmurat {

// Puts stars in the place of forbidden words.
class ProfanityFilter {
 public:
  explicit ProfanityFilter(bool enable) : _enabled(enable) {}
  virtual ~ProfanityFilter() = default;

  const ReadOnlyProperty<bool>& ProfanityFilterEnableProperty() const { return _enabled; }
  void SetCensorProperty(bool enabled) { _enabled.SetValue(enabled); }
  void SetForbiddenWords(const std::vector<std::string>& forbiddenWords);
  std::string Filter(std::string_view sentence) const;

 protected:
  virtual char CensorChar() const { return '*'; }

 private:
  // The words as a tree of letters: a step from one place by a letter leads to another.
  struct Step {
    std::size_t next = 0;
    std::size_t wordThatEnds = NoWord;  // its place in the list
  };
  static constexpr std::size_t NoWord = static_cast<std::size_t>(-1);
  std::size_t LengthOfWordAt(std::u32string_view folded, std::size_t start) const;

  Property<bool> _enabled;
  std::unordered_map<std::uint64_t, Step> _steps;
};

}  // namespace Murmurat

// The one that the chat uses: Single<ProfanityFilterManager>(). The words are the game server's, the switch belongs to
// the player's account.
class ProfanityFilterManager : public Murmurat::ProfanityFilter {
 public:
  ProfanityFilterManager();

  Observable<Unit> RefreshProfanityFilter();
  void OnWordFilteredChanged(const std::vector<std::string>& badWords) { SetForbiddenWords(badWords); }
  // With `post` it is set once the server has accepted it.
  void SetFilterEnabled(bool enabled, bool post);

 private:
  Lifetime _lifetime;
};
