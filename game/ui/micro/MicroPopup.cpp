/*
 * Runs the small popups from opening to closing and keeps the shared list of those on screen. Open
 * activates the root, appends an entry to the list and starts the animation. The closing methods
 * play or skip the animation out and end in EndOpening, which runs the remaining close actions at
 * once, while the entry leaves the list only when the root is switched off. So IsOpenProperty
 * turns false when the closing begins, IsOpen and CurrentPopup later. The subclasses with buttons
 * override the closing methods to clear their button actions first.
 */
#include "game/ui/micro/MicroPopup.h"

#include <algorithm>

#include "engine/scene/Rest.h"
#include "engine/ui/Motion.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/SceneNames.h"

using Engine::Ease;

COMPONENT(MicroPopup)
COMPONENT(OneChoiceMicroPopup)
COMPONENT(TwoChoicesMicroPopup)

FIELDS_DEFINED(MicroPopup, Component, (RootObject, "root"), (BackgroundWidget, "background"),
               (BackgroundWidgetButton, "backgroundButton"), (CloseWidget, "close"), (CloseWidgetButton, "closeButton"),
               _sprite, _spriteParent, (HeaderInfo, "headerInfo"), (ContentUILabel, "content"),
               backgroundShouldTakeWholeScreen, _guidedTourParentScreen, _scaleInVector, _scaleOutVector)

// ---------------------------------------------------------------- The open ones

namespace {

// Records what lay below at the moment of opening. wasOverPopup tells an associatedPopup that has
// since gone from one that was never there.
struct OpenPopupInfo {
  Ref<MicroPopup> microPopup;
  Ref<CVPopup> associatedPopup;
  bool wasOverPopup = false;
  bool wasOverShop = false;
};

// The one in front is the last.
struct OpenMicroPopups {
  std::vector<OpenPopupInfo> list;

  // Takes out every entry of the popup, as one that is opened again while it fades out is listed
  // twice. Without an entry nothing happens, so DisableRoot and OnDestroyed can both lead here.
  void Remove(const MicroPopup* popup) {
    std::erase_if(list, [popup](const OpenPopupInfo& info) { return info.microPopup.Get() == popup; });
  }
};

std::vector<OpenPopupInfo>& CurrentPopups() { return Single<OpenMicroPopups>().list; }

CVPopup* FullScreenPopupInFront() {
  const CVPopupManager* manager = CVPopupManager::Instance();
  return manager ? manager->GetCurrentPopup() : nullptr;
}

bool IsShopOpen() { return SceneManagerUtils::IsSceneOpened(SceneNames::Shop); }

}  // namespace

MicroPopup* MicroPopup::CurrentPopup() {
  return CurrentPopups().empty() ? nullptr : CurrentPopups().back().microPopup.Get();
}
CVPopup* MicroPopup::AssociatedPopup() {
  return CurrentPopups().empty() ? nullptr : CurrentPopups().back().associatedPopup.Get();
}
// Opened over popup A, it no longer counts once B is in front, unless A has moved to Forward or is
// gone. Opened over none, it counts as long as no full-screen popup is in front. Without a manager
// for those, any current one counts.
bool MicroPopup::IsMicroPopupOpen() {
  if (!CurrentPopup()) return false;
  const CVPopup* below = AssociatedPopup();
  // A reward comes while its popup is on the way out, and then lies over the next one. A menu that has left lives on.
  const bool hasOutlivedItsPopup =
      CurrentPopups().back().wasOverPopup && (!below || below->PopupPosition() == CVPopup::Position::Forward);
  return !CVPopupManager::Instance() || hasOutlivedItsPopup || below == FullScreenPopupInFront();
}
// One that was opened while the shop was already there lies over it, and so never counts as under
// it.
bool MicroPopup::IsUnderTheShop() { return CurrentPopup() && !CurrentPopups().back().wasOverShop && IsShopOpen(); }
void MicroPopup::ReturnButtonUse() {
  if (MicroPopup* popup = CurrentPopup()) popup->BackAction();
}

// ---------------------------------------------------------------- Its life

void MicroPopup::OnCreated() {
  // The search for both buttons depends on the cross alone: a layout that names the cross must
  // name the background's button too.
  if (!CloseWidgetButton) InitBackgroundAndCloseButtons();
  if (CloseWidgetButton) CloseWidgetButton->Clicked().Add(Lifetime(), [this] { OnPlayerCloses(); });
  // A press while it opens is the second half of a double tap on the button that has opened it.
  for (Engine::Button* button : RootObject->GetAllDownward<Engine::Button>(true)) {
    // The hook may outlast the popup, hence the Ref: with the popup gone, the press is let
    // through.
    button->SetPressHook([self = Ref(this)] { return !self || !self->_animationSequence.Running(); });
  }
  if (!BackgroundWidgetButton) return;
  BackgroundWidgetButton->Clicked().Add(Lifetime(), [this] { OnPlayerCloses(); });
}

// A second tap while it opens or fades out is none.
void MicroPopup::OnPlayerCloses() {
  if (_isOpenProperty.Value() && !_animationSequence.Running()) Close();
}

