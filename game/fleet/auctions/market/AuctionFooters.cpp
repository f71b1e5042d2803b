// The filters of the market's three views.
#include <span>

#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/footers/FooterBarHandler.h"

namespace {

// One entry of a dropdown: the translation key of its text, and the value that is written into the
// filters when it is chosen.
template <class T>
struct FilterChoice {
  const char* key;
  T value;
};

using SortChoice = FilterChoice<AuctionSortExtension::Sort>;
// The order here is the order in the dropdown. OwnListSorts relies on it as well, so the two times
// and two prices have to stay in front.
constexpr SortChoice MarketSorts[] = {
    {"Popup/Auction/Filter/AscendingTime", AuctionSortExtension::Sort::TimeMinus},
    {"Popup/Auction/Filter/DescendingTime", AuctionSortExtension::Sort::TimePlus},
    {"Filters/PrixMoins", AuctionSortExtension::Sort::PriceMinus},
    {"Filters/PrixPlus", AuctionSortExtension::Sort::PricePlus},
    {"Filters/WearMoins", AuctionSortExtension::Sort::WearMinus},
    {"Filters/WearPlus", AuctionSortExtension::Sort::WearPlus},
    {"Popup/Auction/Filter/AscendingAgeRating", AuctionSortExtension::Sort::MarkMinus},
    {"Popup/Auction/Filter/DescendingAgeRating", AuctionSortExtension::Sort::MarkPlus},
    {"Popup/Auction/Filter/AscendingBidderCount", AuctionSortExtension::Sort::CountParticipantMinus},
    {"Popup/Auction/Filter/DescendingBidderCount", AuctionSortExtension::Sort::CountParticipantPlus},
};
// A view of the first four entries, not a copy. Inserting a new sort before the fifth entry would
// push one of these out of the player's own lists.
constexpr auto OwnListSorts = std::span(MarketSorts).first<4>();

// The entry with nullopt empties the optional field again, which means no restriction by livery.
constexpr FilterChoice<std::optional<LiveryTypeExtension::Type>> LiveryTypeChoices[] = {
    {"Filters/AllLiveries", std::nullopt},
    {"Popup/Auction/Filter/ConstructorLivery", LiveryTypeExtension::Type::Constructor},
    {"Popup/Auction/Filter/MarketLivery", LiveryTypeExtension::Type::Vazirudoz},
    {"Filters/RidiridoLiveries", LiveryTypeExtension::Type::Ridirido},
};

using StatusChoice = FilterChoice<std::optional<AuctionStatusExtension::Status>>;
// The statuses are the same as in SaleStatusChoices but told from the bidder's side: Concluded is
// an aircraft obtained, Returned one that was lost.
constexpr StatusChoice BiddingStatusChoices[] = {
    {"Filters/AllAircrafts", std::nullopt},
    {"Popup/Auction/Filter/Bidding", AuctionStatusExtension::Status::InProgress},
    {"Popup/Auction/Filter/ObtainedAircraft", AuctionStatusExtension::Status::Concluded},
    {"Popup/Auction/Filter/LostAircraft", AuctionStatusExtension::Status::Returned},
    {"Popup/PopupAccountBook/Historique", AuctionStatusExtension::Status::History},
};
// Told from the seller's side: Concluded is sold, Returned is unsold.
constexpr StatusChoice SaleStatusChoices[] = {
    {"Filters/AllAircrafts", std::nullopt},
    {"Popup/Auction/Filter/BeingSold", AuctionStatusExtension::Status::InProgress},
    {"Popup/Auction/Filter/SoldAircraft", AuctionStatusExtension::Status::Concluded},
    {"Popup/Auction/Filter/UnsoldAircraft", AuctionStatusExtension::Status::Returned},
    {"Popup/PopupAccountBook/Historique", AuctionStatusExtension::Status::History},
};

// Each control writes one field of the view's filters.
template <class Filters>
class AuctionsFooterBarOf : public FooterBarHandler<Filters> {
 protected:
  // After the base has been set up, the holder gets its own new Filters object, which starts with
  // the default values of that type.
  void OnCreated() override {
    FooterBarHandler<Filters>::OnCreated();
    this->FilterResultHolder().SetModel(Make<Filters>());
  }
  void OnScreenDisplayed(bool displayed) override {
    FooterBarHandler<Filters>::OnScreenDisplayed(displayed);
    // Applied on each display, so the list follows the current filters without the player touching
    // a control.
    if (displayed) this->ApplyFilters();
  }

  void AddModelAndLiveryFilters() {
    this->AddAircraftSearch([this](const Ptr<APIJSON::DUV_MODEL::Model>& model) {
      // Without a chosen model the field goes back to AllModels, so clearing the search lifts the
      // restriction.
      this->Result().AircraftModelId = model ? model->id : Filters::AllModels;
    });
    AddChoices(LiveryTypeChoices, &Filters::LiveryType, EButtonSize::VeryLarge);
  }
  // Takes an array as well as a span, and field is a pointer to the member to write. This lets one
  // method serve the livery, the status and the sort.
  void AddChoices(const auto& choices, auto field, EButtonSize size) {
    std::vector<DropdownItemButton> items;
    for (const auto& choice : choices) {
      // The choice and the member pointer are captured by copy, because the button calls this long
      // after the loop and its arguments are gone.
      items.push_back(DropdownItemButton::FromKey(choice.key, [=, this] { this->Result().*field = choice.value; }));
    }
    this->AddDropdown(items, size);
  }
};

class AuctionsMarketFooterBar : public AuctionsFooterBarOf<AuctionsFilterResult> {
  void CreateButtons() override {
    AddSpacer();
    AddModelAndLiveryFilters();
    AddChoices(MarketSorts, &AuctionsFilterResult::Sort, EButtonSize::VeryLarge);
    AddPoolFilter();
    AddSpacer();
  }

  void AddPoolFilter() {
    const APIJSON::LOADING::AuctionPool& pool = AuctionRulesData::Rules().airlinePool;
    // A function that makes functions: use(true) returns the action that will later write true
    // into UseAirlinePool.
    const auto use = [this](bool useAirlinePool) { return [=, this] { Result().UseAirlinePool = useAirlinePool; }; };
    AddDropdown({DropdownItemButton::FromKey("Popup/Auction/Filter/AllPools", use(false)),
                 DropdownItemButton::FromText(AuctionViews::PoolText("Popup/Auction/Filter/Pool", pool), use(true),
                                              AuctionPoolHelper::GetPoolColor(pool.maxStars))});
  }
};
COMPONENT(AuctionsMarketFooterBar)

class MyAuctionsFooterBar : public AuctionsFooterBarOf<MyAuctionsFilterResult> {
  AuctionsView::View _type = AuctionsView::View::MyAuctions;
  FIELDS(MyAuctionsFooterBar, FooterBarHandlerBase, _type)

  void CreateButtons() override {
    AddSpacer();
    AddModelAndLiveryFilters();
    // A bar set to AuctionsMarket gets no status dropdown; the other two views each get their own
    // wording.
    if (_type != AuctionsView::View::AuctionsMarket) {
      // Both arrays have five entries and therefore one type, so the conditional yields an array.
      // With different lengths it would yield a bare pointer, and AddChoices could not loop over
      // it.
      AddChoices(_type == AuctionsView::View::MySales ? SaleStatusChoices : BiddingStatusChoices,
                 &MyAuctionsFilterResult::Status, EButtonSize::Large);
    }
    AddChoices(OwnListSorts, &MyAuctionsFilterResult::Sort, EButtonSize::Large);
    AddSpacer();
  }
};
COMPONENT(MyAuctionsFooterBar)

}  // namespace
