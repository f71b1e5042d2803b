#pragma once

#include <algorithm>
#include <vector>

#include "game/world/records/Envelope.h"

namespace Local {

// That page of a list, the first being 1, and what the reply says of it. Beyond the last one it is empty.
template <class T>
std::vector<T> PageOf(const std::vector<T>& all, int page, int perPage, APIJSON::GLOBAL::Pagination& paging) {
  const int count = static_cast<int>(all.size());
  const int pages = (count + perPage - 1) / perPage;
  paging = {.last = pages, .current = page, .numItemsPerPage = perPage, .pageCount = pages, .totalCount = count};
  if (page < 1 || page > pages) return {};
  return {all.begin() + (page - 1) * perPage, all.begin() + std::min(page * perPage, count)};
}

}  // namespace Local
