// Coupons, and friends who bring each other into the game: both are codes, and come by the same path.
#include "game/world/records/Account.h"
#include "game/world/records/BadgeNotifications.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace SPONSORSHIP = APIJSON::ACCOUNT::SPONSORSHIP;
using APIJSON::ACCOUNT::COUPON_CODE::CouponCode;

const Category CouponGift{"gift.coupon", "gift", "Coupon"};
const Category FriendGift{"gift.friend", "gift", "Friends"};

constexpr Money GainOfSponsor = 2'000'000;
constexpr Money GainOfFriend = 1'000'000;
constexpr int MostFriends = 10;
// This runs in real time from registeredAt, not in the time of the game.
constexpr Time TimeToBeSponsored = 7 * Day;
// The id of the sponsor's airline follows it: airline 42 gives out CEO42.
constexpr std::string_view SponsorCode = "CEO";

// One row for each coupon that an airline has redeemed. The code is spelled as in the table, not
// as the player typed it, so that RedeemCoupon can compare it exactly.
struct UsedCoupon : Row {
  std::string code;

  FIELDS(UsedCoupon, Row, code)
};

// It has the id of its airline. Times are real.
struct Friends : Row {
  Time registeredAt = 0;
  // The id of the airline that brought him, or 0 if nobody did.
  int sponsor = 0;
  int count = 0;  // of those whom he has brought
  // Friends who came since the sponsor last heard of them; TakeNews sets it back to 0.
  int untold = 0;

  FIELDS(Friends, Row, registeredAt, sponsor, count, untold)
};

// Both kinds of row outlive a reset. Without this a player could begin anew and redeem the same
// coupons or accept a sponsor once more.
void KeepGifts(const State& state, const Airline& airline, Keepsakes& kept) {
  kept.Keep(state.AllOf<UsedCoupon>(airline));
  kept.Keep(state.AllOf<Friends>(airline));
}
HOOK(BeginningAnew, KeepGifts)

void BeginFriends(State& state, const Airline& airline) {
  // Reset puts the kept row back before it founds the fresh airline. Leaving that row alone keeps
  // the first date, so the week for a friend's code doesn't start over.
  if (state.Find<Friends>(airline.id)) return;
  Friends friends = state.About<Friends>(airline);
  friends.registeredAt = state.Now();
  state.Put(friends);
}
HOOK(AirlineFounded, BeginFriends)

// ---------------------------------------------------------------- Redeeming

CurrencyType CurrencyCalled(std::string_view name) {
  for (const Engine::EnumName& currency : EnumNames(CurrencyType())) {
    if (currency.name == name) return static_cast<CurrencyType>(currency.value);
  }
  // This is no Refusal, since the name comes from the table of coupons and not from the player.
  throw std::runtime_error(Format("There is no currency {0}", name));
}

std::optional<Cells> FindCoupon(std::string_view code) {
  for (const Cells& coupon : ReadTable("coupons.csv")) {
    if (EqualsIgnoringCase(coupon[0], code)) return coupon;
  }
  return std::nullopt;
}

// The cells of a coupon are its code, currency, amount and message. The search for an earlier use
// comes before the booking, and the new row makes the next attempt fail.
CouponCode RedeemCoupon(const Visit& visit, const Cells& coupon) {
  for (const UsedCoupon& used : visit.state.AllOf<UsedCoupon>(visit.Airline())) {
    if (used.code == coupon[0]) throw Refusal("You have used this coupon already");
  }
  const Money amount = Whole(coupon[2]);
  Book(visit.state, visit.Airline(), CouponGift, amount, {.label = coupon[0], .currency = CurrencyCalled(coupon[1])});
  UsedCoupon used;
  used.code = coupon[0];
  visit.state.Add(visit.Airline(), used);
  CouponCode reply;
  reply.message = coupon[3];
  return reply;
}

