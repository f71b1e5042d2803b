// The laboratory buys research dollars, and pays more for them with travel cards.
#include "game/api/ConsumeCalls.h"
#include "game/api/ResearchCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

namespace RESEARCH = APIJSON::RESEARCH;

// An amount of one currency, chosen by a slider that jumps to the nearest whole step.
class LaboratoryAmount : public Component {
 public:
  // Stores the offer's limits and then starts again from the minimum. A minimum above the maximum
  // is lowered to it, so 50 to 20 becomes 20 to 20 and the clamp in Choose gets its bounds in
  // order. A step of zero or less becomes 1, since Choose divides by it.
  void InitValues(const RESEARCH::MafiaMinMaxStep& range) {
    _max = Engine::ToInt32(range.max);
    _min = std::min(Engine::ToInt32(range.min), _max);
    _step = std::max(range.step, 1);
    _minConvert->SetText(MinText());
    _maxConvert->SetText(MaxText());
    // The bounds have to be set before Reset moves the slider. A minimum of 10 is 1000 to the
    // slider.
    _slider->SetBounds(_min * Fractions, _max * Fractions);
    _slider->SetStep(_step * Fractions);
    Reset();
  }
  // Goes through Choose, so that the value, the slider and the label change together.
  void Reset() { Choose(_min * Fractions); }

  int Value() const { return _value; }
  std::string MinText() const { return Written(_min); }
  std::string MaxText() const { return Written(_max); }

  FIELDS(LaboratoryAmount, Component, _slider, _minConvert, _maxConvert, _currentConvert, _currency)

 private:
  static constexpr std::int64_t Fractions = 100;  // the slider counts in these, so that it can stand between two units

  void OnCreated() override {
    _slider->AmountChanged().Add(Lifetime(), [this](std::int64_t fractions) { Choose(fractions); });
  }

  // A half goes to the even number of steps.
  void Choose(std::int64_t fractions) {
    // Steps are counted from zero, not from the minimum. With a step of 10, a slider at 1700 gives
    // 1.7, so 2 steps and an amount of 20; at 2500 it gives 2.5 and also 2 steps.
    const double steps = std::nearbyint(static_cast<double>(fractions) / static_cast<double>(_step * Fractions));
    // The clamp comes after the rounding, so a limit that is no multiple of the step can still be
    // chosen: with a maximum of 28 and a step of 10, 2800 rounds to 30 and is cut to 28. It works
    // on doubles, so the product is within the limits before it becomes an int.
    _value = static_cast<int>(std::clamp<double>(steps * _step, _min, _max));
    // Writing the amount back is what makes the slider jump to the step.
    _slider->SetAmount(_value * Fractions);
    _currentConvert->SetText(Written(_value));
  }

  std::string Written(int amount) const { return CVTools::AddCurrencyAndFormat(amount, _currency); }

  Ref<AmountSlider> _slider;
  Ref<Engine::Label> _minConvert;
  Ref<Engine::Label> _maxConvert;
  Ref<Engine::Label> _currentConvert;
  std::string _currency;  // its tag
  int _min = 0;
  int _max = 0;
  int _step = 1;
  int _value = 0;
};
COMPONENT(LaboratoryAmount)

// Both of its buttons send the order.
class LaboratoryTCPopup : public ConfirmationPopup {
 public:
  LaboratoryAmount& TravelCards() const { return *_travelCards; }

  // The second argument is ignored. The amount of cards goes back to its minimum at each opening,
  // so the choice of an earlier opening is not carried over.
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& = "") override {
    // The order of the labels has to match the actions that OpenTC sets: the first sends the
    // cards, the second sends none.
    UpdatePopupButtonLabelsWithKeys("Research/Laboratory/WithCards", "Research/Laboratory/WithoutCards");
    ConfirmationPopup::Open(overrideTitleTranslationKey);
    _travelCards->Reset();
  }

  FIELDS(LaboratoryTCPopup, ConfirmationPopup, _travelCards)

 private:
  Ref<LaboratoryAmount> _travelCards;
};
COMPONENT(LaboratoryTCPopup)

