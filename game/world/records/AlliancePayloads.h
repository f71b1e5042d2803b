#pragma once

#include <optional>
#include <string>
#include <vector>

// What the player wants of his alliance, or of a new one.
namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

struct AllianceCreatePayload {
  int countryId = 0;
  std::string name;
  std::string acronym;
  int languageId = 0;
  std::string visibility;  // "public", "private"
  std::string description;
  int cvc = 0;  // coins that he puts in
  int airportId = 0;
};

// Only what changes is there.
struct AllianceEditPayload {
  std::optional<std::string> name;
  std::optional<std::string> acronym;
  std::optional<std::string> description;
  std::optional<int> languageId;
  std::optional<std::string> visibility;
  int cvc = 0;  // the price
};

struct RolePayload {
  static constexpr int NewRole = -2;

  int id = NewRole;
  std::optional<std::string> name;
  std::optional<std::vector<int>> rights;  // an empty list takes all of them away

  bool IsNewRole() const { return id == NewRole; }
  bool HasModification() const { return name || rights; }
};

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
