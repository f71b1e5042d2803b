/*
 * Implements dialog bodies that show pictures or a message through the interfaces of the header. A
 * picture handed over goes straight to Show, which fills the widget's texture container and
 * switches its object on or off. One given by a path first clears the widget, which appears when
 * the load calls back. ImageContent and RawImageContent add only the widget type and the matching
 * interface.
 */
#include "game/ui/dialogs/PopupContents.h"

#include "game/foundation/images/ImageStorageExtensions.h"

COMPONENT(SimpleInputContent)
COMPONENT(ImageAndTextContent)
COMPONENT(GameObjectImageContent)

namespace {

using Popups::Picture;
using Tilemint::TextureContainer;

// A picture and one behind it, each of which the frame may lack.
template <class Widget>
class PicturesContent : public Component, public IContainsImage {
 public:
  void SetWebImage(const std::string& path) override { Load(_image, path); }
  void SetWebBackgroundImage(const std::string& path) override { Load(_backgroundImage, path); }

  FIELDS(PicturesContent, Component, _image, _backgroundImage)

 protected:
  static void Show(const Ref<Widget>& widget, const Picture& picture) {
    if (!widget) return;
    ContainerOf(*widget).Show(picture);
    // An empty picture hides the whole object, so no blank rectangle is left in the frame.
    widget->Object()->SetActive(static_cast<bool>(picture));
  }

  Ref<Widget> _image;
  Ref<Widget> _backgroundImage;

 private:
  // Tied to Destroyed and not to the object being switched off, because Show switches it off and
  // on while the container is in use.
  static TextureContainer& ContainerOf(const Widget& widget) {
    return Tilemint::ToTextureContainer(widget, TextureContainer::AutoDisposeLifecycleEvent::Destroyed);
  }
  static void Load(const Ref<Widget>& widget, const std::string& path) {
    // Cleared first, so that the old picture doesn't stay while the new one loads. With an empty
    // path this is all that happens.
    Show(widget, {});
    if (!widget || path.empty()) return;
    // The callback copies the Ref, because the parameter is only a reference and the load may end
    // after this function has returned.
    ImageStorageExtensions::DisplayImageFromUrl(path, ContainerOf(*widget),
                                                TextureContainer::AutoDisposeLifecycleEvent::Destroyed,
                                                [widget] { widget->Object()->SetActive(true); });
  }
};

class ImageContent : public PicturesContent<Engine::Image>, public IContainsSprite {
 public:
  void SetSprite(const Picture& picture) override { Show(_image, picture); }
  void SetBackgroundSprite(const Picture& picture) override { Show(_backgroundImage, picture); }
  FIELDS(ImageContent, PicturesContent<Engine::Image>)
};
COMPONENT(ImageContent)

class RawImageContent : public PicturesContent<Engine::RawImage>, public IContainsTexture {
 public:
  void SetTexture(const Picture& picture) override { Show(_image, picture); }
  void SetBackgroundTexture(const Picture& picture) override { Show(_backgroundImage, picture); }
  FIELDS(RawImageContent, PicturesContent<Engine::RawImage>)
};
COMPONENT(RawImageContent)

// Nothing but a message.
class InformativeContent : public Component, public IContainsMessage {
 public:
  void SetMessage(const Vudide::LocalizedString& message) override { _text->SetText(message.ToString()); }
  FIELDS(InformativeContent, Component, _text)

 private:
  Ref<Engine::Label> _text;
};
COMPONENT(InformativeContent)

}  // namespace
