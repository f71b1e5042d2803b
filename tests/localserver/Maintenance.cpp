/*
 * Runs an airline with a large fleet against the local server and tests aircraft lists, checks,
 * incidents, sales and leases through its web calls. The helpers turn a name into an id and a
 * profile, send orders and read the balance, so that a test can compare a later reading with
 * figures noted before the order. An ordered check stays open until /event/validateall collects
 * it, and tests that need time to pass call Wait.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "game/world/records/Finances.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/FlightDetails.h"
#include "localserver/maintenance/Details.h"
#include "localserver/maintenance/Incidents.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace Local;
using Engine::WebForm;
namespace AIRCRAFTS = APIJSON::AIRCRAFTS;
namespace MAINTENANCE = APIJSON::MAINTENANCE;

// Inheriting from Visitor lets the tests call Get, Post and Wait directly. Googletest builds a new
// fixture for each test, so Play runs before each. The counts and names expected below depend on
// what "fleet-owner" holds: 120 purchased and 2 leased aircraft.
class FleetCare : public testing::Test, public Visitor {
 protected:
  FleetCare() { Play("fleet-owner"); }

  auto Page(const std::string& query, int page = 0) {
    return Get<APIJSON::DUV_AIRCRAFT::AircraftsListResult>(
        Format("/duv/paged/aircraft?page={0}&itemPerPage=50&{1}", page, query));
  }
  // Takes two calls: the list filtered by name gives the id, and the id gives the full profile.
  // at(0) throws if the list is empty, which fails the test. The result is a snapshot, so a test
  // must call this again to see a change.
  AIRCRAFTS::AircraftProfile Named(const std::string& name) {
    const int id = Page("aircraftName=" + name).aircraftList.at(0)->id;
    return Get<AIRCRAFTS::AircraftId>(Format("/aircraft/{0}", id)).profile;
  }
  Money Dollars() { return Get<BaseMessage>("/maintenance/auto").ressources.dollar; }
  auto Check(int id, const char* check) {
    return Post<AIRCRAFTS::RepairedAircraft>(Format("/aircraft/{0}/repair", id), WebForm().Add("check", check));
  }
  BaseMessage Sell(int id) {
    return Post<BaseMessage>("/aircraft/sellOrStopRent", WebForm().Add("aircraftId", WriteNumber(id)));
  }
  // Pages count from 1 here. The page is stored before its number is compared with pageCount, so
  // an empty history with a pageCount of 0 ends after one request.
  std::vector<MAINTENANCE::Incident> AllIncidents(const std::string& query) {
    std::vector<MAINTENANCE::Incident> all;
    for (int page = 1;; ++page) {
      const auto reply = Get<MAINTENANCE::IncidentHistoryResult>(Format("/maintenance/incidents/{0}?{1}", page, query));
      all.insert(all.end(), reply.maintenanceIncidents.begin(), reply.maintenanceIncidents.end());
      if (page >= reply.paging.pageCount) return all;
    }
  }
};

TEST_F(FleetCare, TheFleetComesInPagesFilteredAndSorted) {
  // Page 0, the default, is answered as page 1. With 50 to a page, 120 purchased aircraft fill two
  // pages and leave 20 for the third. "Minus" sorts upwards, from Albatros, and "Plus" downwards,
  // from Zephyr.
  const auto first = Page("purchaseType=purchased&sorts[]=nameMinus");
  EXPECT_EQ(first.pagination.current, 1);
  EXPECT_EQ(first.pagination.last, 3);
  EXPECT_EQ(first.aircraftList.at(0)->n, "Albatros");
  EXPECT_EQ(Page("purchaseType=purchased", 3).aircraftList.size(), 20u);
  EXPECT_EQ(Page("purchaseType=leased").pagination.totalCount, 2);
  EXPECT_TRUE(Page("purchaseType=leased").aircraftList.at(0)->IsRental());
  EXPECT_EQ(Page("sorts[]=namePlus").aircraftList.at(0)->n, "Zephyr");
  EXPECT_EQ(Page("sorts[]=profitsPlus").aircraftList.at(0)->n, "Boreas");
  EXPECT_GT(Page("sorts[]=wearPlus").aircraftList.at(0)->w, 80);
  EXPECT_EQ(Page("sorts[]=wearMinus").aircraftList.at(0)->w, 0);
  EXPECT_EQ(Page(Format("hubId={0}", Named("Zephyr").hub.id)).pagination.totalCount, 33);
  // The four types must neither overlap nor leave an aircraft out, so their totals add up to 120
  // purchased and 2 leased.
  int ofAllTypes = 0;
  for (const char* type : {"short", "medium", "long", "cargo"}) {
    ofAllTypes += Page(Format("aircraftType={0}", type)).pagination.totalCount;
  }
  EXPECT_EQ(ofAllTypes, 122);
}

TEST_F(FleetCare, ACheckWorksWhenItIsCollected) {
  EXPECT_EQ(LogIn("fleet@example.com", "take-off").rules.maintenance.maxMark, 5);
  const auto worn = Named("Zephyr");
  const Money before = Dollars();
  ASSERT_EQ(Check(worn.id, "A").events.size(), 1u);
  // Until the A check is collected, another check and a sale are both refused with status 0.
  // Neither may touch the balance, which falls by the price of A alone, and the wear stays at 85.
  EXPECT_EQ(Check(worn.id, "D").status, 0);
  EXPECT_EQ(Sell(worn.id).status, 0);
  EXPECT_EQ(Dollars(), before - worn.maintenanceCost.A);
  EXPECT_EQ(Named("Zephyr").wear, 85);

  Post<BaseMessage>("/event/validateall");
  EXPECT_EQ(Named("Zephyr").wear, 0);
  // Collecting the A check clears the wear but leaves the mark at 4.8; it takes a D check to bring
  // that down to 1.0.
  EXPECT_EQ(Named("Zephyr").mark, "4.8/5");
  Check(worn.id, "D");
  Post<BaseMessage>("/event/validateall");
  EXPECT_EQ(Named("Zephyr").mark, "1.0/5");
  EXPECT_EQ(Sell(worn.id).status, 1);
}

TEST_F(FleetCare, AGroupCheckTakesWhatWasQuotedOnce) {
  const auto quote = Get<MAINTENANCE::MaintenanceAircraftsResult>(
      Format("/maintenance/aircrafts?wearMin=10&markMin=2.1&hubIds[]={0}", Named("Zephyr").hub.id));
  ASSERT_EQ(quote.maintenanceAircraftsToRepair.size(), 1u);
  // The names bind by position, so they must follow the order in which the hauls are declared in
  // the type: long, short, medium.
  const auto& [longHaul, shortHaul, mediumHaul] = quote.maintenanceAircraftsToRepair[0].maintenance;
  EXPECT_EQ(longHaul.totalCount + shortHaul.totalCount + mediumHaul.totalCount, 30);

  const Money before = Dollars();
  // The order carries neither the hub nor the limits of wear and mark, yet it must cover just the
  // aircraft of the quote above. That GET therefore has to come first. Medium haul is left out on
  // purpose, so its aircraft count neither in the events nor in the cost.
  const auto order = [&](const char* check) {
    return Post<MAINTENANCE::PostMaintenanceAircraftsDone>(
        "/maintenance/aircrafts", WebForm().Add("check", check).Add("haul[]", "short").Add("haul[]", "long"));
  };
  const auto started = order("D").events;
  EXPECT_EQ(std::ssize(started), longHaul.totalCount + shortHaul.totalCount);
  // Repeating the same order returns the events already started, with the same ids, rather than
  // new ones. A different check is refused meanwhile, and once the events are collected even D is
  // refused, so the quote is paid for once.
  const auto repeated = order("D").events;
  ASSERT_EQ(repeated.size(), started.size());
  EXPECT_EQ(repeated.back().id, started.back().id);
  EXPECT_EQ(order("A").status, 0);
  Post<BaseMessage>("/event/validateall");
  EXPECT_EQ(order("D").status, 0);
  EXPECT_EQ(Dollars(), before - longHaul.maintenanceCost.D - shortHaul.maintenanceCost.D);
}

TEST_F(FleetCare, BookHistoryFlightsAndFinancesTellOfTheSameIncidents) {
  const auto all = AllIncidents("");
  const auto book = Get<MAINTENANCE::MaintenanceBookResult>("/maintenance/book").maintenanceBook;
  ASSERT_GT(all.size(), 10u);
  EXPECT_EQ(std::accumulate(book.incidentsLast30Days.begin(), book.incidentsLast30Days.end(), 0), std::ssize(all));
  const auto boreas = Named("Boreas");
  EXPECT_EQ(AllIncidents(Format("aircraftId={0}", boreas.id)).size(), boreas.maintenanceIncidents.size());

  const MAINTENANCE::Incident& latest = all[0];
  // The address of the flights call takes the day as whole seconds since 1970, hence the
  // difference from that date.
  const auto takeOff = latest.flight.takeOffTime.GetDateTime() - DateTime(1970, 1, 1);
  const auto day = Get<APIJSON::FLIGHT::FlightDetail::Aircraft_ShowFlightsResult>(
      Format("/aircraft/{0}/flights/{1}/1", latest.flight.aircraft.id, std::llround(takeOff.TotalSeconds())));
  const auto& flights = day.aircraftFlightsData.flights;
  // An incident bears the id of its flight, which is what lets the two replies be matched.
  const auto flight = std::ranges::find(flights, latest.id, [](const auto& one) { return one.id; });
  ASSERT_NE(flight, flights.end());
  EXPECT_EQ(flight->incidentModel->label, latest.incidentModel.label);

  // Incidents are added up only for days listed in the summary, so older ones do no harm. The sums
  // are compared exactly, and the check that spent is above zero keeps two empty sums from
  // passing.
  double spent = 0, expected = 0;
  for (const auto& one : Get<APIJSON::FINANCES::SummaryRequest>("/finance/summary").summary.maintenanceCosts) {
    spent += one.amount;
    for (const auto& incident : all) {
      if (incident.flight.takeOffTime.GetDateTime().Date() == one.date.GetDateTime().Date()) expected += incident.cost;
    }
  }
  EXPECT_GT(spent, 0);
  EXPECT_EQ(spent, expected);
}

TEST_F(FleetCare, AutomaticChecksKeepTheWearDownAndArePaid) {
  WebForm form;
  // Builds fields such as longHaulWear=30 and longHaulActiv=true. All hauls get the same limit but
  // only long haul is switched on, so Boreas must be looked after while Albatros keeps its wear.
  for (const std::string haul : {"short", "medium", "long"}) {
    form.Add(haul + "HaulWear", "30").Add(haul + "HaulActiv", haul == "long" ? "true" : "false");
  }
  Post<BaseMessage>("/maintenance/auto", form);
  const auto before = Named("Boreas");
  Wait(2 * Day);
  EXPECT_LT(Named("Boreas").wear, 5);
  // At least one A check must have been paid; two days may bring more, so this is no exact sum.
  EXPECT_GE(Named("Boreas").repairAmount, before.repairAmount + before.maintenanceCost.A);
  EXPECT_GT(Named("Albatros").wear, 62);
}

TEST_F(FleetCare, ResearchSlowsAgeingCheapensChecksAndSparesIncidents) {
  // Starts a new airline on each call, so the two results differ by the research alone. The text
  // is put in front of "hubs" inside the JSON and must be empty or end with a comma. Flier is
  // there to have incidents, while Parked, unplanned and 360 days old, shows ageing without
  // flights.
  const auto afterTwoWeeks = [&](const char* research) {
    PlayAirline(Format(R"({0}"hubs":[{{"iata":"CDG"}}],"routes":[{{"from":"CDG","to":"LHR"}}],"aircraft":[
        {{"model":"Saab 340B","name":"Flier","count":3,"wear":10}},
        {{"model":"A320","name":"Parked","isPlanned":false,"daysOld":360}}])",
                       research));
    Wait(2 * Week);
    return std::pair(Named("Parked"), AllIncidents("").size());
  };
  const auto [plain, incidents] = afterTwoWeeks("");
  const auto [researched, fewerIncidents] = afterTwoWeeks(R"("researched":{"levels":{"avions":5}},)");
  // Marks are texts such as "4.8/5", so they compare by character, which agrees with their numbers
  // while one digit stands before the dot.
  EXPECT_LT(researched.mark, plain.mark);
  EXPECT_LT(researched.maintenanceCost.A, plain.maintenanceCost.A);
  EXPECT_GT(incidents, 0u);
  EXPECT_EQ(fewerIncidents, 0u);
}

TEST_F(FleetCare, NoSaleInTheAir) {
  const auto flying = Named("Boreas");
  EXPECT_EQ(Sell(flying.id).errorCode, SoldInFlight);
  const auto parked = Named("Aquilon"), leased = Named("Loaner");
  // Read after the refused sale, so the difference holds just the two that succeed: a sale price
  // for the purchased aircraft and the returned guarantee for the leased one. That leaves 120 of
  // 122.
  const Money before = Dollars();
  Sell(parked.id);
  Sell(leased.id);
  EXPECT_EQ(Dollars(), before + parked.sellPrice + leased.guarantee);
  EXPECT_EQ(Page("").pagination.totalCount, 120);
}

TEST_F(FleetCare, AnExtensionNamesTheNewLengthOfTheLease) {
  const auto leased = Named("Loaner");
  EXPECT_EQ(leased.rentalSteps.at(0), 14);
  const auto extend = [&](int days) {
    return Post<AIRCRAFTS::ExtendRental>(Format("/aircraft/{0}/extendRent", leased.id),
                                         WebForm().Add("days", WriteNumber(days)));
  };
  // The days are the whole length, not an addition: 21 moves the end by 14, so the lease stood at
  // 7. Asking for 21 again changes nothing, 14 is refused as shorter than the present length, and
  // so is a day beyond the last step.
  EXPECT_EQ(extend(21).rentalEndDate.GetDateTime(), leased.rentalEndDate.GetDateTime() + TimeSpan::FromDays(14));
  EXPECT_EQ(extend(21).rentalEndDate.GetDateTime(), leased.rentalEndDate.GetDateTime() + TimeSpan::FromDays(14));
  EXPECT_EQ(extend(14).status, 0);
  EXPECT_EQ(extend(leased.rentalSteps.back() + 1).status, 0);
}

}  // namespace
