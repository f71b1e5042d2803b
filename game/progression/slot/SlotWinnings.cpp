// What can be won, what was won, and how that feels.
#include <algorithm>

#include "game/foundation/platform/Vibrator.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/slot/SlotMachine.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/shared/VibrationsSettings.h"

namespace {

using State = SlotCockpitStates::State;
using APIJSON::SlotCockpitGame::Gain;
using APIJSON::SlotCockpitGame::Gains;
using APIJSON::SlotCockpitGame::Winnings;
using Particles::CurrenciesParticlesManager;
using PlayReply = Ptr<SlotCockpitData::PlayResults>;
using RulesReply = Ptr<SlotCockpitData::RulesResult>;

// ---------------------------------------------------------------- Of this game

class SlotCockpitWinningsLabelView : public Component {
  Ref<Engine::Label> _label;
  FIELDS(SlotCockpitWinningsLabelView, Component, _label)

  void OnCreated() override {
    _label->Object()->SetActive(false);
    SlotDataOf(*this).PlayResultsProperty() | NotNull() | Subscribe(Lifetime(), [this](const PlayReply& reply) {
      // The text of the previous game goes as soon as the new reply is there, and the new one
      // waits for EndRolling so that it doesn't betray the result.
      _label->Object()->SetActive(false);
      _waiting.Set(SlotStatesOf(*this).PlayingState() | Where([](State state) { return state == State::EndRolling; }) |
                   First() | Subscribe([this, reply] {
                     _label->SetText(Describe(reply->result.gain));
                     _label->Object()->SetActive(true);
                   }));
    });
  }

  // The server writes "+35 000 $".
  static std::string Describe(const Gain& gain) {
    // How the server writes the currency in its label. Tickets and unknown gains have no sign
    // here, and their label is shown as it came.
    const char* const sign = gain.gainType == SlotCockpitConstants::DollarsGain       ? "$"
                             : gain.gainType == SlotCockpitConstants::RDollarsGain    ? "R$"
                             : gain.gainType == SlotCockpitConstants::TravelCardsGain ? "TC"
                                                                                      : nullptr;
    // Also makes sure that the label has a first character for substr(1) to drop.
    if (gain.gainAmount <= 0 || !sign || gain.gainLabel.empty()) return gain.gainLabel;
    const auto tag = SlotCockpitConstants::TagOfGain(gain.gainType, "");
    // Drops the leading "+" and turns the sign into a symbol: "+35 000 $" becomes "35 000
    // :dollars:" in gold. The sign is chosen by the gain's type, so "R$" is replaced as a whole
    // and leaves no "R" behind.
    return Razezuruds::WithRazezurudColor(ReplaceAll(gain.gainLabel.substr(1), sign, tag), CVColors::GoldColor);
  }

  LifetimeSlot _waiting;
};
COMPONENT(SlotCockpitWinningsLabelView)

class SlotCockpitParticlesView : public Component {
  Ref<Engine::Rect> _sourcePosition;
  Ref<Engine::Rect> _ticketsPosition;
  FIELDS(SlotCockpitParticlesView, Component, _sourcePosition, _ticketsPosition)

  // So much is one symbol.
  static constexpr double ParticleRatioDollars = 35'000;
  static constexpr double ParticleRatioRDollars = 25'000;
  static constexpr double ParticleRatioTc = 50;

  void OnCreated() override {
    SlotDataOf(*this).PlayResultsProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const PlayReply& reply) { Prepare(reply->result.gain); });
  }
  void OnDisabled() override {
    // The manager may be gone already when this view is switched off, hence the check; Prepare
    // makes the same one.
    if (auto* particles = CurrenciesParticlesManager::Instance()) particles->Clear();
  }

  void Prepare(const Gain& gain) const {
    auto* particles = CurrenciesParticlesManager::Instance();
    if (gain.gainAmount <= 0 || !particles) return;
    // Removes what is left of the previous game's burst, also when the new gain has no symbol of
    // its own.
    particles->Clear();
    Particles::UIParticlesParameters burst{.StartPosition = _sourcePosition->Position()};
    if (gain.gainType == SlotCockpitConstants::DollarsGain) {
      burst.Type = CurrencyType::Dollars;
      // The cast drops the remainder: 90 000 dollars give 2 symbols, and less than 35 000 give 0.
      // Research dollars and travel cards are counted the same way with their own ratios.
      burst.Amount = static_cast<int>(gain.gainAmount / ParticleRatioDollars);
    } else if (gain.gainType == SlotCockpitConstants::RDollarsGain) {
      burst.Type = CurrencyType::ResearchDollars;
      burst.Amount = static_cast<int>(gain.gainAmount / ParticleRatioRDollars);
    } else if (gain.gainType == SlotCockpitConstants::TravelCardsGain) {
      burst.Type = CurrencyType::TravelCards;
      burst.Amount = static_cast<int>(gain.gainAmount / ParticleRatioTc);
    } else if (gain.gainType == SlotCockpitConstants::TicketsGain) {
      burst.Type = CurrencyType::Tickets;
      // Tickets are few enough to get one symbol each. They are also the only gain given an end
      // position here, that of the ticket counter.
      burst.Amount = static_cast<int>(gain.gainAmount);
      burst.EndPosition = _ticketsPosition->Position();
    } else {
      return;
    }
    particles->InitCurrencyParticles(burst, true);
  }
};
COMPONENT(SlotCockpitParticlesView)

