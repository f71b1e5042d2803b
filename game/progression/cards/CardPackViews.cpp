// What a tile shows of its pack, and how it is opened.
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Callbacks.h"
#include "game/progression/cards/CardPackTile.h"
#include "game/ui/controls/Layouts.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/controls/UIGauge.h"

namespace {

using APIJSON::OLD_SHOP::CARDHOLDER::CardHolder;

// Base of the views that redraw themselves from the pack. It listens from its creation for its
// whole life, and leaves to the derived view what to draw and how many frames to wait. Models that
// follow one another within that wait lead to one redraw, with the last of them.
class CardPackDataObserverView : public Component {
 protected:
  // Asked once, in OnCreated, so a view cannot change its delay later.
  virtual int FrameDelayed() const { return 1; }
  virtual void OnDataChanged(const CardHolder& pack) = 0;

  void OnCreated() override {
    GetModelObservableNotNull<CardHolder>(this) | Debounce(Frames(FrameDelayed())) |
        Subscribe(Lifetime(), [this](const Ptr<CardHolder>& pack) { OnDataChanged(*pack); });
  }
};

// Counts down to the pack's end date and hides the gauge when there is nothing to count.
class CardPackCountdownView : public CardPackDataObserverView, public ICountdownDisplayer {
  Ref<Engine::Label> _label;
  Ref<UIGauge> _gauge;
  FIELDS(CardPackCountdownView, Component, _label, _gauge)

  void OnCreated() override {
    // Hides the gauge until the first pack arrives; the base then subscribes, so this has to come
    // first.
    OnCountdownExpires();
    CardPackDataObserverView::OnCreated();
  }
  void OnDataChanged(const CardHolder& pack) override {
    const DateTime now = Single<ServerTime>().Time();
    if (!pack.HasEndDate() || pack.GetEndDateTime() <= now) {
      // The countdown of an earlier pack would otherwise go on writing into the label.
      CountdownDisposable().Clear();
      return OnCountdownExpires();
    }
    _gauge->Object()->SetActive(true);
    // Without a start date the gauge measures from now, so it begins its run with this model.
    CountdownUtils::StartCountdownWithGauge(*this, Ref<IGauge>(_gauge.Get()), pack.GetStartDate().value_or(now),
                                            pack.GetEndDateTime());
  }

  void OnCountdownTick(TimeSpan timeLeft) override { _label->SetText(Wording::TimeLeft(timeLeft)); }
  void OnCountdownExpires() override { _gauge->Object()->SetActive(false); }
};
COMPONENT(CardPackCountdownView)

// Until the tile shows the pack as available, the gauge says that the wait is over.
class CardPackGaugeABTestingView : public CardPackDataObserverView {
  Ref<Engine::Object> _gaugeObject;
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _countdownLabel;
  FIELDS(CardPackGaugeABTestingView, Component, _gaugeObject, _title, _countdownLabel)

