/*
 * Prepares a message for a label that reads tags: mentions get their colours and, in typed texts,
 * forbidden words are masked. A game text is split at its tags, which are copied as they stand,
 * and the stretches between them go through FormatShown. A typed text goes through it as one
 * stretch, after RemoveNoParseTag and before AddNoParseTag. FormatShown must know whether its
 * stretch is a noparse one, since a mention's colour tags are read only outside.
 */
#include "game/chat/text/ChatMessageFormatter.h"

#include <algorithm>
#include <vector>

namespace Murmurat::ChatMessageFormatter {
namespace {

// A part of a text that is shown, with its place in a <noparse> stretch or outside.
struct Shown {
  std::string_view text;
  bool isLiteral;
};

// Points into the list of mentions it was made from, so that list must outlive it.
struct Occurrence {
  std::size_t start;
  const ChatMention* mention;
  std::size_t End() const { return start + mention->RawText.size(); }
};

enum class TagKind { Other, NoParse, EndOfNoParse };

// Of the tag whose "<" stands before the text. As labels read it: in any letter case, whatever follows the name.
TagKind KindOf(std::string_view text) {
  constexpr std::string_view Name = "noparse";
  const bool isClosing = text.starts_with('/');
  if (isClosing) text.remove_prefix(1);
  // The name must end exactly at the eighth character: "noparse>" and "noparse=1" pass,
  // "noparser>" doesn't, nor does a text that stops right behind the name.
  if (text.substr(0, Name.size() + 1).find_first_of("= \t\r\n>") != Name.size()) return TagKind::Other;
  if (!EqualsIgnoringCase(text.substr(0, Name.size()), Name)) return TagKind::Other;
  return isClosing ? TagKind::EndOfNoParse : TagKind::NoParse;
}

// Where several could stand the longest does, and none inside another.
std::vector<Occurrence> InOrder(const std::vector<ChatMention>& mentions) {
  std::vector<Occurrence> all;
  for (const ChatMention& mention : mentions) {
    for (const std::size_t start : mention.IndicesInText) all.push_back({start, &mention});
  }
  // With "Ann" in one group and "Ann Lee" in another, "@Ann Lee" gives 0 to 4 and 0 to 8. The
  // longer comes first, and the other is dropped below because it starts before 8.
  std::stable_sort(all.begin(), all.end(), [](const Occurrence& a, const Occurrence& b) {
    return a.start == b.start ? a.End() > b.End() : a.start < b.start;
  });
  std::vector<Occurrence> apart;
  for (const Occurrence& occurrence : all) {
    if (apart.empty() || occurrence.start >= apart.back().End()) apart.push_back(occurrence);
  }
  return apart;
}

std::string FormatShown(const Shown& shown, const MentionManager* mentionManager, const ProfanityFilter* filter) {
  const auto masked = [&](std::string_view text) { return filter ? filter->Filter(text) : std::string(text); };
  if (!mentionManager) return masked(shown.text);
  // Searched before masking: stars could hide a key, and the places found would no longer fit the
  // text.
  const std::vector<ChatMention> mentions = mentionManager->FindMentions(shown.text, false);
  std::string result;
  std::size_t place = 0;
  for (const Occurrence& occurrence : InOrder(mentions)) {
    const ChatMention& mention = *occurrence.mention;
    // The name is masked before it is coloured, so the filter never sees the colour tags.
    const std::string coloured = mention.Group->Coloured(masked(mention.Group->GetDisplayedText(mention.Key)));
    result += masked(shown.text.substr(place, occurrence.start - place));
    result += shown.isLiteral ? "</noparse>" + coloured + "<noparse>" : coloured;
    place = occurrence.End();
  }
  return result + masked(shown.text.substr(place));
}

}  // namespace

std::string FormatMessageTextWithRichText(std::string_view messageText, const MentionManager* mentionManager) {
  if (!mentionManager) return std::string(messageText);
  std::string result;
  bool isLiteral = false;
  std::size_t shownSince = 0;
  const auto showUpTo = [&](std::size_t end) {
    result += FormatShown({messageText.substr(shownSince, end - shownSince), isLiteral}, mentionManager, nullptr);
  };
  // Each round shows the text before a tag, then copies the tag untouched, so an "@" within a tag
  // is no mention.
  for (std::size_t open = messageText.find('<'); open != messageText.npos; open = messageText.find('<', open + 1)) {
    const std::size_t close = messageText.find('>', open);
    if (close == messageText.npos) break;
    const TagKind kind = KindOf(messageText.substr(open + 1));
    // In a noparse stretch any other tag is mere text. It stays in the stretch, and the search
    // goes on one character further.
    if (isLiteral && kind == TagKind::Other) continue;
    showUpTo(open);
    result += messageText.substr(open, close + 1 - open);
    if (kind != TagKind::Other) isLiteral = kind == TagKind::NoParse;
    shownSince = close + 1;
    open = close;
  }
  showUpTo(messageText.size());
  return result;
}

std::string FormatMessageTextDisablingRichText(std::string_view messageText, const MentionManager* mentionManager,
                                               const ProfanityFilter* profanityFilter) {
  // Typed noparse tags must go first: afterwards they couldn't be told from those that mentions
  // and AddNoParseTag bring. The view into the temporary string holds until the whole expression
  // is done.
  return AddNoParseTag(FormatShown({RemoveNoParseTag(messageText), true}, mentionManager, profanityFilter));
}

std::string RemoveNoParseTag(std::string_view messageText) {
  std::string result;
  for (std::size_t i = 0; i < messageText.size(); ++i) {
    const TagKind kind = messageText[i] == '<' ? KindOf(messageText.substr(i + 1)) : TagKind::Other;
    if (kind == TagKind::Other) {
      result += messageText[i];
      continue;
    }
    const std::size_t close = messageText.find('>', i);
    if (close == messageText.npos) {
      result += "< ";  // else it would take the end of the next tag, which is ours
    } else {
      result += kind == TagKind::EndOfNoParse ? "< /noparse >" : "< noparse >";
      // The whole tag is replaced, with whatever stood behind its name.
      i = close;
    }
  }
  return result;
}

std::string AddNoParseTag(std::string_view messageText) {
  return "<noparse>" + std::string(messageText) + "</noparse>";
}

}  // namespace Murmurat::ChatMessageFormatter
