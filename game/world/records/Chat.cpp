/*
 * Defines the field lists of the chat records: the server credentials and the profiles of players
 * and game characters. The two messages build on BaseMessage; the others have no base.
 */
#include "game/world/records/Chat.h"

namespace API_CV::CV_JSON::Chat {

FIELDS_DEFINED(Credentials, void, serverKey, domain, port, ssl)
FIELDS_DEFINED(ChatAuthenticationParameters, BaseMessage, credentials)
FIELDS_DEFINED(Profile, void, id, pseudo, companyName, username, avatar, allianceId, inAlliance, allianceRoleName,
               currentStars)
FIELDS_DEFINED(CharacterData, void, id, name, image)
FIELDS_DEFINED(Profiles, BaseMessage, profiles, characters)

}  // namespace API_CV::CV_JSON::Chat
