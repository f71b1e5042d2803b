// What the rows and the details show of a vote.
#include "engine/ui/Button.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/votes/Votes.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/views/ModelViews.h"
#include "game/ui/views/Pictures.h"
#include "game/world/DUVContainer.h"

namespace {

using AlliancesExtensions::GetDualChoice;
using AlliancesExtensions::GetTypeKey;
using Models::Alliance::Vote;
namespace VoteKinds = AlliancesVoteTypeConstants;

// White is set explicitly, because a recycled label would otherwise keep the highlight of the vote
// before.
Color HighlightIf(bool isHighlighted) { return isHighlighted ? AlliancesVoteConstants::HasVotedColor : Color::White(); }

// ---------------------------------------------------------------- What it is about

std::string WriteVoteTitle(const Vote& vote) {
  // Goes by the key from GetTypeKey. A kind that isn't known here gets an empty title and not that
  // of another kind.
  const std::string key = GetTypeKey(vote);
  if (key == VoteKinds::SISO) return Translation("Alliances/SisoRelocation/Footer/Title");
  if (key == VoteKinds::Leader) return Translation("Alliances/Votes/Leader/Title");
  return key == VoteKinds::NewCampaignPool ? Translation("Alliances/Votes/NewCampaign/Title") : "";
}
VIEW("AlliancesVoteTitleTextView", ModelText<Vote>, &WriteVoteTitle)

// The details have a part for each kind.
class AlliancesVoteObjectActivatorFunctionOfType : public ModelView<Vote> {
 public:
  // Bound from creation because Show can switch off its own object. A binding that ended with that
  // would miss the vote that has to switch it on again.
  AlliancesVoteObjectActivatorFunctionOfType() : ModelView(View::Bound::FromCreation) {}

 private:
  // Several keys let one part serve several kinds. With an empty list the part is hidden for every
  // vote.
  std::vector<std::string> _typeKeys;
  FIELDS(AlliancesVoteObjectActivatorFunctionOfType, Component, _typeKeys)

  void Show(const Vote& vote) override { Object()->SetActive(std::ranges::count(_typeKeys, vote.TypeKey) != 0); }
};
COMPONENT(AlliancesVoteObjectActivatorFunctionOfType)

Ptr<APIJSON::DUV_WORLD::Territory> ProposedTerritory(const Vote& vote) {
  // EntityID is looked up as an airport for a headquarters vote only. For the other kinds, and for
  // an airport without a known country, the result is null, which the callers have to handle.
  if (GetTypeKey(vote) != VoteKinds::SISO) return nullptr;
  return Single<DUVContainer>().GetCountryContainedAirportWithId(vote.EntityID);
}

VIEW("AlliancesVoteHeadquarterCountryTextView", ModelText<Vote>, [](const Vote& vote) {
  const auto territory = ProposedTerritory(vote);
  // Written for every vote, so that a recycled row doesn't keep the country of the one before.
  return territory ? territory->n : "";
})

VIEW("AlliancesVoteHeadquarterAirportTextView", ModelText<Vote>, [](const Vote& vote) {
  // Doesn't ask for the kind of vote: whatever has no airport under its EntityID gets an empty
  // text, without the dash.
  const auto airport = Single<DUVContainer>().GetAirportWithId(vote.EntityID);
  return airport ? airport->i + " - " + airport->ct : "";
})

class AlliancesVoteHeadquarterCountryFlagView : public DisplayImageFromURLView {
  // Subscribes for the lifetime that it is given, and loads for each vote that comes, also for one
  // without a country.
  void Follow(Engine::Lifetime& lifetime) override {
    GetModelObservableNotNull<Vote>(this) | Subscribe(lifetime, [this](const Ptr<Vote>& vote) {
      const auto territory = ProposedTerritory(*vote);
      Load(territory ? territory->f : "");
    });
  }
};
COMPONENT(AlliancesVoteHeadquarterCountryFlagView)

// ---------------------------------------------------------------- Who has voted what

std::string WriteParticipation(const Vote& vote) {
  // Without voters the rate is 0 instead of a division by zero. The 100.0 comes first so that the
  // whole is reckoned in doubles; two integers would divide to 0 for any turnout below full.
  const double percent = vote.MaxVoters == 0 ? 0 : 100.0 * vote.CountVoters / vote.MaxVoters;
  // In the usual rounding mode nearbyint takes a half to the even neighbour: 3 of 8 is 37.5 and
  // becomes 38%, while 1 of 8 is 12.5 and becomes 12%.
  return Format("{0}%", Engine::ToInt64(std::nearbyint(percent)));
}
VIEW("AlliancesParticipationRateForVoteTextView", ModelText<Vote>, &WriteParticipation)

class DualVoteView : public ModelView<Vote> {
 public:
  // The views derived from this one name it as the base of their own fields, and get _inFavor that
  // way.
  FIELDS(DualVoteView, Component, _inFavor)

