#pragma once

#include "game/world/models/Alliances.h"

// Only says which right its object needs: the screen above it shows and hides it.
class GameObjectActivatorFunctionOfRight : public Component {
 public:
  AlliancesRight::Rights right = AlliancesRight::Rights::MANAGE_ROLE;
  FIELDS(GameObjectActivatorFunctionOfRight, Component, right)
};
