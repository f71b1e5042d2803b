#pragma once

#include "localserver/alliances/Alliances.h"
#include "localserver/alliances/CardPictures.h"

// What the cards of a campaign can bring.
namespace Local {

struct CardPrize {
  int chance;  // percent, and so much more with each step
  int chanceAStep;
  CurrencyType currency;
  int countAStep;
  Money unit;
  const char* label;
  const char* effect;
  const char* icon;
};
inline constexpr CardPrize PrizesByRarity[CardRarities] = {
    {50, 10, CurrencyType::Dollars, 2, 1'000'000, "{0} M :dollar:", "dollar", "payments"},
    {20, 10, CurrencyType::ResearchDollars, 50, 1'000, "{0} k :rdollar:", "rdollar", "science"},
    {0, 10, CurrencyType::TravelCards, 5, 1, "{0} travel cards", "tc", "airplane_ticket"},
    {0, 4, CurrencyType::ZURedod, 10, 1, "{0} coins", "cvc", "toll"}};

}  // namespace Local
