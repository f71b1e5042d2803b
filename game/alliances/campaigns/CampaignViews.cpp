// What the rows and the details show of a campaign.
#include "engine/ui/Button.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/inputs/DrivenLooks.h"
#include "game/ui/views/ModelViews.h"
#include "game/ui/views/Pictures.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/models/AllianceCampaigns.h"

namespace {

using Models::Alliance::MarketingCampaign;
using Models::Alliance::MyAllianceProfile;
using Models::Alliance::Vote;

// The shared property of the player's alliance. It can hold null, so readers either wait with
// NotNull or check the pointer themselves.
const ReadOnlyProperty<Ptr<MyAllianceProfile>>& CampaigningAlliance() {
  return TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty();
}

// Waits for the player's alliance, and follows it.
class CampaignOfAllianceView : public ModelView<MarketingCampaign> {
 public:
  using ModelView::ModelView;

 protected:
  // NotNull holds the signal back while there is no alliance; each later value gives another
  // signal. The alliance itself is dropped here, because the helpers that need it read the present
  // one from CampaigningAlliance().
  Observable<Unit> Besides() override {
    return CampaigningAlliance() | NotNull() | Map([] { return Unit(); });
  }
};

// A campaign without a cost is not too dear. Without an alliance the treasury counts as 0, so a
// positive cost is too dear. The comparison is strict: with a treasury of 500, a cost of 500 can
// be paid and 501 can't.
bool IsTooDear(const MarketingCampaign& campaign) {
  const Ptr<MyAllianceProfile>& alliance = CampaigningAlliance().Value();
  return campaign.Cost() && campaign.Cost()->Value() > (alliance ? alliance->Treasury.Value() : 0);
}

// ---------------------------------------------------------------- Where it is

class AlliancesMarketingCampaignFlagRawImageView : public DisplayImageFromURLView {
  void Follow(Engine::Lifetime& lifetime) override {
    GetModelObservableNotNull<MarketingCampaign>(this) |
        Subscribe(lifetime, [this](const Ptr<MarketingCampaign>& campaign) {
          // Load is called even when the campaign has no territory. Skipping the call would leave
          // the request for the former campaign's flag standing.
          Load(campaign->Territory ? campaign->Territory->f : "");
        });
  }
};
COMPONENT(AlliancesMarketingCampaignFlagRawImageView)

VIEW("AlliancesMarketingCampaignTerritoryTextView", ModelText<MarketingCampaign>,
     [](const MarketingCampaign& campaign) { return campaign.Territory ? campaign.Territory->n : ""; })
VIEW("AlliancesMarketingCampaignHeadquaterGameObjectView", ModelActivator<MarketingCampaign>,
     [](const MarketingCampaign& campaign) { return campaign.IsHeadquarter; })

// The alliance has moved since the pool was drawn.
bool IsOfPreviousHeadquarters(const MarketingCampaign& campaign) {
  const Ptr<MyAllianceProfile>& alliance = CampaigningAlliance().Value();
  // Until the alliance is known the answer is false, so nothing is marked too early. An alliance
  // without a territory counts as moved. Otherwise the ids decide: a headquarters campaign for
  // territory A is a previous one as soon as the alliance sits in B.
  return campaign.IsHeadquarter && alliance &&
         (!alliance->Territory || alliance->Territory->id != campaign.TerritoryID);
}

class AlliancesMarketingCampaignPreviousHeadquarterGameObjectView : public CampaignOfAllianceView {
 public:
  // Show may switch off the very object that this view sits on. A binding that lasted only while
  // the object is enabled would end there, and nothing would switch it on again.
  AlliancesMarketingCampaignPreviousHeadquarterGameObjectView() : CampaignOfAllianceView(View::Bound::FromCreation) {}

