/*
 * Switches a row between its main and detail faces by a cross-fade, and moves a mark along the
 * dots of pages. PageLocator changes its index first and then calls Move, which glides to the dot
 * at that index. DisplayPageIcons decides which dots are seen and leaves the index alone.
 */
#include "game/ui/controls/ListEntries.h"

#include "engine/ui/Motion.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"

COMPONENT(StandardListEntry)
COMPONENT(DetailedListEntry)
COMPONENT(PageLocator)

// ---------------------------------------------------------------- Rows

void DetailedListEntry::OnStart() {
  DetailButton->Clicked().Add(Lifetime(), [this] { DisplayDetail(); });
  BackButton->Clicked().Add(Lifetime(), [this] { DisplayMain(); });
}

void DetailedListEntry::DisplayDetail() {
  CrossFade(*DetailWidget, *MainWidget);
  Api::AgendaCalls::RouteIfNeeded("tuto_3.0_followTheGuide1_aircraftDetail") | SubscribeSilently();
}

void DetailedListEntry::DisplayMain() { CrossFade(*MainWidget, *DetailWidget); }

void DetailedListEntry::CrossFade(Engine::Group& shown, Engine::Group& hidden) {
  constexpr double Duration = 0.2;
  // Stops what is left of an earlier switch. If the player turns back within 0.2 seconds, the old
  // fade would otherwise pull at the same group and could switch off the face that is now coming
  // in.
  _appearing.Kill();
  _disappearing.Kill();
  shown.Object()->SetActive(true);
  _appearing = Engine::FadeTo(shown, 1, Duration).With(Engine::Ease::InOutQuad);
  // The hidden face stays active until its fade is over; switched off sooner, it would vanish at
  // once.
  _disappearing = Engine::FadeTo(hidden, 0, Duration).With(Engine::Ease::InOutQuad).OnEnd([&hidden] {
    hidden.Object()->SetActive(false);
  });
}

// ---------------------------------------------------------------- Dots

void PageLocator::DisplayPageIcons(int pageCount) {
  // Each page needs a dot of its own. With too few, nothing is changed and only the error is
  // logged.
  if (pageCount > static_cast<int>(_pageIcons.size())) {
    return Logs::Error.Error().Write("Pages count is greater than page icons count");
  }
  // For one page or none, both the dots and the mark are hidden.
  const bool hasSeveral = pageCount > 1;
  for (std::size_t i = 0; i < _pageIcons.size(); ++i) {
    _pageIcons[i]->Object()->SetActive(hasSeveral && static_cast<int>(i) < pageCount);
  }
  _currentPageIcon->Object()->SetActive(hasSeveral);
  // The layout is rebuilt now because Move and Reset read the positions of the dots, which shift
  // with the number shown.
  if (hasSeveral) Engine::Rect::Of(*_pageIcons.front()->Object()->Parent()).RebuildLayout();
}

void PageLocator::MoveToNextPage() {
  if (_currentPageIndex + 1 >= static_cast<int>(_pageIcons.size())) {
    return Logs::Error.Error().Write("You tried to move to the next page but you were already at the last page");
  }
  ++_currentPageIndex;
  Move();
}

void PageLocator::MoveToPreviousPage() {
  if (_currentPageIndex == 0) {
    return Logs::Error.Error().Write("You tried to move to the previous page but you were already at the first page");
  }
  --_currentPageIndex;
  Move();
}

void PageLocator::Move() {
  // The target is where the dot stands now; if it moves during the glide, the mark doesn't follow.
  const Engine::Rect& dot = *_pageIcons[static_cast<std::size_t>(_currentPageIndex)];
  Engine::MoveOnScreenTo(*_currentPageIcon, dot.Position(), MoveDuration).With(Engine::Ease::InOutSine);
}

void PageLocator::Reset() {
  // Jumps without a glide. There must be at least one dot.
  _currentPageIcon->SetPosition(_pageIcons.front()->Position());
  _currentPageIndex = 0;
}
