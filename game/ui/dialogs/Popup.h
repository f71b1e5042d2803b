#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/foundation/images/TextureContainer.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/ui/dialogs/PopupModel.h"
#include "game/ui/dialogs/UIParticlesParameters.h"
#include "game/ui/navigation/BaseControls.h"

// The newer screens' dialogs, each described in one sentence:
//
//   Popup::Create(PopupModels::Instance().ConfirmationModel())
//       .SetTitle(LocalizedString::FromKey("Popup/Quit/Title"))
//       .SetYesAndNo(Action(this, &QuitButton::Leave))
//       .Show();
//
// A button closes its dialog unless its handler answers PostActionBehaviour::DoNothing. Two dialogs of one model come
// one after the other; one that another screen covers is there again afterwards.

class Popup;
class PopupValidationButton;
class VezududUIToRazezurudScreenSwitcher;

namespace Popups {

using Vudide::LocalizedString;

enum class PostActionBehaviour { Close, DoNothing };
enum class RewardPopupType { SmallReward = 1, BigReward = 2, BigAircraftReward = 3, BigRewardWithRedirection = 4 };

// What a button does: any callable, with or without the dialog as its parameter, with or without an answer.
class ButtonHandler {
 public:
  ButtonHandler() = default;
  template <class F>
  requires(!std::same_as<std::decay_t<F>, ButtonHandler> && (std::invocable<F&> || std::invocable<F&, Popup&>))
      ButtonHandler(F callable)
      : _call([callable = std::move(callable)](Popup& popup) mutable {
          if constexpr (std::invocable<F&, Popup&>) {
            return Answer([&]() -> decltype(auto) { return callable(popup); });
          } else {
            return Answer(callable);
          }
        }) {}

  explicit operator bool() const { return static_cast<bool>(_call); }
  PostActionBehaviour operator()(Popup& popup) const { return _call(popup); }

 private:
  template <class F>
  static PostActionBehaviour Answer(F&& call) {
    if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
      call();
      return PostActionBehaviour::Close;
    } else {
      return call();
    }
  }

  std::function<PostActionBehaviour(Popup&)> _call;
};
inline PostActionBehaviour JustClose() { return PostActionBehaviour::Close; }

using Picture = Tilemint::TextureContainer::Look;

// All that a builder was told.
struct Description {
  struct Button {
    LocalizedString text = {};  // without one there is no button
    ButtonHandler handler = {};
  };

  Ref<PopupModel> model;
  LocalizedString title = {};
  LocalizedString message = {};
  Picture image = {};
  std::string imageUri = {};
  Picture backgroundImage = {};
  Button positive = {};
  Button neutral = {};
  Button negative = {};
  bool cancellable = true;
  bool notCancellableBackground = false;
  bool closeOnBackgroundClick = true;
  std::optional<Vector2> overridingSize = {};
  std::string soundEffectName = {};
  std::vector<Particles::UIParticlesParameters> particlesParameters = {};
  std::function<void(ScreenElement&)> closeAction = {};  // none: the dialog leaves
  std::function<void(Engine::Object&)> onContentInstantiated = {};
  std::function<void(Popup&)> onOpenAnimationEnded = {};
  std::function<void(Popup&)> onCloseAnimationEnded = {};
  std::function<void()> onDestroyed = {};
};

// For whoever keeps dialogs for later.
class IPopupBuilder {
 public:
  virtual ~IPopupBuilder() = default;
  virtual Popup* Show() = 0;
};

// Brings a frame in and takes it away; each stream says once when that is over.
class IPopupAnimation {
 public:
  virtual ~IPopupAnimation() = default;
  virtual Observable<Unit> Launch(bool animate) = 0;
  virtual Observable<Unit> Stop(bool animate) = 0;
};

class BasicBuilder;
class RewardPopupBuilder;
class MissingResourcePopupBuilder;

}  // namespace Popups

// The frame of a dialog, while it lives.
class Popup : public Component {
 public:
  template <class T>
  class Builder;

  static Popups::BasicBuilder Create(PopupModel& model);
  static Popups::RewardPopupBuilder CreateReward(Popups::RewardPopupType type);
  static Popups::MissingResourcePopupBuilder CreateMissingResource(
      std::int64_t missingAmount, CurrencyType resourceType, VezududUIToRazezurudScreenSwitcher* switcher = nullptr);

  // Made, but neither seen nor in the stack.
  static Popup* Instantiate(Popups::Description description);

  void Show();
  void ShowWithoutAnimation();
  void Hide();
  void HideWithoutAnimation();
  void Destroy(bool animate);
  void Close();  // as its cross does
  void Leave();  // whatever closing it does
  void PlayOpeningSoundIfAny() const;

  Engine::Object* ContentTransform() const { return _contentTransform.Get(); }
  PopupValidationButton* PositiveButton() const { return _positiveButton.Get(); }
  PopupValidationButton* NeutralButton() const { return _neutralButton.Get(); }
  PopupValidationButton* NegativeButton() const { return _negativeButton.Get(); }
  Engine::Image* FadedBackground() const { return _fadedBackground.Get(); }

  FIELDS_DECLARED(Popup)
  OPERATIONS(Popup, Show, Hide, Destroy, Close)

 protected:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  enum class Stage { Made, Waiting, Open, Ending };

  void Initialize();
  void Resize();
  void BlockInput();
  void AddContent();
  void FillImages();
  void PrepareParticles();

  void TakePlace();
  void OnPlaceChanged(bool isInStack, bool isVisible);
  void GivePlaceToNext();
  void Appear(bool animate);
  void Disappear(bool animate);

