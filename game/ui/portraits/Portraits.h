#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/foundation/utils/StarsHelper.h"

// A player as others see him: avatar, stars, a ring in their metal, and wings for those of the viewer's alliance.
// ui/portraits/portrait is filled by code, ui/portraits/bound by the nearest model.

struct Avatar {
  int IdAvatar = 0;
  std::string_view CircledAvatarSpriteName;
};
// In the order in which they are offered. There is no number 8.
inline constexpr std::array<Avatar, 10> Avatars{{
    {2, "selection_perso01"},
    {3, "selection_perso02"},
    {4, "selection_perso03"},
    {1, "selection_perso04"},
    {11, "selection_perso05"},
    {10, "selection_perso06"},
    {9, "selection_perso07"},
    {7, "selection_perso08"},
    {6, "selection_perso09"},
    {5, "selection_perso10"},
}};

class AvatarLibrary : public Engine::Asset {
 public:
  static std::string_view ExtractNumberAtTheEndOfString(std::string_view input);
  // 3 for "avatar3", 1 for a name without digits; none for digits that fit no number.
  static std::optional<int> GetPictureId(std::string_view avatarName);
  static std::string_view GetSpriteName(int pictureId);  // empty for an unknown one

  // Null for one that the game doesn't have.
  Engine::Sprite* GetAvatarTextureFromWebName(std::string_view avatarName) const;
  Engine::Sprite* GetAvatarTextureFromLocalName(std::string_view avatarName) const;
  // On that image; the plain disc in place of an unknown one.
  void Show(std::string_view avatarName, Engine::Image& image) const;

  FIELDS(AvatarLibrary, Engine::Asset, _avatars, _plainDisc)

 private:
  std::vector<Ref<Engine::Sprite>> _avatars;
  Ref<Engine::Sprite> _plainDisc;
};

// A raw count as a portrait shows it: it ends at five gold stars.
int ShownStars(int rawStars);

class StarSpriteLibrary : public Engine::Asset {
 public:
  Engine::Sprite* GetStarSprite(StarsHelper::StarLevel starLevel) const;
  FIELDS(StarSpriteLibrary, Engine::Asset, _starSprites)

 private:
  std::vector<Ref<Engine::Sprite>> _starSprites;
};

class UserProfileOuterSpriteLibrary : public Engine::Asset {
 public:
  Engine::Sprite* GetOuterSprite(StarsHelper::StarLevel starLevel) const;
  FIELDS(UserProfileOuterSpriteLibrary, Engine::Asset, _outerSprites)

 private:
  std::vector<Ref<Engine::Sprite>> _outerSprites;
};

// ---------------------------------------------------------------- The four layers

class AvatarView : public Component {
 public:
  void Set(std::string_view avatarName) { _avatarLibrary->Show(avatarName, Object()->Require<Engine::Image>()); }
  FIELDS(AvatarView, Component, _avatarLibrary)

 private:
  Ref<AvatarLibrary> _avatarLibrary;
};

class UIStarsLayout : public Component {
 public:
  void Set(int starCount, Engine::Sprite* starSprite);
  FIELDS(UIStarsLayout, Component, _starImages)

 private:
  std::vector<Ref<Engine::Image>> _starImages;
};

class UserStarLevelView : public Component {
 public:
  void Set(int rawStars);
  void SetPlayerStarsLayout(int starCount, StarsHelper::StarLevel playerLevel);
  FIELDS(UserStarLevelView, Component, evenStarsLayout, oddStarsLayout, _starSpriteLibrary)

 private:
  Ref<UIStarsLayout> evenStarsLayout;
  Ref<UIStarsLayout> oddStarsLayout;
  Ref<StarSpriteLibrary> _starSpriteLibrary;
};

class UserProfileOuterSpriteView : public Component {
 public:
  void Set(int rawStars);
  FIELDS(UserProfileOuterSpriteView, Component, _outerSpriteLibrary)

 private:
  Ref<UserProfileOuterSpriteLibrary> _outerSpriteLibrary;
};

class AllianceWingView : public Component {
 public:
  void Set(bool isInMyAlliance) { Object()->SetActive(isInMyAlliance); }
  FIELDS(AllianceWingView, Component)
};

class UserProfilePicture : public Component {
 public:
  void Set(std::string_view avatarName, int rawStars, bool isInMyAlliance);
  FIELDS(UserProfilePicture, Component, _avatarView, _userStarLevelView, _outerSpriteView, _allianceWingView)

 private:
  Ref<AvatarView> _avatarView;
  Ref<UserStarLevelView> _userStarLevelView;
  Ref<UserProfileOuterSpriteView> _outerSpriteView;
  Ref<AllianceWingView> _allianceWingView;
};
