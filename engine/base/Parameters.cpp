/*
 * Keeps the values behind the typed templates as std::any in an ordered map, where a repeated key
 * replaces the earlier value but keeps its place.
 */
#include "engine/base/Parameters.h"

namespace Engine {

Parameters::Parameters(std::initializer_list<Entry> entries) {
  for (const Entry& entry : entries) _values.Set(entry.key, entry.value);
}

void Parameters::SetAny(const std::string& key, std::any value) { _values.Set(key, std::move(value)); }
const std::any* Parameters::FindAny(std::string_view key) const { return _values.Find(key); }
void Parameters::Remove(std::string_view key) { _values.Remove(key); }
bool Parameters::Empty() const { return _values.Empty(); }

}  // namespace Engine