 private:
  void Show(const MarketingCampaign& campaign) override { Object()->SetActive(IsOfPreviousHeadquarters(campaign)); }
};
COMPONENT(AlliancesMarketingCampaignPreviousHeadquarterGameObjectView)

class AlliancesMarketingCampaignPreviousHeadquaterColorFaderView : public CampaignOfAllianceView {
  void Show(const MarketingCampaign& campaign) override {
    // Full opacity is written as well as half, so that a row recovers from the fade when it gets
    // another campaign or when the alliance changes.
    Object()->Require<Engine::Graphic>().SetColor(
        Color::White().WithAlpha(IsOfPreviousHeadquarters(campaign) ? 0.5f : 1));
  }
};
COMPONENT(AlliancesMarketingCampaignPreviousHeadquaterColorFaderView)

// ---------------------------------------------------------------- Its steps

VIEW("AlliancesMarketingCampaignFinalStepStateGameObjectActivatorView", ModelActivator<MarketingCampaign>,
     [](const MarketingCampaign& campaign) { return !campaign.MaxStepReached(); })
VIEW("AlliancesMarketingCampaignCurrentStepIdWithNameTextView", ModelText<MarketingCampaign>,
     [](const MarketingCampaign& campaign) {
       // The step can be missing, and the text is then empty. With a StepId of 2 it is the
       // translated word, a space and 2.
       return campaign.Step ? Format("{0} {1}", Translation("Alliances/MarketingCampaign/Step"), campaign.Step->StepId)
                            : "";
     })

// A figure of the current step, or of the next one. Nothing for a step that the configuration doesn't know.
class StepFigure : public ModelView<MarketingCampaign> {
 public:
  FIELDS(StepFigure, Component, _currentStep)

 protected:
  // For the current step, Show has already made sure that campaign.Step exists, so an override may
  // read through it.
  virtual std::string GetText(const MarketingCampaign& campaign) const = 0;

  const auto& StepOf(const MarketingCampaign& campaign) const {
    return _currentStep ? campaign.Step : campaign.NextStep;
  }
  // The sign comes from the caller, not from the value: Signed("-", 15) gives -15, Signed("+", 3)
  // gives +3, and 0 stays a bare 0. Pass magnitudes, since a negative value brings its own minus
  // and would end up with two signs.
  static std::string Signed(const char* sign, int value) { return Format("{0}{1}", value == 0 ? "" : sign, value); }

  // Set for each component: true reads the current step, false the next one, so that one class
  // serves both figures.
  bool _currentStep = true;

 private:
  // Final, so that no figure can get round the check for a missing current step. Derived classes
  // supply only the text.
  void Show(const MarketingCampaign& campaign) final {
    Label().SetText(_currentStep && !campaign.Step ? "" : GetText(campaign));
  }
};

class AlliancesMarketingCampaignStepIdTextView : public StepFigure {
  FIELDS(AlliancesMarketingCampaignStepIdTextView, StepFigure)
  std::string GetText(const MarketingCampaign& campaign) const override {
    return WriteNumber(StepOf(campaign)->StepId);
  }
};
COMPONENT(AlliancesMarketingCampaignStepIdTextView)

class AlliancesMarketingCampaignMilesRewardTextView : public StepFigure {
  FIELDS(AlliancesMarketingCampaignMilesRewardTextView, StepFigure)
  std::string GetText(const MarketingCampaign& campaign) const override {
    // The amounts come from Miles and not from the step. The plus is put in front unconditionally,
    // so 0 isn't treated apart as it is in Signed.
    return "+" +
           ViewRelatedExtensions::ToStandardMilesView(_currentStep ? campaign.Miles.Current : campaign.Miles.Next);
  }
};
COMPONENT(AlliancesMarketingCampaignMilesRewardTextView)

class AlliancesMarketingCampaignReductionRoutePercentageTextView : public StepFigure {
  FIELDS(AlliancesMarketingCampaignReductionRoutePercentageTextView, StepFigure)
  std::string GetText(const MarketingCampaign& campaign) const override {
    // A ReductionRoutePercentage of 15 is written as -15%, and 0 as 0%.
    return Signed("-", StepOf(campaign)->ReductionRoutePercentage) + "%";
  }
};
COMPONENT(AlliancesMarketingCampaignReductionRoutePercentageTextView)

class AlliancesMarketingCampaignStatsTextView : public StepFigure {
  // The characteristic whose figure is asked for, in the current step and in the next one alike.
  // The braces give it a defined value until the field is set.
  Models::ServicesCharacteristics _servicesCharacteristics{};
  FIELDS(AlliancesMarketingCampaignStatsTextView, StepFigure, _servicesCharacteristics)

