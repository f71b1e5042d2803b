// The first star and, where time runs faster, what that means for the player.
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/DataContainer.h"

namespace {

// The reward popup carries this step: the guide stays silent, and the reward's button calls
// Advance. From there the way forks. Where time runs faster the next slide follows, with the
// explanations of the speed; elsewhere they are skipped and the airline gets its name.
class TutoFirstStarReward : public TutoMapDisplay {
 public:
  FIELDS(TutoFirstStarReward, TutoMapDisplay)

  void Init() override {
    TutoMapDisplay::Init();
    RewardPopupManager::ShowStarRewardPopup(0, Translation("Popup/Tuto/FirstStarReward/CongratulationMessage"),
                                            Action(this, &TutoFirstStarReward::Advance));
    _myManager->DisplayProfile();
  }
  // Replaces the base's text, whose button would be a second way to Advance beside the reward's.
  void SetIlsabet() override { IlsabetHelp::Display(dialogType, ""); }

  void Advance() override {
    if (!IsCurrentStep()) return;
    // Closed before the fork, so neither way leaves the reward standing over the next step.
    RewardPopupManager::CloseBigReward();
    TrackingTools::TrackEvent("step22_star_congrats");
    if (API_CV_Info::IsSpeed()) return TutoMapDisplay::Advance();
    _myManager->SkipToPopup("Tuto Company Name");
  }
};
COMPONENT(TutoFirstStarReward)

std::string WithSpeed(std::string key) {
  // A multiplier of 4 turns "#SPEED#" into "4". The key must lead to a text with that very mark,
  // hash signs on both sides, or the number doesn't appear.
  return Vudide::LocalizedString::FromKey(std::move(key))
      .Replace("#SPEED#", WriteNumber(Single<API_CV_Info>().Multiplier()));
}

class TutoMagnateExplanation : public TutoMapDisplay {
 public:
  FIELDS(TutoMagnateExplanation, TutoMapDisplay, _hoursInGame)

  void Init() override {
    TutoMapDisplay::Init();
    _hoursInGame->SetText(WithSpeed("Tutorial/Speed/Hours"));
  }
  // TutoMapDisplay::Advance then asks for the transparent background instead of the plain one.
  bool NextPopupShouldDisplayBackground() const override { return false; }

  void SetIlsabet() override {
    // Without an effectDuration the whole text stands there at once, unlike the base's, which is
    // typed.
    IlsabetHelp::Display(dialogType, WithSpeed(_localizationKey),
                         {.action = Action(this, &TutoMagnateExplanation::Advance)});
  }
  void Advance() override {
    if (!IsCurrentStep()) return;
    TrackingTools::TrackEvent("step22_1_magnate_explain");
    TutoMapDisplay::Advance();
  }

 private:
  Ref<Engine::Label> _hoursInGame;
};
COMPONENT(TutoMagnateExplanation)

// ---------------------------------------------------------------- How long a delivery takes

// Only in the list of this client, until the step ends.
APIJSON::EVENT::EventList MadeUpDelivery() {
  // Taken once, so all the times below are measured from the same moment. At 12:00 on the server
  // the delivery was created at 11:00 and ends at 13:30: one hour of two and a half has passed,
  // and the list has something left to count down.
  const DateTime now = Single<ServerTime>().Time();
  const auto written = [&](double hours) {
    // Times travel as text in a twelve-hour form: half past one in the afternoon ends in "1:30:00
    // PM".
    return APIJSON::GLOBAL::DateTime{now.AddHours(hours).ToString("M/d/yyyy h:mm:ss tt")};
  };
  APIJSON::EVENT::Event delivery;
  delivery.id = -1;
  delivery.type = "fake";
  delivery.label = Translation("Popup/PopupTutoSpeed28/Label/FakeEventName");
  delivery.createdAt = written(-1);
  delivery.finishAt = delivery.initialEndDate = written(1.5);

  APIJSON::EVENT::EventList list;
  list.status = 1;
  // The list's own time is the same moment, so what remains comes to an hour and a half.
  list.irlDateTime = written(0);
  list.list = {std::move(delivery)};
  return list;
}

class TutoMagnateExplanationDelivery : public ATutoElement {
 public:
  FIELDS(TutoMagnateExplanationDelivery, ATutoElement)

  void Init() override {
    ATutoElement::Init();
    // Switched off before the list opens, since a refresh on display would put the real deliveries
    // in place of the made-up one. Advance switches it on again.
    WaitingList::DisableWaitingListRefreshOnDisplay();
    Single<DataContainer>().RefreshEventList(MadeUpDelivery());
    Start(OpenWaitingList());
  }

  // The explanation has two parts within one step. The small box's button leads to GoToStep2,
  // which only changes the text and needs no check of the step; the big box's button leads to
  // Advance.
  void SetIlsabet() override {
    IlsabetHelp::Display(IlsabetHelp::DialogType::BottomSmall,
                         Translation("Popup/Tuto/MagnateExplanation/DeliveryTime"),
                         {.action = Action(this, &TutoMagnateExplanationDelivery::GoToStep2)});
  }
  void GoToStep2() {
    IlsabetHelp::Display(IlsabetHelp::DialogType::BottomBig,
                         WithSpeed("Popup/Tuto/MagnateExplanation/TimeIconExplanation"),
                         {.action = Action(this, &TutoMagnateExplanationDelivery::Advance)});
  }

  void Advance() override {
    if (!IsCurrentStep()) return;
    TrackingTools::TrackEvent("step22_2_magnate_explain");
    // Undoes what Init and OpenWaitingList set up, before the next step begins.
    WaitingList::EnableUI(true, true);
    WaitingList::EnableWaitingListRefreshOnDisplay(true);
    LeftOverlayPanelManager::StaticCloseIfOpened();
    GoOn();
  }

 private:
  Routine OpenWaitingList() {
    // Init doesn't wait for this: the guide can already speak during the half second before the
    // list opens.
    co_await Seconds(0.5);
    WaitingList::EnableUI(false, false);  // only what opens afterwards stays open when the player taps beside it
    WaitingList::Open();
  }
};
COMPONENT(TutoMagnateExplanationDelivery)

}  // namespace
