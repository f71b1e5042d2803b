/*
 * Describes a hub's way into and out of the frozen state. FrozenHub is the hub as it stands
 * frozen, with its routes, bonuses and staff. FreezeDetails and UnfreezeDetails describe either
 * step beforehand, each with an overall eligible flag, its amounts and the single conditions.
 * FreezeHubResult and UnFreezeHubResult answer the step with an event. Apart from the bonus sums
 * and one constructor the records just carry values: no amount or flag is worked out here.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"
#include "game/world/records/Routes.h"

// Hubs that are frozen into subsidiaries, and recovered.
namespace APIJSON::HUBS {

struct CaracCategory {
  std::string name;
  std::string label;
  int value = 0;

  // Another bonus throws std::invalid_argument.
  CaracCategory& operator+=(const CaracCategory& other);

  FIELDS_DECLARED(CaracCategory)
};

// Adds to each bonus of `a` the one of that name in `b`, if it has one, and returns the sums.
std::vector<CaracCategory> Add(std::vector<CaracCategory>& a, const std::vector<CaracCategory>& b);

// Four separate lists, and Add takes one pair of lists at a time. Summing two Caracs therefore
// takes four calls, and a name in services is never matched with one in research.
struct Caracs {
  std::vector<CaracCategory> services;
  std::vector<CaracCategory> iata;
  std::vector<CaracCategory> research;
  std::vector<CaracCategory> achievement;

  FIELDS_DECLARED(Caracs)
};

struct Worker {
  int workers = 0;

  FIELDS_DECLARED(Worker)
};

struct IataCarac {
  std::string name;
  std::string label;
  std::string image;
  float value = 0;
  std::string description;
  float max = 0;

  // The constructor below suppresses the implicit default one; without this line a record couldn't
  // be created empty and filled afterwards.
  IataCarac() = default;
  // Its texts, picture and limit are those of the same name in `allCarac`.
  IataCarac(const std::string& caracName, float caracValue, const std::vector<IataCarac>& allCarac);

  FIELDS_DECLARED(IataCarac)
};

// Has the name, label and value of IataCarac without image, description and max. Its name and
// value, with a full list, are what IataCarac's constructor needs to bring those back.
struct IataCaracLight {
  std::string name;
  std::string label;
  float value = 0;

  FIELDS_DECLARED(IataCaracLight)
};

struct TotalIata {
  int workers = 0;
  std::vector<IataCarac> carac;

  FIELDS_DECLARED(TotalIata)
};

struct CourseData {
  std::string label;
  int workers = 0;
  std::vector<IataCaracLight> carac;

  FIELDS_DECLARED(CourseData)
};

struct Level {
  std::string label;
  std::vector<CourseData> courses;

  FIELDS_DECLARED(Level)
};

struct Staff {
  std::string label;
  std::string picture;
  int workers = 0;
  std::vector<Level> levels;
  std::vector<IataCaracLight> carac;

  FIELDS_DECLARED(Staff)
};

struct Iata {
  // Worker is a bare count, so agency workers and recruits have no levels or courses, unlike the
  // entries of staff.
  Worker agencyWorker;
  Worker recruits;
  std::vector<Staff> staff;
  TotalIata total;

  FIELDS_DECLARED(Iata)
};

struct FrozenHub {
  int id = 0;
  int income = 0;        // a day
  int lineDistance = 0;  // km
  int countAircrafts = 0;
  std::string description;
  // Written without a capital P, unlike unfreezePrice in ViewUnfreezeDetails; Subsidiaries.cpp
  // lists each as it is spelled here.
  int unfreezeprice = 0;
  std::vector<Ptr<DUV_LINE::Route>> lines;
  Caracs caracs;
  Iata iata;

  FIELDS_DECLARED(FrozenHub)
};

struct FrozenHubResult : GLOBAL::BaseMessage {
  FrozenHub frozenhub;

  FIELDS_DECLARED(FrozenHubResult)
};

// The verdict alone. The three kinds below add a detail, each of another type: an int, a 64-bit
// number or a list of routes.
struct FreezeCondition {
  bool isValid = false;

  FIELDS_DECLARED(FreezeCondition)
};

struct FreezeConditionInt {
  bool isValid = false;
  int detail = 0;

  FIELDS_DECLARED(FreezeConditionInt)
};

struct FreezeConditionLong {
  bool isValid = false;
  // Wide enough for money: income, freezePrice and unfreezePrice use this kind, while counts of
  // days or seconds make do with the int one.
  std::int64_t detail = 0;

  FIELDS_DECLARED(FreezeConditionLong)
};

struct RouteDetail {
  std::string name;

  FIELDS_DECLARED(RouteDetail)
};

struct FreezeConditionRoute {
  bool isValid = false;
  // A list, so that one condition can name several routes; it may also be empty.
  std::vector<RouteDetail> detail;

  FIELDS_DECLARED(FreezeConditionRoute)
};

struct EligibilityDetailsFreeze {
  FreezeCondition hasMoreThanOneNormalHub;
  FreezeConditionInt playerActive60Days;
  FreezeConditionLong income;
  FreezeConditionLong freezePrice;
  FreezeConditionInt bonusNotModified60Days;
  FreezeConditionInt hubNotModified60Days;
  FreezeCondition hasOnGoingLiveryOrTraining;
  FreezeConditionRoute lines;
  FreezeCondition hubIsShared;

  FIELDS_DECLARED(EligibilityDetailsFreeze)
};

struct FreezeDetails {
  bool eligible = false;
  std::int64_t freezeCost = 0;
  std::int64_t frozenIncome = 0;
  GLOBAL::DateTime computationStartDay;
  GLOBAL::DateTime computationEndDay;
  // The raw amount, its percentage and the resulting fee are stored side by side, and so are
  // rawFreezeCost, subventionPercent and subvention. None is derived from another here, so
  // changing one leaves the others as they were.
  std::int64_t rawIncome = 0;
  float feePercent = 0;
  std::int64_t fee = 0;
  std::int64_t rawFreezeCost = 0;
  float subventionPercent = 0;
  std::int64_t subvention = 0;
  int unmodifiedDays = 0;
  EligibilityDetailsFreeze eligibilityDetail;

  FIELDS_DECLARED(FreezeDetails)
};

struct FreezePictos {
  std::string pin;
  std::string worker;

  FIELDS_DECLARED(FreezePictos)
};

struct FreezeDetailsRequest : GLOBAL::BaseMessage {
  HUBS::FreezeDetails freezeDetails;
  FreezePictos picto;
  Iata iata;

  FIELDS_DECLARED(FreezeDetailsRequest)
};

struct LineDistances {
  int before = 0;
  int after = 0;
  int limit = 0;

  FIELDS_DECLARED(LineDistances)
};

// Two counts, and not the Workers of APIJSON::IATA, which has a key, a label and a single count.
// Just the namespace tells them apart.
struct Workers {
  int before = 0;
  int after = 0;

  FIELDS_DECLARED(Workers)
};

// One flag for each of the four lists of Caracs, under the same names. It tells that a list
// changes, not by how much.
struct CaracHaveChanged {
  bool services = false;
  bool iata = false;
  bool research = false;
  bool achievement = false;

  FIELDS_DECLARED(CaracHaveChanged)
};

struct ViewUnfreezeDetails {
  FreezeConditionInt hasNoUnfrozenHubRecently;  // its detail: seconds left to wait
  FreezeCondition hasNoUnfreezeEvent;
  FreezeCondition KmLessThanLimit;
  FreezeConditionLong unfreezePrice;

  FIELDS_DECLARED(ViewUnfreezeDetails)
};

struct UnfreezeDetails {
  bool eligible = false;
  std::int64_t cost = 0;
  HUBS::LineDistances lineDistances;
  HUBS::Workers workers;
  HUBS::CaracHaveChanged caracHaveChanged;
  ViewUnfreezeDetails eligibilityDetail;

  FIELDS_DECLARED(UnfreezeDetails)
};

struct UnfreezeDetailResult : GLOBAL::BaseMessage {
  HUBS::UnfreezeDetails unfreezeDetails;

  FIELDS_DECLARED(UnfreezeDetailResult)
};

struct FreezeHubResult : GLOBAL::BaseMessage {
  EVENT::Event incomingEvent;

  FIELDS_DECLARED(FreezeHubResult)
};

struct UnFreezeHubResult : GLOBAL::BaseMessage {
  EVENT::Event incomingEvent;

  FIELDS_DECLARED(UnFreezeHubResult)
};

struct FreezeDescriptionRequest : GLOBAL::BaseMessage {
  std::string description;

  FIELDS_DECLARED(FreezeDescriptionRequest)
};

// FIELDS takes the member list in place, so this record has no entry in Subsidiaries.cpp. Its iata
// is a text, whereas the iata of FrozenHub is the whole staff record.
struct Airport {
  std::string iata;

  FIELDS(Airport, void, iata)
};

}  // namespace APIJSON::HUBS
