/*
 * Turns the description gathered by a builder into a living dialog and leads it through its
 * stages. Popup::Instantiate copies frame and content, and Show then puts the dialog at the end of
 * its model's _dialogs, whose front one alone enters the screen stack. From there on the stack
 * decides: changes of the model's place arrive in OnPlaceChanged, which shows, hides or destroys
 * the frame. Leaving an open dialog therefore means removing its model from the stack, and the
 * destruction follows from that. However a dialog ends, GivePlaceToNext must run, or those waiting
 * behind it never get their turn.
 */
#include "game/ui/dialogs/Popup.h"

#include <algorithm>

#include "engine/ui/Arrange.h"
#include "engine/ui/Pointer.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/dialogs/PopupContents.h"
#include "game/ui/dialogs/ReadyMadePopups.h"
#include "game/ui/navigation/InputBlocker.h"

ASSET(PopupPixelSize)
ASSET(PopupModel)
ASSET(PopupModels)
COMPONENT(Popup)
COMPONENT(PopupValidationButton)

FIELDS_DEFINED(PopupModel, ScreenElement, (BaseModel, "baseModel"), (ContentModel, "contentModel"),
               (PixelSize, "pixelSize"))
FIELDS_DEFINED(Popup, Component, _popupSizerRectTransform, _contentTransform, _positiveButton, _neutralButton,
               _negativeButton, _fadedBackground, _title, _titleRow)

namespace {

// The cross.
class PopupCloseButton : public BaseButton {
  FIELDS(PopupCloseButton, BaseButton)
  void OnClick() override { Object()->RequireUpward<Popup>().Close(); }
};
COMPONENT(PopupCloseButton)

// Where the dialog's currency particles start.
class ParticlesStartPositionHolder : public Component {
  FIELDS(ParticlesStartPositionHolder, Component)
};
COMPONENT(ParticlesStartPositionHolder)

bool PreventBackFunction() { return false; }

// What a button's handler has opened lies above it, and stays.
void CloseAlone(PopupModel& element) { element.Stack()->RemoveAt(element.Stack()->FindIndexInStack(element)); }

// The second half of a double tap was meant for what has opened the dialog: it would answer or close it unread.
void IgnoreDoubleTapsAtFirst(Popup& popup) {
  constexpr double secondsOfADoubleTap = 0.35;
  auto& pointers = Single<Engine::Pointers>();
  const auto& clock = Game::Current().Clock();
  // A dialog that appears at 10.0 is guarded until 10.35: a tap at 10.2 that counts as the second
  // of a pair is dropped, while a single tap at 10.2 still works.
  const double end = clock.UnscaledTime() + secondsOfADoubleTap;
  pointers.AddTapGuard(popup.Lifetime(), [&pointers, &clock, end](Engine::Object&) {
    return pointers.Current()->taps > 1 && clock.UnscaledTime() < end;
  });
}

}  // namespace

Popups::BasicBuilder Popup::Create(PopupModel& model) { return Popups::BasicBuilder(model); }

Popups::RewardPopupBuilder Popup::CreateReward(Popups::RewardPopupType type) {
  return RewardPopupBuilderScriptable::Instance().CreateBuilder(type);
}

Popups::MissingResourcePopupBuilder Popup::CreateMissingResource(std::int64_t missingAmount, CurrencyType resourceType,
                                                                 VezududUIToRazezurudScreenSwitcher* switcher) {
  return MissingResourcePopupBuilderScriptable::Instance().CreateBuilder(missingAmount, resourceType, switcher);
}

// ---------------------------------------------------------------- Making one

Popup* Popup::Instantiate(Popups::Description description) {
  Popup* popup = Engine::Copy(*description.model->BaseModel, Ref(HighlanderCanvas::Instance())->Popups());
  popup->_description = std::move(description);
  popup->Initialize();
  popup->AddContent();
  return popup;
}

void Popup::OnCreated() { _animations = Object()->Get<Popups::IPopupAnimation>(); }

void Popup::Initialize() {
  const auto initialize = [](const Ref<PopupValidationButton>& button, const Popups::Description::Button& wanted) {
    if (button) button->Initialize(wanted.text, wanted.handler);
  };
  // A lonely answer stands out.
  if (!_description.positive.text && !_description.negative.text) {
    // With only a neutral text, that answer moves to the frame's positive button; with no text at
    // all the swap changes nothing that can be seen.
    std::swap(_description.positive, _description.neutral);
  }
  initialize(_positiveButton, _description.positive);
  initialize(_neutralButton, _description.neutral);
  initialize(_negativeButton, _description.negative);
  _title->SetText(_description.title.ToString());
  if (_titleRow) _titleRow->SetActive(!_title->Text().empty());
  Resize();
  BlockInput();
}

