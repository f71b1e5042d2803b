#pragma once

#include <optional>
#include <string>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/ui/views/View.h"

// Pictures of the game's servers: the entry is their address or their path there. A new one ends the loading of the one
// before, so that a late picture never lands in a row that shows something else by now.

// On an Image, which is switched off while the path is empty. It follows its model in the dark, too.
class ImageFromURLApplier : public View {
 public:
  using View::View;
  FIELDS(ImageFromURLApplier, View, _flowImages, _skipResetToInitPhase)

 protected:
  void OnEnabled() override {}
  void OnStart() override { Follow(Lifetime()); }
  bool Show(const Engine::Type& type, const void* value) override;
  void ShowNone() override { Load(""); }

 private:
  void Load(const std::string& path);

  ImageStorageExtensions::ImagesFlow _flowImages;
  bool _skipResetToInitPhase = false;  // the old picture stays until the new one is there
  std::optional<std::string> _path;
};

// On a RawImage: one look while it loads, another one when there is no picture or it can't be had.
class RawImageFromURLApplier : public View {
 public:
  using View::View;
  FIELDS(RawImageFromURLApplier, View, _flowImages)

 protected:
  void OnEnabled() override;
  bool Show(const Engine::Type& type, const void* value) override;

 private:
  void Load(const std::string& path);
  Tilemint::TextureContainer& Container() const;

  ImageStorageExtensions::ImagesFlow _flowImages;
};

// On an Image or a RawImage that is hidden until its picture is there.
class DisplayImageFromURLView : public View {
 public:
  using LifecycleEvent = ImageStorageExtensions::LifecycleEvent;

  explicit DisplayImageFromURLView(std::string_view entry = "", LifecycleEvent keepsUntil = LifecycleEvent::Destroyed)
      : View(entry), _keepsUntil(keepsUntil) {}
  FIELDS(DisplayImageFromURLView, View)

 protected:
  void OnEnabled() override;
  bool Show(const Engine::Type& type, const void* value) override;

 private:
  void Load(const std::string& path);
  Engine::Graphic& Image() const;
  Tilemint::TextureContainer& Container() const;

  LifecycleEvent _keepsUntil;  // the picture, and its loading
  std::string _path;
};

// Gone with its row.
class ImageView : public DisplayImageFromURLView {
 public:
  explicit ImageView(std::string_view entry = "") : DisplayImageFromURLView(entry, LifecycleEvent::Disabled) {}
};
using DisplayRawImageFromURLView = ImageView;
