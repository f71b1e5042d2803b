#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

class I_Badgeable {
 public:
  virtual void SetBadge() = 0;  // brings the marker and its text up to date

 protected:
  ~I_Badgeable() = default;
};

// The small marker on a button, with a number or "!". Each kind decides for itself whether it has something to show:
//
//   <object template="notifications/badges/badge"><AgendaBadge marker="#Marker" label="#Count"/></object>
class NotificationBadge : public Component, public I_Badgeable {
 public:
  virtual bool ShouldDisplayBadge() const { return false; }

  FIELDS(NotificationBadge, Component, (BadgeSpriteObject, "marker"), (BadgeCountLabel, "label"))

 protected:
  void OnCreated() override;
  void OnStart() override { SetBadge(); }
  void OnDestroyed() override;
  void Show(std::string_view text) const;  // the marker with that text, or none when there is nothing to show

  Ref<Engine::Object> BadgeSpriteObject;
  Ref<Engine::Label> BadgeCountLabel;
};

// All badges that exist, also those of hidden screens.
namespace BadgeList {

void Add(NotificationBadge& badge);
void Remove(const NotificationBadge& badge);
// Each looks again, the oldest first. One that comes meanwhile isn't asked.
void RefreshBadges();

}  // namespace BadgeList
