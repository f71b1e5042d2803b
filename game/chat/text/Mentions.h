#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/models/Alliances.h"

namespace Murmurat {

class Chat;

// Whom or what "@" and a key can mean, and how it is shown.
class MentionGroup {
 public:
  struct MentionStyle {
    std::string TextColorCode;  // RRGGBB
    std::string MarkColorCode;  // RRGGBBAA
  };
  using Entries = OrderedMap<std::string, std::string>;  // the key, and the name that is shown

  virtual ~MentionGroup() = default;

  virtual MentionStyle Style() const = 0;
  virtual bool IsRelatedToPlayer(const std::string& mentionKey) const = 0;
  std::string GetDisplayedText(const std::string& key) const;  // "@Ann"
  // Stands in a <noparse> stretch: it ends that one, and begins it again behind the mention.
  std::string GetFormattedRichText(const std::string& key) const;
  // What is shown of a mention, in the group's colours, for a text whose tags are read. It is shown as it is written.
  std::string Coloured(std::string_view displayedText) const;

  const Entries& Replacements() const { return _replacements; }
  void Replace(Entries replacements) { _replacements = std::move(replacements); }
  void Add(const std::string& key, const std::string& value) { _replacements.Set(key, value); }
  void Remove(const std::string& key) { _replacements.Remove(key); }

 private:
  Entries _replacements;
};

// A mention as it was typed. A mark beside it belongs to it: "@42!".
struct ChatMention {
  Ptr<MentionGroup> Group;
  std::vector<std::size_t> IndicesInText;  // where it begins, each time, in bytes
  std::string RawText;
  std::string Key;
  std::string FormattedText;
};

class MentionManager {
 public:
  void AddGroup(const Ptr<MentionGroup>& group) { _groups.push_back(group); }
  void RemoveGroup(const Ptr<MentionGroup>& group) { std::erase(_groups, group); }

  std::vector<ChatMention> FindMentions(std::string_view text, bool onlyRelatedToPlayer) const;

 private:
  std::vector<Ptr<MentionGroup>> _groups;
};

}  // namespace Murmurat

namespace Mentions {

// The other members of the player's alliance, by their airlines' numbers.
class UsersMentionGroup : public Murmurat::MentionGroup {
 public:
  MentionStyle Style() const override { return {"FF4F01", "FF4F0126"}; }
  bool IsRelatedToPlayer(const std::string&) const override { return false; }
  Subscription UpdateUsers(Lifetime& lifetime, Murmurat::Chat& chat);
};

// The roles of his alliance, by their names.
class RolesMentionGroup : public Murmurat::MentionGroup {
 public:
  using Role = Models::Alliance::Role;
  using RoleList = std::optional<std::vector<Ptr<Role>>>;

  explicit RolesMentionGroup(const ReadOnlyProperty<Ptr<Role>>& playerRole) : _playerRole(playerRole) {}
  MentionStyle Style() const override { return {"FF4F01", "FF4F0126"}; }
  bool IsRelatedToPlayer(const std::string& mentionKey) const override;
  Subscription ObserveUpdateRoles(Lifetime& lifetime, const Observable<RoleList>& roles);

 private:
  ReadOnlyProperty<Ptr<Role>> _playerRole;
};

class PlayerMentionGroup : public Murmurat::MentionGroup {
 public:
  MentionStyle Style() const override { return {"9440FF", "9440FF26"}; }
  bool IsRelatedToPlayer(const std::string&) const override { return true; }
  Subscription SetPlayer(Lifetime& lifetime, Murmurat::Chat& chat);
};

}  // namespace Mentions
