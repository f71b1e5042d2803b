#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/api/Doors.h"
#include "game/ui/dialogs/UIParticlesParameters.h"

namespace APIJSON::MassTools {
struct Summary;
}
namespace APIJSON::DUV_AIRCRAFT {
struct SimpleAircraftProfile;
}
namespace APIJSON::PLANNING {
struct LineAircraftPlanning;
}
struct LineInfoAgenda;

// What screens and dialogs ask of the features.
namespace Doors {

// Guided tours, objectives and teaching funnels.
inline Door<bool()> GuidedTourInProgress{false};
inline Door<void()> ConfirmEndOfGuidedTour;
inline Door<std::vector<std::string>()> GuidedObjectiveIds;
inline Door<std::vector<std::string>()> GuidedTourIds;
inline Door<bool()> GuidedObjectiveInProgress{false};
inline Door<void(const std::string& appName)> StartGuidedObjective;
inline Door<void(const std::string& id, bool fromHomeScreen)> StartGuidedTour;
inline Door<void()> EndGuidedTour;
// The tour of that objective jumps to a step, if it runs and the other step is done.
inline Door<void(std::string_view objectiveId, int doneStep, int toStep)> SkipGuidedTourStep;
inline Door<bool()> InTeachingFunnel{false};
inline Door<bool()> AnyFunnelUnfinished{false};
inline Door<Engine::Observable<Engine::Unit>()> FunnelEndings{Engine::Never<Engine::Unit>()};
// The player has just finished the first-run tutorial.
inline Door<bool()> ComesFromTutorialEnd{false};
// The player has found the agenda, to which the last step of the tutorial points.
inline Door<void()> LeaveEndOfTutorial;
// A dialog was made whose blocker a running objective must let the player tap.
inline Door<void(Engine::Object& dialog)> LetObjectivesReachDialog;

// Sparkles under that object, with a RenderQueueModifier; null while there are no guided tours.
inline Door<Engine::Object*(Engine::Object& parent)> MakeHighlightParticles;
inline Door<void()> NextTutorialSlide;
// A step of the running funnel is about the deliveries with that action id.
inline Door<bool(int actionId)> FunnelHasAction{false};
inline Door<void(const std::string& text)> ShowGuideText;

// The accounts that a development build offers at the login: the one that is logged in, and that of an airline.
inline Door<void()> StoreTestCredential;
inline Door<void(int airlineId)> RemoveTestCredential;

// The flight radar.
inline Door<void(int airportId, bool frozen)> FreezeHubOnRadar;
inline Door<bool(int aircraftId)> RadarShowsAircraft{false};
inline Door<void(int aircraftId)> FollowAircraft;

// Where rewards lead.
inline Door<void(const APIJSON::MassTools::Summary& summary)> OpenMassToolsReport;
inline Door<void()> StartRoutesFinder;
inline Door<void()> StartAlliancesMap;

// The week of an aircraft, from the reply of PlanningCalls::Lines. The current route is one of `lines`, or none.
inline Door<void(
    const Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>& aircraft, const std::vector<Ptr<LineInfoAgenda>>& lines,
    const std::vector<APIJSON::PLANNING::LineAircraftPlanning>& plannings, const Ptr<LineInfoAgenda>& currentLine)>
    OpenWeeklyPlanning;
// The name of the characteristic that an objective's reward raises; empty for any other reward.
inline Door<std::string(std::string_view rewardType)> CompanyBonusCaptionKey;

// The shop, on a category; `offerId` -1 is none. The origin is what analytics says of the next visit.
inline Door<void(const std::string& category, std::int64_t offerId, bool isMainShopButton)> OpenShop;
inline Door<void(std::string_view origin)> SetShopOrigin;
// Each purchase there: what the pages below the shop say of costs and free tries is out of date.
inline Door<Engine::Observable<Engine::Unit>()> ShopPurchases{Engine::Never<Engine::Unit>()};

// The small popup of a delivery, if it is there.
inline Door<void()> CloseDeliveryPopup;

// Symbols of a currency that burst out where it was earned and fly to its counter: first prepared, then sent off.
inline Door<void(const std::vector<Particles::UIParticlesParameters>& parameters, bool clear)> PrepareCurrencyParticles;
inline Door<void()> EmitCurrencyParticles;

// Of the object that carries a screen's tour.
inline Door<bool(const Engine::Object& screen)> GuidedTourRunsOn{false};
inline Door<void(Engine::Object& screen)> ResumeGuidedTour;
inline Door<void()> StepGuidedTourBack;                         // to the popup below
inline Door<void(Engine::Object& screen)> LetGoOfGuidedButton;  // that the tour waits for: it is covered

// Help, news and players, which other screens lead to.
inline Door<void(const std::vector<std::string>& textKeys, const std::string& fullHelpUrl)> ShowHelp;
inline Door<void()> OpenGazette;
// Now, then at each change.
inline Door<Engine::Observable<bool>()> HelpPanelShown{Engine::Just(false)};
inline Door<void()> OpenMyProfile;
inline Door<void(int airlineId)> OpenOtherProfile;
inline Door<void()> OpenRanking;
inline Door<void()> ContactSupport;

inline Door<bool()> MaintenanceGameRuns{false};
// To the crash reporter: the map is in front again.
inline Door<void()> LogCurrentMapScreen;

// The small popups and the side panels.
inline Door<void(const std::string& titleKey, const std::string& content)> ShowInformation;
inline Door<void(const Engine::Action& retry)> ShowConnectionError;
inline Door<void(bool withSupport)> ShowStandardError;
inline Door<void()> OpenOptions;
// What happened while the player was away.
inline Door<void()> OpenReconnectionSummary;
inline Door<void(std::string_view page)> ToggleLeftOverlay;  // "Agenda"

// The back key: whoever it is meant for takes it and says so. Asked in this order, other screens in between.
inline Door<bool()> LoadingScreenIsThere{false};  // before the first login: presses are ignored
inline Door<bool()> CloseMaintenanceGame{false};
inline Door<bool()> CancelGuidedObjective{false};
inline Door<bool()> CloseHelpPanel{false};
inline Door<bool()> AskToLeaveMap{false};
inline Door<bool()> AskToLeaveLaunchScreen{false};
inline Door<bool()> CloseAircraftSelectionOfMap{false};

// Whether the player is in an alliance: now, then at each change.
inline Door<Engine::Observable<bool>()> InAlliance{Engine::Just(false)};
// The details of the aircraft that was fitted anew are out of date.
inline Door<void()> MarkAircraftReconfigured;
// The tour that runs goes on with that button, or is left by it.
inline Door<void(Engine::Object& button, bool isExit)> RegisterGuidedTourButton;
inline Door<std::string()> GuidedTourObjective;
// The link by which the player last came into the game; empty without one.
inline Door<std::string()> LaunchOrigin;

// A hub too small for the aircraft: the player may go on all the same.
inline Door<void(const Engine::Action& goOn)> WarnOfIncompatibleHub;

}  // namespace Doors
