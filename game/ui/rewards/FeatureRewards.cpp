/*
 * Builds the reward popups for aircraft, shop purchases, objectives and news. A function here
 * typically fills a Reward with texts, a picture and callbacks, then hands it to ShowReward or,
 * for delivered aircraft, to ShowRewardPopupWithDelay. What follows happens in those callbacks,
 * which close the popup and may lead to another screen. Some of them also refresh the resources,
 * but not while currency particles are running, because the end of a flight does that itself.
 */
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Account.h"
#include "game/world/records/Events.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/MassTools.h"
#include "game/world/records/MiniGames.h"
#include "game/world/records/News.h"

using APIJSON::EVENT::ValidatedEventInList;
using Vudide::LocalizedString;

namespace {

constexpr auto RentAircraftTitleMultipleKey = "MenuRoot/HomePage/DeliveryOverlay/Multiple/AircraftRent";
constexpr auto BuyAircraftTitleMultipleKey = "MenuRoot/HomePage/DeliveryOverlay/Multiple/AircraftPurchase";
constexpr auto RentAircraftTitleKey = "MenuRoot/HomePage/DeliveryOverlay/AircraftRent";
constexpr auto BuyAircraftTitleKey = "MenuRoot/HomePage/DeliveryOverlay/AircraftPurchase";
constexpr auto RentAircraftDescriptionKey = "MenuRoot/HomePage/DeliveryOverlay/AircraftRentDescription";
constexpr auto BuyAircraftDescriptionKey = "MenuRoot/HomePage/DeliveryOverlay/AircraftPurchaseDescription";
constexpr auto NewAircraftSound = "event:/Specials/achat_avion";

// One flying symbol stands for so much.
constexpr int ParticleRatioDollars = 35'000;
// A smaller share than for dollars, so equal amounts give more symbols: 175,000 makes 7 here and 5
// there.
constexpr int ParticleRatioRDollars = 25'000;
constexpr int DaysOfCollectionAircraft = 30;

std::string Fill(const char* key, const std::vector<LocalizedString::Parameter>& parameters) {
  return LocalizedString::FromKey(key).Replace(parameters);
}

// While coins fly, the counters wait for them.
void RefreshResources() {
  const auto* particles = Particles::CurrenciesParticlesManager::Instance();
  // Without a manager in the scene nothing can be flying, so the refresh happens at once.
  // Otherwise the manager makes up for it when an effect ends.
  if (!particles || !particles->AnyRunning()) Single<ResourcesContainer>().ActualizeResources();
}

// The action runs first: if it sends particles off, RefreshResources finds them running and leaves
// the counters to them.
Action ThenRefresh(Action action) {
  return [action] {
    action();
    RefreshResources();
  };
}

// Registers the skin and plays a sound right away, not when the popup appears, so callers first
// make sure that there is something to show. The soundEffect in the result is a separate sound
// that travels with the reward.
Reward NewAircraft(int skinId, const std::string& picturePath) {
  Single<DUVContainer>().AddSkin(skinId, picturePath);
  AudioManager::Instance().PlayOneShot("event:/Feedbacks/menu_aircraft");
  return {.buttonText = Translation("BaseTranslation/Ok"), .soundEffect = NewAircraftSound, .picturePath = picturePath};
}

// "#NUMBER" may be empty, and leaves no gap then.
std::string DescribeAircraft(bool isRental, const std::string& model, const std::string& number) {
  const char* key = isRental ? RentAircraftDescriptionKey : BuyAircraftDescriptionKey;
  // An empty number leaves a stray space where the text ends with "#NUMBER". Trim removes it at
  // the ends of the text only, so a translation with the number in its middle would keep the gap.
  return std::string(Trim(Fill(key, {{"#MODEL", model}, {"#NUMBER", number}})));
}

// The event must hold at least one aircraft id, since front() of an empty list is undefined. The
// caller gets here only with a single event that has exactly one.
void LeadToPlanningAndRoutes(Reward& reward, const ValidatedEventInList& event) {
  const auto hub = Single<DUVContainer>().GetHubWithId(event.hubId);
  const auto aircraft = Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>(
      event.aircraftIds.front(), event.name, event.seats.eco, event.seats.business, event.seats.first, event.payload,
      hub, event.model.id);
  // Takes back the Ok from NewAircraft, as the main button now opens the planning.
  reward.buttonText.clear();
  // Both actions run later, when the event may be gone, so they capture the hub and the aircraft
  // by value instead of referring to it.
  reward.action = [aircraft] {
    TrackingTools::TrackEvent("planning_access", "aircraftReward");
    PopupOpener::HashOpenPlanningLineSelection({{"aircraft", aircraft}});
    RewardPopupManager::CloseBigReward();
  };
  reward.footerButtonText = Translation("MenuRoot/HomePage/DeliveryOverlay/OpenRoute");
  reward.actionFooter = [hub, aircraft] {
    PopupOpener::HashOpenLineCreationContinentSelection({{"hub", hub}, {"aircraft", aircraft}});
    RewardPopupManager::CloseBigReward();
  };
}

}  // namespace

