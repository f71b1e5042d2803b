// The director picks another airport for the headquarters, and the members vote on it.
#include <algorithm>

#include "game/alliances/create/HeadquartersDropdowns.h"
#include "game/alliances/map/Points.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/Roles.h"
#include "game/alliances/votes/Votes.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/utils/Strings.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"

namespace {

using AllianceDialogs::Words;
using MovingAlliance = Ptr<Models::Alliance::MyAllianceProfile>;

// Comes again with each change of the alliance, such as a new airport or a higher relocation
// count, and skips the time when there is none.
Observable<MovingAlliance> EachMovingAlliance() {
  return TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() | NotNull();
}

// ---------------------------------------------------------------- On the dashboard

// The server says whether such a vote can be opened, along with the list of votes.
class AlliancesDashboardRelacateSISOSelectableView : public Component {
  void OnCreated() override {
    // With votes switched off, the whole entry disappears instead of being greyed out.
    if (!Single<LoadingContainer>().IsAllianceVoteEnabled()) Object()->SetActive(false);
  }

  void OnStart() override {
    const GameNotificationHandler* notifications = GameNotificationHandler::Instance();
    // Without a handler the selectable keeps the state that it has.
    if (!notifications) return;
    notifications->VoteTypes() | NotNull() |
        Subscribe(Lifetime(), [this](const GameNotificationHandler::VoteTypeList& types) {
          const auto type = std::ranges::find(types.VoteTypes, AlliancesVoteTypeConstants::SISO,
                                              &GameNotificationHandler::VoteTypeList::VoteTypeRaw::Key);
          // A type that the server hasn't listed changes nothing; only a listed one switches the
          // control on or off.
          if (type != types.VoteTypes.end()) Object()->Require<Engine::Selectable>().SetInteractable(type->IsAvailable);
        });
  }

  void OnEnabled() override {
    // Waits until the role is known and is the leader's, then asks once for each time that the
    // view is enabled. Other members never cause the call from here.
    TheStore<AlliancesRolesDataScriptable>().AirlineRoleProperty() | Where(&RolesExtensions::IsLeader) | First() |
        Subscribe(EnabledLifetime(), [this] {
          VotesListInTurn(1) | WaitForCanvasActivation() | SubscribeWithDefaultErrorAndRetryPopup(EnabledLifetime());
        });
  }
};
COMPONENT(AlliancesDashboardRelacateSISOSelectableView)

class StartHeadquarterRelocationButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  Ref<ScreenElement> _sisoRelocationFooterScreenElement;
  Ref<ScreenElement> _screenToClose;  // it would hide the map
  Ref<IntReactiveVariable> _selectedHub;
  FIELDS(StartHeadquarterRelocationButton, BaseButton, _confirmationPopupModel, _sisoRelocationFooterScreenElement,
         _screenToClose, _selectedHub)

  void OnClick() override {
    const MovingAlliance& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty().Value();
    if (!alliance) return;
    // A count of 0 announces a free move, 1 or more one that costs.
    const auto message = alliance->RelocationCount > 0 ? Words("Alliances/SisoRelocation/Popup/Content/Cost")
                                                       : Words("Alliances/SisoRelocation/Popup/Content/Free");
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(Words("Alliances/SisoRelocation/Popup/Title"))
        .SetMessage(message.Replace("#EMOJI", std::string(EmojiConstants::AllianceDollars)))
        .SetYesAndNo([self = Ref(this)](Popup& popup) {
          popup.Close();  // later it would take the new screen along
          if (self) self->OpenRelocation();
          return Popups::PostActionBehaviour::DoNothing;
        })
        .Show();
  }

  void OpenRelocation() const {
    _screenToClose->Close();
    // The choice is reset before the footer opens, so that an airport from an earlier attempt
    // can't be confirmed by mistake: ValidateSisoRelocationButton stays off for NoHeadquartersHub.
    _selectedHub->SetValue(NoHeadquartersHub);
    _sisoRelocationFooterScreenElement->OpenInNewFlow(ScreenLayer::Map);
  }
};
COMPONENT(StartHeadquarterRelocationButton)

