// What the player does during a visit, told to the server when he leaves.
#include "game/api/ConsumeCalls.h"
#include "game/api/SupportCalls.h"
#include "game/api/VersionCode.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Clocks.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/ui/inputs/Tooltips.h"

namespace {

using ShopAnalyticsAPI::DurationPerCategories;
using ShopAnalyticsAPI::OfferData;
using Offer = Ptr<IShopOffer>;

// Adds up the figures of one visit and turns them into the report. Categories and offers are kept
// apart, both under the analytic id of the category, and meet in GenerateAPIData.
class ShopSessionTrackingDataHolder {
 public:
  static constexpr float DurationThreshold = 1;  // seconds: who leaves earlier hasn't visited

  ShopSessionTrackingDataHolder(std::string origin, const DateTime& startTime)
      : _shopOrigin(std::move(origin)), _sessionStartTime(startTime) {}

  void InitCategoryDataIfNeeded(const ShopCategory& category) {
    // Has to run before the other methods touch the category: they create a missing entry with
    // display order 0, and this check would then leave it at 0.
    if (!_categories.Contains(category.AnalyticId))
      _categories[category.AnalyticId].displayOrder = category.DisplayOrder;
  }
  void UpdateDurationData(int categoryId, float seconds) {
    // A stay of 0.6 seconds while swiping past adds neither time nor a visit; one of exactly 1
    // second counts.
    if (seconds < DurationThreshold) return;
    _categories[categoryId].duration += seconds;
    ++_categories[categoryId].visits;
  }
  void IncrementFooterClicked(int categoryId) { ++_categories[categoryId].footerClicked; }
  void IncrementTooltipCount() { ++_tooltipCount; }
  void UpdateOfferClick(const IShopOffer& offer) { Count(offer, &OfferData::clicked, "Offer clicked {0} in {1}"); }
  void UpdateOfferPurchase(const IShopOffer& offer) {
    Count(offer, &OfferData::purchased, "Offer purchased {0} in {1}");
  }

  ShopAnalyticsAPI::SessionData GenerateAPIData(bool isNewShop) const {
    ShopAnalyticsAPI::SessionData session{.appVersion = CV::GetVersionCode(),
                                          .isNewShop = isNewShop,
                                          .data = {.origin = _shopOrigin, .tooltipsOpened = _tooltipCount},
                                          .startDate = _sessionStartTime.ToString("yyyy-MM-dd HH:mm:ss")};
    // The categories lead: offers are reported under a category that has an entry here, and a
    // category without clicked offers goes out with an empty list.
    for (const auto& [id, category] : _categories) {
      DurationPerCategories entry{.data = {.visits = category.visits, .footerClicked = category.footerClicked},
                                  .displayOrder = category.displayOrder,
                                  .duration = static_cast<int>(category.duration),
                                  .id = id};
      if (const auto* offers = _offers.Find(id)) {
        for (const auto& [key, offer] : *offers) entry.data.offers.push_back(offer);
      }
      session.durationPerCategories.push_back(std::move(entry));
    }
    return session;
  }

 private:
  struct SessionCategoryData {
    int displayOrder = 0;
    float duration = 0;
    int footerClicked = 0;
    int visits = 0;
  };

  // An offer without a category is in no part of the report.
  void Count(const IShopOffer& offer, int OfferData::*what, const char* logLine) {
    if (!offer.ShopCategory) return;
    const int categoryId = offer.ShopCategory->AnalyticId;
    Logs::Shop.Write(Format(logLine, offer.Id, categoryId));
    // The key joins id and type, so the same id under two types makes two entries. A first click
    // creates the entry, and a later purchase of the same offer counts in it.
    OfferData& data = _offers[categoryId][Format("{0}_{1}", offer.Id, offer.LegacyOfferType)];
    data.id = static_cast<int>(offer.Id);
    data.legacyId = static_cast<int>(offer.ApiId());
    data.legacyType = offer.LegacyOfferType;
    // The caller picks the counter through the pointer to member, so clicks and purchases share
    // the rest of this method.
    ++(data.*what);
  }

  std::string _shopOrigin;
  DateTime _sessionStartTime;
  OrderedMap<int, SessionCategoryData> _categories;
  OrderedMap<int, OrderedMap<std::string, OfferData>> _offers;  // of a category
  int _tooltipCount = 0;
};

// They outlive the visit that they tell of, not the game.
struct ReportsUnderWay {
  Lifetime lifetime;
};

class ShopSessionTrackingHandler : public Component {
  FIELDS(ShopSessionTrackingHandler, Component)

  void OnEnabled() override { _data.emplace(Single<ShopOriginTracker>().Origin(), Single<ServerTime>().Time()); }

  void OnStart() override {
    ShopDataContainer& shop = Single<ShopDataContainer>();
    // A change of category closes the account of the previous one before the new one is noted; the
    // other way round, the time would go to the wrong category.
    shop.SelectedCategory() | NotNull() | Subscribe(EnabledLifetime(), [this](const Ptr<ShopCategory>& category) {
      _data->InitCategoryDataIfNeeded(*category);
      EndTiming();
      _lastCategory = category;
      _lastRecordTime = Now();
    });
    // Counts taps on the footer, however short the stay that follows, so this number can be higher
    // than that of the visits.
    shop.OnCategorySelectedManually() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Ptr<ShopCategory>& category) {
          _data->InitCategoryDataIfNeeded(*category);
          _data->IncrementFooterClicked(category->AnalyticId);
        });
    shop.OnOfferClicked() |
        Subscribe(EnabledLifetime(), [this](const Offer& offer) { _data->UpdateOfferClick(*offer); });
    shop.OnOfferPurchaseSuccess() |
        Subscribe(EnabledLifetime(), [this](const Offer& offer) { _data->UpdateOfferPurchase(*offer); });
    Tooltips::TooltipManager::OnOpen() | Subscribe(EnabledLifetime(), [this] { _data->IncrementTooltipCount(); });
  }

  void OnDisabled() override {
    // The category still open has no successor to close it, so its time is added here, before the
    // report is made.
    EndTiming();
    Api::ReportingCalls::ShopSessionAnalytics(_data->GenerateAPIData(true)) |
        SubscribeSilently(Single<ReportsUnderWay>().lifetime);
  }

  void EndTiming() {
    // Taking the category out makes a second call harmless, and the first selection of a visit,
    // with nothing before it, adds nothing.
    const Ptr<ShopCategory> category = std::exchange(_lastCategory, nullptr);
    // Subtracted as doubles and narrowed afterwards, so that a short stay keeps its precision even
    // if the clock has run for long.
    if (category) _data->UpdateDurationData(category->AnalyticId, static_cast<float>(Now() - _lastRecordTime));
  }
  static double Now() { return Game::Current().Clock().Time(); }

  // Made anew in OnEnabled, so that a visit starts from zero. The other methods use it without a
  // check and rely on OnEnabled having run.
  std::optional<ShopSessionTrackingDataHolder> _data;
  Ptr<ShopCategory> _lastCategory;
  double _lastRecordTime = 0;
};
COMPONENT(ShopSessionTrackingHandler)

}  // namespace
