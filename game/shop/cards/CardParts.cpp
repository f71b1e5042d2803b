#include "engine/ui/Pointer.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/ui/views/View.h"

namespace {

// Hands the two cards of a row to its halves.
class DoubleViewModelDataSetter : public Component {
  Ref<ModelHolder> _upModelHolder;
  Ref<ModelHolder> _downModelHolder;
  FIELDS(DoubleViewModelDataSetter, Component, _upModelHolder, _downModelHolder)

  void OnEnabled() override {
    GetModelObservable(this) | Subscribe(EnabledLifetime(), [this](const AnyModel& row) {
      if (!row) return;
      _upModelHolder->SetModel(EntryOf<AnyModel>(row, "First").value_or(AnyModel()));
      _downModelHolder->SetModel(EntryOf<AnyModel>(row, "Second").value_or(AnyModel()));
    });
  }
};
COMPONENT(DoubleViewModelDataSetter)

// On the question that lies over a card: its buttons come where the price was, and the second tap of a double one must
// not spend money.
class PurchaseQuestion : public Component {
  void OnEnabled() override {
    auto& pointers = Single<Engine::Pointers>();
    pointers.AddTapGuard(EnabledLifetime(), [this, &pointers](Engine::Object& touched) {
      return pointers.Current()->taps > 1 && touched.IsChildOf(Object());
    });
  }
};
COMPONENT(PurchaseQuestion)

}  // namespace
