#pragma once

#include <vector>

#include "game/shop/catalogue/ShopOffer.h"
#include "game/ui/dialogs/UIParticlesParameters.h"

// The symbols that fly to the header after a purchase: one burst for each currency that the offer gives and the header
// shows.
namespace ShopPurchaseParticles {

std::vector<Particles::UIParticlesParameters> GetParticlesToEmit(const IShopOffer& offer);
int GetParticleAmount(CurrencyType type, int quantity);

}  // namespace ShopPurchaseParticles
