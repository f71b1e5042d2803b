// One check for many aircraft, in three steps: which ones, which hauls and which check, and the order.
#include "game/api/ConsumeCalls.h"
#include "game/api/MaintenanceCalls.h"
#include "game/fleet/condition/Checks.h"
#include "game/fleet/condition/ConditionGauge.h"
#include "game/fleet/maintenance/HaulDisplay.h"
#include "game/fleet/maintenance/HubSelection.h"
#include "game/fleet/maintenance/MaintenanceState.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/shared/PriceAlterable.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Account.h"

namespace {

namespace MAINTENANCE = APIJSON::MAINTENANCE;
using CheckedHubs = std::vector<Ptr<DUVContainer::Hub>>;

// Subsidiaries look after their aircraft themselves.
std::string WriteHubCodes(const CheckedHubs& hubs) {
  std::vector<std::string> codes;
  for (const auto& hub : hubs) {
    // Hubs that are still being unfrozen count as frozen here, so they are left out as well.
    if (hub->IsFrozen({.beingUnfrozenIncluded = true})) continue;
    // A hub without an airport adds nothing, so there can be fewer codes than hubs.
    if (const auto airport = hub->Airport()) codes.push_back(airport->i);
  }
  return Join(codes, ", ");
}

// "All hubs", or their codes.
struct CheckedHubsView {
  Ref<Engine::Object> all;
  Ref<Engine::Label> some;
  FIELDS(CheckedHubsView, void, all, some)

  void Show(const CheckedHubs& hubs, bool areAll) const {
    all->SetActive(areAll);
    some->Object()->SetActive(!areAll);
    // The message depends on the list being empty, not on the written text, since WriteHubCodes
    // may skip hubs. The label is filled even while it is hidden.
    some->SetText(hubs.empty() ? Translation("Maintenance/NoHubChosen") : WriteHubCodes(hubs));
  }
};

// ---------------------------------------------------------------- Which aircraft

// A slider's position 1 is its lowest threshold.
class Maintenance1Popup : public CVPopupStandard {
  CheckedHubsView _hubs;
  Ref<Engine::Object> _wearThreshold, _ageThreshold;
  Ref<Engine::Label> _wearValue, _wearDetail, _ageMin, _ageMax, _ageValue, _ageDetail;
  Ref<Engine::Button> _confirmButton;
  FIELDS(Maintenance1Popup, CVPopupStandard, _hubs, _wearThreshold, _ageThreshold, _wearValue, _wearDetail, _ageMin,
         _ageMax, _ageValue, _ageDetail, _confirmButton)
  OPERATIONS(Maintenance1Popup, GoToNextStep, GoToSortHubPopup)

  BetterUISlider& WearSlider() const { return _wearThreshold->RequireDownward<BetterUISlider>(true); }
  BetterUISlider& AgeSlider() const { return _ageThreshold->RequireDownward<BetterUISlider>(true); }
  int MinAge() const { return _marks.minMark; }
  int MaxAge() const { return _marks.maxMark; }
  // Only the numbers are compared. That is enough as long as the selection holds known hubs
  // without duplicates.
  bool AllHubsAreSelected() const { return _selectedHubs.size() == _nTotalHubs; }

