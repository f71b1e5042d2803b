// One research with its steps, and the purchase of the next one.
#include "engine/ui/Arrange.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ResearchCalls.h"
#include "game/company/FixedRows.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/company/research/ResearchCenter.h"
#include "game/company/research/ResearchDelivery.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/SoundConstants.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/micro/MissingResources.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

namespace RESEARCH = APIJSON::RESEARCH;

// ---------------------------------------------------------------- A step

class ResearchCenterResearchUpgradeElement : public Component {
 public:
  void Init(const RESEARCH::Step& step, const RESEARCH::Item& item, const ResearchRecords& records,
            const DateTime& researchRequestIRLDate) {
    // The fields are filled first, because the marks and ShowState below read them and not the
    // arguments.
    _step = step;
    _item = item;
    _records = records;
    _researchRequestIRLDate.SetTime(researchRequestIRLDate);
    _nameLabel->SetText(ResearchCenterConstants::StepText(item, step));
    for (const Ref<Engine::Object>& mark : _currentStepMarks) mark->SetActive(IsCurrentStep());
    _lockedBackground->SetActive(!item.isAvailable);
    _backgroundStyleApplier->SetStyle(step.unlocked ? _accomplishedResearchStyle : _normalResearchStyle);
    ResearchCenterCaractBonusElement::InitList(*_bonusTable, step, records);
    ShowState();
  }

