#pragma once

#include <string>

#include "game/foundation/Engine.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/Footer.h"
#include "game/ui/popups/PopupAnimation.h"
#include "game/ui/popups/PopupOptions.h"

struct CVPopupData;

// The base of all full-screen popups of the older layer. The manager makes one from its template, fills, slides and
// closes it; PopupOpener asks for it by name.
//
//   class BankDetail : public CVPopupStandard {
//     FIELDS(BankDetail, CVPopupStandard, _logo)
//     void InitWithParams(const Parameters& hash) override {
//       CVPopupStandard::InitWithParams(hash);
//       Show(hash.Get<Ptr<Bank>>("bank"));
//     }
//   };
class CVPopup : public Component {
 public:
  using Position = PopupPlace;

  // Both are called again when an open popup is asked for once more.
  virtual void Init() { SetParameters(); }
  virtual void InitWithParams(const Parameters& /*hash*/) { SetParameters(); }
  virtual void SetParameters();
  virtual void StartAfterReset();  // back in front, after the popup over it has closed
  virtual void OnClose();
  virtual void ReturnButtonUse();  // the back key, and the footer's back button

  void Open() { GoMiddle(); }
  void GoBackward();
  void GoForward();
  void GoMiddle();
  Position PopupPosition() const { return _popupPosition; }
  PopupAnimation& GetMoveScript() { return _popupAnimation; }
  void SetAlpha(float alpha);

  // A popup closes itself by this; it may be gone when the handle has ended.
  RoutineHandle Close(PopupClosing options);
  bool IsBeingDestroyed() const { return _isBeingDestroyed; }

  const Ptr<CVPopupData>& Data() const { return _data; }
  void SetData(Ptr<CVPopupData> data) { _data = std::move(data); }

  // What lives as long as the popup is in front.
  Engine::Lifetime& Disposable() { return _disposable; }

  // For the older requests: what the button of the lost connection does, and what happens on an error of HTTP.
  void SetRetryAndUnregisterActions(Action retryCallback, Action unregisterCallback);

  // After a change of the footer, so that it is the same when the popup comes back.
  void UpdateSavedFooters() { _savedFooter = Footer::CurrentChoices(); }

  // The object whose guided tour runs in this popup; null when none does.
  virtual Engine::Object* GetCurrentGuidedTourScreen() const;
  bool IsGuidedTourActiveHere() const { return GetCurrentGuidedTourScreen() != nullptr; }

  FIELDS_DECLARED(CVPopup)  // preventBackDuringGuidedTour, footerStyle

 protected:
  void OnDestroyed() override { Clean(); }

  virtual void SetExitSystem();  // what the header's cross does
  virtual void SetFooter();
  void SetFooterStyle(std::string style) { _footerStyle = std::move(style); }  // for the next SetFooter
  virtual void Clean();

 private:
  friend class PopupAnimation;

  void SetBadConnection();
  void SetHttpError();
  void SetCrashlyticsScreenKey() const;
  void GoTo(Position position);
  void LoadFooter();

  bool _preventBackDuringGuidedTour = false;
  std::string _footerStyle = "default";

  Position _popupPosition = Position::Forward;
  PopupAnimation _popupAnimation;
  Ptr<CVPopupData> _data;
  bool _isBeingDestroyed = false;
  bool _alreadyInit = false;
  Footer::Choices _savedFooter;
  Action _retryCallback;
  Action _unregisterRequestCallback;
  LifetimeSlot _onBadConnection;
  LifetimeSlot _onHttpError;
  Engine::Lifetime _disposable;
};