  void Init() override {
    CVPopupStandard::Init();
    // Without an authenticated user the marks keep their previous values.
    if (const auto& user = APIJSON::USER::AuthenticatedUser::Instance()) _marks = user->rules.maintenance;
    const auto writeEnd = [](int mark, std::string_view key) {
      return WriteByPattern(mark, "0.0") + "\n" + Translation(key);
    };
    _ageMin->SetText(writeEnd(MinAge(), "Popup/PopupMaintenanceMultiple/FirstFilter/Age/Min/Detail"));
    _ageMax->SetText(writeEnd(MaxAge(), "Popup/PopupMaintenanceMultiple/FirstFilter/Age/Max/Detail"));

    // Until a slider moves, nothing is asked of the aircraft.
    _sliderListeners.Clear();
    _selectedMinWear = _selectedMinAge = 0;
    // Set while no listener is attached: a callback would store the age shown at position 1, which
    // is 1, and so replace the 0 of an untouched slider.
    WearSlider().Set(1);
    AgeSlider().Set(1);
    ShowWear();
    ShowAge();
    // From the first move on, the threshold is the rounded number on the label, so the request
    // matches what the player reads.
    WearSlider().Changed().Add(_sliderListeners, [this] { _selectedMinWear = ShowWear(); });
    AgeSlider().Changed().Add(_sliderListeners, [this] { _selectedMinAge = ShowAge(); });

    // Each initialisation starts with all hubs selected, and their number is kept for
    // AllHubsAreSelected.
    _selectedHubs = Single<DUVContainer>().Hubs().Value();
    _nTotalHubs = _selectedHubs.size();
    _hubs.Show(_selectedHubs, true);
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    // Changes from the hub popup are taken only between GoToSortHubPopup and this point, or until
    // this popup closes.
    _hubListener.Clear();
    _hubs.Show(_selectedHubs, AllHubsAreSelected());
    // With no hub chosen there is nothing to look for, so the next step is blocked.
    _confirmButton->SetInteractable(!_selectedHubs.empty());
  }

  void OnClose() override {
    CVPopupStandard::OnClose();
    _hubListener.Clear();
  }

  // Both give what they show.
  double ShowWear() const {
    // Position 0.25 gives (1 - 0.25) * 100 = 75 percent; position 1 gives 0 and position 0 gives
    // 100.
    const double wear = Engine::RoundHalfToEven((1 - WearSlider().PercentageValue()) * 100);
    const std::string text = WriteByPattern(wear, "") + " %";
    _wearValue->SetText(text);
    _wearDetail->SetText(
        Wording::Sentence("Popup/PopupMaintenanceMultiple/FirstFilter/Wear/Slider/Detail", {{"#VALUE#", text}}));
    return wear;
  }
  double ShowAge() const {
    const auto min = static_cast<float>(MinAge()), max = static_cast<float>(MaxAge());
    // Mirrors the slider's scale: with marks from 1 to 10, position 1 gives 11 - 10 = 1, position
    // 0 gives 11 - 1 = 10 and position 0.5 gives 5.5.
    const double exact = max + 1 - (AgeSlider().PercentageValue() * (max - min) + min);
    // Rounds to one decimal: 5.4375 becomes 54.375, then 54, then 5.4.
    const double age = Engine::RoundHalfToEven(exact * 10) / 10;
    const std::string text = WriteByPattern(age, "0.0");
    _ageValue->SetText(text);
    _ageDetail->SetText(Wording::Sentence("Popup/PopupMaintenanceMultiple/FirstFilter/Age/Slider/Detail",
                                          {{"#VALUE#", text}, {"#MAX#", WriteByPattern(max, "0.0")}}));
    return age;
  }

  void GoToSortHubPopup() {
    // The listener is attached before the popup opens, so that no change made there is missed.
    _hubListener.Set(
        MaintenanceSortHubPopup::OnHubListChanged().Add([this](const std::vector<int>& ids) { OnHubToggled(ids); }));
    std::vector<int> ids;
    for (const auto& hub : _selectedHubs) ids.push_back(hub->id);
    // The current ids go along, so the hub popup can start from this selection.
    PopupOpener::HashOpenMaintenancSortHub({{"hubIdList", ids}});
  }

  void OnHubToggled(const std::vector<int>& ids) {
    // The ids are the complete new selection, not a single change, so the old one is dropped. Ids
    // without a known hub are skipped. The labels and the button follow in StartAfterReset.
    _selectedHubs.clear();
    for (const int id : ids) {
      if (const auto hub = Single<DUVContainer>().GetHubWithId(id)) _selectedHubs.push_back(hub);
    }
  }

