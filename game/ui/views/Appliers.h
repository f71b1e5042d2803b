#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/views/View.h"

// As views write it: texts, numbers with their separators, money with its picture. Empty for what has no words.
std::string StandardText(const Engine::Type& type, const void* value);

// How a view writes its entry: Write<&TaxText>() with std::string TaxText(const Models::Dollars& tax).
struct TextWriter {
  const std::type_info* type = nullptr;
  std::string (*write)(const void* value) = nullptr;
};
template <class T>
struct ArgumentOf;
template <class T>
struct ArgumentOf<std::string (*)(T)> {
  using Is = std::remove_cvref_t<T>;
};
template <auto write>
TextWriter Write() {
  using Value = typename ArgumentOf<decltype(write)>::Is;
  return {&typeid(Value), [](const void* value) { return write(*static_cast<const Value*>(value)); }};
}

// On the label of its object, also of a button. It says "N/A" until a model comes.
class ShowText : public View {
 public:
  explicit ShowText(std::string_view entry = "", TextWriter writer = {}) : View(entry), _writer(writer) {}

  FIELDS(ShowText, View)

 protected:
  void OnCreated() override;
  bool Show(const Engine::Type& type, const void* value) override;

 private:
  TextWriter _writer;
};

class TextColorApplier : public ViewOf<Color> {
 public:
  using ViewOf::ViewOf;
  FIELDS(TextColorApplier, View)

 protected:
  void Show(const Color& color) override { Object()->Require<Engine::Label>().SetColor(color); }
};

class TextSizeApplier : public ViewOf<int> {
 public:
  using ViewOf::ViewOf;
  FIELDS(TextSizeApplier, View)

 protected:
  void Show(const int& size) override { Object()->Require<Engine::Label>().SetFontSize(static_cast<float>(size)); }
};

class ImageColorApplier : public ViewOf<Color> {
 public:
  using ViewOf::ViewOf;
  FIELDS(ImageColorApplier, View)

 protected:
  void Show(const Color& color) override { Object()->Require<Engine::Image>().SetColor(color); }
};

class ImageSpriteApplier : public ViewOf<Ref<Engine::Sprite>> {
 public:
  using ViewOf::ViewOf;
  FIELDS(ImageSpriteApplier, View)

 protected:
  void Show(const Ref<Engine::Sprite>& sprite) override { Object()->Require<Engine::Image>().SetSprite(sprite.Get()); }
};

// Its object is there while the entry is what `_activeIf` says, and never without a model. It follows in the dark, too:
// else it couldn't come back.
class GameObjectActiveStateApplier : public ViewOf<bool> {
 public:
  explicit GameObjectActiveStateApplier(std::string_view entry = "", bool staysWithoutModel = false)
      : ViewOf(entry), _staysWithoutModel(staysWithoutModel) {}
  FIELDS(GameObjectActiveStateApplier, View, _activeIf)

 protected:
  void OnEnabled() override {}
  void OnStart() override { Follow(Lifetime()); }
  void Show(const bool& state) override { Object()->SetActive(state == _activeIf); }
  void ShowNone() override;

 private:
  bool _activeIf = true;
  bool _staysWithoutModel = false;  // as it is
};

class ButtonInteractableStateApplier : public ViewOf<bool> {
 public:
  using ViewOf::ViewOf;
  FIELDS(ButtonInteractableStateApplier, View)

 protected:
  void Show(const bool& interactable) override { Object()->Require<Engine::Button>().SetInteractable(interactable); }
  void ShowNone() override { Show(true); }
};

// A click runs the action of the model.
class ButtonVezududActionApplier : public ViewOf<Action> {
 public:
  using ViewOf::ViewOf;
  FIELDS(ButtonVezududActionApplier, View)

 protected:
  void OnCreated() override;
  void Show(const Action& action) override { _action = action; }

 private:
  Action _action;
};
