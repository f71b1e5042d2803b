// A frozen hub: its card and description, the bonuses that it has kept, and its staff.
#include "engine/ui/InputField.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Wording.h"
#include "game/network/recovery/SubsidiaryViews.h"
#include "game/ui/controls/ScrollingButtonSelectors.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"

namespace {

namespace HUBS = APIJSON::HUBS;
using CVTools::FormatNumberWithSeparator;

// ---------------------------------------------------------------- Its card

class SubsidiaryDetailsPopup : public CVPopupStandard {
 public:
  // Shows what the world knows about the hub at once and the rest when the reply arrives.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _hubId = hash.Get<int>("hubId");
    // Forgets the hub of an earlier opening. Until Show sets it again, the buttons and the
    // submitting of a description do nothing.
    _frozenHub = nullptr;
    _hub = Single<DUVContainer>().GetHubWithId(_hubId);
    _hubView->Show(_hubId);
    // The world may not know the hub. Its status and the favourite toggle are then left alone,
    // while the request goes out all the same.
    if (_hub) {
      SubsidiaryDisplay::InitAll(_subsidiaryDisplays, _hub->Status());
      _favoriteToggle->Init(*_hub);
    }
    Api::HubCalls::FrozenHub(_hubId) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(),
                                               [this](const HUBS::FrozenHubResult& reply) { Show(reply.frozenhub); });
  }

  void OnDescriptionSubmit() {
    if (!_frozenHub) return;
    // Uses an error handler of its own instead of the usual retry popup, since a refused text
    // calls for a message and not for another attempt.
    Api::HubCalls::FreezeDescription(_hubId, _description->Text()) |
        Subscribe(
            Disposable(), [this](const HUBS::FreezeDescriptionRequest& reply) { OnDescriptionChanged(reply); },
            [this](const std::exception_ptr& error) { OnDescriptionError(error); });
  }

  void GoToLines() {
    // Needs both sources: the status comes from the world's hub, the routes from the reply.
    if (!_frozenHub || !_hub) return;
    PopupOpener::HashOpenNetworkRouteList(
        {{"hubId", _hubId}, {"hubStatus", _hub->Status()}, {"frozenRoutes", _frozenHub->lines}});
  }
  void GoToBonusStrategy() {
    if (_frozenHub) PopupOpener::HashOpenSubsidiaryDetailsBonusPopup({{"hub", _frozenHub}});
  }
  void GoToStaff() {
    if (!_frozenHub) return;
    // The staff data travels with the call, so that popup can show it without a request of its
    // own.
    PopupOpener::HashOpenSubsidiaryDetailsWorkerDistributionPopup(
        {{"hubId", _frozenHub->id}, {"iataData", _frozenHub->iata}});
  }
  void GoToRecuperation() {
    if (!_frozenHub) return;
    // The hub goes along whole because the recap, two popups further on, reads its id and income.
    PopupOpener::HashOpenSubsidiaryDetailsRetrieveConditionsPopup(
        {{"hubId", _frozenHub->id}, {"frozenHub", _frozenHub}});
  }

  FIELDS(SubsidiaryDetailsPopup, CVPopupStandard, _hubView, _subsidiaryDisplays, _favoriteToggle, _description,
         _aircraftCount, _routeCount, _staffCount, _routeDistance)
  OPERATIONS(SubsidiaryDetailsPopup, OnDescriptionSubmit, GoToLines, GoToBonusStrategy, GoToStaff, GoToRecuperation)

 private:
  static const std::string& DefaultDescription() { return Translation("Popup/SubsidiaryDetails/DefaultInput"); }

  // Adds up agency workers, recruits and the staff of each category: 10, 5 and categories of 20
  // and 15 make 50. The sum runs in double from the first term on, so large numbers can't overflow
  // an int.
  static double CountWorkers(const HUBS::Iata& iata) {
    double count = static_cast<double>(iata.agencyWorker.workers) + iata.recruits.workers;
    for (const HUBS::Staff& staff : iata.staff) count += staff.workers;
    return count;
  }

  void Show(const HUBS::FrozenHub& hub) {
    // The reply is only lent to this method, so a copy is kept, which the other popups then share.
    _frozenHub = Make<HUBS::FrozenHub>(hub);
    _description->SetText(hub.description.empty() ? DefaultDescription() : hub.description);
    _aircraftCount->SetText(Wording::Count(hub.countAircrafts));
    _routeCount->SetText(Wording::Count(hub.lines.size()));
    _staffCount->SetText(
        ReplaceAll(Translation("Popup/SubsidiaryDetails/Employees"), "#COUNT", Wording::Count(CountWorkers(hub.iata))));
    _routeDistance->SetText(DomainFormatter::FormatKilometres(hub.lineDistance));
  }

  void OnDescriptionChanged(const HUBS::FreezeDescriptionRequest& reply) {
    // Shows the text that came back and not the one typed, so the field agrees with what the
    // server answered.
    _description->SetText(reply.description);
    MainRouter::InGameNotifHandler().Notify(Translation("Popup/SubsidiaryDetails/NewDescriptionChanged"), true);
  }

  void OnDescriptionError(const std::exception_ptr& error) {
    // Tells a refusal by the server, which brings a message for the player, from any other
    // failure. The latter goes to the default handling and leaves the field as it is.
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    if (!refusal) return Api::WebRequest::HandleDefaultError(error);
    MainRouter::InGameNotifHandler().Notify(refusal->BaseMessage.fullErrorMessage, false);
    _description->SetText(DefaultDescription());
  }

  Ref<SubsidiaryHubView> _hubView;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  Ref<HubFavoriteToggle> _favoriteToggle;
  Ref<Engine::InputField> _description;
  Ref<Engine::Label> _aircraftCount;
  Ref<Engine::Label> _routeCount;
  Ref<Engine::Label> _staffCount;
  Ref<Engine::Label> _routeDistance;
  int _hubId = 0;
  Ptr<DUVContainer::Hub> _hub;
  Ptr<HUBS::FrozenHub> _frozenHub;  // none before the reply
};
COMPONENT(SubsidiaryDetailsPopup)

