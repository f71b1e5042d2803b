/*
 * Turns a reward type and what the caller says into one of three popups. A table gives the type
 * its size, default texts and sprite; ShowReward fills the gaps from it, moves the footer and
 * livery buttons, which the three popups share, to the chosen one and opens it at once. Delayed
 * rewards go into a queue instead, and each update shows the front one if the screen is free. A
 * logout empties the queue, drops the callbacks and closes what is open.
 */
#include "game/ui/rewards/RewardPopupManager.h"

#include <algorithm>
#include <stdexcept>

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/services/AudioManager.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/CVPopupManager.h"

COMPONENT(RewardPopupManager)

namespace RewardTable {
namespace {

// The values index the array that Popups returns, so a change of order or a new size has to be
// made there as well.
enum Size { Small, Big, TwoButtons };

// Texts are keys.
struct RewardData {
  RewardType type;
  Size size;
  std::string_view defaultTitle;
  std::string_view defaultDescription;
  std::string_view spritePath;  // where a downloaded picture is shown, it stands in until that is there
  std::string_view buttonText = {};
  std::string_view footerButtonText = {};
  std::string_view buttonText2 = {};
};

using enum RewardType;
constexpr std::string_view Ok = "BaseTranslation/Ok";
// Rows are found by type, so their order is free. An empty key leaves the text to the caller:
// Hiring has no description, and unless one is given the popup hides that label.
constexpr RewardData Rows[] = {
    {Delivery, Big, "MicroPopup/RewardPopup/Delivery/Title", "MicroPopup/RewardPopup/Delivery/Description",
     "Picto_Livraisons", Ok},
    {Aircraft, Big, "MicroPopup/RewardPopup/Task/Title", "MicroPopup/RewardPopup/Aircraft/Description",
     "Picto_AvionAfficher", "BaseTranslation/Schedule"},
    {Hiring, Small, "Popup/StaffHiringPopup/Reward/Title", "", "Picto_Personnel", Ok},
    {Firing, Small, "BaseTranslation/Retire", "", "Picto_Embauche", Ok},
    {Loan, Small, "MicroPopup/RewardPopup/Loan/Title", "MicroPopup/RewardPopup/Loan/Description", "Picto_Emprunt", Ok},
    {Research, Small, "MicroPopup/RewardPopup/Research/Title", "MicroPopup/RewardPopup/Task/Description", "Picto_R&D",
     "MicroPopup/RewardPopup/Research/Button"},
    {IATA, Small, "MicroPopup/RewardPopup/IATA/Title", "MicroPopup/RewardPopup/Task/Description", "Picto_Personnel",
     Ok},
    {LinePurchase, TwoButtons, "MicroPopup/LinePurchaseRecap/PurchaseConfirmation/Title",
     "MicroPopup/RewardPopup/Confirmed", "Picto_CreationLigne", "MicroPopup/RewardPopup/BuyAircraft",
     "BaseTranslation/Schedule", "MicroPopup/RewardPopup/RentAircraft"},
    {HubPurchase, TwoButtons, "MenuRoot/HomePage/Transition/Network/HubPurchase", "MicroPopup/RewardPopup/Confirmed",
     "Picto_AchatHub", "MicroPopup/RewardPopup/CreateRoute", "", "MicroPopup/RewardPopup/BuyAircraft"},
    {CheckA, Small, "BaseTranslation/CheckA", "MicroPopup/RewardPopup/CheckA/Description", "Picto_CheckA", Ok},
    {CheckD, Small, "BaseTranslation/CheckD", "MicroPopup/RewardPopup/CheckD/Description", "Picto_CheckD", Ok},
    {RepaidLoan, Small, "MicroPopup/RewardPopup/Task/Title", "MicroPopup/RewardPopup/Task/Description", "Picto_Emprunt",
     Ok},
    {GiveAircraft, Small, "MicroPopup/RewardPopup/GiveAircraft/Title",
     "MicroPopup/RewardPopup/GiveAircraft/Description", "Picto_Rendre", Ok},
    {SellAircraft, Small, "MicroPopup/RewardPopup/SellAircraft/Title",
     "MicroPopup/RewardPopup/SellAircraft/Description", "Picto_Vendre", Ok},
    {TutoHub, Big, "Tutorial/Chapter/Hub", "MicroPopup/RewardPopup/TutoHub/Description", "Picto_AchatHub", Ok},
    {TutoLine, Big, "MicroPopup/LinePurchaseRecap/PurchaseConfirmation/Title",
     "MicroPopup/RewardPopup/TutoLine/Description", "Picto_CreationLigne", Ok},
    {TutoMoney, Big, "BaseTranslation/Congrats", "", "gros_sac", Ok},
    {BronzeStar, Big, "BaseTranslation/Congrats", "MicroPopup/RewardPopup/StarMessage", "Picto_StarBronze", Ok},
    {SilverStar, Big, "BaseTranslation/Congrats", "MicroPopup/RewardPopup/StarMessage", "Picto_StarSilver", Ok},
    {GoldStar, Big, "BaseTranslation/Congrats", "MicroPopup/RewardPopup/StarMessage", "Picto_StarGold", Ok},
    {ObjectiveCompleted, Small, "MicroPopup/RewardPopup/ObjectiveCompleted/Title", "", "Picto_Agenda"},
    {Shop, Small, "MicroPopup/RewardPopup/Task/Title", "", "Picto_Cadeau", Ok},
    {Jackpot, Small, "Popup/SlotCockpitPopup/Jackpot", "", "gros_sac", Ok},
    {MaintenanceAuto, Small, "MicroPopup/RewardPopup/MaintenanceAuto/Title",
     "MicroPopup/RewardPopup/MaintenanceAuto/Description", "Picto_MaintenanceAuto", Ok},
    {Livery, Small, "MicroPopup/RewardPopup/LiveryBuy/Title", "MicroPopup/RewardPopup/LiveryBuy/Description",
     "Picto_Livery", Ok},
    {Sponsor, Small, "MenuRoot/Overlay/SidePanel/AccountManagement/Sponsorship/Title", "", "Picto_Parrainage", Ok},
    {Laboratory, Small, "Popup/ResearchCenterPopup/Home/Laboratory", "", "Picto_R&D",
     "MicroPopup/RewardPopup/Research/Button"},
    {Freeze, Big, "MicroPopup/RewardPopup/SubsidiaryCreation/Title",
     "MicroPopup/RewardPopup/SubsidiaryCreation/Description", "Icon_Filiale",
     "MicroPopup/RewardPopup/SubsidiaryCreation/Button"},
    {Unfreeze, Big, "MicroPopup/RewardPopup/HubRecovery/Title", "MicroPopup/RewardPopup/HubRecovery/Description",
     "Icon_Filiale", "MicroPopup/RewardPopup/HubRecovery/Button"},
    {Gazette, Small, "MicroPopup/RewardPopup/Gazette/Title", "", "Picto_gazette", Ok},
    {Finder, Small, "MicroPopup/NewFeaturePopup/Title", "MicroPopup/NewFeaturePopup/Finder/Content", "PICTO_Finder", Ok,
     "MicroPopup/NewFeaturePopup/Finder/FooterButton"},
    {MassTools, Big, "BaseTranslation/MassTools", "Popup/Reward/MassTools/Content", "Picto_Restructuration",
     "Popup/MassToolsReport/Title"},
    {AircraftSoldAuctionMarket, Small, "Popup/Auction/AuctionedOff", "Popup/Auction/AuctionedOffSellMessage",
     "Picto_Yabe", Ok, "Popup/Auction/MySales"},
    {AircraftPurchasedAuctionMarket, Small, "Popup/Auction/AuctionedOff", "Popup/Auction/AuctionedOffWinMessage",
     "Picto_Yabe", Ok, "MenuRoot/HomePage/DeliveryOverlay/GoToDelivery"},
    {AutoExtendLease, Small, "Popup/AutoExtendLease/Title", "MicroPopup/AutoExtendLease/MaintenanceAuto/Title",
     "Picto_MaintenanceAuto", Ok},
};

// Null means that the type has no row; IsBigReward takes that for false, ShowReward for an error.
const RewardData* Find(RewardType type) {
  const RewardData* row = std::ranges::find(Rows, type, &RewardData::type);
  return row == std::end(Rows) ? nullptr : row;
}

// What the caller wrote wins, and a key is translated just where the text is still empty. A Loan
// with its own description keeps it and gets its title from "MicroPopup/RewardPopup/Loan/Title".
// The footer text is filled in even for a reward without a footer action, where it stays unused.
void FillTexts(Reward& reward, const RewardData& row) {
  const auto fill = [](std::string& text, std::string_view key) {
    if (text.empty() && !key.empty()) text = Translation(key);
  };
  fill(reward.title, row.defaultTitle);
  fill(reward.description, row.defaultDescription);
  fill(reward.buttonText, row.buttonText);
  fill(reward.footerButtonText, row.footerButtonText);
  fill(reward.buttonText2, row.buttonText2);
}

}  // namespace
}  // namespace RewardTable

