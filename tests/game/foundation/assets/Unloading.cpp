/*
 * Unloads a bundle while a shown list still refers to a row from it, and checks after two frames
 * that the row is alive, since a component's field holds it.
 */
#include "engine/assets/Bundle.h"
#include "engine/assets/Layout.h"
#include "tests/support/GameTest.h"

namespace {

class RowMaker : public Component {
 public:
  Ref<Engine::Object> row;
  FIELDS(RowMaker, Component, row)
};
COMPONENT(RowMaker)

TEST(Unloading, LeavesWhatALivingScreenUses) {
  GameTest game;
  game.AddAsset("shop/row", "<object/>").AddAsset("shop/list", "<object><RowMaker row='shop/row'/></object>");
  const Object* list = Engine::ShowLayout("shop/list");
  Engine::Bundle("shop").Unload();
  game.Frames(2);
  EXPECT_TRUE(list->Require<RowMaker>().row);
}

}  // namespace
