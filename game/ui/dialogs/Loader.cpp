/*
 * Shows one loading cover for however many loadings run at once. Each loading is a Lifetime token:
 * Loader lists it, covers the screen while the list isn't empty, and fades out after the last
 * token ends. LoaderScreen owns tokens for callers that open and close by hand, and the doors at
 * the end make one for a caller's own lifetime. LoaderUtil merges this loader's state with that of
 * the older FiniteLoader.
 */
#include "game/ui/dialogs/Loader.h"

#include <algorithm>

#include "engine/scene/Rest.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UICanvas.h"
#include "game/api/Doors.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/dialogs/FiniteLoader.h"
#include "game/ui/dialogs/HighlanderCanvas.h"

COMPONENT(Loader)

namespace {

constexpr double AlphaFadeDuration = 0.2;
constexpr double LongestUnseenWait = 0.3;
constexpr double RotateSpriteDuration = 4;
constexpr int LoopInfinite = -1;

}  // namespace

// ---------------------------------------------------------------- Who needs it

void LoaderScreen::Open(const std::string& text) {
  ForgetEnded();
  // Each token is allocated by itself, so the reference stays valid when the vector grows.
  auto& token = *_cancellationTokenSources.emplace_back(std::make_unique<Lifetime>());
  Loader::StartLoadingIfExists(token, text);
  // The timer is bound to the token it ends, so a loading that is closed earlier takes its timeout
  // along. A timed-out token stays in the list, marked as ended, until ForgetEnded() drops it.
  Timer(Seconds(TimeoutSecondes)) | Subscribe(token, [&token] { token.End(); });
  if (const std::size_t count = _cancellationTokenSources.size(); count > 1) {
    Logs::Warning.Warning().Write(Format("Multiple loading screens in progress : {0} !", count));
  }
}

void LoaderScreen::Close() {
  // Waits a frame so that Close() and a new Open() in the same frame don't uncover the screen:
  // with A open and B added, A is erased a frame later and B still holds the loader. Ended tokens
  // go first, or a timed-out one would use up this close. The oldest goes next.
  Timer(Frames(1)) | Subscribe(_disposables, [this] {
    ForgetEnded();
    if (!_cancellationTokenSources.empty()) _cancellationTokenSources.erase(_cancellationTokenSources.begin());
  });
}

void LoaderScreen::CloseAll() { _cancellationTokenSources.clear(); }

void LoaderScreen::SetLabel(const std::string& text) {
  if (Loader* loader = Loader::Instance()) loader->SetLabel(text);
}

void LoaderScreen::ForgetEnded() {
  std::erase_if(_cancellationTokenSources, [](const auto& token) { return token->Ended(); });
}

// ---------------------------------------------------------------- The one they share

void Loader::OnCreated() {
  if (!SceneSingle<Loader>::Register(this, Engine::Wins::First)) return Object()->Destroy();
  _canvasGroup->SetAlpha(0);
  _canvasGroup->SetCatchesTouches(false);
  Single<Engine::Rest>().NotWhile(Lifetime(), "the loader covers it", [this] { return Engine::IsInFront(*Object()); });
}

void Loader::StartLoadingIfExists(Engine::Lifetime& token, const std::string& text) {
  if (!Instance()) HighlanderCanvas::Instance();  // brings it
  if (Loader* loader = Instance()) loader->StartLoading(token, text);
}

void Loader::StartLoading(Engine::Lifetime& token, const std::string& text) {
  if (token.Ended()) {
    return Logs::Error.Error().Write("Attempting to start loading with an already cancelled token.");
  }
  // An entry of its own for each loading, so that two with the same text can end separately.
  const auto loading = Make<RegisteredLoading>(text);
  _registeredLoadings.push_back(loading);
  // The token may outlive the loader, hence the check of self.
  token.OnEnd([self = Ref(this), loading] {
    if (self) self->OnTokenCancelled(loading);
  });
  StartAnimations(text);
  _backgroundFrame->SetActive(true);
  _canvasGroup->SetCatchesTouches(true);
}

void Loader::OnTokenCancelled(const Ptr<RegisteredLoading>& loading) {
  std::erase(_registeredLoadings, loading);
  // The label follows the oldest loading left. If A and then B are running, A's text stays until A
  // ends, and B's is shown after that.
  _registeredLoadings.empty() ? StopLoading() : SetLabel(_registeredLoadings.front()->Text);
}

void Loader::StopLoading() {
  // Touches are let through at once, while the picture still takes 0.2 seconds to fade.
  StopAnimations();
  _backgroundFrame->SetActive(false);
  _canvasGroup->SetCatchesTouches(false);
}

void Loader::SetLabel(const std::string& text) {
  _label->SetText(text);
  _label->Object()->SetActive(!text.empty());
}

