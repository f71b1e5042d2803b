/*
 * Turns the shop's offers into the rows of a recycler list and answers questions about where
 * things are in it. The organizer walks the offers once, puts separator and frame rows around the
 * cards, and notes on the way each category's range of rows and the card that shows each offer.
 * The adapter swaps in the whole result when the offers change, and replaces a single row when one
 * offer does. An offer's position isn't stored: its card is looked up in the map and then searched
 * for among the rows, so map and rows must hold the same card.
 */
#include "game/shop/screen/ShopOffersAdapter.h"

#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/ui/views/View.h"

using RidiridoRV::TypedItem;
using Shop::Constants::ShopOfferViewTypes;
using ViewModels::EmptyViewModel;

COMPONENT(ShopOffersAdapter)

namespace {

constexpr std::uint32_t Value(ShopOfferViewTypes type) { return static_cast<std::uint32_t>(type); }

TypedItem Element(ShopOfferViewTypes type, std::string stableId) {
  return {Value(type), AnyModel::Of(EmptyViewModel{Value(type), std::move(stableId)})};
}

// The row's type comes from the card itself, so the two can't disagree; a card without that entry
// gets type 0.
TypedItem RowOf(const AnyModel& card) { return {EntryOf<std::uint32_t>(card, "ViewType").value_or(0), card}; }

std::string StableIdOf(const AnyModel& card) { return RidiridoRV::StableIdOf(card); }

// One that stands for a card which can't be shown has a new id each time that it is asked.
AnyModel MakeCard(const Ptr<IShopOffer>& offer, bool isFirstOfSubCategory) {
  const AnyModel card = ShopOfferExtensions::ToViewModel(offer, isFirstOfSubCategory);
  if (!card.As<EmptyShopOfferViewModel>()) return card;
  // The spacer takes over the empty card's id. The offer thus keeps a row and an entry in the map,
  // though nothing of it is seen.
  return Element(ShopOfferViewTypes::SpaceBetweenOffer, StableIdOf(card)).Data;
}

// Of the sub-category: only its first card has it.
Vudide::LocalizedString TitleAbove(const AnyModel& card) {
  return EntryOf<Vudide::LocalizedString>(card, "SubCategoryTitle").value_or(Vudide::LocalizedString());
}

// The type, the title and the title flag come from the first card, since a second one is made
// without a title. Offers 12 and 13 give the id "12_13"; a small card left without a partner gives
// "12" and an empty second half.
AnyModel GenerateDoubleViewModel(const AnyModel& first, const AnyModel& second) {
  ShopDoubleViewModel both;
  both.First = first;
  both.Second = second;
  both.ViewType = RowOf(first).ViewType;
  both.StableId = second ? StableIdOf(first) + "_" + StableIdOf(second) : StableIdOf(first);
  both.SubCategoryTitle = TitleAbove(first);
  both.DisplaySubCategory = EntryOf<bool>(first, "DisplaySubCategory").value_or(false);
  return AnyModel::Of(std::move(both));
}

// A missing or hidden sub-category has no frame: its cards get neither a begin nor an end row, and
// plain spaces between them.
bool HasHeader(const Ptr<ShopSubCategory>& subCategory) { return subCategory && subCategory->IsVisible; }

std::string SubCategoryId(const Ptr<ShopSubCategory>& subCategory, const char* part) {
  return Format("subCat_{0}_{1}", subCategory->Id, part);
}

}  // namespace

// Three small offers 1, 2, 3 of one category in a visible sub-category give five rows: begin, the
// pair "1_2", the inside row before 3, the card "3", end. The category's range is then 0 to 3.
std::vector<TypedItem> ShopOffersAdapterOrganizer::Organize(CategoryPositions& categoryPositions,
                                                            OfferViews& offerViews) {
  categoryPositions.Clear();
  offerViews.clear();
  for (std::size_t i = 0; i < _offers.size(); ++i) {
    const Ptr<IShopOffer> offer = _offers[i];
    // The order matters: BeginCategory counts the rows that BeginCard has just added, and MakeCard
    // needs the first-of-sub-category flag that BeginCard sets.
    BeginCard(*offer);
    BeginCategory(*offer, categoryPositions);

    AnyModel card = MakeCard(offer, _isFirstOfSubCategory);
    if (ShopOfferViewExtensions::IsSmallOffer(card)) {
      const Ptr<IShopOffer> next = i + 1 < _offers.size() ? _offers[i + 1] : nullptr;
      AnyModel partner;
      // A pair doesn't reach across sub-categories, so that a frame can close between them. The
      // partner is made without a title because it isn't the first.
      if (next && next->ShopSubCategory == _subCategory) partner = MakeCard(next, false);
      if (!ShopOfferViewExtensions::IsSmallOffer(partner)) partner = nullptr;
      card = GenerateDoubleViewModel(card, partner);
      if (partner) {
        // The partner is shown by this card and gets no row of its own: its entry points to the
        // pair and the loop steps over it.
        offerViews[next] = card;
        ++i;
      }
    }
    offerViews[offer] = card;
    _rows.push_back(RowOf(card));
  }
  // No later category closes the last range, so it is done here, before the closing frame row is
  // added; that row stays outside the range.
  if (Range* last = categoryPositions.Find(_category)) last->second = RowCount() - 1;
  if (HasHeader(_subCategory))
    _rows.push_back(Element(ShopOfferViewTypes::CategoryEnd, SubCategoryId(_subCategory, "end")));
  // The rows are moved out and the other fields aren't reset, so an organizer is good for one
  // call.
  return std::move(_rows);
}

