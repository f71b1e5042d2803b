/*
 * Decides for each kind of badge whether its marker shows and which text it carries. Two abstract
 * bases read the summary held by GameNotificationHandler: one turns a number into text, the other
 * a condition into "!", and the kinds built on them supply that number or condition. The games'
 * badge asks other badges instead, and the agenda's asks Doors. SetBadge brings a badge up to
 * date: it hands the text to Show, which calls ShouldDisplayBadge itself to switch the marker.
 */
#include <cmath>
#include <numbers>

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/notifications/Doors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"

// What each badge shows, and when.
namespace {

using Summary = GameNotificationHandler::Model;

// ---------------------------------------------------------------- Those of the server's summary

// A number above 0.
class CountingBadge : public NotificationBadge {
 public:
  bool ShouldDisplayBadge() const override { return Count() > 0; }
  void SetBadge() override { Show(WriteNumber(Count())); }

 protected:
  virtual int CountIn(const Summary& summary) const = 0;

 private:
  // Without a handler the count is 0, which hides the badge.
  int Count() const {
    const auto* handler = GameNotificationHandler::Instance();
    return handler ? CountIn(handler->Notifications()) : 0;
  }
};

// "!"
class AlertingBadge : public NotificationBadge {
 public:
  bool ShouldDisplayBadge() const override {
    const auto* handler = GameNotificationHandler::Instance();
    // The handler is tested first, so WaitsIn can count on a summary being there.
    return handler && WaitsIn(handler->Notifications());
  }
  void SetBadge() override { Show("!"); }

 protected:
  virtual bool WaitsIn(const Summary& summary) const = 0;
};

class AllianceNotificationBadge : public CountingBadge {
  FIELDS(AllianceNotificationBadge, NotificationBadge)
  int CountIn(const Summary& summary) const override { return summary.NewsUnreadCount; }
};
COMPONENT(AllianceNotificationBadge)

class MailNotificationBadge : public CountingBadge {
  FIELDS(MailNotificationBadge, NotificationBadge)
  int CountIn(const Summary& summary) const override { return summary.MessagesUnreadCount; }
};
COMPONENT(MailNotificationBadge)

class AuctionsNotificationBadge : public CountingBadge {
  bool _countMyAuctions = true;
  bool _countBidding = true;
  FIELDS(AuctionsNotificationBadge, NotificationBadge, _countMyAuctions, _countBidding)

  int CountIn(const Summary& summary) const override {
    // A list that is switched off or absent counts as 0. With 2 ids in Auction, 3 in Bidding and
    // _countBidding off, the sum is 2 + 0 = 2.
    const auto count = [](bool counts, const auto& ids) { return counts && ids ? static_cast<int>(ids->size()) : 0; };
    return count(_countMyAuctions, summary.AuctionNotifications.Auction) +
           count(_countBidding, summary.AuctionNotifications.Bidding);
  }
  void SetBadge() override {
    CountingBadge::SetBadge();
    // Show switches the marker's object alone, so the label's object is made to follow the same
    // condition here.
    BadgeCountLabel->Object()->SetActive(ShouldDisplayBadge());
  }
};
COMPONENT(AuctionsNotificationBadge)

class VizNotificationBadge : public AlertingBadge {
  std::string _lockedFeature;
  FIELDS(VizNotificationBadge, NotificationBadge, _lockedFeature)
  bool WaitsIn(const Summary& summary) const override {
    // A free one shows nothing as long as the feature named in the field is locked.
    return summary.VizIsFree && !Doors::FeatureIsLocked(_lockedFeature);
  }
};
COMPONENT(VizNotificationBadge)

class CardholderNotificationBadge : public AlertingBadge {
  FIELDS(CardholderNotificationBadge, NotificationBadge)
  bool WaitsIn(const Summary& summary) const override { return summary.HasOneCardHolderFree; }
};
COMPONENT(CardholderNotificationBadge)

// The slot machine's.
class CasNotificationBadge : public AlertingBadge {
  FIELDS(CasNotificationBadge, NotificationBadge)
  bool WaitsIn(const Summary& summary) const override {
    // Permission alone isn't enough: with 0 games left the badge stays hidden.
    return summary.SlotCockpit.IsAllowToPlay && summary.SlotCockpit.NumberRemainingGames > 0;
  }
};
COMPONENT(CasNotificationBadge)

class GazetteNotificationBadge : public AlertingBadge {
  FIELDS(GazetteNotificationBadge, NotificationBadge)
  bool WaitsIn(const Summary& summary) const override {
    return summary.Gazette.HasNewEvent && summary.Gazette.IsAvailable;
  }
};
COMPONENT(GazetteNotificationBadge)

class TcWheelNotificationBadge : public AlertingBadge {
  FIELDS(TcWheelNotificationBadge, NotificationBadge)
  bool WaitsIn(const Summary& summary) const override { return summary.Wheel.IsAllowToPlay; }
};
COMPONENT(TcWheelNotificationBadge)

class WorkshopNotificationBadge : public AlertingBadge {
  FIELDS(WorkshopNotificationBadge, NotificationBadge)
  bool WaitsIn(const Summary& summary) const override { return !summary.WorkshopGifts.empty(); }
};
COMPONENT(WorkshopNotificationBadge)

// ---------------------------------------------------------------- The others

// Stands for those of the single games. Its luggage opens when one of them waits.
class GamesNotificationBadge : public NotificationBadge {
  static constexpr const char* OpenedLuggage = "Picto_Games_open";
  static constexpr const char* ClosedLuggage = "Picto_Games_closed";

