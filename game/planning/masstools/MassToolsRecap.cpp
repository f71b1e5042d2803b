// From the marks to the server: the question, the recap, and the request.
#include "game/api/ConsumeCalls.h"
#include "game/api/MassToolsCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Strings.h"
#include "game/network/details/ClosedRoutes.h"
#include "game/planning/masstools/MassToolsData.h"
#include "game/planning/masstools/MassToolsPopup.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

// Enabled only while the data above reports at least one modification. A click asks for
// confirmation first, and the recap opens from the answer's callback.
class MassToolsValidateButton : public BasicButton {
  void OnCreated() override {
    BasicButton::OnCreated();
    MassToolsDataAbove(*this).MassToolsDataModified() |
        Subscribe(Lifetime(), [this](bool isModified) { SetEnable(isModified); });
  }

  void OnButtonClicked() override {
    HomePopupManager::Ask("Subscription/Popup/CVC/ValidationTitle", Translation("Popup/MassTools/Confirmation/Content"),
                          [data = Ref(&MassToolsDataAbove(*this))] {
                            // The question can outlast the mass tools, so the callback holds a Ref
                            // and tests it before building the recap from data that may be gone.
                            if (data) OpenRecap(*data);
                          });
  }

  // The payload and the price are both taken here, at the moment of the answer. Their keys and
  // types must match what MassToolsRecapPopup::InitWithParams reads: a DataPayload under "data"
  // and a std::int64_t under "sellingTotalPrice".
  static void OpenRecap(const MassToolsData& data) {
    PopupOpener::HashOpenMassToolsRecapPopup(
        {{"data", data.ToValidationData()}, {"sellingTotalPrice", data.GetProfitFromMassTools()}});
  }
};
COMPONENT(MassToolsValidateButton)

class MassToolsApplyButton : public BasicButton {
 public:
  // The payload is held by value, so what gets sent is what the recap counted. It must be set
  // before a click, which sends whatever is in _data.
  void Init(MassTools::DataPayload data) { _data = std::move(data); }

 private:
  void OnButtonClicked() override {
    // Only a successful reply reaches OnApplied; errors go to the default popup with its retry.
    Api::MassToolsCalls::ApplyMassTools(_data) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(),
                                               [this](const MassTools::Summary& summary) { OnApplied(summary); });
  }

  void OnApplied(const MassTools::Summary& summary) const {
    // A route matches when its id is among the sold ones: with sellLines {12, 15}, route 15 counts
    // 1 and matches, while route 13 counts 0 and stays. An id listed twice would still match.
    ForgetClosedRoutes([this](const auto& route) { return std::ranges::count(_data.sellLines, route.id) > 0; });
    Single<ResourcesContainer>().ActualizeResources();
    RewardPopupManager::ShowMassToolsReward(summary);
    // Closing comes last, since this button sits in one of the popups being closed and its _data
    // is still read above.
    CVPopupManager::CloseAllPopup();
  }

  MassTools::DataPayload _data;
};
COMPONENT(MassToolsApplyButton)

class MassToolsRecapPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    const auto& data = hash.Get<MassTools::DataPayload>("data");
    // The button gets the same payload that InitView counts below, so the recap and the request
    // agree.
    _button->Init(data);
    InitView(data, hash.Get<std::int64_t>("sellingTotalPrice"));
  }

  FIELDS(MassToolsRecapPopup, CVPopupStandard, _titleLabel, _inactiveRouteSoldLabel, _inactiveAircraftSoldLabel,
         _inactiveAircraftMovedLabel, _planningEditedLabel, _planningDeletedLabel, _profitLabel, _button)

 private:
  void InitView(const MassTools::DataPayload& data, std::int64_t sellingTotalPrice) {
    // Shows how many entries a list of marks holds. An empty list is written too, as a count of 0,
    // so no label keeps the text of its prefab.
    const auto count = [](Engine::Label& label, const char* key, const auto& marked) {
      label.SetText(Wording::WithCount(key, std::ssize(marked)));
    };
    _titleLabel->SetText(Wording::WithValue("Popup/MassToolsRecap/Description", MassToolsHubCode(data.hubId)));
    count(*_inactiveRouteSoldLabel, "Popup/MassToolsRecap/InactiveRouteSold", data.sellLines);
    count(*_inactiveAircraftSoldLabel, "Popup/MassToolsRecap/InactiveAircraftSold", data.sellAircrafts);
    count(*_inactiveAircraftMovedLabel, "Popup/MassToolsRecap/InactiveAircraftMoved", data.moveAircrafts);
    count(*_planningEditedLabel, "Popup/MassToolsRecap/PlanningEdited", data.deleteAircraftPlanningsFromLines);
    count(*_planningDeletedLabel, "Popup/MassToolsRecap/PlanningDeleted", data.deleteAircraftAllPlannings);
    // The amount is formatted before it is coloured, so the colour wraps the dollars alone and not
    // the sentence around them.
    const std::string profit = Wording::Dollars(sellingTotalPrice);
    _profitLabel->SetText(
        Wording::WithValue("Popup/MassToolsRecap/Benefit", Zeduzoda::WithColor(profit, CVColors::PositiveNumberColor)));
  }

  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Label> _inactiveRouteSoldLabel;
  Ref<Engine::Label> _inactiveAircraftSoldLabel;
  Ref<Engine::Label> _inactiveAircraftMovedLabel;
  Ref<Engine::Label> _planningEditedLabel;
  Ref<Engine::Label> _planningDeletedLabel;
  Ref<Engine::Label> _profitLabel;
  Ref<MassToolsApplyButton> _button;
};
COMPONENT(MassToolsRecapPopup)

}  // namespace
