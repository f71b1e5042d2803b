/*
 * Builds the translated text of a step and finds the tour id that stands in for another.
 */
#include "game/tutorials/tours/GuidedTour.h"

#include <algorithm>

#include "game/foundation/text/Texts.h"

ASSET(GuidedTourInfo)
ASSET(GuidedTourAlias)

std::string GuidedStep::GetTranslatedString() const {
  std::string text = Translation(ExplanationKey);
  // Replacements run in list order on the result so far, so a later one also changes words an
  // earlier one put in.
  for (const StringParams& params : _stringParams) {
    text = ReplaceAll(text, params.ReplacedValue, Translation(params.TranslationKey));
  }
  return text;
}

const std::string& GuidedTourAlias::Resolve(const std::string& id) const {
  const auto alias = std::ranges::find(_guidedTourAliases, id, &GuidedTourAliasElement::OriginalGuidedTourId);
  // May return the argument itself, so the result must not outlive id. An alias of an alias is not
  // followed.
  return alias == _guidedTourAliases.end() ? id : alias->EquivalentGuidedTourId;
}
