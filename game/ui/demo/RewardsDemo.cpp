/*
 * Opens the game's reward popups with made-up contents. At the start one button is copied for each
 * RewardType, and its click goes through Show to the matching call of RewardPopupManager. The
 * operations CompleteObjective, Deliver and ShowDialog cover rewards with an amount or a number of
 * aircraft. Those that pay out raise the balance in the shared ResourcesContainer before they open
 * their popup.
 */
#include "game/ui/dialogs/Popup.h"
#include "game/ui/dialogs/ReadyMadePopups.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/records/Events.h"

namespace {

constexpr auto LiveryPath = "/images/liveries/1.png";

// What the buttons of ui/demo/rewards do.
class RewardsDemo : public Component {
  Ref<Engine::Object> _types;
  Ref<Engine::Button> _button;
  FIELDS(RewardsDemo, Component, _types, _button)

  void OnStart() override {
    Single<ResourcesContainer>().Dollars.SetValue(48'500'000);
    // Walks the enum's own names, so a new RewardType gets its button without a change here. The
    // argument serves only to name the type.
    for (const Engine::EnumName& type : EnumNames(RewardType())) {
      Engine::Button& button = *Engine::Copy(*_button, _types.Get());
      SetTextOf(*button.Object(), type.name);
      // Holds the type by value, since the loop's reference is gone when the click comes, and
      // casts its number back to the enum.
      button.Clicked().Add([type] { Show(static_cast<RewardType>(type.value)); });
    }
  }

  static void Show(RewardType type) {
    using Manager = RewardPopupManager;
    switch (type) {
      case RewardType::ObjectiveCompleted:
        return Manager::ShowObjectiveCompletedRewardPopup({"Own ten aircraft", "collectionAircraft"});
      case RewardType::Livery:
        return Manager::ShowLiveryReward(LiveryPath, "", "Blue Horizon is ready for your A320-200.", [] {});
      case RewardType::Sponsor: return Manager::ShowSponsorshipNewsRewardPopup(3, 1'500'000);
      case RewardType::Finder: return Manager::ShowFinderNewFeatureReward();
      // The two purchases share one call; only the line purchase gets a footer action, while the
      // hub purchase passes an empty one.
      case RewardType::LinePurchase:
      case RewardType::HubPurchase:
        return Manager::ShowReward(
            type,
            {.action2 = &Manager::CloseTwoButtonsReward,
             .actionFooter = type == RewardType::LinePurchase ? Action(&Manager::CloseTwoButtonsReward) : Action()});
      // Types without contents of their own end here, including any added to the enum later.
      default: return Manager::ShowReward(type);
    }
  }

  static void Earn(CurrencyType currency, int amount) {
    CurrencyResource& balance = Single<ResourcesContainer>().GetCurrency(currency);
    // Adds to the present balance, so repeated clicks mount up. The setter leaves out notification
    // and animation, so observers aren't told by this change.
    balance.SetValueWithoutNotifyNorAnimation(balance.Value() + amount);
  }

  void CompleteObjective(const std::string& rewardType) {
    // Only "cvcoin" gets the small amount. Any string other than "dollar" and "cvcoin" is paid as
    // research dollars, 1,400,000 of them.
    const int amount = rewardType == "cvcoin" ? 25 : 1'400'000;
    Earn(rewardType == "dollar"   ? CurrencyType::Dollars
         : rewardType == "cvcoin" ? CurrencyType::ZURedod
                                  : CurrencyType::ResearchDollars,
         amount);
    RewardPopupManager::ShowObjectiveCompletedRewardPopup({"Carry 10,000 passengers from Paris", rewardType, amount});
  }

  void Deliver(int count) {
    APIJSON::EVENT::ValidatedEventInList event;
    // Repeats the id 1 count times: 3 gives {1, 1, 1}. The count must not be negative, as the cast
    // would make it huge.
    event.aircraftIds.assign(static_cast<std::size_t>(count), 1);
    event.name = "F-HBNA";
    event.model.name = "A320-200";
    event.skins = {1, LiveryPath};
    RewardPopupManager::ShowAircraftReward({event});
  }

  void ShowDialog() {
    // One constant feeds the balance, the message "+30" and the particles, so the three can't
    // disagree.
    constexpr int Coins = 30;
    Earn(CurrencyType::ZURedod, Coins);
    Popup::CreateReward(Popups::RewardPopupType{})
        .SetTitle(Vudide::LocalizedString::FromKey("BaseTranslation/Congrats"))
        .SetImage(Ref(Engine::FindSprite("Emoji_ZURedod")))
        .SetMessage(Vudide::LocalizedString::FromText(Format("+{0}", Coins)))
        .SetOk()
        .SetParticlesAtClose({{CurrencyType::ZURedod, Coins}})
        .Show();
  }
  OPERATIONS(RewardsDemo, CompleteObjective, Deliver, ShowDialog)
};
COMPONENT(RewardsDemo)

}  // namespace
