/*
 * Loads the flight of the one selected aircraft, keeps its model at the game's time, and drives
 * the gauge and the music that go with it. A new selection or a change of the screen's visibility
 * leads to RequestFlight, whose answer becomes the model in OnDataChanged. From then on OnUpdate
 * moves the model and renews the view model while the content is active. The music listens to the
 * states of that same model, as long as the overview's screen is in the stack.
 */
#include "game/map/radar/aircraft/FlightOverview.h"

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/globe/PlanetInput.h"
#include "game/services/AudioManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/views/View.h"

FIELDS_DEFINED(AircraftOnRadarOverview, Component, _selector, _overviewScreen, _clickLatLong, _content)
COMPONENT(AircraftOnRadarOverview)

Observable<AircraftOnRadarFlightState> AircraftOnRadarOverview::FlightStates() const {
  // A new model replaces the states of the one before. While there is none, nothing is sent, so
  // listeners stay with the last state they heard. Distinct stands outside the switch: if one
  // flying aircraft follows another, Flying is not sent a second time.
  return _detailsModel | SwitchMap([](const Ptr<AircraftOnRadarDetailsModel>& model) {
           if (!model) return Never<AircraftOnRadarFlightState>();
           return model->FlightCycleData.State() | StartWith(model->FlightCycleData.CurrentState());
         }) |
         Distinct();
}

void AircraftOnRadarOverview::OnStart() {
  _selector->OnFlightsSelected() |
      Subscribe(Lifetime(), [this](const FlightHandlers& flights) { OnFlightsSelected(flights); });
  // Selection and visibility can come in either order. RequestFlight returns early until both are
  // there, so whichever comes last sends the call.
  _overviewScreen->IsVisible() | Distinct() | Subscribe(Lifetime(), [this] { RequestFlight(); });
}

// Without a single one it keeps its picture while it slides out.
void AircraftOnRadarOverview::OnFlightsSelected(const FlightHandlers& flights) {
  _flight = flights.size() == 1 ? flights.front() : nullptr;
  // Must come before RequestFlight, which refreshes the content: with the old model still set, the
  // previous aircraft would stay visible until the answer.
  if (_flight) _detailsModel.SetValue(nullptr);
  RequestFlight();
}

void AircraftOnRadarOverview::RequestFlight() {
  // Drops a call still under way. OnDataChanged pairs the reply with the current _flight, so a
  // late answer for another aircraft must not arrive there.
  _request.Clear();
  // Stands before the early return, so that hiding the screen also switches the content off.
  RefreshContent();
  if (!_flight || !_overviewScreen->IsVisible().Value()) return;
  Api::AircraftCalls::CurrentFlight(_flight->Flight().aircraftId, std::to_string(_flight->Id()),
                                    _flight->IsPlanningId()) |
      SubscribeWithDefaultErrorAndRetryPopup(
          _request, [this](const APIJSON::AIRCRAFTS::CurrentFlightInfo& reply) { OnDataChanged(reply); },
          [this](const std::exception_ptr&) { _selector->Clear(); });  // an empty panel would say nothing
}

void AircraftOnRadarOverview::OnDataChanged(const APIJSON::AIRCRAFTS::CurrentFlightInfo& reply) {
  const auto model = Make<AircraftOnRadarDetailsModel>(_flight, reply);
  // The model gets its time before it is published, because FlightStates reads its current state
  // as soon as the property changes.
  model->UpdateTime(Single<GameTime>().Time());
  _detailsModel.SetValue(model);
  // Fills the view model before the content is activated, so that it does not appear with the
  // texts of the aircraft before.
  UpdateTime();
  RefreshContent();
}

void AircraftOnRadarOverview::RefreshContent() {
  _content->SetActive(_detailsModel.Value() && _overviewScreen->IsVisible().Value());
}

void AircraftOnRadarOverview::OnUpdate() {
  // UpdateTime dereferences the model, hence the check for one.
  if (_detailsModel.Value() && _content->Active()) UpdateTime();
}

void AircraftOnRadarOverview::UpdateTime() {
  const Ptr<AircraftOnRadarDetailsModel> model = _detailsModel.Value();
  model->UpdateTime(Single<GameTime>().Time());
  auto now =
      AircraftOnRadarDetailsViewModel::Bind(*model, Action(this, &AircraftOnRadarOverview::GoToAircraftDetailPage));
  const auto holder = Object()->Require<ModelHolder>().Cast<AircraftOnRadarDetailsViewModel>();
  const Ptr<AircraftOnRadarDetailsViewModel> shown = holder.Model();
  // This runs at each update, so an unchanged view model is not set again and its views are left
  // alone.
  if (!shown || *shown != now) holder.SetModel(Make<AircraftOnRadarDetailsViewModel>(std::move(now)));
}

