/*
 * Registers the binding components and builds the table of a HashtableBinding afresh from its
 * entries on each call.
 */
#include "game/ui/shared/Bindings.h"

#include <stdexcept>

COMPONENT(BoolBinding)
COMPONENT(FloatBinding)
COMPONENT(IntBinding)
COMPONENT(StringBinding)
COMPONENT(HashtableBinding)

Parameters HashtableBinding::hash() const {
  Parameters table;
  for (const HashEntry& entry : entries) {
    // Checked before Set, so that neither of two values is dropped unnoticed.
    if (table.Has(entry.key)) throw std::invalid_argument("The key \"" + entry.key + "\" comes twice");
    table.Set(entry.key, entry.value);
  }
  return table;
}
