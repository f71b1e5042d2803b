// Donations to an alliance's treasury, its daily tax, and the history of all its movements.
#include "game/world/records/AllianceMoney.h"
#include "localserver/Pages.h"
#include "localserver/Recipes.h"
#include "localserver/alliances/Fellows.h"
#include "localserver/alliances/Territories.h"
#include "localserver/ground/Dues.h"
#include "localserver/network/Hubs.h"
#include "localserver/world/IconPictures.h"

namespace Local {
namespace {

// ---------------------------------------------------------------- Donations

constexpr int LeastDonation = 1'000'000;
constexpr int MostDonationsADay = 50'000'000;

// About an airline, so that changing alliances doesn't renew its limit.
struct DonationDay : Row {
  Time midnight = 0;
  // The full amounts paid that day, before the fee is taken off.
  int given = 0;
  FIELDS(DonationDay, Row, midnight, given)
};

DonationDay DonationsToday(const State& state, const Airline& airline) {
  DonationDay today = state.About<DonationDay>(airline);
  // The exchange moves the row on to today and yields the day that was stored, so an amount from
  // an earlier day counts as 0. This happens on a copy: nothing is written until Donate puts the
  // row back.
  if (std::exchange(today.midnight, state.Today()) != state.Today()) today.given = 0;
  return today;
}

CV_JSON_Alliance::DonationRaw DonationTerms(const State& state, const Airline& airline) {
  CV_JSON_Alliance::DonationRaw terms{.milesMax = 500,
                                      .donationMax = MostDonationsADay,
                                      .donationRate = 1,
                                      .spMin = MostDonationsADay,
                                      .donationThreshold = LeastDonation,
                                      .dollarTax = 0.05f,
                                      .airlineDonations = DonationsToday(state, airline).given,
                                      .milesRatioMax = 1};
  // Comes last, because the model works the miles out from the terms filled in above. They stand
  // for all that was given today, not for a single donation.
  terms.milesDonations = Models::Alliance::Donation(terms).GetMilesEquivalent(terms.airlineDonations).Value;
  return terms;
}

void AddDonationTerms(const State& state, const Airline& airline, const Alliance&,
                      CV_JSON_Alliance::MyAllianceRaw& reply) {
  reply.donationProfile = DonationTerms(state, airline);
}
HOOK(DescribingMyAlliance, AddDonationTerms)

void BookDonation(State& state, const Alliance& alliance, int donor, Money amount, std::int64_t miles) {
  BookTreasury(state, alliance, TreasuryCategory::Donation, amount, CarrierOf(state, donor).name);
  state.Change(state.Get<Membership>(donor), [&](Membership& member) {
    member.donated += amount;
    member.earnedMiles += static_cast<int>(miles);
  });
  // The membership is fetched again after the change, so that the hook gets the new totals.
  MemberDonated(state, alliance, state.Get<Membership>(donor), amount);
}

CV_JSON_Alliance::AllianceDonationBaseRaw Donate(Visit& visit) {
  State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit);
  if (!SwitchesOf(state).donations) throw Refusal("This is switched off at the moment");
  const int donation = visit.Number("donation");
  // Read before the payment: it gives both the room left under the limit and the miles to subtract
  // afterwards.
  const CV_JSON_Alliance::DonationRaw before = DonationTerms(state, visit.Airline());
  if (donation < LeastDonation) throw Refusal("This donation is too small");
  // With 45,000,000 given today, 5,000,000 still passes and 5,000,001 doesn't. Subtracting from
  // the limit, instead of adding to the donation, keeps a huge number from overflowing.
  if (donation > before.donationMax - before.airlineDonations) throw Refusal("You can't donate that much today");

  Pay(state, visit.Airline(), AllianceBookings, donation, {.label = alliance.name});
  DonationDay today = DonationsToday(state, visit.Airline());
  today.given += donation;
  // Has to be stored before the terms are read again below, since their miles come from this
  // total.
  state.Put(today);

