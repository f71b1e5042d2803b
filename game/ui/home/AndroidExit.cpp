/*
 * Takes the back key and gives the press to the first thing that can use it. OnBackKey drops
 * presses while the key is deaf and otherwise starts ManageBack, which waits for locked screens
 * and for screens on their way. It then tries a tooltip, the maintenance game, a running loader
 * and at last CloseWhatIsInFront. CloseDropdown, PopScreen and the like answer true when the press
 * is used up, so the order of the calls decides what closes first.
 */
#include "game/ui/home/AndroidExit.h"

#include <algorithm>

#include "engine/scene/Guard.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Pointer.h"
#include "game/api/OlderRequests.h"
#include "game/api/Orders.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/FiniteLoader.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/home/HomePageLayoutManager.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/popups/CVPopupManager.h"

using Virazaz::Navigation::PopLastResult;

COMPONENT(AndroidExit)

namespace {

struct BackKey {
  // One flag for the whole game, which the static methods reach without an AndroidExit at hand.
  bool disabled = false;
};

constexpr const char* OlderShopPopup = "Shop Popup";

// Closes one list at most and answers whether it did. The custom popup list goes before the other
// dropdowns.
bool CloseDropdown() {
  if (UIPopupListCustom* list = UIPopupListCustom::Current(); list && list->IsShown()) {
    list->CloseSelf();
    return true;
  }
  for (DropdownBase* dropdown : Engine::FindAll<DropdownBase>()) {
    if (!dropdown->IsExpanded().Value()) continue;
    dropdown->Hide();
    return true;
  }
  return false;
}

// The panels of a map wait unseen in their stack, and so does a screen that has led to an older popup. A dialog above
// them is seen all the same.
bool IsBehindAPopup(const ScreenStack& stack) {
  if (ScreenStackExtensions::IsDialogInFront(stack)) return false;
  return !ScreenStackExtensions::FindCover(stack) ||
         (ScreenStackExtensions::IsAnyFullScreenOpened(stack) && GameScreenInstancier::Instance() &&
          !VezududUIScreenOpenUtils::IsScreenInFront());
}

}  // namespace

bool AndroidExit::BackButtonDisabled() { return Single<BackKey>().disabled; }
void AndroidExit::SetBackButtonDisabled(bool disabled) { Single<BackKey>().disabled = disabled; }

// A failed request or a logout switches the key back on, so that a block set before it doesn't
// outlast it.
void AndroidExit::OnCreated() {
  Single<Engine::Pointers>().Back().Add(Lifetime(), [this] { OnBackKey(); });
  CV::API().User.OnHttpError.Add(Lifetime(), [] { SetBackButtonDisabled(false); });
  Connection::OnLogout() | Subscribe(Lifetime(), [] { SetBackButtonDisabled(false); });
  Single<Engine::Rest>().BackKeyIsDeafWhile(Lifetime(), "it is switched off, or busy with the last press",
                                            [this] { return IsDeaf(); });
}

bool AndroidExit::IsDeaf() const {
  // A lesson keeps the key deaf, except while the shop is in the stack, which can then be closed.
  const bool isInLesson = Doors::InTeachingFunnel() && !_shopScreen->IsInStack().Value();
  return Doors::LoadingScreenIsThere() || BackButtonDisabled() || _hasJustTapped || isInLesson ||
         Api::WebRequest::IsOrderUnderWay();
}

void AndroidExit::OnBackKey() {
  if (IsDeaf()) return;
  // Set before the routine starts, so that a second press is dropped while the first one waits.
  _hasJustTapped = true;
  Start(ManageBack());
}

Routine AndroidExit::ManageBack() {
  co_await Until([this] { return !IsLocked() && !VezududUIScreenOpenUtils::IsScreenComing(); });
  if (!Tooltips::TooltipManager::Close() && !Doors::CloseMaintenanceGame()) {
    if (LoaderUtil::AnyLoading()) {
      co_await LeaveLoader();
    } else {
      Engine::Guard(Object(), [this] { CloseWhatIsInFront(); });  // a screen that fails doesn't cost the key
    }
  }
  // The key stays deaf for one more second after the work, whichever branch was taken.
  co_await Seconds(1);
  _hasJustTapped = false;
}

