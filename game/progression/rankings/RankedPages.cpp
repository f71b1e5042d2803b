/*
 * Shows rows of ranked airlines and handles the paging of their list. Begin turns pulls at the
 * start and end of the list into requests for the neighbouring page, and the caller reports
 * through SetPage which page is there, which also sets the markers for more. Centring looks up the
 * player's own row by airline id and scrolls to it, or to the top if it isn't listed.
 */
#include "game/progression/rankings/RankedPages.h"

#include <algorithm>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Wording.h"

COMPONENT(GenericRankingElement)

void GenericRankingElement::Init(const RankedPlayer& rankedPlayer, Action action) {
  player = rankedPlayer;
  const auto shorten = [](std::int64_t amount) {
    return CVTools::AddCurrencyAndFormat(static_cast<double>(amount),
                                         ":dollars:", {.minifyMds = true, .minifyMls = true});
  };
  _rank->SetText(Wording::Count(player.rank));
  _name->SetText(player.airline.name);
  _valorisationLabel->SetText(shorten(player.valorization));
  _structuralProfitLabel->SetText(shorten(player.structuralProfit));
  _background->SetEnabled(player.rank % 2 == 0);
  _myCompanyFrame->SetActive(AirlineId() == Single<API_CV_Info>()._id_player);
  _button->Clicked().Add(Lifetime(), std::move(action));
}

void RankedPages::Begin(Lifetime& lifetime, std::function<void(int page)> request) {
  _list.GetSpring().PulledBeforeStart().Add(lifetime, [this, request] {
    // The page number changes only in SetPage, so repeated pulls before that ask for the same
    // page.
    if (_currentPage > 1) request(_currentPage - 1);
  });
  _list.GetSpring().EndReached().Add(lifetime, [this, request] {
    if (_currentPage < _pageCount) request(_currentPage + 1);
  });
}

void RankedPages::SetPage(int current, int count) {
  _currentPage = current;
  _pageCount = count;
  _moreBefore->SetActive(current > 1);
  _moreAfter->SetActive(current < count);
}

void RankedPages::Clear() {
  _list.Clear();
  // Page 1 of 1 hides both markers and blocks requests in both directions.
  SetPage(1, 1);
}

void RankedPages::CenterOnMyAirline() {
  Engine::ScrollView& view = _list.ScrollView();
  const auto rows = _list.SceneObject().GetAllDownward<GenericRankingElement>();
  const auto own = std::ranges::find(rows, Single<API_CV_Info>()._id_player, &GenericRankingElement::AirlineId);
  view.Stop();
  if (own == rows.end()) return ShowTop();
  Engine::Rect& content = *view.Content();
  // Heights and positions are read below, so the layout has to be up to date first.
  content.RebuildLayout();
  const float height = view.Viewport()->Height();
  const float hidden = content.Height() - height;
  const Rectangle all = content.Local();
  const Vector3 place = Engine::Rect::Of(**own).Position();
  const float fromTop = all.Bottom() - content.ToLocal({place.x, place.y}).y;  // y grows upwards
  // Place 1 is the top and 0 the bottom. With a content height of 1000, a view of 200 and a row
  // 500 from the top, (500 - 100) / 800 gives 0.5, the middle. A row 50 from the top would give a
  // negative share, which is clamped to the top. Content that fits the view stays at 1, which also
  // avoids dividing by zero.
  view.SetPlace({0, hidden <= 0 ? 1 : 1 - std::clamp((fromTop - height / 2) / hidden, 0.f, 1.f)});
}
