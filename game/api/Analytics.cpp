/*
 * Tracks request times and plain events; the action "Join alliance" becomes the event
 * "Requested_Join_alliance", with the time beside it.
 */
#include "game/api/Analytics.h"

#include "game/services/TrackingTools.h"

void CV::SendRequestEvent(std::string_view requestedAction, double requestTime) {
  TrackingTools::TrackEvent("Requested_" + ReplaceAll(requestedAction, " ", "_"), "time", requestTime);
}

void CV::SendEvent(std::string_view eventName) { TrackingTools::TrackEvent(eventName); }
