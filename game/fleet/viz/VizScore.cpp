/*
 * Clears the score's counters, per game or altogether at logout, and writes two of its values as
 * text.
 */
#include "game/fleet/viz/VizScore.h"

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/NumberPatterns.h"

ASSET(VizScoreData)
ASSET(VizRulesData)

void VizScoreData::OnEnabled() {
  Connection::OnLogout() | Subscribe(_disposable, [this] { ResetAll(); });
}

void VizScoreData::ResetOneGameScore() {
  _repareBonusTaken.SetValue(false);
  for (Property<int>* count : {&_bonusPoint, &_obstaclePoints, &_zuRedod, &_multiplier}) count->SetValue(0);
}

void VizScoreData::ResetAll() {
  // The total adds up over several games, which is why ResetOneGameScore leaves it alone.
  _totalRepairPercent.SetValue(0);
  ResetOneGameScore();
}

std::string WriteRepairPercent(float percent) { return WriteByPattern(percent, "0.00") + "%"; }
std::string WriteTimes(int count) { return WriteNumber(count) + " x"; }