// ---------------------------------------------------------------- Its bonuses

using Bonuses = std::vector<HUBS::CaracCategory>;

// One row for one kind of bonus. Its name, set from outside under "carac", decides which entry of
// a list it shows, so the same list can be given to every row.
class SubsidiaryDetailsCarac : public Component {
 public:
  void Init(const Bonuses& bonuses) {
    const auto bonus = std::ranges::find(bonuses, _name, &HUBS::CaracCategory::name);
    // A row without an entry hides itself, and comes back if a later list has one. An entry of 0
    // counts as present and is shown in the base colour.
    Object()->SetActive(bonus != bonuses.end());
    if (bonus == bonuses.end()) return;
    _label->SetText(bonus->label);
    _value->SetText(Wording::Count(bonus->value));
    _value->SetColor(ColorOf(bonus->value));
    // Exactly at the maximum: 500 shows the mark, 499 doesn't.
    _max->SetActive(bonus->value == MaxValue);
  }

  FIELDS(SubsidiaryDetailsCarac, Component, (_name, "carac"), _label, _value, _max, _invertColors)

 private:
  static constexpr int MaxValue = 500;

  Color ColorOf(int value) const {
    if (value == 0) return CVColors::BaseColor;
    // The comparison swaps the colours for inverted rows: +30 is normally positive and red when
    // inverted, while -30 is normally red and positive when inverted. Zero has been dealt with
    // above.
    return (value > 0) != _invertColors ? CVColors::PositiveNumberColor : CVColors::NegativeRedColor;
  }

  std::string _name;
  Ref<Engine::Label> _label;
  Ref<Engine::Label> _value;
  Ref<Engine::Object> _max;
  bool _invertColors = false;  // less is better
};
COMPONENT(SubsidiaryDetailsCarac)

class SubsidiaryDetailsBonusItem : public Component {
 public:
  // Gives the whole list to each row below and lets the rows decide; the notice appears if none of
  // them found an entry.
  void Init(const Bonuses& bonuses) {
    bool showsAny = false;
    // Asks for inactive rows as well: those hidden by an earlier list would otherwise never be
    // found again and stay hidden.
    for (SubsidiaryDetailsCarac* row : Object()->GetAllDownward<SubsidiaryDetailsCarac>(true)) {
      row->Init(bonuses);
      // Only valid after Init, which switches the row on or off.
      showsAny |= row->Object()->Active();
    }
    _nothing->SetActive(!showsAny);
  }
  FIELDS(SubsidiaryDetailsBonusItem, Component, _nothing)

 private:
  Ref<Engine::Object> _nothing;
};
COMPONENT(SubsidiaryDetailsBonusItem)