 protected:
  bool _inFavor = false;
};

// Two of these stand side by side, one for each value of _inFavor, and each marks its number and
// symbol if its choice is his own.
class AlliancesDualVoteCountTextView : public DualVoteView {
  Ref<Engine::Graphic> _voteSymbolImage;
  FIELDS(AlliancesDualVoteCountTextView, DualVoteView, _voteSymbolImage)

  void Show(const Vote& vote) override {
    // A vote of another kind has no yes and no; the label and the symbol stay as they are.
    if (!vote.IsADualVote()) return;
    const Nested<Vote::Choice> choice = GetDualChoice(vote, _inFavor);
    // One colour for both the number and the symbol, so that they can't disagree.
    const Color color = HighlightIf(choice && choice->Value == vote.SelfVote);
    Label().SetText(WriteNumber(choice->Count));
    Label().SetColor(color);
    _voteSymbolImage->SetColor(color);
  }
};
COMPONENT(AlliancesDualVoteCountTextView)

// The leading choice fills its bar.
class AlliancesDualVoteResultBarView : public DualVoteView {
  FIELDS(AlliancesDualVoteResultBarView, DualVoteView)

  void Show(const Vote& vote) override {
    if (!vote.IsADualVote()) return;
    // The bars are measured against each other, so both choices are needed for the scale.
    const bool isComplete = vote.InFavorChoice && vote.AgainstChoice;
    if (!isComplete) {
      Logs::Alliance.Warning()
          .Append("Choice should not be null here in case of dual choice")
          .Return()
          .Write("Probably need to check the enable condition");
    }
    // The scale is the larger count and not the sum. With 6 in favour and 3 against it is 6, so
    // one bar gets 6 of 6 and the other 3 of 6, where shares of the total would be 6 of 9 and 3 of
    // 9.
    const int most = isComplete ? std::max(vote.InFavorChoice->Count, vote.AgainstChoice->Count) : 0;
    Object()->Require<Engine::Image>().SetFill(FillOf(GetDualChoice(vote, _inFavor)->Count, most));
  }
};
COMPONENT(AlliancesDualVoteResultBarView)

// Its graphic keeps the colour that it was made with, unless the vote asks for another one.
class VoteColorApplier : public ModelView<Vote> {
 protected:
  // None means the colour that the graphic was made with.
  virtual std::optional<Color> ColorOf(const Vote& vote) const = 0;

 private:
  // Final, like Show, so that a derived class can't leave out the step that keeps the default
  // colour. It decides through ColorOf alone.
  void OnCreated() final {
    ModelView::OnCreated();
    // Read once here and not in Show, where the graphic may already have the colour of an earlier
    // vote.
    _defaultColor = Object()->Require<Engine::Graphic>().GetColor();
  }
  void Show(const Vote& vote) final {
    // The colour is set in either case. Skipping it for none would leave a recycled graphic in the
    // colour of the previous vote.
    Object()->Require<Engine::Graphic>().SetColor(ColorOf(vote).value_or(_defaultColor));
  }

  Color _defaultColor;
};

class AlliancesDualVoteStatusRelatedColorApplier : public VoteColorApplier {
  bool _inFavor = false;
  Color _hasVotedThisChoiceColor;
  Color _hasNotVotedThisChoiceColor;
  FIELDS(AlliancesDualVoteStatusRelatedColorApplier, Component, _inFavor, _hasVotedThisChoiceColor,
         _hasNotVotedThisChoiceColor)

