#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/device/WebRequest.h"
#include "game/foundation/Doors.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Agenda.h"
#include "game/world/records/AllianceVotes.h"
#include "game/world/records/Hubs.h"

namespace APIJSON::Shop {
struct CategoriesRaw;
struct OffersRaw;
}  // namespace APIJSON::Shop

// A dialog with one button that tells what went wrong with a request.
struct RequestDialog {
  Vudide::LocalizedString title;
  Vudide::LocalizedString message;
  Vudide::LocalizedString button;
  std::function<void()> onButton;  // then the dialog closes
  std::function<void()> onClosed;  // however it was closed
  bool canBeLeft = true;           // by the back key and a touch beside it
};

namespace Doors {

inline Door<void(const RequestDialog& dialog)> ShowRequestDialog;

// The full-screen loader stays until the lifetime ends. The text may be empty.
inline Door<void(Lifetime& whileRunning, const std::string& text)> StartLoading;

// The older popups.
inline Door<bool()> IsPopupOpen{false};
inline Door<void()> UsePopupReturnButton;
inline Door<void()> ClosePopup;
inline Door<void()> CloseAllPopups;
// Closes the side panels as soon as the older layer's error popup is closed.
inline Door<void()> CloseSidePanelsAfterErrorPopup;

// A route was opened that the flight radar can show at once.
inline Door<void(const Ptr<AirportOnMap>& departure, const Ptr<AirportOnMap>& destination, int hubId,
                 APIJSON::DUV_HUBS::HubStatus hubStatus)>
    AddRouteToRadar;
inline Door<void(int departureAirportId, int destinationAirportId)> RemoveRouteFromRadar;
inline Door<void(int hubId)> RemoveHubFromRadar;

struct LogoutOrder {
  int airlineId = 0;
  std::string baseUrl;
  std::string token;
  bool deleteLoginAndPassword = false;
  bool unregisterPushToken = false;
};
inline Door<void(const LogoutOrder& order)> Logout;

// A developer plays as somebody else: what that login brings isn't stored.
inline Door<bool()> ImpersonatingThisLogin{false};
inline Door<void(bool enabled)> EnableProfanityFilter;

// What the first-run tutorial and the teaching funnels want of a running call.
inline Door<void(Engine::WebForm& form)> CompleteFormForFunnel;
// None: the current step isn't about deliveries. An empty list: it is, but none of its deliveries is there.
inline Door<std::optional<std::vector<int>>()> EventsThatFunnelValidates;
inline Door<void()> NextFunnelStep;
inline Door<void()> RestartFunnelStep;
// What takes the place of a word like "#N_RECRUITS" in the texts of the funnels.
inline Door<void(std::string_view key, std::string_view value)> StoreFunnelText;

// The objectives that a request has completed, and the agenda that they belong to.
inline Door<void(const APIJSON::GLOBAL::BaseMessage& reply)> CheckForAchievements;
inline Door<void(const std::vector<APIJSON::AGENDA::Agenda>& agenda)> AgendaReceived;
inline Door<void(std::string_view identifier)> CancelNotification;

inline Door<bool(std::string_view appName)> AgendaHasObjective{false};

// Which kinds of votes the player's alliance can open now.
inline Door<void(const std::vector<APIJSON::VOTES::VoteTypeRaw>& voteTypes)> VoteTypesReceived;

// What the shop shows.
inline Door<void(const APIJSON::Shop::CategoriesRaw& reply)> ShopCategoriesReceived;
inline Door<void(const APIJSON::Shop::OffersRaw& reply)> ShopOffersReceived;

}  // namespace Doors
