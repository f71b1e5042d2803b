// What analytics and crash reports learn of the teaching funnels.
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"

namespace {

using Funnel = TeachingFunnelManager::Funnel;

namespace Trackers {
// Labels whose value is worked out on the device. A tracker with another label sends the value
// that it came with.
constexpr const char* MainTrigger = "main_trigger";
constexpr const char* TotalElapsedTime = "total_elapsed_time";
constexpr const char* PreviousStepElapsedTime = "previous_step_elapsed_time";
}  // namespace Trackers

// Keeps two start times, one for the funnel and one for the step before, and sends an event for
// each step shown and for each funnel skipped.
class FunnelTrackerView : public Component {
 public:
  void LogSkipFunnel(const Funnel& funnel) const {
    TrackingTools::TrackEvent(Format("Funnel_{0}_{1}_Skip", funnel.label, StartTrigger()));
  }

  void SendTrackerLog(const std::string& startTrigger, const Funnel& funnel, const Funnel::Step& step) const {
    // A step without trackers sends no event at all, not an event without parameters.
    if (step.trackers.empty()) return;
    AnalyticsParameters parameters;
    for (const auto& tracker : step.trackers) parameters.emplace_back(tracker.label, GetTrackerValue(tracker));
    TrackingTools::TrackEvent(GetTrackerName(startTrigger, funnel, step), std::move(parameters));
  }

  // Times are in seconds with two decimals. If the funnel starts at 10, its first step shows at
  // 12.5 and its second at 20, then the second step reports 7.50 since the previous step and 10.00
  // in total.
  std::string GetTrackerValue(const APIJSON::GUIDED_TOUR::Tracker& tracker) const {
    if (tracker.label == Trackers::MainTrigger) return StartTrigger();
    if (tracker.label == Trackers::PreviousStepElapsedTime) return WriteSecondsSince(_previousStepStartTimeSec);
    if (tracker.label == Trackers::TotalElapsedTime) return WriteSecondsSince(_funnelStartTimeSec);
    return tracker.value;
  }
  // Label "lease", trigger 7, step 2 and step id 31 give "Funnel_lease_7_2_31".
  static std::string GetTrackerName(const std::string& startTrigger, const Funnel& funnel, const Funnel::Step& step) {
    return Format("Funnel_{0}_{1}_{2}_{3}", funnel.label, startTrigger, step.step, step.id);
  }

  FIELDS(FunnelTrackerView, Component)

 private:
  void OnCreated() override {
    _funnelStartTimeSec = _previousStepStartTimeSec = Now();
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    manager.FunnelEvents() | Subscribe(Lifetime(), [this](const FunnelEvent& event) {
      // Both times restart together, so the first step measures its previous time from the start
      // of the funnel.
      if (event.state == TeachingFunnelState::Starting) _funnelStartTimeSec = _previousStepStartTimeSec = Now();
      // By now the manager has let go of the funnel, so it is taken from the event. The starting
      // trigger id is still there, since an end doesn't reset it.
      if (event.state == TeachingFunnelState::Skipped) LogSkipFunnel(event.funnel);
    });
    manager.CurrentStepObservable() | Subscribe(Lifetime(), [this, &manager](const Funnel::Step& step) {
      // The event goes out before the step time is renewed below; the other way round, the
      // previous step would seem to have taken no time.
      if (manager.CurrentFunnel()) SendTrackerLog(StartTrigger(), *manager.CurrentFunnel(), step);
      _previousStepStartTimeSec = Now();
    });
  }

  static std::string StartTrigger() { return WriteNumber(TeachingFunnelManager::Instance().StartingTriggerId()); }
  static double Now() { return Game::Current().Clock().Time(); }
  static std::string WriteSecondsSince(double time) { return Engine::WriteFixed(Now() - time, 2); }

  double _funnelStartTimeSec = 0;
  double _previousStepStartTimeSec = 0;
};
COMPONENT(FunnelTrackerView)

class TeachingFunnelFirebaseKeySetterView : public Component {
  static constexpr const char* None = "None";
  FIELDS(TeachingFunnelFirebaseKeySetterView, Component)

  void OnCreated() override {
    // Set at once, so that a crash before the first funnel carries a defined key too.
    CrashlyticsCustomKeys::SetTeachingFunnelKey(None);
    TeachingFunnelManager::Instance().FunnelEvents() | Subscribe(Lifetime(), [](const FunnelEvent& event) {
      const bool isStarting = event.state == TeachingFunnelState::Starting;
      // Each state other than Starting puts the key back, so a report names a funnel only while it
      // runs. When one funnel replaces another, the end of the old one is announced first, and the
      // new label therefore stays.
      CrashlyticsCustomKeys::SetTeachingFunnelKey(isStarting ? event.funnel.label : None);
    });
  }
};
COMPONENT(TeachingFunnelFirebaseKeySetterView)

}  // namespace
