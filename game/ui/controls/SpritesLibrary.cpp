/*
 * Registers the asset type, whose members all stand in the header.
 */
#include "game/ui/controls/SpritesLibrary.h"

ASSET(SpritesLibrary)