  void StartUpgrade() {
    // While a research is running nothing is bought. The player is asked to finish that one
    // instead, and the price of this step is not checked yet.
    if (_records.profile->isUnderResearch) {
      return _otherDeliveryPopup->Ask(_records, _researchRequestIRLDate.Time(), _step.name,
                                      Action(this, &ResearchCenterResearchUpgradeElement::FinishCurrentResearch));
    }
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ResearchDollars, _step.price)) {
      return AudioManager::Instance().PlayOneShot(SoundConstants::Wrong);
    }
    // The popup comes from the manager and not from this row, so it is remembered in order to be
    // closed later.
    _confirmPopup = HomePopupManager::ConfirmationPopup();
    _confirmPopup->UpdatePopupContentLabel(
        Wording::Sentence("Popup/ResearchCenterPopup/Details/ResearchPurshaseConfirmText",
                          {{"#AMOUNT", Wording::Count(_step.price)}, {"#NAME", DeliveryText()}}));
    _confirmPopup->SetAction1(Action(this, &ResearchCenterResearchUpgradeElement::BuyStep));
    _confirmPopup->SetAction2(Action(this, &ResearchCenterResearchUpgradeElement::CloseConfirmation));
    _confirmPopup->Open("Popup/ResearchCenterPopup/Details/ResearchPurshaseConfirmTitle");
  }

  FIELDS(ResearchCenterResearchUpgradeElement, Component, _currentStepMarks, _nameLabel, _researchCompletedObject,
         _lockedBackground, _backgroundStyleApplier, _accomplishedResearchStyle, _normalResearchStyle, _bonusTable,
         _upgradeButton, _buttonCostLabel, _buttonDurationLabel, _durationCostObject, _costLabel, _durationLabel,
         _clock, _speedUpHandler, _otherDeliveryPopup)
  OPERATIONS(ResearchCenterResearchUpgradeElement, StartUpgrade)

 private:
  // Done is unlocked, Later cannot be bought yet, Running is the step of the current delivery, and
  // ForSale has the button.
  enum class State { Done, Later, Running, ForSale };

  void OnCreated() override {
    _speedUpHandler->OnSpeedUpRequestFinished().Add(Lifetime(), [this](const SpeedUpHandler::Response& reply) {
      // A validated event is over, so the profile is left alone. Otherwise it takes the new event,
      // from which FinishCurrentResearch reads the id.
      if (!reply.SpeedUpEventHasBeenValidated()) _records.profile->incomingEvent = reply.incomingEvent;
    });
  }
  // The popup's buttons call back into this row, so the question must not outlive its display.
  void OnDisabled() override { CloseConfirmation(); }

  bool IsCurrentStep() const {
    // In a research that is not available no step counts as current, whatever its order.
    return _item.isAvailable && ResearchCenterConstants::GetCurrentStep(_item) == _step.displayOrder;
  }

  State StateOfStep() const {
    // The order of the checks decides. If the current step is 3, an unlocked step 2 is already
    // Done here, and a step 4 that is not unlocked becomes Later on the next line.
    if (_step.unlocked) return State::Done;
    if (!_step.isAvailable || !IsCurrentStep()) return State::Later;
    const RESEARCH::ResearchProfile& profile = *_records.profile;
    // A step stays for sale while another research is running; its button then leads to the
    // question in StartUpgrade. The event belongs to this step when its object id is the step's
    // id.
    return profile.isUnderResearch && profile.incomingEvent.objectid == _step.stepId ? State::Running : State::ForSale;
  }

  // Each state has one object of its own, so exactly one of the four is shown. The rows can be
  // filled again with other steps, which is why the other three are switched off explicitly.
  void ShowState() {
    const State state = StateOfStep();
    _researchCompletedObject->SetActive(state == State::Done);
    _durationCostObject->SetActive(state == State::Later);
    _clock->Object()->SetActive(state == State::Running);
    _upgradeButton->SetActive(state == State::ForSale);
    // Later and ForSale show the same two texts, but in different labels: the second pair belongs
    // to the button.
    if (state == State::Later) ShowCostAndDuration(*_costLabel, *_durationLabel);
    if (state == State::ForSale) ShowCostAndDuration(*_buttonCostLabel, *_buttonDurationLabel);
    // The clock and the speed-up need the delivery of this very step, so the other states stop
    // here.
    if (state != State::Running) return;
    const SingleDeliveryData delivery(_records.profile->incomingEvent);
    // The countdown starts from the server time as it has run on since the request, not from the
    // date first handed over.
    StartCountdown(*_clock, delivery, _researchRequestIRLDate.Time());
    _speedUpHandler->Init(delivery);
  }

  void ShowCostAndDuration(Engine::Label& cost, Engine::Label& duration) const {
    cost.SetText(Wording::WithValue("Popup/ResearchCenterPopup/Details/ResearchCost",
                                    InResearchDollars(static_cast<double>(_step.price))));
    // The duration is given in seconds, so 5400 stands for an hour and a half.
    const TimeSpan time(0, 0, Engine::ToInt32(_step.durationCvplus));
    duration.SetText(Wording::TimeLeft(time));
  }

  std::string DeliveryText() const {
    // A title "A" with the subtitle "B" gives "A - B"; without a subtitle there is no dash left
    // over.
    return _item.subtitle.empty() ? _item.title : _item.title + " - " + _item.subtitle;
  }

  void CloseConfirmation() {
    // The field is emptied before the popup is closed, so a call that comes back here during Close
    // finds nothing to do. The popup may also have been closed by other means, hence the check
    // below.
    const Ref<ConfirmationPopup> popup = std::exchange(_confirmPopup, nullptr);
    if (popup && popup->IsOpenProperty().Value()) popup->Close();
  }

  void BuyStep() {
    CloseConfirmation();
    // The handler captures the title by value and not the row, so it does not depend on the row's
    // fields while the screens are being closed.
    const auto onBought = [title = DeliveryText()](const RESEARCH::ResearchBuyResult& reply) {
      AudioManager::Instance().PlayOneShot(SoundConstants::RDLaunch);
      Single<ResourcesContainer>().ActualizeResources();
      Single<DataContainer>().AddEventToDeliveryList(reply.incomingEvent);
      WaitingList::OpenDeliveryOverlayWithEvent(reply.incomingEvent, reply.GetIrlDateTime(), title);
      CloseAllScreensAndPopups();
    };
    // The request names the research and not the step.
    Api::ResearchCalls::Buy(WriteNumber(_item.id)) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), onBought);
  }

  void FinishCurrentResearch() {
    // A guided tour has to be ended first; until then the research is not finished from here.
    if (Doors::GuidedTourInProgress()) return Doors::ConfirmEndOfGuidedTour();
    // The price is read from the panel when the player agrees, so it follows the clock and the
    // adverts. Once the countdown has ended it is 0 and no coins are checked.
    const int price = _otherDeliveryPopup->Panel().Price();
    if (price > 0 && MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, price)) return;
    // The id is copied before the screens close, so that the last call needs nothing from this
    // row.
    const int eventId = _records.profile->incomingEvent.id;
    CloseAllScreensAndPopups();
    AudioManager::Instance().PlayOneShot(SoundConstants::RDLaunch);
    Single<ResourcesContainer>().ActualizeResources();
    WaitingList::ValidateTaskSingle(eventId);
  }

  std::vector<Ref<Engine::Object>> _currentStepMarks;
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Object> _researchCompletedObject;
  Ref<Engine::Object> _lockedBackground;
  Ref<UISpriteStyleApplier> _backgroundStyleApplier;
  Ref<UISpriteStyleData> _accomplishedResearchStyle;
  Ref<UISpriteStyleData> _normalResearchStyle;
  Ref<Engine::Object> _bonusTable;
  Ref<Engine::Object> _upgradeButton;
  Ref<Engine::Label> _buttonCostLabel;
  Ref<Engine::Label> _buttonDurationLabel;
  Ref<Engine::Object> _durationCostObject;
  Ref<Engine::Label> _costLabel;
  Ref<Engine::Label> _durationLabel;
  Ref<UIClock> _clock;
  Ref<SpeedUpHandler> _speedUpHandler;  // on the clock's object
  Ref<ResearchCenterDeliveryPopup> _otherDeliveryPopup;

  RESEARCH::Step _step;
  RESEARCH::Item _item;
  // A copy of the row's own, but the profile in it is reached through a pointer.
  ResearchRecords _records;
  ServerTime _researchRequestIRLDate;  // runs on from the date that the centre has handed over
  // Set by StartUpgrade and emptied by CloseConfirmation; null when nothing has been asked.
  Ref<ConfirmationPopup> _confirmPopup;
};
COMPONENT(ResearchCenterResearchUpgradeElement)

