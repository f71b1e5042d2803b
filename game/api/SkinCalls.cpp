/*
 * Prepares the livery requests whose arguments need work before they can fill a server call:
 * defaults are swapped, a sort direction is derived, a count or a hash is added. Each function
 * then hands its values to a constant call that holds the request's id and template. The two
 * lookups by aircraft model also pass their result through MapToModel, so their callers get an
 * AircraftSkinsModel instead of the server's record.
 */
#include "game/api/SkinCalls.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"

namespace Api::SkinCalls {

namespace {

using Ids = std::vector<int>;

auto MapToModel() {
  return Map([](const SKINSSHOP::SkinsResult& reply) { return AircraftSkinsModel(reply); });
}

}  // namespace

Observable<SKINSSHOP::SkinsResult> GetSkins(int page, int aircraftID, const std::optional<Ids>& aircraftIDs,
                                            const std::string& from, const std::string& type, bool onlyFree,
                                            const std::string& search, const std::string& orderBy) {
  // The call takes one value more than the function does: `order` is worked out below from
  // `orderBy`.
  static constexpr ServerCall<SKINSSHOP::SkinsResult(int page, int aircraftID, std::optional<Ids> aircraftIDs,
                                                     std::string from, std::string type, bool onlyFree,
                                                     std::string search, std::string orderBy, std::string order)>
      call{"SKINSSHOP_Skins",
           "GET /shop/skin/getSkins/{0}?aircraftId={1|}&aircraftIds={2,}&from={3}&type={4}&onlyFree={5:1}&search={6}"
           "&orderBy={7}&order={8}"};
  // The haul "all" is sent as an empty text, while `from` goes out unchanged. With orderBy "name"
  // the request ends in order=asc, with any other word in order=desc.
  return call(page, aircraftID, aircraftIDs, from, type == "all" ? "" : type, onlyFree, search, orderBy,
              orderBy == "name" ? "asc" : "desc");
}

Observable<AircraftSkinsModel> SkinsByAircraftModelIDs(const Ids& aircraftIDs) {
  // The list is wrapped in an optional that is always set, so an empty list goes in as an empty
  // list and not as an absent one.
  static constexpr ServerCall<SKINSSHOP::SkinsResult(std::optional<Ids> aircraftIDs)> call{
      "SKINSSHOP_SkinsByAircraftID", "GET /shop/skin/getSkins?from=all&aircraftIds={0,}"};
  return call(aircraftIDs) | MapToModel();
}

Observable<AircraftSkinsModel> SkinsByAircraftModelID(int aircraftModelID) {
  return SkinsByAircraft(aircraftModelID) | MapToModel();
}

Observable<SKINSSHOP::AircraftsListResult> AircraftListForModelId(int page, int modelID, bool allowSpam) {
  using Row = ServerCall<SKINSSHOP::AircraftsListResult(int page, int modelID)>;
  // Both rows name the same address and differ only in `unique`. The template turns the arguments
  // round: page 2 of model 7 ends in /7/2.
  static constexpr Row once{"SKINSSHOP_AircraftsList", "GET /shop/skin/getAircraftsForId/{1}/{0}"};
  static constexpr Row often{
      "SKINSSHOP_AircraftsList", "GET /shop/skin/getAircraftsForId/{1}/{0}", "", {.unique = false}};
  return allowSpam ? often(page, modelID) : once(page, modelID);
}

Observable<BaseMessage> ApplySkin(int skinID, bool selectAll, const Ids& aircraftListSelected) {
  // `selectAll` fills two fields in two spellings. The count is the size of the list as passed,
  // whatever `selectAll` says: the ids 4 and 9 give 2.
  static constexpr ServerCall<BaseMessage(int skinID, bool selectAll, Ids selected, std::size_t count)> call{
      "SKINSSHOP_ApplySkin", "POST /shop/skin/apply",
      "skin_id={0}&apply_to_all={1:1}&selectAllBool={1:True}&aircraftsSelectedCount={3}&aircraft_ids[#]={2}"};
  return call(skinID, selectAll, aircraftListSelected, aircraftListSelected.size());
}

Observable<SKINSSHOP::RemovedSkin> Remove(int skinId) {
  static constexpr ServerCall<SKINSSHOP::RemovedSkin(int skinId, std::string hash)> call{
      "SKINSSHOP_RemoveSkin", "POST /shop/skin/remove", "skin_id={0}&hash={1}&removePurchased=true"};
  // The hash is taken over three pieces in this order. For skin 12 and player 34 the last two are
  // "12:" and "34", so the colon belongs to the skin's piece.
  const int airline = Single<API_CV_Info>()._id_player;
  return call(skinId, CVTools::HashStringArray({Single<ConnectionSettings>().liverySigningText,
                                                WriteNumber(skinId) + ":", WriteNumber(airline)}));
}

}  // namespace Api::SkinCalls
