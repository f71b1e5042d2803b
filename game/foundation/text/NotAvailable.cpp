/*
 * Logs an error that names the given type and returns the fixed NAView text for display.
 */
#include "game/foundation/text/NotAvailable.h"

#include "game/foundation/Engine.h"
#include "game/foundation/logging/Logs.h"

std::string ViewRelatedExtensions::NAViewNullRef(std::string_view type) {
  Logs::Error.Write(Format("Suspected issue on {0} into your view", type));
  return std::string(NAView);
}
