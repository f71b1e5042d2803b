/*
 * Finds mentions such as "@42" in a text and writes what is shown in their place. FindMentions
 * folds the text once, lets each group look for its keys by character, and turns the places found
 * into bytes of the original. A group holds a table of keys and shown names, and the groups at the
 * end refill theirs whenever the chat or the alliance reports a change. The tables are read at
 * each search, so a mention found earlier keeps its old formatted text.
 */
#include "game/chat/text/Mentions.h"

#include <algorithm>

#include "game/chat/library/Chat.h"
#include "game/chat/text/Folding.h"

namespace Murmurat {
namespace {

// Counted in characters of the folded text, from the "@" to behind the key.
struct Match {
  std::size_t start;
  std::size_t end;
};

// The longest names first: one may begin with another.
std::vector<std::u32string> FoldedKeys(const MentionGroup& group) {
  std::vector<std::u32string> keys;
  for (const auto& entry : group.Replacements()) {
    // A blank key is left out, so no key is empty and EndOfKey can return its start for "none".
    if (!IsBlank(entry.first)) keys.push_back(Folded(entry.first));
  }
  std::stable_sort(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.size() > b.size(); });
  return keys;
}

// Behind the key, when one stands there whole.
std::size_t EndOfKey(std::u32string_view text, std::size_t start, const std::vector<std::u32string>& keys) {
  for (const std::u32string& key : keys) {
    const std::size_t end = start + key.size();
    if (!text.substr(start).starts_with(key)) continue;
    // A letter or digit behind the key spoils it, but shorter keys still get their turn: in "@Ann
    // Leeds" the key "Ann Lee" fails at the "d", and "Ann" fits.
    if (end == text.size() || !u_isalnum(static_cast<UChar32>(text[end]))) return end;
  }
  return start;
}

std::vector<Match> FindMatches(std::u32string_view text, const std::vector<std::u32string>& keys) {
  std::vector<Match> matches;
  // The search resumes right behind the "@", not behind the match, so matches may overlap when a
  // key itself holds an "@".
  for (std::size_t at = text.find(U'@'); at != text.npos; at = text.find(U'@', at + 1)) {
    const std::size_t end = EndOfKey(text, at + 1, keys);
    if (end != at + 1) matches.push_back({at, end});
  }
  return matches;
}

// Where each character begins, and the end.
std::vector<std::size_t> BytePlaces(std::string_view text) {
  std::vector<std::size_t> places;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Bytes of the form 10xxxxxx continue a character. For "é@A" the places are 0, 2, 3 and the
    // end, 4.
    if ((static_cast<unsigned char>(text[i]) & 0xC0) != 0x80) places.push_back(i);
  }
  places.push_back(text.size());
  return places;
}

}  // namespace

std::string MentionGroup::GetDisplayedText(const std::string& key) const {
  // A key that the table lacks is shown as it was typed.
  const std::string* name = _replacements.Find(key);
  return "@" + (name ? *name : key);
}

std::string MentionGroup::GetFormattedRichText(const std::string& key) const {
  return "</noparse>" + Coloured(GetDisplayedText(key)) + "<noparse>";
}

std::string MentionGroup::Coloured(std::string_view displayedText) const {
  const MentionStyle style = Style();
  // Whoever has a tag for a name can't end the stretch that shows it.
  return Format("<color=#{0}><mark=#{1}><noparse>{2}</noparse></mark></color>", style.TextColorCode,
                style.MarkColorCode, ReplaceAll(displayedText, "<", "<</noparse><noparse>"));
}

std::vector<ChatMention> MentionManager::FindMentions(std::string_view text, bool onlyRelatedToPlayer) const {
  std::vector<ChatMention> mentions;
  if (text.find('@') == text.npos) return mentions;
  const std::u32string folded = Folded(text);
  const std::vector<std::size_t> places = BytePlaces(text);
  // Character numbers are used as indices into the places, so both must count alike: "@Ann" has 4
  // characters and 5 places.
  if (places.size() != folded.size() + 1) return mentions;  // it is no text

  for (const Ptr<MentionGroup>& group : _groups) {
    std::vector<ChatMention> found;
    for (const Match& match : FindMatches(folded, FoldedKeys(*group))) {
      const std::size_t start = places[match.start];
      const std::string raw(text.substr(start, places[match.end] - start));
      // The key keeps the typed letters, not the folded ones. The formatted text is filled in
      // below, for mentions that are new.
      found.push_back({group, {start}, raw, raw.substr(1), ""});
    }
    const auto isRelated = [&](const ChatMention& mention) { return group->IsRelatedToPlayer(mention.Key); };
    // One related mention is enough to keep all that this group found. Without one the whole group
    // is passed over.
    if (onlyRelatedToPlayer && std::none_of(found.begin(), found.end(), isRelated)) continue;

    for (ChatMention& mention : found) {
      const auto known = std::find_if(mentions.begin(), mentions.end(),
                                      [&](const ChatMention& other) { return other.RawText == mention.RawText; });
      if (known != mentions.end()) {
        // The first group to find a text keeps it. A second group that finds it too adds the same
        // place again, so a place can be listed twice.
        known->IndicesInText.push_back(mention.IndicesInText[0]);
        continue;
      }
      mention.FormattedText = group->GetFormattedRichText(mention.Key);
      mentions.push_back(std::move(mention));
    }
  }
  return mentions;
}

}  // namespace Murmurat

namespace Mentions {

using Murmurat::CVUser;

// The handler uses this group and the chat, so both must outlive the subscription.
Subscription UsersMentionGroup::UpdateUsers(Lifetime& lifetime, Murmurat::Chat& chat) {
  return chat.ObserveAllianceUsers() | Subscribe(lifetime, [this, &chat](const std::vector<CVUser>& users) {
           const std::optional<CVUser> me = chat.Me();
           Entries names;
           for (const CVUser& user : users) {
             // The player himself is left out. While he isn't known yet, everyone is listed.
             if (!me || !me->SameAs(user)) names.Set(WriteNumber(user.AirlineId), user.CeoName);
           }
           Replace(std::move(names));
         });
}

bool RolesMentionGroup::IsRelatedToPlayer(const std::string& mentionKey) const {
  // Without a role nothing is related. The name must match exactly, letter case included.
  const Ptr<Role>& role = _playerRole.Value();
  return role && role->Name.ToString() == mentionKey;
}

Subscription RolesMentionGroup::ObserveUpdateRoles(Lifetime& lifetime, const Observable<RoleList>& roles) {
  // A missing list changes nothing, while an empty one clears the group.
  return roles | NotNull() | Subscribe(lifetime, [this](const std::vector<Ptr<Role>>& list) {
           Entries names;
           for (const Ptr<Role>& role : list) names.Set(role->Name, role->Name);
           Replace(std::move(names));
         });
}

Subscription PlayerMentionGroup::SetPlayer(Lifetime& lifetime, Murmurat::Chat& chat) {
  return chat.ObservablePlayer() | Subscribe(lifetime, [this](const std::optional<CVUser>& player) {
           Entries names;
           // Without a player the group becomes empty, and nothing matches.
           if (player) names.Set(WriteNumber(player->AirlineId), player->CeoName);
           Replace(std::move(names));
         });
}

}  // namespace Mentions
