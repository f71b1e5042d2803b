/*
 * Gives text fields a translated placeholder or a translated first text.
 */
#include "game/ui/controls/BetterUIInput.h"

#include "game/foundation/text/Texts.h"

COMPONENT(BetterUIInput)

void BetterUIInput::OnCreated() {
  // Without a key the placeholder's colour stays untouched too.
  if (_placeholderKey.empty()) return;
  Object()->Require<Engine::InputField>().SetPlaceholder(Translation(_placeholderKey));
  Ref(Object()->FindBelow("Placeholder"))->Require<Engine::Label>().SetColor(_placeholderColor);
}

namespace {

// A text field that isn't empty at first.
class SetUIInputValueByKey : public Component {
  // Translated once, at the start; after that it is ordinary text in the field.
  std::string _key;
  FIELDS(SetUIInputValueByKey, Component, _key)

  void OnStart() override { Object()->Require<Engine::InputField>().SetText(Translation(_key)); }
};
COMPONENT(SetUIInputValueByKey)

}  // namespace
