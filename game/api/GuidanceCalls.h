/*
 * Describes the requests of the welcome steps and teaching funnels as constant rows, each with a
 * name, a method with its path and, where needed, a form. Three rows also name a handler that
 * stores the funnels and locked features of the reply; the others leave their reply to the caller.
 */
#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Guidance.h"

// The welcome steps of the first-run tutorial.
namespace Api::WelcomeCalls {

namespace WELCOME = APIJSON::WELCOME;

void StoreFunnels(const WELCOME::WelcomeEndResult& reply);

// clang-format off
inline constexpr ServerCall<WELCOME::Company(std::string name)>
    CompanyName{"WELCOME_WelcomeStep1Company", "POST /welcome/companyname", "companyName={0}"};
// Arguments fill the places by position: {0} is the name and {1} the avatar, so their order must
// match the form.
inline constexpr ServerCall<WELCOME::Company(std::string name, std::string avatar)>
    Step1Ceo{"WELCOME_WelcomeStep1CEO", "POST /welcome/step1/ceo", "ceoName={0}&ceoAvatar={1}"};
inline constexpr ServerCall<WELCOME::Step2()>
    Step2{"WELCOME_WelcomeStep2", "GET /welcome/step2"};
inline constexpr ServerCall<WELCOME::Step9()>
    Step9{"WELCOME_WelcomeStep9", "POST /welcome/step9"};
inline constexpr ServerCall<WELCOME::WelcomeEndResult()>
    WelcomeEnd{"WELCOME_WelcomeEnd", "POST /welcome/end", "ping=pong", Standard, &StoreFunnels};

}  // namespace Api::WelcomeCalls

// Teaching funnels, and the features that they keep locked.
namespace Api::GuidedTourCalls {

namespace GUIDED_TOUR = APIJSON::GUIDED_TOUR;

void StoreFunnels(const GUIDED_TOUR::FunnelResponse& reply);
// A handler takes the reply and then the arguments of its call, so these two ints must follow the
// signature of FunnelTerminate.
void StoreFunnelsLeft(const GUIDED_TOUR::FunnelTerminateResponse& reply, int funnelId, int triggerId);

inline constexpr ServerCall<GUIDED_TOUR::FunnelResponse()>
    Funnel{"GUIDEDTOUR_Funnel", "GET /guidedtour/funnel/", "", Standard, &StoreFunnels};
// A trigger of -1 is none.
inline constexpr ServerCall<GUIDED_TOUR::FunnelTerminateResponse(int funnelId, int triggerId)>
    FunnelTerminate{"GUIDEDTOUR_Funnel", "POST /guidedtour/funnel/terminate", "funnelId={0}&triggerId={1|}", Standard,
        &StoreFunnelsLeft};
// clang-format on

}  // namespace Api::GuidedTourCalls
