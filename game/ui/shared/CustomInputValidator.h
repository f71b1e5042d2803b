#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/ui/InputField.h"
#include "game/foundation/Engine.h"

// Which characters a text field takes. A character is taken when one of the rules allows it.
class CustomInputValidator : public Engine::Asset {
 public:
  // The character, and `pos` moves past it; or 0.
  char32_t Validate(const std::string& text, std::size_t& pos, char32_t ch) const;
  void ApplyTo(Engine::InputField& field) const;

  FIELDS(CustomInputValidator, Engine::Asset, _anyLetter, _romanLetters, _allowSpace, _digit, _otherAllowedCharacters)

 private:
  bool _anyLetter = true;
  bool _romanLetters = false;
  bool _allowSpace = false;
  bool _digit = true;
  std::string _otherAllowedCharacters;
};
