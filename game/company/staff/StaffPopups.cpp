#include "game/company/staff/StaffPopups.h"

#include "game/ui/popups/CVPopupManager.h"

namespace StaffPopups {
namespace {

Routine CloseUntil(CVPopupManager& manager, std::string popupName, Action then) {
  LoaderScreen loader;
  loader.Open();
  co_await Until([&] { return !manager.PopupMoving() && !CVPopupManager::IsCreating(); });
  const auto isInTheWay = [&](const CVPopup* popup) {
    return popup && !popup->IsBeingDestroyed() && manager.GetLoadedPopup(popupName) && popup->Data()->name != popupName;
  };
  // Those between go first and unseen, so that there is one slide.
  while (isInTheWay(manager.GetCurrentPopup()) && isInTheWay(manager.GetPreviousPopup())) {
    co_await manager.GetPreviousPopup()->Close({});
  }
  loader.CloseAll();
  if (isInTheWay(manager.GetCurrentPopup())) co_await manager.GetCurrentPopup()->Close({.withAnimation = true});
  if (then) then();
}

}  // namespace

Level* FindLevel(Domain& domain, int level) {
  return level >= 0 && level < std::ssize(domain.levels) ? &domain.levels[static_cast<std::size_t>(level)] : nullptr;
}

void ReturnTo(const std::string& popupName, Action then) {
  CVPopupManager& manager = *Ref(CVPopupManager::Instance());
  manager.Start(CloseUntil(manager, popupName, std::move(then)));
}

}  // namespace StaffPopups
