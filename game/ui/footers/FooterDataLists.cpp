/*
 * Turns game records into footer entries and tells the rest of the game which record the player
 * chose. Each button keeps the records behind its entries, hands the base list pairs of text and
 * id, and gets control back in ElementSelected, which turns the chosen id into a record, or for
 * countries sends the id itself. The signals and the reference ids live in singletons, so a screen
 * can reach them without having the button. References have to be set before the records arrive,
 * because they are applied while the entries are being filled.
 */
#include "game/ui/footers/FooterDataLists.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/inputs/AllRoutes.h"
#include "game/world/DUVContainer.h"

COMPONENT(FooterSelectAircraftModelButton)
COMPONENT(FooterSelectCountryButton)
COMPONENT(FooterSelectHubButton)
COMPONENT(FooterSelectLineButton)

namespace {

constexpr int NoReference = -1;
constexpr const char* NoModelKey = "Filter/ReferenceAircraft";
constexpr const char* NoLineKey = "Prefab/Lines_Button/ReferenceLine";

struct FooterDataEvents {
  Signal<Ptr<APIJSON::AIRCRAFTS::Model>> model;
  Signal<APIJSON::AIRCRAFTS::ModelList> modelsLoaded;
  Signal<int> country;
  Signal<Ptr<APIJSON::DUV_HUBS::Hub>> hub;
  Signal<Ptr<ALL_ROUTES::MinimalRoute>> line;
  Signal<ALL_ROUTES::AllRoutesResult> linesLoaded;
};

// Ids that a screen wants chosen, or used as a filter, once records arrive. Drop puts them back to
// none, so no id outlives it.
struct FooterReferences : ReactiveSingleton {
  FooterReferences() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    aircraft = line = hub = NoReference;
  }

  int aircraft = NoReference;
  int line = NoReference;
  int hub = NoReference;
};

// The first record with the id, or null. The ElementSelected methods pass that null on, so
// listeners have to take it as "no particular record".
template <class T>
Ptr<T> RecordWithId(const std::vector<Ptr<T>>& records, int id) {
  const auto found = std::ranges::find_if(records, [id](const Ptr<T>& record) { return record->id == id; });
  return found == records.end() ? nullptr : *found;
}

// A route or hub without an airport still gets a readable entry, such as "CDG/?".
std::string CodeOf(const Ptr<APIJSON::DUV_WORLD::Airport>& airport) { return airport ? airport->IATA() : "?"; }

}  // namespace

// ---------------------------------------------------------------- Aircraft models

Signal<Ptr<APIJSON::AIRCRAFTS::Model>>& FooterSelectAircraftModelButton::OnModelChanged() {
  return Single<FooterDataEvents>().model;
}
Signal<APIJSON::AIRCRAFTS::ModelList>& FooterSelectAircraftModelButton::OnModelRequestFinished() {
  return Single<FooterDataEvents>().modelsLoaded;
}
int FooterSelectAircraftModelButton::ReferenceAircraftID() { return Single<FooterReferences>().aircraft; }
void FooterSelectAircraftModelButton::SetReferenceAircraftID(int id) { Single<FooterReferences>().aircraft = id; }

void FooterSelectAircraftModelButton::LoadModels() {
  // The entries are in place before OnModelRequestFinished goes out, so its listeners can already
  // select among them.
  _modelsContainer->GetCacheThenValue() | SubscribeWithDefaultError(Lifetime(), [this](const ModelList& list) {
    SetModels(list);
    OnModelRequestFinished()(list);
  });
}

void FooterSelectAircraftModelButton::SetModels(const ModelList& modelList) {
  _models.clear();
  for (const Model& model : modelList.models) {
    // Entries are found by id, so a second model with the same id could not be chosen by it. The
    // first one stays.
    if (!RecordWithId(_models, model.id)) _models.push_back(Make<Model>(model));
  }
  // Sorted by name in the order of the player's language; models with equal names stay in the
  // order in which they came.
  std::ranges::stable_sort(_models, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                           [](const Ptr<Model>& model) -> std::string_view { return model->name; });
  std::vector<Entry> entries = {{NoModelKey, PromptItemId}};
  for (const Ptr<Model>& model : _models) entries.push_back({model->name, model->id});

  const int reference = ReferenceAircraftID();
  // Without a usable reference the player's own choice survives the new list. With one, the list
  // first goes back silently to its default entry, so that selecting the reference afterwards
  // counts as a change and reaches ElementSelected.
  if (!RecordWithId(_models, reference)) return RenewListValues(std::move(entries));
  SetListValues(std::move(entries), false);
  SelectElementById(reference, true);
}

