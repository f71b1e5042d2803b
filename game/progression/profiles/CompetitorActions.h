/*
 * Declares the button that a competitor's page uses for alliance invitations. Its state is set by
 * one of three private setters, and the cooldown one takes the date on which the wait ends. While
 * a countdown runs, ticks arrive through ICountdownDisplayer, and disabling the component clears
 * it.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/progression/profiles/UserProfile.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/dialogs/PopupModel.h"

// Invites the competitor of its page into the player's alliance, once a week.
class OpenAllianceFromCompetitorProfile : public Component, public ICountdownDisplayer {
 public:
  static constexpr int InvitationCooldownInDays = 7;

  void RefreshButton();

  FIELDS_DECLARED(OpenAllianceFromCompetitorProfile)

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { CountdownDisposable().Clear(); }

 private:
  void OnCountdownTick(TimeSpan timeLeft) override;
  // Expiry calls the setter for the inviting state itself, without going through RefreshButton.
  void OnCountdownExpires() override { SetCanInviteInAlliance(); }

  void SetCanInviteInAlliance();
  void SetCompetitorInOtherAlliance();
  void SetIsInCooldown(const DateTime& dueDate);
  void Show(const std::string& labelKey, const Ref<UISpriteStyleData>& style, Action onClick);
  void InviteInMyAlliance(int airlineId);

  Ref<Engine::Button> _button;
  Ref<UISpriteStyleApplier> _styleApplier;
  Ref<UISpriteStyleData> _lockedStyle;
  Ref<UISpriteStyleData> _defaultStyle;
  Ref<PopupModel> _informationModel;
  Action _onClick;
};
