/*
 * Writes common values as text for the views. The functions that take an optional hand a missing
 * value to NAViewNullRef with the name of its type.
 */
#include "game/ui/views/StandardTexts.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

namespace ViewRelatedExtensions {

std::string InProgress() { return Translation("Data/Computing"); }

std::string ToStandardView(const ALL_ROUTES::MinimalRoute& route) {
  return route.Airport1()->IATA() + "/" + route.Airport2()->IATA();
}

std::string ToStandardMembersCountFractionView(const std::optional<Models::AlliancesMembersCount>& count, int max) {
  return count ? Format("{0} / {1}", count->Count, max) : NAViewNullRef("Models.AlliancesMembersCount");
}

std::string ToStandardMilesView(const std::optional<Models::Miles>& miles) {
  // Only a missing value ends here; 0 miles is a value and is written as such.
  if (!miles) return NAViewNullRef("Models.Miles");
  return EmojiConstants::WithEmoji(Wording::Count(miles->Value), EmojiConstants::Miles);
}

std::string ToStandardIDView(const std::optional<Models::UserID>& id) {
  // Player 1234 becomes "#M1234" when IsSpeed holds and "#P1234" otherwise.
  return id ? Format("#{0}{1}", API_CV_Info::IsSpeed() ? "M" : "P", id->Value) : NAViewNullRef("Models.UserID");
}

}  // namespace ViewRelatedExtensions
