#pragma once

#include "game/foundation/Engine.h"

// Remembers the ids of what was new, so that rows stay highlighted after the news has been marked as read.
template <class T>
class CachedListControler : public Component {
 public:
  // The first reading after a refill counts as seen by the player.
  const ReadOnlyCollection<T>& cachedList() {
    if (_nextReadNotifications) ReadCache();
    return _cachedIdList;
  }
  void ReadCache() {
    _nextReadNotifications = false;
    OnReadCache();
  }
  void CacheList() {
    _cachedIdList.Clear();
    AddCached();
  }
  void AddCached() {
    _nextReadNotifications = true;
    for (const T& item : std::vector(_list().All())) AddCache(item);
  }

 protected:
  virtual ReadOnlyCollection<T> _list() const = 0;
  virtual void OnReadCache() = 0;
  virtual void AddCache(const T& item) { _cachedIdList.Add(item); }

  void OnCreated() override {
    _list().ObserveCountChanged() | Where([](std::size_t count) { return count > 0; }) | LastOfFrame() |
        Subscribe(Lifetime(), [this] { AddCached(); });
  }
  void OnEnabled() override { CacheList(); }

 private:
  Collection<T> _cachedIdList;
  bool _nextReadNotifications = false;
};
