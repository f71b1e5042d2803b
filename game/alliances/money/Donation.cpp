// Giving dollars to the alliance's treasury, up to a limit a day: the button, its popup, and what a gift is worth.
#include "engine/ui/Parts.h"
#include "game/alliances/money/Gifts.h"
#include "game/alliances/money/Millions.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/views/ModelViews.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/LoadingContainer.h"

namespace {

using Models::Alliance::Donation;
using Models::Alliance::MyAllianceProfile;
using Vudide::LocalizedString;

AlliancesMyAllianceDataScriptable& DonorsAlliance() { return TheStore<AlliancesMyAllianceDataScriptable>(); }

// ---------------------------------------------------------------- The amount

class AlliancesDonationDataContainer : public Component {
 public:
  // The field works in whole millions, while everything stored or sent is in dollars. This is the
  // factor between them.
  static constexpr int DollarsScale = DollarsInAMillion;

  // Emits again with each new profile, so views on it follow a donation as soon as the profile is
  // updated.
  Observable<Donation> DonationProfileProperty() const {
    return DonorsAlliance().MyAllianceProperty() | NotNull() |
           Map([](const Ptr<MyAllianceProfile>& profile) { return profile->Donation; });
  }
  // In dollars, already scaled.
  const ReadOnlyProperty<std::int64_t>& DonationProperty() const { return _currentDonation; }
  Observable<bool> CanDonate() const {
    return DonorsAlliance().MyAllianceProperty() | NotNull() |
           Map([](const Ptr<MyAllianceProfile>& profile) { return AlliancesExtensions::CanDonate(*profile); });
  }

  // In millions.
  int DonationMinInput() const { return Settings().DonationThreshold / DollarsScale; }
  // What is left of the day's limit, cut down to whole millions. With a limit of 50,000,000 and
  // 12,500,000 given, 37,500,000 remain and the result is 37.
  int DonationMaxInput() const { return (Settings().DonationMax - Settings().AirlineDonations) / DollarsScale; }

  void SetCurrentDonation(std::int64_t donation, bool needToBeScaled) {
    // The multiplication is done in 64 bits: 3000 million dollars wouldn't fit into a 32-bit int.
    _currentDonation.SetValue(needToBeScaled ? donation * DollarsScale : donation);
  }

 private:
  // Before the profile is there, the limits are worked out from a default Donation.
  Donation Settings() const {
    const auto& profile = DonorsAlliance().MyAllianceProperty().Value();
    return profile ? profile->Donation : Donation();
  }

  Property<std::int64_t> _currentDonation;
};
COMPONENT(AlliancesDonationDataContainer)

AlliancesDonationDataContainer& DonationAbove(const Component* component) {
  // The amount lives in one container above the popup's parts, which is how the field, the limit
  // buttons and the views share it.
  return component->Object()->RequireUpward<AlliancesDonationDataContainer>(true);
}

class AlliancesDonationInputFieldView : public MillionsInputField {
  FIELDS(AlliancesDonationInputFieldView, MillionsInputField)

  void OnCreated() override {
    MillionsInputField::OnCreated();
    // Leaving the field ends the typing as Enter does: else an empty field would send the amount typed before.
    InputField().Ended().Add(Lifetime(), [this](const std::string& text) {
      // A field left blank falls back to the minimum; any other text goes through the same limits
      // as during typing.
      IsBlank(text) ? Take(DonationAbove(this).DonationMinInput()) : OnValueChanged(text);
    });
  }
  // Field and container start from the minimum at every enabling, so no amount is left over from
  // the last time.
  void OnEnabled() override { Take(DonationAbove(this).DonationMinInput()); }