void FooterSelectAircraftModelButton::ElementSelected() { OnModelChanged()(RecordWithId(_models, GetCurrentDataId())); }

void FooterSelectAircraftModelButton::Save(Parameters& choice) const {
  FooterDynamicList::Save(choice);
  choice.Set("models", _models);
  // This is the id chosen now, not ReferenceAircraftID. Load makes it the reference, so models
  // that arrive after a return to the screen lead back to the same choice.
  choice.Set("reference", SelectedData() ? SelectedData()->id : NoReference);
}

void FooterSelectAircraftModelButton::Load(const Parameters& savedButton) {
  SetReferenceAircraftID(savedButton.GetOr("reference", NoReference));
  // Has to come before the base Load, which may call ElementSelected, and that looks the chosen id
  // up in _models.
  _models = savedButton.GetOr("models", _models);
  FooterDynamicList::Load(savedButton);
}

// ---------------------------------------------------------------- Countries

Signal<int>& FooterSelectCountryButton::OnCountryChanged() { return Single<FooterDataEvents>().country; }

void FooterSelectCountryButton::OnCreated() {
  FooterDynamicList::OnCreated();
  UpdateFilterValues();
}

// Just collects: the popup shows the country after UpdateFilterValues. For an id that is already
// there the first name stays.
bool FooterSelectCountryButton::AddCountry(int countryId, std::string countryName) {
  if (std::ranges::count(_countries, countryId, &Entry::id) > 0) return false;
  _countries.push_back({std::move(countryName), countryId});
  return true;
}

void FooterSelectCountryButton::UpdateFilterValues() {
  std::vector<Entry> entries = {{"Filters/NoCountry", PromptItemId}};
  entries.insert(entries.end(), _countries.begin(), _countries.end());
  RenewListValues(std::move(entries));
}

void FooterSelectCountryButton::ElementSelected() {
  const int id = GetCurrentDataId();
  // The count is tested first so that a choice made while nobody listens isn't remembered as told.
  // With a listener, going from -1 to 33 stores and sends 33, and a second 33 is dropped.
  if (OnCountryChanged().Count() == 0 || std::exchange(_lastCountry, id) == id) return;
  // 0 is also what GetCurrentDataId gives when nothing is chosen, so listeners get it as -1, the
  // same as the prompt.
  OnCountryChanged()(id == 0 ? PromptItemId : id);
}

void FooterSelectCountryButton::Save(Parameters& choice) const {
  FooterDynamicList::Save(choice);
  choice.Set("countries", _countries);
  choice.Set("lastCountry", _lastCountry);
}

void FooterSelectCountryButton::Load(const Parameters& savedButton) {
  _countries = savedButton.GetOr("countries", _countries);
  // Restored before the base Load selects the saved entry. If 33 had been told already,
  // ElementSelected finds 33 here and stays silent instead of sending it twice.
  _lastCountry = savedButton.GetOr("lastCountry", _lastCountry);
  FooterDynamicList::Load(savedButton);
}

// ---------------------------------------------------------------- Hubs

Signal<Ptr<APIJSON::DUV_HUBS::Hub>>& FooterSelectHubButton::OnHubChanged() { return Single<FooterDataEvents>().hub; }

void FooterSelectHubButton::OnCreated() {
  FooterDynamicList::OnCreated();
  // Read once, when the button is created; the entries and the later lookup both use this copy.
  _hubs = Single<DUVContainer>().Hubs().Value();
  std::vector<Entry> entries = {{"Prefab/Hubs_Button/AllHubs", 0}};
  for (const Ptr<Hub>& hub : _hubs) {
    const bool isFrozen = hub->IsFrozen({});
    // The text is put together from two parts, so it is no key that could be translated later: the
    // suffix has to be translated here.
    entries.push_back(
        {CodeOf(hub->Airport()) + (isFrozen ? " " + Translation("BaseTranslation/Affiliated") : ""), hub->id});
  }
  SetListValues(std::move(entries), false);
}

