#pragma once

#include "game/foundation/utils/Components.h"
#include "game/world/models/Festivities.h"

namespace Events::Festivities::Data {
ENUM_NAMES(FestivitiesEventsType, Santa, Easter)  // for layouts
}

// What the server last said of the season's gifts: FestivitiesEventsDataScriptable::Instance(). None before that, and
// after a logout.
class FestivitiesEventsDataScriptable : public DataAssetSingleton<FestivitiesEventsDataScriptable> {
 public:
  static constexpr const char* AssetPath = "progression/festivities/events";

  using Model = Events::Festivities::Models::FestivitiesEventsDataModel;

  const ReadOnlyProperty<Ptr<Model>>& Data() const { return _data; }
  void SetData(const Model& data) { _data.SetValue(Make<Model>(data)); }  // told even when it says the same
  void Clear() { _data.SetValue(nullptr); }

  FIELDS(FestivitiesEventsDataScriptable, Engine::Asset)

 private:
  Property<Ptr<Model>> _data;
};

using FestivitiesEventsGift = FestivitiesEventsDataScriptable::Model::FestivitiesEventsGift;
