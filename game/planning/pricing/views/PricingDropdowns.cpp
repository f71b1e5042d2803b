/*
 * Lists the filter and sort choices, and turns the chosen page and day into requests for data. The
 * day dropdown writes DayOfWeekID, which the page dropdown combines with its own index when it
 * asks for a page. Both follow Setbacks, which returns them to the page and day that are shown.
 */
#include "game/planning/pricing/views/PricingDropdowns.h"

#include "game/planning/pricing/MassPricingData.h"
#include "game/ui/inputs/DataDropdowns.h"

COMPONENT(MassPricingDemandFilterDropdown)
COMPONENT(MassPricingRouteFilterDropdown)
COMPONENT(MassPricingSortDropdown)

auto MassPricingDemandFilterDropdown::GetOrderedItemList() const -> std::vector<Item> {
  using enum MassPricingDemandValues;
  return {{All, "MassTools/Pricing/Filter/AllDemands"},
          {Positive, "MassTools/Pricing/Filter/RemainingDemandPositive"},
          {Negative, "MassTools/Pricing/Filter/RemainingDemandeNegative"}};
}

auto MassPricingRouteFilterDropdown::GetOrderedItemList() const -> std::vector<Item> {
  using enum MassPricingRouteValues;
  return {{Editable, "MassTools/Pricing/Filter/EditableRoute"},
          {NonEditable, "MassTools/Pricing/Filter/NonEditableRoute"},
          {Audited, "MassTools/Pricing/Filter/AuditedRoute"},
          {NonAudited, "MassTools/Pricing/Filter/NonAuditedRoute"},
          {SuperSimulated, "MassTools/Pricing/Filter/SuperSimulatedRoute"}};
}

auto MassPricingSortDropdown::GetOrderedItemList() const -> std::vector<Item> {
  using enum MassPricingSortValues;
  // Each value comes once per direction, true being the ascending one. The two purchase dates
  // share a text, so an arrow tells them apart.
  return {SortItem(Alphabetical, true, "Filters/AtoZ"), SortItem(Alphabetical, false, "Filters/ZtoA"),
          SortItem(PurchaseDate, true, "BaseTranslation/PurchaseDate", ArrowUp),
          SortItem(PurchaseDate, false, "BaseTranslation/PurchaseDate", ArrowDown)};
}

namespace {

// Its options are the days, Monday first.
class MassPricingDaysOfWeekDropdown : public Component {
  void OnStart() override {
    MassPricingData& data = PricingDataOf(*this);
    CustomDropdown& days = Object()->Require<CustomDropdown>();
    // Takes every value, including one put back by Setbacks, so DayOfWeekID keeps agreeing with
    // the dropdown. The subscription below leaves those out, as they need no new request.
    days.Value() | Subscribe(Lifetime(), [&data](int day) { data.DayOfWeekID.SetValue(day); });
    days.Value().Changes() | Where([this] { return !_isGoingBack; }) |
        Subscribe(Lifetime(), [&data](int day) { data.AskCarriedPaxForCurrentPageAndDay(day); });
    data.Setbacks() | Subscribe(Lifetime(), [this, &days](const MassPricingData::Shown& shown) {
      // Works only if SetValue raises its change before it returns; a delayed change would find
      // the flag lowered and be taken for the player's choice.
      _isGoingBack = true;
      days.SetValue(shown.dayOfWeekID);
      _isGoingBack = false;
    });
    data.MassPricingGeneralProperty() | NotNull() | Subscribe(Lifetime(), [&days](const MassPricingGeneral& page) {
      days.SetIsInteractable(page.Pagination.totalCount > 0);
    });
  }

  bool _isGoingBack = false;
};
COMPONENT(MassPricingDaysOfWeekDropdown)

// Asks for the first page, too.
class MassPricingRoutesPageDropdown : public BaseDropdown<std::string> {
  void OnStart() override {
    MassPricingData& data = PricingDataOf(*this);
    // Only the first page builds the options, so later pages don't disturb the selection.
    data.MassPricingGeneralProperty() | NotNull() | First() |
        Subscribe(Lifetime(), [this](const MassPricingGeneral& page) { OnPaginationChanged(page.Pagination); });
    // The index counts from 0 and pages from 1: index 0 asks for page 1. The debounce lets only
    // the last of several quick selections through.
    CombineLatest(Dropdown().Value() | Debounce(Frames(1)), data.DayOfWeekID) |
        Subscribe(Lifetime(), [&data](int index, int day) { data.AskNewPage(index + 1, day); });
    data.Setbacks() |
        Subscribe(Lifetime(), [this](const MassPricingData::Shown& shown) { Dropdown().SetValue(shown.page - 1); });
  }

  void OnPaginationChanged(const APIJSON::GLOBAL::Pagination& pages) {
    if (pages.totalCount > 0) {
      std::vector<std::string> options;
      for (int i = 0; i < pages.pageCount; ++i) {
        // The last page ends at the total. With 45 routes, 20 to a page, the options end in
        // [1-20]/45, [21-40]/45 and [41-45]/45.
        const int end = i == pages.pageCount - 1 ? pages.totalCount : pages.numItemsPerPage * (i + 1);
        options.push_back(Format("{0} {1}", Translation("BaseTranslation/Lines"),
                                 GetSuffix(i * pages.numItemsPerPage + 1, end, pages.totalCount)));
      }
      ClearAndAddOptions(options);
    }
    // With no routes or a single page there is nothing to choose.
    if (pages.totalCount <= 0 || pages.pageCount == 1) Dropdown().SetIsInteractable(false);
  }

  static std::string GetSuffix(int start, int end, int total) { return Format("[{0}-{1}]/{2}", start, end, total); }
};
COMPONENT(MassPricingRoutesPageDropdown)

}  // namespace