// ---------------------------------------------------------------- Where they are

class SetCurrentHeadquarterClusterCountryScriptable : public Component {
  Ref<AlliancesClusterCountryScriptable> _currentSISOClusterCountry;
  FIELDS(SetCurrentHeadquarterClusterCountryScriptable, Component, _currentSISOClusterCountry)

  void OnEnabled() override {
    // Runs again when either side changes, so the country is right whether the alliance or the
    // list of countries comes last.
    CombineLatest(EachMovingAlliance(), AlliancesMapPoints::FollowCountries()) |
        SubscribeWithDefaultErrorAndRetryPopup(
            EnabledLifetime(), [this](const MovingAlliance& alliance, const AlliancesMapPoints::Countries& all) {
              const auto& home = alliance->Territory;
              // An alliance without a territory selects null, which clears country and region
              // alike.
              _currentSISOClusterCountry->SelectCountry(home ? AlliancesMapPoints::Find(all, home->id) : nullptr);
            });
  }
};
COMPONENT(SetCurrentHeadquarterClusterCountryScriptable)

// Each relocation begins with the country that they are in, and with no airport.
class ConsiderHeadquarterCountry : public Component {
  Ref<AlliancesClusterCountryScriptable> _currentSISOClusterCountry;
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  FIELDS(ConsiderHeadquarterCountry, Component, _currentSISOClusterCountry, _clusterCountryData)

  void OnEnabled() override {
    using AlliancesMapPoints::Country;
    // Only the first one counts. A later update of the alliance would otherwise overwrite the
    // country that the player is considering.
    _currentSISOClusterCountry->CountryCluster() | NotNull() | First() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Country>& home) {
          // The headquarters may lie in a region; then the last of its parents is taken as the
          // country. HaveParents() must be asked first, since back() needs a filled list. A region
          // whose only parent is 3 leads to territory 3.
          const auto country = home->Territory && home->Territory->HaveParents()
                                   ? Single<DUVContainer>().GetTerritoryWithId(home->Territory->Parents().back())
                                   : nullptr;
          // Without a parent, or when its territory isn't found, the home itself is selected.
          _clusterCountryData->SelectCountry(country ? Make<Country>(country) : home);
        });
  }
  void OnDisabled() override {
    _clusterCountryData->ClearCountry();
    // The source is emptied too. The next OnEnabled then waits for
    // SetCurrentHeadquarterClusterCountryScriptable to fill it, and can't begin with an outdated
    // home.
    _currentSISOClusterCountry->ClearCountry();
  }
};
COMPONENT(ConsiderHeadquarterCountry)

class SetHubNameFromClusterCountry : public Component {
  void OnCreated() override {
    // Bound to the whole lifetime, so the name is up to date even after a move that happened while
    // the label was hidden.
    EachMovingAlliance() | Subscribe(Lifetime(), [this](const MovingAlliance& alliance) {
      const auto airport = Single<DUVContainer>().GetAirportWithId(alliance->AirportID);
      // The code comes first, then the name, with a dash between; an unknown airport leaves the
      // label empty.
      Object()->Require<Engine::Label>().SetText(airport ? airport->IATA() + " - " + airport->Name() : "");
    });
  }
};
COMPONENT(SetHubNameFromClusterCountry)

// ---------------------------------------------------------------- Where they are to go

class HeadquarterTerritoryDropdown : public HeadquartersRegionDropdownBase {
  // The variable carries the choice between the controls: the airport dropdown writes it, this one
  // and the confirming button read it, and the start button resets it. They work together only if
  // all refer to the same one.
  Ref<IntReactiveVariable> _selectedHub;
  FIELDS(HeadquarterTerritoryDropdown, HeadquartersRegionDropdownBase, _selectedHub)

