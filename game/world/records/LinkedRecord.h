#pragma once

#include <memory>

#include "game/foundation/Engine.h"

// The record that an id stands for. It is looked up on first use and again once nobody else holds it, so that no
// record keeps an old list alive.
template <class T>
class LinkedRecord {
 public:
  LinkedRecord() = default;
  LinkedRecord(const Ptr<T>& record) : _record(record.Shared()) {}

  template <class Find>
  Ptr<T> Or(Find&& find) const {
    if (auto record = _record.lock()) return record;
    const Ptr<T> found = find();
    _record = found.Shared();
    return found;
  }

 private:
  mutable std::weak_ptr<T> _record;
};
