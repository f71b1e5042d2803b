#pragma once

// The item of a row that shows none.
struct NoData {
  bool operator==(const NoData&) const = default;
};
