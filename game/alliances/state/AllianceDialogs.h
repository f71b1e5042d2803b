#pragma once

#include <string>

#include "game/foundation/text/AsTyped.h"
#include "game/ui/dialogs/Popup.h"

// The dialogs that all alliance screens are made of.
namespace AllianceDialogs {

using Vudide::LocalizedString;

inline LocalizedString Words(std::string key) { return LocalizedString::FromKey(std::move(key)); }
inline LocalizedString Ok() { return Words("BaseTranslation/Ok"); }

// Yes does nothing when `asker` is gone by then.
void Confirm(Component& asker, PopupModel& model, LocalizedString title, LocalizedString message,
             std::function<void()> onYes);
// With the button "Ok", ready to be shown.
Popups::RewardPopupBuilder Reward(Popups::RewardPopupType type, LocalizedString title, LocalizedString message);
// A small one with the director's portrait.
Popups::RewardPopupBuilder NewDirector(LocalizedString message, const std::string& avatarName, int stars);

}  // namespace AllianceDialogs