// A popup opened before its start stays open here, since Open has already made the root active.
void MicroPopup::OnStart() { _isOpenProperty.SetValue(RootObject->Active()); }

// Close actions don't run here. The entry must go, or a dead popup could stay the last in the list
// and hide the live ones from CurrentPopup.
void MicroPopup::OnDestroyed() {
  Clean();
  Single<OpenMicroPopups>().Remove(this);
}

void MicroPopup::InitBackgroundAndCloseButtons() {
  if (BackgroundWidget) BackgroundWidgetButton = BackgroundWidget->Object()->GetDownward<Engine::Button>(true);
  if (CloseWidget) CloseWidgetButton = CloseWidget->Object()->GetDownward<Engine::Button>(true);
}

// ---------------------------------------------------------------- Opening

void MicroPopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  _isOpenProperty.SetValue(true);
  InitializePopup(overrideTitleTranslationKey, spriteName);

  // With the current key Hub, the class name MicroPopup and the specific key Sell this gives
  // Hub_MicroPopup-Sell. The specific key must be set before Open, and Close clears it.
  std::string screen = Format("{0}_{1}", CrashlyticsCustomKeys::GetCurrentScreenKey(), Class().name);
  if (!IsBlank(_microPopupSpecificKey)) screen += "-" + _microPopupSpecificKey;
  CrashlyticsCustomKeys::SetScreenKey(screen);

  AnimatePopupOpening();
  Start([this]() -> Routine {
    co_await WaitBeforeShowGuidedTour();
    Doors::ResumeGuidedTour(*Object());
  });
}

void MicroPopup::InitializePopup(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  RootObject->SetActive(true);
  // What lies below is noted once, now; IsMicroPopupOpen and IsUnderTheShop compare it later with
  // what they find then.
  CurrentPopups().push_back({this, FullScreenPopupInFront(), FullScreenPopupInFront() != nullptr, IsShopOpen()});
  ShowPicture(spriteName);
  if (!overrideTitleTranslationKey.empty()) UpdateTitleTranslationKey(overrideTitleTranslationKey);
  HeaderInfo.ApplyHeader();
  if (backgroundShouldTakeWholeScreen) CoverScreen();
}

// Picture and text exclude each other, and both are switched at each opening, so that nothing
// stays from the last one. A layout without the picture or its parent leaves the text alone.
void MicroPopup::ShowPicture(const std::string& spriteName) {
  if (!_sprite || !_spriteParent) return;
  const bool hasPicture = !IsBlank(spriteName);
  _spriteParent->SetActive(hasPicture);
  ContentUILabel->Object()->SetActive(!hasPicture);
  if (!hasPicture) return;
  CVTools::ApplySprite(*_sprite, spriteName);
  _sprite->SetNaturalSize();
}

// Wherever the popup stands, and with something to spare for what moves.
void MicroPopup::CoverScreen() {
  const Engine::UICanvas* canvas = BackgroundWidget->Rect().RootCanvas();
  if (!canvas) return;
  const Engine::Rect& screen = canvas->Rect();
  Engine::Rect& background = BackgroundWidget->Rect();
  background.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  // A canvas of 1000 by 600 gives 2010 by 1210, which is 505 to spare on the left and right and
  // 305 above and below.
  background.SetSize(screen.Size() * 2 + Vector2(10, 10));
  background.SetPosition(screen.Position());
}

void MicroPopup::AnimatePopupOpening() {
  Engine::Rect& box = Engine::Rect::Of(*RootObject);
  box.SetScale(_scaleInVector);
  BackgroundWidget->SetAlpha(0);
  // Touches are caught from the start, though the background is still transparent, so that none
  // reaches what lies below.
  BackgroundWidget->SetCatchesTouches(true);
  Single<Engine::Rest>().Stir();  // its tweens say so only from the next frame on

  Engine::Sequence sequence(Lifetime());
  sequence.Then(ScaleTo(box, 1, ScaleInDuration).With(Ease::OutBack));
  sequence.Together(FadeTo(*BackgroundWidget, 0.7f, FadeDuration).With(Ease::InOutQuad));
  if (CloseWidget) sequence.Together(FadeTo(*CloseWidget, 1, FadeDuration).With(Ease::InOutQuad));
  // The closing sequence may still be running when a close action opens the popup again. Left
  // alive, it would switch off the root that has just been opened.
  _animationSequence.Kill();
  _animationSequence = sequence.Play();
}

Routine MicroPopup::WaitBeforeShowGuidedTour() { co_await Frames(1); }

void MicroPopup::UpdatePopupContentLabel(std::string_view content) {
  ContentUILabel->SetText(EmojiConstants::FormatOldEmojisToNews(content));
}
// Goes through the virtual method for ready texts, so a subclass that overrides that one gets
// translated texts too.
void MicroPopup::UpdatePopupContentLabelWithKey(std::string_view contentKey) {
  UpdatePopupContentLabel(Translation(contentKey));
}

// ---------------------------------------------------------------- Closing

