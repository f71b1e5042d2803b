// A sample beside the layout of an aircraft popup stands for the parameters that it is opened with.
#include "game/ui/popups/CVPopup.h"
#include "game/ui/views/Samples.h"
#include "game/world/records/Aircrafts.h"

namespace {

// Holds the two records from which SampledPopup derives the whole set of parameters.
struct AircraftPopupSample {
  APIJSON::AIRCRAFTS::AircraftProfile profile;
  APIJSON::AIRCRAFTS::Data discountData;
  FIELDS(AircraftPopupSample, void, profile, discountData)
};
const SampleModel aircraftPopupSample("AircraftPopupSample", &MakeSample<AircraftPopupSample>);

class SampledPopup : public Component {
  FIELDS(SampledPopup, Component)

  void OnStart() override {
    const auto* holder = Object()->GetUpward<ModelHolder>();
    // Without a holder further up, or with a model of another type, the sample is null and the
    // popup is left alone.
    const auto sample = holder ? holder->Model().As<AircraftPopupSample>() : nullptr;
    if (!sample) return;
    const auto& [profile, discountData] = *sample;
    const APIJSON::AIRCRAFTS::Aircraft& model = profile.model;
    auto& popup = Object()->Require<CVPopup>();
    // The keys must match those that the popup reads. For AircraftPurchaseConfirmation they cover
    // all that its InitWithParams asks for: liveryPrice can be left out because unlockLivery is
    // false. With a quantity of 1 the subtotal is simply the final price of the model, and a
    // variable rate of 0 leaves it unchanged.
    popup.InitWithParams({{"profile", profile},
                          {"aircraft", model},
                          {"hubId", -1},
                          {"discountData", discountData},
                          {"modelName", model.name},
                          {"aircraftName", profile.name},
                          {"quantity", 1},
                          {"aircraftPrice", model.price},
                          {"promoPercentage", model.price.promoPercentage},
                          {"variableDiscountRate", 0.0},
                          {"hasLicense", model.hasLicence},
                          {"aircraftCVCPrice", model.price.zuredod},
                          {"unlockLivery", false},
                          {"skinName", profile.skins.name},
                          {"skinPath", profile.skins.picturePath}});
    // Opened only after InitWithParams, so the labels are already filled.
    popup.Open();
  }
};
COMPONENT(SampledPopup)

}  // namespace
