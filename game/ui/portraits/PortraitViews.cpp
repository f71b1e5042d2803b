/*
 * Binds the layers of a portrait to entries of a model. The name goes through the avatar library
 * to an image. The star count passes through StarsView, which clamps it and derives the level once
 * for the views built on it; these switch star objects, choose between layouts, or set the sprites
 * of stars and frame. The star images come from a StarsImageListProxy on the same object.
 */
#include "game/ui/portraits/Portraits.h"
#include "game/ui/views/Appliers.h"

// The layers of a portrait as views of the entries AvatarName, Stars and UserProfileWings.
namespace {

class AvatarRawImageView : public ViewOf<std::string> {
 public:
  AvatarRawImageView() : ViewOf("AvatarName") {}
  FIELDS(AvatarRawImageView, View, _avatarLibrary)

 private:
  void Show(const std::string& name) override {
    Engine::Image& image = Object()->Require<Engine::Image>();
    // An empty name hides the image, and the library isn't asked, so the plain disc for unknown
    // names doesn't appear.
    image.SetEnabled(!name.empty());
    if (!name.empty()) _avatarLibrary->Show(name, image);
  }
  Ref<AvatarLibrary> _avatarLibrary;
};
COMPONENT(AvatarRawImageView)

class StarsImageListProxy : public Component {
 public:
  // Order matters: the activator below switches the stars on from the front of this list.
  const std::vector<Ref<Engine::Image>>& StarsImage() const { return _starsImage; }
  FIELDS(StarsImageListProxy, Component, _starsImage)

 private:
  std::vector<Ref<Engine::Image>> _starsImage;
};
COMPONENT(StarsImageListProxy)

class StarsView : public ViewOf<int> {
 public:
  explicit StarsView(Bound bound = Bound::WhileEnabled) : ViewOf("Stars", bound) {}

 protected:
  // Gets the clamped count and its level, never the raw value.
  virtual void ShowStars(int stars, StarsHelper::StarLevel level) = 0;
  const std::vector<Ref<Engine::Image>>& Images() const {
    return Object()->Require<StarsImageListProxy>().StarsImage();
  }

 private:
  // Final, so that a derived view can't bypass the clamping.
  void Show(const int& rawStars) final {
    const int stars = ShownStars(rawStars);
    ShowStars(stars, StarsHelper::GetStar(stars).first);
  }
};

class GameObjectsActivatorFunctionOfStarsLeft : public StarsView {
 public:
  // Bound from the start, unlike the StarsView default, which holds only while enabled.
  GameObjectsActivatorFunctionOfStarsLeft() : StarsView(Bound::FromStart) {}

 private:
  void ShowStars(int stars, StarsHelper::StarLevel) override {
    int left = StarsHelper::GetStarsLeft(stars);
    // Counts down along the list: with 3 left, the first three are switched on and the rest off,
    // so stars from an earlier, higher count disappear.
    for (const Ref<Engine::Image>& star : Images()) star->Object()->SetActive(left-- > 0);
  }
};
COMPONENT(GameObjectsActivatorFunctionOfStarsLeft)

class GameObjectActivatorFunctionOfStarsParity : public StarsView {
 public:
  // This view switches its own object off, so its binding must not depend on being enabled;
  // otherwise it couldn't come back.
  GameObjectActivatorFunctionOfStarsParity() : StarsView(Bound::FromStart) {}
  FIELDS(GameObjectActivatorFunctionOfStarsParity, View, _activeIfPair)

 private:
  void ShowStars(int stars, StarsHelper::StarLevel) override {
    // Two objects with opposite flags take turns: for a given count, one is shown and the other
    // hidden.
    Object()->SetActive(StarsHelper::GetLevelParity(stars) == _activeIfPair);
  }
  bool _activeIfPair = false;
};
COMPONENT(GameObjectActivatorFunctionOfStarsParity)

class AvatarStarsStyleView : public StarsView {
  Ref<StarSpriteLibrary> _starSpriteLibrary;
  FIELDS(AvatarStarsStyleView, View, _starSpriteLibrary)

  void ShowStars(int, StarsHelper::StarLevel level) override {
    // Hidden stars get the sprite too, so it doesn't matter whether this view or the activator
    // runs first.
    for (const Ref<Engine::Image>& star : Images()) star->SetSprite(_starSpriteLibrary->GetStarSprite(level));
  }
};
COMPONENT(AvatarStarsStyleView)

class AvatarFrameImageView : public StarsView {
  Ref<UserProfileOuterSpriteLibrary> _outerSpriteLibrary;
  FIELDS(AvatarFrameImageView, View, _outerSpriteLibrary)

  void ShowStars(int, StarsHelper::StarLevel level) override {
    Object()->Require<Engine::Image>().SetSprite(_outerSpriteLibrary->GetOuterSprite(level));
  }
};
// Bound from the start like the other activators, here to the wings entry.
COMPONENT(AvatarFrameImageView)

VIEW("GameObjectActivatorFunctionOfAlliancesWing", Activator, "UserProfileWings", View::Bound::FromStart)

}  // namespace