class ResearchCenterLaboratoryCat : public CVPopupCat {
 public:
  void OpenTC() {
    // The order of the two checks matters: while the popup is open, Lacks is not called and cannot
    // put its overlay on top.
    if (_popup->IsOpenProperty().Value() || Lacks(CurrencyType::ResearchDollars, *_researchDollars)) return;
    _popup->SetAction1([this] { RequestBudgetWithTC(); });
    // The dollars are read when the button is used, not when the popup opens.
    _popup->SetAction2([this] { RequestBudget(_researchDollars->Value(), 0); });
    _popup->Open();
  }

  void CloseCategory() override {
    CloseTravelCards();
    CVPopupCat::CloseCategory();
  }

  FIELDS(ResearchCenterLaboratoryCat, CVPopupCat, _offer, _researchDollars, _exchangeRate, _popup)
  OPERATIONS(ResearchCenterLaboratoryCat, OpenTC)

 private:
  // More than a test: it goes by whether the overlay for missing resources was opened, so after a
  // true answer the caller just stops.
  static bool Lacks(CurrencyType currency, const LaboratoryAmount& amount) {
    return MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(currency, amount.Value());
  }

  void SetParams() override {
    _offer->SetShown(false);
    Api::ResearchCalls::Mafia() |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(),
                                               [this](const RESEARCH::MafiaResult& reply) { ShowOffer(reply.mafia); });
  }

  void ShowOffer(const RESEARCH::Mafia& offer) {
    // The rate is multiplied by a thousand before it is written, so 1.5 becomes 1500.
    const auto forAThousand = [](float rate) { return Wording::Dollars(rate * 1000); };
    _offer->SetShown(true);
    _exchangeRate->SetText(
        Wording::Sentence("Popup/ResearchCenterPopup/Laboratory/ExchangeRate",
                          {{"#MIN", forAThousand(offer.rate.min)}, {"#MAX", forAThousand(offer.rate.max)}}));
    _researchDollars->InitValues(offer.rd);
    LaboratoryAmount& cards = _popup->TravelCards();
    cards.InitValues(offer.tc);
    // Both amounts must have their ranges by now, because the help quotes their limits as
    // InitValues has corrected them.
    HeaderInfo().SetHelpTranslationKeys(
        {"Popup/ResearchCenterPopup/Help/Laboratory/Part1",
         Wording::Sentence("Popup/ResearchCenterPopup/Help/Laboratory/Part2", {{"#MINRD", _researchDollars->MinText()},
                                                                               {"#MAXRD", _researchDollars->MaxText()},
                                                                               {"#MINTC", cards.MinText()},
                                                                               {"#MAXTC", cards.MaxText()}})});
  }

  void RequestBudgetWithTC() {
    const LaboratoryAmount& cards = _popup->TravelCards();
    // The dollars were already checked in OpenTC, so just the cards are checked here. If they are
    // lacking, no order is sent.
    if (!Lacks(CurrencyType::TravelCards, cards)) RequestBudget(_researchDollars->Value(), cards.Value());
  }

  // Both ways of ordering end here, with 0 cards for the order without them. The screens stay as
  // they are until the reply has come, and the page's own fields are not used after they are
  // closed.
  void RequestBudget(int valueRD, int valueTC) {
    Api::ResearchCalls::MafiaBudget(valueRD, valueTC) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const RESEARCH::MafiaBudgetResult& reply) {
          CloseTravelCards();
          CloseAllScreensAndPopups();
          Single<ResourcesContainer>().ActualizeResources();
          Single<DataContainer>().AddEventToDeliveryList(reply.incomingEvent);
          WaitingList::OpenDeliveryOverlayWithEvent(reply.incomingEvent, reply.GetIrlDateTime(),
                                                    Translation("Popup/ResearchCenterPopup/Home/Laboratory"));
        });
  }

  void CloseTravelCards() {
    // The check lets callers use this at any time, whether or not the popup is open.
    if (_popup->IsOpenProperty().Value()) _popup->Close();
  }

  Ref<Engine::Group> _offer;  // hidden until it is known
  Ref<LaboratoryAmount> _researchDollars;
  Ref<Engine::Label> _exchangeRate;
  Ref<LaboratoryTCPopup> _popup;
};
COMPONENT(ResearchCenterLaboratoryCat)

}  // namespace
