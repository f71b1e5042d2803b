/*
 * Brings a screen to the front by its key. Elements of the screens register under their keys while
 * they are enabled; DisplayScreen closes popups until the wanted screen is in front, or else
 * NavigateToScreen closes everything and executes the keyed actions that lead there, one after
 * another. Most steps are routines that wait for popups and screens to settle, because these
 * change over several frames. Such waits may end by time alone, so the state is looked at again
 * after those on which a decision rests.
 */
#include "game/ui/navigation/Navigator.h"

#include <algorithm>

#include "engine/scene/Waiting.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/popups/CVPopupManager.h"

ASSET(Navigator)
FIELDS_DEFINED(Navigator, Engine::Asset, _gameScreensManager, _screenStack, _navigations)

// ---------------------------------------------------------------- What can be pressed on the way

const std::string& FunnelAction::Key() const {
  // Static, because the caller gets a reference that must outlive the call.
  static const std::string none;
  return _key ? _key->Value() : none;
}

void FunnelAction::OnEnabled() {
  if (!Key().empty()) Single<FunnelActionsStorage>().AddRuntimeAction(*this);
}
// The key is read again here, so it must still be the one under which the action was added. An
// action without a key was not added, and removing it does nothing.
void FunnelAction::OnDisabled() { Single<FunnelActionsStorage>().RemoveRuntimeAction(*this); }

void FunnelActionsStorage::AddRuntimeAction(IFunnelAction& action) { _actionsByKey[action.Key()].push_back(&action); }

void FunnelActionsStorage::RemoveRuntimeAction(IFunnelAction& action) {
  const auto actions = _actionsByKey.find(action.Key());
  if (actions == _actionsByKey.end()) return;
  const auto found = std::find(actions->second.begin(), actions->second.end(), &action);
  if (found != actions->second.end()) actions->second.erase(found);
  // No empty list stays in the map, which is why Execute can take back() as soon as it has found
  // the key.
  if (actions->second.empty()) _actionsByKey.erase(actions);
}

// The key is taken by value, since a routine can go on after its caller's string is gone.
Routine FunnelActionsStorage::Execute(std::string key) {
  const auto actions = _actionsByKey.find(key);
  if (actions != _actionsByKey.end()) {
    co_await actions->second.back()->Execute();
  } else {
    Logs::Funnel.Error().Write("Trying to access incorrect button with key: <b>" + key + "</b>");
    co_await Frames(1);
  }
}

namespace {

// Picks the actions of that key that are also a T, in the order in which they were added. The cast
// is dynamic because IFunnelAction and IFunnelNextStepInteractible aren't related: only the
// object's own class may join them.
template <class T>
std::vector<Ref<T>> Those(const std::unordered_map<std::string, std::vector<IFunnelAction*>>& actionsByKey,
                          const std::string& key) {
  std::vector<Ref<T>> found;
  const auto actions = actionsByKey.find(key);
  if (actions == actionsByKey.end()) return found;
  for (IFunnelAction* action : actions->second) {
    if (T* wanted = dynamic_cast<T*>(action)) found.push_back(wanted);
  }
  return found;
}

}  // namespace

std::vector<Ref<IFunnelNextStepInteractible>> FunnelActionsStorage::GetNextStepInteractibleIfExists(
    const std::string& key) const {
  return Those<IFunnelNextStepInteractible>(_actionsByKey, key);
}
std::vector<Ref<FunnelAction>> FunnelActionsStorage::GetFunnelActionIfExists(const std::string& key) const {
  return Those<FunnelAction>(_actionsByKey, key);
}

// ---------------------------------------------------------------- The way to a screen

namespace {

int PopupsOpened() {
  const CVPopupManager* popups = CVPopupManager::Instance();
  return popups ? popups->NPopupsOpened() : 0;
}

// While one slides or is being made, they refuse to be closed.
bool CanCloseAPopupOrNeedNot() {
  return CVPopupManager::PopupIsClosable() || (PopupsOpened() == 0 && !CVPopupManager::IsCreating());
}

// Four things count as movement: a popup that moves, a front popup that is being destroyed, a
// popup being made and a screen that is coming. Without a popup manager the first two can't be the
// case.
bool NothingSlides() {
  const CVPopupManager* popups = CVPopupManager::Instance();
  const CVPopup* inFront = popups ? popups->GetCurrentPopup() : nullptr;
  return !(popups && popups->PopupMoving()) && !(inFront && inFront->IsBeingDestroyed()) &&
         !CVPopupManager::IsCreating() && !VezududUIScreenOpenUtils::IsScreenComing();
}

// The end is fixed when this is called, so each wait has its own three seconds: called at 10, it
// ends at 13 at the latest, even if the condition is still false. The caller isn't told which of
// the two ended it.
auto OrTooLate(std::predicate auto condition) {
  return Until([condition, end = Game::Current().Clock().Time() + Navigator::MaxWaitForChange] {
    return condition() || Game::Current().Clock().Time() >= end;
  });
}

}  // namespace

Navigator& Navigator::Instance() { return *Ref(Engine::TheAsset<Navigator>()); }

