/*
 * Stores the offers of a purchase list and prepares them for display, for hubs and routes alike.
 * List owns the offers in the order received, and audits replace its entries with changed copies.
 * Choose works on its own vector of pointers, which it filters by category and text and then
 * passes to Sort, so the stored order survives any choice. Small overloads hide the differences
 * between the two models from the templates.
 */
#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/world/models/Purchases.h"

// What buying a hub and opening a route have in common: an offer is a HubPurchaseModel or a RouteCreationModel.
namespace AirportOffers {

// The two models name their id and code members differently, so the templates go through these
// overloads.
inline std::int64_t IdOfOffer(const HubPurchaseModel& offer) { return offer.Id; }
inline std::int64_t IdOfOffer(const RouteCreationModel& offer) { return offer.ID; }
inline const std::string& CodeOf(const HubPurchaseModel& offer) { return offer.IATA; }
inline const std::string& CodeOf(const RouteCreationModel& offer) { return offer.IATAArrival; }

// Both say what is missing when the player can't.
bool CanPay(const Component& button, std::int64_t price);
bool CanPayAudit(const Component& button, const AuditFreeAndCost& audit);

// ---------------------------------------------------------------- In a list

// In the server's order.
template <class Offer>
class List {
 public:
  const ReadOnlyCollection<Ptr<Offer>>& All() const { return _offers; }

  void Fill(const std::vector<Offer>& offers) {
    // The free audits are counted for the list as a whole, and the first offer's number is taken
    // for it. An empty list has none.
    _freeAudit = offers.empty() ? 0 : offers.front().AuditFreeAndCost.Free;
    std::vector<Ptr<Offer>> shared;
    for (const Offer& offer : offers) shared.push_back(Make<Offer>(offer));
    Replace(_offers, std::move(shared));
  }

  // False when there is no such offer.
  bool TakeAudit(std::int64_t id, const ExternalAuditModel& audit) {
    const auto offer = std::ranges::find_if(_offers.All(), [id](const auto& one) { return IdOfOffer(*one) == id; });
    if (offer == _offers.All().end()) return false;
    // A new record takes the place of the old one, so a pointer handed out earlier still shows the
    // offer as it was before the audit.
    _offers.Set(static_cast<std::size_t>(offer - _offers.All().begin()), Make<Offer>((*offer)->With(audit)));
    return true;
  }

  // The rows only tell whether the next audit is free. True when they have been replaced for that.
  bool UseFreeAudit() {
    // From 3 the count drops to 2 and the rows stay. From 1 it drops to 0 and they are rebuilt. At
    // 0 the first test ends the line before the decrement, so the count can't go negative.
    if (_freeAudit < 1 || --_freeAudit > 0) return false;
    std::vector<Offer> paid;
    for (const Ptr<Offer>& offer : _offers)
      paid.push_back(offer->With(AuditFreeAndCost{0, offer->AuditFreeAndCost.Cost}));
    // The copies are complete before Fill replaces the collection they were read from. Fill then
    // reads 0 free audits from the first of them.
    Fill(paid);
    return true;
  }

 private:
  Collection<Ptr<Offer>> _offers;
  int _freeAudit = 0;
};

// `By` names the orders Categories, Price, Code, Name and City.
template <class By>
std::vector<typename SortDropdown<By>::Item> SortItems() {
  constexpr std::string_view up = SortDropdown<By>::ArrowUp, down = SortDropdown<By>::ArrowDown;
  return {
      SortItem(By::Categories, false, "BaseTranslation/Category", down),
      SortItem(By::Categories, true, "BaseTranslation/Category", up),
      SortItem(By::Price, true, "Popup/LineCreationLineSelection/Price", up),
      SortItem(By::Price, false, "Popup/LineCreationLineSelection/Price", down),
      SortItem(By::Code, true, "Filters/CodeAtoZ"),
      SortItem(By::Code, false, "Filters/CodeZtoA"),
      SortItem(By::Name, true, "Filters/AtoZ"),
      SortItem(By::Name, false, "Filters/ZtoA"),
      SortItem(By::City, true, "Filters/CityAtoZ"),
      SortItem(By::City, false, "Filters/CityZtoA"),
  };
}

// Offers with equal keys keep their order.
template <class Offer, class By>
void Sort(std::vector<Ptr<Offer>>& offers, const std::pair<By, bool>& sort) {
  const auto by = [&](const auto& order, auto key) {
    std::stable_sort(offers.begin(), offers.end(), [&](const auto& a, const auto& b) {
      // Descending order swaps the arguments instead of negating the result. A negated comparison
      // would call equal keys smaller than each other, which std::stable_sort doesn't allow.
      return sort.second ? order(key(*a), key(*b)) : order(key(*b), key(*a));
    });
  };
  const std::less<> numbers;
  const TextOrder texts(LocalizationHelper::GetUserLanguagePreference());
  if (sort.first == By::Categories) by(numbers, [](const Offer& offer) { return offer.Category; });
  if (sort.first == By::Price) by(numbers, [](const Offer& offer) { return offer.Price.Value(); });
  if (sort.first == By::Code) by(texts, [](const Offer& offer) { return CodeOf(offer); });
  if (sort.first == By::Name) by(texts, [](const Offer& offer) { return offer.FullName.ToString(); });
  if (sort.first == By::City) by(texts, [](const Offer& offer) { return offer.City.ToString(); });
  // Compiled just for a By that has Distance, so offers sorted by another By need no DistanceKM.
  if constexpr (requires { By::Distance; }) {
    if (sort.first == By::Distance) by(numbers, [](const Offer& offer) { return offer.DistanceKM; });
  }
}

template <class Offer, class By>
std::vector<Ptr<Offer>> Choose(std::vector<Ptr<Offer>> offers, CategoriesFilterValues categories,
                               const std::pair<By, bool>& sort, const std::string& searched) {
  // A search of nothing but blanks becomes empty and then lets every offer of the chosen
  // categories through.
  const std::string wanted = Trim(searched);
  const auto holds = [&wanted](const std::string& text) {
    return Engine::ContainsIgnoringCaseAndAccents(text, wanted);
  };
  std::erase_if(offers, [&](const Ptr<Offer>& offer) {
    if (!CategoriesFilterDropdown::FilterByCategory(offer->Category, categories)) return true;
    // One match among code, city and full name is enough to keep an offer.
    return !(wanted.empty() || holds(CodeOf(*offer)) || holds(offer->City.ToString()) ||
             holds(offer->FullName.ToString()));
  });
  Sort(offers, sort);
  return offers;
}

void ScrollBackOnceShown(RidiridoRV::RecyclerView* list);  // may be null

}  // namespace AirportOffers
