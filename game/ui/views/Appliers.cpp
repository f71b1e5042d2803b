#include "game/ui/views/Appliers.h"

#include "engine/assets/Layout.h"
#include "engine/ui/Parts.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Currency.h"
#include "game/foundation/text/NotAvailable.h"
#include "game/foundation/text/Numbers.h"
#include "game/world/models/Seats.h"

COMPONENT(ShowText)
COMPONENT(TextColorApplier)
COMPONENT(TextSizeApplier)
COMPONENT(ImageColorApplier)
COMPONENT(ImageSpriteApplier)
COMPONENT(GameObjectActiveStateApplier)
COMPONENT(ButtonInteractableStateApplier)
COMPONENT(ButtonVezududActionApplier)

namespace {

const Engine::LayoutAttribute bind("bind", [](Object& object, std::string_view entry, Engine::LayoutContext& context) {
  context.SetField(*object.Add<ShowText>(), "entry", entry);
});

template <class T>
const T* As(const Engine::Type& type, const void* value) {
  if (type.id() == typeid(T)) return static_cast<const T*>(value);
  if constexpr (Engine::Reflected<T>) {
    if (type.table) return static_cast<const T*>(Engine::SeenAs(type.table(), value, typeid(T)));
  }
  return nullptr;
}

std::string WriteInteger(const Engine::Type& type, const void* value) {
  std::int64_t number = 0;
  switch (type.size) {
    case 1: number = *static_cast<const std::int8_t*>(value); break;
    case 2: number = *static_cast<const std::int16_t*>(value); break;
    case 4: number = *static_cast<const std::int32_t*>(value); break;
    default: number = *static_cast<const std::int64_t*>(value);
  }
  return WriteGrouped(number, Culture::OfPlayer().numbers);
}

}  // namespace

std::string StandardText(const Engine::Type& type, const void* value) {
  if (const auto* text = As<std::string>(type, value)) return *text;
  if (const auto* text = As<Vudide::LocalizedString>(type, value)) return text->ToString();
  if (const auto* path = As<FlagPath>(type, value)) return path->Value;
  if (const auto* price = As<Models::Currency>(type, value)) {
    return Converters::CurrencyConverter::ToStandardView(*price).ToString();
  }
  return type.kind == Engine::Kind::Integer ? WriteInteger(type, value) : "";
}

void ShowText::OnCreated() { Engine::SetTextOf(*Object(), ViewRelatedExtensions::NAView); }

bool ShowText::Show(const Engine::Type& type, const void* value) {
  if (_writer.type && type.id() != *_writer.type) return false;
  try {
    Engine::SetTextOf(*Object(), _writer.write ? _writer.write(value) : StandardText(type, value));
  } catch (const std::exception& error) {
    Logs::View.Exception(error).Write();
  }
  return true;
}

void GameObjectActiveStateApplier::ShowNone() {
  if (!_staysWithoutModel) Object()->SetActive(false);
}

void ButtonVezududActionApplier::OnCreated() {
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] {
    if (!_action) return Logs::Warning.Warning().Write("Click action from " + Object()->Path() + " is null");
    const Action action = _action;
    action();
  });
}