  void GoToNextStep() {
    // Stays without a value when all hubs are selected; a list of ids is passed only for a
    // narrower choice.
    std::optional<std::vector<std::string>> hubIds;
    if (!AllHubsAreSelected()) {
      hubIds.emplace();
      for (const auto& hub : _selectedHubs) hubIds->push_back(WriteNumber(hub->id));
    }
    const auto write = [](double number) { return WriteNumber(number, {0, 1}); };
    // A threshold whose slider was never moved goes out as 0, which isn't the same as the 1 that
    // the age label shows at first.
    Api::MaintenanceCalls::AircraftToRepair(write(_selectedMinWear), write(_selectedMinAge), hubIds) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const MAINTENANCE::MaintenanceAircraftsResult& reply) {
              // The second step opens only once the aircraft have arrived, and it gets the hubs
              // too, because it shows them and passes them on to the order.
              PopupOpener::HashOpenMaintenance2(
                  {{"maintenanceHubsToRepair", reply.maintenanceAircraftsToRepair}, {"hubs", _selectedHubs}});
            });
  }

  APIJSON::USER::Maintenance _marks;
  double _selectedMinWear = 0;
  double _selectedMinAge = 0;
  CheckedHubs _selectedHubs;
  std::size_t _nTotalHubs = 0;
  Engine::Lifetime _sliderListeners;
  LifetimeSlot _hubListener;
};
COMPONENT(Maintenance1Popup)

// ---------------------------------------------------------------- Which hauls, which check

// Takes "maintenanceHubsToRepair" and "hubs".
class Maintenance2Popup : public CVPopupStandard {
  // The values index both _hauls and the names in GoToRecapPopup, so all three must keep the order
  // short, medium, long.
  enum Haul { CC, MC, LC };

