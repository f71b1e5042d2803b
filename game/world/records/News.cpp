/*
 * Lists the fields of the newspaper, the picture stories and the word of the day. GazetteRequest
 * alone derives from GLOBAL::BaseMessage; the others, StoryResponse included, pass void.
 */
#include "game/world/records/News.h"

namespace APIJSON::GAZETTE {

FIELDS_DEFINED(GazetteReaction, void, id, type, image, title, bonusLabel, targetLabel, validationText)
FIELDS_DEFINED(GazetteObject, void, timeRemaining, title, subTitle, description, image, reaction)
FIELDS_DEFINED(Gazette, void, hasEvent, message, reactionChoice, gazette)
FIELDS_DEFINED(GazetteBonus, void, element, detail)
FIELDS_DEFINED(GazetteBonuses, void, category, image, bonusList)
FIELDS_DEFINED(GazetteRequest, GLOBAL::BaseMessage, gazette, bonus, activeBonus)

}  // namespace APIJSON::GAZETTE

namespace APIJSON::Story {

// The namespace and the struct share the name Story, so code outside has to write Story::Story for
// the type.
FIELDS_DEFINED(Story, void, key, timeBetweenImages, timeBetweenDisplay, images)
FIELDS_DEFINED(StoryResponse, void, story)

}  // namespace APIJSON::Story

namespace APIJSON::ALERTS {

FIELDS_DEFINED(WordOfTheDay, void, id, message, image, link, read, webview)

}  // namespace APIJSON::ALERTS
