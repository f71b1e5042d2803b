#pragma once

#include <optional>
#include <string>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/ui/views/View.h"

// Pictures of the game's servers: the entry is their address or their path there. A new one ends the loading of the one
// before, so that a late picture never lands in a row that shows something else by now.

// A path, an address, or a record of one; empty when the entry holds nothing.
class PictureView : public View {
 public:
  using View::View;

 protected:
  bool Show(const Engine::Type& type, const void* value) final;
  void ShowMissing() final { Load(""); }
  virtual void Load(const std::string& path) = 0;
};

// On an Image, which is switched off while the path is empty. It follows its model in the dark, too, once a frame.
class ImageFromURLApplier : public PictureView {
 public:
  explicit ImageFromURLApplier(std::string_view entry = "") : PictureView(entry, Bound::FromStart) {}

  // From now on it follows only until `lifetime` ends, and lets its picture go then.
  void UpdateViewAccordingToModel(Engine::Lifetime& lifetime);

  FIELDS(ImageFromURLApplier, View, _flowImages, _skipResetToInitPhase)

 protected:
  void Follow(Engine::Lifetime& lifetime) override;
  void ShowNone() override { Load(""); }
  void Load(const std::string& path) override;

 private:
  void FollowOnceAFrame(Engine::Lifetime& lifetime);

  ImageStorageExtensions::ImagesFlow _flowImages;
  bool _skipResetToInitPhase = false;  // the old picture stays until the new one is there
  std::optional<std::string> _path;
  bool _followsOnRequest = false;
  LifetimeSlot _following;
};

// On a RawImage: one look while it loads, another one when there is no picture or it can't be had.
class RawImageFromURLApplier : public PictureView {
 public:
  using PictureView::PictureView;
  FIELDS(RawImageFromURLApplier, View, _flowImages)

 protected:
  void OnEnabled() override;
  void Load(const std::string& path) override;

 private:
  Tilemint::TextureContainer& Container() const;

  ImageStorageExtensions::ImagesFlow _flowImages;
};

// On an Image or a RawImage that is hidden until its picture is there.
class DisplayImageFromURLView : public PictureView {
 public:
  using LifecycleEvent = ImageStorageExtensions::LifecycleEvent;

  explicit DisplayImageFromURLView(std::string_view entry = "", LifecycleEvent keepsUntil = LifecycleEvent::Destroyed)
      : PictureView(entry), _keepsUntil(keepsUntil) {}
  FIELDS(DisplayImageFromURLView, View)

 protected:
  void OnEnabled() override;
  void Load(const std::string& path) override;

 private:
  Engine::Graphic& Image() const;
  Tilemint::TextureContainer& Container() const;

  LifecycleEvent _keepsUntil;  // the picture, and its loading
  std::optional<std::string> _path;
};

// Gone with its row.
class ImageView : public DisplayImageFromURLView {
 public:
  explicit ImageView(std::string_view entry = "") : DisplayImageFromURLView(entry, LifecycleEvent::Disabled) {}
};
using DisplayRawImageFromURLView = ImageView;
