#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/views/View.h"

// As views write it: texts, numbers with their separators, money with its picture, yes and no, the name of a choice.
// Nothing for what has no words.
std::optional<std::string> StandardText(const Engine::Type& type, const void* value);

// How a view writes its entry: Write<&TaxText>() with std::string TaxText(const Models::Dollars& tax). A function that
// takes a pointer is asked for a missing entry, too.
struct TextWriter {
  std::optional<std::string> (*write)(const Engine::Type& type, const void* value) = nullptr;
  std::string (*writeMissing)() = nullptr;
};
template <class Text, class Argument>
std::remove_cvref_t<Argument> ArgumentOf(Text (*)(Argument));
template <auto write>
TextWriter Write() {
  using Argument = decltype(ArgumentOf(write));
  constexpr bool takesMissing = std::is_pointer_v<Argument>;
  TextWriter writer{[](const Engine::Type& type, const void* value) -> std::optional<std::string> {
    const auto* seen = ValueAs<std::remove_const_t<std::remove_pointer_t<Argument>>>(type, value);
    if (!seen) return std::nullopt;
    if constexpr (takesMissing) {
      return write(seen);
    } else {
      return std::string(write(*seen));
    }
  }};
  if constexpr (takesMissing) writer.writeMissing = [] { return write(nullptr); };
  return writer;
}
inline constexpr TextWriter Standard{&StandardText};

// On the label of its object, also of a button. A ready text is shown as it is. Until a model comes it is empty; a view
// that only writes values says "N/A".
class ShowText : public View {
 public:
  explicit ShowText(std::string_view entry = "", TextWriter writer = {}) : View(entry), _writer(writer) {}

  FIELDS(ShowText, View)

 protected:
  void OnCreated() override;
  bool Show(const Engine::Type& type, const void* value) override;
  void ShowMissing() override;
  // Nothing: an entry of this type is none that it can write. What it throws is logged, and the label stays as it is.
  virtual std::optional<std::string> GetText(const Engine::Type& type, const void* value) const;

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

// A material is a colour or a sprite.
class ImageMaterialApplier : public View {
 public:
  using View::View;
  FIELDS(ImageMaterialApplier, View)

 protected:
  bool Show(const Engine::Type& type, const void* value) override;
};

// Its object is there while the entry is what `_activeIf` says. Without a model it stays as it is.
class Activator : public ViewOf<bool> {
 public:
  explicit Activator(std::string_view entry = "", Bound bound = Bound::FromCreation) : ViewOf(entry, bound) {}
  FIELDS(Activator, View, _activeIf)

 protected:
  void Show(const bool& state) override { Object()->SetActive(state == _activeIf); }

 private:
  bool _activeIf = true;
};

// Likewise, but never without a model.
class GameObjectActiveStateApplier : public Activator {
 public:
  explicit GameObjectActiveStateApplier(std::string_view entry = "") : Activator(entry, Bound::FromStart) {}
  FIELDS(GameObjectActiveStateApplier, Activator)

 protected:
  void ShowNone() override { Object()->SetActive(false); }
};

class ButtonInteractableStateApplier : public ViewOf<bool> {
 public:
  using ViewOf::ViewOf;
  FIELDS(ButtonInteractableStateApplier, View)

 protected:
  void Show(const bool& interactable) override { Object()->Require<Engine::Button>().SetInteractable(interactable); }
  void ShowNone() override { Show(true); }
};

// Starts the state of that name on the animator of its object; an empty name switches the animator off.
class AnimationsTriggerSetterView : public ViewOf<std::string> {
 public:
  using ViewOf::ViewOf;
  FIELDS(AnimationsTriggerSetterView, View)

 protected:
  void Show(const std::string& trigger) override;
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