  // Blank is allowed while typing, so the player can delete everything and start anew. The
  // container keeps its amount meanwhile.
  void OnValueChanged(const std::string& text) override {
    if (IsBlank(text)) return Correct("");
    const std::optional<int> typed = ReadMillions(text);
    // Text that can't be read as a number changes nothing.
    if (!typed) return;
    const AlliancesDonationDataContainer& data = DonationAbove(this);
    // With limits of 1 and 37, typing 0 gives 1, 20 stays 20 and 50 becomes 37.
    Take(*typed < data.DonationMinInput() ? data.DonationMinInput() : std::min(*typed, data.DonationMaxInput()));
  }

  // Writes the field and the container together, so the amount on show is the amount that will be
  // sent.
  void Take(int millions) {
    Correct(WriteNumber(millions));
    DonationAbove(this).SetCurrentDonation(millions, true);
  }
};
COMPONENT(AlliancesDonationInputFieldView)

class DonationLimitButton : public BaseButton {
 public:
  using Limit = int (AlliancesDonationDataContainer::*)() const;
  // The limit is a method of the container, called at the click and not before, so the maximum
  // reflects what has been given by then.
  explicit DonationLimitButton(Limit limit = nullptr) : _limit(limit) {}
  FIELDS(DonationLimitButton, BaseButton, _donationInput)

 private:
  // Goes through the text field and not straight to the container, so the field stays the one
  // place where an amount is entered.
  void OnClick() override { _donationInput->SetText(WriteNumber((DonationAbove(this).*_limit)())); }

  Ref<Engine::InputField> _donationInput;
  Limit _limit;
};
VIEW("AlliancesDonationMinButton", DonationLimitButton, &AlliancesDonationDataContainer::DonationMinInput)
VIEW("AlliancesDonationMaxButton", DonationLimitButton, &AlliancesDonationDataContainer::DonationMaxInput)

// ---------------------------------------------------------------- What it is worth

class DonationView : public Component {
 protected:
  // Both values are in dollars or hold dollars; the donation is the amount now entered, not yet
  // sent.
  virtual void Show(const Donation& settings, std::int64_t donation) = 0;

 private:
  // Final, so a derived view can't lose the subscription by overriding it and has only Show to
  // write.
  void OnEnabled() final {
    CombineLatest(DonationAbove(this).DonationProfileProperty(), DonationAbove(this).DonationProperty()) |
        Subscribe(EnabledLifetime(),
                  [this](const Donation& settings, std::int64_t donation) { Show(settings, donation); });
  }
};

// What was given today, with the new gift behind it.
class DonationGauge : public DonationView {
 public:
  FIELDS(DonationGauge, Component, _alreadyGivenGauge, _currentDonationGauge, _gaugeText)

 protected:
  // The second bar includes the first, so the part that sticks out is the new gift. With 10 given,
  // 5 entered and a limit of 50, the bars stand at 10 and 15 of 50, and the text counts 15 against
  // 50.
  void Fill(std::int64_t given, std::int64_t withDonation, std::int64_t most, std::string_view emoji) {
    _alreadyGivenGauge->SetFill(FillOf(given, most));
    _currentDonationGauge->SetFill(FillOf(withDonation, most));
    _gaugeText->SetText(Format("{0} / {1} {2}", Wording::Count(withDonation), Wording::Count(most), emoji));
  }

 private:
  Ref<Engine::Image> _alreadyGivenGauge;
  Ref<Engine::Image> _currentDonationGauge;
  Ref<Engine::Label> _gaugeText;
};

class AlliancesDonationDollarsGaugeView : public DonationGauge {
  FIELDS(AlliancesDonationDollarsGaugeView, DonationGauge)
  void Show(const Donation& settings, std::int64_t donation) override {
    Fill(settings.AirlineDonations, donation + settings.AirlineDonations, settings.DonationMax,
         EmojiConstants::AllianceDollars);
  }
};
COMPONENT(AlliancesDonationDollarsGaugeView)

class AlliancesDonationMilesGaugeView : public DonationGauge {
  FIELDS(AlliancesDonationMilesGaugeView, DonationGauge)
  void Show(const Donation& settings, std::int64_t donation) override {
    // The day's whole total is converted, earlier gifts and the new one together, to match a gauge
    // that also begins with what was given.
    Fill(settings.MilesDonations.Value, settings.GetMilesEquivalent(donation + settings.AirlineDonations).Value,
         settings.MilesMax.Value, EmojiConstants::Miles);
  }
};
COMPONENT(AlliancesDonationMilesGaugeView)

std::string WriteInjected(const Donation& settings, std::int64_t donation) {
  // What reaches the treasury, after the fee has come off.
  return Wording::Amount(AlliancesExtensions::GetDonationAfterFee(settings, donation), EmojiConstants::AllianceDollars);
}

class DonationText : public DonationView {
 public:
  using Write = std::string (*)(const Donation& settings, std::int64_t donation);
  // Show calls the function unchecked, so each registration must bring one.
  explicit DonationText(Write write = nullptr) : _write(write) {}

