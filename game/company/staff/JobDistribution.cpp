// Where the staff works: three pages of "Staff More Information", with hubs, routes and aircraft.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/DUVContainer.h"

namespace {

using Workplace = APIJSON::IATA::IATAWorkersRepartitionElement;

// ---------------------------------------------------------------- Orders

struct WorkplaceSort {
  // Passed to Translation, both for the entry in the picker and for the label that shows the
  // chosen order.
  const char* textKey;
  // Sent with each request. It must name the same order as figure and descends, because the pages
  // that come back are merged here by those two.
  const char* serverKey;
  std::int64_t Workplace::*figure;  // none: by name
  bool descends;
};
// The place in this table is also the place in the picker and the value kept in
// ChosenWorkplaceSort::index. Moving or adding a row therefore changes all three together, and
// entry 0 is the order used until something is chosen.
constexpr WorkplaceSort WorkplaceSorts[] = {
    {"Filters/AtoZ", "nameAsc", nullptr, false},
    {"Filters/ZtoA", "nameDesc", nullptr, true},
    {"Filters/WorkersPlus", "workersDesc", &Workplace::workers, true},
    {"Filters/WorkersMinus", "workersAsc", &Workplace::workers, false},
    {"Filters/PrixPlus", "priceDesc", &Workplace::retailPrice, true},
    {"Filters/PrixMoins", "priceAsc", &Workplace::retailPrice, false},
};

// Of all three pages, until the player logs out.
struct ChosenWorkplaceSort : ReactiveSingleton {
  ChosenWorkplaceSort() : ReactiveSingleton(true) {}
  // Puts the order back to entry 0, names from A to Z.
  void Drop() override {
    ReactiveSingleton::Drop();
    index = 0;
  }
  // The index is not checked here. It is written by Drop, with 0, and by OnFilterChanged, which
  // turns away negative values and reads from a picker filled out of the same table.
  const WorkplaceSort& Sort() const { return WorkplaceSorts[index]; }

  int index = 0;
};

// ---------------------------------------------------------------- Rows

class StaffDistributionListElement : public RidiridoRV::ViewHolder {
 public:
  FIELDS(StaffDistributionListElement, ViewHolder, _name, _sellingPrice, _employees, _subsidiary)

 protected:
  // The part common to hubs, routes and aircraft. The derived rows call it first and then fill
  // their own labels.
  virtual void Init(const Workplace& workplace) {
    _name->SetText(workplace.name);
    _sellingPrice->SetText(Wording::Dollars(workplace.retailPrice));
    _employees->SetText(Wording::Count(workplace.workers));
    // The graphic is made transparent and not deactivated. Both values are written each time,
    // since a recycled row still carries the look of the workplace it showed before.
    _subsidiary->SetAlpha(workplace.isfrozen ? 1 : 0);
  }

 private:
  // Final, so that a kind of row varies by overriding Init alone. It relies on the adapter handing
  // out Workplace items, as GetItemAt does.
  void BindData(const AnyModel& data) final { Init(*data.As<Workplace>()); }

  Ref<Engine::Label> _name;
  Ref<Engine::Label> _sellingPrice;
  Ref<Engine::Label> _employees;
  Ref<Engine::Graphic> _subsidiary;
};

class StaffDistributionHubElement : public StaffDistributionListElement {
  FIELDS(StaffDistributionHubElement, StaffDistributionListElement, _flag, _routes, _aircraft)

  void Init(const Workplace& workplace) override {
    StaffDistributionListElement::Init(workplace);
    _routes->SetText(Wording::Count(workplace.nbLines));
    _aircraft->SetText(Wording::Count(workplace.nbAircraft));
    // The flag comes from the hub held in DUVContainer, looked up by id, and not from the reply.
    // If the hub or its airport is not found, the flag is hidden and the rest of the row still
    // shows.
    const auto hub = Single<DUVContainer>().GetHubWithId(workplace.id);
    const auto airport = hub ? hub->Airport() : nullptr;
    _flag->Object()->SetActive(static_cast<bool>(airport));
    if (airport) ShowFlagOf(*airport, *_flag);
  }

  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _routes;
  Ref<Engine::Label> _aircraft;
};
COMPONENT(StaffDistributionHubElement)

class StaffDistributionLineElement : public StaffDistributionListElement {
  FIELDS(StaffDistributionLineElement, StaffDistributionListElement, _destination, _aircraft)

