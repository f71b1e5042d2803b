/*
 * Reports events to the attribution service by tokens that are kept in assets. A caller takes a
 * token from AdjustTokensScriptable and gives it to TrackEvent, whose inline overload reads the
 * text out of the asset and passes it to the one that logs and sends it.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/utils/Components.h"

namespace Adjust {

// What the attribution service calls one event.
class AdjustToken : public Engine::Asset {
 public:
  // This is the content of the Android field, whatever the platform is.
  const std::string& GetToken() const { return _android; }

  FIELDS(AdjustToken, Engine::Asset, _ios, _android)

 private:
  std::string _ios;
  std::string _android;
};

}  // namespace Adjust

namespace Trackings::Adjust {

// Those of the workshop in the shop: AdjustTokensScriptable::Instance().
class AdjustTokensScriptable : public DataAssetSingleton<AdjustTokensScriptable> {
 public:
  static constexpr const char* AssetPath = "services/attribution/tokens";

  // The leading colons are needed: inside Trackings::Adjust, a plain Adjust would name this
  // namespace and not the one with AdjustToken.
  const Ref<::Adjust::AdjustToken>& WorkshopGiftToken() const { return _workshopGiftToken; }
  const Ref<::Adjust::AdjustToken>& WorkshopBoughtToken() const { return _workshopBoughtToken; }
  const Ref<::Adjust::AdjustToken>& GiftToken() const { return _giftToken; }
  const Ref<::Adjust::AdjustToken>& SpentTravelCardToken() const { return _spentTravelCardToken; }

  FIELDS(AdjustTokensScriptable, Engine::Asset, _workshopGiftToken, _workshopBoughtToken, _giftToken,
         _spentTravelCardToken)

 private:
  Ref<::Adjust::AdjustToken> _workshopGiftToken;
  Ref<::Adjust::AdjustToken> _workshopBoughtToken;
  Ref<::Adjust::AdjustToken> _giftToken;
  Ref<::Adjust::AdjustToken> _spentTravelCardToken;
};

}  // namespace Trackings::Adjust

// Tells the attribution service that the player has reached something.
namespace AdjustUtils {

void TrackEvent(std::string_view token);
// The reference has to be set, as it is followed without a check.
inline void TrackEvent(const Ref<Adjust::AdjustToken>& token) { TrackEvent(token->GetToken()); }

}  // namespace AdjustUtils
