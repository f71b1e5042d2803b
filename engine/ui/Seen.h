#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/UITree.h"

// What a player makes of one item of the screen. Places are on the screen.
namespace Engine {

constexpr float Readable = 0.05f;  // opacity

inline Rectangle PlaceOf(const UITree::Item& item) { return item.place.Around(item.rect->Local()); }
Rectangle TextPlace(const UITree::Item& item, const Label& label);  // around its letters
bool CoversWhatIsBelow(const UITree::Item& item);

}  // namespace Engine
