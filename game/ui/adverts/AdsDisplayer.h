#pragma once

#include <exception>
#include <string>

#include "game/services/providers/AdsManager.h"

// Shows an advert, after the question for consent where that is due. Each advert button has one:
//
//   <AdsDisplayer adUnit="services/adverts/rewarded" webLogTag="speedup"/>
//
//   _adsDisplayer->ShowForReward() | Subscribe(Lifetime(), onClosed, &AdsErrorHandler::DisplayErrorPopup);
class AdsDisplayer : public Component {
 public:
  static constexpr int TimeoutSec = 30;  // for each load
  static constexpr int MaxRetry = 3;

  // The loader covers the screen and the back key is deaf until it ends.
  Observable<Rurodoru::AdResponse> Show();
  // Says once, after it was closed, whether it was watched to its end: then the reward is due.
  Observable<bool> ShowForReward();

  FIELDS(AdsDisplayer, Component, _adUnit, _webLogTag)

 private:
  void Display(const Observer<Rurodoru::AdResponse>& observer, Engine::Lifetime& subscription);
  void SendAdLog() const;

  Ref<Rurodoru::AdUnit> _adUnit;
  std::string _webLogTag;  // where the server is told that it was watched; blank: it isn't told
  Rurodoru::AdInfo _lastAdInfo;
};

namespace AdsErrorHandler {

void DisplayErrorPopup(const std::exception_ptr& exception);

}  // namespace AdsErrorHandler
