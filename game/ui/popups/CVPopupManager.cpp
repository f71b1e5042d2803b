/*
 * Opens, stacks, slides and closes full-screen popups with routines that run over several frames.
 * A request finds its record by name, passes the checks of TryToCreate and becomes CreatePopup,
 * which moves the front popup aside, loads the bundle unless the popup lives in the scene, and
 * slides the new one in. Closing goes the other way: slide out, OnClose, discard the object, erase
 * the record, bring back the one below. The routines share _isCreating, _popupMoving and
 * _destroyingAll, which decide what is refused or skipped meanwhile. The back of _popupOpenList is
 * the popup in front.
 */
#include "game/ui/popups/CVPopupManager.h"

#include <algorithm>

#include "engine/assets/AssetStore.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Rest.h"
#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/HeaderHandler.h"
#include "game/ui/popups/PopupBackgroundHandler.h"
#include "game/ui/popups/PopupOpener.h"

COMPONENT(CVPopupManager)
COMPONENT(CVPopupManagerLink)
ASSET(PopupList)

namespace {

// Of all managers, whichever scene brings one.
struct PopupEvents {
  Signal<> opened;
  Signal<> closed;
  Signal<> allClosed;
};

// Searches from the back, so of several records with one name the last wins; in the open stack
// that is the one nearest the front.
Ptr<CVPopupData> FindLast(const std::vector<Ptr<CVPopupData>>& records, std::string_view name) {
  const auto found =
      std::find_if(records.rbegin(), records.rend(), [name](const auto& record) { return record->name == name; });
  return found == records.rend() ? nullptr : *found;
}

// A popup that fails in its own code still opens and closes.
void TellClosing(const CVPopupData& record) {
  if (CVPopup* popup = record.GetCVPopup()) Engine::Guard(popup->Object(), [popup] { popup->OnClose(); });
}

}  // namespace

// ---------------------------------------------------------------- The records

CVPopup* CVPopupData::GetCVPopup() const { return popupObject ? popupObject->Get<CVPopup>() : nullptr; }

void CVPopupData::SetPopupAlpha(float alpha) const {
  if (CVPopup* popup = GetCVPopup()) popup->SetAlpha(alpha);
}

std::vector<Ptr<CVPopupData>> PopupList::OfAllFeatures() {
  std::vector<Ptr<CVPopupData>> all;
  for (const std::string& file : Single<Engine::AssetStore>().FilesBelow("popups")) {
    const auto* list = Engine::FindAsset<PopupList>(file);
    // Copies the pointers, not the records, so a popupObject or assetBundle set on a record is
    // seen through the known list and the open stack alike.
    if (list) all.insert(all.end(), list->_list.begin(), list->_list.end());
  }
  return all;
}

// ---------------------------------------------------------------- What is open

void CVPopupManager::OnCreated() {
  SceneSingle<CVPopupManager>::Register(this, Engine::Wins::First);
  _popupList = PopupList::OfAllFeatures();
  // The lambda reads the flags each time it is asked. A routine must reset what it set on every
  // way out; a _popupMoving left at true would also refuse each later opening and closing.
  Single<Engine::Rest>().NotWhile(Lifetime(), "a popup opens or closes",
                                  [this] { return _isCreating || _popupMoving || _destroyingAll; });

  Doors::IsPopupOpen.Open(Lifetime(), &CVPopupManager::IsPopupOpen);
  // What failed on a newer screen leaves the popup below it alone.
  Doors::UsePopupReturnButton.Open(Lifetime(), [] {
    if (!VezududUIScreenOpenUtils::IsScreenInFront()) BackButtonPressed();
  });
  Doors::ClosePopup.Open(Lifetime(), [this] {
    // Tested here although ClosePopup tests again: a close that is refused must not move the
    // guided tour back a step.
    if (VezududUIScreenOpenUtils::IsScreenInFront() || !PopupIsClosable()) return;
    const CVPopup* popup = GetCurrentPopup();
    if (popup && popup->IsGuidedTourActiveHere()) Doors::StepGuidedTourBack();
    ClosePopup();
  });
  Doors::CloseAllPopups.Open(Lifetime(), [] {  // the login has expired: the next player finds nothing open
    OverlayPanelManager::CloseAllOverlays();
    CVPopupManager::CloseAllPopup();
  });
}

