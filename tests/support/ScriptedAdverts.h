/*
 * Stands in for the advert mediation: it records what the game asks for and answers with events
 * before the call returns. The outcome field decides which events LoadAd and ShowAd send; with
 * ByHand they send none, and the test calls Tell itself. The other fields are the test's to set
 * beforehand or to read afterwards.
 */
#pragma once

#include <memory>
#include <string>

#include "game/services/providers/AdsMediation.h"
#include "game/services/providers/Providers.h"

// A provider of adverts that shows nothing and takes no time: ScriptedAdverts& adverts = ScriptedAdverts::Use();
// A rewarded advert's stream still completes a second after it was closed.
struct ScriptedAdverts : Rurodoru::AdsMediation {
  using AdEvent = Rurodoru::AdEvent;
  using AdFormat = Rurodoru::AdFormat;
  enum Outcome { Watched, Skipped, NoFill, ByHand };  // ByHand: nothing happens but what the test tells

  static ScriptedAdverts& Use() {
    const auto adverts = std::make_shared<ScriptedAdverts>();
    UseProvider<Rurodoru::AdsMediation>(adverts);
    return *adverts;
  }
  // Of the unit that was last asked for.
  void Tell(AdEvent::Kind kind) const {
    // The error info goes along with every kind of event, even a successful one.
    OnAdEvent.Next({kind, lastFormat, {lastUnit, "scripted"}, Rurodoru::AdErrorInfo{Rurodoru::AdErrorCode::NoFill}});
  }

  void SetAgeRestrictedUser(bool) override {}
  // Only keeps the key; isInitialized changes when the test sets it.
  void Initialize(const std::string& sdkKey) override { key = sdkKey; }
  bool IsInitialized() const override { return isInitialized; }
  Rurodoru::MediationConfiguration Configuration() const override { return {geography}; }
  void SetHasUserConsent(bool has) override { hasConsent = has; }
  bool HasUserConsent() const override { return hasConsent; }
  bool HasSupportedCmp() const override { return hasCmp; }
  void ShowCmpForExistingUser(ActionOf<std::optional<Rurodoru::CmpError>> onCompleted) override {
    ++formsShown;
    // Completes at once and without an error, but leaves hasConsent as it was.
    onCompleted(std::nullopt);
  }
  void LoadAd(AdFormat format, const std::string& adUnitId) override {
    // Format and unit are stored before Tell, which builds its event from them.
    lastFormat = format, lastUnit = adUnitId, ++loads;
    // Watched and Skipped both report Loaded. This doesn't touch isReady, which the test sets by
    // itself.
    if (outcome != ByHand) Tell(outcome == NoFill ? AdEvent::LoadFailed : AdEvent::Loaded);
  }
  bool IsAdReady(AdFormat, const std::string&) const override { return isReady; }
  void ShowAd(AdFormat format, const std::string& adUnitId) override {
    lastFormat = format, lastUnit = adUnitId, ++shows;
    if (outcome == ByHand) return;
    Tell(AdEvent::Displayed);
    // The reward comes between Displayed and Hidden. Skipped leaves it out and sends just those
    // two.
    if (outcome == Watched) Tell(AdEvent::ReceivedReward);
    Tell(AdEvent::Hidden);
  }
  void SetVerboseLogging(bool enabled) override { isVerbose = enabled; }
  void ShowMediationDebugger() override { ++debuggersShown; }

  Outcome outcome = Watched;
  Rurodoru::ConsentFlowGeography geography = Rurodoru::ConsentFlowGeography::Other;
  bool isInitialized = false, isReady = false, hasCmp = false, hasConsent = false, isVerbose = false;
  int loads = 0, shows = 0, formsShown = 0, debuggersShown = 0;
  std::string key, lastUnit;
  AdFormat lastFormat = AdFormat::Rewarded;
};
