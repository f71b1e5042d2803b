#pragma once

#include <string_view>

#include "game/ui/portraits/Portraits.h"

// A player's portrait on the older screens: avatar, ring and stars.
class ProfilePicture : public Component {
 public:
  // The key is six characters, then the avatar's number: "avatar3".
  void Initialize(int rawStars, std::string_view profilePicture);

  FIELDS(ProfilePicture, Component, _avatar, _ring, _stars)

 private:
  Ref<AvatarView> _avatar;
  Ref<UserProfileOuterSpriteView> _ring;
  Ref<UserStarLevelView> _stars;
};