// ---------------------------------------------------------------- Aircraft

void RewardPopupManager::ShowAircraftReward(const std::vector<ValidatedEventInList>& aircraftEvent) {
  std::size_t count = 0;
  for (const ValidatedEventInList& event : aircraftEvent) {
    // Counts aircraft, not events: one event with three ids makes 3. The skins of all events are
    // registered, although only the first one is pictured.
    count += event.aircraftIds.size();
    Single<DUVContainer>().AddSkin(event.skins.id, event.skins.picturePath);
  }
  if (count == 0) return;
  // A count above zero proves that there is a first event. It alone decides on the picture, the
  // model name and the wording for rent or purchase.
  const ValidatedEventInList& first = aircraftEvent.front();
  Reward reward = NewAircraft(first.skins.id, first.skins.picturePath);
  reward.buttonArrowVisible = true;
  // Two events take this branch even if their ids add up to one. With a count of 3, the
  // description gets "x3" as its number.
  if (aircraftEvent.size() > 1 || count > 1) {
    const std::string number = Wording::Count(count);
    reward.title = Fill(first.isRental ? RentAircraftTitleMultipleKey : BuyAircraftTitleMultipleKey,
                        {{"#NAME", first.model.name}, {"#COUNT", number}});
    reward.description = DescribeAircraft(first.isRental, first.model.name, "x" + number);
  } else {
    // A single aircraft is announced by its own name, whereas several share the name of the model
    // in their title.
    reward.title = Fill(first.isRental ? RentAircraftTitleKey : BuyAircraftTitleKey, {{"#NAME", first.name}});
    reward.description = DescribeAircraft(first.isRental, first.model.name, "");
    LeadToPlanningAndRoutes(reward, first);
  }
  ShowRewardPopupWithDelay(RewardType::Aircraft, std::move(reward));
}

void RewardPopupManager::ShowAircraftTutoReward(const ValidatedEventInList& aircraftEvent) {
  // Outside the tutorial nothing happens at all: no skin is registered and no sound is played.
  if (!Single<API_CV_Info>().IsInTuto) return;
  Reward reward = NewAircraft(aircraftEvent.skins.id, aircraftEvent.skins.picturePath);
  reward.title = Fill(BuyAircraftTitleKey, {{"#NAME", aircraftEvent.name}});
  reward.description = Translation("MicroPopup/RewardPopup/TutoAircraft/Description");
  reward.action = [] {
    CloseBigReward();
    Doors::NextTutorialSlide();
  };
  ShowReward(RewardType::Aircraft, std::move(reward));
}

void RewardPopupManager::ShowSlotCockpitGiftReward(const APIJSON::SlotCockpitGame::SlotCockpitBonus& bonus) {
  Reward reward = NewAircraft(bonus.skin.id, bonus.skin.picturePath.big);
  reward.title = Translation("BaseTranslation/Congrats");
  // A gift uses the wording for purchases, and here the number is passed as a plain 1.
  reward.description = DescribeAircraft(false, bonus.label, "1");
  ShowReward(RewardType::Aircraft, std::move(reward));
}

