#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "game/foundation/Engine.h"

// What every reply of the game server carries around its own content, and small records that many replies share.
namespace APIJSON::GLOBAL {

// A date as the server writes it.
struct DateTime {
  std::string date;

  explicit operator bool() const { return !date.empty(); }
  ::DateTime GetDateTime() const;

  FIELDS_DECLARED(DateTime)
};

// A list comes page by page; the first page is 1.
struct Pagination {
  int last = 0;
  int current = 0;
  int numItemsPerPage = 0;
  int pageCount = 0;
  int totalCount = 0;

  FIELDS_DECLARED(Pagination)
};

// The player's balances. One that the reply doesn't hold stays NotSent.
struct Resources {
  static constexpr std::int64_t NotSent = std::numeric_limits<std::int64_t>::min();

  std::int64_t dollar = NotSent;
  std::int64_t researchDollars = NotSent;
  std::int64_t zuRedod = NotSent;
  std::int64_t travelCards = NotSent;
  std::int64_t allianceDollar = NotSent;

  FIELDS_DECLARED(Resources)
};

// An objective that the request has just completed.
struct Objective {
  std::string appName;     // its id in guided tours, empty for others
  std::string stepListId;  // its id in the agenda
  std::string label;
  std::string rewardType;
  int rewardAmount = 0;

  FIELDS_DECLARED(Objective)
};

struct AppEvent {
  std::string eventName;
  bool isConcerned = false;

  FIELDS_DECLARED(AppEvent)
};

struct BaseMessage {
  int status = 0;  // 1 success, 0 error
  int errorCode = 0;
  std::string message;
  std::string fullErrorMessage;
  DateTime inGameDateTime;
  DateTime irlDateTime;
  Pagination paging;
  Resources ressources;
  std::vector<Objective> objective;
  std::vector<AppEvent> appEvents;

  ::DateTime GetIrlDateTime() const { return irlDateTime.GetDateTime(); }
  ::DateTime GetInGameDateTime() const { return inGameDateTime.GetDateTime(); }
  // Its outcome and dates; not its paging, balances, objectives and events.
  void CopyBaseMessageInfo(const BaseMessage& other);

  FIELDS_DECLARED(BaseMessage)
};

struct PicturePath {
  std::string aircraft;
  std::string defaultPath;

  FIELDS_DECLARED(PicturePath)
};

// One picture in three resolutions.
struct FullPicturePath {
  std::string medium;
  std::string big;
  std::string superBig;

  FullPicturePath() = default;
  explicit FullPicturePath(const std::string& path) : medium(path), big(path), superBig(path) {}
  // The one that suits this device's memory.
  const std::string& GetDefaultResolution() const;
  std::string ToString() const;

  FIELDS_DECLARED(FullPicturePath)
};

struct FullPicturePathHD {
  std::string medium;
  std::string big;
  std::string hd;

  FullPicturePathHD() = default;
  explicit FullPicturePathHD(const std::string& path) : medium(path), big(path), hd(path) {}
  const std::string& GetDefaultResolution() const;
  std::string ToString() const;

  FIELDS_DECLARED(FullPicturePathHD)
};

}  // namespace APIJSON::GLOBAL