void AircraftOnRadarOverview::GoToAircraftDetailPage() {
  const Ptr<FlightHandler> flight = std::exchange(_flight, nullptr);  // a second tap finds none
  if (!flight) return;
  PopupOpener::HashOpenAircraftDetails({{"id", static_cast<int>(flight->Aircraft().id)}});
  _selector->Clear();
  _clickLatLong->SetClickLatLong(std::nullopt);
}

namespace {

// A bar that fills, with a marker at its tip.
class AircraftOnRadarGaugeView : public ViewOf<float> {
 public:
  // The string is the name of the view model's field; rename both together.
  AircraftOnRadarGaugeView() : ViewOf("GaugeFillAmountPercentage") {}
  FIELDS(AircraftOnRadarGaugeView, View, _done, _percent)

 private:
  void Show(const float& fill) override {
    _done->SetAnchors({0, 0}, {fill, 1});
    // Cut, not rounded: 0.999 reads 99%, and 100% appears only when the bar is full.
    _percent->SetText(Format("{0}%", static_cast<int>(fill * 100)));
  }

  Ref<Engine::Rect> _done;
  Ref<Engine::Label> _percent;
};
COMPONENT(AircraftOnRadarGaugeView)

// Beside the overview: the music follows the flight.
class AircraftOnRadarAudio : public Component {
  static constexpr float PreparingForDepartureSound = 0;
  static constexpr float FlyingSound = 0.5f;
  static constexpr float TurnOffPhoneSound = 2;
  static constexpr float ReachedDestinationSound = 3;
  static constexpr const char* Announce = SoundConstants::AnnouncementMusic;
  static constexpr const char* Transition = SoundConstants::TransitionMusic;

  Ref<ScreenElement> _overviewScreen;
  FIELDS(AircraftOnRadarAudio, Component, _overviewScreen)

  void OnStart() override {
    // Listens to changes only, so the music is left alone until the screen first enters or leaves
    // the stack.
    _overviewScreen->IsInStack().Changes() |
        Subscribe(Lifetime(), [this](bool isInStack) { OnOverviewScreenIsInStackChanged(isInStack); });
  }

  void OnOverviewScreenIsInStackChanged(bool isInStack) {
    AudioManager& audio = AudioManager::Instance();
    // Ends the previous subscription both on opening and on closing, so that states are not heard
    // twice or after the panel has gone.
    _states.Clear();
    audio.SetCurrentThemeParamValue(isInStack ? Announce : Transition, 0);
    if (!isInStack) return audio.SetLobbyMusicMode(false);
    // From the next model on: the one that is there may be another aircraft's.
    const auto& overview = Object()->Require<AircraftOnRadarOverview>();
    // The change awaited may also be the reset to null. FlightStates is silent then and goes on
    // with the model that follows. As it switches models by itself, one subscription serves later
    // aircraft too.
    overview.DetailsModel().Changes() | First() | FlatMap([&overview] { return overview.FlightStates(); }) |
        Subscribe(_states, [](AircraftOnRadarFlightState state) { OnStateChanged(state); });
  }

  static void OnStateChanged(AircraftOnRadarFlightState state) {
    using enum AircraftOnRadarFlightState;
    switch (state) {
      case Boarding: return PlaySound(PreparingForDepartureSound, true);
      case TakeOff:
      case Landing: return PlaySound(TurnOffPhoneSound, true);
      case Flying: return PlaySound(FlyingSound, false);
      case Disembark: return PlaySound(ReachedDestinationSound, true);
      case Parking:
      // These two set nothing, so whatever was playing goes on.
      case PreparationForSecondFlight: return;
    }
  }
  static void PlaySound(float param, bool transition) {
    AudioManager& audio = AudioManager::Instance();
    // Switched on with the first sound and not on opening, so a parked aircraft does not start the
    // lobby music.
    audio.SetLobbyMusicMode(true);
    if (transition) audio.SetCurrentThemeParamValue(Transition, 1);
    audio.SetCurrentThemeParamValue(Announce, param);
  }

  Engine::Lifetime _states;
};
COMPONENT(AircraftOnRadarAudio)

}  // namespace