  int FrameDelayed() const override { return 4; }
  // Comes four frames after the model, three later than a view with the default delay, so what it
  // sets follows what they have set.
  void OnDataChanged(const CardHolder& pack) override {
    _gaugeObject->SetActive(true);
    // The title goes with a running wait and is hidden once the pack is available.
    _title->Object()->SetActive(!pack.isAvailable);
    if (pack.isAvailable) ShowCompleted();
  }
  void OnStart() override {
    GetModelObservableNotNull<CardHolder>(this) | Where([](const Ptr<CardHolder>& pack) {
      return pack->HasEndDate();
    }) | SwitchMap([](const Ptr<CardHolder>& pack) {
      // One second past the end, so an end at 12:00:00 is answered at 12:00:01, when a countdown
      // to the same end has run out. ShowCompleted then switches the gauge object on again. A
      // newer pack with an end date replaces the wait.
      return DueTimeObservable(pack->GetEndDateTime().AddSeconds(1), false);
    }) | Subscribe(Lifetime(), [this] { ShowCompleted(); });
  }
  void ShowCompleted() {
    _gaugeObject->SetActive(true);
    _title->Object()->SetActive(false);
    _countdownLabel->SetText(Translation("BaseTranslation/Completed"));
  }
};
COMPONENT(CardPackGaugeABTestingView)

class CardPackRaysVisibilityView : public CardPackDataObserverView {
  // The view switches off its own object and must still hear of the next pack to come back. Its
  // subscription therefore hangs on its lifetime and not on being enabled.
  FIELDS(CardPackRaysVisibilityView, Component)
  void OnDataChanged(const CardHolder& pack) override { Object()->SetActive(pack.isAvailable); }
};
COMPONENT(CardPackRaysVisibilityView)

class CardPackUpdateLabelView : public CardPackDataObserverView {
  FIELDS(CardPackUpdateLabelView, Component)
  void OnDataChanged(const CardHolder& pack) override {
    // Availability is asked first, so a pack that is not available never reads Free or Open here.
    const char* key = !pack.isAvailable ? "Unavailable" : pack.isFree ? "Free" : "Open";
    Object()->Require<Engine::Label>().SetText(Translation(std::string("BaseTranslation/") + key));
  }
};
COMPONENT(CardPackUpdateLabelView)

class EconomicalCardPackLayoutsHandler : public CardPackDataObserverView {
  // One of the two is shown for each pack and neither is hidden here; that is left to LoneLayout.
  Ref<LoneLayout> _noAdsLayout;
  Ref<LoneLayout> _unavailableLayout;
  FIELDS(EconomicalCardPackLayoutsHandler, Component, _noAdsLayout, _unavailableLayout)
  void OnDataChanged(const CardHolder& pack) override {
    pack.isAvailable ? _noAdsLayout->Show() : _unavailableLayout->Show();
  }
};
COMPONENT(EconomicalCardPackLayoutsHandler)

class ShopPurchasableCardPackLayoutsHandler : public Component {
  Ref<LoneLayout> _defaultLayout;
  Ref<LoneLayout> _promotionLayout;
  FIELDS(ShopPurchasableCardPackLayoutsHandler, Component, _defaultLayout, _promotionLayout)

  void OnCreated() override {
    // One source for two subscriptions: the first picks the layout as each pack arrives, the
    // second goes back to the default when the promotion runs out. There is no delay in frames,
    // unlike in the views above.
    const auto packs = GetModelObservableNotNull<CardHolder>(this);
    packs | Subscribe(Lifetime(), [this](const Ptr<CardHolder>& pack) {
      pack->IsInPromo() ? _promotionLayout->Show() : _defaultLayout->Show();
    });
    // Packs without a running promotion are left out, as they have no end to wait for. The layout
    // then changes on time without a new model having to arrive.
    packs | Where([](const Ptr<CardHolder>& pack) { return pack->promoEndDate && !pack->PromoIsFinished(); }) |
        SwitchMap(
            [](const Ptr<CardHolder>& pack) { return DueTimeObservable(pack->promoEndDate.GetDateTime(), false); }) |
        Subscribe(Lifetime(), [this] { _defaultLayout->Show(); });
  }
};
COMPONENT(ShopPurchasableCardPackLayoutsHandler)

// ---------------------------------------------------------------- Buttons of a tile

class NoAdsCardPackActionView : public Component {
  FIELDS(NoAdsCardPackActionView, Component)

  Ref<Engine::Button> _button;
  Ref<ShopPurchasableCardPack> _shopPurchasable;

  void OnCreated() override {
    // Both are looked for above this object, so the view has to sit inside a tile and below a
    // button.
    _button = &Object()->RequireUpward<Engine::Button>(true);
    _shopPurchasable = &Object()->RequireUpward<ShopPurchasableCardPack>(true);
  }
  void OnEnabled() override {
    // Done at each enabling and not once at creation, so the view that is being shown claims the
    // click. The action holds the tile, not this view, and goes straight to the details.
    Razezuruds::SetOnClick(*_button, [tile = _shopPurchasable] { tile->ShowCardPackDetails(); });
  }
};
COMPONENT(NoAdsCardPackActionView)

class RewardedCardPackActionView : public RazezurudButton {
  FIELDS(RewardedCardPackActionView, RazezurudButton)

  Ref<ShopPurchasableCardPack> _shopPurchasable;

  void OnCreated() override {
    // The base sets itself up first; the tile is looked up afterwards, before a click can need it.
    RazezurudButton::OnCreated();
    _shopPurchasable = &Object()->RequireUpward<ShopPurchasableCardPack>(true);
  }
  // Opens the same popup as the other button, where the player goes on to get the pack.
  void ClickAction() override { _shopPurchasable->ShowCardPackDetails(); }
};
COMPONENT(RewardedCardPackActionView)

}  // namespace
