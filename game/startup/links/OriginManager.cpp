#include "game/startup/links/OriginManager.h"

#include "engine/device/Device.h"
#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/LiveryApp.h"
#include "game/api/Orders.h"
#include "game/devtools/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/notifications/Doors.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/Doors.h"
#include "game/startup/links/DeepLinkConstant.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(OriginManager)

namespace {

constexpr const char* CouponCode = "code=";
constexpr const char* LiveryShopCode = "liveryShop?";
constexpr const char* OwnLiveries = "vazirudoz=";
constexpr const char* LiveryAppLogin = "cvVazirudozLogin";

void Log(std::string_view what, std::string_view parameter) {
  Logs::Origin.Write(Format("{0}{1}", what, WithoutSecrets(parameter)));
}

}  // namespace

void OriginManager::OnCreated() {
  if (!SceneSingle<OriginManager>::Register(this, Wins::First)) return Object()->Destroy();
  Object()->KeepAcrossScenes();
  StoredPreferences().Delete("URLSchemeParameter");
  CrashlyticsCustomKeys::SetDeeplinkingKey("null");

  Engine::Device& device = Game::Current().Platform().device;
  if (!IsBlank(device.startLink)) OnDeepLinkActivated(device.startLink);
  device.linkFollowed.Add(Lifetime(), [this](const std::string& link) {
    if (!link.empty()) OnDeepLinkActivated(link);
  });

  Doors::SetOriginParameter.Open(Lifetime(), [this](std::string_view to) { SetOriginParameter(std::string(to)); });
  Doors::OpenReceivedCategory.Open(Lifetime(), [this] { OpenReceivedCategory(); });
  Doors::OpenLiveryAppIfAsked.Open(Lifetime(), [this] { OpenVazirudozIfNeeded(); });
  Doors::LaunchOrigin.Open(Lifetime(), [this] { return _originParameter.Value(); });
  Doors::DeepLinkCodes.Open(Lifetime(), &DeepLinkConstant::AllCodes);
}

void OriginManager::OnStart() {
  _loadingManager->IsLoadingFinished() |
      Subscribe(Lifetime(), [this](bool isFinished) { _isLoadingFinished = isFinished; });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { ResetPromotionalCode(); });
  _originParameter |
      Subscribe(Lifetime(), [this](const std::string& parameter) { OnOriginParameterChanged(parameter); });
}

// ---------------------------------------------------------------- Where to

void OriginManager::OnDeepLinkActivated(const std::string& url) {
  CrashlyticsCustomKeys::SetDeeplinkingKey(WithoutSecrets(url));
  Log("onDeepLinkActivated: ", url);
  SetOriginParameter(ReplaceAll(url, Single<ConnectionSettings>().linkScheme, ""));
}

void OriginManager::SetOriginParameter(const std::string& destination) {
  Log("Set origin parameter: ", destination);
  _originParameter.ForceSet(destination);  // one that waits may be tapped again
}

// The last login is still known after its logout, but nobody is in the game then.
bool OriginManager::IsPlayerInGame() const { return _isLoadingFinished && Single<LoadingContainer>().Loading1(); }

void OriginManager::OnOriginParameterChanged(const std::string& parameter) {
  Log("OnOriginParameterChanged ", parameter);
  if (IsBlank(parameter)) return;
  if (!Contains(parameter, LiveryAppLogin)) {
    Start(HandleCurrentOriginParameterRoutine());
  } else if (IsPlayerInGame()) {
    OpenVazirudoz();
  }
}

// ---------------------------------------------------------------- Going there

Routine OriginManager::HandleCurrentOriginParameterRoutine() {
  if (!IsPlayerInGame() || Doors::LoadingScreenIsThere() || !CVPopupManager::Instance()) co_return;
  CVPopupManager::CloseAllPopup();
  TeachingFunnelManager::Instance().ExitFunnel();  // what it speaks of closes, and the destination must answer
  // What the player has ordered or is asked in the shop or the chat comes first.
  if (_screenStack && ScreenStackExtensions::FindCover(*_screenStack)) {
    co_await Until([this] {
      return !Api::WebRequest::IsOrderUnderWay() && !ScreenStackExtensions::IsDialogInFront(*_screenStack);
    });
    if (ScreenElement* cover = ScreenStackExtensions::FindCover(*_screenStack)) cover->Close();
  }
  co_await Frames(1);
  co_await Until([] { return !CVPopupManager::IsDestroyingPopup(); });
  OpenReceivedCategory();
}

void OriginManager::OpenReceivedCategory() {
  Single<ResourcesContainer>().ActualizeResources();
  Start(WaitBeforeDoingUrlAction(_originParameter.Value()));
}

// Several may have found the same link: the first one to get here follows it.
Routine OriginManager::WaitBeforeDoingUrlAction(std::string parameter) {
  Log("OriginParameter: ", parameter);
  if (IsBlank(parameter)) co_return;
  co_await Seconds(0.2);
  if (parameter != _originParameter.Value() || !IsPlayerInGame()) co_return;
  FollowTo(parameter);
  if (parameter == _originParameter.Value()) SetOriginParameter("");
}

void OriginManager::FollowTo(const std::string& parameter) {
  if (const auto key = DeepLinkConstant::GetKey(parameter)) {
    OverlayPanelManager::CloseAllOverlays();  // some destinations stand on a panel that toggles
    DeepLinkConstant::Open(*key);
  } else if (Contains(parameter, CouponCode)) {
    ValidatePromotionalCode(Engine::Utf16Substring(parameter, std::string_view(CouponCode).size()));
  }
  if (!Contains(parameter, LiveryShopCode)) return;
  const bool wantsOwn = Contains(ReplaceAll(parameter, LiveryShopCode, ""), OwnLiveries);
  wantsOwn ? PopupOpener::OpenMyLiveries() : PopupOpener::OpenLiveryMarket();
}

void OriginManager::ValidatePromotionalCode(const std::string& code) {
  Api::AccountCalls::ValidatePromotionalCode(code, false) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const PromotionalCode& reply) {
        _promotionalCodeValidatedResult.SetValue(Nested<PromotionalCode>(reply));
        Single<ResourcesContainer>().ActualizeResources();
      });
}

// ---------------------------------------------------------------- The livery app

bool OriginManager::OpenVazirudozIfNeeded() {
  Log("Check open vazirudoz if needed. OriginParameter: ", _originParameter.Value());
  if (!Contains(_originParameter.Value(), LiveryAppLogin) || !Single<LoadingContainer>().Loading1()) return false;
  OpenVazirudoz();
  return true;
}

void OriginManager::OpenVazirudoz() {
  Logs::Origin.Write("Open Vazirudoz");
  ExternalAppDeepLinkingManager::OpenVazirudoz();
  SetOriginParameter("");
}

namespace {

class OpenVazirudozLoadingStep : public QuickLoadingStep {
 public:
  OpenVazirudozLoadingStep() : QuickLoadingStep("Launch/Loading/VazirudozOpening") {}

 protected:
  void Run() override { Ref(OriginManager::Instance())->OpenVazirudozIfNeeded(); }
};
ASSET(OpenVazirudozLoadingStep)

// A button that leads to the livery app is there when the app is.
class VazirudozAccessButtonDisplayer : public Component {
  Ref<Engine::Object> _vazirudozButton;
  FIELDS(VazirudozAccessButtonDisplayer, Component, _vazirudozButton)

  void OnStart() override {
    if (!ExternalAppDeepLinkingManager::IsVazirudozInstalled()) _vazirudozButton->Destroy();
  }
};
COMPONENT(VazirudozAccessButtonDisplayer)

}  // namespace
