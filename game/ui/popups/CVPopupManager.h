#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/CVPopup.h"
#include "game/ui/popups/CVPopupData.h"

enum class CVPopupMovement { LEFT = 0, RIGHT = 1, MIDDLE = 2 };  // aside, away, in front

// Opens, stacks, slides and closes the full-screen popups. One is in front, those below it wait aside. What is asked
// for while a popup opens or slides is dropped, not queued. Callers use PopupOpener.
class CVPopupManager : public Component {
 public:
  static CVPopupManager* Instance() { return SceneSingle<CVPopupManager>::Get(); }  // null when no scene has one

  virtual void OpenPopup(const std::string& name, bool closeAllBefore = false);
  // One that is open already gets the new parameters.
  virtual void OpenPopupWithParams(const std::string& name, const Parameters& hash, PopupOpening options = {});
  // One that lives in the scene from the beginning.
  void RegisterTransitionPopup(std::string_view popupName, Engine::Object& popup);

  // The one in front. All of these are refused while anything slides.
  static void ClosePopup(bool withLoading = false);
  static void CloseAllPopup(bool withLoading = false);
  static void CloseAllPopupWithoutAnimation(bool animateFirst);
  static bool PopupIsClosable();
  RoutineHandle ClosePopupItself(CVPopup& popup, PopupClosing options);  // CVPopup::Close

  // The tutorial's: header, background and bundles stay as they are.
  static void CloseTutoPopup();
  static void CloseTutoPopup(int nbr);
  Routine DestroyPreviousTutoPopupsIfNeeded();

  int NPopupsOpened() const { return static_cast<int>(_popupOpenList.size()); }
  bool PopupMoving() const { return _popupMoving; }
  static bool IsCreating();
  static std::string CurrentPopupCreationName();
  static bool IsDestroyingPopup();
  static bool IsPopupOpen();  // or on its way
  static bool IsPopupOpenAndLastPopupIsInMiddle();

  Ptr<CVPopupData> CurrentPopupData() const;  // the one in front; none when nothing is open
  CVPopup* GetCurrentPopup() const;
  CVPopup* GetPreviousPopup() const;  // the one below it
  Ptr<CVPopupData> GetPopup(std::string_view name) const;
  Ptr<CVPopupData> GetLoadedPopup(std::string_view name) const;  // if it is open

  static void BackButtonPressed();
  // For a back key that comes while the popup is being made.
  static void ExecuteReturnButtonActionWhenReady(const std::string& name);

  // Once the popup has arrived.
  Observable<Ptr<CVPopupData>> PopupOpenedObservable() const { return _popupOpened; }
  // The record may be missing: then several have closed.
  Observable<Ptr<CVPopupData>> PopupClosedObservable() const { return _popupClosed; }
  // Of any manager. The first one comes before the popup is made.
  static Signal<>& OnPopupOpened();
  static Signal<>& OnPopupClosed();
  static Signal<>& OnAllPopupsClosed();

  FIELDS(CVPopupManager, Component, (ContentRoot, "contentRoot"))

 protected:
  void OnCreated() override;

 private:
  void OnLateUpdate() override;

  using Record = Ptr<CVPopupData>;
  struct Creation {
    Record record;
    std::optional<Parameters> hash = {};
    bool closeAllBefore = false;
    bool skipToBackward = false;
  };

  bool IsBusyCreating(std::string_view name) const { return _isCreating || name == _currentPopupCreationName; }
  void TryToCreate(std::string_view name, Creation creation);
  Routine CreatePopup(Creation creation);
  static Routine LoadPopupAssetBundle(Record record);
  void OnPrefabNotFound(const CVPopupData& record);
  void EndCreation();

  Routine MovePopup(CVPopupMovement movement, Record record);
  Routine DestroyPopup(Record record, bool withLoading);
  Routine CloseItself(Ref<CVPopup> popup, PopupClosing options);
  Routine CloseAllPopupRoutine(bool withLoading);
  Routine CloseAllPopupWithoutAnimationRoutine(bool animateFirst);
  Routine DestroyPopupWithoutAnimation(Record record);
  Routine DestroyTutoPopup();
  Routine CloseAllTutoPopupRoutine(int nbr);
  Routine WaitForPopupToReturnButtonUse(std::string name);

  static Routine Discard(Record record);
  void ShowNextInFront(bool bringBack);
  void HideFrame() const;
  void PopupClosed(const Record& record) const;

  Ref<Engine::Object> ContentRoot;
  std::vector<Record> _popupList;
  std::vector<Record> _popupOpenList;  // the one in front is the last
  bool _popupMoving = false;
  LoaderScreen _loaderScreen;
  Subject<Record> _popupClosed;
  Subject<Record> _popupOpened;
  std::string _currentPopupCreationName;
  bool _destroyingAll = false;
  bool _isCreating = false;
  bool _openAfterDestroy = false;
};

// For buttons of the scene's own layout: onClick="#CVPopupManagerLink.Open(Bank)". Pages have no way to it.
class CVPopupManagerLink : public Component {
 public:
  static CVPopupManagerLink* Instance() { return SceneSingle<CVPopupManagerLink>::Registered(); }

  virtual void OpenPopup(const std::string& popupName, bool closeAllBefore = false);
  virtual void OpenPopupWithParams(const std::string& popupName, const Parameters& hash, PopupOpening options = {});
  void Open(std::string popupName) { OpenPopup(popupName); }
  void OpenTransitionPopup(std::string catName);
  void OpenTransitionPopupSecondLevel(std::string catName);
  void Close() { CVPopupManager::ClosePopup(); }

  FIELDS(CVPopupManagerLink, Component, (manager, "manager"))
  OPERATIONS(CVPopupManagerLink, Open, OpenTransitionPopup, OpenTransitionPopupSecondLevel, Close)

 protected:
  void OnStart() override;

 private:
  Ref<CVPopupManager> manager;
};
