// The seasons of the Magnate game, a page of the profile panel: those that the player knows, the ranking of one, and
// what its ranks bring.
#include <algorithm>
#include <array>

#include "game/api/ConsumeCalls.h"
#include "game/api/RankingCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/profiles/UserProfile.h"
#include "game/progression/rankings/RankedPages.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

namespace {

namespace SEASON = APIJSON::RANKINGMAGNATESEASON;
using SeasonResult = SEASON::RankingResult;

// Looks up the sentence called name under MagnateRanking and puts the season's number in for
// place, which has to be spelt as in that sentence, such as "#COUNT" or "#SEASON".
std::string SeasonText(const char* name, const char* place, int season) {
  return Wording::Sentence(std::string("MenuRoot/Overlay/SidePanel/MagnateRanking/") + name,
                           {{place, WriteNumber(season)}});
}

// Ranks that bring the same. The badge of each has its number, from 1.
struct RankPlateau {
  int First = 0;
  int Last = 0;
};
// The plateaus adjoin, from 1 to 500, and index + 1 is the number of the badge: index 3 covers
// ranks 4 to 10 and has badge 4. MagnateRankReward and ForEachRow both use the index as the band,
// so a change of order here also changes the badges.
constexpr std::array<RankPlateau, 5> Ranks{{{1, 1}, {2, 2}, {3, 3}, {4, 10}, {11, 500}}};

// ---------------------------------------------------------------- What ranks bring

class MagnateRankReward : public Component {
 public:
  // The band must be a valid index of Ranks. The badge's title and picture come from the whole
  // result, the amounts from the gains of the one airline that opened the band.
  void Init(const SeasonResult& result, std::size_t band, const SEASON::Gains& gains) {
    const auto badge = std::ranges::find(result.badges, static_cast<int>(band) + 1, &SEASON::Badge::id);
    // Without a badge of this number find returns end(), which must not be read. The icon is then
    // hidden and the name label keeps the text it had.
    const bool hasBadge = badge != result.badges.end();
    // A badgeId of -1 in the gains hides the picture, but the title is still written if the badge
    // is in the reply.
    const bool showsIcon = hasBadge && gains.badgeId != -1;
    _icon->Object()->SetActive(showsIcon);
    if (showsIcon) ImageStorageExtensions::DisplayImageFromUrl(badge->picture, *_icon);
    if (hasBadge) _badgeName->SetText(badge->title);
    _cvc->SetText(Wording::Coins(gains.rewards.ZuRedod));
    _tc->SetText(Wording::Amount(gains.rewards.TC, ":tc:"));
    // No dollars leave the label blank, while the two amounts above are written even when they are
    // 0.
    _dollars->SetText(gains.rewards.dollars > 0 ? Wording::Dollars(gains.rewards.dollars) : "");
    const auto& [first, last] = Ranks[band];
    const auto rank = [](int number) { return WriteNumber(number) + Translation("Number/ValueGlobalRank"); };
    // A band of one rank, such as {2, 2}, leaves _companies untouched. Band 3 goes on and writes
    // the range from 4 to 10.
    if (first == last) return;  // the layout says so
    _companies->SetText(Wording::Sentence("MenuRoot/Overlay/SidePanel/MagnateRanking/Airlines",
                                          {{"#START", rank(first)}, {"#END", rank(last)}}));
  }
  FIELDS(MagnateRankReward, Component, _icon, _badgeName, _cvc, _tc, _dollars, _companies)

 private:
  Ref<Engine::RawImage> _icon;
  Ref<Engine::Label> _badgeName;
  Ref<Engine::Label> _cvc;
  Ref<Engine::Label> _tc;
  Ref<Engine::Label> _dollars;
  Ref<Engine::Label> _companies;
};
COMPONENT(MagnateRankReward)

// Calls for each airline by rank, after the band that begins with it.
template <class OnBand, class OnAirline>
void ForEachRow(const SeasonResult& result, OnBand onBand, OnAirline onAirline) {
  // The sort works on a copy, so the result stays as it came and onBand can still read its badges.
  auto players = result.list;
  std::ranges::stable_sort(players, {}, &SEASON::RankedPlayer::rank);
  // One flag for each band: if two airlines share rank 1, the second must not open the band again.
  std::array<bool, Ranks.size()> shown{};
  for (const SEASON::RankedPlayer& player : players) {
    for (std::size_t band = 0; band < Ranks.size(); ++band) {
      // The rank is compared first, so exchange marks a band only when it really begins. Ranks 1,
      // 1, 2, 4 open bands 0, 1 and 3; band 2 is left out, as nobody has rank 3. A page that
      // starts at rank 51 opens none, because a band is recognised by its first rank alone.
      if (Ranks[band].First == player.rank && !std::exchange(shown[band], true)) onBand(band, player.airline.gains);
    }
    onAirline(player);
  }
}

// ---------------------------------------------------------------- The three pages

class MagnateRankCat;

class MagnateRankSubPage : public Component {
 public:
  virtual void Display() { _root->SetActive(true); }
  virtual void Hide() { _root->SetActive(false); }

