/*
 * Fills a portrait from plain values. An avatar name is reduced to its trailing number, the number
 * to a sprite name through Avatars, and that to a sprite of the library. A raw star count is
 * clamped by ShownStars and split by StarsHelper into a level, which picks the sprites, and a
 * count, which picks the layout. UserProfilePicture::Set hands the values to its four layers.
 */
#include "game/ui/portraits/Portraits.h"

#include <algorithm>

using StarsHelper::StarLevel;

ASSET(AvatarLibrary)
ASSET(StarSpriteLibrary)
ASSET(UserProfileOuterSpriteLibrary)
COMPONENT(AvatarView)
COMPONENT(UIStarsLayout)
COMPONENT(UserStarLevelView)
COMPONENT(UserProfileOuterSpriteView)
COMPONENT(AllianceWingView)
COMPONENT(UserProfilePicture)

// ---------------------------------------------------------------- Avatars

std::string_view AvatarLibrary::ExtractNumberAtTheEndOfString(std::string_view input) {
  // For "avatar12" the last non-digit is at 5, which leaves "12". If there is none, the input is
  // all digits or empty and is returned whole.
  const std::size_t lastOther = input.find_last_not_of("0123456789");
  return lastOther == std::string_view::npos ? input : input.substr(lastOther + 1);
}

std::optional<int> AvatarLibrary::GetPictureId(std::string_view avatarName) {
  const std::string_view digits = ExtractNumberAtTheEndOfString(avatarName);
  // A name without digits counts as picture 1; digits that don't parse give none, which is a
  // different case for the caller.
  return digits.empty() ? 1 : Engine::ParseInt32(digits);
}

std::string_view AvatarLibrary::GetSpriteName(int pictureId) {
  // Picture 3 gives "selection_perso02": id and sprite number differ, so the table is needed.
  const auto found = std::ranges::find(Avatars, pictureId, &Avatar::IdAvatar);
  return found == Avatars.end() ? "" : found->CircledAvatarSpriteName;
}

Engine::Sprite* AvatarLibrary::GetAvatarTextureFromWebName(std::string_view avatarName) const {
  const std::optional<int> id = GetPictureId(avatarName);
  return id ? GetAvatarTextureFromLocalName(GetSpriteName(*id)) : nullptr;
}

Engine::Sprite* AvatarLibrary::GetAvatarTextureFromLocalName(std::string_view avatarName) const {
  const auto found = std::ranges::find_if(_avatars, [=](const auto& avatar) { return avatar->Name() == avatarName; });
  return found == _avatars.end() ? nullptr : found->Get();
}

void AvatarLibrary::Show(std::string_view avatarName, Engine::Image& image) const {
  Engine::Sprite* avatar = GetAvatarTextureFromWebName(avatarName);
  // The sprite is set in either case, so an image that is used again doesn't keep the avatar of
  // the player before.
  image.SetSprite(avatar ? avatar : _plainDisc.Get());
  // Clears a tint that the image may have had, which would colour the avatar.
  image.SetColor(Color::White());
}

// ---------------------------------------------------------------- Stars and rings

int ShownStars(int rawStars) {
  // The levels count from 0, so Gold plus one is the number of levels up to gold, each with
  // MaxLevelStars. Negative counts become 0.
  constexpr int Most = (static_cast<int>(StarLevel::Gold) + 1) * StarsHelper::MaxLevelStars;
  return std::clamp(rawStars, 0, Most);
}

Engine::Sprite* StarSpriteLibrary::GetStarSprite(StarLevel starLevel) const {
  // The level is the index, so the sprites must be listed in the order of StarLevel; at() throws
  // if one is missing from the end.
  return _starSprites.at(static_cast<std::size_t>(starLevel)).Get();
}

Engine::Sprite* UserProfileOuterSpriteLibrary::GetOuterSprite(StarLevel starLevel) const {
  return _outerSprites.at(static_cast<std::size_t>(starLevel)).Get();
}

void UIStarsLayout::Set(int starCount, Engine::Sprite* starSprite) {
  for (const Ref<Engine::Image>& star : _starImages) {
    // The count runs down once per image: with 2, the first two are shown and the others hidden. A
    // count above the number of images shows them all.
    star->Object()->SetActive(starCount-- > 0);
    star->SetSprite(starSprite);
  }
}

void UserStarLevelView::Set(int rawStars) {
  const auto [level, count] = StarsHelper::GetStar(ShownStars(rawStars));
  SetPlayerStarsLayout(count, level);
}

// Even and odd counts have separate layouts, and just one is active. Zero is even: that layout is
// active, with its stars switched off.
void UserStarLevelView::SetPlayerStarsLayout(int starCount, StarLevel playerLevel) {
  const bool isEven = starCount % 2 == 0;
  UIStarsLayout& shown = *(isEven ? evenStarsLayout : oddStarsLayout);
  shown.Object()->SetActive(true);
  shown.Set(starCount, _starSpriteLibrary->GetStarSprite(playerLevel));
  (isEven ? oddStarsLayout : evenStarsLayout)->Object()->SetActive(false);
}

void UserProfileOuterSpriteView::Set(int rawStars) {
  // Clamped the same way as the stars, so that ring and stars show the same level.
  const StarLevel level = StarsHelper::GetStar(ShownStars(rawStars)).first;
  Object()->Require<Engine::Image>().SetSprite(_outerSpriteLibrary->GetOuterSprite(level));
}

void UserProfilePicture::Set(std::string_view avatarName, int rawStars, bool isInMyAlliance) {
  _avatarView->Set(avatarName);
  _userStarLevelView->Set(rawStars);
  _outerSpriteView->Set(rawStars);
  _allianceWingView->Set(isInMyAlliance);
}
