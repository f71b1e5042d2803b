#pragma once

#include <memory>
#include <vector>

#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/PagingSystem.h"

// Lists that the server hands out page by page. On the object of a <list>, which asks for more as its ends come near.

enum class PagePosition { Start = 0, End = 1 };

template <class T>
struct PageData {
  std::vector<T> Elements;
  PagePosition Position = PagePosition::End;
};

// All of it that doesn't depend on what the items are.
class PaginatedDataBase : public Component {
 public:
  virtual void RequestInitialData() = 0;
  virtual void RequestData(int pageIndex, PagePosition position) = 0;
  virtual void Clear();  // a page on its way doesn't arrive any more

  // Of the ends at which it pages.
  void ActivateCallbacks() { AtPagedEnds(&PaginatedDataBase::ActivateCallback); }
  void MuteCallbacks() { AtPagedEnds(&PaginatedDataBase::MuteCallback); }
  void UnmuteCallbacks() { AtPagedEnds(&PaginatedDataBase::UnmuteCallback); }
  void DeactivateCallbacks() { AtPagedEnds(&PaginatedDataBase::DeactivateCallback); }
  void ActivateCallback(PagePosition position);
  void MuteCallback(PagePosition position) { EventAt(position).Mute(); }
  void UnmuteCallback(PagePosition position) { EventAt(position).Unmute(); }
  void DeactivateCallback(PagePosition position) { EventAt(position).ClearCallback(); }

  FIELDS(PaginatedDataBase, Component, _paginatedAtTheStart, _paginatedAtTheEnd, _autoInitializePaginationCallbacks,
         _fillsViewport)

 protected:
  virtual std::unique_ptr<IPagingSystem> ConstructPagingSystem() const { return std::make_unique<::PagingSystem>(); }
  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;

  // In place of the one before. The ends are silent until the frame after EndRequest.
  Engine::Lifetime& BeginRequest();
  void EndRequest();
  void OnPageAdded();

  Ref<RidiridoRV::RecyclerView> RecyclerView;
  std::unique_ptr<IPagingSystem> PagingSystem;

 private:
  void AtPagedEnds(void (PaginatedDataBase::*apply)(PagePosition));
  RidiridoRV::ScrollReachingExtremityEvent& EventAt(PagePosition position) const;
  void OnThresholdReaching(PagePosition position);

  bool _paginatedAtTheStart = false;
  bool _paginatedAtTheEnd = true;
  bool _autoInitializePaginationCallbacks = true;
  bool _fillsViewport = false;  // for pages so short that nobody could scroll to the next one
  Engine::Lifetime _filling;
  Engine::Lifetime _request;
  Engine::Lifetime _unmuting;
};

// `Reply` is the server's record of one page.
template <class T, class Reply>
class PaginatedData : public PaginatedDataBase {
 public:
  Observable<PageData<T>> ObserveAddPage() const { return _subjectAddPage; }

  void RequestInitialData() override { Load(GetInitialCall(), PagePosition::End); }
  void RequestData(int pageIndex, PagePosition position) override {
    Load(GetCallForPage(pageIndex, position), position);
  }

  FIELDS(PaginatedData, PaginatedDataBase)

 protected:
  virtual std::vector<T> SelectDataListFromBaseMessage(const Reply& baseMessage) const = 0;
  virtual Observable<Reply> GetInitialCall() = 0;
  virtual Observable<Reply> GetCallForPage(int pageIndex, PagePosition position) = 0;

 private:
  void Load(const Observable<Reply>& call, PagePosition position) {
    Engine::Lifetime& request = BeginRequest();
    call | RetryWithDefaultPopup() | Finally([this] { EndRequest(); }) |
        SubscribeWithDefaultError(request, [this, position](const Reply& reply) {
          PagingSystem->Add(reply.paging);
          _subjectAddPage.Next({SelectDataListFromBaseMessage(reply), position});
          OnPageAdded();
        });
  }

  Subject<PageData<T>> _subjectAddPage;
};

// Collects the pages in a list that it shares with whoever shows them.
template <class T, class Reply>
class PaginatedDataList : public PaginatedData<T, Reply> {
  using Base = PaginatedData<T, Reply>;

 public:
  void Clear() override {
    Base::Clear();
    _dataList->Clear();
  }

  FIELDS(PaginatedDataList, Base, _dataList)

 protected:
  void OnCreated() override {
    Base::OnCreated();
    this->ObserveAddPage() | Subscribe(this->Lifetime(), [this](const PageData<T>& page) { InsertPage(page); });
  }
  void OnEnabled() override { _dataList->Clear(); }
  void OnDisabled() override { _dataList->Clear(); }

  Ref<ReactiveCollectionVariable<T>> _dataList;

 private:
  void InsertPage(const PageData<T>& page) {
    _dataList->InsertRange(page.Position == PagePosition::Start ? 0 : _dataList->Count(), page.Elements);
  }
};