  // Only declared here, because _cat refers to MagnateRankCat, which is still incomplete. The
  // definition, and that of SetTitle, follow that class.
  FIELDS_DECLARED(MagnateRankSubPage)

 protected:
  void SetTitle(const std::string& title) const;
  MagnateRankCat& Cat() const { return *_cat; }

 private:
  Ref<Engine::Object> _root;
  Ref<MagnateRankCat> _cat;
  std::vector<std::string> _helpKeys;
};

class RankingMagnate : public MagnateRankSubPage {
 public:
  void Open(int season);
  void Display() override;
  void Hide() override;
  void GoToMyRank() { Request(RankedPages::PlayersPage); }
  void GoToTopRank() { Request(1); }
  void GoToRewards();

  FIELDS(RankingMagnate, MagnateRankSubPage, _companyPrefab, _rewardPrefab, _pages, _noElements,
         _seasonRewardsButtonLabel)
  OPERATIONS(RankingMagnate, GoToMyRank, GoToTopRank, GoToRewards)

 private:
  // An airline with this id has no profile to open; RankingButtonAction shows a message instead.
  static constexpr int DeletedAirlineId = 0;

  void OnStart() override {
    _pages.Begin(Lifetime(), [this](int page) { Request(page); });
  }
  void Request(int page);
  void OnRankingRequestFinished(const SeasonResult& result, bool showsPlayer);
  void RankingButtonAction(const SEASON::Airline& airline);

  Ref<Engine::Object> _companyPrefab;
  Ref<Engine::Object> _rewardPrefab;
  RankedPages _pages;
  Ref<Engine::Object> _noElements;
  Ref<Engine::Label> _seasonRewardsButtonLabel;
  // Open sets it before Display, since the titles and each request read it.
  int _season = 0;
  Engine::Lifetime _request;
};
COMPONENT(RankingMagnate)

class MagnateRewards : public MagnateRankSubPage {
 public:
  void Open(int season);
  void Hide() override;

  FIELDS(MagnateRewards, MagnateRankSubPage, _rewardPrefab, _grid)

 private:
  Ref<Engine::Object> _rewardPrefab;
  Helper::TableWithScrollView _grid;
  Engine::Lifetime _request;
};
COMPONENT(MagnateRewards)

class MagnateSeasonsList : public MagnateRankSubPage {
 public:
  void Display() override;

  FIELDS(MagnateSeasonsList, MagnateRankSubPage, _seasonPrefab, _grid, _noSeason)

 private:
  Ref<Engine::Object> _seasonPrefab;
  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _noSeason;
};
COMPONENT(MagnateSeasonsList)

class MagnateRankCat : public SideOverlayCat {
 public:
  void Toggle(bool isActive) override {
    SideOverlayCat::Toggle(isActive);
    // No page equals nullptr, so switching off hides all three, and the ranking and the rewards
    // drop their requests and rows as they go.
    isActive ? OpenSeasonsList() : Show(nullptr);
  }
  void OpenSeasonsList() {
    // The other pages are hidden first, so a reply meant for one of them can't arrive behind this
    // one.
    Show(&*_seasonsListPage);
    _seasonsListPage->Display();
  }
  void OpenRanking(int season) {
    Show(&*_rankingPage);
    _rankingPage->Open(season);
  }
  void OpenRewards(int season) {
    Show(&*_rewardsPage);
    _rewardsPage->Open(season);
  }

  FIELDS(MagnateRankCat, SideOverlayCat, _rankingPage, _rewardsPage, _seasonsListPage)
  OPERATIONS(MagnateRankCat, OpenSeasonsList)

 private:
  // The others are hidden.
  void Show(const MagnateRankSubPage* page) {
    for (MagnateRankSubPage* one :
         std::initializer_list<MagnateRankSubPage*>{&*_rankingPage, &*_rewardsPage, &*_seasonsListPage}) {
      // The wanted page is skipped, not shown: making it visible is left to its own Open or
      // Display. Hide is virtual, so each page does its own clearing up.
      if (one != page) one->Hide();
    }
  }

