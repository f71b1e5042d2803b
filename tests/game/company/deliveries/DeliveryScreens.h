/*
 * Gives tests of deliveries a home page, a clock and a scripted server that agree with each other.
 * A test adds events with Add, prepares answers for validations or adverts, and then calls ShowAll
 * to build the screens. The list of events is answered from `listed` at the moment of the request,
 * while other answers are copied when they are set up and get their dates when they are sent.
 */
#pragma once

#include "engine/assets/Layout.h"
#include "engine/reflect/Json.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/SpeedUp.h"
#include "tests/game/ui/home/HomeScreens.h"
#include "tests/support/ScriptedAdverts.h"

// The home page with the waiting list, the delivery popup and the rewards. The server lists what the client has.
struct DeliveryScreens : HomeScreens {
  using Event = APIJSON::EVENT::Event;
  using Sent = Engine::ScriptedWebClient::Sent;

  DeliveryScreens() {
    Single<API_CV_Info>().ROOT_URL = "http://game";
    // The server's time starts at the game's own clock, since In and with it all dates of events
    // are counted from it.
    Single<ServerTime>().SetTime(Game::Current().Clock().UtcNow());
    SetCoins(100);
    Engine::ShowLayout("notifications/handlers");
    game.Server().Answer("/agenda/", R"({"status":1})");
    game.Server().Answer("/duv/aircraft/skin", R"({"status":1})");
    game.Server().AnswerWith("/event?", [this](const Sent&) {
      APIJSON::EVENT::EventList reply;
      // Read through `this` at each request, so events added later are included.
      reply.list = listed;
      return Good(reply);
    });
  }
  // Kept out of the constructor so that a test can prepare its data before anything is shown.
  void ShowAll() {
    Put("company/deliveries/popup", 15);
    Put("ui/rewards/popups", 16);
    ShowHome();
  }

  // A negative number gives a time in the past. The format has whole seconds, so fractions are
  // lost.
  static APIJSON::GLOBAL::DateTime In(double seconds) {
    return {Single<ServerTime>().Time().AddSeconds(seconds).ToString("yyyy-MM-dd HH:mm:ss")};
  }
  // It was ordered an hour ago.
  static Event MakeEvent(int id, double secondsLeft, int coins, const std::string& type = "aircraft") {
    return {.id = id,
            .type = type,
            .amount = coins,
            .createdAt = In(-3600),
            .finishAt = In(secondsLeft),
            .label = Format("No. {0}", id)};
  }
  // Goes into both the server's list and the client's; with only one of them the next list from
  // the server would contradict the client.
  Event Add(const Event& event) {
    listed.push_back(event);
    Single<DataContainer>().AddEventToDeliveryList(event);
    return event;
  }
  template <class Reply>
  static Engine::WebReply Good(Reply reply) {
    // The reply is a copy, so the status and the dates set here don't change the caller's.
    reply.status = 1;
    reply.irlDateTime = reply.inGameDateTime = In(0);
    return Engine::ScriptedWebClient::Reply(Engine::ToJson(reply));
  }
  template <class Reply>
  void Answer(const std::string& path, const Reply& reply) {
    game.Server().AnswerWith(path, [reply](const Sent&) { return Good(reply); });
  }
  void AnswerValidations(const std::string& type = "loan") {
    game.Server().AnswerWith("/event/validate?", [type](const Sent& call) {
      APIJSON::EVENT::ValidatedEventResponse reply;
      reply.type = type;
      // Confirms exactly the ids that were asked for, however many there are. An id that isn't a
      // number makes `stoi` throw.
      for (const std::string& id : call.Fields("eventId[]")) reply.eventIds.push_back(std::stoi(id));
      return Good(reply);
    });
  }
  static void SetCoins(int coins) { Single<ResourcesContainer>().ZuRedod.SetValue(coins); }
  // The target must exist and have no problem, so a disabled button and a missing one both give
  // false.
  static bool CanTap(std::string_view what) {
    const Engine::Target target = Engine::FindTarget(what);
    return target.object && target.problem.empty();
  }

  // One advert of ten minutes, for the last two hours.
  static APIJSON::LOADING::SpeedUp Offer(bool isUsed = false) {
    // The advert takes off 600 seconds. The offer is renewed after 10,830 seconds, so for the
    // first half minute more than three hours are left.
    return {.isActive = true, .threshold = 7200, .adsList = {{isUsed, 600}}, .renewTime = In(3 * 3600 + 30)};
  }
  void OfferAdverts(bool isUsed = false) {
    APIJSON::LOADING::Loading2 payload;
    payload.ads.Make().speedUp.Make() = Offer(isUsed);
    Single<LoadingContainer>().UpdateLoading2(payload);
    game.Server().Answer("/videoLog?", R"({"status":1})");
  }
  // Without an event the advert has ended the delivery `endedId`.
  void AnswerSpeedUp(const Event& shortened, int endedId = 0) {
    APIJSON::BUSINESS::SpeedUpResponse reply;
    reply.incomingEvent = shortened;
    reply.speedUp.Make() = Offer();
    // Added only for an id other than 0, so that an ordinary speed-up doesn't also end a delivery.
    if (endedId != 0) reply.eventValidated.Make() = {.type = "loan", .eventIds = {endedId}};
    Answer("/videoLog/speedup", reply);
  }
  static Event Shortened(Event event, int seconds, int coins) {
    // Kept before the end is moved, or the original end would be lost. An event ending in 900
    // seconds and shortened by 100 ends in 800 and remembers 900.
    event.initialEndDate = event.finishAt;
    event.finishAt = {event.finishAt.GetDateTime().AddSeconds(-seconds).ToString("yyyy-MM-dd HH:mm:ss")};
    event.amount = coins;
    return event;
  }

  std::vector<Event> listed;
  ScriptedAdverts& adverts = ScriptedAdverts::Use();
  // Declared last and so destroyed first: subscriptions tied to it end before the other members
  // here are gone.
  Lifetime doors;
};
