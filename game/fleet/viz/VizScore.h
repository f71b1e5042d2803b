/*
 * Holds the running score of a game as observable properties, beside the rules that game is played
 * by. Events come in through the public methods and change the private properties, whose read-only
 * side lets others follow them. The counters add to what is there, so ResetOneGameScore has to run
 * between two games; the repair total carries on until ResetAll.
 */
#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/world/records/Viz.h"

// What the nut has done in this game, and what all games of this visit have repaired: "fleet/viz/score".
class VizScoreData : public Engine::Asset {
 public:
  const ReadOnlyProperty<bool>& RepareBonusTaken() const { return _repareBonusTaken; }  // the piston
  const ReadOnlyProperty<int>& BonusPoints() const { return _bonusPoint; }              // tickets
  const ReadOnlyProperty<int>& ObtsaclePoints() const { return _obstaclePoints; }
  const ReadOnlyProperty<int>& ZURedod() const { return _zuRedod; }
  const ReadOnlyProperty<int>& Multiplier() const { return _multiplier; }  // 0 until it has landed
  const ReadOnlyProperty<float>& TotalRepairPercent() const { return _totalRepairPercent; }

  void OnBonusTaken() { _bonusPoint.SetValue(_bonusPoint.Value() + 1); }
  void OnObstacleBounced() { _obstaclePoints.SetValue(_obstaclePoints.Value() + 1); }
  void OnRepareBonusTaken() { _repareBonusTaken.SetValue(true); }
  // Adds to the sum so far: 5 and then 10 leave 15.
  void AddZURedod(int coins) { _zuRedod.SetValue(_zuRedod.Value() + coins); }
  // Replaces the value instead of adding to it: 2 and then 3 leave 3.
  void SetMultiplier(int multiplier) { _multiplier.SetValue(multiplier); }
  void AddToTotalRepairPercent(float more) { _totalRepairPercent.SetValue(_totalRepairPercent.Value() + more); }
  void ResetOneGameScore();
  void ResetAll();

 protected:
  void OnEnabled() override;

 private:
  Property<bool> _repareBonusTaken;
  Property<int> _bonusPoint;
  Property<int> _obstaclePoints;
  Property<int> _zuRedod;
  Property<int> _multiplier;
  Property<float> _totalRepairPercent;
  // Holds the logout subscription, whose callback captures this and so mustn't outlive the asset.
  Lifetime _disposable;
};

// Those of the game that is being played: "fleet/viz/rules".
class VizRulesData : public Engine::Asset {
 public:
  const APIJSON::MAINTENANCE::VizRules& GetRules() const { return _rules; }
  // Replaces the rules in place, so a reference from an earlier GetRules shows the new ones.
  void SetRules(APIJSON::MAINTENANCE::VizRules value) { _rules = std::move(value); }

 private:
  APIJSON::MAINTENANCE::VizRules _rules;
};

std::string WriteRepairPercent(float percent);  // "4.25%"
std::string WriteTimes(int count);              // "3 x"
