/*
 * Builds a vote from the server's record and answers how long it still runs. The constructor sorts
 * the choices first and then picks the notable ones out of the sorted list. Expiry and countdown
 * both measure the stored date against the server's clock.
 */
#include "game/world/models/AllianceVotes.h"

#include <algorithm>

#include "game/foundation/reactive/Countdown.h"
#include "game/foundation/text/Clocks.h"

namespace Models::Alliance {

namespace {

// Gives the first choice whose value passes the test, or an empty one if none does.
template <class Wanted>
Nested<Vote::Choice> FindChoice(const std::vector<Vote::Choice>& choices, Wanted wanted) {
  const auto found =
      std::find_if(choices.begin(), choices.end(), [&](const Vote::Choice& choice) { return wanted(choice.Value); });
  return found == choices.end() ? Nested<Vote::Choice>() : Nested(*found);
}

}  // namespace

Vote::Choice::Choice(const APIJSON::VOTES::ChoiceRaw& data)
    : Label(Vudide::LocalizedString::FromText(data.label)), Value(data.value), Count(data.count) {}

Vote::Vote(const APIJSON::VOTES::VoteRaw& data)
    : IsLoading(false),
      ID(data.id),
      EntityID(data.entityId),
      TypeKey(data.typeKey),
      Choices(data.choices.begin(), data.choices.end()),
      CanceledBy{data.canceledBy},
      HasVoted(data.HasVoted()),
      SelfVote(data.selfVote),
      AirlineCanVote(data.airlineCanVote),
      IsValidated(data.isValidated),
      CountVoters(data.countVoters),
      MaxVoters(data.maxVoters),
      Cost(data.cost) {
  // Choices with equal counts keep the server's order, because the sort is stable.
  std::stable_sort(Choices.begin(), Choices.end(), [](const Choice& a, const Choice& b) { return a.Count > b.Count; });
  if (IsADualVote()) {
    InFavorChoice = FindChoice(Choices, [](int value) { return value > 0; });
    AgainstChoice = FindChoice(Choices, [](int value) { return value == 0; });
  }
  SelfChoice = FindChoice(Choices, [&](int value) { return value == data.selfVote; });
  BestChoice = FindChoice(Choices, [&](int value) { return value == data.currentBest; });
  // A negative time leaves the date empty, which HasAtLeastOneVote reads as no vote yet; 0 already
  // sets one.
  if (data.expireIn >= 0) ExpirationDate.emplace(Single<ServerTime>().Time().AddSeconds(data.expireIn));
}

bool Vote::HasExpired() const { return ExpirationDate && ExpirationDate->DateTime < Single<ServerTime>().Time(); }

Observable<TimeSpan> Vote::Countdown() const {
  if (!ExpirationDate) return Never<TimeSpan>();
  // The time left is worked out on subscription, not when Countdown is called, and the date is
  // captured by value so the stream doesn't need this vote to live on.
  return Defer([end = ExpirationDate->DateTime] { return AdaptiveTickObservable(end - Single<ServerTime>().Time()); });
}

}  // namespace Models::Alliance
