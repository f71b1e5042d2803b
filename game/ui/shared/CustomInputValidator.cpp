/*
 * Decides character by character what an input field takes: the function set on the field asks the
 * rules of this asset, and 0 refuses the character.
 */
#include "game/ui/shared/CustomInputValidator.h"

#include <unicode/uchar.h>

#include "engine/base/Text.h"

ASSET(CustomInputValidator)

char32_t CustomInputValidator::Validate(const std::string&, std::size_t& pos, char32_t ch) const {
  const auto character = static_cast<UChar32>(ch);
  const bool isRoman = (ch >= 'a' && ch <= 'z') || (ch >= 'A' && ch <= 'Z');
  // The rules add up. With _digit and _romanLetters on and _anyLetter off, 'é' passes only if
  // _otherAllowedCharacters holds it.
  const bool isAccepted = (_romanLetters && isRoman) || (_digit && u_isdigit(character)) ||
                          (_anyLetter && u_isalpha(character)) ||
                          Contains(_otherAllowedCharacters, Engine::FromCodePoint(ch)) || (_allowSpace && ch == ' ');
  if (!isAccepted) return 0;
  ++pos;
  return ch;
}

void CustomInputValidator::ApplyTo(Engine::InputField& field) const {
  // The Ref keeps the asset within reach of the field's function.
  field.SetValidator([self = Ref(this)](const std::string& text, std::size_t place, char32_t character) {
    return self->Validate(text, place, character);
  });
}