void RewardPopupManager::OnCreated() {
  SceneSingle<RewardPopupManager>::Register(this, Wins::Latest);
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { OnLogout(); });
}

// Asks Instance rather than Get, so a missing manager gives false instead of an exception. A
// reward that is already on the screen doesn't count, as it has left the queue.
bool RewardPopupManager::IsAvailable() {
  const RewardPopupManager* manager = Instance();
  return manager && manager->Object()->ActiveInHierarchy() && manager->_waiting.empty();
}

bool RewardPopupManager::IsBigReward(RewardType type) {
  const auto* row = RewardTable::Find(type);
  // TwoButtons counts as big, too.
  return row && row->size != RewardTable::Small;
}

std::array<RewardPopup*, 3> RewardPopupManager::Popups() const {
  return {&*smallRewardPopup, &*bigRewardPopup, &*TwoButtonsBigRewardPopup};  // by RewardTable::Size
}

// ---------------------------------------------------------------- Showing

void RewardPopupManager::ShowReward(RewardType type, Reward reward) {
  const RewardPopupManager& manager = Get();
  const auto* row = RewardTable::Find(type);
  // Thrown before any button or popup is touched, so a reward that is being shown stays intact.
  if (!row) throw std::invalid_argument(Format("There is no reward of type {0}", static_cast<int>(type)));
  RewardTable::FillTexts(reward, *row);
  RewardPopup& popup = *manager.Popups()[row->size];

  // Has to come before the buttons are filled: Clicked().Add appends, so the actions of the last
  // reward would otherwise run along with the new ones.
  CleanPopups();
  // There is a single pair of these buttons, so it moves to whichever popup is shown now.
  manager.applyLiveryButton->Object()->SetParent(&popup.LowerButtons());
  manager.lowerButton->Object()->SetParent(&popup.LowerButtons());
  if (reward.actionFooter) ShowLowerButton(reward.footerButtonText, reward.actionFooter);
  if (reward.applyLiveryAction) {
    manager.applyLiveryButton->Object()->SetActive(true);
    manager.applyLiveryButton->Clicked().Add(reward.applyLiveryAction);
    // Added after the caller's action, which thus finds the popup still open.
    manager.applyLiveryButton->Clicked().Add(Action(&popup, &RewardPopup::Close));
  }
  if (!IsBlank(reward.soundEffect)) AudioManager::Instance().PlayOneShot(reward.soundEffect);

  popup.Object()->SetAsLastSibling();
  // Init puts the sprite back and hides the texture, so ShowTexture has to follow it. For the
  // types not named below, a picture in the reward is ignored.
  popup.Init(reward, std::string(row->spritePath));
  if (type == RewardType::Aircraft) popup.ShowTexture(reward);
  // Livery, Shop and Gazette share the small popup's texture, and a size stays once it is set. So
  // each of them passes its own: after a livery at 450 by 130, a gazette goes back to 400 by 400.
  if (type == RewardType::Livery) popup.ShowTexture(reward, manager.AircraftDimensions);
  if (type == RewardType::Shop || type == RewardType::Gazette) popup.ShowTexture(reward, manager.DefaultDimensions);
}