// The entry for all hubs has the id 0. When no hub has that id, listeners get null for it.
void FooterSelectHubButton::ElementSelected() { OnHubChanged()(RecordWithId(_hubs, GetCurrentDataId())); }

// ---------------------------------------------------------------- Routes

Signal<Ptr<ALL_ROUTES::MinimalRoute>>& FooterSelectLineButton::OnLineChanged() {
  return Single<FooterDataEvents>().line;
}
Signal<ALL_ROUTES::AllRoutesResult>& FooterSelectLineButton::OnLoadLineFinished() {
  return Single<FooterDataEvents>().linesLoaded;
}
int FooterSelectLineButton::ReferenceLineID() { return Single<FooterReferences>().line; }
void FooterSelectLineButton::SetReferenceLineID(int id) { Single<FooterReferences>().line = id; }
int FooterSelectLineButton::ReferenceHubID() { return Single<FooterReferences>().hub; }
void FooterSelectLineButton::SetReferenceHubID(int id) { Single<FooterReferences>().hub = id; }

void FooterSelectLineButton::OnCreated() {
  FooterDynamicList::OnCreated();
  SetReferenceLineID(NoReference);
  SetReferenceHubID(NoReference);
  // Drops the records of the player who logs out. An id chosen after that finds no route and is
  // sent as null.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _lines.clear(); });
}

// Routes that the world already has are used at once, so OnLoadLineFinished can go out before this
// returns: subscribe first. Otherwise they are requested, and a failure is reported through the
// same signal, with FailedStatus and no routes, while the entries stay as they were.
void FooterSelectLineButton::LoadRoutes() {
  AllRoutesResult known;
  known.lineList = Single<DUVContainer>().MinimalRoutes().Value();
  if (!known.lineList.empty()) return OnRoutesLoaded(known);
  const auto onFailure = [](const std::exception_ptr&) {
    AllRoutesResult failed;
    failed.status = FailedStatus;
    OnLoadLineFinished()(failed);
  };
  LoadAllRoutes() | Subscribe(
                        Lifetime(), [this](const AllRoutesResult& result) { OnRoutesLoaded(result); }, onFailure);
}

void FooterSelectLineButton::OnRoutesLoaded(const AllRoutesResult& result) {
  _lines = result.lineList;
  if (const int hub = ReferenceHubID(); hub != NoReference) {
    // Filters the button's own list; the result that goes to the listeners below still has the
    // routes of every hub.
    std::erase_if(_lines, [hub](const Ptr<MinimalRoute>& line) { return line->HubId() != hub; });
  }
  std::vector<Entry> entries = {{NoLineKey, PromptItemId}};
  for (const Ptr<MinimalRoute>& line : _lines) {
    entries.push_back({CodeOf(line->Airport1()) + "/" + CodeOf(line->Airport2()), line->id});
  }
  SetListValues(std::move(entries), false);
  // A reference of -1 matches no entry, as the prompt here is 0, so the default stays. A route
  // that is found is announced by OnLineChanged before OnLoadLineFinished. Offers keeps a route
  // that the hub filter removed from being logged as an error.
  if (Offers(ReferenceLineID())) SelectElementById(ReferenceLineID(), true);
  OnLoadLineFinished()(result);
}

void FooterSelectLineButton::ElementSelected() { OnLineChanged()(RecordWithId(_lines, GetCurrentDataId())); }

void FooterSelectLineButton::Save(Parameters& choice) const {
  FooterDynamicList::Save(choice);
  choice.Set("lines", _lines);
}

void FooterSelectLineButton::Load(const Parameters& savedButton) {
  // The routes go first, since the base Load may select the saved entry and ElementSelected then
  // needs its record. The references aren't saved: OnCreated has set them to none.
  _lines = savedButton.GetOr("lines", _lines);
  FooterDynamicList::Load(savedButton);
}