// The footer outlasts a popup that closes, and its buttons would still ask that one.
void CVPopupManager::OnLateUpdate() {
  const CVPopup* popup = GetCurrentPopup();
  // Any position but Middle counts, not just a popup on its way out. The value is worked out anew
  // on each call, so no closing routine has to give the touches back.
  const bool isClosing = _destroyingAll || (popup && popup->PopupPosition() != CVPopup::Position::Middle);
  Footer::CatchTouches(!isClosing);
}

Ptr<CVPopupData> CVPopupManager::CurrentPopupData() const {
  return _popupOpenList.empty() ? nullptr : _popupOpenList.back();
}

CVPopup* CVPopupManager::GetCurrentPopup() const {
  return _popupOpenList.empty() ? nullptr : _popupOpenList.back()->GetCVPopup();
}

CVPopup* CVPopupManager::GetPreviousPopup() const {
  return _popupOpenList.size() < 2 ? nullptr : _popupOpenList[_popupOpenList.size() - 2]->GetCVPopup();
}

Ptr<CVPopupData> CVPopupManager::GetPopup(std::string_view name) const { return FindLast(_popupList, name); }
Ptr<CVPopupData> CVPopupManager::GetLoadedPopup(std::string_view name) const { return FindLast(_popupOpenList, name); }

bool CVPopupManager::IsCreating() { return Instance() && Instance()->_isCreating; }
bool CVPopupManager::IsDestroyingPopup() { return Instance() && Instance()->_destroyingAll; }
std::string CVPopupManager::CurrentPopupCreationName() {
  return Instance() ? Instance()->_currentPopupCreationName : "";
}

bool CVPopupManager::IsPopupOpenAndLastPopupIsInMiddle() {
  const CVPopup* popup = Instance() ? Instance()->GetCurrentPopup() : nullptr;
  return popup && popup->PopupPosition() == CVPopup::Position::Middle;
}
// A creation counts as open, so the answer stays true while the bundle loads and the popup slides
// in.
bool CVPopupManager::IsPopupOpen() { return IsPopupOpenAndLastPopupIsInMiddle() || IsCreating(); }

bool CVPopupManager::PopupIsClosable() {
  // A creation that is still loading its bundle doesn't refuse a close; ShowNextInFront deals with
  // that case.
  return Instance() && !Instance()->_popupMoving && !Instance()->_popupOpenList.empty();
}

Signal<>& CVPopupManager::OnPopupOpened() { return Single<PopupEvents>().opened; }
Signal<>& CVPopupManager::OnPopupClosed() { return Single<PopupEvents>().closed; }
Signal<>& CVPopupManager::OnAllPopupsClosed() { return Single<PopupEvents>().allClosed; }

// ---------------------------------------------------------------- Opening

void CVPopupManager::OpenPopup(const std::string& name, bool closeAllBefore) {
  // A popup that is open already is left alone here, wherever it is in the stack;
  // OpenPopupWithParams is the one that initializes it again.
  if (GetLoadedPopup(name) || IsBusyCreating(name)) return;
  TryToCreate(name, {.record = GetPopup(name), .closeAllBefore = closeAllBefore});
}

void CVPopupManager::OpenPopupWithParams(const std::string& name, const Parameters& hash, PopupOpening options) {
  // Comes before the busy check, so new parameters reach an open popup even while another one is
  // being made. It keeps its place in the stack and isn't brought to the front.
  if (const Record open = GetLoadedPopup(name)) {
    if (CVPopup* popup = open->GetCVPopup()) popup->InitWithParams(hash);
    return;
  }
  if (IsBusyCreating(name)) return;
  TryToCreate(name, {GetPopup(name), hash, options.closeAllBefore, options.skipToBackward});
}

void CVPopupManager::RegisterTransitionPopup(std::string_view popupName, Engine::Object& popup) {
  const auto record =
      std::find_if(_popupList.begin(), _popupList.end(), [&](const Record& one) { return one->name == popupName; });
  // For an AlwaysLoaded record this sets the object that IsThere looks for; until then TryToCreate
  // only logs a warning. A name without a record is ignored.
  if (record != _popupList.end()) (*record)->popupObject = &popup;
}

