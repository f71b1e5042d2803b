/*
 * Runs the footer buttons that show one entry and offer the others in a popup. Entries come in
 * through SetListValues, and a choice made by the player, by code, by Reset or by Load passes
 * through Select, which stores it, calls ElementSelected if asked to and the entry is new, and
 * then redraws. Derived buttons override ElementSelected to send their id, or something worked out
 * from it, through signals in a shared singleton. Day, filter type and livery are also kept in a
 * second singleton, so they outlast the button that set them.
 */
#include "game/ui/footers/FooterLists.h"

#include <algorithm>
#include <array>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ReactiveSingleton.h"

COMPONENT(FooterDynamicList)
COMPONENT(FooterSelectAccountBookParametersButton)
COMPONENT(FooterSelectCashAccountPeriodButton)
COMPONENT(FooterSelectCategoryButton)
COMPONENT(FooterSelectDayButton)
COMPONENT(FooterSelectDurationButton)
COMPONENT(FooterSelectFilterTypeButton)
COMPONENT(FooterSelectLiveryButton)
COMPONENT(FooterSelectOwnModeButton)
COMPONENT(FooterSwitchAircraftHaulButton)

// ---------------------------------------------------------------- Entries and the chosen one

void FooterDynamicList::OnCreated() {
  FooterButtonBehaviour::OnCreated();
  // References set in the layout win; otherwise the list has to be on this object. The label may
  // be missing, which RefreshDisplay allows for.
  if (!_list) _list = &Object()->Require<UIPopupListCustom>();
  if (!_label) _label = Object()->GetDownward<Engine::Label>(true);
  _list->Object()->SetActive(true);
  _list->onChange.Add(Lifetime(), [this] { OnListChanged(); });
  // A list forgets a value that it doesn't offer when it opens.
  _list->onClick.Add(Lifetime(), [this] { RefreshDisplay(); });
  // Entries from the layout are shown without telling anyone. If the content comes from the
  // server, the button waits for SetListValues instead.
  if (!_listContentIsLoadedFromServer) SetListValues(_datas, false);
}

void FooterDynamicList::SetListValues(std::vector<Entry> data, bool notify) {
  _datas = std::move(data);
  // An empty list replaces the entries but leaves the chosen one and the label alone. It also
  // keeps front() below from being called on nothing.
  if (_datas.empty()) return;
  // Set once, by the first entries that arrive. If those began with "All" and a later list is
  // "Paris", "All", the choice goes back to "All"; if "All" is missing, the first entry is taken.
  if (_defaultValue.empty()) _defaultValue = _datas.front().translationKey;
  const auto standard = std::ranges::find(_datas, _defaultValue, &Entry::translationKey);
  Select(standard == _datas.end() ? _datas.front() : *standard, notify);
}

void FooterDynamicList::RenewListValues(std::vector<Entry> data) {
  // Copied beforehand, because SetListValues overwrites the choice. It is looked up again by id,
  // so it survives a new text or position; if the id is gone, the default stays chosen.
  const std::optional<Entry> chosen = _selectedData;
  SetListValues(std::move(data), false);
  if (chosen && Offers(chosen->id)) SelectElementById(chosen->id, false);
}

bool FooterDynamicList::Offers(int id) const { return std::ranges::count(_datas, id, &Entry::id) > 0; }

// An unknown id leaves the choice as it was. Callers that can't be sure of an id ask Offers first,
// which logs nothing.
void FooterDynamicList::SelectElementById(int id, bool notify) {
  const auto entry = std::ranges::find(_datas, id, &Entry::id);
  if (entry != _datas.end()) return Select(*entry, notify);
  Logs::Error.Error().Write(Format("No entry of the footer list {0} has the id {1}", Object()->Name(), id));
}

// The order matters: ElementSelected reads the new id through GetCurrentDataId, so the entry is
// stored first. Drawing comes last and uses whatever is chosen by then, even if a listener has
// changed it.
void FooterDynamicList::Select(Entry entry, bool notify) {
  const bool isNew = _selectedData != entry;
  _selectedData = std::move(entry);
  if (notify && isNew) ElementSelected();
  RefreshDisplay();
}

void FooterDynamicList::OnListChanged() {
  // Items added here carry their id, which tells entries with the same text apart. A value without
  // one is matched by its key. If neither is found, the display goes back to the chosen entry.
  const auto entry = _list->HasData() ? std::ranges::find(_datas, _list->Data<int>(), &Entry::id)
                                      : std::ranges::find(_datas, *_list->Value(), &Entry::translationKey);
  entry == _datas.end() ? RefreshDisplay() : Select(*entry, true);
}

