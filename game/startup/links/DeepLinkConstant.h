#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Where a link may lead.
namespace DeepLinkConstant {

enum class DeepLinkKeys {
  ShopPacks = 0,
  ShopZURedod = 1,
  ShopTravelCards = 2,
  Workshop = 3,
  SlotCockpit = 5,
  RoutesList = 6,
  DailyPlanning = 7,
  RouteCreation = 8,
  Planning = 9,
  PurchaseAircraft = 10,
  AircraftList = 11,
  Banks = 12,
  Daybook = 13,
  Cash = 14,
  FinancialSummary = 15,
  Research = 16,
  Services = 17,
  Gazette = 18,
  Alliance = 19,
  Airline = 20,
  Staff = 21,
  CashFlow = 22,
  Agenda = 23,
  WaitingList = 24,
  Account = 25,
  TravelCardsWheel = 26,
  Gift = 27,
  SpecialOffer = 28,
  Shop = 29,
  ShopAircraft = 30,
};

std::optional<DeepLinkKeys> GetKey(std::string_view value);
void Open(DeepLinkKeys key);
std::vector<std::string> AllCodes();

}  // namespace DeepLinkConstant
