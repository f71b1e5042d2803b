#include "engine/ui/Motion.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/recycler/ViewHolder.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

// One of the player's balances on the label of its object. It shakes when it begins to count.
class CurrencyView : public Component {
  CurrencyType _type = CurrencyType::None;
  FIELDS(CurrencyView, Component, _type)

  void OnCreated() override {
    if (_type == CurrencyType::None) return;
    const CurrencyResource& currency = Single<ResourcesContainer>().GetCurrency(_type);
    currency.Displayed() | Subscribe(Lifetime(), [this](std::int64_t value) {
      Object()->Require<Engine::Label>().SetText(CVTools::FormatNumberWithSeparator(static_cast<double>(value)));
    });
    currency.UpdateEvents() | Subscribe(Lifetime(), [this](CurrencyResource::UpdateEvent event) {
      if (event != CurrencyResource::UpdateEvent::Start) return;
      Engine::Rect& rect = Engine::Rect::Of(*this);
      ShakeScale(rect, {0.3f, 0.3f, 0.3f}, 1, 20).OnEnd([&rect] { rect.SetScale(1); });
    });
  }
};
COMPONENT(CurrencyView)

// Like the balances of a header, but it is gone at once when its currency is hidden.
class CurrencyDisplayer : public ResourceView {
  FIELDS(CurrencyDisplayer, ResourceView)

  void Display() override {
    Object()->SetActive(true);
    ResourceView::Display();
  }
  void Hide() override {
    ResourceView::Hide();
    Object()->SetActive(false);
  }
};
COMPONENT(CurrencyDisplayer)

constexpr int NothingSelected = -1;

class ResetSelectedHubDataRazezurudButton : public RazezurudButton {
  FIELDS(ResetSelectedHubDataRazezurudButton, RazezurudButton)
  void ClickAction() override { Single<DataFlowManager>().SelectedHubId = NothingSelected; }
};
COMPONENT(ResetSelectedHubDataRazezurudButton)

class ResetSelectedRouteDataRazezurudButton : public RazezurudButton {
  FIELDS(ResetSelectedRouteDataRazezurudButton, RazezurudButton)
  void ClickAction() override { Single<DataFlowManager>().SelectedRouteId = NothingSelected; }
};
COMPONENT(ResetSelectedRouteDataRazezurudButton)

}  // namespace
