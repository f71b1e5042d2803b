/*
 * Copies the four route totals of a hub out of its record and writes them as texts. Bind takes the
 * numeric model and returns the view model with one text for each total. Both structs compare
 * member by member.
 */
#pragma once

#include <cstdint>

#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Hubs.h"

// What the routes of a hub carry.
struct NetworkGeneralInformationsModel {
  std::int64_t SumPAXBusiness = 0;
  std::int64_t SumPAXEconomic = 0;
  std::int64_t SumPAXFirst = 0;
  std::int64_t SumPayloadCargo = 0;

  NetworkGeneralInformationsModel(std::int64_t business, std::int64_t economic, std::int64_t first, std::int64_t cargo)
      : SumPAXBusiness(business), SumPAXEconomic(economic), SumPAXFirst(first), SumPayloadCargo(cargo) {}
  // The record's spb, spe, spf and sp go in as business, economic, first and cargo. All four have
  // the same type, so a swapped pair would still compile.
  explicit NetworkGeneralInformationsModel(const APIJSON::DUV_HUBS::Hub& hub)
      : NetworkGeneralInformationsModel(hub.spb, hub.spe, hub.spf, hub.sp) {}

  bool operator==(const NetworkGeneralInformationsModel&) const = default;
};

struct NetworkGeneralInformationsViewModel {
  Vudide::LocalizedString SumPAXBusinessText;
  Vudide::LocalizedString SumPAXEconomicText;
  Vudide::LocalizedString SumPAXFirstText;
  Vudide::LocalizedString SumPayloadCargoText;

  // Plain digits, without separators.
  static NetworkGeneralInformationsViewModel Bind(const NetworkGeneralInformationsModel& model) {
    const auto text = [](std::int64_t total) { return Vudide::LocalizedString::FromText(WriteNumber(total)); };
    // The braces fill the members by position, so this order has to follow their declaration.
    return {text(model.SumPAXBusiness), text(model.SumPAXEconomic), text(model.SumPAXFirst),
            text(model.SumPayloadCargo)};
  }

  bool operator==(const NetworkGeneralInformationsViewModel&) const = default;
  ENTRIES(NetworkGeneralInformationsViewModel, void, SumPAXBusinessText, SumPAXEconomicText, SumPAXFirstText,
          SumPayloadCargoText)
};
