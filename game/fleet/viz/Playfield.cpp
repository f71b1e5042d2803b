/*
 * Lets the pieces of the course react to the nut, and sets them up again for each game. Tickets,
 * piston and obstacles act on their first touch only, marked by _alreadyTouched, and report to the
 * shared VizScoreData; the boxes share one NutLanding instead, so that a single box counts per
 * game. InitGame resets the pieces and hands out the coins after that, because Reset empties the
 * boxes.
 */
#include "game/fleet/viz/Playfield.h"

#include "engine/ui/Motion.h"
#include "game/services/CrashlyticsCustomKeys.h"

COMPONENT(TicketMaintenanceParticleHandler)
COMPONENT(MaintenanceBonusHandler)
COMPONENT(RepareBonusHandler)
COMPONENT(ObstacleHandler)
COMPONENT(ZURedodHandler)
COMPONENT(ScoreContainerHandler)
COMPONENT(VizInitGameManager)

namespace {

// One for all boxes.
struct NutLanding {
  bool hasHappened = false;
};

void MoveOnto(const Component& effect, const Component& piece) {
  Engine::Rect::Of(effect).SetPosition(Engine::Rect::Of(piece).Position());
}

}  // namespace

// ---------------------------------------------------------------- What is collected

Routine TicketMaintenanceParticleHandler::Destroy() {
  co_await Seconds(1);
  Object()->Destroy();
}

void MaintenanceBonusHandler::Init() {
  Object()->SetActive(true);
  _alreadyTouched = false;
}

void MaintenanceBonusHandler::OnTriggerEnter(Engine::Collider2D& other) {
  if (!IsFirstTouch(other)) return;
  Object()->SetActive(false);
  MoveOnto(*_particleHandler, *this);
  _particleHandler->Play();
  _scoreData->OnBonusTaken();
  _audioManager->PlayCollectSound();
}

void RepareBonusHandler::Init(int piston) {
  // Below 1 there is no piston in this game and the piece is hidden. Otherwise only x is drawn
  // anew, the height stays as it was.
  if (piston >= 1) {
    Engine::Rect& rect = Engine::Rect::Of(*this);
    rect.SetLocalPosition({Single<Random>().Range(_minXPosition, _maxXPosition), rect.LocalPosition().y});
  }
  Object()->SetActive(piston >= 1);
  _alreadyTouched = false;
}

void RepareBonusHandler::OnTriggerEnter(Engine::Collider2D& other) {
  if (!IsFirstTouch(other)) return;
  _scoreData->OnRepareBonusTaken();
  Object()->SetActive(false);
}

// ---------------------------------------------------------------- Obstacles

void ObstacleHandler::OnCreated() {
  // Sprites and scale are saved before play, since a touch swaps the sprites and Disable shrinks
  // the obstacle. Init goes back to these copies.
  for (Engine::Image* image : Object()->GetAllDownward<Engine::Image>(true)) {
    _savedMaterials.emplace_back(image, image->Sprite());
  }
  _savedScale = Engine::Rect::Of(*this).Scale();
}

void ObstacleHandler::Init() {
  Object()->SetActive(true);
  _alreadyTouched = _obstacleDisabled = false;
  Object()->Require<Engine::Collider2D>().SetEnabled(true);
  // Killed before the scale is restored, or a fade still running from Disable would go on
  // shrinking the obstacle.
  _motion.Kill();
  Engine::Rect::Of(*this).SetScale(_savedScale);
  for (const auto& [image, sprite] : _savedMaterials) image->SetSprite(sprite.Get());
}

void ObstacleHandler::OnCollisionEnter(Engine::Collider2D& other) {
  if (!IsFirstTouch(other)) return;
  for (const auto& [image, sprite] : _savedMaterials) image->SetSprite(_lightedMaterial.Get());
  _scoreData->OnObstacleBounced();
}