// ---------------------------------------------------------------- The research

class ResearchCenterResearchDetailsCat : public CVPopupCat {
 public:
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    const ResearchRecords records = ResearchRecords::FromTable(catParams);
    const auto& item = catParams.Get<RESEARCH::Item>("researchItem");
    // The trees are searched by the item's id, and the place may be empty. The page then keeps its
    // header title and hides the locked label.
    const ResearchPlace place = records.trees->FindItem(item.id);
    if (place)
      HeaderInfo().HeaderTitleTranslationKey = ResearchCenterConstants::GetTitleTranslationKey(place.tree->slug);
    // The title key is set ahead of this call, which displays the page. The labels are filled
    // after it.
    CVPopupCat::Display(parent, catParams, withLoading);

    _titleLabel->SetText(item.title);
    _subtitleLabel->SetText(item.subtitle);
    _descriptionLabel->SetText(item.description);
    _stepLabel->SetText(ResearchCenterConstants::ProgressText(item));
    _picture->Show(item.picturePath, catParams.Get<ResearchCategory>("researchCategory"));
    // The list of sizes must have at least one entry. With three sizes, a research without steps
    // takes the first, one with 2 steps the second, and one with 5 steps the third.
    const std::size_t steps = std::clamp<std::size_t>(item.steps.size(), 1, _pictureSizes.size());
    _pictureRoom->SetPreferred(_pictureSizes.at(steps - 1));
    // The label tells how many steps of the tree are still needed, so it is hidden for an
    // available research, for a level bonus and for an item without a place.
    _lockedLabel->Object()->SetActive(place && !item.isAvailable && !item.isresearchlvlbonus);
    if (place) {
      // With 4 unlocked steps in the tree and a level that needs 10, the values are 4 and 10. Both
      // come from the place, hence the check around them.
      _lockedLabel->SetText(Wording::Sentence(
          "Popup/ResearchCenterPopup/Details/ResearchDone",
          {{"#VALUE", WriteNumber(place.tree->unlockedSteps)}, {"#TOTAL", WriteNumber(place.level->nbStepToUnlock)}}));
    }
    // The rows are fixed objects that take the steps in turn. Each also gets the item, the records
    // and the request date, which it needs to find its state and run its clock.
    InitFixedRows(_upgradeElements, item.steps, item, records, catParams.Get<DateTime>("requestIRLDate"));
    // The scroll position is set anew at each display, so the place left by the research shown
    // before does not carry over.
    _scrollView->SetPlace({0, 1});
    return this;
  }

  // The page has to sit below the research centre's popup in the object tree, because that popup
  // knows which list or page to return to.
  void ReturnToResearchList() { Object()->RequireUpward<ResearchCenterPopup>().ReturnToSubMenu(); }

  FIELDS(ResearchCenterResearchDetailsCat, CVPopupCat, _titleLabel, _subtitleLabel, _descriptionLabel, _stepLabel,
         _picture, _pictureRoom, _pictureSizes, _lockedLabel, _upgradeElements, _scrollView)
  OPERATIONS(ResearchCenterResearchDetailsCat, ReturnToResearchList)

 private:
  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Label> _subtitleLabel;
  Ref<Engine::Label> _descriptionLabel;
  Ref<Engine::Label> _stepLabel;
  Ref<ResearchPicture> _picture;
  Ref<Engine::LayoutSize> _pictureRoom;
  std::vector<Vector2> _pictureSizes;  // above one step, above two ...; the last one also above more
  Ref<Engine::Label> _lockedLabel;
  std::vector<Ref<ResearchCenterResearchUpgradeElement>> _upgradeElements;
  Ref<Engine::ScrollView> _scrollView;
};
COMPONENT(ResearchCenterResearchDetailsCat)

}  // namespace
