// All airlines of the game by rank: a page of the profile panel. It opens where the player stands.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/RankingCalls.h"
#include "game/progression/profiles/UserProfile.h"
#include "game/progression/rankings/RankedPages.h"
#include "game/ui/home/HomeButtons.h"
#include "game/ui/popups/PopupOpener.h"

namespace {

using APIJSON::RANKING::RankingResult;

class RankingElement : public GenericRankingElement {
 public:
  // The base takes action by move, so nothing after this call may use it.
  void Init(const RankedPlayer& rankedPlayer, Action action) override {
    GenericRankingElement::Init(rankedPlayer, std::move(action));
    _stars->Set(rankedPlayer.stars);
  }
  FIELDS(RankingElement, GenericRankingElement, _stars)

 private:
  Ref<UserStarLevelView> _stars;
};
COMPONENT(RankingElement)

class Ranking : public SideOverlayCat {
 public:
  void Toggle(bool isActive) override;
  void CenterOnMyAirline();
  void CenterOnTopAirline();

  FIELDS(Ranking, SideOverlayCat, _companyPrefab, _pages, _noElements)
  OPERATIONS(Ranking, CenterOnMyAirline, CenterOnTopAirline)

 private:
  void OnStart() override {
    _pages.Begin(Lifetime(), [this](int page) { StartRankingRequest(page); });
  }
  void StartRankingRequest(int page);
  void Ranking_OnRankingFinished(const RankingResult& reply);

  Ref<Engine::Object> _companyPrefab;
  RankedPages _pages;
  Ref<Engine::Object> _noElements;

  int _playerPage = 0;  // 0: not known yet
  bool _centerOnPlayerAirline = false;
  Engine::Lifetime _request;
};
COMPONENT(Ranking)

void Ranking::Toggle(bool isActive) {
  SideOverlayCat::Toggle(isActive);
  // The request is dropped before the rows, so that a late reply can't fill the list just emptied.
  _request.Clear();
  _pages.Clear();
  _noElements->SetActive(false);
  if (!isActive) return;
  // Forgetting the page makes CenterOnMyAirline ask the server. Its shortcut could otherwise
  // centre a list that has just lost its rows.
  _playerPage = 0;
  CenterOnMyAirline();
}

void Ranking::StartRankingRequest(int page) {
  // The old request goes before the new wait begins: should its end run its Finally, that can't
  // undo the SetWaiting(true) below.
  _request.Clear();
  _pages.SetWaiting(true);
  Api::RankingCalls::Ranking(page) | Finally([this] { _pages.SetWaiting(false); }) |
      SubscribeWithDefaultErrorAndRetryPopup(_request,
                                             [this](const RankingResult& reply) { Ranking_OnRankingFinished(reply); });
}

void Ranking::Ranking_OnRankingFinished(const RankingResult& reply) {
  // An empty page of a ranking with several pages isn't an empty ranking; it goes on and replaces
  // the rows.
  const bool isEmpty = reply.list.empty() && reply.paging.pageCount <= 1;
  _noElements->SetActive(isEmpty);
  if (isEmpty) return;
  _pages.Clear();
  _pages.SetPage(reply.paging.current, reply.paging.pageCount);
  // PlayersPage is -1 and no real page number, so the number is learnt from the reply. Later pages
  // leave it alone.
  if (_playerPage == 0) _playerPage = reply.paging.current;

  auto players = reply.list;
  // Stable, so airlines that share a rank keep the order of the reply.
  std::ranges::stable_sort(players, {}, &APIJSON::RANKING::RankedPlayer::rank);
  for (const auto& player : players) {
    // The id is captured by value: a click comes after this reply and the sorted copy are gone.
    _pages.AddRow<RankingElement>(*_companyPrefab).Init(player, [this, id = player.airline.id] {
      Object()->RequireUpward<Profile>().OpenProfile(id);
    });
  }
  // The flag is read and reset in one step, so it counts for one filled page; pages reached by
  // pulling open at the top.
  if (std::exchange(_centerOnPlayerAirline, false)) {
    _pages.CenterOnMyAirline();
  } else {
    _pages.ShowTop();
  }
}

void Ranking::CenterOnMyAirline() {
  // If the player's page is 7 and 7 is on show, scrolling is enough. From page 3 it has to be
  // requested.
  if (_playerPage != 0 && _pages.CurrentPage() == _playerPage) {
    _pages.CenterOnMyAirline();
    return;
  }
  _playerPage = 0;
  _centerOnPlayerAirline = true;
  StartRankingRequest(RankedPages::PlayersPage);
}

void Ranking::CenterOnTopAirline() { _pages.CurrentPage() > 1 ? StartRankingRequest(1) : _pages.ShowTop(); }

class RankingButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayRanking(); }
};
COMPONENT(RankingButton)

}  // namespace
