/*
 * Holds one alliance profile for the views that show or mark it. Rows put it in, observers follow
 * the property, and null means that none is shown.
 */
#pragma once

#include <cstdint>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/world/models/Alliances.h"

// The alliance whose row was opened last, in whichever list: "alliances/shown/alliance".
class AlliancesProfileDataScriptables : public Engine::Asset {
 public:
  using Profile = Ptr<Models::Alliance::AllianceProfile>;

  const ReadOnlyProperty<Profile>& AllianceProfileDataProperty() const { return _profile; }
  std::int64_t AllianceId() const { return _profile.Value()->Id; }  // only while one is held

  void SetAlliance(const Profile& profile) { _profile.SetValue(profile); }
  // Tells the observers even when the same profile is held already, where SetAlliance() stays
  // silent.
  void SetAllianceAndForceNotify(const Profile& profile) { _profile.ForceSet(profile); }
  void ClearAlliance() { _profile.SetValue({}); }

  FIELDS(AlliancesProfileDataScriptables, Engine::Asset)

 protected:
  void OnEnabled() override;

 private:
  Property<Profile> _profile;
  Lifetime _lifetime;
};