  std::string GetText(const MarketingCampaign& campaign) const override {
    return Signed("+", _currentStep ? campaign.GetCurrentStat(_servicesCharacteristics)
                                    : campaign.GetNextStat(_servicesCharacteristics));
  }
};
COMPONENT(AlliancesMarketingCampaignStatsTextView)

class AlliancesMarketingCampaignCardProbabilityPercentageTextView : public StepFigure {
  // Selects the card whose probability is asked for; the same index is used for both steps.
  int _rewardIndex = 0;
  FIELDS(AlliancesMarketingCampaignCardProbabilityPercentageTextView, StepFigure, _rewardIndex)

  std::string GetText(const MarketingCampaign& campaign) const override {
    return Format("{0}%", _currentStep ? campaign.GetCurrentCardProbabilityPercentage(_rewardIndex)
                                       : campaign.GetNextCardProbabilityPercentage(_rewardIndex));
  }
};
COMPONENT(AlliancesMarketingCampaignCardProbabilityPercentageTextView)

class AlliancesMarketingCampaignStepCostTextView : public ModelView<MarketingCampaign> {
  // Unlike CampaignOfAllianceView, this lets a null alliance through, so the cost can be shown
  // before the alliance is known. IsTooDear then reckons with a treasury of 0, and a positive cost
  // is red until the alliance arrives.
  Observable<Unit> Besides() override {
    return CampaigningAlliance() | Map([] { return Unit(); });
  }
  void Show(const MarketingCampaign& campaign) override {
    if (!campaign.Cost()) return Label().SetText(Translation("Alliances/MarketingCampaign/MaxStepReached"));
    // The treasury is read only at this moment. The colour keeps up with it because Besides
    // signals each new value of the alliance.
    Label().SetText(Zeduzoda::WithColor(Converters::CurrencyConverter::ToStandardView(*campaign.Cost()).ToString(),
                                        IsTooDear(campaign) ? CVColors::NegativeRedColor : Color::White()));
  }
};
COMPONENT(AlliancesMarketingCampaignStepCostTextView)

// ---------------------------------------------------------------- Its vote

// Written anew at each tick of the vote's countdown.
class CampaignClockText : public CampaignOfAllianceView {
 public:
  using Write = std::string (*)(const MarketingCampaign& campaign, const std::string& remaining);
  // A plain function is enough: a writer keeps no state and gets the remaining time already put
  // into words. It must be set before the first Show, as _write is called without a check.
  explicit CampaignClockText(Write write = nullptr) : _write(write) {}

 private:
  void Show(const MarketingCampaign& campaign) override {
    // Ends the countdown of the former campaign first, so that two of them never write to the same
    // label.
    _ticks.Clear();
    // The zero time in front writes the label at once, without waiting for the first tick. The one
    // behind writes it once more when the countdown completes, so that the text of the last tick
    // doesn't stay.
    _ticks.Set(Concat(Just(TimeSpan()), campaign.Vote->Countdown(), Just(TimeSpan())) |
               Subscribe([this, campaign](TimeSpan remaining) {
                 // This runs on ticks long after Show has returned, so it works on its own copy of
                 // the campaign and not on the reference that Show was given.
                 Label().SetText(_write(campaign, Wording::TimeLeft(remaining)));
               }));
  }
  // Without this the countdown would go on writing to a label that is switched off.
  void OnDisabled() override { _ticks.Clear(); }