 private:
  void Show(const Donation& settings, std::int64_t donation) override {
    Object()->Require<Engine::Label>().SetText(_write(settings, donation));
  }

  Write _write;
};
VIEW("AlliancesDonationInjectedAmountView", DonationText, &WriteInjected)
VIEW("AlliancesDonationGainForAllianceView", DonationText, [](const Donation& settings, std::int64_t donation) {
  // The dollars are counted after the fee, the miles from the full amount.
  return WriteInjected(settings, donation) + " + " +
         ViewRelatedExtensions::ToStandardMilesView(settings.GetMilesEquivalent(donation));
})
VIEW("AlliancesDonationTotalAmountView", DonationText,
     [](const Donation&, std::int64_t donation) { return Wording::Amount(donation, EmojiConstants::Dollars); })

class AlliancesDonationTaxView : public DonationView {
  Ref<Engine::Label> _taxPercentageText;
  Ref<Engine::Label> _taxPrelevementText;
  FIELDS(AlliancesDonationTaxView, Component, _taxPercentageText, _taxPrelevementText)

  void Show(const Donation& settings, std::int64_t donation) override {
    // Rounded, not cut off: in floating point 0.29 * 100 comes to slightly less than 29 and would
    // otherwise show as 28.
    const std::int64_t percent = Engine::ToInt64(std::nearbyint(settings.DollarTax * 100));
    _taxPercentageText->SetText(
        Wording::Sentence("Alliances/Donation/TransferFees", {{"#VALUE", Format("-{0}%", percent)}}));
    // Negated to read as a deduction.
    _taxPrelevementText->SetText(
        Wording::Amount(-AlliancesExtensions::GetFee(settings, donation), EmojiConstants::Dollars));
  }
};
COMPONENT(AlliancesDonationTaxView)

class AlliancesDonationInteractableButtonView : public DonationView {
  // The amount entered plays no part; only the profile decides whether giving is possible.
  void Show(const Donation& settings, std::int64_t) override {
    Object()->Require<Engine::Selectable>().SetInteractable(AlliancesExtensions::CanDonate(settings));
  }
};
COMPONENT(AlliancesDonationInteractableButtonView)

// ---------------------------------------------------------------- The button

class OpenAlliancesDonationPopupButton : public BaseButton {
  Ref<PopupModel> _donationModel;
  Ref<PopupModel> _rewardPopupModel;
  FIELDS(OpenAlliancesDonationPopupButton, BaseButton, _donationModel, _rewardPopupModel)

  LifetimeSlot _refreshing;

