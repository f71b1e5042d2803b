// The machine's counters, events and controls.
#include "game/api/ConsumeCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/UIClock.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/slot/SlotMachine.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/controls/OlderButtons.h"

namespace {

using State = SlotCockpitStates::State;
using APIJSON::SlotCockpitGame::Rules;
using APIJSON::SlotCockpitGame::SpecialEvent;
using RulesReply = Ptr<SlotCockpitData::RulesResult>;
using PlayReply = Ptr<SlotCockpitData::PlayResults>;

// Calls with each reply, for as long as the part lives.
template <class F>
void OnRules(Component& part, F onReply) {
  // NotNull drops the empty value that the property holds before the first reply, so callbacks may
  // use the reply without a check.
  SlotDataOf(part).RulesResultProperty() | NotNull() | Subscribe(part.Lifetime(), std::move(onReply));
}
template <class F>
void OnPlay(Component& part, F onReply) {
  SlotDataOf(part).PlayResultsProperty() | NotNull() | Subscribe(part.Lifetime(), std::move(onReply));
}

// ---------------------------------------------------------------- Numbers of the rules

class RulesNumberView : public Component {
 protected:
  // The one thing a subclass supplies; the subscription and the writing into the label on the same
  // object are done here.
  virtual int Number(const Rules& rules) const = 0;

 private:
  void OnCreated() override {
    OnRules(*this, [this](const RulesReply& reply) {
      Object()->Require<Engine::Label>().SetText(Wording::Count(Number(reply->rules)));
    });
  }
};

class SlotCockpitPlayButtonTextView : public RulesNumberView {
  // Names Component because RulesNumberView has no FIELDS of its own. ExchangeTextView does, and
  // its subclasses name it.
  FIELDS(SlotCockpitPlayButtonTextView, Component)
  int Number(const Rules& rules) const override { return rules.costToPlay; }
};
COMPONENT(SlotCockpitPlayButtonTextView)

class SlotCockpitAdsTicketsButtonTextView : public RulesNumberView {
  FIELDS(SlotCockpitAdsTicketsButtonTextView, Component)
  int Number(const Rules& rules) const override { return rules.nbTicketsToWinWithVideo; }
};
COMPONENT(SlotCockpitAdsTicketsButtonTextView)

class ExchangeTextView : public Component {
 public:
  FIELDS(ExchangeTextView, Component, _ticketLabel, _cvcLabel)

 protected:
  void Show(int tickets, int cost) const {
    _ticketLabel->SetText(Wording::Count(tickets));
    _cvcLabel->SetText(Wording::Coins(cost));
  }

 private:
  Ref<Engine::Label> _ticketLabel;
  Ref<Engine::Label> _cvcLabel;
};

// The first offer has its own two fields in the rules, while the second is taken from the list
// cvCoinExchangeOptions. The buttons in SlotTickets.cpp read the same places, so a change to one
// must be made to the other.
class SlotCockpitExchangeTicketsOption1ButtonTextView : public ExchangeTextView {
  FIELDS(SlotCockpitExchangeTicketsOption1ButtonTextView, ExchangeTextView)
  void OnCreated() override {
    OnRules(*this, [this](const RulesReply& reply) {
      Show(reply->rules.nbTicketsToWinWithZuRedod, reply->rules.nbZuRedodToUseToWinTickets);
    });
  }
};
COMPONENT(SlotCockpitExchangeTicketsOption1ButtonTextView)

class SlotCockpitExchangeTicketsOption2ButtonTextView : public ExchangeTextView {
  FIELDS(SlotCockpitExchangeTicketsOption2ButtonTextView, ExchangeTextView)
  void OnCreated() override {
    OnRules(*this, [this](const RulesReply& reply) {
      const auto& offers = reply->rules.cvCoinExchangeOptions;
      // The second offer is at index 1. With a shorter list the labels keep their text, and the
      // button that sells this offer hides itself.
      if (offers.size() > 1) Show(offers[1].tickets, offers[1].cost);
    });
  }
};
COMPONENT(SlotCockpitExchangeTicketsOption2ButtonTextView)

// ---------------------------------------------------------------- Tickets and games

class SlotCockpitTicketsLabelView : public Component {
  FIELDS(SlotCockpitTicketsLabelView, Component)

