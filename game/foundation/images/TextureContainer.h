#pragma once

#include <memory>
#include <optional>

#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

namespace Tilemint {

// Stands beside a widget and puts pictures into it that come later. Without one the widget has its own look; when it
// has nothing to show it is switched off.
class TextureContainer : public Component {
 public:
  // When the picture is let go.
  enum class AutoDisposeLifecycleEvent { Destroyed = 0, Disabled = 1 };

  // A sprite of the look, or a picture; or nothing.
  struct Look {
    Ref<Engine::Sprite> sprite = {};
    Ptr<Engine::Texture> texture = {};
    bool shimmers = false;  // as a placeholder

    explicit operator bool() const { return sprite || texture; }
    bool operator==(const Look&) const = default;
  };

  void PlugToLifecycle(AutoDisposeLifecycleEvent event);  // once

  // Edges of the picture that keep their thickness when an image stretches it.
  TextureContainer& WithBorder(const Engine::Borders& border);
  TextureContainer& WithFrameDelayBeforeReleasingTexture(int frames);

  void Show(const Look& look);
  bool IsUntouched() const { return Shown() == _shown; }  // nobody else has changed the widget since
  void RestoreImage();                                    // unless somebody else has changed the widget
  void Clear();

  // Makes `load` the one loading of this widget: the one before ends, and so does this one with the next. A picture
  // that comes after somebody else has changed the widget is dropped.
  Observable<bool> Load(const Observable<Ptr<Engine::Texture>>& load, const Look& placeHolder,
                        bool restoreInitialSetup);
  void ClearImageLoading(bool restoreImage);

  FIELDS(TextureContainer, Component)

 protected:
  void OnDisabled() override;

  virtual Look Shown() const = 0;
  virtual void Put(const Look& look) = 0;
  virtual Component* Widget() const = 0;

  const Engine::Borders& Border() const { return _border; }

 private:
  Observable<Ptr<Engine::Texture>> Shimmering(const Observable<Ptr<Engine::Texture>>& load);

  Engine::Borders _border;
  std::optional<int> _frameCountBeforeReleasingTexture;  // else that of the storage
  Ref<Engine::Group> _shimmer;

  Look _shown;               // as the widget gave it back
  std::optional<Look> _own;  // of the widget, while something of ours is in it
  LifetimeSlot _loading;
  bool _restoresWhenCancelled = true;
  std::optional<AutoDisposeLifecycleEvent> _disposeEvent;
};

class ImageTextureContainer : public TextureContainer {
 public:
  FIELDS(ImageTextureContainer, TextureContainer)

 protected:
  Look Shown() const override;
  void Put(const Look& look) override;
  Component* Widget() const override;

 private:
  std::unique_ptr<Engine::Sprite> _picture;
};

class RawImageTextureContainer : public TextureContainer {
 public:
  FIELDS(RawImageTextureContainer, TextureContainer)

 protected:
  Look Shown() const override;
  void Put(const Look& look) override;
  Component* Widget() const override;
};

// That of the widget, made when it has none.
TextureContainer& ToTextureContainer(const Engine::Image& image, TextureContainer::AutoDisposeLifecycleEvent event);
TextureContainer& ToTextureContainer(const Engine::RawImage& image, TextureContainer::AutoDisposeLifecycleEvent event);

}  // namespace Tilemint