void FooterDynamicList::Rename(int id, std::string translationKey) {
  const auto entry = std::ranges::find(_datas, id, &Entry::id);
  if (entry == _datas.end()) return;
  entry->translationKey = std::move(translationKey);
  // The chosen entry is a copy, so it needs the new key too. The id stays the same, so
  // ElementSelected isn't called.
  if (GetCurrentDataId() == id) _selectedData = *entry;
  RefreshDisplay();
}

void FooterDynamicList::RefreshDisplay() {
  // Entries may be set before OnCreated has found the list. They are kept, and drawing waits for a
  // later call.
  if (!_selectedData || !_list) return;
  if (_label) _label->SetText(_list->Shown(_selectedData->translationKey));
  UpdateSelectableValues();
}

void FooterDynamicList::UpdateSelectableValues() {
  _list->Clear();
  for (const Entry& entry : _datas) {
    // The popup offers what isn't shown already: with the ids 0, 1 and 2 and 1 chosen, it holds 0
    // and 2. The caller has made sure that there is a chosen entry.
    if (entry.id != _selectedData->id) _list->AddItem(entry.translationKey, entry.id);
  }
  _list->Set(_selectedData->translationKey, false);
}

void FooterDynamicList::Reset() {
  Enable(true);
  // Goes to the first of the present entries, not to _defaultValue, and tells listeners if that is
  // a change.
  if (!_datas.empty()) Select(_datas.front(), true);
}

void FooterDynamicList::Save(Parameters& choice) const {
  choice.Set("datas", _datas);
  choice.Set("selected", _selectedData);
  choice.Set("default", _defaultValue);
}

void FooterDynamicList::Load(const Parameters& savedButton) {
  // Needed before SetListValues, which would otherwise take the first restored entry as the
  // default.
  _defaultValue = savedButton.GetOr("default", _defaultValue);
  SetListValues(savedButton.GetOr("datas", _datas), false);
  // Listeners hear of the restored choice if it differs from the default entry selected just
  // before. Derived buttons therefore restore their own records before they call this.
  if (const auto selected = savedButton.GetOr<std::optional<Entry>>("selected", {})) Select(*selected, true);
}

// ---------------------------------------------------------------- What they tell

namespace {

struct FooterListEvents {
  Signal<std::string, std::string> accountBook;
  Signal<int> cashAccountPeriod;
  Signal<int> category;
  Signal<int> day;
  Signal<std::optional<FooterSelectDurationButton::Duration>> duration;
  Signal<int> filterType;
  Signal<int> livery;
  Signal<int> ownMode;
  Signal<int> haul;
};

// Choices shared by all buttons of a kind, so that a new screen can take over the last one. Drop
// returns them to 0, their starting value.
struct LastFooterChoices : ReactiveSingleton {
  LastFooterChoices() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    day = filterType = livery = 0;
  }

  int day = 0;
  int filterType = 0;
  int livery = 0;
};

// Stores the id before sending it, so a listener that reads the stored value gets the new one.
// With 2 stored, 3 is sent; another 3 is not.
void TellUnlessRepeated(Signal<int>& event, int& last, int id) {
  if (std::exchange(last, id) != id) event(id);
}

}  // namespace

Signal<std::string, std::string>& FooterSelectAccountBookParametersButton::OnAccountBookParametersChanged() {
  return Single<FooterListEvents>().accountBook;
}
// Works together with GetTypeAccountingBy: 0 to 2 are history and 3 to 5 forecast, each as daily,
// weekly, monthly. So 4 gives "forecast" and "weekly". Other ids count as daily history.
std::string FooterSelectAccountBookParametersButton::GetPeriodByID(int id) {
  if (id == 1 || id == 4) return "weekly";
  return id == 2 || id == 5 ? "monthly" : "daily";
}
void FooterSelectAccountBookParametersButton::ElementSelected() {
  OnAccountBookParametersChanged()(GetTypeAccountingBy(GetCurrentDataId()), GetPeriodByID(GetCurrentDataId()));
}

Signal<int>& FooterSelectCashAccountPeriodButton::OnCashAccountPeriodChanged() {
  return Single<FooterListEvents>().cashAccountPeriod;
}
FooterSelectCashAccountPeriodButton* FooterSelectCashAccountPeriodButton::Instance() {
  return SceneSingle<FooterSelectCashAccountPeriodButton>::Registered();
}
void FooterSelectCashAccountPeriodButton::SetFilterTypes(std::vector<Entry> values) {
  // Without a registered button the values are dropped; they aren't kept for one that comes later.
  if (auto* button = Instance()) button->SetListValues(std::move(values), false);
}
void FooterSelectCashAccountPeriodButton::OnCreated() {
  FooterDynamicList::OnCreated();
  SceneSingle<FooterSelectCashAccountPeriodButton>::Register(this, Wins::Latest);
}