  CV_JSON_Alliance::AllianceDonationBaseRaw reply;
  reply.donationProfile = DonationTerms(state, visit.Airline());
  // Of 10,000,000 the fee takes 500,000 and the treasury gets 9,500,000, while the airline pays
  // the full sum and uses up its limit by it.
  const auto fee = static_cast<Money>(std::nearbyint(static_cast<float>(donation) * before.dollarTax));
  // The miles are the growth of the day's total, so several donations add up to what a single one
  // of the same sum would bring, whatever the rounding.
  BookDonation(state, alliance, visit.caller, donation - fee,
               reply.donationProfile.milesDonations - before.milesDonations);
  reply.allianceMoney = Treasury(state, alliance);
  return reply;
}
ANSWER("POST /alliance/donate", Donate)

// So many, of the rivals in turn.
void AddRivalDonations(State& state, const Airline& airline, const int& count) {
  const Alliance& alliance = AllianceOf(state, airline.id);
  const std::vector<int> rivals = RivalMembersOf(state, alliance);
  // Without rivals the loop ends before a remainder by zero could be taken.
  for (int i = 0; i < count && !rivals.empty(); ++i) {
    // The factor runs 1, 8, 3, 10 and so on, up to 12, so the amounts begin with 950,000,
    // 7,600,000 and 2,850,000. They bring no miles and don't count towards a daily limit.
    BookDonation(state, alliance, rivals[static_cast<std::size_t>(i) % rivals.size()], (1 + i * 7 % 12) * 950'000, 0);
  }
}
RECIPE("allianceDonations", Stage::Present, AddRivalDonations)

// ---------------------------------------------------------------- The tax

void PayDailyTax(State& state, const Due& due);
// Stands before the definition of PayDailyTax, because that function uses it to set the next date.
const DueKind AllianceTaxes{"allianceTax", &PayDailyTax};

// As far as the treasury goes. Rivals among themselves keep no books.
void PayDailyTax(State& state, const Due& due) {
  const Alliance& alliance = state.Get<Alliance>(due.subject);
  // Leaving here sets no further date, so the tax stops when no player is left and starts again in
  // BeginTaxing when one joins.
  if (!HasPlayer(state, alliance)) return;
  // With a tax of 225,000 and 100,000 in the treasury, 100,000 is taken and no debt is kept for
  // later.
  const Money tax = std::min(FiguresOfTerritory(alliance.Territory()).taxValue, Treasury(state, alliance));
  BookTreasury(state, alliance, TreasuryCategory::Tax, -tax, TheWorld().At(alliance.airport).airport->i);
  // Counted from the date that was due and not from the present, so a late run doesn't shift the
  // following ones.
  AllianceTaxes.At(state, alliance, alliance.id, due.date + Day);
}

void BeginTaxing(State& state, const Alliance& alliance, const Membership& member) {
  // The first tax falls on the coming midnight, not a full day after joining.
  if (!FindRival(member.id)) AllianceTaxes.At(state, alliance, alliance.id, state.Today() + Day);
}
HOOK(MemberJoined, BeginTaxing)

// What the territory of the headquarters gives in return.
void SubsidiseHub(const State& state, const Airline& airline, const Place& place, int& percent) {
  const Alliance* own = FindAllianceOf(state, airline.id);
  if (own && own->Territory() == place.airport->TerritoryId())
    percent += FiguresOfTerritory(own->Territory()).hubDiscount;
}
HOOK(ReducingHubPrice, SubsidiseHub)

// ---------------------------------------------------------------- The history

struct MovementKind {
  TreasuryCategory category;
  const char* title;
  const char* textKey;  // clients have the text
  const char* icon;
  int hue;
};
// TellTreasuryHistory finds a title at the index category minus 1, so the entries must stand in
// the order of their category values, beginning with 1 and without gaps.
constexpr MovementKind MovementKinds[] = {
    {TreasuryCategory::Founding, "Founding capital", "Alliances/Finances/Founding", "flag", 265},
    {TreasuryCategory::Donation, "Donation", "Alliances/Finances/Donations", "volunteer_activism", 110},
    {TreasuryCategory::Tax, "Daily tax", "Alliances/Finances/Taxes", "account_balance", 5},
    {TreasuryCategory::Relocation, "New headquarters", "Alliances/Finances/Relocations", "location_city", 205},
    {TreasuryCategory::Campaign, "Marketing campaign", "Alliances/MarketingCampaigns", "campaign", 35}};

void AddMovementKinds(Visit&, CV_JSON_Alliance::AllianceConfigBase& reply) {
  for (const MovementKind& kind : MovementKinds) {
    reply.transactionDollarsCategory.push_back(
        {static_cast<int>(kind.category), kind.title, kind.textKey, IconPicturePath(kind.icon, kind.hue)});
  }
}
HOOK(Replying<CV_JSON_Alliance::AllianceConfigBase>, AddMovementKinds)

CV_JSON_Alliance::AllianceFinanceHistoryRaw TellTreasuryHistory(Visit& visit) {
  Rows<Line> lines = TreasuryHistory(visit.state, OwnAlliance(visit));
  const int category = visit.Number("category");
  std::erase_if(lines, [&](const Line& line) { return category != 0 && line.subject != category; });
  const std::string order = visit.TextOrEmpty("orderBy");
  // Expenses are booked as negative amounts, so the largest expense comes first here. Equal
  // amounts keep the order of the history.
  if (order.starts_with("amount")) std::ranges::stable_sort(lines, {}, [](const Line& line) { return line.amount; });
  // Anything that doesn't end with "Minus", an empty order included, turns the list round:
  // "amount" gives the largest income first, "amountMinus" the largest expense.
  if (!order.ends_with("Minus")) std::ranges::reverse(lines);

  CV_JSON_Alliance::AllianceFinanceHistoryRaw reply;
  for (const Line& line : PageOf(lines, visit.NumberOr("page", 1, {.min = 1}), AllianceRules::ItemsAPage, reply)) {
    reply.transactionDollars.push_back({.id = line.id,
                                        .categoryId = line.subject,
                                        .createdAt = Date(line.date),
                                        .details = line.label,
                                        .title = MovementKinds[line.subject - 1].title,
                                        .amount = line.amount});
  }
  return reply;
}
ANSWER("GET /alliance/accounting/transactiondollars", TellTreasuryHistory)

}  // namespace
}  // namespace Local
