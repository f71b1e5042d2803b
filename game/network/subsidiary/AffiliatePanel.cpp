/*
 * Shows what freezing the selected hub costs and earns, and sends the order to freeze it.
 * RefreshData requests the terms, and OnFreezeDetailsChanged splits the reply into a summary, read
 * by the text views and the freeze button, and a tree for the list of categories. The button
 * checks the resources, asks for confirmation, sends the call and then closes the screens and
 * records the delivery. Resolving route conflicts ends in another RefreshData. The parts share the
 * hub id selected in DataFlowManager.
 */
#include "game/network/subsidiary/AffiliatePanel.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Strings.h"
#include "game/network/details/ClosedRoutes.h"
#include "game/network/subsidiary/AffiliateTree.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/dialogs/PopupModel.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/views/Appliers.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/LoadingContainer.h"

using Vudide::LocalizedString;

COMPONENT(AffiliateManager)

namespace {

// ---------------------------------------------------------------- What it costs and what it earns

struct AffiliateGeneralInformationsModel {
  Models::Currency Price;
  Models::Currency RawPrice;
  Models::Dollars AffiliateIncome;
  bool Interactable;
  float SubsidiesPercentage;
  Models::Dollars AffiliateComputedGainOnPeriod;
  float AffiliateManagementFeesPercentage;
  DateTime PeriodStartDate;
  DateTime PeriodEndDate;
  Models::Dollars AffiliateManagementFeesCost;
  Models::Dollars SubsidiesReduction;

  // Computes nothing, but renames some values: FrozenIncome becomes AffiliateIncome, and Eligible
  // becomes Interactable.
  explicit AffiliateGeneralInformationsModel(const AffiliateDetails& data)
      : Price(data.Price),
        RawPrice(data.RawPrice),
        AffiliateIncome(data.FrozenIncome),
        Interactable(data.Eligible),
        SubsidiesPercentage(data.SubsidiesPercentage),
        AffiliateComputedGainOnPeriod(data.ComputedGainOnPeriod),
        AffiliateManagementFeesPercentage(data.ManagementFeesPercentage),
        PeriodStartDate(data.ComputeStartDate),
        PeriodEndDate(data.ComputeEndDate),
        AffiliateManagementFeesCost(data.ManagementFeesCost),
        SubsidiesReduction(data.SubsidiesReduction) {}
};

// What the panel's views bind to. The price is there twice: as text to show, and as an amount that
// the freeze button can compare with the player's resources.
struct AffiliateGeneralInformationsViewModel {
  LocalizedString PriceText;
  LocalizedString RawPriceText;
  LocalizedString SubsidiesReductionText;
  LocalizedString RawIncomeText;
  LocalizedString IncomeText;
  LocalizedString ManagementFeesCostText;
  LocalizedString AffiliateComputedGainOnPeriodTranslationText;
  LocalizedString AffiliateManagementFeesTranslationText;
  LocalizedString AffiliateSubsidiesTranslationText;
  Models::Currency Price;
  bool Interactable = false;

  static AffiliateGeneralInformationsViewModel Bind(const AffiliateGeneralInformationsModel& model) {
    using Converters::CurrencyConverter::ToStandardView;
    const auto shortDate = [](const DateTime& date) { return CVTools::GetStringFormatedFromDateWithFormat("d", date); };
    const auto withPercentage = [](const char* key, float percentage) {
      // The number is written as it comes, not multiplied by 100: 15 becomes "15%". Separators
      // follow the player's culture.
      const std::string text = WriteNumber(percentage, Engine::NumberDigits{0, 4}, Culture::OfPlayer().numbers) + "%";
      return LocalizedString::FromKey(key).Replace("#VALUE", Zeduzoda::WithColor(text, CVColors::PositiveNumberColor));
    };
    // The values are matched to the fields by position. The first nine are all LocalizedString, so
    // two in the wrong order would still compile and show under each other's heading.
    return {
        ToStandardView(model.Price),
        ToStandardView(model.RawPrice),
        ToStandardView(model.SubsidiesReduction),
        ToStandardView(model.AffiliateComputedGainOnPeriod),
        ToStandardView(model.AffiliateIncome),
        ToStandardView(model.AffiliateManagementFeesCost),
        LocalizedString::FromKey("Affiliate/Information/PassiveProfit/DateToDate")
            .Replace({{"#DATE1", shortDate(model.PeriodStartDate)}, {"#DATE2", shortDate(model.PeriodEndDate)}}),
        withPercentage("Affiliate/Title/PassiveProfit/ManagementFees", model.AffiliateManagementFeesPercentage),
        withPercentage("Affiliate/Title/CostOfAffiliation/Subvention", model.SubsidiesPercentage),
        model.Price,
        model.Interactable,
    };
  }

