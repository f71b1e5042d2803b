/*
 * Runs the profile panel and the page of the player's own airline. The panel connects its tab
 * buttons and the game's doors to the choice of a page, and sends a competitor's id on to the
 * other page. A page fills its view when toggled on and drops the map's lines when toggled off.
 * The player's page shows the data at hand first, then requests newer data and rebuilds its lists
 * only if they differ.
 */
#include "game/progression/profiles/UserProfile.h"

#include <tuple>

#include "game/api/AirlineCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/profiles/CompetitorActions.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/MaintenanceColors.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(Profile)
FIELDS_DEFINED(Profile, SideOverlayWithCat, _buttons, _otherProfile)

// ---------------------------------------------------------------- The panel

void Profile::OnCreated() {
  SideOverlayWithCat::OnCreated();
  // The index is captured by value, so each button keeps its own number. The buttons must stand in
  // the order of the Cat values, which are used as indices too.
  for (int index = 0; const Ref<ButtonSelector>& button : _buttons) {
    button->Button().Clicked().Add(Lifetime(), [this, index] { SelectAndDisplayCat(index); });
    ++index;
  }
  // A panel that fails to register leaves here, with its tab buttons connected but without
  // listening to the doors or the logout.
  if (!SceneSingle<Profile>::Register(this, Wins::First)) return;
  Doors::OpenMyProfile.Open(Lifetime(), [this] { OpenMyProfile(); });
  Doors::OpenRanking.Open(Lifetime(), [this] { OpenRanking(); });
  Doors::OpenOtherProfile.Open(Lifetime(), [this](int airlineId) { OpenProfile(airlineId); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _buttons[Competitor]->Object()->SetActive(false); });
}

void Profile::Display() {
  _buttons[Seasons]->Object()->SetActive(API_CV_Info::IsSpeed());
  SideOverlayWithCat::Display();
}

void Profile::OpenCompetitor() {
  // Logout hides this tab, so it has to be shown again before it's selected.
  _buttons[Competitor]->Object()->SetActive(true);
  OpenCat(Competitor);
}

void Profile::OpenProfile(int airlineId) {
  airlineId == Single<API_CV_Info>()._id_player ? OpenMyProfile() : _otherProfile->Open(airlineId);
}

void Profile::OpenCat(int index) {
  SelectAndDisplayCat(index);
  Panel().Open(true);
}

void Profile::SelectAndDisplayCat(int index) {
  // With index 2, the buttons get false, false, true, false: choosing one tab also releases the
  // others.
  for (int i = 0; const Ref<ButtonSelector>& button : _buttons) button->ChangeButtonState(i++ == index);
  DisplayCat(index);
}

// ---------------------------------------------------------------- Its pages

void UserProfile::Toggle(bool isActive) {
  SideOverlayCat::Toggle(isActive);
  // Cleared in both directions, so that toggling on twice doesn't leave two subscriptions to the
  // help panel.
  _shown.Clear();
  if (!isActive) return _view->DestroyLines();
  SetValues();
  Doors::HelpPanelShown() | Subscribe(_shown, [this](bool isShown) { _view->ShowLines(!isShown); });
}

void UserProfile::SetValues() {
  if (HasProfile()) _view->SetValues(*_airline->profile);
}

namespace {

class MyProfile : public UserProfile {
 public:
  // How long all routes are together, which hubs must be frozen for at some point.
  struct LineKM {
    void Set(std::int64_t length) const {
      using namespace Helper::MaintenanceColors;
      _lineLength->SetText(Wording::Count(length));
      const auto& loading = Single<LoadingContainer>().Loading1();
      // With freezing enabled, a threshold of 800 and a limit of 1000, a length of 700 stays white
      // without a warning, 900 warns in the Medium colour, and 1000 already gets the Ultra one.
      const bool warns =
          loading && loading->lineDistance.freezeEnabled && length >= loading->lineDistance.alertThreshold;
      _warning->Object()->SetActive(warns);
      // Tests for the warning first, because loading may be null without one and is read in the
      // later cases.
      const Color color = !warns                                 ? Color::White()
                          : length < loading->lineDistance.limit ? GetColorWithSeverity(Severity::Medium)
                                                                 : GetColorWithSeverity(Severity::Ultra);
      _lineLength->SetColor(color);
      _title->SetColor(warns ? color : Engine::FindColor("secondary"));
      _warning->SetColor(color);
    }

    Ref<Engine::Label> _lineLength;
    Ref<Engine::Image> _warning;
    Ref<Engine::Label> _title;
    FIELDS(LineKM, void, _lineLength, _warning, _title)
  };

  FIELDS(MyProfile, UserProfile, _lineKM)

  void Toggle(bool isActive) override {
    UserProfile::Toggle(isActive);
    // Ends the request of an earlier opening, whose reply would otherwise still reach this page.
    _refreshing.Clear();
    if (isActive) Refresh();
  }

 private:
  // The world has gone on since the login. Without a date: what happened meanwhile is the greeting's to tell.
  void Refresh() {
    auto call = Api::AirlineCalls::Airline.Prepare(Single<AirlineInfo>().Id(), "");
    call.Unique = false;  // a competitor may be opened meanwhile
    call.ShouldDisplayLoading = false;
    AsObservable(call) | Do([this](const Airline& reply) { OnRefreshed(reply); }) | SubscribeSilently(_refreshing);
  }
  void OnRefreshed(const Airline& reply) {
    const auto lists = [](const APIJSON::AIRLINE::Profile& profile) {
      return std::tie(profile.fleet, profile.lines, profile.badges);
    };
    // Worked out before the reply is stored, while _airline still holds the profile on display. A
    // profile missing on either side counts as a difference, which also keeps the comparison from
    // dereferencing null.
    const bool hasOtherLists = !HasProfile() || !reply.profile || lists(*_airline->profile) != lists(*reply.profile);
    Single<AirlineInfo>().RefreshAirlineInfo(reply);
    Single<ResourcesContainer>().ActualizeResources();
    if (hasOtherLists) return SetValues();
    _airline = Single<AirlineInfo>().GetAirlineResume();
    _view->SetFigures(*_airline->profile);
  }

  void SetValues() override {
    // Must come before the base method, which fills the view from _airline.
    _airline = Single<AirlineInfo>().GetAirlineResume();
    UserProfile::SetValues();
    _lineKM.Set(Single<AirlineInfo>().RouteKm());
  }

  LineKM _lineKM;
  Engine::Lifetime _refreshing;
};
COMPONENT(MyProfile)

}  // namespace