bool AndroidExit::IsLocked() const {
  return std::any_of(_lockedScreenElements.begin(), _lockedScreenElements.end(), [](const Ref<ScreenElement>& element) {
    // A state without a value yet counts as not in the stack. With no locked elements listed, a
    // press doesn't wait here.
    return element->IsInStack().HasValue() && element->IsInStack().Value();
  });
}

// What loads is closed as soon as it is there.
Routine AndroidExit::LeaveLoader() {
  const bool isNewerInFront =
      VezududUIScreenOpenUtils::IsScreenInFront() || ScreenStackExtensions::IsDialogInFront(*_screenStack);
  // A popup still being made gets its return action booked, and the routine waits until it is made
  // and the key is switched on. Otherwise a newer screen or dialog in front is popped, and if
  // there is none or PopScreen declines, the popup manager gets the press.
  if (CVPopupManager::IsCreating()) {
    CVPopupManager::ExecuteReturnButtonActionWhenReady(CVPopupManager::CurrentPopupCreationName());
    co_await Until([] { return !CVPopupManager::IsCreating() && !BackButtonDisabled(); });
  } else if (!isNewerInFront || !PopScreen()) {
    CVPopupManager::BackButtonPressed();
  }
  CloseAllLoaders();
}

void AndroidExit::CloseAllLoaders() { FiniteLoader::StaticEndLoading(0); }

void AndroidExit::CloseWhatIsInFront() {
  // The newer dialogs lie above all else.
  const bool isDialogInFront = ScreenStackExtensions::IsDialogInFront(*_screenStack);
  // With a dialog in front, the micro popup and the help panel are passed over, and the press goes
  // on to PopScreen.
  if (!isDialogInFront && MicroPopup::IsMicroPopupOpen() && !MicroPopup::IsUnderTheShop()) {
    return Doors::GuidedTourInProgress() ? Doors::ConfirmEndOfGuidedTour() : MicroPopup::ReturnButtonUse();
  }
  if (Doors::CancelGuidedObjective() || CloseDropdown()) return;
  if (!isDialogInFront && Doors::CloseHelpPanel()) return;
  if (PopScreen()) return;
  if (CVPopupManager::Instance() && CVPopupManager::Instance()->GetCurrentPopup()) {
    return CVPopupManager::BackButtonPressed();
  }
  CloseOnHomePage();
}

// One that refuses to close has had the press as well.
bool AndroidExit::PopScreen() const {
  const CVPopupManager* popups = CVPopupManager::Instance();
  // False hands the press on to the older popups. That happens while the older shop popup is
  // loaded, when an open popup or overlay covers the stack, and when the stack is empty.
  if (popups && popups->GetLoadedPopup(OlderShopPopup)) return false;
  const bool isPopupOpen = (popups && popups->GetCurrentPopup()) || OverlayPanelManager::IsAnyOverlayOpened();
  if (isPopupOpen && IsBehindAPopup(*_screenStack)) return false;
  return _screenStack->PopLast() != PopLastResult::Empty;
}

void AndroidExit::CloseOnHomePage() {
  // The casts give the three panels one common type for the list. The first open one takes the
  // press.
  for (OverlayPanelManager* panel : {static_cast<OverlayPanelManager*>(LeftOverlayPanelManager::Instance()),
                                     static_cast<OverlayPanelManager*>(RightOverlayPanelManager::Instance()),
                                     static_cast<OverlayPanelManager*>(ShortLeftOverlayPanelManager::Instance())}) {
    if (panel && panel->IsOpen()) return panel->ReturnButtonUsed();
  }
  // The chain stops at the first call that answers true, so one press leaves one thing.
  if (Doors::CloseAircraftSelectionOfMap() || Doors::AskToLeaveMap() || Doors::AskToLeaveLaunchScreen()) return;
  Doors::GuidedTourInProgress() ? Doors::ConfirmEndOfGuidedTour() : HomePageLayoutManager::OpenClosingConfirmation();
}
