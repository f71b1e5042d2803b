#pragma once

#include "game/progression/profiles/ProfileView.h"
#include "game/ui/home/SideOverlay.h"

class ButtonSelector;
class OpenAllianceFromCompetitorProfile;
class UIElementToggler;

// The profile panel of the home page and its pages.

// A page with an airline's profile.
class UserProfile : public SideOverlayCat {
 public:
  using Airline = APIJSON::AIRLINE::Airline;

  void Toggle(bool isActive) override;
  std::string GetCompanyName() const { return HasProfile() ? _airline->profile->name : ""; }
  int AirlineId() const { return HasProfile() ? _airline->profile->id : -1; }
  int AllianceId() const { return HasProfile() ? _airline->profile->alliance.id : 0; }
  bool IsInAlliance() const { return AllianceId() > 0; }

  FIELDS(UserProfile, SideOverlayCat, _view)

 protected:
  virtual void SetValues();
  bool HasProfile() const { return _airline && _airline->profile; }

  Ref<ProfileView> _view;
  Ptr<const Airline> _airline;

 private:
  Engine::Lifetime _shown;
};

// A competitor. What the player can do about him stands in CompetitorActions.cpp.
class OtherProfile : public UserProfile {
 public:
  void Open(int airlineId);
  void OpenReport();

  FIELDS_DECLARED(OtherProfile)
  OPERATIONS(OtherProfile, OpenReport)

 private:
  void SetValues() override;
  void SetReport();
  void OnReported(int airlineId);

  Ref<UIElementToggler> _reportToggler;
  Ref<Engine::Label> _reportLabel;
  Ref<OpenAllianceFromCompetitorProfile> _allianceButton;
  Engine::Lifetime _request;
};

// The page of the right panel. Its tabs are the player, the ranking, the seasons and the last competitor.
class Profile : public SideOverlayWithCat {
 public:
  static Profile* Instance() { return SceneSingle<Profile>::Registered(); }

  void Display() override;
  void OpenMyProfile() { OpenCat(Player); }
  void OpenRanking() { OpenCat(Ranking); }
  void OpenRankingMagnate() { OpenCat(Seasons); }
  void OpenCompetitor();
  // The player's own id leads to his own page.
  void OpenProfile(int airlineId);

  FIELDS_DECLARED(Profile)
  OPERATIONS(Profile, OpenMyProfile)

 protected:
  void OnCreated() override;

 private:
  enum Cat { Player, Ranking, Seasons, Competitor };
  void OpenCat(int index);
  void SelectAndDisplayCat(int index);

  std::vector<Ref<ButtonSelector>> _buttons;
  Ref<OtherProfile> _otherProfile;
};
