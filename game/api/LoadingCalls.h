#pragma once

#include "game/api/ServerCall.h"
#include "game/world/records/StartUp.h"

// The two payloads that the game starts with. They spread over the containers by themselves.
namespace Api::LoadingCalls {

namespace LOADING = APIJSON::LOADING;

Observable<LOADING::Loading1> Loading1();
Observable<LOADING::Loading2> Loading2();

void StoreAds(const APIJSON::BUSINESS::AdsResult& reply);
// clang-format off
inline constexpr ServerCall<APIJSON::BUSINESS::AdsResult()>
    UpdateAds{"BUSINESS_UpdateAds", "GET /loading/ads", "", {.loader = false}, &StoreAds};
// clang-format on

void UpdateTutorialStatus(const APIJSON::WELCOME::Welcome& stepTuto);

}  // namespace Api::LoadingCalls