  void Init(const Workplace& workplace) override {
    StaffDistributionListElement::Init(workplace);
    _destination->SetText(workplace.airportName);
    _aircraft->SetText(Wording::Count(workplace.nbAircraft));
  }

  Ref<Engine::Label> _destination;
  Ref<Engine::Label> _aircraft;
};
COMPONENT(StaffDistributionLineElement)

class StaffDistributionAircraftElement : public StaffDistributionListElement {
  FIELDS(StaffDistributionAircraftElement, StaffDistributionListElement, _model, _currentRoute)

  void Init(const Workplace& workplace) override {
    StaffDistributionListElement::Init(workplace);
    _model->SetText(workplace.aircraftTypeName);
    _currentRoute->SetText(workplace.currentLineName);
  }

  Ref<Engine::Label> _model;
  Ref<Engine::Label> _currentRoute;
};
COMPONENT(StaffDistributionAircraftElement)

// All pages so far, in one order.
class StaffDistributionAdapter : public RidiridoRV::Adapter {
 public:
  void Clear() {
    _workplaces.clear();
    NotifyDataSetChanged();
  }

  // Sorts the new page by itself, then merges it into the rows already held, so the whole list
  // stays in one order. With workers descending, held rows 90, 40 and a new page 70, 10 become 90,
  // 70, 40, 10.
  void Add(const std::vector<Workplace>& page, const WorkplaceSort& sort) {
    const TextOrder names(LocalizationHelper::GetUserLanguagePreference());
    // To descend, the two operands change places; the result is not negated. Negating would make
    // two equal workplaces each come before the other, which the standard algorithms do not allow.
    // With 5 and 5 workers this answers false both ways.
    const auto isBefore = [&](const Ptr<Workplace>& first, const Ptr<Workplace>& second) {
      const Workplace& a = sort.descends ? *second : *first;
      const Workplace& b = sort.descends ? *first : *second;
      return sort.figure ? a.*sort.figure < b.*sort.figure : names(a.name, b.name);
    };
    // The border between the rows already sorted and the new page, taken before anything is
    // appended.
    const int before = Count();
    for (const Workplace& workplace : page) _workplaces.push_back(Make<Workplace>(workplace));
    std::stable_sort(_workplaces.begin() + before, _workplaces.end(), isBefore);
    // Needs both halves sorted by this same order. That holds because a change of order goes
    // through Refresh, which empties the list first.
    std::inplace_merge(_workplaces.begin(), _workplaces.begin() + before, _workplaces.end(), isBefore);
    if (before == 0) return NotifyDataSetChanged();
    // The list grows at its end, but the merge may have put new workplaces among the old rows, so
    // those are announced as changed too. With 2 rows held and 2 new ones, positions 2 and 3 are
    // inserted and 0 and 1 are bound again.
    NotifyItemRangeInserted(before, Count() - before);
    NotifyItemRangeChanged(0, before);
  }

  int Count() const override { return static_cast<int>(_workplaces.size()); }
  // A position out of range throws; a negative one becomes a huge index in the cast and throws as
  // well.
  AnyModel GetItemAt(int position) const override { return _workplaces.at(static_cast<std::size_t>(position)); }
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_row; }

  FIELDS(StaffDistributionAdapter, Adapter, _row)

 private:
  Ref<RidiridoRV::ViewHolder> _row;
  std::vector<Ptr<Workplace>> _workplaces;
};
COMPONENT(StaffDistributionAdapter)

// ---------------------------------------------------------------- A page

class StaffDistributionCat : public CVPopupCat {
 public:
  enum class CatType { Hub, Line, Aircraft };
  friend ENUM_NAMES(CatType, Hub, Line, Aircraft);
  // Pages are counted from 1, which leaves 0 in _page to mean that none has come yet.
  static constexpr int FirstPageIndex = 1;

