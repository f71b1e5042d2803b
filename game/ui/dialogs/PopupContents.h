#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/dialogs/Popup.h"

// What can stand inside a dialog. The builder fills a body by these interfaces, whatever its class is.

class IContainsImage {
 public:
  virtual ~IContainsImage() = default;
  virtual void SetWebImage(const std::string& path) = 0;
  virtual void SetWebBackgroundImage(const std::string& path) = 0;
};

class IContainsMessage {
 public:
  virtual ~IContainsMessage() = default;
  virtual void SetMessage(const Vudide::LocalizedString& message) = 0;
};

// None hides the picture.
class IContainsSprite {
 public:
  virtual ~IContainsSprite() = default;
  virtual void SetSprite(const Popups::Picture& picture) = 0;
  virtual void SetBackgroundSprite(const Popups::Picture& picture) = 0;
};

class IContainsTexture {
 public:
  virtual ~IContainsTexture() = default;
  virtual void SetTexture(const Popups::Picture& picture) = 0;
  virtual void SetBackgroundTexture(const Popups::Picture& picture) = 0;
};

// A message and a text field that the caller reads.
class SimpleInputContent : public Component, public IContainsMessage {
 public:
  Engine::InputField& Input() const { return *_input; }
  void SetMessage(const Vudide::LocalizedString& message) override { _message->SetText(message.ToString()); }

  FIELDS(SimpleInputContent, Component, _message, _input)

 private:
  Ref<Engine::Label> _message;
  Ref<Engine::InputField> _input;
};

// A message beside or below a picture that the caller chooses.
class ImageAndTextContent : public Component, public IContainsMessage {
 public:
  void SetImage(const Ref<Engine::Sprite>& sprite) { _image->SetSprite(sprite.Get()); }
  void SetMessage(const Vudide::LocalizedString& message) override { _text->SetText(message.ToString()); }

  FIELDS(ImageAndTextContent, Component, _image, _text)

 private:
  Ref<Engine::Image> _image;
  Ref<Engine::Label> _text;
};

// A picture that is a layout of its own.
class GameObjectImageContent : public Component {
 public:
  void AddSceneObjectImage(const Engine::Object& image) { image.Copy(_imageContainer.Get()); }

  FIELDS(GameObjectImageContent, Component, _imageContainer)

 private:
  Ref<Engine::Object> _imageContainer;
};