void Popup::Resize() {
  const Ref<PopupPixelSize>& ofModel = _description.model->PixelSize;
  if (!_description.overridingSize && !ofModel) return;
  if (!_popupSizerRectTransform) {
    return Logs::Warning.Warning().Write(
        Format("Missing _popupSizerRectTransform. The popup ({0}) cannot be resized.", Object()->Name()));
  }
  // From now on it isn't as high as its content.
  if (auto* fitter = _popupSizerRectTransform->Object()->Get<Engine::SizeFitter>()) fitter->SetEnabled(false);
  _popupSizerRectTransform->SetSizeDelta(_description.overridingSize ? *_description.overridingSize : ofModel->size);
}

void Popup::BlockInput() {
  Doors::LetObjectivesReachDialog(*Object());
  Object()->GetOrAdd<Engine::UICanvas>();
  auto* blocker = Object()->Add<InputBlockerHandler>();
  blocker->ClickOnBlocker() | Subscribe(Lifetime(), [this, blocker] {
    blocker->Block();  // what lies behind stays out of reach as long as the dialog is there
    if (_description.closeOnBackgroundClick && _stage == Stage::Open) Close();
  });
}

void Popup::AddContent() {
  Engine::Object& content = *_description.model->ContentModel->Copy(_contentTransform.Get());
  // The callback gets the content before its pictures and message are filled in, so what it sets
  // there can be replaced below.
  if (_description.onContentInstantiated) _description.onContentInstantiated(content);
  FillImages();
  PrepareParticles();
  if (auto* body = content.GetDownward<IContainsMessage>(true)) body->SetMessage(_description.message);
  if (auto* cross = Object()->GetDownward<PopupCloseButton>()) cross->Object()->SetActive(_description.cancellable);
  if (_fadedBackground) _fadedBackground->SetCatchesTouches(_description.notCancellableBackground);
}

void Popup::FillImages() {
  auto* body = Object()->GetDownward<IContainsImage>(true);
  const auto fill = [&](auto* container, auto setImage, auto setBackground) {
    if (_description.image) {
      (container->*setImage)(_description.image);
    } else if (!_description.imageUri.empty()) {
      body->SetWebImage(_description.imageUri);
    }
    (container->*setBackground)(_description.backgroundImage);
  };
  // Without an image container body is null, both casts give null and nothing is filled. A content
  // that takes both kinds gets textures, as they are asked for first.
  if (auto* textures = dynamic_cast<IContainsTexture*>(body)) {
    fill(textures, &IContainsTexture::SetTexture, &IContainsTexture::SetBackgroundTexture);
  } else if (auto* sprites = dynamic_cast<IContainsSprite*>(body)) {
    fill(sprites, &IContainsSprite::SetSprite, &IContainsSprite::SetBackgroundSprite);
  }
}

void Popup::PrepareParticles() {
  // Works on a copy: positions that the caller gave stay, the others become that of the holder
  // inside this frame.
  auto parameters = _description.particlesParameters;
  const auto* start = Object()->GetDownward<ParticlesStartPositionHolder>();
  if (parameters.empty() || !start) return;
  for (auto& one : parameters) {
    if (!one.StartPosition) one.StartPosition = Engine::Rect::Of(*start).Position();
  }
  Doors::PrepareCurrencyParticles(parameters, true);
}

// ---------------------------------------------------------------- Its place in the stack

void Popup::Show() {
  // Usually runs twice for a dialog: the first call, in stage Made, queues it; the second comes
  // from OnPlaceChanged once it is visible, and plays the sound and the animation. Calls while it
  // waits or ends do nothing.
  if (_stage == Stage::Open) {
    PlayOpeningSoundIfAny();
    return Appear(true);
  }
  if (_stage != Stage::Made) return;
  auto& dialogs = _description.model->_dialogs;
  dialogs.emplace_back(this);
  _stage = Stage::Waiting;
  if (dialogs.size() == 1) return TakePlace();
  Object()->SetActive(false);
  // What one player was to be asked isn't for the next.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] {
    if (_stage == Stage::Waiting) Leave();
  });
}

void Popup::TakePlace() {
  // A frame can pass between being chosen and being called here, in which the dialog may have
  // begun to end.
  if (_stage != Stage::Waiting) return;
  _stage = Stage::Open;
  Object()->SetActive(true);
  PopupModel& element = *_description.model;
  element.Open(ScreenLayer::Popup, _description.cancellable ? nullptr : &PreventBackFunction, false);
  CombineLatest(element.IsInStack(), element.IsVisible()) |
      Subscribe(Lifetime(), [this](bool isInStack, bool isVisible) { OnPlaceChanged(isInStack, isVisible); });
}

void Popup::OnPlaceChanged(bool isInStack, bool isVisible) {
  if (_stage != Stage::Open) return;
  // The two values can change one after the other: (false, true) gets past this check and returns
  // at the next without effect, and only (false, false) ends the dialog.
  if (!isInStack && !isVisible) {
    if (!_description.particlesParameters.empty()) Doors::EmitCurrencyParticles();
    return Destroy(true);
  }
  if (!isInStack || isVisible == _isVisible) return;
  _isVisible = isVisible;
  Object()->SetActive(isVisible);  // a covered one doesn't block what covers it
  if (!isVisible) return;
  IgnoreDoubleTapsAtFirst(*this);
  // The first time goes through Show, with sound and onOpenAnimationEnded; coming back from under
  // another screen replays just the animation.
  if (std::exchange(_hasAppeared, true)) {
    _animations->Launch(true);
  } else {
    Show();
  }
}

