// The season's gifts: Santa's, and eggs in the screens. They come only where a state has them.
#include "game/world/records/Festivities.h"

#include <algorithm>

#include "localserver/Recipes.h"
#include "localserver/shop/Purchases.h"
#include "localserver/world/Liveries.h"

namespace Local {
namespace {

namespace FESTIVITY = API_CV::CV_JSON::CV_JSON_FestivityEvent;

// Its times are real.
struct SeasonGift : Row {
  std::string event;    // "santa" or "easter"
  std::string content;  // as the shop's tables write it
  int place = -1;       // the only one that shows it
  Time startsAt = 0;
  Time endsAt = 0;
  Time takenAt = 0;
  FIELDS(SeasonGift, Row, event, content, place, startsAt, endsAt, takenAt)
};

// Aircraft are recognised first, whatever their effect says. Of the other effects only dollarBonus
// gets another name here.
std::string EffectOf(const ShopContent& content) {
  return content.IsAircraft() ? "aircraft" : content.effect == "dollarBonus" ? "dailyDollarBonus" : content.effect;
}

FESTIVITY::FestivityEventGift Describe(const SeasonGift& gift) {
  const ShopContent content = ReadContent(gift.content);
  FESTIVITY::FestivityEventGift shown{.id = gift.id, .startDate = Date(gift.startsAt), .endDate = Date(gift.endsAt)};
  // A takenAt of 0 means not taken, so consumedAt stays unset rather than showing the date of time
  // zero.
  if (gift.takenAt > 0) shown.consumedAt = Date(gift.takenAt);
  // Everything but a cvCoinBonus is shown as "tc", aircraft included.
  shown.conf = {gift.place, content.effect == "cvCoinBonus" ? "cvc" : "tc"};
  shown.effect.effectType = EffectOf(content);
  shown.effect.isInstantEffect = true;
  shown.effect.label = content.Label();
  (content.IsAircraft() ? shown.effect.aircraftPath : shown.effect.imagePath) = content.Picture();
  if (content.IsAircraft()) {
    shown.effect.skin = {.name = content.Label(),
                         .id = content.livery,
                         .picturePath = {LiveryPath(content.livery, PictureSize::Medium), LiveryPath(content.livery)}};
  }
  return shown;
}

// Gathers the gifts under their events. An event enters the reply with its first gift, so an event
// without gifts doesn't appear at all.
FESTIVITY::FestivityEventRaw ListFestivities(Visit& visit) {
  FESTIVITY::FestivityEventRaw reply;
  for (const SeasonGift& gift : visit.state.AllOf<SeasonGift>(visit.Airline())) {
    auto event = std::ranges::find(reply.events, gift.event, &FESTIVITY::FestivityEvent::type);
    // Inserting may invalidate the old iterator, so the one that insert returns, which points to
    // the new event, takes its place.
    if (event == reply.events.end()) event = reply.events.insert(event, {.type = gift.event, .gifts = {}});
    event->gifts.push_back(Describe(gift));
  }
  return reply;
}
ANSWER("GET /festivity-event/", ListFestivities)

FESTIVITY::FestivityEventRaw TakeSeasonGift(Visit& visit) {
  State& state = visit.state;
  // A copy, so its values stay the same while GiveContent changes the state.
  const SeasonGift gift = visit.Own<SeasonGift>(visit.Number("giftId"));
  if (gift.takenAt > 0) throw Refusal("You have this gift already");
  // Both ends are included. A gift whose start is still to come is refused with the same words.
  if (state.Now() < gift.startsAt || state.Now() > gift.endsAt) throw Refusal("This gift is gone");
  // The spelling counts: "true" in small letters is refused.
  if (visit.Text("hasSeenAds") != "True") throw Refusal("This gift asks for an advert");
  // The gift is marked as taken only after its content has been given. If GiveContent throws, this
  // function hasn't marked it.
  const auto aircraft = GiveContent(visit, ReadContent(gift.content), {.label = "Gift"});
  state.Change(gift, [&state](SeasonGift& taken) { taken.takenAt = state.Now(); });
  // Listed after the change, so the reply already shows this gift with its consumedAt.
  FESTIVITY::FestivityEventRaw reply = ListFestivities(visit);
  // Set only when the content brought an aircraft.
  if (aircraft) reply.aircraftReward = {aircraft->id, ModelOfLivery(aircraft->skinId), aircraft->skinId};
  return reply;
}
ANSWER("POST /festivity-event/consume", TakeSeasonGift)

struct SeasonGiftRecipe {
  std::string event;
  std::string content;
  int place = -1;
  // Counted from the moment the recipe is applied. A negative number gives a gift that has already
  // begun.
  int startsInMinutes = 0;
  // A week by default, counted from the gift's start and not from now.
  int lastsMinutes = 7 * 24 * 60;
  FIELDS(SeasonGiftRecipe, void, event, content, place, startsInMinutes, lastsMinutes)
};

void AddSeasonGifts(State& state, const Airline& airline, const std::vector<SeasonGiftRecipe>& gifts) {
  for (const SeasonGiftRecipe& gift : gifts) {
    // With 60 for the start and 30 for the length, the gift opens in an hour and ends 90 minutes
    // from now.
    const Time start = state.Now() + gift.startsInMinutes * Minute;
    state.Add(airline, SeasonGift{{}, gift.event, gift.content, gift.place, start, start + gift.lastsMinutes * Minute});
  }
}
RECIPE("seasonGifts", Stage::Present, AddSeasonGifts)

}  // namespace
}  // namespace Local
