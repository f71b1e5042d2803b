/*
 * Lends a widget pictures that arrive later and gives its former look back when they are let go.
 * Show keeps the look it found in _own and records in _shown what the widget reports afterwards;
 * if the widget later differs from _shown, other code has changed it and nothing is restored over
 * that. Load allows one loading at a time through the _loading slot. The subclasses supply how a
 * look is read from an Image or a RawImage and written to it.
 */
#include "game/foundation/images/TextureContainer.h"

#include <utility>

#include "engine/draw/RunTimeSprites.h"
#include "engine/motion/Tween.h"
#include "game/foundation/images/ImageLogs.h"
#include "game/foundation/images/ImageStorage.h"

namespace Tilemint {

using Engine::Image;
using Engine::RawImage;
using Engine::Sprite;
using Engine::Texture;

void TextureContainer::PlugToLifecycle(AutoDisposeLifecycleEvent event) {
  // Plugging the same event again is fine; a different one is logged and the first stays.
  if (_disposeEvent && *_disposeEvent != event) {
    return Logs::TextureContainer.Error().Write("Tried to change an already set dispose event.");
  }
  _disposeEvent = event;
}

TextureContainer& TextureContainer::WithBorder(const Engine::Borders& border) {
  // Read when the next sprite is made, so a picture already shown keeps its edges.
  _border = border;
  return *this;
}

TextureContainer& TextureContainer::WithFrameDelayBeforeReleasingTexture(int frames) {
  _frameCountBeforeReleasingTexture = frames;
  return *this;
}

void TextureContainer::Show(const Look& look) {
  if (!Widget()) return;
  // A list that is filled anew asks for the same pictures again: they stay in memory for a moment.
  if (_shown.texture) {
    const int frames =
        _frameCountBeforeReleasingTexture.value_or(Single<ImageStorage>().DefaultFrameCountBeforeReleasingTexture());
    // The empty callback matters for its capture: it holds the texture for that many frames.
    // TexturesStorage has only weak pointers and could not keep it alive.
    Engine::Scheduler::Current().After(Frames(frames), [texture = _shown.texture] {});
  }
  // Has to come before Put. With own look A, placeholder P and picture T, the second Show finds P
  // untouched and leaves A in _own, so A is what gets restored.
  if (!_own || !IsUntouched()) _own = Shown();
  Put(look);
  // Read back, not copied from look: an Image given only a texture reports a new sprite as well,
  // and a copy would never compare equal.
  _shown = Shown();
  Widget()->SetEnabled(static_cast<bool>(_shown));
}

void TextureContainer::RestoreImage() {
  if (!_own || !IsUntouched()) return;
  // The test above also guarantees that Show leaves _own alone while it reads from it by
  // reference.
  Show(*_own);
  _own.reset();
}

void TextureContainer::Clear() {
  ClearImageLoading(true);
  // For a loading that had already finished, where there was nothing left to cancel.
  RestoreImage();
}

void TextureContainer::ClearImageLoading(bool restoreImage) {
  // The cancel callback in Load reads this flag while the slot is being cleared. It goes back to
  // true afterwards, so a loading that ends in another way does restore.
  _restoresWhenCancelled = restoreImage;
  _loading.Clear();
  _restoresWhenCancelled = true;
}

Observable<bool> TextureContainer::Load(const Observable<Ptr<Texture>>& load, const Look& placeHolder,
                                        bool restoreInitialSetup) {
  return Create<bool>([=, self = Ref(this)](Observer<bool> observer, Engine::Lifetime& lifetime) {
    self->ClearImageLoading(restoreInitialSetup);
    if (placeHolder) self->Show(placeHolder);
    if (!self->IsUntouched()) self->_own.reset();  // what somebody else has put there is the widget's own now
    // The new baseline: only changes from here on count as somebody else's. Without it, a fresh
    // container would compare the widget's own look with an empty _shown and drop the picture.
    self->_shown = self->Shown();

    const auto show = [=](const Ptr<Texture>& texture) {
      const bool isWanted = self->IsUntouched();
      if (isWanted) self->Show({nullptr, texture});
      observer.Next(isWanted);
    };
    const auto cancel = [=] {
      // The container may be gone by now. A cancelled loading completes without a value, so its
      // observer isn't left waiting.
      if (self && self->_restoresWhenCancelled) self->RestoreImage();
      observer.Complete();
    };
    const Subscription loading =
        ((placeHolder && placeHolder.shimmers ? self->Shimmering(load) : load) | Engine::DoOnCancel(cancel))
            .Subscribe(
                show, [=](const std::exception_ptr& error) { observer.Fail(error); }, [=] { observer.Complete(); });
    // The subscriber, the container's lifetime and the next loading can each end this one.
    lifetime.Add(loading);
    self->Lifetime().Add(loading);
    self->_loading.Set(loading);
  });
}

// Through a group of its own, so that it doesn't fight with whoever fades the widget or its object.
Observable<Ptr<Texture>> TextureContainer::Shimmering(const Observable<Ptr<Texture>>& load) {
  constexpr float Faintest = 0.45f;
  constexpr double SecondsOfASwing = 0.7;
  // A group that is already there belongs to somebody else, so the load runs without a shimmer.
  // Our own is kept and used again.
  if (!_shimmer && Object()->Get<Engine::Group>()) return load;
  if (!_shimmer) _shimmer = Object()->Add<Engine::Group>();
  return Create<Ptr<Texture>>(
      [load, group = _shimmer](const Observer<Ptr<Texture>>& observer, Engine::Lifetime& lifetime) {
        const auto fade = [group](float alpha) {
          if (group) group->SetAlpha(alpha);
        };
        Engine::Animate(lifetime, 1.0f, Faintest, SecondsOfASwing, fade).With(Engine::Ease::InOutSine).Swings(-1);
        // The animation can stop at any alpha between 0.45 and 1, and the group stays on the
        // object, so full opacity is put back.
        lifetime.OnEnd([fade] { fade(1); });
        load.Subscribe(lifetime, observer);
      });
}

void TextureContainer::OnDisabled() {
  if (_disposeEvent == AutoDisposeLifecycleEvent::Disabled) Clear();
}

Component* ImageTextureContainer::Widget() const { return Object()->Get<Image>(); }

TextureContainer::Look ImageTextureContainer::Shown() const {
  const auto* image = Object()->Get<Image>();
  Sprite* sprite = image ? image->Sprite() : nullptr;
  return {sprite, sprite ? sprite->Texture() : nullptr};
}

void ImageTextureContainer::Put(const Look& look) {
  auto picture = look.sprite || !look.texture ? nullptr : Engine::MakeSprite(look.texture, Border());
  Object()->Require<Image>().SetSprite(picture ? picture.get() : look.sprite.Get());
  // Only now is the former sprite destroyed, after the widget has received its replacement.
  _picture = std::move(picture);
}

Component* RawImageTextureContainer::Widget() const { return Object()->Get<RawImage>(); }

TextureContainer::Look RawImageTextureContainer::Shown() const {
  const auto* image = Object()->Get<RawImage>();
  return {nullptr, image ? image->Texture() : nullptr};
}

void RawImageTextureContainer::Put(const Look& look) {
  // A RawImage takes only a texture, so a sprite is reduced to the one it is cut from.
  Object()->Require<RawImage>().SetTexture(look.sprite ? Engine::TextureOf(*look.sprite) : look.texture);
}

namespace {

template <class Container>
TextureContainer& ContainerBeside(const Component& widget, TextureContainer::AutoDisposeLifecycleEvent event) {
  auto* container = widget.Object()->GetOrAdd<Container>();
  // Also runs for a container found already there, so callers that share a widget must agree on
  // the event.
  container->PlugToLifecycle(event);
  return *container;
}

}  // namespace

TextureContainer& ToTextureContainer(const Image& image, TextureContainer::AutoDisposeLifecycleEvent event) {
  return ContainerBeside<ImageTextureContainer>(image, event);
}
TextureContainer& ToTextureContainer(const RawImage& image, TextureContainer::AutoDisposeLifecycleEvent event) {
  return ContainerBeside<RawImageTextureContainer>(image, event);
}

}  // namespace Tilemint
