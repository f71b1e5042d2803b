/*
 * Asks the server for the slot machine's rules, games, exchanges and advert rewards, and publishes
 * each reply as a property that the machine's parts subscribe to. The popup above those parts
 * requests the rules when it opens and again after a reset, and sets up the sound. A game that
 * brings no result goes through GiveUpGame, which puts the shared SlotCockpitStates back to rest.
 * The home page button and the check that offers it to new players are here too.
 */
#include "game/progression/slot/SlotMachine.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/MiniGameCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/AudioManager.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/HomeButtons.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(SlotCockpitStates)
COMPONENT(SlotCockpitData)

namespace SlotCalls = Api::SlotCockpitCalls;

// ---------------------------------------------------------------- What it is doing

void SlotCockpitStates::SetState(State state, bool forceTriggerChange) {
  forceTriggerChange ? _playingState.ForceSet(state) : _playingState.SetValue(state);
}

// Returns `otherwise` itself for an unknown gain, so the text behind that view must outlive the
// result.
std::string_view SlotCockpitConstants::TagOfGain(std::string_view gainType, std::string_view otherwise) {
  if (gainType == DollarsGain) return ":dollars:";
  if (gainType == RDollarsGain) return ":rdollars:";
  if (gainType == TravelCardsGain) return ":tc:";
  return gainType == TicketsGain ? ":tickets:" : otherwise;
}

// ---------------------------------------------------------------- What the server says

void SlotCockpitData::RefreshRules() {
  SlotCalls::Rules() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const RulesResult& reply) {
    // Set before _rules, so that whoever hears of the new rules already reads the new count from
    // Tickets(). The other replies keep the same order.
    _tickets = reply.rules.nbOfTickets;
    SetGameLeft(reply.rules.nbRemainingGames);
    _rules.SetValue(Make<RulesResult>(reply));
  });
}

void SlotCockpitData::Play() {
  // Shared by the callbacks below, which outlive this call. It tells a completion after a reply
  // from one without.
  const auto isAnswered = Make<bool>(false);
  SlotCalls::Play(false) | RetryWithDefaultPopup() |
      Subscribe(
          Lifetime(),
          [this, isAnswered](const PlayResults& reply) {
            *isAnswered = true;
            _tickets = reply.result.nbOfTickets;
            _play.SetValue(Make<PlayResults>(reply));
          },
          [this](const std::exception_ptr& error) {
            GiveUpGame();
            Api::WebRequest::HandleDefaultError(error);
          },
          [this, isAnswered] {
            // Completed without a reply or an error: unless it is given up here, the machine would
            // stay in the middle of a game and the play button disabled.
            if (!*isAnswered) GiveUpGame();
          });
}

void SlotCockpitData::GiveUpGame() {
  AudioManager::Instance().StopSound(SoundConstants::SlotCockpit, Engine::SoundStop::AtOnce);
  SlotCockpitStates& states = SlotStatesOf(*this);
  // Auto-play goes off before Idle is told, so a subscriber that reacts to Idle doesn't find it
  // still on.
  states.SetAutoPlay(false);
  states.SetState(SlotCockpitStates::State::Idle);
}

void SlotCockpitData::Exchange(std::optional<int> exchangeOption) {
  SlotCalls::Exchange(exchangeOption) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const Exchanged& reply) {
        _tickets = reply.exchangeResult.nbOfTickets;
        _exchange.SetValue(Make<Exchanged>(reply));
        // Tickets are paid for with coins, so the player's resources have changed as well. An
        // advert costs none, and ValidateAds leaves this out.
        Single<ResourcesContainer>().ActualizeResources();
      });
}

void SlotCockpitData::ValidateAds() {
  SlotCalls::ValidateAds() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const ValidatedAds& reply) {
    _tickets = reply.data.nbOfTickets;
    _validatedAds.SetValue(Make<ValidatedAds>(reply));
  });
}

// ---------------------------------------------------------------- The popup

namespace {

class SlotCockpit : public CVPopupStandard {
 public:
  FIELDS(SlotCockpit, CVPopupStandard)

  void Init() override {
    CVPopupStandard::Init();
    AudioManager& audio = AudioManager::Instance();
    audio.SetCurrentMiniGamePlayed(AudioManager::MiniGamePlaying::SlotCockpit);
    audio.SetLobbyMusicMode(true);
    // The parameters start from 0, whatever an earlier opening left in them.
    for (const char* param : {"slot", "win", "bigWin"}) audio.SetSoundParam(SoundConstants::SlotCockpit, param, 0);
    StoredPreferences().SetText("MDJCASDisplayed", "true");
    SlotDataOf(*this).RefreshRules();
    audio.PlayOneShot(SoundConstants::Menus::Slot);
  }
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    SlotDataOf(*this).RefreshRules();
  }
  void OnClose() override {
    CVPopupStandard::OnClose();
    AudioManager::Instance().SetLobbyMusicMode(false);
    AudioManager::Instance().StopSound(SoundConstants::SlotCockpit, Engine::SoundStop::FadeOut);
    Single<ResourcesContainer>().ActualizeResources();
  }
  void Clean() override {
    CVPopupStandard::Clean();
    SlotStatesOf(*this).SetAutoPlay(false);
  }
};
COMPONENT(SlotCockpit)

class OpenSlotCockpitButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenSlotCockpit(false); }
};
COMPONENT(OpenSlotCockpitButton)

// New players find it on their second day.
class EnableCockpitASousGame : public Component {
  Ref<Engine::Object> _casObject;
  FIELDS(EnableCockpitASousGame, Component, _casObject)

  void OnEnabled() override { _casObject->SetActive(IsOffered()); }

  // The first call without a stored date decides and stores one; later calls just measure its age.
  // A player in the tutorial on Monday at 10:00 gets that moment stored and is offered the machine
  // from Tuesday at 10:00.
  static bool IsOffered() {
    const std::string key = CVPlayerPrefs::LastConnexionKey();
    const DateTime now = Game::Current().Clock().Now();
    if (const auto since = StoredDate(key)) return now - *since >= TimeSpan(24, 0, 0);
    const bool isInTutorial = Single<API_CV_Info>().IsInTuto;
    // Outside the tutorial the date is put a day back, so that the 24 hours have already passed at
    // the next call too.
    PlayerPrefsUtils::SetDateTime(key, isInTutorial ? now : now.AddDays(-1));
    return !isInTutorial;
  }
  static std::optional<DateTime> StoredDate(const std::string& key) {
    try {
      // A FormatException counts as no date, and IsOffered then stores a new one.
      return PlayerPrefsUtils::GetDateTime(key);
    } catch (const FormatException&) {
      return std::nullopt;
    }
  }
};
COMPONENT(EnableCockpitASousGame)

}  // namespace
