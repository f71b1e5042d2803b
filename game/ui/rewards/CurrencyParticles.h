#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/foundation/platform/Vibrator.h"
#include "game/ui/dialogs/UIParticlesParameters.h"
#include "game/ui/rewards/ParticleHelpers.h"

// Symbols of a currency burst out where it was earned and fly to its counter, which catches up when the last one lands.
namespace Particles {

std::string ToString(const UIParticlesParameters& parameters);

class CurrenciesParticlesTexture : public Engine::Asset {
 public:
  Engine::Sprite* GetResourceView(CurrencyType type) const;  // null, and an error in the log, for one without a symbol

  FIELDS(CurrenciesParticlesTexture, Engine::Asset, _dollars, _zuRedod, _researchDollars, _travelCard, _ticket)

 private:
  Ref<Engine::Sprite> _dollars;
  Ref<Engine::Sprite> _zuRedod;
  Ref<Engine::Sprite> _researchDollars;
  Ref<Engine::Sprite> _travelCard;
  Ref<Engine::Sprite> _ticket;
};

// Whether new effects may vibrate: Single<ParticlesOptions>().
class ParticlesOptions {
 public:
  bool TriggerVibration() const { return _triggerVibration; }
  void EnableVibrations() { _triggerVibration = true; }
  void DisableVibrations() { _triggerVibration = false; }

 private:
  bool _triggerVibration = false;
};

// One currency's flight.
class UICurrencyParticles : public Component {
 public:
  static constexpr float Speed = 500;       // units a second
  static constexpr float DistanceMax = 10;  // so near, a symbol has arrived

  void InitCurrencyParticles(const UIParticlesParameters& parameters);
  void Emit();
  bool IsRunning() const { return _mainParticleSystem->IsAlive(); }
  bool IsEnded() const { return _isEnded; }
  Observable<Ref<UICurrencyParticles>> OnEnded() const { return _onEnded; }

  FIELDS(UICurrencyParticles, Component, _currenciesParticlesTexture, _mainParticleSystem, _subParticleSystem,
         _vibrationPattern)

 private:
  void OnFixedStep() override;
  void UpdateParticlesVelocity();
  void End();

  Ref<CurrenciesParticlesTexture> _currenciesParticlesTexture;
  Ref<UIParticleSystem> _mainParticleSystem;
  Ref<UIParticleSystem> _subParticleSystem;  // a spark for each that arrives
  Ref<Rozuzeri::VibrationCurve> _vibrationPattern;

  Subject<Ref<UICurrencyParticles>> _onEnded;
  bool _isEmitted = false;
  bool _isEnded = false;
  int _particlesCount = 0;
  std::optional<Vector3> _target;  // on the screen
  bool _vibrates = false;          // when the first one lands
};

// Effects are prepared first, and sent off together.
class CurrenciesParticlesManager : public Component {
 public:
  static CurrenciesParticlesManager* Instance() { return SceneSingle<CurrenciesParticlesManager>::Registered(); }

  void InitCurrencyParticles(const UIParticlesParameters& parameters, bool clear);
  void InitCurrenciesParticles(const std::vector<UIParticlesParameters>& arrayParameters, bool clear);
  void Emit();
  bool AnyRunning() const;
  void Clear();  // no counter hears of it

  FIELDS(CurrenciesParticlesManager, Component, _currencyParticlesModel)

 protected:
  void OnCreated() override;
  void OnDestroyed() override { Clear(); }

 private:
  void CreateEffect(const UIParticlesParameters& parameters);
  void OnEffectEnded(const Ref<UICurrencyParticles>& effect);

  Ref<UICurrencyParticles> _currencyParticlesModel;
  std::vector<Ref<UICurrencyParticles>> _currentParticles;
};

}  // namespace Particles
