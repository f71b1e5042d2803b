#include "game/ui/inputs/Dropdowns.h"

#include "engine/ui/Group.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

struct DropdownTest : LayoutTest {
  void ShowDropdown(const std::string& attributes) {
    dropdown = Show(R"(<object name="Choice" template="layouts/lists/dropdown" options="One, Two, Three" )" + attributes + "/>")
                   ->Get<CustomDropdown>();
    game.Frames(2);
  }
  Engine::Rect& List() const { return Engine::Rect::Of(*dropdown->Object()->FindBelow("Options")); }

  CustomDropdown* dropdown = nullptr;
};

TEST_F(DropdownTest, ChoosesAnOption) {
  ShowDropdown(R"(at="top")");
  EXPECT_EQ(Engine::ReadText("Choice"), "One");
  game.Tap("Choice").Frames(20);
  EXPECT_EQ(List().Object()->Get<Engine::Group>()->Alpha(), 1);
  EXPECT_EQ(List().Height(), 4 * 88);
  game.Tap("Two").Frames(1);
  EXPECT_EQ(dropdown->Value().Value(), 1);
  EXPECT_FALSE(dropdown->IsExpanded().Value());
  EXPECT_EQ(Engine::ReadText("Choice"), "Two");
}

}  // namespace
