#include <cmath>

#include "game/services/AudioManager.h"
#include "game/services/providers/HouseAdverts.h"

// What the house's own provider puts on the screen.
namespace {

// An aircraft flies past each headline in turn, under a ring that counts down.
class HouseAdvert : public Component {
 public:
  void Click() { Single<HouseAdverts>().ReportClick(); }
  void Close() { Single<HouseAdverts>().CloseAdvert(); }

  FIELDS(HouseAdvert, Component, _headlines, _aircraft, _flightFrom, _flightTo, _ring, _seconds, _countdown, _skip,
         _earned, _cross)
  OPERATIONS(HouseAdvert, Click, Close)

 private:
  void OnCreated() override {
    const HouseAdvertsSettings& settings = HouseAdvertsSettings::Instance();
    _isRewarded = Single<HouseAdverts>().ShownFormat() == Rurodoru::AdFormat::Rewarded;
    _length = _isRewarded ? settings.rewardedLength : settings.interstitialLength;
    _lowerLobby.emplace("snapshot:/openFlight");  // its own: a game below may have lowered the music too
    Show();
  }

  void OnUpdate() override {
    if (IsOver() || !Game::Current().Focused()) return;
    _elapsed = std::min(_elapsed + Game::Current().Clock().Delta(), _length);
    Show();
    if (IsOver() && _isRewarded) Single<HouseAdverts>().ReportReward();
  }

  bool IsOver() const { return _elapsed >= _length; }

  void Show() const {
    const auto progress = static_cast<float>(_elapsed / _length);
    _ring->SetFill(1 - progress);
    _seconds->SetText(WriteNumber(static_cast<int>(std::ceil(_length - _elapsed))));
    _countdown->SetActive(!IsOver());
    _skip->SetActive(!IsOver() && _elapsed >= HouseAdvertsSettings::Instance().skipAfter);
    _earned->SetActive(IsOver() && _isRewarded);
    _cross->SetActive(IsOver());

    _aircraft->SetAnchoredPosition(_flightFrom + (_flightTo - _flightFrom) * progress);
    // Each fades in at the start of its share of the time and out at its end; the last one stays.
    constexpr float Fades = 8;  // would fit into a share
    const float turn = progress * static_cast<float>(_headlines.size());
    for (float place = 0; const Ref<Engine::Group>& headline : _headlines) {
      const float since = turn - place++;
      const float left = headline == _headlines.back() ? 1 : 1 - since;
      headline->Object()->SetActive(since >= 0 && left > 0);
      headline->SetAlpha(std::clamp(std::min(since, left) * Fades, 0.0f, 1.0f));
    }
  }

  std::vector<Ref<Engine::Group>> _headlines;
  Ref<Engine::Rect> _aircraft;
  Vector2 _flightFrom;
  Vector2 _flightTo;
  Ref<Engine::Image> _ring;
  Ref<Engine::Label> _seconds;
  Ref<Engine::Object> _countdown;
  Ref<Engine::Object> _skip;
  Ref<Engine::Object> _earned;
  Ref<Engine::Object> _cross;

  bool _isRewarded = false;
  double _length = 0;
  double _elapsed = 0;
  std::optional<KeepLoadedAudioClip> _lowerLobby;
};
COMPONENT(HouseAdvert)

// Lists the units, and chooses how their loads go.
class HouseAdvertsDebugger : public Component {
 public:
  void Choose(int supply) { Single<HouseAdverts>().SetSupply(static_cast<HouseAdverts::Supply>(supply)); }
  void Close() { Object()->Destroy(); }

  FIELDS(HouseAdvertsDebugger, Component, _units, _choices)
  OPERATIONS(HouseAdvertsDebugger, Choose, Close)

 private:
  void OnCreated() override {
    Single<HouseAdverts>().CurrentSupply() | Subscribe(Lifetime(), [this](HouseAdverts::Supply chosen) {
      for (int supply = 0; const auto& choice : _choices) {
        choice->FindChild("Mark")->SetActive(supply++ == static_cast<int>(chosen));
      }
    });
  }
  void OnUpdate() override { _units->SetText(Single<HouseAdverts>().DescribeUnits()); }

  Ref<Engine::Label> _units;
  std::vector<Ref<Engine::Object>> _choices;  // one for each supply, in their order
};
COMPONENT(HouseAdvertsDebugger)

}  // namespace