// What separates it from the card before.
void ShopOffersAdapterOrganizer::BeginCard(const IShopOffer& offer) {
  if (_rows.empty() || offer.ShopSubCategory != _subCategory) return BeginSubCategory(offer);
  _isFirstOfSubCategory = false;
  // Separator ids are built from the offer that follows, as in "cat_12_inside", so they don't
  // depend on the row number.
  _rows.push_back(HasHeader(_subCategory)
                      ? Element(ShopOfferViewTypes::CategoryInside, Format("cat_{0}_inside", offer.Id))
                      : Element(ShopOfferViewTypes::SpaceBetweenOffer, Format("pack_{0}_space", offer.Id)));
}

void ShopOffersAdapterOrganizer::BeginSubCategory(const IShopOffer& offer) {
  const Ptr<ShopSubCategory>& next = offer.ShopSubCategory;
  // The old frame is closed while `_subCategory` still names the old sub-category, then comes the
  // gap. At the top of the list there is nothing to close or to separate.
  if (!_rows.empty()) {
    if (HasHeader(_subCategory))
      _rows.push_back(Element(ShopOfferViewTypes::CategoryEnd, SubCategoryId(_subCategory, "end")));
    _rows.push_back(Element(ShopOfferViewTypes::SpaceBetweenCategories,
                            next ? SubCategoryId(next, "space") : Format("cat_{0}_space", offer.Id)));
  }
  _subCategory = next;
  // Without a header the first card isn't marked as first, and so isn't asked to carry a title.
  _isFirstOfSubCategory = HasHeader(next);
  if (HasHeader(next)) _rows.push_back(Element(ShopOfferViewTypes::CategoryBegin, SubCategoryId(next, "start")));
}

// Its range begins with the row before its first card. Offers without a category are in none.
void ShopOffersAdapterOrganizer::BeginCategory(const IShopOffer& offer, CategoryPositions& categoryPositions) {
  if (offer.ShopCategory == _category) return;
  // At the very top without a frame there is no row before the card, so RowCount() - 1 would be -1
  // and the start is held at 0.
  const int start = std::max(RowCount() - 1, 0);
  // If the new range starts at row 6, the one before ends at 5, which takes in its closing frame
  // row and the gap. The map has one range for each category, so a category's offers must follow
  // one another.
  if (Range* before = categoryPositions.Find(_category)) before->second = start - 1;
  _category = offer.ShopCategory;
  if (_category) categoryPositions.Set(_category, {start, NoRow});
}

void ShopOffersAdapter::OnStart() {
  MultiViewTypeAdapter::OnStart();
  // Several changes to the offers within one frame lead to one rebuild.
  ObserveCollectionChanges(Single<ShopDataContainer>().Offers()) | LastOfFrame() |
      Subscribe(Lifetime(), [this] { OnShopDataChanged(); });
}

void ShopOffersAdapter::OnShopDataChanged() {
  const auto& offers = Single<ShopDataContainer>().Offers();
  // The skeleton returns before the signal below, so those who wait for it find real rows.
  if (offers.Count() == 0) return ShowSkeleton();
  Replace(ShopOffersAdapterOrganizer(offers.All()).Organize(_categoryPositions, _offerViewDictionary));
  // The signal goes out after the first real list is in place; later rebuilds stop here because
  // the subject is completed.
  if (_onAdapterInitialized.Closed()) return;
  _onAdapterInitialized.Next();
  _onAdapterInitialized.Complete();
}

