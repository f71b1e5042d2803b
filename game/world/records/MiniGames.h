/*
 * Holds the data of two games of chance: a slot machine played with tickets and a wheel for travel
 * cards. For each, one message brings the rules and another the result of a game. The slot machine
 * also has answers for exchanging coins and for watching ads, and these, like its rules and
 * results, carry a number of tickets. The shop's header is needed for the bonuses and fleets that
 * the slot machine shows.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/OldShop.h"

// The slot machine, played with tickets.
namespace APIJSON::SlotCockpitGame {

struct CvCoinExchangesOptions {
  int cost = 0;
  int tickets = 0;

  FIELDS_DECLARED(CvCoinExchangesOptions)
};

struct Label {
  std::string type;
  int amount = 0;
  int amountVip = 0;  // what this player gets, without his bonus
  int amountBonus = 0;

  FIELDS_DECLARED(Label)
};

struct Gains {
  std::vector<int> lots;  // the symbols that win it
  SlotCockpitGame::Label label;

  FIELDS_DECLARED(Gains)
};

struct Winnings {
  std::string label;
  std::vector<Gains> gains;

  FIELDS_DECLARED(Winnings)
};

// A period of exceptional prizes.
struct ExceptionalEvent {
  std::string label;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;

  // Both dates have to be set, so a period with only a start counts as none. The clock plays no
  // part: the answer stays true after the end.
  bool IsThere() const { return startDate && endDate; }

  FIELDS_DECLARED(ExceptionalEvent)
};

// A period in which the machine looks different and so many games bring a gift.
struct SpecialEvent {
  std::string key;
  std::string label;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;
  int playCountForGift = 0;
  int playCount = 0;
  GLOBAL::DateTime giftStartDate;
  GLOBAL::DateTime giftEndDate;
  std::string imageSlotBackground;
  std::string imageBackground;
  std::string imageGift;
  std::string imageHandle;
  std::string imageOrnament;

  bool IsThere() const { return startDate && endDate; }
  bool IsRunning() const;  // by the server's clock

  FIELDS_DECLARED(SpecialEvent)
};

struct Rules {
  bool isAllowToPlay = false;
  int nbOfTickets = 0;
  // Starts at -1, so that rules not yet filled in differ from a day with 0 games left.
  int nbRemainingGames = -1;  // today
  int nbTicketsToWinWithVideo = 0;
  int nbTicketsToWinWithZuRedod = 0;
  int nbZuRedodToUseToWinTickets = 0;
  int costToPlay = 0;  // tickets
  std::vector<CvCoinExchangesOptions> cvCoinExchangeOptions;
  std::vector<Winnings> winnings;
  SlotCockpitGame::ExceptionalEvent exceptionalEvent;
  int maxGameByDay = 0;
  std::vector<OLD_SHOP::CurrentBonus> casBonusProfiles;
  SlotCockpitGame::SpecialEvent specialEvent;

  // This and the next method ask only whether an event has its dates, so an event that is over
  // still counts.
  bool HasExceptionalEvent() const { return exceptionalEvent.IsThere(); }
  bool HasSpecialEvent() const { return specialEvent.IsThere(); }
  // Stricter than HasSpecialEvent: the event must not have ended and must ask for at least one
  // game. With playCountForGift at 0 there is no gift, however long the event goes on.
  bool HasGift() const { return specialEvent.IsRunning() && specialEvent.playCountForGift > 0; }

  FIELDS_DECLARED(Rules)
};

struct RulesResult : GLOBAL::BaseMessage {
  SlotCockpitGame::Rules rules;

  FIELDS_DECLARED(RulesResult)
};

struct Gain {
  bool isJackpot = false;
  std::string gainLabel;
  std::string gainType;
  double gainAmount = 0;

  FIELDS_DECLARED(Gain)
};

struct SlotCockpitPicturePath {
  std::string medium;
  std::string big;

  FIELDS_DECLARED(SlotCockpitPicturePath)
};

struct SlotCockpitSkin {
  int id = 0;
  SlotCockpitPicturePath picturePath;

  FIELDS_DECLARED(SlotCockpitSkin)
};

struct SlotCockpitBonus {
  int id = 0;
  int rarity = 0;
  int displayOrder = 0;
  std::string effectType;
  bool isInstantEffect = false;
  bool isRealTime = false;
  std::string slug;
  std::string label;
  std::string labelShort;
  std::string tooltip;
  std::string aircraftPath;
  std::string imagePath;
  SlotCockpitSkin skin;
  OLD_SHOP::Fleet fleet;

  FIELDS_DECLARED(SlotCockpitBonus)
};

struct Results {
  int nbOfTickets = 0;
  std::vector<int> wheels;
  SlotCockpitGame::Gain gain;
  bool isAllowToPlay = false;
  // The event comes with each result too, with its own playCount, so the rules read earlier may
  // hold an older count than this one.
  SlotCockpitGame::SpecialEvent specialEvent;
  Nested<SlotCockpitBonus> gift;  // when this game has won that of the event

  bool HasSpecialEvent() const { return specialEvent.IsThere(); }
  // Goes by the event's time alone and doesn't look at the member gift. Whether this game has won
  // something has to be read from gift itself.
  bool HasGift() const { return specialEvent.IsRunning(); }

  FIELDS_DECLARED(Results)
};

struct PlayResults : GLOBAL::BaseMessage {
  Results result;

  FIELDS_DECLARED(PlayResults)
};

struct ExchangeResult {
  int nbOfTickets = 0;

  FIELDS_DECLARED(ExchangeResult)
};

struct Exchange : GLOBAL::BaseMessage {
  SlotCockpitGame::ExchangeResult exchangeResult;

  FIELDS_DECLARED(Exchange)
};

// The content of ValidateAds. It has the same single field as ExchangeResult but is a type of its
// own, so one can't be passed for the other.
struct Data {
  int nbOfTickets = 0;

  FIELDS_DECLARED(Data)
};

struct ValidateAds : GLOBAL::BaseMessage {
  Data data;

  FIELDS_DECLARED(ValidateAds)
};

}  // namespace APIJSON::SlotCockpitGame

// The wheel that travel cards are won with.
namespace APIJSON::WHEELTCGAME {

struct Rules {
  bool isAllowToPlay = false;
  // The position in this list is the number of the sector, counted from 0.
  std::vector<int> winnings;  // of each sector
  bool hasPlatinium = false;
  float multiplierBonus = 0;
  std::vector<float> multiplierList;

  FIELDS_DECLARED(Rules)
};

struct RulesResult : GLOBAL::BaseMessage {
  WHEELTCGAME::Rules rules;

  FIELDS_DECLARED(RulesResult)
};

struct Result {
  bool isAllowToReplay = false;
  int indexScore = 0;  // the sector
  float multiplierBonus = 0;
  int gain = 0;
  int keptGain = 0;
  std::vector<int> scores;  // the sectors of all spins so far
  // Starts at -1, which is no position in a list, so that having kept nothing isn't mistaken for
  // sector 0.
  int keptScore = -1;

  // The first spin leaves one entry in scores, so only the second and later ones count as replays.
  // An empty list, before any spin, is none either.
  bool IsAReplay() const { return scores.size() > 1; }

  FIELDS_DECLARED(Result)
};

struct PlayResult : GLOBAL::BaseMessage {
  WHEELTCGAME::Result result;

  FIELDS_DECLARED(PlayResult)
};

}  // namespace APIJSON::WHEELTCGAME
