#pragma once

#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/ui/views/SeatViews.h"

// What the views of the mass pricing screen share.

using PricedRoute = Ptr<MassPricingRoutes::Route>;

// The route of the view's row, and each that takes its place.
inline Observable<PricedRoute> RoutesOfRow(const Component& view) {
  return GetModelObservableNotNull<MassPricingRoutes::Route>(&view);
}

inline Models::Seats TaggedSeatOf(const Component& view) { return view.Object()->RequireUpward<SeatTag>().Seat(); }

inline std::string WritePricingDollars(int amount) {
  return CVTools::AddCurrencyAndFormat(amount, EmojiConstants::Dollars);
}

// Once there is a page.
inline Observable<bool> HubHasNoRoutes(const MassPricingData& data) {
  return data.MassPricingGeneralProperty() | NotNull() |
         Map([](const MassPricingGeneral& page) { return page.Pagination.totalCount < 1; });
}
