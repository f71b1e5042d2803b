/*
 * Turns a path held by a model into a picture on its object. PictureView::Show makes text of the
 * entry and hands it to the Load of the subclass, which deals with the loading before and starts
 * the new one. The subclasses differ in what is seen meanwhile and in how long they follow:
 * ImageFromURLApplier and DisplayImageFromURLView remember the last path to skip repeats, while
 * RawImageFromURLApplier starts afresh with each call.
 */
#include "game/ui/views/Pictures.h"

#include "game/foundation/logging/Logs.h"
#include "game/ui/views/Appliers.h"

using Tilemint::TextureContainer;

// The result tells whether the value could be read as text. An empty text counts as read and
// reaches Load, which treats it as "no picture".
bool PictureView::Show(const Engine::Type& type, const void* value) {
  const std::optional<std::string> path = StandardText(type, value);
  if (path) Load(*path);
  return path.has_value();
}

// ---------------------------------------------------------------- With the looks of an Image

void ImageFromURLApplier::Follow(Engine::Lifetime& lifetime) {
  // After UpdateViewAccordingToModel has taken over, following here as well would tie the
  // subscription to this lifetime instead of the requested one.
  if (!_followsOnRequest) FollowOnceAFrame(lifetime);
}

void ImageFromURLApplier::FollowOnceAFrame(Engine::Lifetime& lifetime) {
  _following.Set(GetModelObservable(this, OnlyOncePerFrame::Yes) |
                 Subscribe(lifetime, [this](const AnyModel& model) { ShowModel(model); }));
}

void ImageFromURLApplier::UpdateViewAccordingToModel(Engine::Lifetime& lifetime) {
  _followsOnRequest = true;
  // The end of the last lifetime cleared the container, so the remembered path must go too.
  // Otherwise Load would take the same path for a repeat and leave the image empty.
  _path.reset();
  FollowOnceAFrame(lifetime);
  // Holds the object and not the view, and checks it, because the object may be gone when the
  // lifetime ends.
  lifetime.OnEnd([object = Ref(Object())] {
    if (auto* container = object ? object->Get<TextureContainer>() : nullptr) container->Clear();
  });
}

namespace {

// Makes the pictures of its object come with each enabling and go with each disabling.
class ListenModelChangesOnEnable : public Component {
  FIELDS(ListenModelChangesOnEnable, Component)

  void OnEnabled() override {
    for (auto* view : Object()->GetAll<ImageFromURLApplier>()) view->UpdateViewAccordingToModel(EnabledLifetime());
  }
};
COMPONENT(ListenModelChangesOnEnable)

}  // namespace

void ImageFromURLApplier::Load(const std::string& path) {
  // An unset _path differs from an empty one, so the first empty path still gets through. A path
  // whose download failed stays remembered and isn't tried again until _path is reset.
  if (_path == path) return;
  _path = path;
  // The container ends the loading before.
  ImageStorageExtensions::DownloadImageObservable(Object()->Require<Engine::Image>(), _flowImages, path,
                                                  _skipResetToInitPhase) |
      Subscribe(
          Lifetime(), [](bool) {},
          [](const std::exception_ptr& error) { Logs::View.Error().Write(Engine::Describe(error)); });
}

// ---------------------------------------------------------------- With the looks of a RawImage

void RawImageFromURLApplier::OnEnabled() {
  // Must come before the base call, which starts the following: the other way round, a picture
  // shown at once would be wiped.
  Container().Show({});
  View::OnEnabled();
}

TextureContainer& RawImageFromURLApplier::Container() const {
  return Tilemint::ToTextureContainer(Object()->Require<Engine::RawImage>(),
                                      ImageStorageExtensions::LifecycleEvent::Disabled);
}

void RawImageFromURLApplier::Load(const std::string& path) {
  TextureContainer& container = Container();
  container.ClearImageLoading(false);
  if (path.empty()) return container.Show({_flowImages ? _flowImages->Error() : nullptr});
  if (_flowImages && _flowImages->Placeholder()) container.Show({_flowImages->Placeholder()});
  const std::string url = ImageStorageExtensions::FixUrlImageIfNecessary(path);
  Tilemint::ImageLoader::LoadAndApplyTextureWithRetry(url, container) | Engine::DoOnCancel([url] {
    Logs::View.Warning().Append("RawImage download cancelled").Return().Introduce().Write(url);
  }) |
      Subscribe(
          EnabledLifetime(), [](bool) {},
          [this, url](const std::exception_ptr& error) {
            Logs::View.Error().Append(Engine::Describe(error)).Return().Introduce().Write(url);
            if (_flowImages && _flowImages->Error()) Container().Show({_flowImages->Error()});
          });
}

// ---------------------------------------------------------------- Hidden until it is there

Engine::Graphic& DisplayImageFromURLView::Image() const { return Object()->Require<Engine::Graphic>(); }

// A RawImage is preferred; without one the object must have an Image.
TextureContainer& DisplayImageFromURLView::Container() const {
  if (const auto* raw = Object()->Get<Engine::RawImage>()) return Tilemint::ToTextureContainer(*raw, _keepsUntil);
  return Tilemint::ToTextureContainer(Object()->Require<Engine::Image>(), _keepsUntil);
}

void DisplayImageFromURLView::OnEnabled() {
  Image().SetEnabled(false);
  _path.reset();  // whatever comes now, no path too, ends a loading that went on in the dark
  View::OnEnabled();
}

void DisplayImageFromURLView::Load(const std::string& path) {
  if (path == _path) return;  // rows of one country have the same flag
  _path = path;
  Image().SetEnabled(false);
  TextureContainer& container = Container();
  container.ClearImageLoading(false);
  if (path.empty()) return;
  // The callback holds the graphic instead of this view and checks it, since a picture may arrive
  // after the graphic is gone.
  ImageStorageExtensions::DisplayImageFromUrl(path, container, _keepsUntil, [image = Ref(&Image())] {
    if (image) image->SetEnabled(true);
  });
}
