/*
 * Fills the short aircraft record from a full profile or from separate values, and finds the hub,
 * model and skin behind its ids. Each lookup goes through a linked record, with a search in
 * DUVContainer as the fallback.
 */
#include "game/world/records/Fleet.h"

#include "game/world/DUVContainer.h"
#include "game/world/records/Aircrafts.h"

namespace APIJSON::DUV_AIRCRAFT {

FIELDS_DEFINED(SimpleAircraftProfile, void, id, as_id, n, w, se, sb, sf, sp, bs, red, rip, up, h_id, al_id)
FIELDS_DEFINED(AircraftsListResult, GLOBAL::BaseMessage, aircraftList, pagination)

SimpleAircraftProfile::SimpleAircraftProfile(const AIRCRAFTS::AircraftProfile& profile)
    : id(profile.id),
      as_id(profile.skins.id),
      n(profile.name),
      w(profile.wear),
      se(profile.seats.eco),
      sb(profile.seats.GetBusiness()),
      sf(profile.seats.first),
      sp(Engine::ToInt32(profile.payload)),
      bs(Engine::ToInt64(profile.benefits)),
      red(profile.rentalEndDate),
      rip(profile.rentalIsPermanent),
      up(Engine::ToInt32(profile.utilization)),
      h_id(profile.hub.id),
      al_id(profile.model.id) {}

// Sets no wear, skin, benefits or lease, so such an aircraft counts as not rented. The given hub
// is also kept as the link; without a hub, the id is 0.
SimpleAircraftProfile::SimpleAircraftProfile(int aircraftId, std::string name, int eco, int business, int first,
                                             double payload, const Ptr<DUV_HUBS::Hub>& hub, int modelId)
    : id(aircraftId),
      n(std::move(name)),
      se(eco),
      sb(business),
      sf(first),
      sp(Engine::ToInt32(payload)),
      h_id(hub ? hub->id : 0),
      al_id(modelId),
      _hub(hub) {}

// Month first and without leading zeros: 5 March 2024 becomes 3/5/2024.
void SimpleAircraftProfile::SetRentEndDate(const ::DateTime& date) { red.date = date.ToString("M/d/yyyy"); }

// An unknown model gives false, and so does a cargo layout with no payload.
bool SimpleAircraftProfile::IsFullCargo() const {
  const auto model = Model();
  return model && model->p >= 1 && se == 0 && sb == 0 && sf == 0 && sp > 0;
}

Ptr<DUV_HUBS::Hub> SimpleAircraftProfile::Hub() const {
  return _hub.Or([this] { return Single<DUVContainer>().GetHubWithId(h_id); });
}

Ptr<DUV_MODEL::Model> SimpleAircraftProfile::Model() const {
  return _model.Or([this] { return Single<DUVContainer>().GetModelWithId(al_id); });
}

Ptr<DUV_SKINS::Skin> SimpleAircraftProfile::Skin() const {
  return _skin.Or([this] { return Single<DUVContainer>().GetSkinWithID(as_id); });
}

}  // namespace APIJSON::DUV_AIRCRAFT
