#pragma once

#include <string>

#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/records/Account.h"

// Where a link, a push message or the livery app wants the player to go. It waits until he is in the game.
class OriginManager : public Component {
 public:
  using PromotionalCode = APIJSON::ACCOUNT::COUPON_CODE::CouponCode;

  static OriginManager* Instance() { return SceneSingle<OriginManager>::Registered(); }  // or null

  const ReadOnlyProperty<std::string>& OriginParameter() const { return _originParameter; }  // empty: nowhere
  void SetOriginParameter(const std::string& destination);
  // Goes there now, over whatever is open.
  void OpenReceivedCategory();
  // The livery app, if that is where the player wants to go; says whether it was.
  bool OpenVazirudozIfNeeded();

  // What the code of a link has brought, until it was shown.
  const ReadOnlyProperty<Nested<PromotionalCode>>& PromotionalCodeValidatedResult() const {
    return _promotionalCodeValidatedResult;
  }
  void ResetPromotionalCode() { _promotionalCodeValidatedResult.SetValue({}); }

  FIELDS(OriginManager, Component, _loadingManager, _screenStack)

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  void OnDeepLinkActivated(const std::string& url);
  void OnOriginParameterChanged(const std::string& parameter);
  Routine HandleCurrentOriginParameterRoutine();
  Routine WaitBeforeDoingUrlAction(std::string parameter);
  void FollowTo(const std::string& parameter);
  void ValidatePromotionalCode(const std::string& code);
  void OpenVazirudoz();
  bool IsPlayerInGame() const;

  Ref<LoadingManager> _loadingManager;
  Ref<ScreenStack> _screenStack;
  Property<std::string> _originParameter;
  Property<Nested<PromotionalCode>> _promotionalCodeValidatedResult;
  bool _isLoadingFinished = false;
};