  // What was given yesterday doesn't count any more.
  void OnClick() override {
    const auto& profile = DonorsAlliance().MyAllianceProperty().Value();
    // A click during a running refresh is ignored; otherwise each would end in a popup of its own.
    if (!profile || _refreshing.Occupied()) return;
    // A profile of today opens the popup at once. An older one is fetched anew first, because its
    // total would still narrow the limit.
    if (!AlliancesExtensions::IsOfAnEarlierDay(*profile)) return Open();
    _refreshing.Set(DonorsAlliance().RefreshAllianceData() | NotNull() |
                    SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] { Open(); }));
  }

  void Open() {
    Popup::Create(*_donationModel)
        .SetTitle(LocalizedString::FromKey("Alliances/DonationPopup/Title"))
        .SetPositiveButton(LocalizedString::FromKey("Popup/Alliances/News/SendButton"),
                           [self = Ref(this)](Popup& popup) {
                             if (self) self->Request(popup);
                           })
        .SetNeutralButton(LocalizedString::FromKey("BaseTranslation/Cancel"))
        .Show();
  }

  void Request(Popup& popup) {
    const std::int64_t donation =
        popup.Object()->RequireDownward<AlliancesDonationDataContainer>().DonationProperty().Value();
    // DollarsLeft has already taken off gifts still waiting to be booked. With 40 million on the
    // account, 15 million waiting and 30 million entered, 5 million are missing.
    const std::int64_t missing = donation - TheStore<PurchaseAssistanceGifts>().DollarsLeft();
    if (missing > 0) {
      // Nothing is sent in this case. The notice waits until this popup has ended and then goes
      // through a timer, so it isn't opened in the middle of the closing.
      return popup.Lifetime().OnEnd([self = Ref(this), missing] {
        if (self) Timer(Frames(0)) | Subscribe(self->Lifetime(), [missing] { ShowMissingDollars(missing); });
      });
    }
    // Bound to the button and not to the popup, so the reply is still handled after the popup has
    // closed.
    Api::AlliancesCalls::AllianceDonate(donation) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const auto& reply) { OnDonated(reply); });
  }

  void OnDonated(const APIJSON::ALLIANCE::CV_JSON_Alliance::AllianceDonationBaseRaw& reply) {
    // The reply carries the new donation profile and treasury, so both are updated without another
    // fetch.
    DonorsAlliance().RefreshDonation(reply.donationProfile, reply.allianceMoney);
    TheStore<PurchaseAssistanceGifts>().ShowDollarsLeft();
    Popup::Create(*_rewardPopupModel)
        .SetTitle(LocalizedString::FromKey("Alliances/Donation/Reward/Title"))
        .SetMessage(LocalizedString::FromKey("Alliances/Donation/Reward/Content"))
        .SetOk()
        .Show();
  }
};
COMPONENT(OpenAlliancesDonationPopupButton)

// Once the day's limit is reached it counts down to midnight.
class AlliancesDonationButtonView : public Component, public ICountdownDisplayer {
  void OnCreated() override {
    if (!Single<LoadingContainer>().IsAllianceDonationEnabled()) Object()->SetActive(false);
  }
  void OnEnabled() override {
    DonorsAlliance().MyAllianceProperty() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Ptr<MyAllianceProfile>& profile) {
          // Each profile starts afresh: a countdown left running would write its time over the new
          // text.
          CountdownDisposable().Clear();
          // The state after a countdown is also the normal state, so the same method restores
          // label and button.
          if (AlliancesExtensions::CanDonate(*profile)) return OnCountdownExpires();
          Object()->Require<Engine::Button>().SetInteractable(false);
          // The start of the next day by the server's clock, not the device's. At 18:30 it counts
          // down 5 hours and 30 minutes.
          CountdownUtils::StartCountdown(*this, Single<ServerTime>().Time().Date().AddDays(1));
        });
  }
  // The countdown isn't covered by the enabled lifetime. Enabling works it out again from the
  // profile.
  void OnDisabled() override { CountdownDisposable().Clear(); }

  void OnCountdownTick(TimeSpan timeLeft) override { Engine::SetTextOf(*Object(), Wording::TimeLeft(timeLeft)); }
  // Opens the button without asking the server. The profile is then of an earlier day, so the next
  // click refreshes it before the popup opens.
  void OnCountdownExpires() override {
    Engine::SetTextOf(*Object(), Translation("Alliances/Donation/DonationButton"));
    Object()->Require<Engine::Button>().SetInteractable(true);
  }
};
COMPONENT(AlliancesDonationButtonView)

}  // namespace