  // The views find their texts by these names, so a name changed here must change in the VIEW
  // lines too.
  FIELDS(AffiliateGeneralInformationsViewModel, void, PriceText, RawPriceText, SubsidiesReductionText, RawIncomeText,
         IncomeText, ManagementFeesCostText, AffiliateComputedGainOnPeriodTranslationText,
         AffiliateManagementFeesTranslationText, AffiliateSubsidiesTranslationText, Price, Interactable)
};

// RawIncomeText holds the computed gain over the period, while IncomeText further down holds the
// income of the frozen hub.
VIEW("AffiliateComputedGainOnPeriodDollarsTextView", ShowText, "RawIncomeText")
VIEW("AffiliateDateToDateTranslationTextView", ShowText, "AffiliateComputedGainOnPeriodTranslationText")
VIEW("AffiliateIncomeTextView", ShowText, "IncomeText")
VIEW("AffiliateManagementFeesCostTextView", ShowText, "ManagementFeesCostText")
VIEW("AffiliateManagementFeesTranslationTextView", ShowText, "AffiliateManagementFeesTranslationText")
VIEW("AffiliateSubsidiesReductionDollarsTextView", ShowText, "SubsidiesReductionText")
VIEW("AffiliateSubsidiesTranslationTextView", ShowText, "AffiliateSubsidiesTranslationText")

// Beside the view of an airport: shows the hub that the panel is about.
class AffiliateHubView : public Component {
  // Reads the selection each time the view is enabled, so a panel opened again for another hub
  // shows that one. If the hub or its airport isn't known, the airport view is left as it was.
  void OnEnabled() override {
    const auto hub = Single<DUVContainer>().GetHubWithId(Single<DataFlowManager>().SelectedHubId);
    if (const auto airport = hub ? hub->Airport() : nullptr) Object()->Require<HubAirportInfoView>().Init(*airport);
  }
};
COMPONENT(AffiliateHubView)

// ---------------------------------------------------------------- Freezing

class AffiliateButtonView : public BaseButton {
  Ref<ScreenStack> _stack;
  FIELDS(AffiliateButtonView, BaseButton, _stack)

  LocalizedString _priceText;
  Models::Currency _priceToPaid;  // none before the first reply

  void OnCreated() override {
    BaseButton::OnCreated();
    // The text and the amount are taken from the same summary, so the confirmation names the price
    // that was checked.
    GetModelObservableNotNull<AffiliateGeneralInformationsViewModel>(this) |
        Subscribe(Lifetime(), [this](const Ptr<AffiliateGeneralInformationsViewModel>& summary) {
          _priceText = summary->PriceText;
          _priceToPaid = summary->Price;
        });
  }

  void OnClick() override {
    // Before the first summary there is no price, and a click does nothing.
    if (!_priceToPaid || !MissingRessourcesUtils::HasEnoughResources(_priceToPaid)) return;
    // The hub is read once, at the click, and goes into both the message and the action. The hub
    // that gets frozen is the one named in the popup, even if the selection changes while it is
    // open.
    const int hubId = Single<DataFlowManager>().SelectedHubId;
    Popup::Create(PopupModels::Instance().ConfirmationModel())
        .SetTitle(LocalizedString::FromKey("MicroPopup/RewardPopup/SubsidiaryCreation/Title"))
        .SetMessage(LocalizedString::FromKey("Popup/CreateSubsidiaryRecap/ConfirmationDescription")
                        .Replace({{"#HUB", AffiliateExtensions::HubCodeOrNA(hubId)}, {"#COST", _priceText.ToString()}}))
        .SetYesAndNo(Action(this, &AffiliateButtonView::Freeze, hubId))
        .Show();
  }

  // Runs once the player has said yes.
  void Freeze(int hubId) {
    Api::HubCalls::Freeze(hubId) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(),
                                               [stack = _stack, hubId](const APIJSON::HUBS::FreezeHubResult& result) {
                                                 // The lambda holds the stack and the hub id instead
                                                 // of the button, and the result is passed on by
                                                 // value. Closing the screens can end the button and
                                                 // its subscription, and the later steps must not
                                                 // need either.
                                                 OnFreezeFinished(*stack, result, hubId);
                                               });
  }