class SubsidiaryDetailsBonus : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    const HUBS::FrozenHub& hub = *hash.Get<Ptr<HUBS::FrozenHub>>("hub");
    _hubView->Show(hub.id);
    // Achievement has no group of its own here: its bonuses are counted with research. The sum is
    // kept because the general group needs it too.
    const Bonuses research = Sum(hub.caracs.research, hub.caracs.achievement);
    // All four sources, each once: research already contains achievement.
    _general->Init(Sum(Sum(research, hub.caracs.services), hub.caracs.iata));
    _iata->Init(hub.caracs.iata);
    _services->Init(hub.caracs.services);
    _research->Init(research);
    _scrollingSelectors->InitializeSelectors(_selectors);
    // One position for each group, in the order general, iata, services, research. Another group
    // needs its place added here as well.
    _scrollingSelectors->InitializeSeparatorPositions(
        {PlaceOf(*_general), PlaceOf(*_iata), PlaceOf(*_services), PlaceOf(*_research)});
  }

  FIELDS(SubsidiaryDetailsBonus, CVPopupStandard, _hubView, _general, _iata, _services, _research, _scrollingSelectors,
         _selectors)

 private:
  // Of a copy: the hub's own bonuses stay as they are.
  static Bonuses Sum(Bonuses bonuses, const Bonuses& more) { return HUBS::Add(bonuses, more); }
  // Only the horizontal coordinate is used, so the groups are told apart by their place from left
  // to right.
  static float PlaceOf(const SubsidiaryDetailsBonusItem& group) {
    return Engine::Rect::Of(*group.Object()).AnchoredPosition().x;
  }

  Ref<SubsidiaryHubView> _hubView;
  Ref<SubsidiaryDetailsBonusItem> _general;
  Ref<SubsidiaryDetailsBonusItem> _iata;
  Ref<SubsidiaryDetailsBonusItem> _services;
  Ref<SubsidiaryDetailsBonusItem> _research;
  Ref<ScrollingButtonSelectors> _scrollingSelectors;
  std::vector<Ref<ButtonSelector>> _selectors;
};
COMPONENT(SubsidiaryDetailsBonus)

// ---------------------------------------------------------------- Its staff

// A category, a level or a course: its name, how many they are, and a copy of a template for each of those below it.
class SubsidiaryWorkersElement : public Component {
 public:
  // The three overloads follow the levels of the tree: a category shows its levels, a level its
  // courses, and a course nothing further.
  void Show(const HUBS::Staff& staff) {
    ShowLine(staff.label, staff.workers);
    ShowBelow(staff.levels);
  }
  // A level shows no number, so _count isn't touched and the template for levels can do without
  // it.
  void Show(const HUBS::Level& level) {
    _title->SetText(level.label);
    ShowBelow(level.courses);
  }
  // Ends the recursion. It uses neither _element nor _parent, which the template for courses
  // therefore needn't have.
  void Show(const HUBS::CourseData& course) { ShowLine(course.label, course.workers); }

  // Replaces everything under _parent by one copy of _element for each part. Children are
  // destroyed immediately because the loop waits for the count to reach zero; with a delayed
  // destruction it would never end. As nothing under _parent survives, _element has to stand
  // elsewhere.
  template <class T>
  void ShowBelow(const std::vector<T>& parts) {
    while (_parent->ChildCount() > 0) _parent->Child(0)->DestroyNow();
    // The type of the part picks the overload of Show, and that one calls ShowBelow on the copy
    // for the next level down.
    for (const T& part : parts) Engine::Copy(*_element, _parent.Get())->Show(part);
  }

  FIELDS(SubsidiaryWorkersElement, Component, _title, _count, _element, _parent)

 private:
  void ShowLine(const std::string& title, int workers) {
    _title->SetText(title);
    _count->SetText(Wording::Count(workers));
  }

  Ref<Engine::Label> _title;
  Ref<Engine::Label> _count;
  Ref<SubsidiaryWorkersElement> _element;
  Ref<Engine::Object> _parent;
};
COMPONENT(SubsidiaryWorkersElement)

class SubsidiaryDetailsWorkerDistributionPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    const auto& iata = hash.Get<HUBS::Iata>("iataData");
    _hubView->Show(hash.Get<int>("hubId"));
    _recruits->SetText(Wording::Count(iata.recruits.workers));
    _agencyWorkers->SetText(Wording::Count(iata.agencyWorker.workers));
    // The topmost element serves only as a container: ShowBelow is called directly, so its own
    // title and count are never set.
    _categories->ShowBelow(iata.staff);
    // Depends on the categories alone. The notice can therefore appear beside recruits or agency
    // workers above zero.
    _nobody->SetActive(iata.staff.empty());
    // Has to follow ShowBelow, which creates these buttons. Each opening makes new copies, so the
    // handlers are attached anew each time.
    for (auto* fold : _categories->Object()->GetAllDownward<Engine::Button>()) {
      fold->Clicked().Add(Lifetime(), [this] { RepositionTable(); });
    }
  }

  FIELDS(SubsidiaryDetailsWorkerDistributionPopup, CVPopupStandard, _hubView, _recruits, _agencyWorkers, _categories,
         _nobody)

 private:
  // Folding a category changes the height of the table, so the layout is put right after each
  // press, in a routine and not within the press itself.
  void RepositionTable() { Start(RepositionLater(&Engine::Rect::Of(*_categories))); }

  Ref<SubsidiaryHubView> _hubView;
  Ref<Engine::Label> _recruits;
  Ref<Engine::Label> _agencyWorkers;
  Ref<SubsidiaryWorkersElement> _categories;
  Ref<Engine::Object> _nobody;
};
COMPONENT(SubsidiaryDetailsWorkerDistributionPopup)

}  // namespace