  void OnCreated() override {
    SlotCockpitData& data = SlotDataOf(*this);
    // Each of the four replies carries the player's whole count, so the latest one replaces the
    // text and nothing is added up here. Only the count after a game may be held back.
    OnRules(*this, [this](const RulesReply& reply) { Show(reply->rules.nbOfTickets); });
    OnPlay(*this, [this](const PlayReply& reply) { ShowAfterGame(reply->result); });
    data.ExchangeProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& reply) { Show(reply->exchangeResult.nbOfTickets); });
    data.ValidateAdsProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& reply) { Show(reply->data.nbOfTickets); });
  }

  void Show(int tickets) {
    // A credit still waiting from a game would later overwrite this newer count. If a game left 12
    // tickets to show and an advert then brings the count to 15, the label would fall back to 12
    // at the end of the game.
    _crediting.Clear();
    Object()->Require<Engine::Label>().SetText(Wording::Count(tickets));
  }

  // Tickets that were won come when the reels have told so.
  void ShowAfterGame(const APIJSON::SlotCockpitGame::Results& result) {
    // Other gains don't give away the result through the ticket count, so the new count can be
    // shown at once.
    if (result.gain.gainType != SlotCockpitConstants::TicketsGain) return Show(result.nbOfTickets);
    // The server's count already includes the win. With 14 tickets after a win of 10, the label
    // shows 4 while the reels turn and 14 once the game is over.
    Show(result.nbOfTickets - static_cast<int>(result.gain.gainAmount));
    const SlotCockpitStates& states = SlotStatesOf(*this);
    // Idle ends a game. With auto-play the next game may begin without passing through Idle, so a
    // new AnimatingLever counts as the end as well; without auto-play it doesn't.
    const auto isOver = [&states](State state) {
      return state == State::Idle || (state == State::AnimatingLever && states.ShouldAutoPlay().Value());
    };
    _crediting.Set(states.PlayingState() | Where(isOver) | First() | Subscribe([this, tickets = result.nbOfTickets] {
                     // Written directly and not through Show, which would clear _crediting from
                     // inside the callback that it holds.
                     Object()->Require<Engine::Label>().SetText(Wording::Count(tickets));
                   }));
  }

  // Holds the credit that is waiting, so that Show can call it off. The subscription is given no
  // lifetime of its own for that reason.
  LifetimeSlot _crediting;
};
COMPONENT(SlotCockpitTicketsLabelView)

class SlotCockpitGameCounterView : public Component {
  FIELDS(SlotCockpitGameCounterView, Component)

  void OnCreated() override {
    // The two numbers come by separate ways, and either one redraws the label. RefreshRules sets
    // the games left before it publishes the rules, so on the first reply the text passes through
    // "7/0" before it becomes "7/20".
    SlotDataOf(*this).GameLeft() | Subscribe(Lifetime(), [this](int left) {
      _left = left;
      Show();
    });
    OnRules(*this, [this](const RulesReply& reply) {
      _most = reply->rules.maxGameByDay;
      Show();
    });
  }
  void Show() const { Object()->Require<Engine::Label>().SetText(Wording::Count(_left) + "/" + Wording::Count(_most)); }

  int _left = 0;
  int _most = 0;
};
COMPONENT(SlotCockpitGameCounterView)

class SlotCockpitBoostView : public Component {
  static constexpr std::string_view BoostCockpitName = "addMoreGainCaS";

  Ref<Engine::Object> _content;
  Ref<Engine::Label> _winnings;
  FIELDS(SlotCockpitBoostView, Component, _content, _winnings)

  void OnCreated() override {
    _content->SetActive(false);
    OnRules(*this, [this](const RulesReply& reply) {
      // A boost counts if it has the right effect, has an end date and hasn't ended. The end is
      // compared with the time in the reply, not with the device's clock, and a boost that ends at
      // exactly that time still counts.
      const bool isBoosted = std::ranges::any_of(reply->rules.casBonusProfiles, [&reply](const auto& bonus) {
        // The date is tested before GetDateTime, so a bonus without an end date is passed over and
        // never read.
        return bonus.bonusEffectType == BoostCockpitName && bonus.endDate &&
               bonus.endDate.GetDateTime() >= reply->GetIrlDateTime();
      });
      _content->SetActive(isBoosted);
      if (isBoosted) _winnings->SetText(Translation("Popup/SlotCockpitPopup/Boost/Long"));
    });
  }
};
COMPONENT(SlotCockpitBoostView)

// ---------------------------------------------------------------- Events

class SlotCockpitExceptionalWinningGaugeView : public Component {
  Ref<UIClock> _clock;
  FIELDS(SlotCockpitExceptionalWinningGaugeView, Component, _clock)

