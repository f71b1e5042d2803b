#include "game/ui/controls/BetterUIInput.h"

#include "game/foundation/text/Texts.h"

COMPONENT(BetterUIInput)

void BetterUIInput::OnCreated() {
  if (_placeholderKey.empty()) return;
  Object()->Require<Engine::InputField>().SetPlaceholder(Translation(_placeholderKey));
  Ref(Object()->FindBelow("Placeholder"))->Require<Engine::Label>().SetColor(_placeholderColor);
}
