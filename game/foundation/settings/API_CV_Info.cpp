/*
 * Gives access to what requests need: settings of the build, the player's session in
 * Single<API_CV_Info>(), and flags kept in the device's preferences. MakeURL joins the session's
 * root address, airline id and access token into one address, so login has to fill these in before
 * a request is built. The speed flag is read back from the preferences, so the server's name and
 * the keys chosen by it hold in the next run too.
 */
#include "game/foundation/settings/API_CV_Info.h"

#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Texts.h"

namespace {

Engine::Preferences& Stored() { return Game::Current().Platform().preferences; }
const ConnectionSettings& Settings() { return Single<ConnectionSettings>(); }

}  // namespace

void API_CV_Info::SetMultiplier(int multiplier) {
  // The number lasts for this run, the flag derived from it is stored: 1 stores 0, 7 stores 1.
  _multiplier = multiplier;
  SetIsSpeed(multiplier > 1);
}

bool API_CV_Info::IsSpeed() { return Stored().GetInt("IsSpeed") != 0; }
void API_CV_Info::SetIsSpeed(bool isSpeed) { Stored().SetInt("IsSpeed", isSpeed); }
bool API_CV_Info::IsRankingAvailable() { return Stored().GetInt("IsRankingAvailable") != 0; }
void API_CV_Info::SetIsRankingAvailable(bool available) { Stored().SetInt("IsRankingAvailable", available); }

const std::string& API_CV_Info::AUTHENTICATION_URL() { return Settings().authenticationUrl; }
const std::string& API_CV_Info::CLIENT_ID() { return Settings().clientId; }
const std::string& API_CV_Info::CLIENT_SECRET() { return Settings().clientSecret; }
const std::string& API_CV_Info::NOT_YOUR_BUSINESS() { return Settings().requestSigningText; }
const std::string& API_CV_Info::DeviceId() { return Game::Current().Platform().device.facts.uniqueId; }

const std::string& API_CV_Info::GetCurrentServerName() {
  return Translation(IsSpeed() ? "BaseTranslation/ServerName/Magnate" : "BaseTranslation/ServerName/Pro");
}

std::string APIHandler::MakeURL(std::string_view path, int id) {
  const API_CV_Info& info = Single<API_CV_Info>();
  // "#" would start a fragment and cut off the token behind it. Other characters go through as
  // they are, so callers escape them.
  const std::string escaped = ReplaceAll(ReplaceAll(path, "#", "%23"), " ", "%20");
  return AppendAccessTokenToUrl(Format("{0}/{1}{2}{3}access_token=", info.BASE_URL(),
                                       id == OwnAirline ? info._id_player : id, escaped,
                                       Contains(path, "?") ? "&" : "?"));
}

std::string APIHandler::AppendAccessTokenToUrl(std::string url) { return url += Single<API_CV_Info>()._access_token; }

const std::string& ServerConstants::BaseUrlForCommonImagesByServerId(int serverId) {
  const bool isPreprod = serverId == ServerPreprodProId || serverId == ServerPreprodMagnateId;
  return isPreprod ? Settings().commonImagesUrlOnPreprod : Settings().commonImagesUrlOnProd;
}