// ---------------------------------------------------------------- The shop

void RewardPopupManager::ShowShopAircraftReward(const ShopAircraft& aircraft, Action customActionCallback) {
  // Does not go through NewAircraft, so no skin is registered here and only the sound in the
  // reward is set. The caller's callback runs on closing, followed by the refresh.
  ShowReward(RewardType::Aircraft,
             {.title = Fill(BuyAircraftTitleKey, {{"#NAME", aircraft.aircraftName}}),
              .description = Fill("Popup/PopupShop/AircraftTransactionSuccess",
                                  {{"#AIRCRAFT", aircraft.aircraftName}, {"#HUB", aircraft.hubName}}),
              .buttonText = aircraft.buttonText,
              .onClose = ThenRefresh(std::move(customActionCallback)),
              .soundEffect = NewAircraftSound,
              .picturePath = aircraft.aircraftTexturePath});
}

void RewardPopupManager::ShowLiveryReward(const std::string& aircraftPicturePath, const std::string& title,
                                          const std::string& description, Action bottomAction) {
  // Belongs to the main action alone. The bottom action is passed on as it is, so a refresh or a
  // close after it is up to whoever supplies it.
  const auto refreshAndClose = [] {
    RefreshResources();
    CloseSmallReward();
  };
  ShowReward(RewardType::Livery, {.title = title,
                                  .description = description,
                                  .action = refreshAndClose,
                                  .applyLiveryAction = std::move(bottomAction),
                                  .picturePath = aircraftPicturePath});
}

void RewardPopupManager::ShowShopReward(Reward reward) {
  // Must be read before onClose is wrapped below, because afterwards there is always one.
  // Vibrations need both an action on closing and particles to show.
  const bool vibrates = reward.onClose && !reward.particlesSettings.empty();
  if (vibrates) Single<Particles::ParticlesOptions>().EnableVibrations();
  // The capture takes the old onClose before the assignment replaces it. The switch goes off only
  // after that action has run, as effects read it while they are prepared; those prepared by then
  // keep their vibration.
  reward.onClose = [refresh = ThenRefresh(reward.onClose), vibrates] {
    refresh();
    if (vibrates) Single<Particles::ParticlesOptions>().DisableVibrations();
  };
  ShowReward(RewardType::Shop, std::move(reward));
}

// ---------------------------------------------------------------- Progress

int RewardPopupManager::GetObjectiveRewardAmount(int rewardAmount, std::string_view rewardType) {
  // The amount that came with a collection aircraft is ignored: 1 turns into 30 days.
  return rewardType == "collectionAircraft" ? DaysOfCollectionAircraft : rewardAmount;
}

std::string RewardPopupManager::GetObjectiveRewardValue(int rewardAmount, const std::string& rewardType) {
  // Company bonuses are tried first and always read "+1", whatever the amount. A type that no
  // branch knows ends as a bare number, with a warning in the log.
  if (const std::string key = Doors::CompanyBonusCaptionKey(rewardType); !key.empty()) return "+1 " + Translation(key);
  if (rewardType == "dollar") return Wording::Dollars(rewardAmount);
  if (rewardType == "researchDollar") return Wording::Amount(rewardAmount, ":rdollars:");
  if (rewardType == "cvcoin") return Wording::Coins(rewardAmount);
  const std::string amount = Wording::Count(rewardAmount);
  if (rewardType == "collectionAircraft") return amount + " " + Translation("Duration/CVPlusDaysCount");
  LogWarning("The API returned an unknown apiCurrency as reward for the agenda: " + rewardType);
  return amount;
}