  // Each display starts again from the first page, after the base class has done its part.
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& params, bool withLoading) override {
    CVPopupCat::Display(parent, params, withLoading);
    Refresh();
    return this;
  }

  // The new index is stored and the old one returned in one step. Going from 0 to 2 stores 2 and
  // reloads; choosing the same entry again, or having none chosen, does nothing.
  void OnFilterChanged() {
    const int index = _sortList->IndexValue();
    if (index < 0 || std::exchange(Single<ChosenWorkplaceSort>().index, index) == index) return;
    Refresh();
  }

  void Refresh() {
    // With both at 0, LoadNextPage has nothing to ask for until the first page has arrived.
    _page = _pageCount = 0;
    _adapter->Clear();
    _list->ScrollToBeginning();
    _nothing->SetActive(false);
    StartRequest(FirstPageIndex);
  }

  // Does nothing while a page is on its way or after the last one: with 3 pages, page 3 ends it.
  // _page moves on success alone, so a page that failed is the one asked for next time.
  void LoadNextPage() {
    if (!_isAsking && _page < _pageCount) StartRequest(_page + 1);
  }

  FIELDS(StaffDistributionCat, CVPopupCat, _catType, _list, _adapter, _sortList, _sortLabel, _nothing)
  OPERATIONS(StaffDistributionCat, OnFilterChanged, Refresh, LoadNextPage)

 private:
  void SetParams() override {
    _sortList->Clear();
    // Items are added in table order, which lets OnFilterChanged use the picker's index directly
    // in WorkplaceSorts.
    for (const WorkplaceSort& sort : WorkplaceSorts) _sortList->AddItem(Translation(sort.textKey));
    const std::string& chosen = Translation(Single<ChosenWorkplaceSort>().Sort().textKey);
    _sortList->Set(chosen, false);
    _sortLabel->SetText(chosen);
  }

  void StartRequest(int page) {
    using namespace Api::StaffCalls;
    // Comes before Await raises _isAsking, so that ending the old request cannot lower the flag of
    // the new one. It also keeps rows in a former order from reaching the cleared list.
    Disposable().Clear();  // the one that may still run
    const std::string sort = Single<ChosenWorkplaceSort>().Sort().serverKey;
    switch (_catType) {
      case CatType::Hub:
        return Await(WorkersRepartitionHub(sort, page) | RetryWithDefaultPopup(), page,
                     &IATA::WorkersRepartitionHubResult::hubs);
      case CatType::Line:
        return Await(WorkersRepartitionLine(sort, page) | RetryWithDefaultPopup(), page,
                     &IATA::WorkersRepartitionLineResult::lines);
      case CatType::Aircraft:
        return Await(WorkersRepartitionAircraft(sort, page), page, &IATA::WorkersRepartitionAircraftResult::aircrafts);
    }
  }

  // One body for the three calls. Their replies differ in type and in the name of the list, so the
  // caller passes a pointer to that member.
  template <class Reply>
  void Await(const Observable<Reply>& call, int page, std::vector<Workplace> Reply::*list) {
    const auto onReply = [this, page, list](const Reply& reply) {
      _page = page;
      _pageCount = reply.paging.pageCount;
      _adapter->Add(reply.*list, Single<ChosenWorkplaceSort>().Sort());
      _nothing->SetActive(_adapter->Count() == 0);
    };
    _isAsking = true;
    // The flag is lowered on failure as well as on success; otherwise one failed page would stop
    // LoadNextPage until the next Refresh.
    call | Finally([this] { _isAsking = false; }) |
        Subscribe(Disposable(), onReply, [this](const std::exception_ptr& error) { OnError(error); });
  }

  void OnError(const std::exception_ptr& error) {
    // For routes and aircraft, a refusal that says the list is empty counts as zero rows and gets
    // its own message. Other errors, and every error on the hubs page, take the default way.
    if (_catType == CatType::Hub || !TellsOfEmptyList(error)) return Api::WebRequest::HandleDefaultError(error);
    _nothing->SetActive(_adapter->Count() == 0);
    HomePopupManager::Tell("BaseTranslation/Warning", Translation("Popup/StaffDistribution/NoRouteError"));
  }

  // An error with no refusal behind it gives an empty reason, which matches neither key.
  static bool TellsOfEmptyList(const std::exception_ptr& error) {
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    const std::string reason = refusal ? refusal->BaseMessage.message : "";
    return reason == "line.emptyList" || reason == "aircraft.emptyList";
  }

  CatType _catType = CatType::Hub;
  Ref<RecyclerView> _list;
  Ref<StaffDistributionAdapter> _adapter;
  Ref<UIPopupListCustom> _sortList;
  Ref<Engine::Label> _sortLabel;
  Ref<Engine::Object> _nothing;

  int _page = 0;  // the last one that has come
  int _pageCount = 0;
  // Holds back LoadNextPage but not Refresh, which replaces the running request.
  bool _isAsking = false;
};
COMPONENT(StaffDistributionCat)

}  // namespace