void CVPopupManager::TryToCreate(std::string_view name, Creation creation) {
  // An unknown name arrives here as a null record and is dropped without a log, as is a request
  // during a slide.
  if (_popupMoving || !creation.record) return;
  const CVPopupData& record = *creation.record;
  if (Single<API_CV_Info>().IsInTuto && !record.canOpenInTuto) return;
  if (!record.IsThere()) {
    return Logs::Warning.Warning().Write(Format("The popup \"{0}\" isn't there yet", name));
  }
  // Set before the routine starts, so IsBusyCreating refuses this name from here on, whether or
  // not _isCreating is set yet.
  _currentPopupCreationName = name;
  Start(CreatePopup(std::move(creation)));
}

// Takes the request by value: the routine goes on after its caller has returned, and a reference
// to the caller's parameters would dangle.
Routine CVPopupManager::CreatePopup(Creation creation) {
  const Record record = creation.record;
  _isCreating = true;
  _loaderScreen.Open();
  OverlayPanelManager::CloseAllOverlays();

  if (!_popupOpenList.empty()) {
    co_await MovePopup(CVPopupMovement::LEFT, CurrentPopupData());
    // CloseAllPopupRoutine reads the front record without a null test, so it must not be started
    // on an empty stack.
    if (creation.closeAllBefore && !_popupOpenList.empty()) {  // the last one may have been on its way out
      _openAfterDestroy = true;
      co_await CloseAllPopupRoutine(true);
    }
  }

  if (!record->AlwaysLoaded) {
    co_await LoadPopupAssetBundle(record);
    if (!record->popupPrefab) {
      OnPrefabNotFound(*record);
      co_return;
    }
  }

  // Must follow the mass close above, which ends in HideFrame once the stack is empty; header and
  // footer shown earlier would be hidden again.
  if (!record->canOpenInTuto) MenuHeaderHandler::DisplayHeaderStatic();
  Footer::ShowFooter(true);
  OnPopupOpened()();

  if (!record->AlwaysLoaded) record->popupObject = record->popupPrefab->Copy(ContentRoot.Get());
  // Pushed before the popup is initialized, so code in Init already finds itself as the current
  // popup.
  _popupOpenList.push_back(record);
  if (CVPopup* popup = record->GetCVPopup()) {
    // CloseItself takes the record from Data(), so it has to be set before Init, where a popup may
    // already ask to be closed.
    popup->SetData(record);
    Engine::Guard(popup->Object(), [&] { creation.hash ? popup->InitWithParams(*creation.hash) : popup->Init(); });
  }
  _loaderScreen.Close();

  // With skipToBackward the new popup goes straight aside and ends at alpha 0, as if another one
  // had been opened over it.
  co_await MovePopup(creation.skipToBackward ? CVPopupMovement::LEFT : CVPopupMovement::MIDDLE, CurrentPopupData());
  EndCreation();
  _popupOpened.Next(record);
}

Routine CVPopupManager::LoadPopupAssetBundle(Record record) {
  record->assetBundle = Single<AssetBundleManager>().LoadAssetBundleAsync(record->assetBundleName);
  co_await Until([record] { return record->assetBundle->IsDone(); });
  // CreatePopup tests popupPrefab next; an empty one leads to OnPrefabNotFound instead of a copy.
  record->popupPrefab = record->assetBundle->GetAsset<Engine::Object>(record->assetName);
}

// Nothing was opened yet but the loader. The popup that had made room goes as well: the player starts over.
void CVPopupManager::OnPrefabNotFound(const CVPopupData& record) {
  Doors::ReportException(PopupPrefabNotFoundCustomException(
      Format("Popup name: {0}\nPopup asset bundle: {1}\nPopup prefab: {2}\nAsset Bundle name: {3}", record.assetName,
             record.assetBundle ? "loaded" : "none", "none", record.assetBundleName)));
  // Ends the creation before the popup below is closed, since ShowNextInFront does nothing while
  // _isCreating is set, and the frame would stay up.
  EndCreation();
  _loaderScreen.Close();
  Doors::ShowStandardError(true);
  _popupOpenList.empty() ? HideFrame() : ClosePopup(false);
}

void CVPopupManager::EndCreation() {
  _isCreating = false;
  _currentPopupCreationName.clear();
}

// ---------------------------------------------------------------- Sliding

