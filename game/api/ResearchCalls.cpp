/*
 * Sends the research budget with a hash over the amount, the player's id, the time and one more
 * value.
 */
#include "game/api/ResearchCalls.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Secrets.h"

namespace Api::ResearchCalls {

Observable<APIJSON::GLOBAL::BaseMessage> SendResearchBudget(int budget, bool withLoading) {
  // Argument 3, withLoading, has no place in the form: it only decides whether the loader shows.
  static constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(int budget, std::string signature, std::string timestamp,
                                                           bool withLoading)>
      call{"RESEARCH_ResearchBudget",
           "POST /airline/researchbudget",
           "amount={0}&ckey={1}&timestamp={2}",
           {.loaderWhen = 3}};
  // Written once, because the form must carry the same text that was hashed.
  const std::string timestamp = WriteNumber(CVTools::TimeStamp());
  const std::string signature =
      CVTools::HashStringArray({WriteNumber(budget), WriteNumber(Single<API_CV_Info>()._id_player), timestamp,
                                API_CV_Info::NOT_YOUR_BUSINESS()});
  return call(budget, signature, timestamp, withLoading);
}

}  // namespace Api::ResearchCalls
