#pragma once

#include <vector>

#include "engine/motion/Tween.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Particles.h"
#include "game/fleet/viz/VizAudioManager.h"
#include "game/fleet/viz/VizScore.h"

// What the nut meets on its way down. The layout "fleet/viz/course" says how many there are, and where.

class PlayfieldPiece : public Component, public Engine::ContactHandler {
 public:
  FIELDS(PlayfieldPiece, Component, _ecrou, _scoreData)

 protected:
  bool IsNut(const Engine::Collider2D& other) const { return other.Object() == _ecrou.Get(); }
  bool IsFirstTouch(const Engine::Collider2D& other) { return IsNut(other) && !std::exchange(_alreadyTouched, true); }

  Ref<VizScoreData> _scoreData;
  bool _alreadyTouched = false;  // in this game

 private:
  Ref<Engine::Object> _ecrou;  // the nut
};

// One for all tickets: it goes where one was taken.
class TicketMaintenanceParticleHandler : public Component {
 public:
  void Play() const { Object()->Require<Engine::ParticleSet>().Play(); }
  Routine Destroy();
};

// A ticket.
class MaintenanceBonusHandler : public PlayfieldPiece {
 public:
  void Init();

  FIELDS(MaintenanceBonusHandler, PlayfieldPiece, _particleHandler, _audioManager)

 private:
  void OnTriggerEnter(Engine::Collider2D& other) override;

  Ref<TicketMaintenanceParticleHandler> _particleHandler;
  Ref<VizAudioManager> _audioManager;
};

// The piston.
class RepareBonusHandler : public PlayfieldPiece {
 public:
  void Init(int piston);

  FIELDS(RepareBonusHandler, PlayfieldPiece, _minXPosition, _maxXPosition)

 private:
  void OnTriggerEnter(Engine::Collider2D& other) override;

  float _minXPosition = 0;
  float _maxXPosition = 0;
};

class ObstacleHandler : public PlayfieldPiece {
 public:
  static constexpr double DisableFadeDuration = 0.2;

  void Init();
  void Disable();
  void PlayDestroyEffect() const;
  int NSprites() const { return static_cast<int>(_savedMaterials.size()); }

  FIELDS(ObstacleHandler, PlayfieldPiece, _lightedMaterial, _smokeFX)

 protected:
  void OnCreated() override;

 private:
  void OnCollisionEnter(Engine::Collider2D& other) override;

  Ref<Engine::Sprite> _lightedMaterial;
  Ref<Engine::ParticleSet> _smokeFX;

  std::vector<std::pair<Ref<Engine::Image>, Ref<Engine::Sprite>>> _savedMaterials;
  Vector3 _savedScale;
  bool _obstacleDisabled = false;
  Engine::Tween _motion;
};

// A place for a coin.
class ZURedodHandler : public Component {
 public:
  bool Active() const { return Object()->Active(); }
  void Enable(bool enable) const { Object()->SetActive(enable); }
};

// A box at the bottom.
class ScoreContainerHandler : public PlayfieldPiece {
 public:
  Signal<> OnNutLanded;

  void Reset();
  void AddCVCoin();  // one for which it has no place is left out
  int GetValue() const { return _value; }

  FIELDS(ScoreContainerHandler, PlayfieldPiece, (OnNutLanded, "onNutLanded"), _zuRedod, _value, _audioManager, _light)

 private:
  void OnTriggerEnter(Engine::Collider2D& other) override;

  std::vector<Ref<ZURedodHandler>> _zuRedod;
  int _value = 1;
  Ref<VizAudioManager> _audioManager;
  Ref<Engine::Object> _light;  // shown once the nut is in it
  int _nCoins = 0;
};

// Above all pieces: sets them up for a game.
class VizInitGameManager : public Component {
 public:
  using GameConfig = APIJSON::MAINTENANCE::GameConfig;
  static constexpr const char* scorePosition2 = "x2";
  static constexpr const char* scorePosition4 = "x4";

  void InitGame(const GameConfig& gameConfig);
  void InitBonus() const;
  void InitObstacles() const;
  void InitScoreContainers() const;
  void InitZuRedod();
  static GameConfig GetFakeConfig(GameConfig gameConfig);  // for balancing

  std::vector<MaintenanceBonusHandler*> BonusHandlers() const;
  std::vector<ObstacleHandler*> ObstacleHandlers() const;

  FIELDS(VizInitGameManager, Component, _repareBonusHandler, _scoreContainers)

 private:
  Ref<RepareBonusHandler> _repareBonusHandler;
  std::vector<Ref<ScoreContainerHandler>> _scoreContainers;
  GameConfig _gameConfig;
};
