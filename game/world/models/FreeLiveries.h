#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "game/world/models/AircraftLiveries.h"

// The liveries that the player drew himself are free as long as his allowance lasts. Each takes one of it, however many
// lines of the order use it; those that come too late wait, in their order of arrival. Emptied at logout.
class AircraftPurchaseLiveryChoiceFreeVazirudozCounterScriptable : public Engine::Asset {
 public:
  // The uses that it knows of stay.
  void FillAndReinit(int maxFreeVazirudoz, const std::vector<int>& skinIDs);
  void IncreaseSkinUsage(const AircraftSkin& skin);
  void DecreaseSkinUsage(const AircraftSkin& skin);
  void ReplaceSkinUsage(const AircraftSkin& from, const AircraftSkin& to);
  // What is left of the allowance goes to those that wait.
  void CheckAskingSkinsForFreeVazirudozStatus();
  void Clear();
  bool IsCleared() const { return _liveriesIdFreeVazirudozProperty.Empty(); }

  const ReadOnlyProperty<int>& MaxFreeVazirudoz() const { return _maxFreeVazirudoz; }
  // Now, and at the end of each frame that changed something.
  Observable<int> CurrentFreeVazirudoz() const;
  Observable<int> RemainingFreeVazirudoz() const;
  Observable<bool> FreeVazirudozRegisteredForSkinID(int id) const;
  int SequentialCurrentFreeVazirudoz() const;
  int SequentialRemainingFreeVazirudoz() const { return _maxFreeVazirudoz.Value() - SequentialCurrentFreeVazirudoz(); }
  bool SequentialFreeVazirudozRegisteredForSkinID(int id) const { return UsageOf(id).isFree; }

 protected:
  void OnEnabled() override;

 private:
  struct Usage {
    int count = 0;  // of lines
    bool isFree = false;
  };
  Usage UsageOf(int id) const;
  void TakeBackWhatIsBeyondTheAllowance();

  Dictionary<int, Usage> _liveriesIdFreeVazirudozProperty;
  Property<int> _maxFreeVazirudoz;
  std::vector<int> _vazirudozFreeSkinIDAskingForFreeStatus;
  Lifetime _lifetime;
};

namespace AircraftPurchaseUtils {

enum class AircraftSkinStatus { MustBePaid, Possessed, VazirudozFree, Free };

AircraftSkinStatus GetAircraftSkinStatus(const AircraftSkin& skin);
// The same, but one that the allowance doesn't cover must be paid. A livery without a counter keeps its status.
Observable<AircraftSkinStatus> GetAircraftSkinStatusWithVazirudozFreeCheck(const AircraftSkin& skin);
AircraftSkinStatus GetSequentialAircraftSkinStatusWithVazirudozFreeCheck(const AircraftSkin& skin);
AircraftSkinStatus FreeVazirudozCheck(AircraftSkinStatus currentStatus, int remainingAllowance,
                                      bool freeVazirudozRegisteredForThisSkin);

}  // namespace AircraftPurchaseUtils
