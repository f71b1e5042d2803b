#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/assets/CategoryTextures.h"
#include "game/world/records/Hubs.h"

// What the popups of a frozen hub have in common.

// Which hub it is. A layout has the parts that it wants; for a hub that the world doesn't know they stay empty.
class SubsidiaryHubView : public Component {
 public:
  void Show(int hubId);
  FIELDS(SubsidiaryHubView, Component, _flag, _code, _codeAndCity, _fullName, _airportName, _category)

 private:
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _code;
  Ref<Engine::Label> _codeAndCity;
  Ref<Engine::Label> _fullName;  // code, city and airport
  Ref<Engine::Label> _airportName;
  Ref<HubAndLineCategoryTextureAdapter> _category;
};

namespace SubsidiaryTexts {

Ptr<APIJSON::DUV_WORLD::Airport> AirportOfHub(int hubId);  // may be none

}  // namespace SubsidiaryTexts

// One frame later, when what was folded or unfolded has its size.
Routine RepositionLater(Ref<Engine::Rect> table);
