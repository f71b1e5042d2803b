#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/AllianceVotes.h"

namespace Models::Alliance {

// What the members of an alliance decide together. An empty one stands in a list for one that is still on its way.
struct Vote {
  struct Choice {
    Vudide::LocalizedString Label;
    int Value = 0;
    int Count = 0;

    Choice() = default;
    explicit Choice(const APIJSON::VOTES::ChoiceRaw& data);
    bool operator==(const Choice&) const = default;
  };

  struct CancelReason {
    std::string Reason;  // empty: it wasn't cancelled

    static std::string GetLocalizationKey(const std::string& reason) { return "Web/Vote/" + reason; }
    Vudide::LocalizedString Label() const { return Vudide::LocalizedString::FromKey(GetLocalizationKey(Reason)); }
  };

  bool IsLoading = true;
  std::int64_t ID = 0;
  int EntityID = 0;  // what it is about: of a headquarters, the airport
  std::string TypeKey;
  std::vector<Choice> Choices;   // the most wanted first
  Nested<Choice> InFavorChoice;  // of a vote between yes and no, like the next one
  Nested<Choice> AgainstChoice;
  Nested<Choice> SelfChoice;
  Nested<Choice> BestChoice;
  CancelReason CanceledBy;
  std::optional<DateTimeModel> ExpirationDate;  // by the server's clock
  bool HasVoted = false;                        // the player
  int SelfVote = -1;
  bool AirlineCanVote = false;
  bool IsValidated = false;
  int CountVoters = 0;
  int MaxVoters = 0;
  AlliancesDollars Cost;

  Vote() = default;
  explicit Vote(const APIJSON::VOTES::VoteRaw& data);

  bool IsADualVote() const { return Choices.size() == 2; }
  bool HasAtLeastOneVote() const { return ExpirationDate.has_value(); }  // the first one starts the clock
  bool HasExpired() const;
  bool HasBeenCanceled() const { return !CanceledBy.Reason.empty(); }
  // The time that is left, as a person counts it; it completes when the vote expires.
  Observable<TimeSpan> Countdown() const;

  bool SameAs(const Vote& other) const { return ID == other.ID; }
  ENTRIES(Vote, void, IsLoading, ID, TypeKey, ExpirationDate, HasVoted, AirlineCanVote, IsValidated, CountVoters,
          MaxVoters, Cost)
};

}  // namespace Models::Alliance