  std::vector<Ref<MaintenanceAircraftTypeDisplay>> _hauls;  // short, medium, long
  CheckedHubsView _hubs;
  Ref<Engine::Button> _checkAButton, _checkDButton;
  Ref<Engine::Object> _noAircraft;
  FIELDS(Maintenance2Popup, CVPopupStandard, _hauls, _hubs, _checkAButton, _checkDButton, _noAircraft)
  OPERATIONS(Maintenance2Popup, GoToRecapPopupViaCheckA, GoToRecapPopupViaCheckD)

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    // Attached once, at creation; doing it in InitWithParams would add another listener with each
    // call.
    for (const auto& haul : _hauls) haul->OnToggled.Add(Lifetime(), [this] { UpdatePriceButtons(); });
  }

  void InitWithParams(const Parameters& hash) override {
    using Groups = MAINTENANCE::MaintenanceAircraftToRepair;
    // The pointer to member selects the haul, so one lambda serves all three: it collects that
    // haul's aircraft group from each hub and merges the groups into one.
    const auto merged = [&](MAINTENANCE::AircraftType Groups::*haul) {
      std::vector<MAINTENANCE::AircraftType> ofEachHub;
      for (const auto& hub : hash.Get<std::vector<MAINTENANCE::MaintenanceHubToRepair>>("maintenanceHubsToRepair")) {
        ofEachHub.push_back(hub.maintenance.*haul);
      }
      return MAINTENANCE::AircraftType(ofEachHub);
    };
    // The bounds-checked access makes a missing haul display fail here, before the unchecked
    // indexing in GoToRecapPopup.
    _hauls.at(CC)->Init(merged(&Groups::shortHaul));
    _hauls.at(MC)->Init(merged(&Groups::mediumHaul));
    _hauls.at(LC)->Init(merged(&Groups::longHaul));
    // Has to follow the three Init calls, as it reads the state in which they leave the displays.
    _noAircraft->SetActive(std::ranges::none_of(_hauls, [](const auto& haul) { return haul->IsEnable(); }));
    UpdatePriceButtons();
    _selectedHubs = hash.Get<CheckedHubs>("hubs");
    // Whether all hubs are chosen is judged by number again, this time against the hubs present
    // now.
    _hubs.Show(_selectedHubs, _selectedHubs.size() == Single<DUVContainer>().Hubs().Value().size());
    CVPopupStandard::InitWithParams(hash);
  }

  std::int64_t Amount(bool isCheckA) const {
    std::int64_t amount = 0;
    for (const auto& haul : _hauls) {
      const auto [a, d] = haul->Aircraft().maintenanceCost;
      // Only enabled hauls count: with A costs of 100 for short, 250 for medium and 400 for a
      // disabled long haul, check A comes to 350.
      if (haul->IsEnable()) amount += isCheckA ? a : d;
    }
    return amount;
  }

  void UpdatePriceButtons() const {
    for (const bool isCheckA : {true, false}) {
      Engine::Button& button = isCheckA ? *_checkAButton : *_checkDButton;
      SetTextOf(*button.Object(), Translation(Checks::TitleKey(isCheckA)) + "\n" + Wording::Dollars(Amount(isCheckA)));
      // An amount of 0, for instance with all hauls switched off, disables the button, so an order
      // without any cost can't be started from here.
      button.SetInteractable(Amount(isCheckA) > 0);
    }
  }

  void GoToRecapPopupViaCheckA() { GoToRecapPopup(true); }
  void GoToRecapPopupViaCheckD() { GoToRecapPopup(false); }
  void GoToRecapPopup(bool isCheckA) const {
    constexpr const char* names[] = {"short", "medium", "long"};
    std::vector<std::string> haulsForApi;
    for (const Haul haul : {CC, MC, LC}) {
      if (_hauls[haul]->IsEnable()) haulsForApi.emplace_back(names[haul]);
    }
    // A disabled haul counts as 0 aircraft, which keeps the counts in line with the hauls and the
    // amount passed beside them.
    const auto count = [this](Haul haul) { return _hauls[haul]->IsEnable() ? _hauls[haul]->Aircraft().totalCount : 0; };
    // The recap reads these entries by the same keys and with fixed types, so a change here needs
    // the same change in its InitWithParams.
    PopupOpener::HashOpenMaintenanceRecap({{"isCheckA", isCheckA},
                                           {"haulsForApi", haulsForApi},
                                           {"maintenanceCost", Amount(isCheckA)},
                                           {"selectedHubs", _selectedHubs},
                                           {"nCC", count(CC)},
                                           {"nMC", count(MC)},
                                           {"nLC", count(LC)}});
  }

  CheckedHubs _selectedHubs;
};
COMPONENT(Maintenance2Popup)

// ---------------------------------------------------------------- The aircraft of one haul

class MaintenanceSecondStepAircraftItem : public Component {
 public:
  void Init(const MAINTENANCE::RepairAircraft& aircraft) const {
    _model->SetText(aircraft.model.name);
    _name->SetText(aircraft.name);
    _wear->ShowWear(aircraft.wear, "0.00");
    _mark->ShowMark(aircraft.mark);
    _checkAPrice->SetText(WriteCheckPrice(aircraft.maintenanceCost.A));
    _checkDPrice->SetText(WriteCheckPrice(aircraft.maintenanceCost.D));
  }

 private:
  Ref<Engine::Label> _model, _name, _checkAPrice, _checkDPrice;
  Ref<ConditionGauge> _wear, _mark;
  FIELDS(MaintenanceSecondStepAircraftItem, Component, _model, (_name, "nameLabel"), _checkAPrice, _checkDPrice, _wear,
         _mark)
};
COMPONENT(MaintenanceSecondStepAircraftItem)

// Takes "aircrafts" and "aircraftType", the key of their haul.
class Maintenance2DetailsPopup : public CVPopupStandard {
  // Size of the first fill and of each later one: 120 aircraft appear as 50, 50 and 20.
  static constexpr std::size_t AircraftsPerPage = 50;