  const ReadOnlyProperty<int>& SelectedHub() const override { return _selectedHub->Property(); }
};
COMPONENT(HeadquarterTerritoryDropdown)

class HeadquarterHubDropdown : public HeadquartersAirportDropdownBase {
  // Only written here. The base class decides when, through SetHub.
  Ref<IntReactiveVariable> _selectedHub;
  FIELDS(HeadquarterHubDropdown, HeadquartersAirportDropdownBase, _selectedHub)

  void SetHub(int airportId) override { _selectedHub->SetValue(airportId); }
};
COMPONENT(HeadquarterHubDropdown)

// The first move is free; each further one costs the region's price for every move so far.
class HeadquarterCostExplanationView : public Component {
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  // When false, the label shows the bare amount, even for a free move.
  bool _showExplanation = true;
  FIELDS(HeadquarterCostExplanationView, Component, _clusterCountryData, _showExplanation)

  void OnStart() override {
    // Follows both the region and the alliance: another region changes the price, a finished move
    // the count. While no region is selected, the label is empty.
    CombineLatest(_clusterCountryData->RegionCountryCluster(), EachMovingAlliance()) |
        Subscribe(Lifetime(), [this](const Ptr<AlliancesMapPoints::Country>& region, const MovingAlliance& alliance) {
          Object()->Require<Engine::Label>().SetText(
              region ? Cost(region->PreRelocationPrice, alliance->RelocationCount) : "");
        });
  }

  std::string Cost(std::int64_t price, int count) const {
    const std::string emoji(EmojiConstants::AllianceDollars);
    // A price of 500 after two moves gives 1000; with no move so far the amount is 0.
    const std::string amount = Zeduzoda::FormatNumberWithSeparator((Models::Dollars(price) * count).Value()) + emoji;
    if (!_showExplanation) return amount;
    // Comes after the check for the bare amount, so the text about the free move appears only
    // where explanations are wanted.
    if (count < 1) return Words("Alliances/SisoRelocation/Details/FreeDollarsCostExplanation").Replace("#EMOJI", emoji);
    return Words("Alliances/SisoRelocation/Details/DollarsCostExplanation").Replace("#PRICE", amount);
  }
};
COMPONENT(HeadquarterCostExplanationView)

class ValidateSisoRelocationButton : public BaseButton {
  Ref<IntReactiveVariable> _selectedHub;
  Ref<ScreenElement> _sisoRelocationHome;
  Ref<PopupModel> _popupModel;
  Ref<Engine::Sprite> _rewardIconTexture;
  FIELDS(ValidateSisoRelocationButton, BaseButton, _selectedHub, _sisoRelocationHome, _popupModel, _rewardIconTexture)

  void OnCreated() override {
    BaseButton::OnCreated();
    // The button can be pressed only while an airport is chosen, so OnClick sends the value
    // without checking it again.
    _selectedHub->Property() |
        Subscribe(Lifetime(), [this](int hub) { Button().SetInteractable(hub != NoHeadquartersHub); });
  }

  void OnClick() override {
    // Drops the subscription of an earlier click, so that its reply can't close the screen and
    // open the popup a second time.
    _disposable.Clear();
    Api::AlliancesCalls::NewVoteSISO(_selectedHub->Value()) | SubscribeWithDefaultError(_disposable, [this] {
      // Happens only on success. After an error the screen stays open with the airport still
      // chosen, and the player can try again.
      _sisoRelocationHome->Close();
      Popup::Create(*_popupModel)
          .SetImage(_rewardIconTexture)
          .SetTitle(Words("Alliances/SisoRelocation/Reward/Title"))
          .SetMessage(Words("Alliances/SisoRelocation/Reward/Content"))
          .SetOk()
          .Show();
    });
  }

  // Separate from Lifetime(), which also holds the subscription made in OnCreated: clearing that
  // one on a click would stop the button from following the chosen airport.
  Engine::Lifetime _disposable;
};
COMPONENT(ValidateSisoRelocationButton)

}  // namespace