void Loader::SetState(State state) {
  _animationsState = state;
  // Stopping counts as loading too, so IsLoading() turns false when the fade-out is over, not when
  // it begins.
  _isLoading.SetValue(state != State::Inactive);
}

void Loader::StartAnimations(const std::string& text) {
  if (_animationsState == State::Loading) return;
  // A restart during the fade-out skips ShowLater(), so a loader that is already seen doesn't
  // vanish for another wait.
  if (_animationsState == State::Inactive) ShowLater();
  // Must come before SetState(): the fade-out has an end handler that sets Inactive, and run
  // afterwards it would undo Loading.
  _alphaTween.Complete();
  SetState(State::Loading);
  SetLabel(text);
  _alphaTween = Engine::FadeTo(*_canvasGroup, 1, AlphaFadeDuration).With(Engine::Ease::InOutQuad);
  _rotation = Engine::RotateBy(Engine::Rect::Of(*_sprite), -360, RotateSpriteDuration)
                  .With(Engine::Ease::Linear)
                  .Loops(LoopInfinite);
}

// Touches are kept away at once, but a short wait, as between two menus, doesn't flash.
void Loader::ShowLater() {
  _look->SetAlpha(0);
  _lookTween.Kill();
  // The look has an alpha apart from the whole canvas group's. It starts to show after 0.3 seconds
  // and is full 0.4 later, at 0.7; a wait of 0.25 seconds ends before anything is seen.
  _lookTween = Engine::FadeTo(*_look, 1, 2 * AlphaFadeDuration).After(LongestUnseenWait).With(Engine::Ease::InQuad);
}

void Loader::StopAnimations() {
  if (_animationsState != State::Loading) return;
  SetState(State::Stopping);
  // Otherwise the delayed look could still come in while the rest fades out.
  _lookTween.Kill();
  _alphaTween.Complete();
  _alphaTween = Engine::FadeTo(*_canvasGroup, 0, AlphaFadeDuration).With(Engine::Ease::InOutQuad).OnEnd([this] {
    _rotation.Kill();
    SetState(State::Inactive);
  });
}

// ---------------------------------------------------------------- Any of them

namespace {

// Lists the loaders that exist at the call, so an observable made from it doesn't follow one that
// is created later.
std::vector<Observable<bool>> AllLoaders() {
  std::vector<Observable<bool>> loaders;
  if (const auto* finite = FiniteLoader::Instance()) loaders.push_back(finite->BasicLoader::IsLoading());
  if (const auto* loader = Loader::Instance()) loaders.push_back(loader->IsLoading());
  return loaders;
}

}  // namespace

bool LoaderUtil::AnyLoading() {
  const Loader* loader = Loader::Instance();
  // Without a FiniteLoader there is no answer, which counts as not loading.
  return FiniteLoader::IsLoading().value_or(false) || (loader && loader->IsLoading().Value());
}

Observable<bool> LoaderUtil::AnyLoadingObservable() {
  return CombineLatest(AllLoaders()) | Map([](const std::vector<bool>& loading) {
           return std::find(loading.begin(), loading.end(), true) != loading.end();
         }) |
         Distinct();
}

// ---------------------------------------------------------------- In the scene

namespace {

// Hides a loader that would lie over something that must be seen.
class LoaderDisabler : public Component {
  // Turns off the canvas, not the loader, so its loadings and IsLoading() go on unseen.
  Ref<BooleanReactiveVariable> _hideLoader;
  FIELDS(LoaderDisabler, Component, _hideLoader)
  void OnStart() override {
    _hideLoader->Property() |
        Subscribe(Lifetime(), [this](bool hidden) { Object()->Require<Engine::UICanvas>().SetEnabled(!hidden); });
  }
};
COMPONENT(LoaderDisabler)

// Those below say when it may go, however long that takes. It goes a frame later: mostly the next one needs it at once.
void ShowLoaderDuring(Lifetime& whileRunning, const std::string& text) {
  // Shared because it must outlive this call: the end handler holds it first, then the timer does
  // for one more frame.
  const auto token = std::make_shared<Lifetime>();
  Loader::StartLoadingIfExists(*token, text);
  whileRunning.OnEnd([token] { Timer(Frames(1)) | Subscribe([token] { token->End(); }); });
}

class LoaderDoors : public Component {
  void OnCreated() override {
    Doors::StartLoading.Open(Lifetime(), &ShowLoaderDuring);
    Doors::ShowSceneLoader.Open(Lifetime(), [](Engine::Lifetime& whileRunning) { ShowLoaderDuring(whileRunning, ""); });
  }
};
COMPONENT(LoaderDoors)

}  // namespace
