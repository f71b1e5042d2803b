#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/tutorials/firstrun/TutoList.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/models/LineInfoAgenda.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Events.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/Guidance.h"
#include "game/world/records/Planning.h"
#include "game/world/records/Routes.h"

class TutoHomepageLayout;

// What one step of the tutorial leaves to the next ones. Each tutorial starts without any of it; after a restart of the
// game the steps find in the world data and the start-up replies what they need.
struct TutoChoices {
  std::string _selectedSlug;  // of the continent
  std::string _countryCode;
  int _countryId = 0;
  std::string _countryFlag;  // the path of its picture
  int _hubId = -1;
  int _aircraftId = -1;
  std::optional<APIJSON::EVENT::Event> _boughtAircraftEvent;  // its delivery
  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> _aircraftProfile;
  Ptr<LineInfoAgenda> _lineInfo;
  std::vector<APIJSON::PLANNING::LineAircraftPlanning> planningNode;
  Ptr<ALL_ROUTES::MinimalRoute> Line;  // against which aircraft are rated

  // What happens only once in a tutorial.
  bool _hasSeenExplanations = false;  // of the airport categories
  bool _isFirstSkip = true;           // no way back yet from the hubs for sale
};

// Leads a new player through the first steps of his airline. The server knows how far he is.
//
//   _myManager->GoToNextSlide();
class TutoManager : public Component, public TutoChoices {
 public:
  static TutoManager* Instance() { return SceneSingle<TutoManager>::Registered(); }

  void StartTuto(const APIJSON::WELCOME::Welcome& tutoStep);
  void EndTuto();

  void GoToNextSlide();
  static void OpenNextTuto();
  void SkipToPopup(std::string_view popupName);
  // After a request that failed: the step before is shown again, as soon as the popup in front may close.
  void GoToPrevSlide();
  // Where the tutorial stands; nothing opens.
  int CurrentStep() const { return _currentStep; }
  void SetStep(int step);
  void OpenPreviousStep(int step) { _currentStep = step; }
  std::string GetCurrentStepPopupName() const;  // empty before the start
  const TutoList& Steps() const { return *_steps; }

  // The home page during the tutorial.
  void DisplayProfile();
  void DisplayResources();
  void DisplayBackground(bool display, bool showTransparentBackground);
  static void HideTutoLayout();

  bool RefreshHubIdUsingDUVData();  // whether there is a hub
  bool AircraftSkinIsLoaded(int aircraftId) const;

  // The model that the player has picked; none when there is no readable one.
  static Ptr<APIJSON::AIRCRAFTS::Aircraft> AircraftSave();
  static void SetAircraftSave(const APIJSON::AIRCRAFTS::Aircraft& aircraft);
  static void SetZuRedod(int amount);

  // The first home page after the tutorial.
  static bool IsFromTutoEnd();
  static void SetIsFromTutoEnd(bool isFromTutoEnd);

  Observable<Unit> OnTutorialStarted() const { return _onTutorialStarted; }
  Observable<Unit> OnTutorialFinished() const { return _onTutorialFinished; }

  FIELDS_DECLARED(TutoManager)

 protected:
  void OnCreated() override;

 private:
  enum class Move { Open, Return };

  Routine InitializeCurrencies(int serverStep);
  void OpenFirstPopup(int serverStep);
  void Begin(Move move);
  Routine ShowCurrentPopup(Move move);
  void LogCurrentStep() const;
  bool HasReached(std::string_view popupName) const;
  void OnEndFailed();
  void OnLogout();

  Ref<LoadingSetup> _endOfTutoSetup;
  Ref<TutoList> _steps;
  Ref<TutoHomepageLayout> _homepageLayout;
  int _currentStep = -1;
  bool _isFromTutoEnd = false;
  Subject<Unit> _onTutorialStarted;
  Subject<Unit> _onTutorialFinished;
  RoutineHandle _moving;  // to another popup, as soon as the one in front is at rest
  bool _returns = false;
  LifetimeSlot _ending;
};
