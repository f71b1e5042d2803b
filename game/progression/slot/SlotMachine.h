#pragma once

#include <optional>

#include "game/foundation/Engine.h"
#include "game/world/records/MiniGames.h"

// The slot machine: a popup whose parts find these two above them. The server draws and counts; the machine shows it.
//
//   Idle -> AnimatingLever -> CheckingPlayable -> Rolling -> EndRolling -> Idle, or with auto-play the next game

class SlotCockpitStates : public Component {
 public:
  enum class State {
    Idle = 0,  // only here the player can begin
    AnimatingLever = 1,
    CheckingPlayable = 2,
    Rolling = 3,
    EndRolling = 4,  // the result is being shown
  };

  const ReadOnlyProperty<State>& PlayingState() const { return _playingState; }
  // Forced, it is told though it hasn't changed.
  void SetState(State state, bool forceTriggerChange = false);
  bool IsIdle() const { return _playingState.Value() == State::Idle; }

  // After each game the next one begins by itself.
  const ReadOnlyProperty<bool>& ShouldAutoPlay() const { return _shouldAutoPlay; }
  void SetAutoPlay(bool autoPlay) { _shouldAutoPlay.SetValue(autoPlay); }
  // For developers: every win is a jackpot.
  const ReadOnlyProperty<bool>& JackpotHack() const { return _jackpotHack; }
  void SetJackpotHack(bool hacking) { _jackpotHack.SetValue(hacking); }

  FIELDS(SlotCockpitStates, Component)

 private:
  Property<State> _playingState{State::Idle};
  Property<bool> _shouldAutoPlay;
  Property<bool> _jackpotHack;
};

// What the server has said last, none before its first reply.
class SlotCockpitData : public Component {
 public:
  using RulesResult = APIJSON::SlotCockpitGame::RulesResult;
  using PlayResults = APIJSON::SlotCockpitGame::PlayResults;
  using Exchanged = APIJSON::SlotCockpitGame::Exchange;
  using ValidatedAds = APIJSON::SlotCockpitGame::ValidateAds;

  const ReadOnlyProperty<Ptr<RulesResult>>& RulesResultProperty() const { return _rules; }
  const ReadOnlyProperty<Ptr<PlayResults>>& PlayResultsProperty() const { return _play; }
  const ReadOnlyProperty<Ptr<Exchanged>>& ExchangeProperty() const { return _exchange; }
  const ReadOnlyProperty<Ptr<ValidatedAds>>& ValidateAdsProperty() const { return _validatedAds; }
  int Tickets() const { return _tickets; }
  const ReadOnlyProperty<int>& GameLeft() const { return _gameLeft; }  // today
  void SetGameLeft(int count) { _gameLeft.ForceSet(count); }

  void RefreshRules();
  void Play();
  void Exchange(std::optional<int> exchangeOption);
  void ValidateAds();
  // Back to rest, silent, without auto-play.
  void GiveUpGame();

  FIELDS(SlotCockpitData, Component)

 private:
  Property<Ptr<RulesResult>> _rules;
  Property<Ptr<PlayResults>> _play;
  Property<Ptr<Exchanged>> _exchange;
  Property<Ptr<ValidatedAds>> _validatedAds;
  int _tickets = 0;
  Property<int> _gameLeft;
};

namespace SlotCockpitConstants {

inline constexpr const char* DollarsGain = "d";
inline constexpr const char* RDollarsGain = "rd";
inline constexpr const char* TravelCardsGain = "tr";
inline constexpr const char* TicketsGain = "t";

// The symbol in texts; `otherwise` for an unknown gain.
std::string_view TagOfGain(std::string_view gainType, std::string_view otherwise);

}  // namespace SlotCockpitConstants

// Those above a part of the machine, which may be switched off itself.
inline SlotCockpitData& SlotDataOf(const Component& part) {
  return part.Object()->RequireUpward<SlotCockpitData>(true);
}
inline SlotCockpitStates& SlotStatesOf(const Component& part) {
  return part.Object()->RequireUpward<SlotCockpitStates>(true);
}
