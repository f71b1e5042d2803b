/*
 * Lists the fields of the aircraft catalogue, searches it by id or by name, and works out a
 * model's category from its take-off distance.
 */
#include "game/world/records/Models.h"

#include <algorithm>

#include "game/world/FindRecord.h"

namespace APIJSON::DUV_MODEL {

FIELDS_DEFINED(Manufacturer, void, id, n)
FIELDS_DEFINED(Model, void, id, n, r, sp, p, td, Manufacturer, mdr, ds, ws, snb)
FIELDS_DEFINED(ModelsListResult, GLOBAL::BaseMessage, modelList)

int Model::Category() const {
  // Bands of 250 metres, the first up to 1250 and the last above 3250.
  constexpr int firstBand = 1250, width = 250;
  // Adding width - 1 rounds up, so each band includes its upper limit: 1250 gives 1, 1251 and 1500
  // give 2, 1501 gives 3 and 3251 gives 10. The clamp catches shorter and longer distances.
  return std::clamp((td - firstBand + width - 1) / width + 1, 1, 10);
}

Ptr<Model> ModelsListResult::GetModelWithId(int id) const { return FindRecord(modelList, &Model::id, id); }

Ptr<Model> ModelsListResult::GetModelWithName(std::string_view name) const {
  return FindRecord(modelList, &Model::n, name);
}

}  // namespace APIJSON::DUV_MODEL
