#pragma once

#include <unordered_map>
#include <utility>
#include <vector>

#include "game/shop/catalogue/ShopOffer.h"
#include "game/ui/recycler/TypedAdapters.h"

// The catalogue as rows: the categories one after the other, a frame around each sub-category that has a title, small
// cards in pairs.
class ShopOffersAdapterOrganizer {
 public:
  using Offers = std::vector<Ptr<IShopOffer>>;
  using Range = std::pair<int, int>;  // of rows; the last one is NoRow while it isn't known

  static constexpr int NoRow = -1;

  // The category's rows, and the card that shows each offer: both halves of a pair have the same.
  using CategoryPositions = OrderedMap<Ptr<ShopCategory>, Range>;
  using OfferViews = std::unordered_map<Ptr<IShopOffer>, AnyModel>;

  explicit ShopOffersAdapterOrganizer(Offers offers) : _offers(std::move(offers)) {}
  std::vector<RidiridoRV::TypedItem> Organize(CategoryPositions& categoryPositions, OfferViews& offerViews);

 private:
  void BeginCard(const IShopOffer& offer);
  void BeginSubCategory(const IShopOffer& offer);
  void BeginCategory(const IShopOffer& offer, CategoryPositions& categoryPositions);
  int RowCount() const { return static_cast<int>(_rows.size()); }

  Offers _offers;
  std::vector<RidiridoRV::TypedItem> _rows;
  Ptr<ShopCategory> _category;
  Ptr<ShopSubCategory> _subCategory;
  bool _isFirstOfSubCategory = false;
};

// The shop's list. Until there are offers it shows grey shapes.
class ShopOffersAdapter : public RidiridoRV::MultiViewTypeAdapter {
 public:
  static constexpr int NoRow = ShopOffersAdapterOrganizer::NoRow;

  const Observable<Unit>& OnAdapterInitialized() const { return _onAdapterInitialized; }  // once

  int GetPositionOfFirstOfferFromCategory(const Ptr<ShopCategory>& category) const;
  int GetOfferPosition(const Ptr<IShopOffer>& offer) const;
  AnyModel GetCorrespondingView(const Ptr<IShopOffer>& offer) const;
  // The one that fills most of these rows; first of all one that is there as a whole.
  Ptr<ShopCategory> GetCategoryFromPositions(int minPosition, int maxPosition, bool skipNotVisibleCategory) const;
  bool IsInAdapter(const AnyModel& view) const { return FindRow(view) != NoRow; }
  bool IsFirstCategory(const Ptr<ShopCategory>& category) const;
  void RefreshOfferView(const Ptr<IShopOffer>& offer);  // it has changed

  bool HasStableIds() const override { return true; }

  FIELDS(ShopOffersAdapter, MultiViewTypeAdapter, _skeletonNumber)

 protected:
  void OnStart() override;

 private:
  void OnShopDataChanged();
  void ShowSkeleton();
  int FindRow(const AnyModel& view) const;

  int _skeletonNumber = 10;
  ShopOffersAdapterOrganizer::CategoryPositions _categoryPositions;
  ShopOffersAdapterOrganizer::OfferViews _offerViewDictionary;
  ReplaySubject<Unit> _onAdapterInitialized;
};
