/*
 * Asks a local server for the same reply in two languages and checks that what comes in French is
 * the translation of what came in English. The account's locale decides the language, so it is
 * changed before each reading, and the texts are then compared by position. Names of routes,
 * makers and aircraft are gathered from the state and the tables beforehand, because they must not
 * be translated. Further tests cover names that are also words, refusals, and the translation
 * function on its own.
 */
#include "localserver/Languages.h"

#include <gtest/gtest.h>

#include <set>

#include "game/world/records/Events.h"
#include "game/world/records/Finances.h"
#include "game/world/records/Research.h"
#include "game/world/records/Services.h"
#include "game/world/records/StaffDashboard.h"
#include "game/world/records/Subsidiaries.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/ground/Ledger.h"
#include "localserver/network/Routes.h"
#include "localserver/world/Tables.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON;

// Being a Visitor itself, the fixture lets tests call Get, Post and WithAirline directly. A test
// gets a new instance, so neither the locale nor the names carry over to the next.
struct ServerLanguages : testing::Test, Visitor {
  void Speak(const std::string& locale) {
    // A failed ASSERT leaves just this function: the caller goes on in the former language and
    // reports further failures.
    ASSERT_EQ(Post<GLOBAL::BaseMessage>("/account/update/locale", Engine::WebForm().Add("locale", locale)).status, 1);
  }

  template <class Reply>
  std::vector<std::string> WordingsIn(const std::string& locale, const std::string& path) {
    Speak(locale);
    Reply reply = Get<Reply>(path);
    EXPECT_EQ(reply.status, 1) << path;
    std::vector<std::string> texts;
    // The texts come in the order of the walk through the reply's type, which is what makes two
    // readings comparable by index. Empty ones are dropped in both languages alike.
    Local::ForEachWording(Engine::TypeOf<Reply>(), &reply, [&](std::string& text) {
      if (!text.empty()) texts.push_back(text);
    });
    return texts;
  }

  template <class Reply>
  void ExpectFrench(const std::string& path) {
    // English is read first and French second, so the account is left speaking French.
    const auto english = WordingsIn<Reply>("en", path), french = WordingsIn<Reply>("fr", path);
    ASSERT_FALSE(english.empty()) << path;
    ASSERT_EQ(english.size(), french.size()) << path;
    for (std::size_t i = 0; i < english.size(); ++i) {
      if (names.contains(english[i])) continue;
      // A text without a translation is compared with "(no translation)", not with itself.
      // Otherwise a word that the server left in English would pass.
      EXPECT_EQ(Local::Translate(english[i], "fr").value_or("(no translation)"), french[i]) << path;
    }
  }

  std::set<std::string> names;  // the same in every language
};

TEST_F(ServerLanguages, AllWordsOfAnEstablishedAirlineComeInFrench) {
  Play("established");
  int subsidiary = 0;
  WithAirline([&](Local::State& state, const Local::Airline& airline) {
    for (const Local::Route& route : state.AllOf<Local::Route>(airline)) names.insert(route.Name());
    for (const Local::Hub& hub : state.AllOf<Local::Hub>(airline)) {
      // The path of the frozen hub needs this id, which is known only once the state has been set
      // up.
      if (hub.Place().airport->i == "SIN") subsidiary = hub.id;
    }
  });
  for (const Local::Cells& maker : Local::ReadTable("makers.csv")) names.insert(maker[0]);
  for (const Local::Cells& row : Local::ReadTable("research.csv")) {
    // Just these rows have a proper name in the fifth cell; the wording of other research must be
    // translated.
    if (row[3] == "aircraft") names.insert(row[4]);
  }

  ExpectFrench<RESEARCH::ResearchRequest>("/research");
  ExpectFrench<RESEARCH::ResearchTreeSlug>("/research/fulltree");
  ExpectFrench<SERVICES::ServicesDashboardResult>("/services");
  ExpectFrench<SERVICES_3_0::ServicesFullTreeResult>("/services/fulltree");
  ExpectFrench<IATA::DashboardResult>("/staff/iata/dashboard");
  ExpectFrench<HUBS::FrozenHubResult>(Format("/frozenhub/{0}", subsidiary));
  ExpectFrench<FINANCES::BankResponse>("/finance/bank");
  ExpectFrench<FINANCES::StatementPeriode>("/finance/statements/yesterday/true/1");
  ExpectFrench<FINANCES::AccountingBookResult>("/finance/accounting/history?period=monthly");
  ExpectFrench<FINANCES::AccountingBookResult>("/finance/accounting/forecast?period=monthly");
  ExpectFrench<EVENT::EventList>("/event");
}

TEST_F(ServerLanguages, ANameThatIsAlsoAWordStaysAsTyped) {
  // Makes sure that "Fuel" has a translation, or its staying unchanged below would prove nothing.
  ASSERT_EQ(Local::Translate("Fuel", "fr"), "Carburant");
  PlayAirline(R"("name":"Fuel","dollars":1000,"hubs":[{"iata":"CDG"}])");
  WithAirline([](Local::State& state, const Local::Airline& airline) {
    const Local::Hub& hub = state.AllOf<Local::Hub>(airline).front();
    Local::Aircraft aircraft = Local::NewAircraft(state, hub, Local::TheWorld().Model("E190"));
    aircraft.name = "Fuel";
    Local::OrderAircraft(state, aircraft, Local::Hour);
  });
  // The airline and the order exist before the language changes, so it is the reply that is put
  // into French, not the stored record.
  Speak("fr");

  EXPECT_EQ(Get<EVENT::EventList>("/event").list.at(0).label, "Fuel");
  const auto capital = Get<FINANCES::StatementPeriode>("/finance/statements/all/true/1").statements.at(0);
  // One statement holds both kinds of text: its category is translated while its name, the same
  // word as a fuel category, is kept.
  EXPECT_EQ(capital.categoryname, "Capital de départ");
  EXPECT_EQ(capital.name, "Fuel");
}

TEST_F(ServerLanguages, ARefusalComesInTheLanguageOfTheAccount) {
  PlayAirline(R"("hubs":[{"id":1,"iata":"CDG"}])");
  Speak("de");
  EXPECT_EQ(Get<GLOBAL::BaseMessage>("/frozenhub/1").message, "CDG ist keine Tochterfirma.");
}

TEST(ServerWords, APatternTranslatesItsWordsAndKeepsItsNames) {
  // Names inside a pattern stay even where they have translations of their own: "Loan from Fuel"
  // keeps "Fuel". Where a word is expected, an unknown one such as "Juggling" makes the whole text
  // untranslatable. One and twelve employees need different French endings.
  const std::pair<const char*, std::optional<std::string>> cases[] = {
      {"Chief pilot: 12 employees", "Chef pilote : 12 employés"},
      {"Loan from Fuel", "Prêt de Fuel"},
      {"Fuel can't move to Chief pilot", "Fuel ne peut pas être transféré à Chief pilot"},
      {"Juggling: 12 employees", std::nullopt},
      {"Chief pilot: 1 employee", "Chef pilote : 1 employé"},
      {"12 aircraft", "12 avions"},
      {"Nobody wants this aircraft", std::nullopt},
      {"line.emptyList", std::nullopt},
  };
  for (const auto& [english, french] : cases) EXPECT_EQ(Local::Translate(english, "fr"), french) << english;
  EXPECT_EQ(Local::Translate("Fuel", "ja"), std::nullopt);
}

}  // namespace