void MicroPopup::Close() {
  EnableManualClose();
  CrashlyticsCustomKeys::SetPreviousScreenKey();
  _microPopupSpecificKey.clear();
  AnimatePopupClosing();
  ResumeTourOfParent();
  EndOpening();
}

void MicroPopup::CloseWithoutCloseCallbacks() {
  AnimatePopupClosing();
  ResumeTourOfParent();
  // Dropped before EndOpening, which would run them.
  ClearCloseActions();
  EndOpening();
}

// The popup has already left the list when its close actions run, whereas after Close it is still
// listed at that point.
void MicroPopup::CloseWithoutAnimation() {
  _animationSequence.Kill();
  BackgroundWidget->SetAlpha(0);
  BackgroundWidget->SetCatchesTouches(false);
  DisableRoot();
  ResumeTourOfParent();
  EndOpening();
}

void MicroPopup::CloseAtLogout() {
  // Also cuts short one that is fading out. Close actions still waiting do run, unlike when a
  // HomePopupFactory destroys its popup at logout.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] {
    if (!IsOpen()) return;
    EnableManualClose();
    CloseWithoutAnimation();
  });
}

// A close action may open it again, for the next thing to say.
void MicroPopup::EndOpening() {
  // The actions are moved out first, so any that one of them adds belong to the next opening. The
  // property turns false before they run, or it would overwrite the true of a new Open.
  const Signal<> closeCallbacks = std::exchange(_closeCallbacks, {});
  Clean();
  _isOpenProperty.SetValue(false);
  closeCallbacks();
}

void MicroPopup::AnimatePopupClosing() {
  BackgroundWidget->SetCatchesTouches(false);

  Engine::Sequence sequence(Lifetime());
  // The root is switched off when the scaling ends, after 0.15 seconds, although the fades are set
  // to 0.25.
  sequence.Then(
      ScaleTo(Engine::Rect::Of(*RootObject), _scaleOutVector, ScaleOutDuration).With(Ease::InOutQuad).OnEnd([this] {
        DisableRoot();
      }));
  sequence.Together(FadeTo(*BackgroundWidget, 0, FadeDuration).With(Ease::InOutQuad));
  if (CloseWidget) sequence.Together(FadeTo(*CloseWidget, 0, FadeDuration).With(Ease::InOutQuad));
  _animationSequence.Kill();
  _animationSequence = sequence.Play();
}

void MicroPopup::DisableRoot() {
  RootObject->SetActive(false);
  LeaveOpenPopups();
}

void MicroPopup::LeaveOpenPopups() { Single<OpenMicroPopups>().Remove(this); }

void MicroPopup::ResumeTourOfParent() const {
  if (_guidedTourParentScreen) Doors::ResumeGuidedTour(*_guidedTourParentScreen);
}

// While manual closing is forbidden the back key does nothing, and during a guided tour it asks
// about ending the tour instead of closing.
void MicroPopup::BackAction() {
  if (!_manualCloseIsEnabled) return;
  Doors::GuidedTourRunsOn(*Object()) ? Doors::ConfirmEndOfGuidedTour() : Close();
}

void MicroPopup::EnableOrDisableManualClose(bool enable) {
  if (_manualCloseIsEnabled == enable) return;
  _manualCloseIsEnabled = enable;
  if (CloseWidgetButton) CloseWidgetButton->Object()->SetActive(enable);
  if (!BackgroundWidgetButton) return;
  // The cross is hidden and keeps its handler, but the background has to stay visible and loses
  // its handler instead. This takes off every handler, including those added from elsewhere.
  BackgroundWidgetButton->Clicked().Clear();
  if (enable) BackgroundWidgetButton->Clicked().Add(Lifetime(), [this] { OnPlayerCloses(); });
}

// ---------------------------------------------------------------- With buttons

void OneChoiceMicroPopup::Close() {
  // Cleared before the close actions run, since one of them may set a new action and open the
  // popup again.
  _button->Clicked().Clear();
  MicroPopup::Close();
}
void OneChoiceMicroPopup::CloseWithoutCloseCallbacks() {
  _button->Clicked().Clear();
  MicroPopup::CloseWithoutCloseCallbacks();
}
void OneChoiceMicroPopup::CloseWithoutAnimation() {
  _button->Clicked().Clear();
  MicroPopup::CloseWithoutAnimation();
}

// Replaces what was there, so the button holds one action at most, while SetAction of
// OneChoiceMicroPopup adds to the earlier ones.
void TwoChoicesMicroPopup::SetAction(Engine::Button& button, Action callback) {
  button.Clicked().Clear();
  button.Clicked().Add(std::move(callback));
}
void TwoChoicesMicroPopup::ClearActions() {
  ClearAction1();
  ClearAction2();
}
void TwoChoicesMicroPopup::Close() {
  ClearActions();
  MicroPopup::Close();
}
void TwoChoicesMicroPopup::CloseWithoutCloseCallbacks() {
  ClearActions();
  MicroPopup::CloseWithoutCloseCallbacks();
}
void TwoChoicesMicroPopup::CloseWithoutAnimation() {
  ClearActions();
  MicroPopup::CloseWithoutAnimation();
}
