/*
 * Puts the funnels and locked features of three kinds of reply into DataContainer, through one
 * template that needs just those two fields.
 */
#include "game/api/GuidanceCalls.h"

#include "game/world/DataContainer.h"

namespace {

template <class Reply>
void Store(const Reply& reply) {
  Single<DataContainer>().RefreshFunnelList(reply.funnels);
  Single<DataContainer>().RefreshLockedFeaturesList(reply.featuresLocked);
}

}  // namespace

void Api::WelcomeCalls::StoreFunnels(const WELCOME::WelcomeEndResult& reply) { Store(reply); }
void Api::GuidedTourCalls::StoreFunnels(const GUIDED_TOUR::FunnelResponse& reply) { Store(reply); }
// The ids of the call are accepted but not needed.
void Api::GuidedTourCalls::StoreFunnelsLeft(const GUIDED_TOUR::FunnelTerminateResponse& reply, int, int) {
  Store(reply);
}
