/*
 * Test badges write their object's name into one shared list when they are asked to set
 * themselves, and TakeAsked empties that list, so that an expectation sees just the calls since
 * the one before.
 */
#include <gmock/gmock.h>

#include "game/notifications/badges/NotificationBadge.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

struct Asked {
  std::vector<std::string> names;
};

class TestBadge : public NotificationBadge {
 public:
  Action once;
  void SetBadge() override {
    Single<Asked>().names.push_back(Object()->Name());
    // Emptied before it runs, since the action may refresh and so come back here.
    std::exchange(once, {})();
  }
};

TestBadge* NewBadge(const char* name) { return Object::New(name)->Add<TestBadge>(); }
std::vector<std::string> TakeAsked() { return std::exchange(Single<Asked>().names, {}); }

TEST(Badges, LookAtTheirFirstFrameAndAtEachRefresh) {
  GameTest game;
  NewBadge("a");
  TestBadge* hidden = NewBadge("b");
  game.Frames(2);
  EXPECT_THAT(TakeAsked(), ElementsAre("a", "b"));
  hidden->Object()->SetActive(false);
  BadgeList::RefreshBadges();
  EXPECT_THAT(TakeAsked(), ElementsAre("a", "b"));
}

TEST(Badges, MayComeGoAndRefreshInsideARefresh) {
  GameTest game;
  TestBadge* first = NewBadge("a");
  TestBadge* doomed = NewBadge("b");
  NewBadge("c");
  // The inner refresh asks a, c and d. The outer one then goes on to c, without the destroyed b or
  // the new d.
  first->once = [doomed] {
    doomed->Object()->DestroyNow();
    NewBadge("d");
    BadgeList::RefreshBadges();
  };
  BadgeList::RefreshBadges();
  EXPECT_THAT(TakeAsked(), ElementsAre("a", "a", "c", "d", "c"));
}

}  // namespace
