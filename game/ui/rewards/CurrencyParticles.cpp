/*
 * Turns amounts of currency into bursts of symbols that steer toward a point on the screen. The
 * manager copies its model effect for each request, prepares the copy and holds it until Emit
 * sends the waiting ones off together. Fixed steps then steer the symbols, and once the main
 * particle system is no longer alive the effect announces its end, upon which the manager destroys
 * it and refreshes the resources. Clear removes effects without such an announcement. The
 * vibration switch in ParticlesOptions is read during preparation, so it has to be on before an
 * effect is created.
 */
#include "game/ui/rewards/CurrencyParticles.h"

#include <algorithm>
#include <utility>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/shared/VibrationsSettings.h"

namespace Particles {

ASSET(CurrenciesParticlesTexture)
COMPONENT(UICurrencyParticles)
COMPONENT(CurrenciesParticlesManager)

std::string ToString(const UIParticlesParameters& parameters) {
  const auto write = [](const std::optional<Vector3>& place) {
    return place ? Engine::TextForm<Vector3>::Write(*place) : "";
  };
  return Format("UIParticlesParameters {{ Type = {0}, Amount = {1}, StartPosition = {2}, EndPosition = {3} }}",
                CVTools::GetEnumDescription(parameters.Type), parameters.Amount, write(parameters.StartPosition),
                write(parameters.EndPosition));
}

Engine::Sprite* CurrenciesParticlesTexture::GetResourceView(CurrencyType type) const {
  switch (type) {
    case CurrencyType::Dollars: return _dollars.Get();
    case CurrencyType::ResearchDollars: return _researchDollars.Get();
    case CurrencyType::ZURedod: return _zuRedod.Get();
    case CurrencyType::TravelCards: return _travelCard.Get();
    case CurrencyType::Tickets: return _ticket.Get();
    default:
      Logs::Error.Error().Write("Particles currency texture not contain " + CVTools::GetEnumDescription(type));
      return nullptr;
  }
}

// ---------------------------------------------------------------- One flight

void UICurrencyParticles::InitCurrencyParticles(const UIParticlesParameters& parameters) {
  // Ends before anyone can have subscribed to OnEnded, which is why CreateEffect asks IsEnded
  // right after this call.
  if (parameters.Type == CurrencyType::None) return End();
  // A currency without a symbol keeps the sprite that the model effect came with.
  if (auto* symbol = _currenciesParticlesTexture->GetResourceView(parameters.Type)) {
    _mainParticleSystem->SetSprite(symbol);
  }
  if (parameters.StartPosition) _mainParticleSystem->Rect().SetPosition(*parameters.StartPosition);
  // A given end position wins over the icon in the header. With no target at all, nothing here
  // steers the symbols or cuts their life short.
  _target = parameters.EndPosition ? parameters.EndPosition
                                   : Single<HeaderResourcesPositionManager>().GetIconPosition(parameters.Type);
  _particlesCount = parameters.Amount;
  if (_target) _subParticleSystem->Rect().SetPosition(*_target);
  // Settled once for this effect: turning the switch off later does not silence a flight that is
  // already prepared.
  _vibrates = Single<ParticlesOptions>().TriggerVibration() && Single<VibrationsSettings>().VibrationsEnabled().Value();
}

void UICurrencyParticles::Emit() {
  // Whatever closes next sends all effects off again: those under way have no more to give.
  if (!std::exchange(_isEmitted, true)) _mainParticleSystem->Emit(_particlesCount);
}

void UICurrencyParticles::OnFixedStep() {
  // A prepared effect may have no living particles yet, and without the check for _isEmitted it
  // would end before it began. The check for _isEnded keeps the end from being announced twice.
  if (_isEnded || !_isEmitted) return;
  if (!IsRunning()) return End();
  if (_target) UpdateParticlesVelocity();
}

void UICurrencyParticles::UpdateParticlesVelocity() {
  constexpr float Steering = 0.1f;  // the share of the way to full speed that a step makes good
  const Vector3 target = _mainParticleSystem->Rect().ToLocal(_target->XY());
  const auto frameSeconds = static_cast<float>(Game::Current().Clock().Delta());
  for (Engine::Particle& particle : _mainParticleSystem->Edit()) {
    if (particle.remainingLife <= 0) continue;  // arrived in an earlier step of this frame
    const Vector3 way = target - particle.place;
    // Closes a tenth of the gap to full speed, which also bends the path toward the target. A
    // symbol at rest gets 50 units a second in its first step and, on a straight way, 95 in the
    // second.
    particle.velocity += (way.Normalized() * Speed - particle.velocity) * Steering;
    // Distance takes the place of the remaining life, so a symbol does not die of age while it is
    // still far off. Its reach grows with the frame: at 500 units a second and a frame of 0.05
    // seconds it counts as arrived within 25 units instead of 10.
    particle.remainingLife = way.Length();
    // Symbols move once a frame: in a slow one they would leap over the target, back and forth for ever.
    if (particle.remainingLife > std::max(DistanceMax, particle.velocity.Length() * frameSeconds)) continue;
    // Zero makes further steps in this frame skip the symbol, so it gives off one spark and not
    // several.
    particle.remainingLife = 0;
    _subParticleSystem->Emit(1);
    if (std::exchange(_vibrates, false)) Single<Rozuzeri::Vibrator>().Vibrate(*_vibrationPattern);
  }
}

void UICurrencyParticles::End() {
  _isEnded = true;
  _onEnded.Next(Ref(this));
}

// ---------------------------------------------------------------- All of them

void CurrenciesParticlesManager::OnCreated() {
  // A second manager in the scene destroys itself before it opens the doors, or each request would
  // be answered twice.
  if (!SceneSingle<CurrenciesParticlesManager>::Register(this, Wins::First)) return Object()->Destroy();
  Doors::PrepareCurrencyParticles.Open(
      Lifetime(), [this](const auto& parameters, bool clear) { InitCurrenciesParticles(parameters, clear); });
  Doors::EmitCurrencyParticles.Open(Lifetime(), [this] { Emit(); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { Clear(); });
}

void CurrenciesParticlesManager::InitCurrencyParticles(const UIParticlesParameters& parameters, bool clear) {
  InitCurrenciesParticles({parameters}, clear);
}

void CurrenciesParticlesManager::InitCurrenciesParticles(const std::vector<UIParticlesParameters>& arrayParameters,
                                                         bool clear) {
  if (clear) Clear();
  // Has to come before CreateEffect, since the effects read the switch while they are prepared.
  Single<ParticlesOptions>().EnableVibrations();
  for (const UIParticlesParameters& parameters : arrayParameters) CreateEffect(parameters);
}

void CurrenciesParticlesManager::CreateEffect(const UIParticlesParameters& parameters) {
  const Ref effect = Engine::Copy(*_currencyParticlesModel, Ref(HighlanderCanvas::Instance())->Particles());
  effect->InitCurrencyParticles(parameters);
  // An effect of type None is over already. It never enters the list, and its removal brings no
  // refresh.
  if (effect->IsEnded()) return effect->Object()->Destroy();
  _currentParticles.push_back(effect);
  effect->OnEnded() | Subscribe(Lifetime(), [this](const Ref<UICurrencyParticles>& ended) { OnEffectEnded(ended); });
}

void CurrenciesParticlesManager::OnEffectEnded(const Ref<UICurrencyParticles>& effect) {
  // Taken out first, so that the test for an empty list below tells whether this was the last one.
  // Resources are refreshed at each end, while the vibrations stay on until the list is empty.
  std::erase(_currentParticles, effect);
  effect->Object()->Destroy();
  Single<ResourcesContainer>().ActualizeResources();
  if (_currentParticles.empty()) Single<ParticlesOptions>().DisableVibrations();
}

void CurrenciesParticlesManager::Emit() {
  for (const Ref<UICurrencyParticles>& effect : _currentParticles) effect->Emit();
}

bool CurrenciesParticlesManager::AnyRunning() const {
  return std::ranges::any_of(_currentParticles, [](const auto& effect) { return effect->IsRunning(); });
}

void CurrenciesParticlesManager::Clear() {
  // The member is emptied before the loop starts, which then works on a list of its own.
  // References may be null by now, for instance when the scene goes down.
  for (const Ref<UICurrencyParticles>& effect : std::exchange(_currentParticles, {})) {
    if (!effect) continue;
    effect->SetEnabled(false);
    effect->Object()->Destroy();
  }
}

}  // namespace Particles