void ShopOffersAdapter::ShowSkeleton() {
  // With both maps empty, lookups of offers and categories find nothing while the skeleton is
  // shown.
  _categoryPositions.Clear();
  _offerViewDictionary.clear();
  std::vector<TypedItem> rows{Element(ShopOfferViewTypes::BigSkeleton, "skeleton"),
                              Element(ShopOfferViewTypes::SpaceBetweenCategories, "subCat_-1_space")};
  // With the default of 10 this makes 20 rows after the first two, 22 in all.
  for (int i = 0; i < _skeletonNumber; ++i) {
    rows.push_back(Element(ShopOfferViewTypes::Skeleton, Format("skeleton_{0}", i)));
    rows.push_back(Element(ShopOfferViewTypes::SpaceBetweenOffer, Format("pack_{0}_space", i)));
  }
  Replace(std::move(rows));
}

// By content: a row that a new list left unchanged keeps its earlier card.
int ShopOffersAdapter::FindRow(const AnyModel& view) const {
  return view ? IndexOf(RowOf(view).ViewType, view) : NoRow;
}

int ShopOffersAdapter::GetPositionOfFirstOfferFromCategory(const Ptr<ShopCategory>& category) const {
  const auto* range = _categoryPositions.Find(category);
  // This is the start of the range, normally the frame or space row above the first card, so
  // scrolling there keeps that row in view.
  return range ? range->first : NoRow;
}

AnyModel ShopOffersAdapter::GetCorrespondingView(const Ptr<IShopOffer>& offer) const {
  const auto found = _offerViewDictionary.find(offer);
  return found == _offerViewDictionary.end() ? nullptr : found->second;
}

int ShopOffersAdapter::GetOfferPosition(const Ptr<IShopOffer>& offer) const {
  return FindRow(GetCorrespondingView(offer));
}

Ptr<ShopCategory> ShopOffersAdapter::GetCategoryFromPositions(int minPosition, int maxPosition,
                                                              bool skipNotVisibleCategory) const {
  if (minPosition == NoRow || maxPosition == NoRow) return nullptr;
  Ptr<ShopCategory> widest;
  int mostRows = 0;
  for (const auto& [category, range] : _categoryPositions) {
    const auto [start, end] = range;
    if (skipNotVisibleCategory && !category->IsVisible) continue;
    if (start > maxPosition || end < minPosition) continue;
    const int rows = std::min(maxPosition, end) - std::max(minPosition, start) + 1;
    // A category that is there as a whole wins at once, even over one with more rows in view. For
    // rows 4 to 12, a category at 0 to 5 has 2 rows in view and one at 6 to 10 has all 5, so the
    // second is returned. With none complete, the largest share wins and a tie goes to the one met
    // first.
    if (rows == end - start + 1) return category;
    if (rows > mostRows) {
      mostRows = rows;
      widest = category;
    }
  }
  return widest;
}

bool ShopOffersAdapter::IsFirstCategory(const Ptr<ShopCategory>& category) const {
  return !_categoryPositions.Empty() && _categoryPositions.begin()->first == category;
}

void ShopOffersAdapter::RefreshOfferView(const Ptr<IShopOffer>& offer) {
  const AnyModel before = GetCorrespondingView(offer);
  // The row is found by the content of the old card, so this must come before the map gets the new
  // one.
  const int row = FindRow(before);
  if (row == NoRow) return;

  // Whether the offer comes first in its sub-category was known during the organizer's walk; here
  // it is read back from the title on the old card.
  const bool hasTitle = static_cast<bool>(TitleAbove(before));
  const Ptr<ShopDoubleViewModel> pair = before.As<ShopDoubleViewModel>();
  // In the pair "12_13", offer 13 differs from the first half's id "12" and so is the lower one.
  // Its new card is made without a title, since the pair's title belongs to the upper half.
  const bool isLower = pair && StableIdOf(pair->First) != WriteNumber(offer->Id);
  AnyModel card = MakeCard(offer, hasTitle && !isLower);
  if (pair) {
    const ShopDataContainer& shop = Single<ShopDataContainer>();
    // The pair holds cards, not offers, so the other half's offer is taken from its neighbour in
    // the shop: the previous one for a lower card, the next one for an upper card whose second
    // half is filled.
    const Ptr<IShopOffer> partner = isLower        ? shop.GetPreviousOffer(offer)
                                    : pair->Second ? shop.GetNextOffer(offer)
                                                   : nullptr;
    card = isLower ? GenerateDoubleViewModel(pair->First, card) : GenerateDoubleViewModel(card, pair->Second);
    // Both offers must point to the new pair. With the old one left in the map, the partner's row
    // could no longer be found by content.
    if (partner) _offerViewDictionary[partner] = card;
  }
  _offerViewDictionary[offer] = card;
  Set(row, RowOf(card));
}
