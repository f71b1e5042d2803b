/*
 * Resolves a text when it is read: the key wins over the fixed text, then the parameters are put
 * in by order.
 */
#include "game/foundation/text/LocalizedString.h"

namespace Vudide {

LocalizedString LocalizedString::Replace(const std::vector<Parameter>& parameters) const {
  // The original stays unchanged, and the new parameters run after its own.
  LocalizedString copy = *this;
  copy._parameters.insert(copy._parameters.end(), parameters.begin(), parameters.end());
  return copy;
}

std::string LocalizedString::ToString() const {
  std::string text = _localizationKey.empty() ? _localizedString : Translation(_localizationKey);
  for (const auto& [key, value] : _parameters) text = ReplaceAll(text, key, value);
  return text;
}

}  // namespace Vudide
