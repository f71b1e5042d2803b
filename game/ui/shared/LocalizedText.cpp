/*
 * Puts the translation of a key on its object and writes it again when the language changes. The
 * `key` attribute of a layout adds the component where it is lacking and fills in the field, while
 * TextKeysDoor answers whether a text is a known key.
 */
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

class TextKeysDoor : public Component {
  void OnCreated() override {
    Engine::IsTextKey.Open(Lifetime(), [](std::string_view text) { return Single<Texts>().Has(text); });
  }
};
COMPONENT(TextKeysDoor)

}  // namespace

COMPONENT(LocalizedText)

void LocalizedText::SetKey(std::string key) {
  _key = std::move(key);
  // A disabled text only keeps the new key.
  if (ActiveAndEnabled()) Show();
}

std::vector<std::string> LocalizedText::InAllLanguages() const { return Single<Texts>().InAllLanguages(_key); }

void LocalizedText::OnEnabled() {
  // Bound to the enabled lifetime, so a disabled text doesn't follow the language.
  LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(EnabledLifetime(), [this] { Show(); });
}

void LocalizedText::Show() {
  // Without a key, what the object already shows stays.
  if (_key.empty()) return;
  if (auto* field = Object()->Get<Engine::InputField>()) return field->SetPlaceholder(Translation(_key));
  Engine::SetTextOf(*Object(), Translation(_key));
}