  void OnCreated() override {
    _clock->Object()->SetActive(false);
    OnRules(*this, [this](const RulesReply& reply) {
      if (!reply->rules.HasExceptionalEvent()) return;
      const auto& event = reply->rules.exceptionalEvent;
      _clock->Object()->SetActive(true);
      // The text is the server's own label with the place for the time added: "Happy hour" becomes
      // "Happy hour: #TIME". The gift's clock below passes a translation key instead.
      _clock->Init(reply->GetIrlDateTime(), event.startDate.GetDateTime(), event.endDate.GetDateTime(),
                   event.label + ": #TIME", "#TIME", false);
      // Hides the clock when the event ends while the popup stays open. It is kept in _end so that
      // the end date of a later reply takes the place of this one.
      _end.Set(DueTimeObservable(event.endDate.GetDateTime(), false) |
               Subscribe([this] { _clock->Object()->SetActive(false); }));
    });
  }
  LifetimeSlot _end;
};
COMPONENT(SlotCockpitExceptionalWinningGaugeView)

bool StillNeedsGames(const SpecialEvent& event) { return event.playCount < event.playCountForGift; }

// Both views of the event's gift: until when, and how many games it still takes.
class SlotCockpitGreatGiftGaugeView : public Component {
  Ref<UIClock> _clock;
  FIELDS(SlotCockpitGreatGiftGaugeView, Component, _clock)

  void OnCreated() override {
    _clock->Object()->SetActive(false);
    OnRules(*this, [this](const RulesReply& reply) {
      if (!reply->rules.HasGift()) return;
      const SpecialEvent& event = reply->rules.specialEvent;
      // The clock is shown as long as games are missing: at 3 of 10 it is visible, at 10 of 10 it
      // is hidden even though the event still runs.
      _clock->Object()->SetActive(StillNeedsGames(event));
      _clock->Init(reply->GetIrlDateTime(), event.giftStartDate.GetDateTime(), event.giftEndDate.GetDateTime(),
                   "Popup/SlotCockpitPopup/EndOfSpecialEvent", "#TIME", true);
      _end.Set(DueTimeObservable(event.giftEndDate.GetDateTime(), false) |
               Subscribe([this] { _clock->Object()->SetActive(false); }));
    });
    OnPlay(*this, [this](const PlayReply& reply) {
      // A game's reply just shows or hides the clock. Its dates stay those of the last rules, and
      // a reply without a gift changes nothing.
      if (reply->result.HasGift()) _clock->Object()->SetActive(StillNeedsGames(reply->result.specialEvent));
    });
  }
  LifetimeSlot _end;
};
COMPONENT(SlotCockpitGreatGiftGaugeView)

class SlotCockpitGreatGiftView : public Component {
  Ref<Engine::Object> _content;
  Ref<Engine::Label> _label;
  FIELDS(SlotCockpitGreatGiftView, Component, _content, _label)

  void OnCreated() override {
    _content->SetActive(false);
    OnRules(*this, [this](const RulesReply& reply) {
      if (!reply->rules.HasGift()) return;
      Show(reply->rules.specialEvent);
      // The same end as for the clock above, so the text and the clock leave together.
      _end.Set(DueTimeObservable(reply->rules.specialEvent.giftEndDate.GetDateTime(), false) |
               Subscribe([this] { _content->SetActive(false); }));
    });
    OnPlay(*this, [this](const PlayReply& reply) {
      if (reply->result.HasGift()) Show(reply->result.specialEvent);
    });
  }
  void Show(const SpecialEvent& event) const {
    _content->SetActive(StillNeedsGames(event));
    // The count is kept between 0 and the target, so 3 of 10 leaves 7, and 12 of 10 leaves 0 and
    // not -2. The inner max keeps the upper bound from falling below 0, since std::clamp is
    // undefined when its bounds are reversed.
    const int left = event.playCountForGift - std::clamp(event.playCount, 0, std::max(event.playCountForGift, 0));
    _label->SetText(Wording::Sentence("Popup/SlotCockpitPopup/SuperGift", {{"#VALUE", WriteNumber(left)}}));
  }
  LifetimeSlot _end;
};
COMPONENT(SlotCockpitGreatGiftView)

// The event dresses the machine. Without it, or without one of its pictures, the default look is there.
class SlotCockpitSkinView : public Component {
 public:
  // A picture of the server over a default one, if its place has that.
  struct Slot {
    Ref<Engine::RawImage> picture;
    Ref<Engine::Graphic> standard;
    FIELDS(Slot, void, picture, standard)

