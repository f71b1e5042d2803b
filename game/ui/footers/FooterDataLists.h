#pragma once

#include <string>
#include <vector>

#include "game/foundation/reactive/ReactivePropertyContainer.h"
#include "game/ui/footers/FooterLists.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Routes.h"

// The lists of the footer whose entries are the game's records. Their first entry stands for none of them.

class FooterSelectAircraftModelButton : public FooterDynamicList {
 public:
  using Model = APIJSON::AIRCRAFTS::Model;
  using ModelList = APIJSON::AIRCRAFTS::ModelList;
  static constexpr int PromptItemId = -1;

  static Signal<Ptr<Model>>& OnModelChanged();
  static Signal<ModelList>& OnModelRequestFinished();
  // Chosen, as if by the player, whenever the models come; -1 is none.
  static int ReferenceAircraftID();
  static void SetReferenceAircraftID(int id);

  void LoadModels();
  void SetModels(const ModelList& modelList);

  void Save(Parameters& choice) const override;
  void Load(const Parameters& savedButton) override;

  FIELDS(FooterSelectAircraftModelButton, FooterDynamicList, _modelsContainer)

 private:
  void ElementSelected() override;

  Ref<ReactivePropertyContainer<ModelList>> _modelsContainer;
  std::vector<Ptr<Model>> _models;
};

class FooterSelectCountryButton : public FooterDynamicList {
 public:
  static constexpr int PromptItemId = -1;

  static Signal<int>& OnCountryChanged();

  bool AddCountry(int countryId, std::string countryName);  // whether it is new
  void ClearCountries() { _countries = {}; }
  void UpdateFilterValues();  // offers them

  void Save(Parameters& choice) const override;
  void Load(const Parameters& savedButton) override;

  FIELDS(FooterSelectCountryButton, FooterDynamicList)

 private:
  void OnCreated() override;
  void ElementSelected() override;

  std::vector<Entry> _countries;
  int _lastCountry = PromptItemId;
};

class FooterSelectHubButton : public FooterDynamicList {
 public:
  using Hub = APIJSON::DUV_HUBS::Hub;

  static Signal<Ptr<Hub>>& OnHubChanged();

  FIELDS(FooterSelectHubButton, FooterDynamicList)

 private:
  void OnCreated() override;
  void ElementSelected() override;

  std::vector<Ptr<Hub>> _hubs;
};

class FooterSelectLineButton : public FooterDynamicList {
 public:
  using MinimalRoute = ALL_ROUTES::MinimalRoute;
  using AllRoutesResult = ALL_ROUTES::AllRoutesResult;
  static constexpr int PromptItemId = 0;
  static constexpr int FailedStatus = 3100;  // of the result, when the routes couldn't be had

  static Signal<Ptr<MinimalRoute>>& OnLineChanged();
  static Signal<AllRoutesResult>& OnLoadLineFinished();
  // The route that is chosen, as if by the player, and the hub whose routes are offered. Each new button sets both to
  // -1, which is none: a screen sets them between its footer and LoadRoutes.
  static int ReferenceLineID();
  static void SetReferenceLineID(int id);
  static int ReferenceHubID();
  static void SetReferenceHubID(int id);

  void LoadRoutes();

  void Save(Parameters& choice) const override;
  void Load(const Parameters& savedButton) override;

  FIELDS(FooterSelectLineButton, FooterDynamicList)

 private:
  void OnCreated() override;
  void ElementSelected() override;
  void OnRoutesLoaded(const AllRoutesResult& result);

  std::vector<Ptr<MinimalRoute>> _lines;
};