// A popup that has no key of its own still covers the screens below it.
bool Navigator::IsInFront(std::string_view key) const {
  const CVPopup* popup = PopupsOpened() > 0 ? CVPopupManager::Instance()->GetCurrentPopup() : nullptr;
  return Single<GameScreensStack>().IsScreenDisplayed(key) &&
         (!popup || popup->Object()->GetDownward<GameScreenView>(true));
}

// Turns changes of the stack, of the opened status and of popups into one stream without values.
// Popups take part only if their manager exists at the time of the call.
Observable<Unit> Navigator::ScreenChanges() const {
  const auto toUnit = Map([] { return Unit(); });
  std::vector changes{Single<GameScreensStack>().OnStackChanged() | toUnit,
                      _gameScreensManager->OpenedStatus().Changes() | toUnit};
  if (const CVPopupManager* popups = CVPopupManager::Instance()) {
    changes.push_back(popups->PopupOpenedObservable() | toUnit);
    changes.push_back(popups->PopupClosedObservable() | toUnit);
  }
  return Merge(changes);
}

Routine Navigator::WaitForScreenReady() const {
  // The steps add up: up to 3 seconds for a change, one fixed step, 0.3 seconds, then the loaders
  // without a limit, and at last up to 3 seconds more until nothing slides.
  co_await First(FirstOf(ScreenChanges(), Timer(Seconds(MaxWaitForChange))));
  co_await First(Engine::EveryFixedStep());
  co_await Seconds(0.3f);
  co_await Until([] { return !LoaderUtil::AnyLoading(); });
  co_await OrTooLate(&NothingSlides);
}

Routine Navigator::DisplayScreen(std::string key) {
  co_await OrTooLate(&NothingSlides);  // a screen that is on its way out is still in the stack
  if (!Single<GameScreensStack>().IsInStack(key)) {
    co_await NavigateToScreen(key);
    co_return;
  }
  // Others may be closing the same popups.
  while (true) {
    // Being in front is checked again below, because this wait also ends when a popup can be
    // closed or when time is up.
    co_await OrTooLate([&] { return IsInFront(key) || CanCloseAPopupOrNeedNot(); });
    if (IsInFront(key)) co_return;
    // Each round must lower this count, or the routine gives up. With two popups over the screen
    // it is 2, then 1, and at 0 the loop is left, unless the screen has come to the front before.
    const int before = PopupsOpened();
    if (before == 0) break;
    CVPopupManager::ClosePopup();
    co_await WaitForScreenReady();
    co_await OrTooLate([&] { return PopupsOpened() < before; });
    if (PopupsOpened() >= before) co_return;  // it can't be closed
  }
  co_await NavigateToScreen(key);  // a side panel or a newer screen covers it
}

Routine Navigator::NavigateToScreen(std::string key) {
  // Everything is closed before the key is looked up, so an unknown key also leads back to the
  // home page.
  co_await CloseAll();
  const auto navigation = std::find_if(_navigations.begin(), _navigations.end(), [&](const Navigation& one) {
    return one._screenKey && one._screenKey->Value() == key;
  });
  if (navigation == _navigations.end()) {
    Logs::Funnel.Warning().Write("Trying to access unknown screen: " + key);
    co_return;
  }
  // In their order, each one finished before the next begins: an element can be found by its key
  // only while it is enabled, which may be the work of the action before it.
  for (const Ref<StringVariable>& action : navigation->_actions) {
    co_await Single<FunnelActionsStorage>().Execute(action->Value());
  }
}

void Navigator::NavigateToScreen(const StringVariable& key, Action afterScreenReached) {
  // The text of the key is copied into the lambda, so the variable needn't outlive this call.
  Engine::FromRoutine([key = key.Value()] { return Instance().DisplayScreen(key); }) |
      TakeUntil(Connection::OnLogout()) | Subscribe(std::move(afterScreenReached));
}

// Closes in turn the micro popup, the side overlay, the full screens and the popups. The first two
// get a fixed pause, the others are watched until they are gone or time is up.
Routine Navigator::CloseAll() {
  if (MicroPopup::IsMicroPopupOpen() && MicroPopup::CurrentPopup()) {
    MicroPopup::CurrentPopup()->Close();
    co_await Seconds(0.25f);
  }
  if (_gameScreensManager->OpenedStatus().Value().SideOverlay) {
    _gameScreensManager->CloseAnySideOverlay();
    co_await Seconds(0.3f);
  }
  const auto isScreenOpen = [this] { return ScreenStackExtensions::IsAnyFullScreenOpened(*_screenStack); };
  if (isScreenOpen()) {
    VirazazExtensions::PopAll(*_screenStack);
    co_await OrTooLate([&] { return !isScreenOpen(); });
  }
  // A popup that is sliding or being made would refuse the call below.
  co_await OrTooLate(&CanCloseAPopupOrNeedNot);
  if (PopupsOpened() == 0) co_return;
  CVPopupManager::CloseAllPopup(true);
  co_await OrTooLate([] { return PopupsOpened() == 0 && !CVPopupManager::Instance()->PopupMoving(); });
}