  Ref<Engine::Label> _count;
  Helper::GridWithScrollView _rows;
  Ref<Engine::Object> _rowTemplate;
  FIELDS(Maintenance2DetailsPopup, CVPopupStandard, _count, _rows, _rowTemplate)
  OPERATIONS(Maintenance2DetailsPopup, OpenNextPageAircrafts)

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    _rows.ScrollView().DragChanged().Add(Lifetime(), [this](bool isDragging) {
      constexpr float NearTheEnd = 0.8f;
      // Checked when the drag ends, not during it, so holding the list near its end doesn't load
      // page after page.
      if (!isDragging && _rows.ScrollView().Bar(Engine::Axis::Vertical)->Value() > NearTheEnd) OpenNextPageAircrafts();
    });
    // A second way to ask for more rows. One pull may set off both, and _isAppending lets only one
    // of them start a page.
    _rows.GetSpring().EndReached().Add(Lifetime(), [this] { OpenNextPageAircrafts(); });
  }

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _aircraft = hash.Get<std::vector<MAINTENANCE::RepairAircraft>>("aircrafts");
    _count->SetText(MaintenanceAircraftTypeDisplay::WriteHaulCount(
        std::ssize(_aircraft), Translation("BaseTranslation/" + hash.Get<std::string>("aircraftType"))));
    _rows.Clear();
    // Reset together with the rows, since it is the index of the next aircraft to add.
    _shown = 0;
    while (_shown < std::min(_aircraft.size(), AircraftsPerPage)) AddRow();
    _rows.ResetPosition();
  }

  // Moves _shown on with each row, so callers must first make sure that it is below the number of
  // aircraft.
  void AddRow() { _rows.AddSceneObject<MaintenanceSecondStepAircraftItem>(*_rowTemplate)->Init(_aircraft[_shown++]); }

  void OpenNextPageAircrafts() {
    // The order matters: the flag is set only when aircraft are left, as otherwise no routine
    // would start to clear it and later pages would stay blocked.
    if (_shown < _aircraft.size() && !std::exchange(_isAppending, true)) Start(AppendPage());
  }

  Routine AppendPage() {
    _loaderScreen.Open();
    for (std::size_t added = 0; added < AircraftsPerPage && _shown < _aircraft.size(); ++added) {
      AddRow();
      // One row per frame spreads the work of up to 50 rows instead of holding up a single frame.
      co_await Frames(1);
    }
    _loaderScreen.Close();
    // Cleared after the last row, so that two routines never append at the same time.
    _isAppending = false;
  }

  std::vector<MAINTENANCE::RepairAircraft> _aircraft;
  std::size_t _shown = 0;
  bool _isAppending = false;
  LoaderScreen _loaderScreen;
};
COMPONENT(Maintenance2DetailsPopup)

// ---------------------------------------------------------------- The order

