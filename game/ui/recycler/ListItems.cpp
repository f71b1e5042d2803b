#include "game/ui/recycler/ListItems.h"

#include "game/ui/views/View.h"

namespace ViewModels {
namespace {

const ModelEntries stickerEntries(typeid(StickerWithTextViewModel),
                                  {
                                      Entry<&StickerWithTextViewModel::StickerPath>("StickerPath"),
                                      Entry<&StickerWithTextViewModel::StickerSize>("StickerSize"),
                                      Entry<&StickerWithTextViewModel::StickerText>("StickerText"),
                                  });
const ModelEntries doubleEntries(typeid(DoubleViewModel), {
                                                              Entry<&DoubleViewModel::First>("First"),
                                                              Entry<&DoubleViewModel::Second>("Second"),
                                                              Entry<&DoubleViewModel::ViewType>("ViewType"),
                                                              Entry<&DoubleViewModel::StableId>("StableId"),
                                                          });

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
