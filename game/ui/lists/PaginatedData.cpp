/*
 * Asks for further pages when a list is scrolled near a paged end or its rows don't fill the
 * viewport yet. Both ways lead to OnThresholdReaching, which requests the next page unless that
 * end has been reached. BeginRequest and EndRequest enclose a request: the callbacks are muted at
 * its beginning and come back a frame after its end.
 */
#include "game/ui/lists/PaginatedData.h"

void PaginatedDataBase::OnCreated() {
  RecyclerView = &Object()->Require<RidiridoRV::RecyclerView>();
  PagingSystem = ConstructPagingSystem();
}

void PaginatedDataBase::OnStart() {
  if (_autoInitializePaginationCallbacks) ActivateCallbacks();
}

void PaginatedDataBase::OnDestroyed() {
  _filling.Clear();
  _request.Clear();
  _unmuting.Clear();
  // The events belong to the list, but their callbacks capture this object, so they mustn't
  // outlive it.
  if (RecyclerView) DeactivateCallbacks();
}

void PaginatedDataBase::Clear() {
  _filling.Clear();
  _request.Clear();
  PagingSystem->Clear();
}

Engine::Lifetime& PaginatedDataBase::BeginRequest() {
  // A fill check still waiting could start another request, and a waiting unmuting would let the
  // callbacks in during this one.
  _filling.Clear();
  _request.Clear();
  _unmuting.Clear();
  MuteCallbacks();
  return _request;
}

void PaginatedDataBase::EndRequest() {
  Timer(Frames(1)) | Subscribe(_unmuting, [this] {
    UnmuteCallbacks();
    // In a short list a beginning that has nothing more to ask for would take the end's turn every time.
    if (_paginatedAtTheStart && PagingSystem->HasReachStart()) MuteCallback(PagePosition::Start);
  });
}

void PaginatedDataBase::OnPageAdded() {
  if (!_fillsViewport) return;
  Timer(Frames(2)) | Subscribe(_filling, [this] {  // when its rows are laid out
    constexpr float enough = 1.2F;                 // viewports
    const RidiridoRV::Layout& rows = RecyclerView->Layout();
    // With a viewport of 1000, rows shorter than 1200 ask for another page. Each added page checks
    // again, until there is enough or nothing more to ask for.
    if (rows.ExpandingSize() >= enough * rows.ViewportLength()) return;
    // The end goes first; the start gets its turn once the end is exhausted or isn't paged.
    // OnThresholdReaching itself checks whether the start has more.
    if (_paginatedAtTheEnd && !PagingSystem->HasReachEnd()) return OnThresholdReaching(PagePosition::End);
    if (_paginatedAtTheStart) OnThresholdReaching(PagePosition::Start);
  });
}

void PaginatedDataBase::AtPagedEnds(void (PaginatedDataBase::*apply)(PagePosition)) {
  if (_paginatedAtTheEnd) (this->*apply)(PagePosition::End);
  if (_paginatedAtTheStart) (this->*apply)(PagePosition::Start);
}

RidiridoRV::ScrollReachingExtremityEvent& PaginatedDataBase::EventAt(PagePosition position) const {
  RidiridoRV::ScrollReachingExtremity& ends = RecyclerView->Pagination();
  return position == PagePosition::End ? ends.ScrollReachingEnd : ends.ScrollReachingBeginning;
}

void PaginatedDataBase::ActivateCallback(PagePosition position) {
  EventAt(position).SetCallback([this, position] { OnThresholdReaching(position); });
}

void PaginatedDataBase::OnThresholdReaching(PagePosition position) {
  if (position == PagePosition::End) {
    if (!PagingSystem->HasReachEnd()) RequestData(PagingSystem->NextPageIndexAtEnd(), position);
  } else if (!PagingSystem->HasReachStart()) {
    RequestData(PagingSystem->NextPageIndexAtStart(), position);
  }
}