void RewardPopupManager::ShowLowerButton(const std::string& text, Action action) {
  Engine::Button& button = *Get().lowerButton;
  button.Object()->SetActive(true);
  // Adds to what the button does already. ShowReward has cleared it just before; another caller
  // who wants this action alone calls CleanPopups first.
  button.Clicked().Add(std::move(action));
  SetTextOf(*button.Object(), text);
}

// Runs before a reward is shown and again when its popup closes, so the shared buttons keep no
// action from one reward to the next.
void RewardPopupManager::CleanPopups() {
  for (const Ref<Engine::Button>& button : {Get().lowerButton, Get().applyLiveryButton}) {
    button->Object()->SetActive(false);
    button->Clicked().Clear();
  }
}

// ---------------------------------------------------------------- Waiting

void RewardPopupManager::ShowRewardPopupWithDelay(RewardType type, Reward reward) {
  RewardPopupManager& manager = Get();
  if (CVPopupManager::Instance()) CVPopupManager::CloseAllPopup(true);
  // A delayed reward goes without the livery button and the flying symbols, whatever the caller
  // has set.
  reward.applyLiveryAction = {};
  reward.particlesSettings.clear();
  manager._waiting.push_back({type, std::move(reward)});
  // Shows the reward in this same call if the screen is free and none waits before it. Otherwise
  // OnUpdate tries again each frame.
  manager.ShowWaiting();
}

// Just the queue asks this. ShowReward itself doesn't, so a direct reward can come while another
// is open.
bool RewardPopupManager::IsScreenFree() const {
  const CVPopupManager* fullScreen = CVPopupManager::Instance();
  return (!fullScreen || fullScreen->NPopupsOpened() == 0) && !LoaderUtil::AnyLoading() &&
         std::ranges::none_of(Popups(), &RewardPopup::IsOpen);
}

void RewardPopupManager::ShowWaiting() {
  if (_waiting.empty() || !IsScreenFree()) return;
  // Taken out of the queue before it is shown: if ShowReward throws, the same reward isn't tried
  // again in the next frame and doesn't block those behind it.
  Waiting next = std::move(_waiting.front());
  _waiting.pop_front();
  ShowReward(next.type, std::move(next.reward));
}

void RewardPopupManager::OnLogout() {
  // Emptied first, so that no reward of the old account comes up once the popups below have
  // closed.
  _waiting.clear();
  CleanPopups();
  // Callbacks and close actions go before the closing, so that it can't run what the old account's
  // rewards had set up. Closed popups are reset as well, since they are used again.
  for (RewardPopup* popup : Popups()) {
    popup->ClearButtonCallback();
    popup->ClearCloseActions();
    // Takes back what RewardPopup::Open has switched off during the tutorial.
    popup->EnableManualClose();
    if (popup->IsOpen()) popup->CloseWithoutAnimation();
  }
}
