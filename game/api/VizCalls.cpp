/*
 * Starts and ends a round of the mini-game. Both calls send their values twice: as plain form
 * fields, and inside a record that also holds the airline and the time, written as JSON and then
 * enciphered. A value added to one of the two has to be weighed for the other.
 */
#include "game/api/VizCalls.h"

#include "game/api/PayloadEncryption.h"
#include "game/foundation/text/Dates.h"
#include "game/world/records/Account.h"

namespace Api::VizCalls {

namespace {

// Needs a logged-in user, as the instance is followed at once.
int AirlineId() { return APIJSON::USER::AuthenticatedUser::Instance()->airlineId; }

template <class Record>
std::string Enciphered(const Record& record) {
  return OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(Engine::ToJson(record));
}

}  // namespace

Observable<MAINTENANCE::VizPlayResult> Play(bool hasSeenAds) {
  static constexpr ServerCall<MAINTENANCE::VizPlayResult(bool hasSeenAds, std::string data)> call{
      "MAINTENANCE_VizPlay", "POST /maintenance/viz/2.0.1/play", "hasSeenAds={0:True}&data={1}"};
  MAINTENANCE::VizPlayData data;
  data.airlineId = AirlineId();
  // The record holds this flag as a text, while the plain field gets the bool and leaves its
  // spelling to the template.
  data.hasSeenAds = hasSeenAds ? "true" : "false";
  data.timestamp = CVTools::TimeStamp();
  return call(hasSeenAds, Enciphered(data));
}

Observable<MAINTENANCE::VizEndGameResult> EndGame(int billets, int objects, int finalMultiplier, int cvcoins,
                                                  bool withPiston) {
  static constexpr ServerCall<MAINTENANCE::VizEndGameResult(std::string data, int billets, int objects,
                                                            int finalMultiplier, int cvcoins, bool withPiston)>
      call{"MAINTENANCE_VizEndGame", "POST /maintenance/viz/2.0.1/endGame",
           "data={0}&billets={1}&objects={2}&finalMultiplier={3}&zuredod={4}&withPiston={5:True}"};
  MAINTENANCE::VizEndGameData data;
  data.airlineId = AirlineId();
  data.billets = billets;
  data.objects = objects;
  data.finalMultiplier = finalMultiplier;
  // The coins travel under this name in the record and in the form alike.
  data.zuredod = cvcoins;
  // A number here, 1 or 0, unlike the flag in Play.
  data.withPiston = withPiston ? 1 : 0;
  data.timestamp = CVTools::TimeStamp();
  return call(Enciphered(data), billets, objects, finalMultiplier, cvcoins, withPiston);
}

}  // namespace Api::VizCalls
