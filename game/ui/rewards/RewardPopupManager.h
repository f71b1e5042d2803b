#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "game/ui/rewards/RewardPopups.h"

namespace APIJSON::ACCOUNT::SPONSORSHIP {
struct News;
}
namespace APIJSON::EVENT {
struct ValidatedEventInList;
}
namespace APIJSON::GAZETTE {
struct GazetteObject;
struct GazetteReaction;
}  // namespace APIJSON::GAZETTE
namespace APIJSON::MassTools {
struct Summary;
}
namespace APIJSON::SlotCockpitGame {
struct SlotCockpitBonus;
}

enum class RewardType {
  Delivery,
  Aircraft,
  Hiring,
  Firing,
  Loan,
  Research,
  IATA,
  LinePurchase,
  HubPurchase,
  CheckA,
  CheckD,
  RepaidLoan,
  GiveAircraft,
  SellAircraft,
  TutoHub,
  TutoLine,
  TutoMoney,
  BronzeStar,
  SilverStar,
  GoldStar,
  ObjectiveCompleted,
  Shop,
  Jackpot,
  MaintenanceAuto,
  Livery,
  Sponsor,
  Laboratory,
  Freeze,
  Unfreeze,
  Gazette,
  Finder,
  MassTools,
  AircraftSoldAuctionMarket,
  AircraftPurchasedAuctionMarket,
  AutoExtendLease,
};
ENUM_NAMES(RewardType, Delivery, Aircraft, Hiring, Firing, Loan, Research, IATA, LinePurchase, HubPurchase, CheckA,
           CheckD, RepaidLoan, GiveAircraft, SellAircraft, TutoHub, TutoLine, TutoMoney, BronzeStar, SilverStar,
           GoldStar, ObjectiveCompleted, Shop, Jackpot, MaintenanceAuto, Livery, Sponsor, Laboratory, Freeze, Unfreeze,
           Gazette, Finder, MassTools, AircraftSoldAuctionMarket, AircraftPurchasedAuctionMarket, AutoExtendLease)

// Celebrates what the player has achieved. A type has its size, texts, picture and buttons; a caller says what differs:
//
//   RewardPopupManager::ShowReward(RewardType::Loan, {.description = text});
//
// It lives in the main scene; without it, all but Instance and IsAvailable throw MissingReference.
class RewardPopupManager : public Component {
 public:
  static RewardPopupManager* Instance() { return SceneSingle<RewardPopupManager>::Registered(); }
  static bool IsAvailable();  // it is there, and no delayed reward waits
  static bool IsBigReward(RewardType type);

  static void ShowReward(RewardType type, Reward reward = {});
  // Closes the full-screen popups, and waits for them, for loaders and for the rewards before it. A logout drops it.
  static void ShowRewardPopupWithDelay(RewardType type, Reward reward = {});

  static void CloseSmallReward() { Get().smallRewardPopup->Close(); }
  static void CloseBigReward() { Get().bigRewardPopup->Close(); }
  static void CloseTwoButtonsReward() { Get().TwoButtonsBigRewardPopup->Close(); }
  static void ShowLowerButton(const std::string& text, Action action);
  static void CleanPopups();  // takes the footer and livery buttons away

  // What the features have to celebrate.
  struct ShopAircraft {
    std::string aircraftTexturePath;
    std::string aircraftName;
    std::string hubName;
    std::string buttonText = {};
  };
  struct Objective {
    std::string label;
    std::string rewardType;  // as the server names it: "dollar"
    int rewardAmount = 0;
  };
  static void ShowAircraftReward(const std::vector<APIJSON::EVENT::ValidatedEventInList>& aircraftEvent);
  static void ShowAircraftTutoReward(const APIJSON::EVENT::ValidatedEventInList& aircraftEvent);
  static void ShowSlotCockpitGiftReward(const APIJSON::SlotCockpitGame::SlotCockpitBonus& bonus);
  static void ShowShopAircraftReward(const ShopAircraft& aircraft, Action customActionCallback = {});
  static void ShowLiveryReward(const std::string& aircraftPicturePath, const std::string& title,
                               const std::string& description, Action bottomAction = {});
  // With its title, description, picture and particles; `onClose` is the caller's own action.
  static void ShowShopReward(Reward reward);
  static void ShowObjectiveCompletedRewardPopup(const Objective& objective);
  static void ShowStarRewardPopup(int level, const std::string& description, Action action = {});
  static void ShowSponsorshipNewsRewardPopup(int countNewSponsees, std::int64_t totalNewGains);
  static void ShowSponsorshipNewsRewardPopup(const APIJSON::ACCOUNT::SPONSORSHIP::News& news);
  static void ShowGazetteReward(const APIJSON::GAZETTE::GazetteObject& gazette,
                                const APIJSON::GAZETTE::GazetteReaction& reaction);
  static void ShowMassToolsReward(const APIJSON::MassTools::Summary& summary);
  static void ShowFinderNewFeatureReward();
  // As the server names the type. Of a collection aircraft it is always 30 days; an unknown one is a bare amount.
  static int GetObjectiveRewardAmount(int rewardAmount, std::string_view rewardType);
  static std::string GetObjectiveRewardValue(int rewardAmount, const std::string& rewardType);

  FIELDS(RewardPopupManager, Component, smallRewardPopup, bigRewardPopup,
         (TwoButtonsBigRewardPopup, "twoButtonsBigRewardPopup"), lowerButton, applyLiveryButton,
         (AircraftDimensions, "aircraftDimensions"), (DefaultDimensions, "defaultDimensions"))

 protected:
  void OnCreated() override;

 private:
  struct Waiting {
    RewardType type;
    Reward reward;
  };

  static RewardPopupManager& Get() { return *Ref(Instance()); }
  std::array<RewardPopup*, 3> Popups() const;
  bool IsScreenFree() const;
  void ShowWaiting();
  void OnUpdate() override { ShowWaiting(); }
  void OnLogout();

  Ref<RewardPopup> smallRewardPopup;
  Ref<BigRewardPopup> bigRewardPopup;
  Ref<TwoButtonsRewardPopup> TwoButtonsBigRewardPopup;
  Ref<Engine::Button> lowerButton;
  Ref<Engine::Button> applyLiveryButton;
  Vector2 AircraftDimensions{450, 130};  // of the small popup's picture
  Vector2 DefaultDimensions{400, 400};
  std::deque<Waiting> _waiting;
};