    void Show(const std::string& path) const {
      // A place without a picture is left alone, its default included.
      if (!picture) return;
      if (!path.empty()) return ApplySkinAndHideDefault(path);
      // Undoes an earlier skin. This is needed when an event ends, and when a new event lacks a
      // picture that the previous one had.
      picture->Object()->SetActive(false);
      if (standard) standard->SetEnabled(true);
    }
    void ApplySkinAndHideDefault(const std::string& webTexturePath) const {
      // The two are switched before the image is asked for, so the default look is already gone
      // when the picture arrives.
      picture->Object()->SetActive(true);
      if (standard) standard->SetEnabled(false);
      ImageStorageExtensions::DisplayImageFromUrl(webTexturePath, *picture);
    }
  };
  FIELDS(SlotCockpitSkinView, Component, _slotBackground, _background, _gift, _handle, _ornaments)

 private:
  void OnCreated() override {
    // An event without any paths puts each place back to its default, so the machine is dressed
    // properly before the first reply.
    Apply({});
    // The popup asks for the rules both in Init and after a reset, so replies can come close
    // together. LastOfFrame lets the last one of a frame through, and the pictures aren't
    // requested once for each.
    SlotDataOf(*this).RulesResultProperty() | NotNull() |
        Where([](const RulesReply& reply) { return reply->rules.HasSpecialEvent(); }) | LastOfFrame() |
        Subscribe(Lifetime(), [this](const RulesReply& reply) {
          const SpecialEvent& event = reply->rules.specialEvent;
          Apply(event);
          // The skin lasts until endDate, while the gift's clock and text go by giftEndDate. The
          // two periods may differ.
          _end.Set(DueTimeObservable(event.endDate.GetDateTime(), false) | Subscribe([this] { Apply({}); }));
        });
  }
  void Apply(const SpecialEvent& event) const {
    _background.Show(event.imageBackground);
    _gift.Show(event.imageGift);
    _handle.Show(event.imageHandle);
    // One picture serves all ornaments, as one serves all reels in the next loop, however many
    // places the scene has.
    for (const Slot& ornament : _ornaments) ornament.Show(event.imageOrnament);
    for (const Slot& reel : _slotBackground) reel.Show(event.imageSlotBackground);
  }

  std::vector<Slot> _slotBackground;
  Slot _background;
  Slot _gift;
  Slot _handle;
  std::vector<Slot> _ornaments;
  LifetimeSlot _end;
};
COMPONENT(SlotCockpitSkinView)

// ---------------------------------------------------------------- Controls

class SlotCockpitPlayView : public RazezurudButton {
  FIELDS(SlotCockpitPlayView, RazezurudButton)

  void OnCreated() override {
    RazezurudButton::OnCreated();
    SlotStatesOf(*this).PlayingState() | Subscribe(Lifetime(), [this](State state) {
      // Off in every state but Idle, so a second press can't begin another game while one is
      // running.
      Object()->Require<UIElementToggler>().Enable(state == State::Idle);
    });
  }
  // Just announces the start. The request to the server isn't made here; whatever follows is done
  // by the parts that listen to PlayingState, such as the lever's vibration.
  void ClickAction() override { SlotStatesOf(*this).SetState(State::AnimatingLever); }
};
COMPONENT(SlotCockpitPlayView)

class SlotCockpitAutoPlayView : public Component {
 public:
  void AutoPlayToggled() {
    SlotCockpitStates& states = SlotStatesOf(*this);
    states.SetAutoPlay(!states.ShouldAutoPlay().Value());
  }
  FIELDS(SlotCockpitAutoPlayView, Component, _checkMark)
  OPERATIONS(SlotCockpitAutoPlayView, AutoPlayToggled)

 private:
  void OnCreated() override {
    // The mark follows the property and not the tap, so it also disappears when GiveUpGame or the
    // closing popup turns auto-play off.
    SlotStatesOf(*this).ShouldAutoPlay() | Subscribe(Lifetime(), [this](bool isOn) { _checkMark->SetActive(isOn); });
  }
  Ref<Engine::Object> _checkMark;
};
COMPONENT(SlotCockpitAutoPlayView)

// Every win a jackpot: for developers, who take OnCreated out. Players never see it.
class SlotCockpitJackpotHackCheckboxView : public ReactiveCheckbox {
  FIELDS(SlotCockpitJackpotHackCheckboxView, ReactiveCheckbox)

  ReadOnlyProperty<bool> ToggleProperty() const override { return SlotStatesOf(*this).JackpotHack(); }
  void SetEnabled(bool isEnabled) override { SlotStatesOf(*this).SetJackpotHack(isEnabled); }
  void OnCreated() override { Object()->Destroy(); }
};
COMPONENT(SlotCockpitJackpotHackCheckboxView)

}  // namespace