Routine CVPopupManager::MovePopup(CVPopupMovement movement, Record record) {
  CVPopup* popup = record ? record->GetCVPopup() : nullptr;
  if (!popup) co_return;

  // During a mass close the closing routine holds _popupMoving for its whole length; a single
  // slide that reset it would let new requests in halfway.
  if (!_destroyingAll) _popupMoving = true;
  switch (movement) {
    case CVPopupMovement::LEFT: popup->GoBackward(); break;
    case CVPopupMovement::RIGHT: popup->GoForward(); break;
    case CVPopupMovement::MIDDLE:
      popup->SetAlpha(1);
      popup->GoMiddle();
      break;
  }
  // Waits for a fixed time, not for the animation to report its end. The popup may be destroyed
  // meanwhile, so the alpha is then set through the record, which looks the object up again.
  co_await Seconds(PopupAnimation::TweenDuration);
  if (movement == CVPopupMovement::LEFT) record->SetPopupAlpha(0);
  if (!_destroyingAll) _popupMoving = false;
}

// ---------------------------------------------------------------- Closing

void CVPopupManager::ClosePopup(bool withLoading) {
  if (!PopupIsClosable()) return;
  CVPopupManager& manager = *Instance();
  manager._openAfterDestroy = false;
  manager.Start(manager.DestroyPopup(manager.CurrentPopupData(), withLoading));
}

void CVPopupManager::CloseAllPopup(bool withLoading) {
  if (!PopupIsClosable()) return Logs::Warning.Warning().Write("Close all popups failed");
  Instance()->_openAfterDestroy = false;
  Instance()->Start(Instance()->CloseAllPopupRoutine(withLoading));
}

void CVPopupManager::CloseAllPopupWithoutAnimation(bool animateFirst) {
  if (!PopupIsClosable()) return;
  Instance()->_openAfterDestroy = false;
  Instance()->Start(Instance()->CloseAllPopupWithoutAnimationRoutine(animateFirst));
}

RoutineHandle CVPopupManager::ClosePopupItself(CVPopup& popup, PopupClosing options) {
  return Start(CloseItself(&popup, options));
}

Routine CVPopupManager::DestroyPopup(Record record, bool withLoading) {
  CVPopup* popup = record->GetCVPopup();
  if (popup && popup->IsBeingDestroyed()) co_return;
  // Opens the loader only if none is showing, and remembers it, so that this routine closes just
  // the one it opened itself.
  const bool opensLoader = withLoading && !LoaderUtil::AnyLoading();
  if (opensLoader) _loaderScreen.Open();

  // A record further down the stack is already aside, so it goes without a slide.
  if (record == CurrentPopupData()) co_await MovePopup(CVPopupMovement::RIGHT, record);
  TellClosing(*record);
  co_await Frames(1);
  co_await Discard(record);
  // Until this line GetLoadedPopup still finds the record, so a request for the same name can't
  // make a second copy while the old one is torn down.
  std::erase(_popupOpenList, record);
  co_await Frames(1);
  if (opensLoader) _loaderScreen.Close();
  co_await Frames(1);

  ShowNextInFront(true);
  PopupClosed(record);
}

// Unlike ClosePopup this isn't refused during a slide, and the popup may be anywhere in the stack.
Routine CVPopupManager::CloseItself(Ref<CVPopup> popup, PopupClosing options) {
  if (popup->IsBeingDestroyed()) co_return;
  // Taken at the start because the popup is destroyed further down, while the record is needed to
  // the end.
  const Record record = popup->Data();
  const bool opensLoader = options.withLoading && !LoaderUtil::AnyLoading();
  if (opensLoader) _loaderScreen.Open();

  if (options.withAnimation) co_await MovePopup(CVPopupMovement::RIGHT, record);
  TellClosing(*record);
  co_await Frames(1);
  co_await Discard(record);
  if (opensLoader) _loaderScreen.Close();
  co_await Frames(1);

  // Asked only now, not at the start: another popup may have been pushed on top during the waits,
  // and then the one below must not be brought to the middle.
  const bool wasInFront = record == CurrentPopupData();
  std::erase(_popupOpenList, record);
  ShowNextInFront(wasInFront);
  PopupClosed(record);
}

// The object and what it was loaded from.
Routine CVPopupManager::Discard(Record record) {
  // A popup of the scene keeps its object for the next opening; it only leaves the stack.
  if (record->AlwaysLoaded) co_return;
  record->assetBundle.reset();
  Single<AssetBundleManager>().UnloadAssetBundle(record->assetBundleName);
  if (!record->popupObject) co_return;
  record->popupObject->SetActive(false);
  co_await Frames(1);
  // Tested again because a frame has passed since the object was switched off, and it may be gone
  // by now.
  if (record->popupObject) record->popupObject->Destroy();
  co_await Frames(1);
}

