/*
 * Fills another player's page and carries out what can be done to him from there: report, invite
 * to an alliance, write. Open fetches the airline and keeps it before the page is shown; SetValues
 * then sets the report button and has the alliance button choose its state. The alliance and chat
 * buttons hold no copy of the airline but look it up on the page above them. When an invitation
 * was sent, its cooldown is written to the player's preferences, from which the alliance button
 * reads it at each refresh.
 */
#include "game/progression/profiles/CompetitorActions.h"

#include "game/alliances/Doors.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/api/AirlineCalls.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/progression/profiles/ProfilePopups.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/world/LoadingContainer.h"

COMPONENT(OtherProfile)
FIELDS_DEFINED(OtherProfile, UserProfile, _reportToggler, _reportLabel, _allianceButton)
COMPONENT(OpenAllianceFromCompetitorProfile)
FIELDS_DEFINED(OpenAllianceFromCompetitorProfile, Component, _button, _styleApplier, _lockedStyle, _defaultStyle,
               _informationModel)

// ---------------------------------------------------------------- Looking at him

void OtherProfile::Open(int airlineId) {
  // Opening a second player drops the request for the first, so a slow answer can't replace the
  // page chosen last.
  _request.Clear();
  Api::AirlineCalls::Airline(airlineId, "") |
      SubscribeWithDefaultErrorAndRetryPopup(_request, [this](const Airline& reply) {
        // Stored before the page opens, since the page shows what is in _airline.
        _airline = Make<Airline>(reply);
        Object()->RequireUpward<Profile>().OpenCompetitor();
      });
}

void OtherProfile::SetValues() {
  UserProfile::SetValues();
  // The steps below read the profile without another test, so nothing of this may move above this
  // line.
  if (!HasProfile()) return;
  SetReport();
  // The button itself only listens for changes in the player's own alliance. That another
  // competitor is now on the page it learns from this call.
  _allianceButton->RefreshButton();
  SetHeader("Profile/Competitor",
            {Wording::Sentence("MenuRoot/Overlay/SidePanel/OtherPlayer/Help", {{"#USER", AsTyped(GetCompanyName())}})});
}

// ---------------------------------------------------------------- Reporting him

void OtherProfile::SetReport() {
  const auto& reporting = _airline->profile->reporting;
  // One obstacle is enough to disable it: a ban on reporting, an earlier report of this player, or
  // no reports left. The label shows the count in each case.
  _reportToggler->Enable(!reporting.isBannedReporting && !reporting.alreadyReported && reporting.reportsLeft > 0);
  _reportLabel->SetText(Wording::Sentence("MenuRoot/Overlay/SidePanel/OtherPlayer/Report/Button",
                                          {{"#COUNT", WriteNumber(reporting.reportsLeft)}}));
}

void OtherProfile::OpenReport() {
  ReportPlayer& popup = *ProfilePopupManager::Report();
  // The callback holds a reference that it tests, because the page may be gone when the report has
  // been sent.
  popup.Prepare(*_airline->profile, [page = Ref(this)](int airlineId) {
    if (page) page->OnReported(airlineId);
  });
  // The lines are hidden while the popup is open. The action that brings them back is added before
  // it opens, and holds the view itself, so it works without the page.
  _view->ShowLines(false);
  popup.AddCloseAction([view = _view] {
    if (view) view->ShowLines(true);
  });
  popup.Open();
}

void OtherProfile::OnReported(int airlineId) {
  // The page may show someone else by now, whose count and button this report must not change.
  if (AirlineId() != airlineId) return;
  auto& reporting = _airline->profile->reporting;
  // The loaded profile is changed in place of a new fetch. With 3 reports left the label goes to
  // 2, and the button is disabled because this player has now been reported.
  reporting.alreadyReported = true;
  --reporting.reportsLeft;
  SetReport();
}

// ---------------------------------------------------------------- Inviting him

namespace {

// One entry for each airline and each of the two modes, such as "Alliance_Invit_Due_Date_P_42", so
// a cooldown in one mode doesn't block invitations in the other.
std::string InvitationDueDateKey(int airlineId) {
  return Format("Alliance_Invit_Due_Date_{0}_{1}", API_CV_Info::IsSpeed() ? "M" : "P", airlineId);
}

// None once it has passed, and for one that can't be read.
std::optional<DateTime> CooldownOf(int airlineId) {
  try {
    const auto dueDate = PlayerPrefsUtils::GetDateTime(InvitationDueDateKey(airlineId));
    // A date that has passed isn't deleted, only ignored; the next invitation writes over it. The
    // same goes for a text that can't be read, which arrives here as an exception.
    if (dueDate && *dueDate > Single<ServerTime>().Time()) return dueDate;
  } catch (const FormatException&) {
  }
  return std::nullopt;
}

}  // namespace

void OpenAllianceFromCompetitorProfile::OnCreated() {
  // Added once for the component's whole life. It looks up _onClick at the tap, so Show can change
  // what the button does without adding another handler.
  _button->Clicked().Add(Lifetime(), [this] { _onClick(); });
}

