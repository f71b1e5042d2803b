#pragma once

#include <vector>

#include "game/foundation/Engine.h"

// The first record whose member has that value, or none.
template <class T, class Member, class Value>
Ptr<T> FindRecord(const std::vector<Ptr<T>>& records, Member T::*member, const Value& value) {
  for (const auto& record : records) {
    if (record && (*record).*member == value) return record;
  }
  return nullptr;
}