  Ref<RankingMagnate> _rankingPage;
  Ref<MagnateRewards> _rewardsPage;
  Ref<MagnateSeasonsList> _seasonsListPage;
};
COMPONENT(MagnateRankCat)

FIELDS_DEFINED(MagnateRankSubPage, Component, _root, _cat, _helpKeys)
void MagnateRankSubPage::SetTitle(const std::string& title) const { _cat->SetHeader(title, _helpKeys); }

// ---------------------------------------------------------------- The seasons

class MagnateSeasonItem : public Component {
 public:
  void Init(const APIJSON::AIRLINE::RankingsMagnate& season, Action action) {
    _seasonLabel->SetText(SeasonText("Season", "#COUNT", season.season));
    _rankingButtonLabel->SetText(SeasonText("RankingButton", "#COUNT", season.season));
    // Add joins a handler to those already there, so Init belongs to a fresh item, as Display
    // creates them. A second Init would make one click run both actions.
    _goToRanking->Clicked().Add(Lifetime(), std::move(action));
    const auto date = [](const APIJSON::GLOBAL::DateTime& day) {
      // A date that is missing from the season is written as "-".
      return day ? CVTools::GetStringFormatedFromDateWithFormat("d", day.GetDateTime()) : "-";
    };
    _duration->SetText(Wording::Sentence("MenuRoot/Overlay/SidePanel/MagnateRanking/Date",
                                         {{"#STARTDATE", date(season.startDate)}, {"#ENDDATE", date(season.endDate)}}));
    // A negative rank marks a season without the player; 0 would still count as taking part. The
    // flag swaps the two parents and turns rank, profit and value into "-".
    const bool participated = season.rank >= 0;
    _noParticipationParent->SetActive(!participated);
    _rewardsParent->SetActive(participated);
    _rank->SetText(participated ? Wording::Count(season.rank) : "-");
    _sp->SetText(participated ? Wording::Dollars(season.structuralprofit) : "-");
    _value->SetText(participated ? Wording::Dollars(season.valorization) : "-");
    _noParticipationMessage->SetText(season.message);
    const auto& rewards = season.gains.rewards;
    _tc->SetText(Wording::Amount(rewards.TC, ":tc:"));
    _cvc->SetText(Wording::Coins(rewards.ZuRedod));
    _dollars->SetText(rewards.dollars > 0 ? Wording::Dollars(rewards.dollars) : "");
  }
  FIELDS(MagnateSeasonItem, Component, _seasonLabel, _rank, _sp, _value, _rankingButtonLabel, _goToRanking,
         _noParticipationParent, _noParticipationMessage, _rewardsParent, _tc, _cvc, _dollars, _duration)