  std::optional<Color> ColorOf(const Vote& vote) const override {
    // As long as he can vote, both choices look the same, in their default colour.
    if (vote.AirlineCanVote) return std::nullopt;
    const Nested<Vote::Choice> choice = GetDualChoice(vote, _inFavor);
    // Each part has to be there before the values are compared. If he didn't take part, HasVoted
    // is false and both choices get the colour for not voted.
    const bool isOwn = vote.HasVoted && choice && vote.SelfChoice && choice->Value == vote.SelfChoice->Value;
    return isOwn ? _hasVotedThisChoiceColor : _hasNotVotedThisChoiceColor;
  }
};
COMPONENT(AlliancesDualVoteStatusRelatedColorApplier)

class AlliancesSingleVoteStatusRelatedColorApplier : public VoteColorApplier {
  Color _hasVotedColor;
  Color _hasNotVotedColor;
  FIELDS(AlliancesSingleVoteStatusRelatedColorApplier, Component, _hasVotedColor, _hasNotVotedColor)

  std::optional<Color> ColorOf(const Vote& vote) const override {
    // He missed it: the time is up and he hasn't voted. The two conditions can't both hold, since
    // this one needs HasVoted to be false and the next needs it to be true.
    if (!vote.HasVoted && vote.HasExpired()) return _hasNotVotedColor;
    if (!vote.AirlineCanVote && vote.HasVoted) return _hasVotedColor;
    // What remains is a vote that he can still cast or change, or one that hasn't expired but
    // isn't open to him. Both keep the default.
    return std::nullopt;
  }
};
COMPONENT(AlliancesSingleVoteStatusRelatedColorApplier)

class AlliancesVoteStatusBackgroundColorView : public VoteColorApplier {
  Color _completedMaterial;
  FIELDS(AlliancesVoteStatusBackgroundColorView, Component, _completedMaterial)

  std::optional<Color> ColorOf(const Vote& vote) const override {
    // Goes by validation alone: a vote that has expired but isn't validated yet keeps the default
    // background.
    return vote.IsValidated ? std::optional(_completedMaterial) : std::nullopt;
  }
};
COMPONENT(AlliancesVoteStatusBackgroundColorView)

class AlliancesVoteButtonSelectableFunctionOfAirlineCanVote : public ModelView<Vote> {
  // Set for each vote in both directions, so that a recycled button doesn't stay disabled for a
  // vote that is open to him.
  void Show(const Vote& vote) override { Object()->Require<Engine::Button>().SetInteractable(vote.AirlineCanVote); }
};
COMPONENT(AlliancesVoteButtonSelectableFunctionOfAirlineCanVote)

VIEW("AlliancesVoteChangeDirectorSelfVoteUserNamePositionTextView", ModelText<Vote>, [](const Vote& vote) {
  return Wording::Sentence("Alliances/Votes/Leader/MemberChosen",
                           {{"#CEO", AsTyped(vote.SelfChoice->Label.ToString())}});
})

VIEW("AlliancesVoteChosenMemberPositionTextView", ModelText<Vote>, [](const Vote& vote) {
  const auto own = std::ranges::find(vote.Choices, vote.SelfChoice->Value, &Vote::Choice::Value);
  const bool isListed = vote.SelfChoice && own != vote.Choices.end();
  // The place is counted from 1: the first of 12 choices gives 1/12 and the last 12/12. A choice
  // that isn't in the list gives 0/12.
  return Format("{0}/{1}", isListed ? own - vote.Choices.begin() + 1 : 0, vote.Choices.size());
})

// ---------------------------------------------------------------- What is there when

// Shows and hides another object.
class VoteDisplayer : public ModelView<Vote> {
 public:
  // Lets others show or hide the object directly. It holds until the next vote arrives, when
  // IsShownFor decides again.
  void Show(bool isShown) { _object->SetActive(isShown); }
  FIELDS(VoteDisplayer, Component, _object)

