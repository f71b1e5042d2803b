/*
 * Switches the home page between its usual layout and the tutorial's, where the map and a
 * background are shown, and the profile and resources start invisible. SetTutoLayout sets the
 * whole state; the other setters then change single parts.
 */
#include "game/tutorials/firstrun/TutoHomepageLayout.h"

#include "game/ui/home/HeaderResources.h"
#include "game/world/AirlineInfo.h"

COMPONENT(TutoHomepageLayout)

namespace {

// What the tutorial shows of the home page is there to be read: it leads nowhere yet.
void ShowToRead(Engine::Group& group, bool display) {
  group.SetAlpha(display ? 1.f : 0.f);
  group.SetCatchesTouches(false);
}

}  // namespace

void TutoHomepageLayout::SetTutoLayout(bool isTuto) {
  SetLayoutDisplay(!isTuto);
  _map->SetShown(isTuto);
  SetBackground(isTuto, false);
  _accessMapButtonPanel->SetActive(!isTuto);
  if (isTuto) {
    // The 0 is never used: stars and picture are set only when the profile is displayed.
    SetProfile(false, 0);
    return SetResources(false);
  }
  _profileWidget->SetShown(true);
  if (Engine::Group* resources = Resources()) resources->SetShown(true);
}

void TutoHomepageLayout::SetBackground(bool display, bool transparentBackground) const {
  _tutoBackground->SetShown(display);
  _transparentBackground->SetShown(transparentBackground);
  if (transparentBackground) _transparentBackground->SetAlpha(_transparentBackgroundAlpha);
}

void TutoHomepageLayout::SetProfile(bool display, int stars) const {
  ShowToRead(*_profileWidget, display);
  if (display) _profilePicture->Initialize(stars, Single<AirlineInfo>().ProfilePicture());
}

void TutoHomepageLayout::SetResources(bool display) {
  if (Engine::Group* resources = Resources()) ShowToRead(*resources, display);
}

Engine::Group* TutoHomepageLayout::Resources() {
  const auto* header = RazezurudResourcesViewAccessor::Instance();
  // The group is looked up once and kept. Until a header exists the result is null, which callers
  // must check, and the next call tries again.
  if (!_resources && header) _resources = header->Object()->GetOrAdd<Engine::Group>();
  return _resources.Get();
}