 private:
  Ref<Engine::Label> _seasonLabel;
  Ref<Engine::Label> _rank;
  Ref<Engine::Label> _sp;
  Ref<Engine::Label> _value;
  Ref<Engine::Label> _rankingButtonLabel;
  Ref<Engine::Button> _goToRanking;
  Ref<Engine::Object> _noParticipationParent;
  Ref<Engine::Label> _noParticipationMessage;
  Ref<Engine::Object> _rewardsParent;
  Ref<Engine::Label> _tc;
  Ref<Engine::Label> _cvc;
  Ref<Engine::Label> _dollars;
  Ref<Engine::Label> _duration;
};
COMPONENT(MagnateSeasonItem)

void MagnateSeasonsList::Display() {
  MagnateRankSubPage::Display();
  SetTitle(Translation("MenuRoot/Overlay/SidePanel/MagnateRanking/SeasonsListTitle"));
  // Display runs at each return to the list, so without this the seasons would pile up.
  _grid.Clear();
  // The seasons are read from AirlineInfo without a request, so whether to show the empty notice
  // is known at once.
  const auto& seasons = Single<AirlineInfo>().MagnateRankings();
  for (const auto& season : seasons) {
    // The number is copied, so a later click doesn't depend on the season still being in
    // AirlineInfo's list.
    _grid.AddSceneObject<MagnateSeasonItem>(*_seasonPrefab)->Init(season, [this, number = season.season] {
      Cat().OpenRanking(number);
    });
  }
  _noSeason->SetActive(seasons.empty());
  _grid.ResetPosition();
}

// ---------------------------------------------------------------- The ranking of one

void RankingMagnate::Open(int season) {
  _season = season;
  Display();
}

void RankingMagnate::Display() {
  MagnateRankSubPage::Display();
  SetTitle(SeasonText("SeasonResults", "#SEASON", _season));
  _seasonRewardsButtonLabel->SetText(SeasonText("RewardsButton", "#SEASON", _season));
  // The notice and the rows of the season shown before go now, not with the reply, or they would
  // stand under the new title while the request runs.
  _noElements->SetActive(false);
  _pages.Clear();
  GoToMyRank();
}

void RankingMagnate::Hide() {
  // The request ends before the rows go, so a late reply can't fill a hidden page.
  _request.Clear();
  _pages.Clear();
  MagnateRankSubPage::Hide();
}

void RankingMagnate::GoToRewards() { Cat().OpenRewards(_season); }

void RankingMagnate::Request(int page) {
  // One request at a time: a quick change from GoToMyRank to GoToTopRank leaves only the last one
  // to fill the list. Clearing comes before SetWaiting(true), so that nothing run by the old
  // request's end can cancel the new wait.
  _request.Clear();
  _pages.SetWaiting(true);
  // Finally stands before Subscribe, so the ends of the list listen again after an error too.
  Api::RankingMagnateSeasonCalls::Ranking(page, _season) | Finally([this] { _pages.SetWaiting(false); }) |
      Subscribe(
          _request,
          [this, page](const SeasonResult& result) {
            // The reply gives the number of its page but not that the player's page was asked for,
            // so the requested page is remembered here.
            OnRankingRequestFinished(result, page == RankedPages::PlayersPage);
          },
          [](const std::exception_ptr& error) {
            // There is no retry on this path: the error is reported and the profile overlay
            // opened.
            Api::WebRequest::HandleDefaultError(error);
            PopupOpener::OpenOverlayProfile();
          });
}

void RankingMagnate::OnRankingRequestFinished(const SeasonResult& result, bool showsPlayer) {
  const bool isEmpty = result.list.empty() && result.paging.pageCount <= 1;
  _noElements->SetActive(isEmpty);
  if (isEmpty) return;
  _pages.Clear();
  _pages.SetPage(result.paging.current, result.paging.pageCount);
  // Rows are added in the order of the calls, which puts the reward of a band directly above its
  // first airline.
  ForEachRow(
      result,
      [&](std::size_t band, const SEASON::Gains& gains) {
        _pages.AddRow<MagnateRankReward>(*_rewardPrefab).Init(result, band, gains);
      },
      [&](const SEASON::RankedPlayer& player) {
        // The braces build the general RankedPlayer by position, so these values must keep the
        // order of its fields. The airline is captured by value, because the click outlives the
        // reply.
        _pages.AddRow<GenericRankingElement>(*_companyPrefab)
            .Init({player.rank,
                   {player.airline.id, player.airline.name},
                   player.valorization,
                   player.structuralprofit,
                   player.stars},
                  [this, airline = player.airline] { RankingButtonAction(airline); });
      });
  // Only the answer to PlayersPage is centred. A page reached by number starts at its top, even if
  // the player is on it.
  showsPlayer ? _pages.CenterOnMyAirline() : _pages.ShowTop();
}

void RankingMagnate::RankingButtonAction(const SEASON::Airline& airline) {
  if (airline.id != DeletedAirlineId) return Object()->RequireUpward<Profile>().OpenProfile(airline.id);
  HomePopupManager::Tell(AsTyped(airline.name), Translation("MicroPopup/MagnateRanking/PlayerDeleted/Content"));
}

// ---------------------------------------------------------------- The rewards of one

void MagnateRewards::Open(int season) {
  Display();
  SetTitle(SeasonText("RewardsButton", "#SEASON", season));
  _request.Clear();
  // Only page 1 is asked for. The last band begins at rank 11, so that page shows every band if it
  // reaches that far and each first rank is held by someone.
  Api::RankingMagnateSeasonCalls::Ranking(1, season) |
      SubscribeWithDefaultErrorAndRetryPopup(_request, [this](const SeasonResult& result) {
        _grid.Clear();
        // ForEachRow is used for its bands alone; the airlines are passed over. A band whose first
        // rank is missing from the reply gets no row.
        ForEachRow(
            result,
            [&](std::size_t band, const SEASON::Gains& gains) {
              _grid.AddSceneObject<MagnateRankReward>(*_rewardPrefab)->Init(result, band, gains);
            },
            [](const SEASON::RankedPlayer&) {});
        _grid.ResetPosition();
      });
}

void MagnateRewards::Hide() {
  // Cancelling comes first here as well, since the reply handler writes into _grid.
  _request.Clear();
  _grid.Clear();
  MagnateRankSubPage::Hide();
}

}  // namespace