 protected:
  // Has to depend on the vote alone, as it is asked again just when a vote is shown.
  virtual bool IsShownFor(const Vote& vote) const = 0;

 private:
  void Show(const Vote& vote) final { Show(IsShownFor(vote)); }

  // Another object than the view's own, so hiding it doesn't switch off the view, which goes on
  // hearing of votes.
  Ref<Engine::Object> _object;
};

class AlliancesAirlineVoteStatusRelatedObjectDisplayer : public VoteDisplayer {
  // True for what appears once he has voted, false for what is there until then. A validated vote
  // counts as voted even if he took no part, as there is nothing left to cast. Two displayers with
  // opposite values are never shown together for the same vote.
  bool _showIfHasVoted = false;
  FIELDS(AlliancesAirlineVoteStatusRelatedObjectDisplayer, VoteDisplayer, _showIfHasVoted)
  bool IsShownFor(const Vote& vote) const override { return (vote.HasVoted || vote.IsValidated) == _showIfHasVoted; }
};
COMPONENT(AlliancesAirlineVoteStatusRelatedObjectDisplayer)

class AlliancesVoteStatusRelatedObjectDisplayer : public VoteDisplayer {
  // Completed means validated here. A vote whose time is up but whose result isn't in yet still
  // counts as not completed.
  bool _showIfVoteIsCompleted = false;
  FIELDS(AlliancesVoteStatusRelatedObjectDisplayer, VoteDisplayer, _showIfVoteIsCompleted)
  bool IsShownFor(const Vote& vote) const override { return vote.IsValidated == _showIfVoteIsCompleted; }
};
COMPONENT(AlliancesVoteStatusRelatedObjectDisplayer)

class AlliancesVoteResultDisplayer : public VoteDisplayer {
  // Without a setting of its own; it does the same as the displayer above does with its flag set.
  FIELDS(AlliancesVoteResultDisplayer, VoteDisplayer)
  bool IsShownFor(const Vote& vote) const override { return vote.IsValidated; }
};
COMPONENT(AlliancesVoteResultDisplayer)

class AlliancesVoteObjectActivatorFunctionOfHasSelfVote : public ModelView<Vote> {
 public:
  // It switches its own object, so it too has to listen from creation on.
  AlliancesVoteObjectActivatorFunctionOfHasSelfVote() : ModelView(View::Bound::FromCreation) {}

 private:
  // Compared with whether there is a SelfChoice, and not with HasVoted as the other displayers do.
  bool _activeIfHasVoted = false;
  FIELDS(AlliancesVoteObjectActivatorFunctionOfHasSelfVote, Component, _activeIfHasVoted)

  void Show(const Vote& vote) override { Object()->SetActive(static_cast<bool>(vote.SelfChoice) == _activeIfHasVoted); }
};
COMPONENT(AlliancesVoteObjectActivatorFunctionOfHasSelfVote)

// In the place of what the slot waited for. Never for a vote without an end.
void WhenTimeIsUp(const Vote& vote, LifetimeSlot& slot, Action then) {
  // Setting the slot ends the countdown of the vote before, so a recycled view isn't changed by
  // the wrong one. The ticks are ignored and an error ends the wait without a word; just the
  // completion runs the action. The slot should belong to whatever the action captures, so that
  // the two end together.
  slot.Set(vote.Countdown() | Subscribe([] {}, [](const std::exception_ptr&) {}, [then] { then(); }));
}

class AlliancesVoteObjectActivatorFunctionOfExpirationDate : public ModelView<Vote> {
 public:
  // The object can be off while the time runs and has to come on at the end, so it can't depend on
  // being enabled.
  AlliancesVoteObjectActivatorFunctionOfExpirationDate() : ModelView(View::Bound::FromCreation) {}

 private:
  bool _activeIfDateExpired = false;
  FIELDS(AlliancesVoteObjectActivatorFunctionOfExpirationDate, Component, _activeIfDateExpired)

  LifetimeSlot _countdown;

