#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Research.h"
#include "game/world/records/Services.h"

// The research centre and its laboratory.
namespace Api::ResearchCalls {

namespace RESEARCH = APIJSON::RESEARCH;

// clang-format off
inline constexpr ServerCall<RESEARCH::ResearchRequest()>
    ResearchProfile{"RESEARCH_Research", "GET /research"};
inline constexpr ServerCall<RESEARCH::ResearchTreeSlug()>
    ResearchFullTree{"RESEARCH_ResearchFullTree", "GET /research/fulltree"};
// The next step of that research.
inline constexpr ServerCall<RESEARCH::ResearchBuyResult(std::string itemId)>
    Buy{"RESEARCH_ResearchToBuy", "POST /research/buy", "itemId={0}"};
inline constexpr ServerCall<RESEARCH::MafiaResult()>
    Mafia{"RESEARCH_Mafia", "GET /research/mafia"};
inline constexpr ServerCall<RESEARCH::MafiaBudgetResult(int budget, int TCBudget)>
    MafiaBudget{"RESEARCH_BudgetMafia", "POST /research/mafia", "researchDollars={0}&travelCards={1}"};
// clang-format on

// Dollars a day.
Observable<APIJSON::GLOBAL::BaseMessage> SendResearchBudget(int budget, bool withLoading);

}  // namespace Api::ResearchCalls

// The airline's services, with one active bonus each.
namespace Api::ServicesCalls {

// clang-format off
inline constexpr ServerCall<APIJSON::SERVICES::ServicesDashboardResult()>
    Services{"SERVICES_Services", "GET /services"};
inline constexpr ServerCall<APIJSON::SERVICES_3_0::ServicesFullTreeResult()>
    FullTree{"SERVICES_ServicesFullTree", "GET /services/fulltree"};
inline constexpr ServerCall<APIJSON::SERVICES::SendServiceResult(int bonusId)>
    Bonus{"SERVICES_ServicesBonus", "POST /services/bonus", "serviceBonusId={0}"};
// clang-format on

}  // namespace Api::ServicesCalls
