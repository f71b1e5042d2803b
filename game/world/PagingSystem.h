#pragma once

#include "game/world/records/Envelope.h"

// Which pages of a list the client holds, and which it asks for next.
class IPagingSystem {
 public:
  virtual ~IPagingSystem() = default;
  virtual int LastPageIndex() const = 0;
  virtual int CurrentPageIndex() const = 0;
  virtual int ItemCountPerPage() const = 0;
  virtual int TotalPageCount() const = 0;
  virtual bool HasReachStart() const = 0;
  virtual bool HasReachEnd() const = 0;
  virtual int NextPageIndexAtStart() const = 0;
  virtual int NextPageIndexAtEnd() const = 0;
  virtual void Clear() = 0;
  virtual void Add(const APIJSON::GLOBAL::Pagination& page) = 0;
};

// Pages as the server numbers them. Before the first reply both ends count as reached.
class PagingSystem : public IPagingSystem {
 public:
  int LastPageIndex() const override { return _last; }
  int CurrentPageIndex() const override { return _current; }
  int ItemCountPerPage() const override { return _itemCountPerPage; }
  int TotalPageCount() const override { return _totalPageCount; }
  bool HasReachStart() const override { return !_isInit || _minLoadedPageIndex < 2; }
  bool HasReachEnd() const override { return !_isInit || _maxLoadedPageIndex >= _totalPageCount; }
  int NextPageIndexAtStart() const override { return _minLoadedPageIndex - 1; }
  int NextPageIndexAtEnd() const override { return _maxLoadedPageIndex + 1; }
  void Clear() override { *this = PagingSystem(); }
  void Add(const APIJSON::GLOBAL::Pagination& page) override;

 protected:
  virtual void Init(const APIJSON::GLOBAL::Pagination& page);
  void SetCurrentAndLast(int current, int last);

  bool _isInit = false;
  int _minLoadedPageIndex = std::numeric_limits<int>::max();
  int _maxLoadedPageIndex = std::numeric_limits<int>::min();

 private:
  int _current = -1;
  int _last = -1;
  int _itemCountPerPage = 0;
  int _totalPageCount = 0;
};

// For lists that begin on any page and go round. Inside, pages are counted from the first one received, which is 1.
class CyclicPagingSystem : public PagingSystem {
 public:
  int NextPageIndexAtStart() const override { return GetPageIndex(_minLoadedPageIndex - 1); }
  int NextPageIndexAtEnd() const override { return GetPageIndex(_maxLoadedPageIndex + 1); }
  void Clear() override { *this = CyclicPagingSystem(); }
  void Add(const APIJSON::GLOBAL::Pagination& page) override;

 protected:
  void Init(const APIJSON::GLOBAL::Pagination& page) override;

 private:
  int GetPositionIndex(int page) const;
  int GetPageIndex(int position) const;

  int _offset = 0;
};
