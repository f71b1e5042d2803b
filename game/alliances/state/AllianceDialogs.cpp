/*
 * Builds the yes/no question and the two reward popups that alliance screens use. The question is
 * shown at once, while the reward builders go back to the caller, who can still add to them and
 * has to show them.
 */
#include "game/alliances/state/AllianceDialogs.h"

#include "game/alliances/state/AllianceStore.h"
#include "game/ui/portraits/Portraits.h"

namespace AllianceDialogs {

void Confirm(Component& asker, PopupModel& model, LocalizedString title, LocalizedString message,
             std::function<void()> onYes) {
  Popup::Create(model)
      .SetTitle(std::move(title))
      .SetMessage(std::move(message))
      .SetYesAndNo([alive = Ref(&asker), onYes = std::move(onYes)] {
        // The Ref is tested when Yes is pressed, not when the dialog is built, so a callback that
        // captured the asker can't run after it is gone.
        if (alive) onYes();
      })
      .Show();
}

Popups::RewardPopupBuilder Reward(Popups::RewardPopupType type, LocalizedString title, LocalizedString message) {
  return Popup::CreateReward(type).SetTitle(std::move(title)).SetMessage(std::move(message)).SetOk();
}

Popups::RewardPopupBuilder NewDirector(LocalizedString message, const std::string& avatarName, int stars) {
  // Just the level, the first of the pair, is needed to pick the outer sprite.
  const StarsHelper::StarLevel level = StarsHelper::GetStar(ShownStars(stars)).first;
  return Popups::RewardPopupBuilder(*Ref(Engine::FindAsset<PopupModel>("alliances/state/directorDialog")))
      .SetTitle(Words("Alliances/GiveLeadership/Reward/Title"))
      .SetMessage(std::move(message))
      .SetOk()
      .SetImage(Ref(TheStore<UserProfileOuterSpriteLibrary>().GetOuterSprite(level)))
      .SetBackgroundImage(Ref(TheStore<AvatarLibrary>().GetAvatarTextureFromWebName(avatarName)));
}

}  // namespace AllianceDialogs
