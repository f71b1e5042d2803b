// The last step: the airline gets its name, and the player his home page.
#include "engine/ui/InputField.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/AsTyped.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/tutorials/firstrun/WrongName.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/portraits/Portraits.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"

namespace {

// Typing a name and confirming it lead to the same request; what differs is whether a success also
// ends the tutorial. A refusal can lead back into Send with the name the server proposes, until
// one is accepted or the player stops.
class TutoCompanyName : public ATutoElement {
 public:
  FIELDS(TutoCompanyName, ATutoElement, _directorTexture, _nameIndicatorSprite, _nameInput)
  OPERATIONS(TutoCompanyName, OnNameCompanyUIInputSubmit)

  void Init() override {
    ATutoElement::Init();
    _myManager->DisplayBackground(true, false);
    // The portrait that the choice of a director stored in AirlineInfo.
    _directorTexture->Set(Single<AirlineInfo>().ProfilePicture());
  }
  void SetIlsabet() override { Say("Popup/Tuto/CompanyName/Ilsabet"); }

  void Advance() override { Send(_nameInput->Text(), true); }
  // Only asks whether the name is free.
  void OnNameCompanyUIInputSubmit() { Send(_nameInput->Text(), false); }

 private:
  void Send(std::string_view typed, bool goToNextStepAfterRequest) {
    const std::string companyName = Engine::TrimEnd(typed);
    // The flag travels with the request, so a check that is answered late still only marks the
    // field and never ends the tutorial.
    Api::WelcomeCalls::CompanyName(companyName) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(),
            [this, goToNextStepAfterRequest] {
              Mark(true);
              if (goToNextStepAfterRequest) EndTutorial();
            },
            [this](const std::exception_ptr& error) { OnRefused(error); });
    const auto& start = Single<LoadingContainer>().Loading1();
    if (start && start->profile) start->profile->name = companyName;
  }

  void EndTutorial() {
    // A second request, made only after the name has been accepted. The manager ends the tutorial
    // on its success and not before, so a failure leaves the player on this step.
    Api::WelcomeCalls::WelcomeEnd() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
      TrackingTools::TrackEvent("step4_airline_name");
      WaitingList::EnableUI(true, true);
      _myManager->EndTuto();
    });
  }

  void OnRefused(const std::exception_ptr& error) {
    // A proposal comes first: the name is marked as bad and the player is asked about the other
    // one. Without a proposal, an error with no refusal behind it gets the default treatment, and
    // a refusal with status 0 is marked and shown in the server's words.
    if (const auto proposal = NameProposedInsteadOf(error)) {
      Mark(false);
      return Propose(*proposal);
    }
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    if (!refusal) return Api::WebRequest::HandleDefaultError(error);
    if (refusal->BaseMessage.status != 0) return;
    Mark(false);
    ErrorPopup::DisplayErrorFromServer(refusal->BaseMessage);
  }

  void Propose(const std::string& name) {
    // The callback keeps its own copy of the name, since the reference ends with OnRefused, long
    // before the player answers. It sends with true, so an accepted proposal ends the tutorial at
    // once; one refused in turn may bring another question. The input field keeps what was typed.
    HomePopupManager::Ask("Popup/Tuto/WrongName",
                          Translation("Popup/Tuto/CompanyName/CompanyNameInvalid/Description") + "\n\n" + AsTyped(name),
                          [this, name] { Send(name, true); });
  }

  void Mark(bool isFree) const {
    _nameIndicatorSprite->Object()->SetActive(true);
    _nameIndicatorSprite->SetSprite(isFree ? "icon/check_circle" : "icon/cancel");
    _nameIndicatorSprite->SetColor(isFree ? "good" : "bad");
  }

  Ref<AvatarView> _directorTexture;
  Ref<Engine::Image> _nameIndicatorSprite;
  Ref<Engine::InputField> _nameInput;
};
COMPONENT(TutoCompanyName)

}  // namespace
