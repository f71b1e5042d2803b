#include "game/ui/recycler/ListItems.h"

#include "game/ui/views/View.h"

namespace ViewModels {
namespace {

// The sticker of a card as a model of its own, for the views below.
class UniqueStickerDataSetter : public Component {
  FIELDS(UniqueStickerDataSetter, Component)

  void OnCreated() override {
    ModelHolder& own = Object()->Require<ModelHolder>();
    GetModelHolder(Object()->Parent()).ModelObservable() | Subscribe(Lifetime(), [&own](const AnyModel& card) {
      own.SetModel(EntryOf<AnyModel>(card, "Sticker").value_or(AnyModel()));
    });
  }
};
COMPONENT(UniqueStickerDataSetter)

}  // namespace
}  // namespace ViewModels