  Ref<Engine::Rect> _popupSizerRectTransform;  // the part that has the dialog's size
  Ref<Engine::Object> _contentTransform;
  Ref<PopupValidationButton> _positiveButton;
  Ref<PopupValidationButton> _neutralButton;
  Ref<PopupValidationButton> _negativeButton;
  Ref<Engine::Image> _fadedBackground;
  Ref<Engine::Label> _title;
  Ref<Engine::Object> _titleRow;

  Ref<Popups::IPopupAnimation> _animations;
  Popups::Description _description;
  Stage _stage = Stage::Made;
  bool _isVisible = false;  // nothing covers it
  bool _hasAppeared = false;
};

template <class T>
class Popup::Builder : public Popups::IPopupBuilder {
  using LocalizedString = Vudide::LocalizedString;
  using ButtonHandler = Popups::ButtonHandler;

 public:
  explicit Builder(PopupModel& model) : _description{.model = &model} {}

  T& SetTitle(LocalizedString title) { return Set(_description.title, std::move(title)); }
  T& SetMessage(LocalizedString message) { return Set(_description.message, std::move(message)); }
  T& SetImage(Ptr<Engine::Texture> image) { return Set(_description.image, {{}, std::move(image)}); }
  T& SetImage(Ref<Engine::Sprite> image) { return Set(_description.image, {std::move(image), {}}); }
  T& SetImageFromURI(std::string path) { return Set(_description.imageUri, std::move(path)); }  // of the server
  T& SetBackgroundImage(Ptr<Engine::Texture> image) {
    return Set(_description.backgroundImage, {{}, std::move(image)});
  }
  T& SetBackgroundImage(Ref<Engine::Sprite> image) { return Set(_description.backgroundImage, {std::move(image), {}}); }

  T& SetPositiveButton(LocalizedString text, ButtonHandler onClick = Popups::JustClose) {
    return Set(_description.positive, {std::move(text), std::move(onClick)});
  }
  T& SetNeutralButton(LocalizedString text, ButtonHandler onClick = Popups::JustClose) {
    return Set(_description.neutral, {std::move(text), std::move(onClick)});
  }
  T& SetNegativeButton(LocalizedString text, ButtonHandler onClick = Popups::JustClose) {
    return Set(_description.negative, {std::move(text), std::move(onClick)});
  }
  // The answers to a question, and to a message.
  T& SetYesAndNo(ButtonHandler onYes, ButtonHandler onNo = Popups::JustClose) {
    return SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Yes"), std::move(onYes))
        .SetNegativeButton(LocalizedString::FromKey("BaseTranslation/No"), std::move(onNo));
  }
  T& SetOk(ButtonHandler onClick = Popups::JustClose) {
    return SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Ok"), std::move(onClick));
  }

  // Without: no cross, and the back key leaves it alone. A touch beside it is another matter.
  T& SetCancellable(bool cancellable) { return Set(_description.cancellable, cancellable); }
  T& SetCloseOnBackgroundClick(bool closes) { return Set(_description.closeOnBackgroundClick, closes); }
  T& NotCancellableBackground() { return Set(_description.notCancellableBackground, true); }
  T& OverrideCloseAction(std::function<void(ScreenElement&)> action) {
    return Set(_description.closeAction, std::move(action));
  }

  T& OverrideSize(float x, float y) { return Set(_description.overridingSize, Vector2{x, y}); }
  T& SetOpeningSound(std::string path) { return Set(_description.soundEffectName, std::move(path)); }
  T& SetParticlesAtClose(std::vector<Particles::UIParticlesParameters> parameters) {
    return Set(_description.particlesParameters, std::move(parameters));
  }

  T& OnInstantiation(std::function<void(Engine::Object& content)> action) {
    return Set(_description.onContentInstantiated, std::move(action));
  }
  T& OnOpenAnimationEnded(std::function<void(Popup&)> action) {
    return Set(_description.onOpenAnimationEnded, std::move(action));
  }
  T& OnCloseAnimationEnded(std::function<void(Popup&)> action) {
    return Set(_description.onCloseAnimationEnded, std::move(action));
  }
  // However it was closed.
  T& OnDestroyed(std::function<void()> action) { return Set(_description.onDestroyed, std::move(action)); }

  Popup* Show() override {
    _popup = Instantiate(_description);
    _popup->Show();
    return _popup.Get();
  }
  // To be filled further; Popup::Show shows it.
  Popup* Build() {
    _popup = Instantiate(_description);
    _popup->HideWithoutAnimation();
    return _popup.Get();
  }
  // The dialog that it has shown, whatever its close action is.
  void Close() {
    if (_popup) _popup->Leave();
  }

 private:
  template <class V>
  T& Set(V& member, std::type_identity_t<V> value) {
    member = std::move(value);
    return static_cast<T&>(*this);
  }

  Popups::Description _description;
  Ref<Popup> _popup;
};

namespace Popups {

class BasicBuilder : public Popup::Builder<BasicBuilder> {
 public:
  using Builder::Builder;
};
class RewardPopupBuilder : public Popup::Builder<RewardPopupBuilder> {
 public:
  using Builder::Builder;
};
class MissingResourcePopupBuilder : public Popup::Builder<MissingResourcePopupBuilder> {
 public:
  using Builder::Builder;
};

}  // namespace Popups

// One of the up to three buttons.
class PopupValidationButton : public BaseButton {
 public:
  void Initialize(const Vudide::LocalizedString& text, Popups::ButtonHandler onClick);

  FIELDS(PopupValidationButton, BaseButton, _text)

 protected:
  void OnCreated() override;
  void OnClick() override;

 private:
  Ref<Engine::Label> _text;
  Popups::ButtonHandler _onClick;
  Ref<Popup> _popup;
};
