/*
 * Fills the widgets that tell which hub a popup is about, and folds the details in its layout.
 * Show looks the airport up through AirportOfHub and writes to the parts that the layout has. The
 * details button works alone, and RepositionLater rebuilds a table on the next frame.
 */
#include "game/network/recovery/SubsidiaryViews.h"

#include "game/ui/navigation/BaseControls.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/DUVContainer.h"

COMPONENT(SubsidiaryHubView)

void SubsidiaryHubView::Show(int hubId) {
  const auto airport = SubsidiaryTexts::AirportOfHub(hubId);
  if (!airport) return;
  const std::string& code = airport->IATA();
  const std::string& city = airport->City();
  ShowFlagOf(*airport, *_flag);
  if (_code) _code->SetText(code);
  // With code NCE and city Nice this reads "NCE - Nice"; without a city it is just "NCE", with no
  // dangling dash.
  if (_codeAndCity) _codeAndCity->SetText(city.empty() ? code : code + " - " + city);
  if (_fullName) _fullName->SetText(Format("{0} - {1} - {2}", code, city, airport->Name()));
  if (_airportName) _airportName->SetText(airport->Name());
  if (_category) _category->SetCategoryTexture(airport->Category());
}

namespace SubsidiaryTexts {

Ptr<APIJSON::DUV_WORLD::Airport> AirportOfHub(int hubId) {
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  return hub ? hub->Airport() : nullptr;
}

}  // namespace SubsidiaryTexts

// The table is taken by value, so the coroutine holds its own Ref across the wait.
Routine RepositionLater(Ref<Engine::Rect> table) {
  co_await Frames(1);
  table->RebuildLayout();
}

namespace {

// Shows and hides the details under its row. Its arrow points up while they are shown.
class SubsidiaryMoreDetailsButton : public BaseButton {
  Ref<Engine::Object> _details;
  Ref<Engine::Rect> _arrow;
  FIELDS(SubsidiaryMoreDetailsButton, BaseButton, _details, _arrow)

  void OnClick() override {
    _details->SetActive(!_details->Active());
    // Read after the switch, Active() already gives the new state.
    _arrow->SetScale({1, _details->Active() ? 1.f : -1.f, 1});
  }
};
COMPONENT(SubsidiaryMoreDetailsButton)

}  // namespace
