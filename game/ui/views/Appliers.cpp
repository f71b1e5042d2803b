/*
 * Carries entries of a view's model to labels, images, animators and buttons. ShowText asks its
 * writer for the text of a typed value, or StandardText if it has no writer, and reports with
 * false that it can't write a type. StandardText tries ready texts first, then flag paths and
 * money, and at last the plain kinds. The other appliers read the value as the type they expect
 * and hand it to a part of their object.
 */
#include "game/ui/views/Appliers.h"

#include "engine/assets/Layout.h"
#include "engine/ui/Parts.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Currency.h"
#include "game/foundation/text/NotAvailable.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/navigation/NamedAnimator.h"
#include "game/world/models/Seats.h"

COMPONENT(ShowText)
COMPONENT(TextColorApplier)
COMPONENT(TextSizeApplier)
COMPONENT(ImageColorApplier)
COMPONENT(ImageSpriteApplier)
COMPONENT(ImageMaterialApplier)
COMPONENT(Activator)
COMPONENT(GameObjectActiveStateApplier)
COMPONENT(ButtonInteractableStateApplier)
COMPONENT(AnimationsTriggerSetterView)
COMPONENT(ButtonVezududActionApplier)

namespace {

// Each `bind` adds a ShowText of its own, which has no writer and so writes by StandardText.
const Engine::LayoutAttribute bind("bind", [](Object& object, std::string_view entry, Engine::LayoutContext& context) {
  context.SetField(*object.Add<ShowText>(), "entry", entry);
});

// Reads the value through a signed type of its size. Unsigned numbers pass through the unsigned
// twin first, so that widening doesn't extend the sign: the byte 0xC8 gives 200 as unsigned and
// -56 as signed. An enum counts as signed here.
std::int64_t ReadInteger(const Engine::Type& type, const void* value) {
  const bool isUnsigned = type.kind == Engine::Kind::Unsigned;
  const auto read = [=]<class T>(T) -> std::int64_t {
    const T number = *static_cast<const T*>(value);
    return isUnsigned ? static_cast<std::int64_t>(static_cast<std::make_unsigned_t<T>>(number)) : number;
  };
  switch (type.size) {
    case 1: return read(std::int8_t());
    case 2: return read(std::int16_t());
    case 4: return read(std::int32_t());
    default: return read(std::int64_t());
  }
}

std::string NameOfChoice(const Engine::Type& type, std::int64_t choice) {
  // A type without a table of names gives an empty span, so its value is written as a number, like
  // a value that the table lacks.
  for (const Engine::EnumName& one : type.names ? type.names() : std::span<const Engine::EnumName>()) {
    if (one.value == choice) return std::string(one.name);
  }
  return WriteNumber(choice);
}

// Gives the text of a value that already is one, plain or localized. Nothing tells the caller to
// go on trying.
std::optional<std::string> ReadyText(const Engine::Type& type, const void* value) {
  if (const auto* text = ValueAs<std::string>(type, value)) return *text;
  if (const auto* text = ValueAs<Vudide::LocalizedString>(type, value)) return text->ToString();
  return std::nullopt;
}

}  // namespace

std::optional<std::string> StandardText(const Engine::Type& type, const void* value) {
  using Engine::Kind;
  constexpr Engine::NumberDigits Decimals{0, 2};
  if (auto text = ReadyText(type, value)) return text;
  if (const auto* path = ValueAs<FlagPath>(type, value)) return path->Value;
  if (const auto* price = ValueAs<Models::Currency>(type, value)) {
    return Converters::CurrencyConverter::ToStandardView(*price).ToString();
  }
  const Engine::NumberStyle& style = Culture::OfPlayer().numbers;
  switch (type.kind) {
    case Kind::Integer:
    case Kind::Unsigned: return WriteGrouped(ReadInteger(type, value), style);
    case Kind::Float: return WriteNumber(*static_cast<const float*>(value), Decimals, style);
    case Kind::Double: return WriteNumber(*static_cast<const double*>(value), Decimals, style);
    case Kind::Bool:
      return Translation(*static_cast<const bool*>(value) ? "BaseTranslation/Yes" : "BaseTranslation/No");
    case Kind::Enum: return NameOfChoice(type, ReadInteger(type, value));
    default: return std::nullopt;
  }
}

void ShowText::OnCreated() {
  View::OnCreated();
  // A view with a writer and a single entry starts as "N/A". Without a writer, or with several
  // entries separated by commas, the label starts empty.
  const bool onlyWritesValues = _writer.write && !Contains(EntryName(), ",");
  Engine::SetTextOf(*Object(), onlyWritesValues ? ViewRelatedExtensions::NAView : "");
}

std::optional<std::string> ShowText::GetText(const Engine::Type& type, const void* value) const {
  if (!_writer.write) return StandardText(type, value);
  auto text = _writer.write(type, value);
  // A writer made for another type yields nothing; a ready text is then still shown as it is, and
  // only other values are turned down.
  return text ? text : ReadyText(type, value);
}

bool ShowText::Show(const Engine::Type& type, const void* value) {
  try {
    const std::optional<std::string> text = GetText(type, value);
    if (!text) return false;
    Engine::SetTextOf(*Object(), *text);
  } catch (const std::exception&) {
    // An exception ends in true all the same, since false is kept for a type that can't be
    // written.
    Logs::View.Exception(std::current_exception()).Write();
  }
  return true;
}

void ShowText::ShowMissing() {
  // Only a writer whose function takes a pointer has writeMissing. Any other writer logs the
  // missing entry and leaves the label alone, while a view without a writer empties it.
  if (_writer.write && !_writer.writeMissing) {
    return Logs::View.Error().Write(Format("{0} holds nothing: {1}", EntryName(), Object()->Path()));
  }
  Engine::SetTextOf(*Object(), _writer.write ? _writer.writeMissing() : "");
}

// Asks for both types, as ValueAs gives null for the one that doesn't match. A value that is
// neither leaves the image unchanged and returns false.
bool ImageMaterialApplier::Show(const Engine::Type& type, const void* value) {
  Engine::Image& image = Object()->Require<Engine::Image>();
  const auto* color = ValueAs<Color>(type, value);
  const auto* sprite = ValueAs<Ref<Engine::Sprite>>(type, value);
  if (color) image.SetColor(*color);
  if (sprite) image.SetSprite(sprite->Get());
  return color || sprite;
}

void AnimationsTriggerSetterView::Show(const std::string& trigger) {
  NamedAnimator& animator = Object()->Require<NamedAnimator>();
  // Switched on before the trigger is set, so that the animator is running when the trigger
  // reaches it.
  animator.SetEnabled(!trigger.empty());
  if (!trigger.empty()) animator.SetTrigger(trigger);
}

void ButtonVezududActionApplier::OnCreated() {
  ViewOf::OnCreated();
  // Subscribed once for the component's lifetime. The action is looked up at the click, so the one
  // from the latest Show runs without a new subscription.
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] {
    if (!_action) return Logs::Warning.Warning().Write("Click action from " + Object()->Path() + " is null");
    // Runs from a copy, because the action may bring a new model, and Show would then replace
    // _action in the middle of its own call.
    const Action action = _action;
    action();
  });
}