void RewardPopupManager::ShowObjectiveCompletedRewardPopup(const Objective& objective) {
  const std::string& type = objective.rewardType;
  // GetObjectiveRewardValue writes the amount it is given, so the replacement by days has to
  // happen before it.
  const int amount = GetObjectiveRewardAmount(objective.rewardAmount, type);
  Reward reward{.description = objective.label,
                .buttonText = Fill("MicroPopup/RewardPopup/ObjectiveCompleted/Button",
                                   {{"#REWARD#", GetObjectiveRewardValue(amount, type)}}),
                .onClose = ThenRefresh({})};
  auto& particles = reward.particlesSettings;
  // Integer division drops the remainder: 100,000 dollars send off 2 symbols. Coins are not
  // scaled, each gets its own symbol, and other reward types leave the list empty.
  if (type == "dollar") particles = {{CurrencyType::Dollars, amount / ParticleRatioDollars}};
  if (type == "researchDollar") particles = {{CurrencyType::ResearchDollars, amount / ParticleRatioRDollars}};
  if (type == "cvcoin") particles = {{CurrencyType::ZURedod, amount}};
  ShowReward(RewardType::ObjectiveCompleted, std::move(reward));
}

void RewardPopupManager::ShowStarRewardPopup(int level, const std::string& description, Action action) {
  // Levels other than 1 and 2, zero included, give the bronze star.
  const RewardType type = level == 1   ? RewardType::SilverStar
                          : level == 2 ? RewardType::GoldStar
                                       : RewardType::BronzeStar;
  ShowReward(type, {.description = description, .action = std::move(action)});
}

// ---------------------------------------------------------------- News

void RewardPopupManager::ShowSponsorshipNewsRewardPopup(int countNewSponsees, std::int64_t totalNewGains) {
  // Only exactly one sponsee takes the singular; zero goes with the plural.
  const char* key = countNewSponsees == 1 ? "MicroPopup/RewardPopup/SponsorshipNewsDescription/Singular"
                                          : "MicroPopup/RewardPopup/SponsorshipNewsDescription/Plural";
  const std::string gains = Wording::Count(totalNewGains);
  ShowReward(RewardType::Sponsor,
             {.description = Fill(key, {{"#VALUE", gains}, {"#NFRIENDS", WriteNumber(countNewSponsees)}})});
}

void RewardPopupManager::ShowSponsorshipNewsRewardPopup(const APIJSON::ACCOUNT::SPONSORSHIP::News& news) {
  ShowSponsorshipNewsRewardPopup(news.countNewSponsees, news.totalNewGains);
}

void RewardPopupManager::ShowGazetteReward(const APIJSON::GAZETTE::GazetteObject& gazette,
                                           const APIJSON::GAZETTE::GazetteReaction& reaction) {
  // For a target "A" and a bonus "B" the text is the translated heading with a colon, an empty
  // line, then "A: B". A blank target leaves just "B", without a lonely colon.
  const std::string target = IsBlank(reaction.targetLabel) ? "" : reaction.targetLabel + ": ";
  ShowReward(RewardType::Gazette,
             {.description = Format("{0}:{1}{1}{2}{3}", Translation("Popup/GazetteV2/ChoiceMade/Reward"), "\n", target,
                                    reaction.bonusLabel),
              .picturePath = gazette.image});
}

void RewardPopupManager::ShowMassToolsReward(const APIJSON::MassTools::Summary& summary) {
  // Holds its own copy of the summary, since the button may be pressed long after this call has
  // returned.
  const auto openReport = [summary] {
    Doors::OpenMassToolsReport(summary);
    CloseBigReward();
  };
  ShowReward(RewardType::MassTools, {.action = openReport});
}

void RewardPopupManager::ShowFinderNewFeatureReward() {
  const auto startFinder = [] {
    Doors::StartRoutesFinder();
    CloseSmallReward();
  };
  ShowReward(RewardType::Finder, {.actionFooter = startFinder});
  // Noted as soon as the popup is handed over, not when the button is pressed, so a player who
  // closes it without starting the finder has seen it too.
  CVPlayerPrefs::SawFinderReward();
}
