/*
 * Only registers the component; its accessors are inline in the class.
 */
#include "game/ui/shared/ReferencesHolderManager.h"

COMPONENT(ReferencesHolderManager)