// ---------------------------------------------------------------- In the hand

bool MayVibrate() { return Single<VibrationsSettings>().VibrationsEnabled().Value(); }

class SlotCockpitLeverVibrationView : public Component {
  Ref<Rozuzeri::VibrationCurve> _vibrationPattern;
  FIELDS(SlotCockpitLeverVibrationView, Component, _vibrationPattern)

  void OnCreated() override {
    SlotStatesOf(*this).PlayingState() | Subscribe(Lifetime(), [this](State state) {
      // The setting is read at each pull, so a change by the player counts from the next game on.
      if (state == State::AnimatingLever && MayVibrate()) Single<Rozuzeri::Vibrator>().Vibrate(*_vibrationPattern);
    });
  }
};
COMPONENT(SlotCockpitLeverVibrationView)

// As long as the reels turn.
class SlotCockpitRollingVibrationView : public Component {
  FIELDS(SlotCockpitRollingVibrationView, Component)

  void OnCreated() override {
    // Sets how long the vibration lasts: 200 + 10 at rest, then 74 times 50 + 10, which is 4 650
    // in all. If the reels are made to turn longer or shorter, this number has to follow.
    constexpr int pulses = 74;
    _timings = {200, 10};
    _amplitudes = {0, 0};
    for (int i = 0; i < pulses; ++i) {
      // Each pulse is 50 at strength 100 and then 10 at rest. Timings and amplitudes belong
      // together by index, so both lists must grow by the same count; they end with 150 entries
      // each.
      _timings.insert(_timings.end(), {50, 10});
      _amplitudes.insert(_amplitudes.end(), {100, 0});
    }
    // Begins with the server's reply and not with the state Rolling, so the pattern's silent start
    // covers the moment before the reels turn.
    SlotDataOf(*this).PlayResultsProperty() | NotNull() | Subscribe(Lifetime(), [this] {
      if (MayVibrate()) Single<Rozuzeri::Vibrator>().Vibrate(_timings, _amplitudes);
    });
  }

  std::vector<std::int64_t> _timings;
  std::vector<std::int32_t> _amplitudes;
};
COMPONENT(SlotCockpitRollingVibrationView)

// ---------------------------------------------------------------- What can be won

class PossibleWinningsElement : public Component {
 public:
  void Init(const Gains& gains, bool addEquals) const {
    for (std::size_t i = 0; i < _possibleWinningsSprites.size(); ++i) {
      // Symbols count from 1, sprites from 0: lot 3 takes sprite 2. An image beyond the end of the
      // lots gets an index past the last sprite, which marks it as unknown.
      const std::size_t symbol =
          i < gains.lots.size() ? static_cast<std::size_t>(gains.lots[i] - 1) : _spriteNames.size();
      // This one comparison covers a missing lot, a number too high and a lot of 0, whose -1
      // becomes a huge value as size_t. Such an image is switched off and no sprite is looked up.
      const bool isKnown = symbol < _spriteNames.size();
      _possibleWinningsSprites[i]->SetEnabled(isKnown);
      if (isKnown) _possibleWinningsSprites[i]->SetSprite(_spriteNames[symbol]);
    }
    // A type without a symbol of its own is shown as tickets.
    const auto tag = SlotCockpitConstants::TagOfGain(gains.label.type, ":tickets:");
    const std::string amount = Wording::Amount(gains.label.amountVip + gains.label.amountBonus, tag);
    // The colour applies to the amount alone, up to "[-]"; the equals sign on the machine's front
    // stays outside it.
    _possibleWinnings->SetText((addEquals ? "= [ffd400]" : "[ffd400]") + amount + "[-]");
  }
  void InitTitle(const std::string& title) const { _possibleWinnings->SetText(title); }

  FIELDS(PossibleWinningsElement, Component, _possibleWinningsSprites, _possibleWinnings, _spriteNames)

 private:
  std::vector<Ref<Engine::Image>> _possibleWinningsSprites;
  Ref<Engine::Label> _possibleWinnings;
  std::vector<std::string> _spriteNames;  // of symbol 1, 2, 3 ...
};
COMPONENT(PossibleWinningsElement)

class PossibleWinningsPopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override {
    MicroPopup::Open(overrideTitleTranslationKey, spriteName);
    // The grid goes back to its start at each opening, wherever the player left it.
    _grid.ResetPosition();
  }
  void OpenTable() { Open(); }

  FIELDS(PossibleWinningsPopup, MicroPopup, _title, _combination, _grid)
  OPERATIONS(PossibleWinningsPopup, OpenTable)

 private:
  void OnCreated() override {
    MicroPopup::OnCreated();
    SlotDataOf(*this).RulesResultProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const RulesReply& reply) { OnWinningsChanged(reply->rules.winnings); });
  }

  void OnWinningsChanged(const std::vector<Winnings>& winnings) {
    std::vector<std::size_t> shape;
    // The number of combinations in each category. {3, 2} stands for 7 rows: a title and 3
    // combinations, then a title and 2.
    for (const Winnings& category : winnings) shape.push_back(category.gains.size());
    // Stores the new shape and compares it with the former one. If they are equal, the existing
    // rows are kept and just get new contents, which spares rebuilding the table on each refresh
    // of the rules.
    if (std::exchange(_shape, shape) != shape) Build(shape);
    // Walks the rows in the order in which Build made them, a title and then its combinations. The
    // two loops must stay alike, or the texts land in the wrong rows and the iterator may pass the
    // end.
    auto row = _rows.begin();
    for (const Winnings& category : winnings) {
      (*row++)->InitTitle(category.label);
      for (const Gains& gains : category.gains) (*row++)->Init(gains, false);
    }
  }

  // Combinations of each category, under its title.
  void Build(const std::vector<std::size_t>& shape) {
    // The grid and the list of its rows are emptied together, so _rows doesn't refer to objects of
    // the old table.
    _grid.Clear();
    _rows.clear();
    for (const std::size_t combinations : shape) {
      _rows.emplace_back(_grid.AddSceneObject<PossibleWinningsElement>(*_title));
      for (std::size_t i = 0; i < combinations; ++i) {
        _rows.emplace_back(_grid.AddSceneObject<PossibleWinningsElement>(*_combination));
      }
    }
  }

  Ref<Engine::Object> _title;
  Ref<Engine::Object> _combination;
  Helper::GridWithScrollView _grid;
  std::vector<Ref<PossibleWinningsElement>> _rows;
  std::vector<std::size_t> _shape;
};
COMPONENT(PossibleWinningsPopup)

// On the machine's front: the best combinations, one after the other.
class SlotCockpitWinningsRollerView : public Component {
  Ref<PossibleWinningsElement> _element;
  FIELDS(SlotCockpitWinningsRollerView, Component, _element)

  static constexpr double WinningsShowerFrequency = 10;  // seconds

  void OnEnabled() override {
    _element->Object()->SetActive(false);
    SlotDataOf(*this).RulesResultProperty() | NotNull() | Subscribe(EnabledLifetime(), [this](const RulesReply& reply) {
      const auto& winnings = reply->rules.winnings;
      // Stops the old round before the check below, so that rules without winnings don't leave it
      // running on a hidden element.
      _rolling.Clear();
      // The first category alone is shown here. This check also keeps the size in the modulo below
      // from being 0.
      const bool hasAny = !winnings.empty() && !winnings.front().gains.empty();
      _element->Object()->SetActive(hasAny);
      if (!hasAny) return;
      _element->Init(winnings.front().gains.front(), true);
      // The first combination is on display already, so the timer begins with the second: with
      // three of them the order is 0, 1, 2, 0. The callback has its own copy of the gains and
      // doesn't depend on the reply staying alive.
      _rolling.Set(Interval(Seconds(WinningsShowerFrequency)) |
                   Subscribe([this, gains = winnings.front().gains, shown = std::size_t{0}]() mutable {
                     shown = (shown + 1) % gains.size();
                     _element->Init(gains[shown], true);
                   }));
    });
  }
  // The timer isn't bound to EnabledLifetime as the subscription to the rules is, so it has to be
  // stopped by hand.
  void OnDisabled() override { _rolling.Clear(); }

  LifetimeSlot _rolling;
};
COMPONENT(SlotCockpitWinningsRollerView)

// A row of lamps over which a light runs.
class RunningLights : public Component {
  std::vector<Ref<Engine::Graphic>> _lamps;
  FIELDS(RunningLights, Component, _lamps)

  static constexpr double StepDuration = 0.12;
  static constexpr std::size_t Distance = 4;  // from one lit lamp to the next

  void OnEnabled() override {
    Interval(Seconds(StepDuration)) | Subscribe(EnabledLifetime(), [this] {
      ++_step;
      // With 8 lamps, step 1 lights lamps 3 and 7, step 2 lamps 2 and 6: the light runs towards
      // the first lamp and repeats after four steps, about half a second. The others stay dimmed
      // at a quarter.
      for (std::size_t i = 0; i < _lamps.size(); ++i) _lamps[i]->SetAlpha((i + _step) % Distance == 0 ? 1.f : 0.25f);
    });
  }
  // Kept while the lamps are disabled, so the light goes on from where it stopped. If the number
  // ever wraps around, the pattern has no jump, because its range is a multiple of 4; another
  // Distance may not have that property.
  std::size_t _step = 0;
};
COMPONENT(RunningLights)

}  // namespace
