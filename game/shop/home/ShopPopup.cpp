#include "game/services/TrackingTools.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

// What the older popups of the shop have in common: their controls say when the workshop is opened.
class ShopPopup : public CVPopupWithCat {
 public:
  void LogOpenWorkshopToFirebase() {
    constexpr const char* WorkshopOpenEventName = "workshop_open";
    const auto& airline = Single<AirlineInfo>();
    const auto& start = Single<LoadingContainer>().Loading1();
    TrackingTools::TrackEvent(WorkshopOpenEventName,
                              {{"player_id", airline.Id()},
                               {"maxStars_number", airline.MaxStars()},
                               {"player_tc_amount", Single<ResourcesContainer>().TravelCards.Value()},
                               {"hasAlreadyPaid", start && start->hasAlreadyPaid}});
  }
  OPERATIONS(ShopPopup, LogOpenWorkshopToFirebase)
};
COMPONENT(ShopPopup)

}  // namespace
