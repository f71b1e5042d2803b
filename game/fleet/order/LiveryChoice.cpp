/*
 * Fetches the liveries for the models in an order, puts the constructor's skin on lines that have
 * none yet, and lets the player repaint them. Opening the component starts the work: missing
 * models are asked for, their replies are stored by model, and then the default skins are given
 * out. Of the two buttons, one selects a line and the other paints the selected line. They share
 * the free livery counter, so wherever a line gains or loses a skin here, the counter is told as
 * well.
 */
#include "game/fleet/order/LiveryChoice.h"

#include <algorithm>
#include <map>

#include "game/api/ConsumeCalls.h"
#include "game/api/SkinCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/navigation/BaseControls.h"

ASSET(AircraftPurchaseLiveryChoiceSelectedAircraft)
COMPONENT(AircraftPurchaseLiveryChoiceData)

void AircraftPurchaseLiveryChoiceData::OnEnabled() {
  _disposable.Clear();
  // Emptying the dictionary makes the models of the order count as missing again, so Store runs
  // and refills the cleared counter.
  if (_freeVazirudozCounter->IsCleared()) _aircraftSkinsModel.Clear();  // they were those of an order before
  const std::vector<int> modelIds = MissingModels();
  _isLoading.SetValue(!modelIds.empty());
  // Lines added since the last visit may still be unpainted although their model is already
  // stored.
  if (modelIds.empty()) return AssignDefaultLiveries();

  // They have one request id: a call that is made while another one runs would be dropped as its double.
  std::vector<Observable<::AircraftSkinsModel>> calls;
  for (const int id : modelIds) calls.push_back(Api::SkinCalls::SkinsByAircraftModelID(id));
  const auto onReplies = [this, modelIds](const std::vector<::AircraftSkinsModel>& replies) {
    Store(modelIds, replies);
    AssignDefaultLiveries();
    _isLoading.SetValue(false);
  };
  // Nothing was stored, so the same models are still missing at the next OnEnabled and are asked
  // for again.
  const auto onError = [this](const std::exception_ptr&) { _isLoading.SetValue(false); };
  _disposable.Set(WhenAll(calls) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), onReplies, onError));
}

std::vector<int> AircraftPurchaseLiveryChoiceData::MissingModels() const {
  std::vector<int> ids;
  for (const OrderLine& line : _aircraftPurchasePayload->Value().AircraftList()) {
    const int id = line->ModelId();
    // Lines of models 5, 5 and 7 give 5 and 7; with 5 already stored they give 7 alone.
    if (!_aircraftSkinsModel.Contains(id) && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
  }
  return ids;
}

void AircraftPurchaseLiveryChoiceData::Store(const std::vector<int>& modelIds,
                                             const std::vector<::AircraftSkinsModel>& replies) {
  std::vector<int> skinIds;
  std::map<int, std::vector<AircraftSkin>> byModel;
  for (const ::AircraftSkinsModel& reply : replies) {
    for (const AircraftSkin& skin : reply.Skins) {
      skinIds.push_back(skin.ID);
      // Skins are grouped by their own ModelID, not by the reply they came in.
      byModel[skin.ModelID].push_back(skin);
    }
  }
  // This needs at least one reply, which holds because OnEnabled returns early when no model is
  // missing. The first reply's allowance serves for all the models.
  const AircraftSkinVazirudoz& allowance = replies.front().Vazirudoz;
  _freeVazirudozCounter->FillAndReinit(allowance.NumberFreeSkin, skinIds);
  for (const int id : modelIds) {
    // A model without skins gets an empty list here, so it is stored too and no longer counts as
    // missing.
    _aircraftSkinsModel.Set(id, Make<::AircraftSkinsModel>(std::move(byModel[id]), allowance, _freeVazirudozCounter));
  }
}

void AircraftPurchaseLiveryChoiceData::AssignDefaultLiveries() const {
  for (const OrderLine& line : _aircraftPurchasePayload->Value().AircraftList()) {
    const auto* liveries = _aircraftSkinsModel.Find(line->ModelId());
    // A line that is already painted keeps its skin, and its use isn't counted a second time.
    if (line->AircraftSkin() || !liveries || !(*liveries)->ConstructorSkin) continue;
    const AircraftSkin& skin = *(*liveries)->ConstructorSkin;
    _freeVazirudozCounter->IncreaseSkinUsage(skin);
    line->SetSkin(skin);
  }
}

namespace {

class AircraftPurchaseLiveryChoiceAircraftSelectionButton : public BaseButton {
  Ref<AircraftPurchaseLiveryChoiceSelectedAircraft> _selectedElement;
  FIELDS(AircraftPurchaseLiveryChoiceAircraftSelectionButton, BaseButton, _selectedElement)

  void OnClick() override {
    const OrderLine line = GetModelHolder(this).Cast<AircraftPurchaseElementPayload>().Model();
    if (line) _selectedElement->SetSelection(line);
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceAircraftSelectionButton)

class AircraftPurchaseLiveryChoiceSkinSelectionButton : public BaseButton {
  Ref<AircraftPurchaseLiveryChoiceSelectedAircraft> _selectedElement;
  Ref<FreeLiveryCounter> _freeVazirudozCounter;
  FIELDS(AircraftPurchaseLiveryChoiceSkinSelectionButton, BaseButton, _selectedElement, _freeVazirudozCounter)

  // For a moment after another line was selected, the cards are still those of the model before.
  void OnClick() override {
    const OrderLine line = _selectedElement->Value();
    const Ptr<AircraftSkin> skin = GetModelHolder(this).Cast<AircraftSkin>().Model();
    // Without the model check, such a late card would paint the line with a skin of another model.
    if (!line || !skin || skin->ModelID != line->ModelId() || Same(skin, line->AircraftSkin())) return;
    // The old skin's use is given back, so that a repainted line counts for one skin and not for
    // two.
    if (line->AircraftSkin()) _freeVazirudozCounter->DecreaseSkinUsage(*line->AircraftSkin());
    _freeVazirudozCounter->IncreaseSkinUsage(*skin);
    line->SetSkin(*skin);
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSkinSelectionButton)

}  // namespace
