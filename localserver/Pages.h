#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "game/world/records/Envelope.h"

namespace Local {

// One page of a list, the first being 1; the reply is told which of how many. A page past the last is empty.
template <class T>
std::vector<T> PageOf(const std::vector<T>& all, int page, int itemsAPage, APIJSON::GLOBAL::BaseMessage& reply) {
  const int total = static_cast<int>(all.size());
  const int pages = (total + itemsAPage - 1) / itemsAPage;
  reply.paging = {pages, page, itemsAPage, pages, total};
  const auto after = [&](std::int64_t count) {
    return all.begin() + std::clamp<std::int64_t>(count * itemsAPage, 0, total);
  };
  return {after(page - std::int64_t{1}), after(page)};
}

}  // namespace Local