void ObstacleHandler::Disable() {
  if (std::exchange(_obstacleDisabled, true)) return;
  // The collider goes at once, so the nut no longer bounces off an obstacle that is still
  // shrinking.
  Object()->Require<Engine::Collider2D>().SetEnabled(false);
  _motion = ScaleTo(Engine::Rect::Of(*this), 0, DisableFadeDuration).With(Engine::Ease::InQuad);
  PlayDestroyEffect();
}

void ObstacleHandler::PlayDestroyEffect() const {
  MoveOnto(*_smokeFX, *this);
  _smokeFX->Play();
}

// ---------------------------------------------------------------- Boxes

void ScoreContainerHandler::Reset() {
  _nCoins = 0;
  Single<NutLanding>().hasHappened = false;
  _light->SetActive(false);
  for (const Ref<ZURedodHandler>& slot : _zuRedod) slot->Enable(false);
}

void ScoreContainerHandler::AddCVCoin() {
  // Slots fill from the front: _nCoins is both the next free index and the number of coins scored
  // on landing.
  if (_nCoins < std::ssize(_zuRedod)) _zuRedod[static_cast<std::size_t>(_nCoins++)]->Enable(true);
}

void ScoreContainerHandler::OnTriggerEnter(Engine::Collider2D& other) {
  // The nut is tested first, so that nothing else that enters can use up the one landing of the
  // game.
  if (!IsNut(other) || std::exchange(Single<NutLanding>().hasHappened, true)) return;
  _light->SetActive(true);
  _scoreData->AddZURedod(_nCoins);
  _scoreData->SetMultiplier(_value);
  // Raised after coins and multiplier are stored, so that listeners find both in the score.
  OnNutLanded();
  _audioManager->PlayRewardSound(_value);
}

// ---------------------------------------------------------------- A new game

std::vector<MaintenanceBonusHandler*> VizInitGameManager::BonusHandlers() const {
  // Taken tickets are inactive, so the search has to reach those too, or Init could not bring them
  // back.
  return Object()->GetAllDownward<MaintenanceBonusHandler>(true);
}

std::vector<ObstacleHandler*> VizInitGameManager::ObstacleHandlers() const {
  return Object()->GetAllDownward<ObstacleHandler>(true);
}

void VizInitGameManager::InitGame(const GameConfig& gameConfig) {
  _gameConfig = gameConfig;
  _repareBonusHandler->Init(gameConfig.piston);
  InitBonus();
  InitObstacles();
  InitScoreContainers();
  InitZuRedod();
  CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::VizGame);
}

void VizInitGameManager::InitBonus() const {
  for (MaintenanceBonusHandler* ticket : BonusHandlers()) ticket->Init();
}

void VizInitGameManager::InitObstacles() const {
  for (ObstacleHandler* obstacle : ObstacleHandlers()) obstacle->Init();
}

void VizInitGameManager::InitScoreContainers() const {
  for (const Ref<ScoreContainerHandler>& box : _scoreContainers) box->Reset();
}

void VizInitGameManager::InitZuRedod() {
  for (const APIJSON::MAINTENANCE::CvCoinConfig& coin : _gameConfig.zuredod) {
    // Any position but x2 is treated as x4.
    const int value = coin.positionOn == scorePosition2 ? 2 : 4;
    // A copy, as the boxes of another value are erased from it. The draw is made anew for each
    // coin, so several can go to the same box; a coin whose value no box has is dropped.
    std::vector<Ref<ScoreContainerHandler>> boxes = _scoreContainers;
    std::erase_if(boxes, [value](const Ref<ScoreContainerHandler>& box) { return box->GetValue() != value; });
    if (!boxes.empty())
      boxes[static_cast<std::size_t>(Single<Random>().Range(0, static_cast<int>(boxes.size())))]->AddCVCoin();
  }
}

// Works on its own copy: the caller's config stays as it is, and settings other than piston and
// coins are carried over.
auto VizInitGameManager::GetFakeConfig(GameConfig gameConfig) -> GameConfig {
  gameConfig.piston = 1;
  gameConfig.zuredod = {{scorePosition2}, {scorePosition2}, {scorePosition2}, {scorePosition4}};
  return gameConfig;
}
