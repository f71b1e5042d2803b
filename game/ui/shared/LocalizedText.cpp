#include "game/ui/shared/LocalizedText.h"

#include <utility>

#include "engine/assets/Layout.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Parts.h"
#include "game/foundation/text/Texts.h"

namespace {

const Engine::LayoutAttribute key("key", [](Object& object, std::string_view text, Engine::LayoutContext& context) {
  context.SetField(*object.GetOrAdd<LocalizedText>(), "key", text);
});

}  // namespace

COMPONENT(LocalizedText)

void LocalizedText::SetKey(std::string key) {
  _key = std::move(key);
  if (ActiveAndEnabled()) Show();
}

void LocalizedText::OnEnabled() {
  LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(EnabledLifetime(), [this] { Show(); });
}

void LocalizedText::Show() {
  if (_key.empty()) return;
  if (auto* field = Object()->Get<Engine::InputField>()) return field->SetPlaceholder(Translation(_key));
  Engine::SetTextOf(*Object(), Translation(_key));
}
