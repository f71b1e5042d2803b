// The guide introduces the game and each of its chapters, and the new airline gets its money.
#include <algorithm>
#include <array>

#include "game/api/ConsumeCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

using Vudide::LocalizedString;

// With a button that goes on.
void Explain(ATutoElement& step, const std::string& text) {
  // Advance is virtual, so the action bound through the base runs the step's own version.
  IlsabetHelp::Display(IlsabetHelp::DialogType::BottomBig, text,
                       {.action = Action(&step, &ATutoElement::Advance), .effectDuration = IlsabetHelp::TypingSpeed});
}

class TutoIntroduction : public ATutoElement {
 public:
  FIELDS(TutoIntroduction, ATutoElement)

  void SetIlsabet() override {
    // Only the text for faster time names the multiplier; the other is shown as translated.
    if (!API_CV_Info::IsSpeed()) return Explain(*this, Translation("Popup/Tuto/Introduction/Ilsabet/Pro"));
    Explain(*this, LocalizedString::FromKey("Popup/Tuto/Introduction/Ilsabet/Magnate")
                       .Replace("#SPEED#", WriteNumber(Single<API_CV_Info>().Multiplier())));
  }
  void Advance() override { GoOn(); }
};
COMPONENT(TutoIntroduction)

// ---------------------------------------------------------------- The starting money

class TutoMoneyCongrats : public ATutoElement {
 public:
  FIELDS(TutoMoneyCongrats, ATutoElement)

  void Init() override {
    ATutoElement::Init();
    // The money is asked for as soon as the step opens. Success leads to Celebrate, whose reward
    // has the button that goes on; failure goes back a slide, from where the step can be reached
    // and the request made again.
    Api::WelcomeCalls::Step2() |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const APIJSON::WELCOME::Step2& reply) { Celebrate(reply.list.startingMoneyAmount); },
            [this](const std::exception_ptr&) { _myManager->GoToPrevSlide(); });
  }
  // The reward speaks for itself.
  void SetIlsabet() override { IlsabetHelp::Display(IlsabetHelp::DialogType::Top, ""); }

  void Advance() override {
    if (!IsCurrentStep()) return;
    TrackingTools::TrackEvent("step6_congrats");
    GoOn();
    RewardPopupManager::CloseBigReward();
  }

 private:
  void Celebrate(std::int64_t amount) {
    AudioManager::Instance().PlayOneShot("event:/Specials/MoneyDrop");
    RewardPopupManager::ShowReward(RewardType::TutoMoney,
                                   {.description = LocalizedString::FromKey("Popup/Tuto/MoneyCongrats/Description")
                                                       .Replace("#AMOUNT", Wording::Count(amount)),
                                    .action = Action(this, &TutoMoneyCongrats::Advance)});
    // The balances are made visible first and then brought up to date, so the player sees them
    // with the new money.
    _myManager->DisplayResources();
    Single<ResourcesContainer>().ActualizeResources();
  }
};
COMPONENT(TutoMoneyCongrats)

// ---------------------------------------------------------------- Between two chapters

// Which chapter begins is what the tutorial's position says.
class TutoTransition : public ATutoElement {
 public:
  // One class serves four popups. Init finds out which chapter it stands for, and that index then
  // picks the page from steps and the text from stepTexts. A page becomes active only when the
  // chapter may be left, so its state also tells Advance whether the coins have arrived.
  FIELDS(TutoTransition, ATutoElement, _tutoList, steps, stepTexts)

  void Init() override {
    ATutoElement::Init();
    // Each chapter's popup name is turned into a step by _tutoList and compared with the current
    // one. At the step of "Tuto Transition Line" the result is the second entry, so _currentStep
    // is 1.
    const auto chapter = std::ranges::find_if(
        Chapters, [this](const Chapter& one) { return GetStep(one.popupName) == _myManager->CurrentStep(); });
    // No chapter matches: the index stays at -1, which SetIlsabet takes as a sign to say nothing.
    if (chapter == Chapters.end()) return;
    _currentStep = static_cast<int>(chapter - Chapters.begin());
    TrackingTools::TrackEvent(chapter->trackingEvent);
    // The page for the aircraft waits for the server's reply; the others show at once.
    NeedsCoins() ? ReceiveCoins() : ShowChapter();
  }

  void SetIlsabet() override {
    if (_currentStep >= 0) Explain(*this, Translation(stepTexts.at(static_cast<std::size_t>(_currentStep))));
  }

  void Advance() override {
    if (!IsCurrentStep()) return;
    // The page is still hidden, so the coins haven't come. The guide's button dropped its action
    // on this very tap; SetIlsabet puts it back before the request, or a further failure would
    // leave nothing to tap.
    if (!Page().Active()) {
      SetIlsabet();
      return ReceiveCoins();
    }
    Page().SetActive(false);
    GoOn();
  }

 private:
  struct Chapter {
    const char* popupName;
    const char* trackingEvent;
  };
  // The order counts: steps and stepTexts must follow it with an entry for each chapter, as at()
  // throws beyond the end, and NeedsCoins knows the aircraft's chapter by its index 2.
  static constexpr std::array<Chapter, 4> Chapters = {{{"Tuto Transition Hub", "step7_intro_hub"},
                                                       {"Tuto Transition Line", "step13_route_creation"},
                                                       {"Tuto Transition Aircraft", "step13_5_recap"},
                                                       {"Tuto Transition Planning", "step16_flight_schedule_intro"}}};

  int GetStep(std::string_view popupName) const { return _tutoList->GetPopupStep(popupName); }
  Engine::Object& Page() const { return *steps.at(static_cast<std::size_t>(_currentStep)); }
  void ShowChapter() const { Page().SetActive(true); }
  bool NeedsCoins() const { return _currentStep == 2; }  // to take delivery of the aircraft

  // Without them the tutorial can't go on: the guide's button asks again.
  void ReceiveCoins() {
    Api::WelcomeCalls::Step9() |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::WELCOME::Step9& reply) {
          // The amount is handed over and the balances are refreshed before the page appears,
          // since from then on the next tap leaves the step.
          TutoManager::SetZuRedod(reply.list.zuRedodAmount);
          Single<ResourcesContainer>().ActualizeResources();
          ShowChapter();
        });
  }

  Ref<TutoList> _tutoList;
  std::vector<Ref<Engine::Object>> steps;
  std::vector<std::string> stepTexts;
  int _currentStep = -1;
};
COMPONENT(TutoTransition)

}  // namespace
