#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/world/records/Events.h"

// What the airline's services add up to.
namespace APIJSON::SERVICES {

struct Carac {
  std::string name;  // ServicesConstants::Caract has them all
  std::string label;
  double value = 0;
  std::string description;
  std::string image;

  FIELDS_DECLARED(Carac)
};

struct TotalBonuses {
  std::vector<Carac> caracList;

  FIELDS_DECLARED(TotalBonuses)
};

struct ServiceCategory {
  int id = 0;
  std::vector<Carac> caracList;

  FIELDS_DECLARED(ServiceCategory)
};

struct ServicesDashboard {
  SERVICES::TotalBonuses totalBonuses;
  std::vector<ServiceCategory> serviceCategoryList;

  FIELDS_DECLARED(ServicesDashboard)
};

struct ServicesDashboardResult : GLOBAL::BaseMessage {
  SERVICES::ServicesDashboard servicesDashboard;

  FIELDS_DECLARED(ServicesDashboardResult)
};

struct SendServiceResult : GLOBAL::BaseMessage {
  Nested<EVENT::AirlineStats> airlineStats;

  FIELDS_DECLARED(SendServiceResult)
};

struct ServicesCategory : GLOBAL::BaseMessage {};

}  // namespace APIJSON::SERVICES

// All services with the bonuses that can be active in them.
namespace APIJSON::SERVICES_3_0 {

struct CaracLight {
  std::string name;
  double value = 0;

  FIELDS_DECLARED(CaracLight)
};

struct Bonus {
  int id = 0;
  bool unlocked = false;
  std::string label;
  std::string picture;
  std::string description;
  std::vector<CaracLight> caracList;
  int researchCode = 0;  // of the step that unlocks it

  FIELDS_DECLARED(Bonus)
};

struct Service {
  int id = 0;
  bool isDisable = false;  // it can't be changed now
  float timeRemaining = 0;
  std::string label;
  int isBonusId = 0;  // the active one
  std::vector<Bonus> bonusList;

  FIELDS_DECLARED(Service)
};

struct ServiceCategory {
  int id = 0;
  std::vector<Service> serviceList;

  FIELDS_DECLARED(ServiceCategory)
};

struct Carac {
  std::string name;
  std::string label;
  std::string image;
  std::string description;

  FIELDS_DECLARED(Carac)
};

struct ServicesFullTreeResult : GLOBAL::BaseMessage {
  std::vector<ServiceCategory> serviceCategory;
  std::vector<Carac> caracList;

  FIELDS_DECLARED(ServicesFullTreeResult)
};

struct CaracFull : Carac {
  double value = 0;

  CaracFull() = default;
  CaracFull(const Carac& carac, double amount) : Carac(carac), value(amount) {}
  explicit CaracFull(const SERVICES::Carac& carac);

  FIELDS_DECLARED(CaracFull)
};

namespace Utils {

// The first one that this research unlocks, or none.
std::optional<Bonus> GetBonus(const ServicesFullTreeResult& servicesFullTree, int researchCode);
// With the texts of the same name; without texts there is none.
std::optional<CaracFull> GetCaracFull(const CaracLight& caracLight, const std::vector<Carac>& caracList);
std::vector<std::optional<CaracFull>> GetCaracFull(const std::vector<CaracLight>& caracLightList,
                                                   const std::vector<Carac>& caracList);
std::vector<CaracFull> GetCaracFull(const std::vector<SERVICES::Carac>& caracList);

}  // namespace Utils

}  // namespace APIJSON::SERVICES_3_0
