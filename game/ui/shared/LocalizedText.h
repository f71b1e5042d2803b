#pragma once

#include <string>

#include "engine/ui/Proofreading.h"
#include "game/foundation/Engine.h"

// A text of the game on its object, in the player's language: <text key="BaseTranslation/Ok"/>, <button key="..."/>.
// Of a text field it is the placeholder.
class LocalizedText : public Component, public Engine::Translated {
 public:
  const std::string& Key() const { return _key; }
  void SetKey(std::string key);
  std::vector<std::string> InAllLanguages() const override;

  FIELDS(LocalizedText, Component, _key)
  OPERATIONS(LocalizedText, SetKey)

 protected:
  void OnEnabled() override;

 private:
  void Show();

  std::string _key;
};