Signal<int>& FooterSelectCategoryButton::OnCategoryChanged() { return Single<FooterListEvents>().category; }
void FooterSelectCategoryButton::SelectCategory(int category, bool notify) {
  // Written before the selection, so ElementSelected finds the category unchanged and sends
  // nothing, even when notify is true.
  _category = category;
  SelectElementById(category, notify);
}
void FooterSelectCategoryButton::ElementSelected() {
  TellUnlessRepeated(OnCategoryChanged(), _category, GetCurrentDataId());
}

Signal<int>& FooterSelectDayButton::OnDayChanged() { return Single<FooterListEvents>().day; }
int FooterSelectDayButton::Day() { return Single<LastFooterChoices>().day; }
void FooterSelectDayButton::ElementSelected() {
  // What counts as repeated is the day stored for all day buttons, not the one this button showed
  // before.
  TellUnlessRepeated(OnDayChanged(), Single<LastFooterChoices>().day, GetCurrentDataId());
}

Signal<std::optional<FooterSelectDurationButton::Duration>>& FooterSelectDurationButton::OnDurationChanged() {
  return Single<FooterListEvents>().duration;
}
void FooterSelectDurationButton::ElementSelected() {
  constexpr int Hour = 3600;
  constexpr int Step = 2;  // hours
  constexpr int LastId = 8;
  const int id = GetCurrentDataId();
  // While nobody listens the id isn't remembered, so it can still be sent later. _lastDurationId
  // starts at -1, so even the prompt, 0, counts as new the first time.
  if (OnDurationChanged().Count() == 0 || std::exchange(_lastDurationId, id) == id) return;
  if (id <= PromptItemId || id > LastId) return OnDurationChanged()(std::nullopt);
  // Each id covers two hours, in seconds: 3 gives 14400 to 21600, which is 4 to 6 hours. The last
  // one, 8, is open upwards and runs from 14 hours to MaxDuration, 50400 to 360000.
  OnDurationChanged()(Duration{(id - 1) * Step * Hour, (id == LastId ? MaxDuration : id * Step) * Hour});
}

Signal<int>& FooterSelectFilterTypeButton::OnFilterTypeChanged() { return Single<FooterListEvents>().filterType; }
int FooterSelectFilterTypeButton::FilterType() { return Single<LastFooterChoices>().filterType; }
FooterSelectFilterTypeButton* FooterSelectFilterTypeButton::Instance() {
  return SceneSingle<FooterSelectFilterTypeButton>::Registered();
}
void FooterSelectFilterTypeButton::OnCreated() {
  FooterDynamicList::OnCreated();
  SceneSingle<FooterSelectFilterTypeButton>::Register(this, Wins::Latest);
}
void FooterSelectFilterTypeButton::ElementSelected() {
  // Stored before the signal, so FilterType already gives the new value to its listeners. There is
  // no check for repeats here.
  Single<LastFooterChoices>().filterType = GetCurrentDataId();
  OnFilterTypeChanged()(GetCurrentDataId());
}

Signal<int>& FooterSelectLiveryButton::OnLiverySelectionChanged() { return Single<FooterListEvents>().livery; }
int FooterSelectLiveryButton::LiverySelection() { return Single<LastFooterChoices>().livery; }
void FooterSelectLiveryButton::OnStart() {
  // Shows the livery choice of the previous screen. It equals the stored value, so ElementSelected
  // sends no signal: a screen has to read LiverySelection itself when it starts. A choice that
  // this list lacks is skipped.
  if (Offers(LiverySelection())) SelectElementById(LiverySelection(), true);
}
void FooterSelectLiveryButton::ElementSelected() {
  TellUnlessRepeated(OnLiverySelectionChanged(), Single<LastFooterChoices>().livery, GetCurrentDataId());
}

Signal<int>& FooterSelectOwnModeButton::OnOwnModeChanged() { return Single<FooterListEvents>().ownMode; }

Signal<int>& FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged() { return Single<FooterListEvents>().haul; }
std::string_view FooterSwitchAircraftHaulButton::FilterId::GetWebCategory(int id) {
  constexpr std::array<std::string_view, 4> hauls = {"short", "middle", "long", "cargo"};
  // The ids 4 to 7 repeat the hauls of 0 to 3 for available aircraft, so the remainder by 4 finds
  // the name: 6 gives 2, "long". The range check keeps negative ids away from the index and sends
  // 8, 9 and unknown ids to AllHauls.
  return id >= ShortHaul && id <= AvailableCargo ? hauls[static_cast<std::size_t>(id) % hauls.size()] : AllHauls;
}