  Ref<Engine::Image> _luggageSprite;
  std::vector<Ref<NotificationBadge>> _relatedNotificationBadges;
  FIELDS(GamesNotificationBadge, NotificationBadge, _luggageSprite, _relatedNotificationBadges)

  bool ShouldDisplayBadge() const override {
    // Asks the badges for their condition, not for their markers, so it doesn't matter whether
    // they were refreshed before this one. With no related badges any_of gives false: no marker,
    // and closed luggage.
    return std::ranges::any_of(_relatedNotificationBadges,
                               [](const Ref<NotificationBadge>& badge) { return badge->ShouldDisplayBadge(); });
  }
  void SetBadge() override {
    Show("!");
    // Set for both outcomes, since Show doesn't touch this sprite: otherwise the luggage would
    // stay open after the last game stopped waiting.
    CVTools::ApplySprite(*_luggageSprite, ShouldDisplayBadge() ? OpenedLuggage : ClosedLuggage);
  }
};
COMPONENT(GamesNotificationBadge)

// While it shows, the agenda's icon wiggles now and then.
class AgendaNotificationBadge : public NotificationBadge {
  static constexpr double WigglePeriod = 4;  // seconds

  Ref<Engine::Rect> _agendaSprite;
  // The largest tilt to either side, as the factor of the sine.
  float _wiggleAngle = 0;
  // For all swings together, not for one.
  float _wiggleDuration = 0;
  int _wiggleSwings = 1;
  LifetimeSlot _wiggleDisposable;
  Engine::Tween _rotation;
  FIELDS(AgendaNotificationBadge, NotificationBadge, _agendaSprite, _wiggleAngle, _wiggleDuration, _wiggleSwings)

  bool ShouldDisplayBadge() const override { return Doors::AgendaIsGuided() && Doors::RemainingObjectives() > 0; }
  void SetBadge() override {
    Show(WriteNumber(Doors::RemainingObjectives()));
    // Ends the repetition started by an earlier call. It has to come before the return below, or a
    // badge with nothing left to show would go on wiggling.
    _wiggleDisposable.Clear();
    if (!ShouldDisplayBadge()) return;
    Wiggle();
    _wiggleDisposable.Set(Interval(Seconds(WigglePeriod)) | Subscribe(Lifetime(), [this] { Wiggle(); }));
  }

  void Wiggle() {
    // A refresh in the middle of a wiggle must not start a second tween on the same sprite; the
    // running one goes on to its end.
    if (_rotation.Running()) return;
    // Whole turns, so the sine begins and ends at 0. With 2 swings and an angle of 10 the phase
    // runs from 0 to 4 pi, and the sprite tilts to 10 and to -10 twice. OnEnd then sets an exact
    // 0, without the sine's rounding.
    const float swings = 2 * std::numbers::pi_v<float> * static_cast<float>(_wiggleSwings);
    _rotation = Engine::Animate(Lifetime(), 0.0f, swings, _wiggleDuration, [this](float phase) {
                  _agendaSprite->SetRotation(_wiggleAngle * std::sin(phase));
                }).OnEnd([this] { _agendaSprite->SetRotation(0); });
  }
};
COMPONENT(AgendaNotificationBadge)

}  // namespace