  void Show(const Vote& vote) override {
    // Right for the moment at which the vote is shown; the countdown takes care of the change
    // later.
    Object()->SetActive(vote.HasExpired() == _activeIfDateExpired);
    // At the end HasExpired would be true, which makes the comparison above come down to the flag
    // itself. With the flag set, the object is hidden while the vote runs and appears at the end.
    // The countdown isn't cleared when the object is disabled, because then it could never appear.
    WhenTimeIsUp(vote, _countdown, [this] { Object()->SetActive(_activeIfDateExpired); });
  }
};
COMPONENT(AlliancesVoteObjectActivatorFunctionOfExpirationDate)

// ---------------------------------------------------------------- How it stands

class AlliancesVoteRemainingTimeTextView : public ModelView<Vote>, public ICountdownDisplayer {
  bool _showPrefix = true;
  FIELDS(AlliancesVoteRemainingTimeTextView, Component, _showPrefix)

  void Show(const Vote& vote) override {
    // Has to come before the early returns. A countdown still running for the previous vote would
    // otherwise write over the text of this one with its next tick.
    CountdownDisposable().Clear();
    // Asked before the expiry, since a cancelled vote can be past its date as well and would then
    // be called completed.
    if (vote.HasBeenCanceled()) return Label().SetText(Translation("BaseTranslation/Canceled"));
    // If nobody voted there is nothing to call completed, and the text is empty.
    if (vote.HasExpired()) return vote.CountVoters == 0 ? Label().SetText("") : OnCountdownExpires();
    // A vote without a date has no time left to count, so it just says that it is running.
    if (!vote.ExpirationDate) return Label().SetText(Translation("Alliances/Votes/VoteRunning"));
    CountdownUtils::StartCountdown(*this, vote.ExpirationDate->DateTime);
  }
  // No ticks are written into a label that isn't to be seen.
  void OnDisabled() override { CountdownDisposable().Clear(); }

  void OnCountdownTick(TimeSpan timeLeft) override {
    // A last tick at or below zero would otherwise show an empty or negative time.
    if (timeLeft <= TimeSpan()) return OnCountdownExpires();
    Label().SetText((_showPrefix ? Translation("BaseTranslation/TimeLeft") : "") + " " + Wording::TimeLeft(timeLeft));
  }
  void OnCountdownExpires() override { Label().SetText(Translation("BaseTranslation/Completed")); }
};
COMPONENT(AlliancesVoteRemainingTimeTextView)

struct VoteStatus {
  // Without arguments it is an empty, plain text, which DualStatus uses for a vote that has ended
  // but isn't decided.
  std::string text;
  bool isHighlighted = false;
};

class VoteStatusText : public ModelView<Vote> {
 public:
  using Describe = std::optional<VoteStatus> (*)(const Vote& vote);  // none: the text stays
  // SaysCompleted changes the text when the time runs out while he is looking. With Stays, it
  // waits for the next change of the vote.
  enum class AtTheEnd { Stays, SaysCompleted };
  explicit VoteStatusText(Describe describe = nullptr, AtTheEnd atTheEnd = AtTheEnd::Stays)
      : _describe(describe), _atTheEnd(atTheEnd) {}

 private:
  void Show(const Vote& vote) override {
    // Cleared even if no new countdown follows, or the one of the previous vote would later write
    // its text here.
    _countdown.Clear();
    if (const std::optional<VoteStatus> status = _describe(vote)) ShowStatus(*status);
    // A vote that has already ended in one way or another keeps the text describing how. The word
    // for completed is meant for one that ends from now on.
    const bool isRunning = !vote.IsValidated && !vote.HasBeenCanceled() && !vote.HasExpired();
    if (_atTheEnd == AtTheEnd::SaysCompleted && isRunning) {
      // The status is made without a highlight, so the text also turns white again at the end.
      WhenTimeIsUp(vote, _countdown, [this] { ShowStatus({Translation("BaseTranslation/Completed")}); });
    }
  }
  void OnDisabled() override { _countdown.Clear(); }

  void ShowStatus(const VoteStatus& status) {
    Label().SetText(status.text);
    // Text and colour are set together, so neither can be left over from another status.
    Label().SetColor(HighlightIf(status.isHighlighted));
  }