void Popup::GivePlaceToNext() {
  PopupModel& element = *_description.model;
  // Ending is set before the stack is touched, so that an OnPlaceChanged set off by the removal
  // returns at once instead of destroying a second time.
  if (std::exchange(_stage, Stage::Ending) == Stage::Open && element.IsInStack().Value()) CloseAlone(element);
  auto& dialogs = element._dialogs;
  // With A, B and C queued, the end of a waiting B only shortens the queue, while the end of A
  // calls B in the next frame. If B ends within that frame, it is the front by then and passes the
  // turn to C.
  const bool wasFirst = !dialogs.empty() && dialogs.front().Get() == this;
  std::erase(dialogs, Ref(this));
  if (!wasFirst || dialogs.empty()) return;
  // By then the element has been told that it isn't visible any more.
  Timer(Frames(1)) | Subscribe(dialogs.front()->Lifetime(), [next = dialogs.front()] { next->TakePlace(); });
}

void Popup::Destroy(bool animate) {
  if (_stage == Stage::Ending) return;
  // The place is handed on before the closing animation, so the next dialog doesn't wait for it.
  // onDestroyed runs only when that animation's stream has reported.
  GivePlaceToNext();
  _animations->Stop(animate) | Subscribe(Lifetime(), [this] {
    if (_description.onDestroyed) _description.onDestroyed();
    Object()->Destroy();
  });
}

void Popup::OnDestroyed() {
  // Any other stage here means that the object went by other means than Destroy; the queue must
  // move on then too.
  if (_stage != Stage::Ending) GivePlaceToNext();
}

// A close action replaces leaving altogether: the dialog stays until that action or someone else
// takes it away.
void Popup::Close() { _description.closeAction ? _description.closeAction(*_description.model) : Leave(); }

// An open dialog is only taken off the stack; OnPlaceChanged then destroys it with its animation.
// In the other stages it holds no place there, so Destroy is called directly.
void Popup::Leave() { _stage == Stage::Open ? CloseAlone(*_description.model) : Destroy(false); }

// ---------------------------------------------------------------- Coming and going

void Popup::PlayOpeningSoundIfAny() const {
  if (!_description.soundEffectName.empty()) AudioManager::Instance().PlayOneShot(_description.soundEffectName);
}

void Popup::Appear(bool animate) {
  _animations->Launch(animate) | Subscribe(Lifetime(), [this] {
    if (_description.onOpenAnimationEnded) _description.onOpenAnimationEnded(*this);
  });
}

void Popup::Disappear(bool animate) {
  _animations->Stop(animate) | Subscribe(Lifetime(), [this] {
    if (_description.onCloseAnimationEnded) _description.onCloseAnimationEnded(*this);
  });
}

void Popup::ShowWithoutAnimation() { Appear(false); }
void Popup::Hide() { Disappear(true); }
void Popup::HideWithoutAnimation() { Disappear(false); }

// ---------------------------------------------------------------- Its buttons

void PopupValidationButton::OnCreated() {
  BaseButton::OnCreated();
  _popup = Object()->GetUpward<Popup>();
}

void PopupValidationButton::Initialize(const Vudide::LocalizedString& text, Popups::ButtonHandler onClick) {
  Object()->SetActive(static_cast<bool>(text));
  _text->SetText(text.ToString());
  _onClick = std::move(onClick);
}

void PopupValidationButton::OnClick() {
  const Ref<Popup> popup = _popup;  // the handler may take all of it away
  // A copy, since destroying this button during the call would otherwise end the callable while it
  // runs. popup is tested only after the handler, when it is known whether there is still
  // something to close. A button without a handler leaves the dialog open.
  const Popups::ButtonHandler onClick = _onClick;
  if (onClick && onClick(*popup) == Popups::PostActionBehaviour::Close && popup) popup->Close();
}

// ---------------------------------------------------------------- What requests tell the player

namespace {

void ShowRequestDialog(const RequestDialog& dialog) {
  Popup::Create(PopupModels::Instance().ErrorModel())
      .SetTitle(dialog.title)
      .SetMessage(dialog.message)
      .SetPositiveButton(dialog.button,
                         [onButton = dialog.onButton] {
                           // The lambda returns nothing, which ButtonHandler takes as Close, so
                           // the dialog goes after the action.
                           if (onButton) onButton();
                         })
      .OnDestroyed(dialog.onClosed)
      .SetCancellable(dialog.canBeLeft)
      .SetCloseOnBackgroundClick(dialog.canBeLeft)
      .Show();
}

class RequestDialogDoor : public Component {
  void OnCreated() override { Doors::ShowRequestDialog.Open(Lifetime(), &ShowRequestDialog); }
};
COMPONENT(RequestDialogDoor)

}  // namespace