// Takes "isCheckA", "haulsForApi", "maintenanceCost", "selectedHubs" and the counts "nCC", "nMC" and "nLC".
class MaintenanceRecapPopup : public CVPopupStandard,
                              public IMaintenanceRecap,
                              public TeachingFunnels::IPriceAlterable {
 public:
  bool IsCheckA() const override { return _isCheckA; }

  // Changes what the player is shown and asked to pay but leaves _standardCost alone, so
  // ResetPrice can bring the original back.
  void SetPrice(std::int64_t newPrice) override {
    _maintenanceCost = newPrice;
    _cost->SetText(Wording::WithValue("Popup/MaintenanceRecap/TotalCost", Wording::Dollars(newPrice)));
  }
  void ResetPrice() override { SetPrice(_standardCost); }

 private:
  static constexpr const char* ConfirmationCheckADescriptionKey = "MicroPopup/Maintenance/CheckA/Description";
  static constexpr const char* ConfirmationCheckDDescriptionKey = "MicroPopup/Maintenance/CheckD/Description";
  static constexpr const char* SubtitleAKey = "Popup/MaintenanceRecap/SubtitleA";
  static constexpr const char* SubtitleDKey = "Popup/MaintenanceRecap/SubtitleD";

  Ref<Engine::Label> _subtitle, _hubs, _shortCount, _mediumCount, _longCount, _cost;
  Ref<Engine::Object> _checkAButton, _checkDButton;
  Ref<ConfirmationPopup> _question;
  FIELDS(MaintenanceRecapPopup, CVPopupStandard, _subtitle, _hubs, _shortCount, _mediumCount, _longCount, _cost,
         _checkAButton, _checkDButton, _question)
  OPERATIONS(MaintenanceRecapPopup, ShowConfirmationPopup)

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _isCheckA = hash.Get<bool>("isCheckA");
    _haulsForApi = hash.Get<std::vector<std::string>>("haulsForApi");
    _subtitle->SetText(Translation(_isCheckA ? SubtitleAKey : SubtitleDKey));
    _hubs->SetText(WriteHubCodes(hash.Get<CheckedHubs>("selectedHubs")));
    _shortCount->SetText(Wording::Count(hash.Get<int>("nCC")));
    _mediumCount->SetText(Wording::Count(hash.Get<int>("nMC")));
    _longCount->SetText(Wording::Count(hash.Get<int>("nLC")));
    // Must be stored before ResetPrice, which copies it into _maintenanceCost and writes the
    // label.
    _standardCost = hash.Get<std::int64_t>("maintenanceCost");
    ResetPrice();
    _checkAButton->SetActive(_isCheckA);
    _checkDButton->SetActive(!_isCheckA);
  }

  void ShowConfirmationPopup() {
    // A price below 1 needs no consent, so the check is sent without a question. After
    // SetPrice(0), for example, an order with a standard cost of 500 goes straight through.
    if (_maintenanceCost < 1) return SendCheck();
    ConfirmationPopup& question = *_question;
    // The question names the current price, including any change made through SetPrice.
    question.SetContent(
        Wording::Sentence(_isCheckA ? ConfirmationCheckADescriptionKey : ConfirmationCheckDDescriptionKey,
                          {{"#CHECK_PRICE#", Wording::Dollars(_maintenanceCost)}}));
    question.SetAction1(Action(this, &MaintenanceRecapPopup::Confirm));
    question.UpdatePopupButtonLabelsWithKeys(ConfirmationPopup::YesKey, ConfirmationPopup::NoKey);
    question.Open(Checks::TitleKey(_isCheckA));
  }

  void Confirm() {
    // The question stays open with this text while the request runs; CloseQuestion removes it when
    // the answer comes.
    _question->UpdatePopupContentLabelWithKey("MicroPopup/Maintenance/InProgress");
    SendCheck();
  }

  void SendCheck() {
    Api::MaintenanceCalls::RepairAircraft(Checks::Type(_isCheckA), _haulsForApi) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(),
            [this](const MAINTENANCE::PostMaintenanceAircraftsDone& reply) {
              // Closed before the started checks are shown, so the progress text doesn't remain
              // beside them.
              CloseQuestion();
              Checks::ShowStarted(_isCheckA, reply.events, reply.GetIrlDateTime());
            },
            [this](const std::exception_ptr&) { CloseQuestion(); });
  }
  void CloseQuestion() const {
    // When the check costs nothing, the question was never opened, hence the test.
    if (_question->IsOpen()) _question->Close();
  }

  bool _isCheckA = true;
  // The cost handed over by the previous step, kept so that ResetPrice can undo a changed price.
  std::int64_t _standardCost = 0;
  std::int64_t _maintenanceCost = 0;  // that the player pays
  std::vector<std::string> _haulsForApi;
};
COMPONENT(MaintenanceRecapPopup)

}  // namespace
