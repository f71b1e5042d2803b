#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

// Where the player is logged in, and a few things that screens remember beside it: Single<API_CV_Info>().
class API_CV_Info {
 public:
  static constexpr std::string_view GRANT_TYPE = "password";
  static constexpr std::string_view CACHE_ID = "id";
  static constexpr std::string_view ITEM_NAME = "itemName";
  static constexpr std::string_view FILE_NAME = "fileName";
  static constexpr std::string_view VALIDITY = "secondsValidity";
  static constexpr std::string_view LAST_REQUESTED = "lastRequested";
  static constexpr std::string_view STATUS = "status";
  static constexpr float loadDuration = 1;
  static constexpr float minDistanceClusterMap = 60;
  static constexpr float globalTimeout = 10;
  static constexpr Color _negativeFigureColor = Color::FromBytes(243, 105, 68);

  std::string _access_token;  // empty: none yet
  std::string SESSION_ID;
  std::string ROOT_URL;  // of the game server, with its scheme, without a "/" at the end
  int _id_player = 0;    // his airline
  int _id_alliance = 0;
  bool internetReachable = true;  // at the last check
  bool IsInTuto = false;          // in the first-run tutorial

  std::string currentPlaneDisplayedInPlanning;
  int saveHubID = -1;
  bool downloadingImage = false;
  int CurrentSpeedUpTime = 0;  // what the next speed-up video takes off

  std::string BASE_URL() const { return ROOT_URL + "/api"; }
  const std::string& BASE_IMAGE_DOWNLOAD() const { return ROOT_URL; }

  // How much faster than real time the server runs. Above 1 it is a Magnate server.
  int Multiplier() const { return _multiplier; }
  void SetMultiplier(int multiplier);

  // Stored: they hold in the next run too.
  static bool IsSpeed();  // on a Magnate server
  static void SetIsSpeed(bool isSpeed);
  static bool IsRankingAvailable();
  static void SetIsRankingAvailable(bool available);

  // Settings of the build.
  static const std::string& AUTHENTICATION_URL();
  static std::string OAUTH_URL() { return AUTHENTICATION_URL() + "/oauth/v2/token"; }
  static std::string REGISTER_URL() { return AUTHENTICATION_URL() + "/register"; }
  static const std::string& CLIENT_ID();
  static const std::string& CLIENT_SECRET();
  static const std::string& NOT_YOUR_BUSINESS();  // signs requests

  static const std::string& DeviceId();
  static const std::string& GetCurrentServerName();  // for the player

 private:
  int _multiplier = 0;
};

namespace APIHandler {

constexpr int OwnAirline = -1;

// The address of a request to the game server: "/hub/buy" becomes ROOT/api/42/hub/buy?access_token=...
std::string MakeURL(std::string_view path, int id = OwnAirline);
std::string AppendAccessTokenToUrl(std::string url);

}  // namespace APIHandler

namespace ServerConstants {

inline constexpr int UnknownServerId = -1;
inline constexpr int ServerProId = 1;
inline constexpr int ServerMagnateId = 8;
inline constexpr int ServerPreprodProId = 4;
inline constexpr int ServerPreprodMagnateId = 9;

inline constexpr int ServerOk = 0;
inline constexpr int ServerClosed = 1;
inline constexpr int ServerMaintenance = 2;

// Where the pictures under "/common/images/" are. An unknown server has those of production.
const std::string& BaseUrlForCommonImagesByServerId(int serverId);

}  // namespace ServerConstants

namespace Tools::Constants::ApiConstants {

inline constexpr std::string_view ChristmasEventName = "adventCalendar";
inline constexpr std::string_view HolidayFeverName = "holidayFeaver";
inline constexpr int PremiumStatus = 2;
inline constexpr int AuctionNoTrendPrice = -1;
inline constexpr int MagnateMultiplier = 7;

}  // namespace Tools::Constants::ApiConstants