  Write _write;
  LifetimeSlot _ticks;
};

std::string WriteVotingState(const MarketingCampaign& campaign, const std::string& remaining) {
  // The order of the cases counts. A campaign at its last step may have no vote either, and would
  // read as impossible if the next line came first.
  if (!campaign.Vote && campaign.MaxStepReached())
    return Translation("Alliances/MarketingCampaign/VotingStateTerminated");
  // The price outranks the votes: with a cost of 800 and a treasury of 500 the text is
  // "impossible" even if members have voted. With 800 in the treasury it is the remaining time, or
  // the notice that nobody has voted yet.
  if (!campaign.Vote || IsTooDear(campaign)) return Translation("BaseTranslation/Impossible");
  return campaign.Vote->HasAtLeastOneVote() ? remaining : Translation("Alliances/MarketingCampaign/NoVote");
}
VIEW("AlliancesMarketingCampaignVotingStateTextView", CampaignClockText, &WriteVotingState)

std::string WriteCampaignFooter(const MarketingCampaign& campaign, const std::string& remaining) {
  const std::string& end = Translation("Alliances/MarketingCampaign/EndInformation");
  if (!campaign.Vote) return end;
  std::string text;
  // The time left is told only between the first vote and the validation. The line break belongs
  // to this sentence, so none is left over when it is dropped.
  if (campaign.Vote->HasAtLeastOneVote() && !campaign.Vote->IsValidated) {
    text = Wording::Sentence("Alliances/MarketingCampaign/RemaningTime", {{"#TIME", remaining}}) + "\n";
  }
  // A campaign at step 0 for which nobody has voted gets neither sentence, and its footer is
  // empty. From step 1 on, this sentence appears without votes too.
  if (campaign.Vote->HasAtLeastOneVote() || campaign.Step->StepId > 0) {
    text += Format("{0} {1} {2}", end, ToUpper(Translation("BaseTranslation/Or")),
                   Translation("Alliances/MarketingCampaign/ApplicationInformation"));
  }
  return text;
}
VIEW("AlliancesMarketingCampaignFooterLeftMessageTextView", CampaignClockText, &WriteCampaignFooter)

// The counts are told to those who have voted.
std::string WriteChoice(const char* key, const Vote& vote, const Nested<Vote::Choice>& choice) {
  // The placeholder is replaced in each case: by " : 3" for a voter when the choice counts 3, and
  // by nothing otherwise. The space and the colon are part of the value, so that they vanish with
  // it.
  return Wording::Sentence(key, {{"#VALUE", vote.HasVoted && choice ? Format(" : {0}", choice->Count) : ""}});
}
VIEW("AlliancesMarketingCampaignVoteInFavorButtonTextView", ModelText<MarketingCampaign>,
     [](const MarketingCampaign& campaign) {
       return WriteChoice("Alliances/MarketingCampaign/VoteInFavor", *campaign.Vote, campaign.Vote->InFavorChoice);
     })
VIEW("AlliancesMarketingCampaignVoteAgainstButtonTextView", ModelText<MarketingCampaign>,
     [](const MarketingCampaign& campaign) {
       return WriteChoice("Alliances/MarketingCampaign/VoteAgainst", *campaign.Vote, campaign.Vote->AgainstChoice);
     })

class AlliancesMarketingCampaignButtonSelectableView : public CampaignOfAllianceView {
  void Show(const MarketingCampaign& campaign) override {
    const Vote& vote = *campaign.Vote;
    // Cost is asked for separately because IsTooDear is false for a campaign without one, which
    // would leave the buttons open when no step is left to pay for. The treasury is part of the
    // condition, hence the base class that follows the alliance.
    Object()->Require<Engine::Selectable>().SetInteractable(vote.InFavorChoice && vote.AgainstChoice &&
                                                            !vote.HasVoted && campaign.Cost() && !IsTooDear(campaign));
  }
};
COMPONENT(AlliancesMarketingCampaignButtonSelectableView)

class AlliancesMarketingCampaignButtonView : public ModelView<MarketingCampaign> {
  // Tells which of the two buttons this is; one class serves both.
  bool _inFavor = false;
  Ref<SelectableComponentColors> _textColors;
  Ref<Engine::Graphic> _text;
  Ref<Engine::Graphic> _chip;
  Ref<Engine::Object> _background;
  FIELDS(AlliancesMarketingCampaignButtonView, Component, _inFavor, _textColors, _text, _chip, _background)

  void Show(const MarketingCampaign& campaign) override {
    const int selfVote = campaign.Vote->SelfVote;
    // A SelfVote of 1 or more selects the button in favour and 0 the one against, while the other
    // takes the disabled colour. With -1 neither is chosen and both keep the normal colour.
    const bool isChosen = _inFavor ? selfVote >= 1 : selfVote == 0;
    const Color& color = isChosen         ? _textColors->selected
                         : selfVote == -1 ? _textColors->normal
                                          : _textColors->disabled;
    _background->SetActive(isChosen);
    _text->SetColor(color);
    _chip->SetColor(color);
  }
};
COMPONENT(AlliancesMarketingCampaignButtonView)

}  // namespace
