#pragma once

#include "game/shop/catalogue/ShopOffer.h"
#include "game/ui/inputs/Tooltips.h"

// What a card shows of the contents of its offer.
namespace OfferContentExtensions {

// A promotion has made it more, or has added it.
inline bool HasPromo(const OfferContent& content) { return content.TitleBeforePromo || content.IsBonusContent; }

// A miniature: ImagePath, Title, TextColor, ContentSize and Tooltip; of an aircraft LiveryStickerPath, too.
AnyModel ExtractView(const Ptr<OfferContent>& content);
// What a tap on it explains.
Tooltips::TooltipView GetTooltipView(const OfferContent& content);

}  // namespace OfferContentExtensions