  Describe _describe;
  AtTheEnd _atTheEnd;
  LifetimeSlot _countdown;
};

VoteStatus StillRunning() { return {Translation("Alliances/Votes/VoteRunning")}; }
std::string BestLabel(const Vote& vote) { return AsTyped(AlliancesExtensions::GetFirstChoiceLabel(vote)); }
// Puts the label of the leading choice in the place of #VALUE in the translated sentence.
std::string WithBestLabel(const char* key, const Vote& vote) {
  return Wording::Sentence(key, {{"#VALUE", BestLabel(vote)}});
}

// Names the winner just when the vote is validated, as the leading choice can still change before
// that.
std::optional<VoteStatus> ResultStatus(const Vote& vote) {
  return vote.IsValidated ? VoteStatus{BestLabel(vote), true} : StillRunning();
}
VIEW("AlliancesVoteResultTextView", VoteStatusText, &ResultStatus)

// Of a vote between yes and no.
VoteStatus DualStatus(const Vote& vote, VoteStatus won, VoteStatus running) {
  // A cancellation goes before everything else, even before a result.
  if (vote.HasBeenCanceled()) return {vote.CanceledBy.Label()};
  // Between the end of the time and the validation the text is empty: it is no longer running, and
  // who won isn't certain.
  if (!vote.IsValidated) return vote.HasExpired() ? VoteStatus() : running;
  // Won means that the leading choice is the one in favour. If there is no leading choice, it
  // counts as not won, and the text says that the vote has no effect.
  const bool isWon = vote.BestChoice && vote.InFavorChoice && vote.BestChoice->Value == vote.InFavorChoice->Value;
  return isWon ? won : VoteStatus{Translation("Alliances/VoteNoEffect")};
}

std::optional<VoteStatus> HeadquartersStatus(const Vote& vote) {
  // The status that is won is highlighted, the others are plain.
  return DualStatus(vote, {Translation("Alliances/Votes/SisoRelocation/RelocationEffectTime"), true}, StillRunning());
}
VIEW("AlliancesVoteHeadquarterDetailStatusTextView", VoteStatusText, &HeadquartersStatus,
     VoteStatusText::AtTheEnd::SaysCompleted)

std::optional<VoteStatus> NewPoolStatus(const Vote& vote) {
  const VoteStatus warning{Translation("Alliances/Votes/Campaign/Warning"), true};
  // The same warning while the vote runs and once it is won. It gives way to other texts when the
  // vote is cancelled, lost or past its time without a result.
  return DualStatus(vote, warning, warning);
}
VIEW("AlliancesVoteMarketingCampaignDetailStatusTextView", VoteStatusText, &NewPoolStatus,
     VoteStatusText::AtTheEnd::SaysCompleted)

std::optional<VoteStatus> ElectionStatus(const Vote& vote) {
  // A cancelled election is highlighted only if it has been validated too.
  if (vote.HasBeenCanceled()) return VoteStatus{vote.CanceledBy.Label(), vote.IsValidated};
  return vote.IsValidated ? VoteStatus{WithBestLabel("Alliances/Votes/Leader/Result", vote), true} : StillRunning();
}
// Without SaysCompleted, so the text stays when the time is up, until the vote itself changes.
VIEW("AlliancesVoteChangeDirectorDetailStatusTextView", VoteStatusText, &ElectionStatus)

std::optional<VoteStatus> CurrentLeaderStatus(const Vote& vote) {
  // None leaves the label untouched for other kinds of vote.
  if (GetTypeKey(vote) != VoteKinds::Leader) return std::nullopt;
  if (vote.IsValidated) return VoteStatus{WithBestLabel("Alliances/Votes/Leader/Result", vote), true};
  // Who is leading is told only after he has voted; until then he is asked to choose. Once the
  // vote is validated, the result above is shown to everyone, whether he voted or not.
  return VoteStatus{vote.HasVoted ? WithBestLabel("Alliances/Votes/Leader/CurrentWinner", vote)
                                  : Translation("Alliances/Votes/Leader/ChooseMember")};
}
VIEW("AlliancesVoteCurrentLeaderTextView", VoteStatusText, &CurrentLeaderStatus)

}  // namespace