// After one has closed. While another popup opens, it has the frame, and the one below stays aside for it.
void CVPopupManager::ShowNextInFront(bool bringBack) {
  // A mass close gets past this even during a creation: with closeAllBefore the frame is hidden on
  // the empty stack, and CreatePopup shows it again.
  if (_isCreating && !_destroyingAll) return;
  if (_popupOpenList.empty()) return HideFrame();
  if (_destroyingAll || !bringBack) return;
  // Told before the slide starts, so header and footer are set up again by the time the popup
  // arrives.
  if (CVPopup* popup = GetCurrentPopup()) Engine::Guard(popup->Object(), [popup] { popup->StartAfterReset(); });
  Start(MovePopup(CVPopupMovement::MIDDLE, CurrentPopupData()));
}

void CVPopupManager::HideFrame() const {
  if (PopupBackgroundHandler* background = PopupBackgroundHandler::Instance()) background->FadeOut();
  MenuHeaderHandler::CloseHeaderStatic();
  Footer::ShowFooter(false);
}

void CVPopupManager::PopupClosed(const Record& record) const {
  _popupClosed.Next(record);
  OnPopupClosed()();
  // An empty stack is what counts as all closed, so a mass close begun by CreatePopup signals it
  // too, although a new popup follows.
  if (!_popupOpenList.empty() || Doors::MaintenanceGameRuns()) return;
  OnAllPopupsClosed()();
  Doors::LogCurrentMapScreen();
}

// ---------------------------------------------------------------- Closing several

// A deep stack isn't destroyed in one frame: two closes start one after the other, each further one ends before the
// next.
Routine CVPopupManager::CloseAllPopupRoutine(bool withLoading) {
  // The front record decides on the loader for the whole stack. The single closes get false, so it
  // isn't opened once per popup.
  const bool opensLoader = withLoading && CurrentPopupData()->DisplayLoaderWhenClosing;
  if (opensLoader) _loaderScreen.Open();
  _destroyingAll = true;
  _popupMoving = true;

  // Walks over a copy, since each DestroyPopup erases its record from _popupOpenList.
  const std::vector<Record> popups = _popupOpenList;
  std::vector<RoutineHandle> closes;
  for (auto record = popups.rbegin(); record != popups.rend(); ++record) {
    closes.push_back(Start(DestroyPopup(*record, false)));
    // With four open, the fourth and third start a frame apart; the second starts next and is
    // waited for, and only then does the first start.
    if (closes.size() < 3) {
      co_await Frames(1);
    } else {
      co_await closes.back();
    }
  }
  // The first close has a slide to finish and may outlast later ones. The flags may be cleared
  // only when all have ended.
  for (const RoutineHandle& close : closes) co_await close;

  _popupMoving = false;
  _destroyingAll = false;
  if (opensLoader) _loaderScreen.Close();
}

Routine CVPopupManager::CloseAllPopupWithoutAnimationRoutine(bool animateFirst) {
  _destroyingAll = true;
  _popupMoving = true;
  // Only the front popup gets its slide; the loop below then finds a stack without it.
  if (animateFirst) co_await DestroyPopup(CurrentPopupData(), false);
  while (!_popupOpenList.empty()) co_await DestroyPopupWithoutAnimation(CurrentPopupData());
  PopupClosed(nullptr);
  _popupMoving = false;
  _destroyingAll = false;
  Doors::LogCurrentMapScreen();
}

Routine CVPopupManager::DestroyPopupWithoutAnimation(Record record) {
  TellClosing(*record);
  // A popup that stays in the scene is told of the closing and leaves the stack, but keeps its
  // object.
  if (!record->AlwaysLoaded) {
    record->assetBundle.reset();
    Single<AssetBundleManager>().UnloadAssetBundle(record->assetBundleName);
    if (record->popupObject) record->popupObject->Destroy();
    co_await Frames(1);
  }
  std::erase(_popupOpenList, record);
  if (!_popupOpenList.empty()) Start(MovePopup(CVPopupMovement::MIDDLE, CurrentPopupData()));
  PopupClosed(record);
}

// ---------------------------------------------------------------- For the tutorial

