#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/fleet/liveries/LiveryCards.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/popups/CVPopupStandard.h"

// What the market and the player's own liveries have in common: models on one side, pages of liveries on the other.
class LiveryManager : public CVPopupStandard {
 public:
  using Skin = APIJSON::SKINSSHOP::Skin;
  using SkinsResult = APIJSON::SKINSSHOP::SkinsResult;

  void SetParameters() override;
  void StartAfterReset() override;
  void ChangeOwnedAircraftOnly();

  FIELDS(LiveryManager, CVPopupStandard, _ownedAircraftCheck, _aircraftGrid, _modelPrefab, _allModelsPrefab, _skinsGrid,
         _skinPrefab, _noLiveriesParent, _pageLabel)
  OPERATIONS(LiveryManager, ChangeOwnedAircraftOnly)

 protected:
  void OnCreated() override;
  void Clean() override;

  virtual std::string SkinOwner() const = 0;  // as the server names them
  virtual void InitFilterCallbacks();
  virtual void OnSkinsReceived(const SkinsResult&) {}
  virtual void InitSkin(LiverySkin& card, const Skin& skin);
  virtual Action MarketAction(const Skin&) { return {}; }  // the third answer of the question before a purchase

  void RefreshSkins();
  void ShowPage(int number);

  int freeLiveries = 0;

 private:
  void SetOwnedAircraftOnly(bool ownedOnly);
  void RequestAircraft(const std::string& type);
  void OnAircraftListRequestFinished(const APIJSON::SKINSSHOP::AircraftsResult& reply);
  void OnAircraftListChanged(const AircraftsResultsFilterHandler::List& models);
  void InitModel(const Engine::Object& prefab, const APIJSON::SKINSSHOP::Aircraft& model);
  void SelectAircraft(int id);
  void SetAircraftId(int id);
  void OnFilterTypeChanged(int filterType);

  void OnSkinsRequestFinished(const SkinsResult& reply);
  Routine CreateSkins();
  bool IsBusy() const;
  void OnSkinScroll();
  void OnPulledBeforeStart();
  void OnEndReached();

  void OpenBuyConfirmation(const Skin& skin);
  void RequestPurchase(const Skin& skin, bool isFree);
  void OnBuySkinRequestFinished(const Skin& skin, const APIJSON::DUV_SKINS::SkinBuyResult& reply);

  Ref<Engine::Object> _ownedAircraftCheck;
  Helper::GridWithScrollView _aircraftGrid;
  Ref<Engine::Object> _modelPrefab;
  Ref<Engine::Object> _allModelsPrefab;
  Helper::GridWithScrollView _skinsGrid;
  Ref<Engine::Object> _skinPrefab;
  Ref<Engine::Object> _noLiveriesParent;
  Ref<Engine::Label> _pageLabel;

  int _aircraftId = LiveryModel::AllModels;
  bool _ownedAircraftOnly = true;
  std::string _typeAircrafts = "all";
  std::string filterSkins = "new";
  bool onlyFree = false;
  std::optional<std::vector<int>> ownedAircraftIds;
  AircraftsResultsFilterHandler aircraftsResultsFilterHandler;

  // What the lists on the screen were asked for: the controls go back to it when a request fails.
  struct {
    bool ownedOnly = true;
    std::string typeOfModels = "all";
    int aircraftId = LiveryModel::AllModels;
    int page = 1;
  } _shown;

  int page = 1;
  int pageCount = 0;
  std::vector<Skin> _pageSkins;
  std::size_t _currentSkinCount = 0;  // of them, those that have had their turn
  RoutineHandle _creation;
  float _scrollValue = 0;
  bool hasTriedBumping = false;
  Engine::Lifetime _skinsRequest;
};
