// The buttons that lead into the chat, and the invitation that is sent from there.
#include "game/alliances/Doors.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/world/UserInfoContainer.h"

namespace {

using AllianceDialogs::Words;

class AlliancesSwitchChatButton : public BaseButton {
  // Every tap puts its subscription into the same slot, so the button holds one switch at a time.
  void OnClick() override { _switching.Set(Doors::ToggleChat("Alliance") | Subscribe()); }

  LifetimeSlot _switching;
};
COMPONENT(AlliancesSwitchChatButton)

class FlightRadarSwitchCatRazezurudButton : public RazezurudButton {
  // This base takes its action through ClickAction instead of OnClick; otherwise it works like the
  // alliance button, for another channel.
  void ClickAction() override { _switching.Set(Doors::ToggleChat("FlightRadar") | Subscribe()); }

  LifetimeSlot _switching;
};
COMPONENT(FlightRadarSwitchCatRazezurudButton)

class ChatAccessButtonEnabler : public Component {
  void OnCreated() override {
    // Hidden until the airline is known, since ChatIsThere is asked only then, and asked again
    // with each new airline value.
    Object()->SetActive(false);
    Single<UserInfoContainer>().Airline() | NotNull() |
        Subscribe(Lifetime(), [this] { Object()->SetActive(Doors::ChatIsThere()); });
  }
};
COMPONENT(ChatAccessButtonEnabler)

class AlliancesInviteButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  Ref<PopupModel> _informationPopupModel;
  FIELDS(AlliancesInviteButton, BaseButton, _confirmationPopupModel, _informationPopupModel)

  static constexpr int AlreadyInAnAlliance = 30661;
  static constexpr int AlreadyInvited = 30662;
  static constexpr const char* TitleKey = "Alliances/Invite/Confirmation/Title";

  void OnClick() override {
    // The airline's id is copied into the confirmation's handler, so the invitation goes to the
    // partner named in the popup even if another conversation is selected meanwhile.
    const std::optional<Doors::ChatPartner> partner = Doors::SelectedChatPartner();
    if (!partner) return Logs::Alliance.Error().Write("Couldn't find cv user for this conversation, shouldn't happen.");
    AllianceDialogs::Confirm(*this, *_confirmationPopupModel, Words(TitleKey),
                             Words("Alliances/Invite/Confirmation/Content").Replace("#NAME", AsTyped(partner->name)),
                             [this, airlineId = partner->airlineId] { Invite(airlineId); });
  }

  // The server is asked first. Only after it has accepted does a popup appear, and its button
  // posts the invitation into the chat, so a refused invitation never shows up there.
  void Invite(std::int64_t airlineId) {
    Api::AlliancesCalls::Invite(airlineId) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(),
            [this, airlineId] {
              Inform(TitleKey, "Alliances/Invite/FeedbackSuccess/Content",
                     [airlineId] { Doors::PostAllianceInvitation(airlineId); });
            },
            [this](const std::exception_ptr& error) { Explain(error); });
  }

  void Explain(const std::exception_ptr& error) const {
    // Refusals that tell the player something about the invited airline get their own popup;
    // everything else goes to the general error handling.
    switch (Api::WebRequest::CodeOfRefusal(error)) {
      case AlreadyInvited:
        return Inform("Alliances/InviteInYourAlliance/Label", "Alliances/InvitationAlreadySent/Content");
      case AlreadyInAnAlliance:
        return Inform("Alliances/Invitation/AlreadyInAlliance/Title",
                      "Alliances/Invitation/AlreadyInAlliance/Description");
      default: return Api::WebRequest::HandleDefaultError(error);
    }
  }

  // Without a handler of its own the button just closes the popup, as for the refusals; the
  // successful invitation passes one that posts to the chat.
  void Inform(const char* titleKey, const char* messageKey, Popups::ButtonHandler onOk = Popups::JustClose) const {
    Popup::Create(*_informationPopupModel)
        .SetTitle(Words(titleKey))
        .SetMessage(Words(messageKey))
        .SetNeutralButton(AllianceDialogs::Ok(), std::move(onOk))
        .Show();
  }
};
COMPONENT(AlliancesInviteButton)

}  // namespace