void CVPopupManager::CloseTutoPopup() {
  if (!PopupIsClosable()) return;
  Instance()->_openAfterDestroy = false;
  Instance()->Start(Instance()->DestroyTutoPopup());
}

void CVPopupManager::CloseTutoPopup(int nbr) {
  if (!PopupIsClosable()) return;
  Instance()->_openAfterDestroy = false;
  Instance()->Start(Instance()->CloseAllTutoPopupRoutine(nbr));
}

Routine CVPopupManager::DestroyTutoPopup() {
  const Record record = CurrentPopupData();
  CVPopup* popup = record->GetCVPopup();
  if (popup && popup->IsBeingDestroyed()) co_return;

  co_await MovePopup(CVPopupMovement::RIGHT, record);
  TellClosing(*record);
  // Drops the record's handle without calling UnloadAssetBundle, which is where this differs from
  // Discard.
  record->assetBundle.reset();
  if (record->popupObject && !record->AlwaysLoaded) record->popupObject->Destroy();
  std::erase(_popupOpenList, record);
  co_await Frames(1);

  if (!_popupOpenList.empty()) {
    ShowNextInFront(true);
  } else if (!_destroyingAll || !_openAfterDestroy) {
    Footer::ShowFooter(false);
  }
  PopupClosed(record);
}

Routine CVPopupManager::CloseAllTutoPopupRoutine(int nbr) {
  _destroyingAll = true;
  _popupMoving = true;
  // Limited to what is open: 5 asked with 3 open closes 3, and zero or less closes none. With 2 of
  // 3, the first pass leaves the middle popup aside, and the second brings the bottom one back.
  for (int left = std::min(nbr, NPopupsOpened()); left > 0; --left) {
    if (left == 1) _destroyingAll = false;  // the popup below the last one comes back
    co_await DestroyTutoPopup();
  }
  _popupMoving = false;
  _destroyingAll = false;
}

Routine CVPopupManager::DestroyPreviousTutoPopupsIfNeeded() {
  while (_popupOpenList.size() > 1) {
    // Takes the one right below the front each time: of A, B, C it removes B, then A, and C stays.
    // No closed signal is sent for them.
    const Record record = _popupOpenList[_popupOpenList.size() - 2];
    TellClosing(*record);
    if (record->popupObject) record->popupObject->Destroy();
    std::erase(_popupOpenList, record);
    co_await Frames(1);
  }
}

// ---------------------------------------------------------------- Back

void CVPopupManager::BackButtonPressed() {
  if (CVPopup* popup = Instance() ? Instance()->GetCurrentPopup() : nullptr) popup->ReturnButtonUse();
}

void CVPopupManager::ExecuteReturnButtonActionWhenReady(const std::string& name) {
  if (CVPopupManager* manager = Instance()) manager->Start(manager->WaitForPopupToReturnButtonUse(name));
}

Routine CVPopupManager::WaitForPopupToReturnButtonUse(std::string name) {
  // Both tests are needed: _popupMoving is false while the bundle loads, and the name is cleared
  // only after the popup has slid in. A failed creation clears it too; the lookup below then finds
  // no popup unless one exists already.
  co_await Until([&] { return _currentPopupCreationName != name && !_popupMoving; });
  const Record record = GetPopup(name);
  if (CVPopup* popup = record ? record->GetCVPopup() : nullptr) popup->ReturnButtonUse();
}

// ---------------------------------------------------------------- For layouts

void CVPopupManagerLink::OnStart() { SceneSingle<CVPopupManagerLink>::Register(this, Engine::Wins::First); }

void CVPopupManagerLink::OpenPopup(const std::string& popupName, bool closeAllBefore) {
  // The layout must have set manager, as it is used here without a test; Close goes to the manager
  // of the scene instead.
  manager->OpenPopup(popupName, closeAllBefore);
}

void CVPopupManagerLink::OpenPopupWithParams(const std::string& popupName, const Parameters& hash,
                                             PopupOpening options) {
  manager->OpenPopupWithParams(popupName, hash, options);
}

void CVPopupManagerLink::OpenTransitionPopup(std::string catName) {
  // The key is the one CVPopupWithCat::SwitchCat reads to choose its page.
  PopupOpener::HashOpenTransitionPopup({{"catName", catName}});
}
void CVPopupManagerLink::OpenTransitionPopupSecondLevel(std::string catName) {
  PopupOpener::HashOpenTransitionPopupSecondLevel({{"catName", catName}});
}
