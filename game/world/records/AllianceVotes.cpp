/*
 * Lists the fields of the alliance vote records and of the three replies that carry them.
 * HasVoted() has no entry, being worked out from selfVote.
 */
#include "game/world/records/AllianceVotes.h"

namespace APIJSON::VOTES {

FIELDS_DEFINED(VoteTypeRaw, void, key, title, isAvailable)
FIELDS_DEFINED(ChoiceRaw, void, label, value, count)
FIELDS_DEFINED(VoteRaw, void, id, typeKey, isValidated, canceledBy, expireIn, entityId, currentBest, selfVote, choices,
               maxVoters, countVoters, cost, airlineCanVote)
FIELDS_DEFINED(VoteListBase, GLOBAL::BaseMessage, votes, voteTypes)
FIELDS_DEFINED(VoteNewBase, GLOBAL::BaseMessage, vote, voteTypes)
FIELDS_DEFINED(VoteChooseBase, GLOBAL::BaseMessage, vote)

}  // namespace APIJSON::VOTES
