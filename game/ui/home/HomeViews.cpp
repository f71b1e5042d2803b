#include "engine/base/Url.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/utils/StarsHelper.h"
#include "game/ui/portraits/Portraits.h"
#include "game/world/AirlineInfo.h"

// What the home page tells at a glance.

namespace {

// Day and hour in the game, and whether they run faster than the player's.
class InGameClockView : public Component {
  static constexpr double RefreshViewRateSec = 2;

  Ref<Engine::Label> _hoursLabel;
  Ref<Engine::Object> _speedTimeIndicator;  // may be missing
  FIELDS(InGameClockView, Component, _hoursLabel, _speedTimeIndicator)

  void OnEnabled() override {
    LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(EnabledLifetime(), [this] { Refresh(); });
    Interval(RealSeconds(RefreshViewRateSec)) | Subscribe(EnabledLifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    const char* pattern = LocalizationHelper::IsEnglish() ? "hh:mm tt ddd MM/dd/yyyy" : "HH:mm ddd dd/MM/yyyy";
    _hoursLabel->SetText(Culture::OfPlayer().Write(Single<GameTime>().Time(), pattern));
    if (_speedTimeIndicator) _speedTimeIndicator->SetActive(API_CV_Info::IsSpeed());
  }
};
COMPONENT(InGameClockView)

// Whose airline it is and how far it has come.
class AirlineView : public Component {
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _stars;
  Ref<Engine::RawImage> _picture;
  Ref<AvatarView> _avatar;
  Ref<UserProfileOuterSpriteView> _ring;
  FIELDS(AirlineView, Component, _name, _stars, _picture, _avatar, _ring)

  void OnEnabled() override {
    Single<AirlineInfo>().AirlineInfoProperty() | Subscribe(EnabledLifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    const AirlineInfo& airline = Single<AirlineInfo>();
    _name->SetText(airline.Username());
    const auto [level, count] = StarsHelper::GetStar(ShownStars(airline.Stars()));
    std::string stars;
    for (int i = 0; i < count; ++i) stars += Format(R"(<sprite name="{0}">)", StarsHelper::GetSpriteName(level));
    _stars->SetText(stars);
    _ring->Set(airline.Stars());
    ShowPicture(airline.ProfilePicture());
  }
  // An address, or the name of an avatar of the game.
  void ShowPicture(const std::string& picture) {
    if (std::exchange(_shown, picture) == picture) return;
    const bool isAddress = picture.starts_with('/') || Engine::IsWebAddress(picture);
    _avatar->Object()->SetActive(!isAddress && !picture.empty());
    _avatar->Set(picture);
    Tilemint::ToTextureContainer(*_picture, ImageStorageExtensions::LifecycleEvent::Destroyed).Clear();
    if (isAddress) ImageStorageExtensions::DisplayImageFromUrl(picture, *_picture);
  }

  std::optional<std::string> _shown;
};
COMPONENT(AirlineView)

}  // namespace