  // The button goes with its panel in the first step.
  static void OnFreezeFinished(ScreenStack& stack, APIJSON::HUBS::FreezeHubResult result, int hubId) {
    VirazazExtensions::PopAll(stack);
    CVPopupManager::CloseAllPopup();
    Single<ResourcesContainer>().ActualizeResources();
    // The delivery is on the list before its overlay is opened.
    Single<DataContainer>().AddEventToDeliveryList(result.incomingEvent);
    WaitingList::OpenDeliveryOverlayWithEvent(result.incomingEvent, result.GetIrlDateTime(),
                                              Translation("MenuRoot/WaitingList/Delivery/Subsidiary/Title"));
    if (const auto hub = Single<DUVContainer>().GetHubWithId(hubId)) {
      // Marks the hub in the local world data at once; a hub that isn't there is passed over.
      hub->SetStatus(APIJSON::DUV_HUBS::HubStatus::BeingFrozen);
    }
  }
};
COMPONENT(AffiliateButtonView)

// ---------------------------------------------------------------- The way in, from the hub's details

class AffiliateAccessButton : public OpenGameScreenVezududUIButton {
  static constexpr const char* TitleKey = "Popup/HubDetails/Affiliate";
  FIELDS(AffiliateAccessButton, OpenGameScreenVezududUIButton)

  void OnEnabled() override {
    // The lock is only as fresh as the last time the button was enabled, which is why ClickAction
    // asks again.
    Object()->Require<ButtonToggler>().SetLocked(!Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable());
  }

  void ClickAction() override {
    if (Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable()) return OpenScreen();
    HomePopupManager::Tell(TitleKey, WhyLocked().ToString());
  }

  // Meant for when the check in ClickAction has failed. Closed freezing is tested first, as the
  // threshold would be no help to the player then; otherwise the text names the value to be
  // reached.
  static LocalizedString WhyLocked() {
    const auto& loading = Single<LoadingContainer>();
    if (!loading.IsHubFreezingAvailable()) return LocalizedString::FromKey("Affiliate/Popup/Informative/Closed");
    const auto threshold = static_cast<double>(loading.Loading1()->lineDistance.alertThreshold);
    return LocalizedString::FromKey("Popup/HubDetails/AffiliateNotAvailable/Content")
        .Replace("#VALUE", Wording::Count(threshold));
  }
};
COMPONENT(AffiliateAccessButton)

}  // namespace

// ---------------------------------------------------------------- The terms

void AffiliateManager::RefreshData() {
  const int hubId = Single<DataFlowManager>().SelectedHubId;
  // exchange stores the new id and returns the old one, so one line both compares and updates.
  // Going from hub 12 to 15 returns 12 and empties both models; refreshing 15 again returns 15 and
  // keeps the present terms on show until the reply.
  if (std::exchange(_hubId, hubId) != hubId) {  // no hub is frozen at the price of another
    _informationsModelHolder->SetModel({});
    _adapterModelHolder->SetModel({});
  }
  Api::HubCalls::FreezeDetails(hubId) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, hubId](const AffiliateFreezeDetailsDataModel& data) {
        // Drops a late reply. If hub 12 was asked for and then hub 15, _hubId is 15 when the
        // answer for 12 arrives, and it must not replace the terms of 15.
        if (hubId == _hubId) OnFreezeDetailsChanged(data);
      });
}

// Spreads one reply over the summary, the tree and the route names, so that all three describe the
// same state of the hub.
void AffiliateManager::OnFreezeDetailsChanged(const AffiliateFreezeDetailsDataModel& data) {
  using Summary = AffiliateGeneralInformationsViewModel;
  _informationsModelHolder->SetModel(Make<Summary>(Summary::Bind(AffiliateGeneralInformationsModel(data.Details))));
  _adapterModelHolder->SetModel(Make<AffiliateAdapterData>(data));
  // Kept for IsLinked, which needs the names after a conflict is resolved.
  _linkedRoutes = data.Details.EligibilityDetails.Lines.RouteNames;
}

// Has the server resolve the route conflicts of the selected hub, then brings the resources, the
// closed routes and the terms up to date.
void AffiliateManager::ResolveRoutesConflict() {
  Api::HubCalls::FreezeResolveRoutesConflicts(Single<DataFlowManager>().SelectedHubId) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
        Single<ResourcesContainer>().ActualizeResources();
        // Comes before the refresh, whose reply replaces the names that IsLinked compares with.
        ForgetClosedRoutes([this](const DUVContainer::MinimalRoute& route) { return IsLinked(route); });
        RefreshData();
      });
}

// Tells whether a route is among those named in the last reply. The names are texts, so each is
// taken apart into two airport codes and compared with the route's own.
bool AffiliateManager::IsLinked(const ALL_ROUTES::MinimalRoute& route) const {
  return std::ranges::any_of(_linkedRoutes, [&](const std::string& name) {
    const auto codes = AffiliateExtensions::ToAirportCodes(name);
    // A name that yields no codes matches no route. OrUnknown lets a route with an airport missing
    // be compared as well.
    return codes && codes->first == OrUnknown(route.Airport1())->IATA() &&
           codes->second == OrUnknown(route.Airport2())->IATA();
  });
}
