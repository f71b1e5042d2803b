#include "game/alliances/votes/Votes.h"

#include "game/api/AlliancesCalls.h"
#include "game/foundation/reactive/ReactiveObservableQueue.h"

namespace {

using PageOfVotes = std::pair<std::vector<Models::Alliance::Vote>, APIJSON::GLOBAL::Pagination>;

struct VoteListReaders {
  ReactiveObservableQueue<PageOfVotes> queue{1};
};

}  // namespace

// A call counts as running until its end has been told to everybody, hence the frame before the next.
Observable<PageOfVotes> VotesListInTurn(int page) {
  return Defer([page] { return Api::AlliancesCalls::VotesList(page); }) | Engine::DelaySubscription(Frames(1)) |
         WaitInQueue(Single<VoteListReaders>().queue);
}