void OpenAllianceFromCompetitorProfile::OnEnabled() {
  // Joining or leaving an alliance while the page is open changes the button too.
  TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() |
      Subscribe(EnabledLifetime(), [this] { RefreshButton(); });
}

void OpenAllianceFromCompetitorProfile::RefreshButton() {
  // The countdown of the former state is stopped first, or its next tick would write the remaining
  // time over the new label.
  CountdownDisposable().Clear();
  const auto& mine = TheStore<AlliancesMyAllianceDataScriptable>();
  const auto& page = Object()->RequireUpward<UserProfile>(true);
  // Hidden unless the player is in an alliance and the other isn't in the same one.
  const bool isOffered =
      Single<LoadingContainer>().IsAllianceEnabled() && mine.IsInAlliance() && page.AllianceId() != mine.AllianceId();
  _button->Object()->SetActive(isOffered);
  if (!isOffered) return;
  // Asked before the cooldown: for someone who has joined another alliance it no longer matters
  // how long the wait is.
  if (page.IsInAlliance()) return SetCompetitorInOtherAlliance();
  const auto dueDate = CooldownOf(page.AirlineId());
  dueDate ? SetIsInCooldown(*dueDate) : SetCanInviteInAlliance();
}

void OpenAllianceFromCompetitorProfile::Show(const std::string& labelKey, const Ref<UISpriteStyleData>& style,
                                             Action onClick) {
  // An empty key leaves the present text, for a state that writes its own.
  if (!labelKey.empty()) Engine::SetTextOf(*_button->Object(), Translation(labelKey));
  _styleApplier->SetStyle(style);
  _onClick = std::move(onClick);
  // The action also decides whether the button can be pressed, so a state without one can't lead
  // to a call of an empty function.
  _button->SetInteractable(static_cast<bool>(_onClick));
}

void OpenAllianceFromCompetitorProfile::SetCanInviteInAlliance() {
  // The id is taken now and kept in the action, so the tap invites the airline for which this
  // state was chosen.
  const int airlineId = Object()->RequireUpward<UserProfile>(true).AirlineId();
  Show("Alliances/InviteInYourAlliance/Label", _defaultStyle, [this, airlineId] { InviteInMyAlliance(airlineId); });
}

void OpenAllianceFromCompetitorProfile::SetCompetitorInOtherAlliance() {
  using namespace AllianceDialogs;
  // It looks locked but can still be tapped, and then explains why there is no invitation.
  Show("Alliances/OtherAlliance/Label", _lockedStyle, [this] {
    Popup::Create(*_informationModel)
        .SetTitle(Words("Alliances/Invitation/AlreadyInAlliance/Title"))
        .SetMessage(Words("Alliances/Invitation/AlreadyInAlliance/Description"))
        .SetNeutralButton(Ok())
        .Show();
  });
}

void OpenAllianceFromCompetitorProfile::SetIsInCooldown(const DateTime& dueDate) {
  // No label is given, because OnCountdownTick writes the text with the time left, and no action,
  // so the button is disabled.
  Show("", _lockedStyle, {});
  CountdownUtils::StartCountdown(*this, dueDate);
}

void OpenAllianceFromCompetitorProfile::OnCountdownTick(TimeSpan timeLeft) {
  const std::string time = Wording::TimeLeft(timeLeft);
  Engine::SetTextOf(*_button->Object(), Wording::Sentence("Profile/InviteAgain", {{"#TIME", time}}));
}

void OpenAllianceFromCompetitorProfile::InviteInMyAlliance(int airlineId) {
  Api::AlliancesCalls::Invite(airlineId) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, airlineId] {
    using namespace AllianceDialogs;
    // The date has to be stored before the refresh, which reads it and puts the button into its
    // cooldown. It is counted from the server's time, against which CooldownOf compares it.
    PlayerPrefsUtils::SetDateTime(InvitationDueDateKey(airlineId),
                                  Single<ServerTime>().Time().AddDays(InvitationCooldownInDays));
    RefreshButton();
    Popup::Create(*_informationModel)
        .SetTitle(Words("Alliances/Invite/Confirmation/Title"))
        .SetMessage(Words("Alliances/Invite/FeedbackSuccess/Content"))
        .SetNeutralButton(Ok())
        .Show();
  });
}

// ---------------------------------------------------------------- Writing to him

namespace {

// Whether there is a chat is asked each time the button is enabled. The airline is looked up only
// at the tap, so it is the one then on the page.
class OpenChatFromCompetitorProfile : public Component {
  Ref<Engine::Button> _button;
  FIELDS(OpenChatFromCompetitorProfile, Component, _button)

  void OnEnabled() override { _button->Object()->SetActive(Doors::ChatIsThere()); }
  void OnStart() override {
    _button->Clicked().Add(Lifetime(),
                           [this] { Doors::OpenChatWithMember(Object()->RequireUpward<UserProfile>().AirlineId()); });
  }
};
COMPONENT(OpenChatFromCompetitorProfile)

}  // namespace