// All refusals stand before the first booking, so a refused code changes neither airline.
CouponCode AcceptSponsor(const Visit& visit, int sponsorId) {
  State& state = visit.state;
  const Airline* const sponsor = state.Find<Airline>(sponsorId);
  // An airline without an account can't be a sponsor.
  if (!sponsor || !state.Find<Account>(sponsorId)) throw Refusal("Nobody has this code");
  // This also guarantees that own and his are copies of two different rows. If they were the same,
  // the second Put would overwrite what the first one wrote.
  if (sponsorId == visit.caller) throw Refusal("This is your own code");
  Friends own = state.About<Friends>(visit.Airline());
  Friends his = state.About<Friends>(*sponsor);
  if (own.sponsor != 0) throw Refusal("A friend has brought you already");
  // The end itself is too late: exactly seven days after registering, the code is refused.
  if (state.Now() >= own.registeredAt + TimeToBeSponsored) throw Refusal("The time for a friend's code is over");
  if (his.count >= MostFriends) throw Refusal("This friend has brought as many as he can");

  Book(state, visit.Airline(), FriendGift, GainOfFriend, {.label = sponsor->name});
  Book(state, *sponsor, FriendGift, GainOfSponsor, {.label = visit.Airline().name});
  own.sponsor = sponsorId;
  ++his.count;
  ++his.untold;
  state.Put(own);
  state.Put(his);
  CouponCode reply;
  reply.message = "Your friend's code counts";
  return reply;
}

// Coupons are looked up first, so one whose code began with CEO would win over a sponsor's code.
// Otherwise " ceo42 " is trimmed, passes the test of its beginning in capitals, and leaves 42 as
// the sponsor's id.
CouponCode Redeem(Visit& visit) {
  const std::string code = Trim(visit.TextOrEmpty("codeCoupon"));
  if (const auto coupon = FindCoupon(code)) return RedeemCoupon(visit, *coupon);
  const bool isFriends = Engine::ToUpper(code).starts_with(SponsorCode);
  const auto sponsor = isFriends ? Engine::ParseInt32(code.substr(SponsorCode.size())) : std::nullopt;
  if (!sponsor) throw Refusal("This code is unknown");
  return AcceptSponsor(visit, *sponsor);
}
ANSWER("POST /account/codeCoupon", Redeem)

// ---------------------------------------------------------------- What the sponsor hears

// Once.
SPONSORSHIP::News TakeNews(const Visit& visit) {
  Friends friends = visit.state.About<Friends>(visit.Airline());
  const int untold = std::exchange(friends.untold, 0);
  // Nothing is written if there is nothing to tell, which is the usual case for a mere look.
  if (untold > 0) visit.state.Put(friends);
  return {untold, untold * GainOfSponsor};
}

// Describing the friends also uses up their news through TakeNews. Whichever reply comes first,
// the badge notification or the sponsorship page, bears it: two new friends are told as 2 and
// 4,000,000, and the next reply says 0.
SPONSORSHIP::SponsorshipProfile DescribeFriends(const Visit& visit) {
  const Friends friends = visit.state.About<Friends>(visit.Airline());
  SPONSORSHIP::SponsorshipProfile profile;
  profile.sponsorshipCode = Format("{0}{1}", SponsorCode, visit.caller);
  SPONSORSHIP::SponsorshipStatus& status = profile.sponsorshipStatus;
  status.numberMaxOfSponsees = MostFriends;
  status.numberOfSponsees = friends.count;
  status.isSponsee = friends.sponsor != 0;
  status.endToBeSponsored = Date(friends.registeredAt + TimeToBeSponsored);
  status.sponsorGain.dollarPerSponsor = GainOfSponsor;
  status.sponseeGain.dollar = GainOfFriend;
  status.news = TakeNews(visit);
  return profile;
}

SPONSORSHIP::Sponsorship ShowSponsorship(Visit& visit) {
  SPONSORSHIP::Sponsorship reply;
  reply.sponsorshipProfile = DescribeFriends(visit);
  return reply;
}
ANSWER("GET /account/sponsorship", ShowSponsorship)

void TellOfFriends(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  reply.sponsorship = DescribeFriends(visit);
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfFriends)

}  // namespace
}  // namespace Local
