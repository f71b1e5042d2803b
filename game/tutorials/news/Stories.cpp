// Stories in pictures, over a screen that has one for the player.
#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/device/WebRequest.h"
#include "engine/scene/Waiting.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/NewsCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/utils/NormalizedTimer.h"
#include "game/services/TrackingTools.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

namespace Stories {
namespace {

using APIJSON::Story::StoryResponse;

// ---------------------------------------------------------------- What is told, and where

class StoryDataScriptable : public Engine::Asset {
 public:
  // What the server is asked for, and what is reported when it has no such story.
  const std::string& WebKey() const { return _webKey; }
  const std::string& PlayerPref() const { return _playerPrefKey; }  // when it may be shown again
  const Color& GaugeFillColor() const { return _gaugeFillColor; }
  const Color& GaugeBackgroundColor() const { return _gaugeBackgroundColor; }

  FIELDS(StoryDataScriptable, Engine::Asset, _webKey, _playerPrefKey, _gaugeFillColor, _gaugeBackgroundColor)

 private:
  std::string _webKey;
  std::string _playerPrefKey;
  Color _gaugeFillColor = Color::White();
  Color _gaugeBackgroundColor{0.5f, 0.5f, 0.5f, 1};
};
ASSET(StoryDataScriptable)

struct StoryProperties {
  std::string WebKey;
  // As the server sends it. StoryTabController raises anything below 1 to 1.
  int TimeBetweenImages = 0;  // seconds
  std::vector<std::string> Images;
  Color GaugeFillColor;
  Color GaugeBackgroundColor;

  // With 3 images it is 2. Without images it is -1, so that any step forward counts as past the
  // end.
  int LastTab() const { return static_cast<int>(Images.size()) - 1; }
};

// ---------------------------------------------------------------- Its pictures

// They are all there before the story begins.
class StoryImageCacheHandler : public Component {
 public:
  // Starts a new list without waiting for downloads of the old one. Those hold their own entry and
  // finish into it, without touching the new list.
  void Init(const std::vector<std::string>& absolutePaths) {
    _images.clear();
    for (const std::string& path : absolutePaths) _images.push_back(Make<ImageCache>(ImageCache{path}));
  }
  Observable<Ptr<Engine::Texture>> GetTexture(int tabIndex) const {
    const Ptr<ImageCache>& image = _images.at(static_cast<std::size_t>(tabIndex));
    // A picture that is there is given at once, so turning to a tab has no wait after LoadAll. One
    // that is still on its way isn't shared: asking for it again starts a second download.
    if (image->texture2D) return Just(image->texture2D);
    // The entry is captured and not the component or the index, so Init and Clear can't pull it
    // away from a running download.
    return Engine::FromRoutine<Ptr<Engine::Texture>>(
        [image](const Observer<Ptr<Engine::Texture>>& observer) { return Download(observer, image); });
  }
  void Clear() { _images.clear(); }
  Observable<Unit> LoadAll() const {
    std::vector<Observable<Ptr<Engine::Texture>>> downloads;
    // The downloads run side by side. WhenAll answers when the last has ended, and one failure
    // fails the whole, so a story with a missing picture isn't shown.
    for (int i = 0; i < std::ssize(_images); ++i) downloads.push_back(GetTexture(i));
    return WhenAll(downloads) | Map([] { return Unit(); });
  }

  FIELDS(StoryImageCacheHandler, Component)

 private:
  struct ImageCache {
    std::string absolutePath;
    Ptr<Engine::Texture> texture2D = {};
  };

  // The parameters are taken by value because the routine goes on after its caller has returned,
  // when references would dangle.
  static Routine Download(Observer<Ptr<Engine::Texture>> observer, Ptr<ImageCache> image) {
    struct Request {
      std::shared_ptr<Engine::WebRequest> call;
      // Runs however the routine ends: finished, by an exception, or dropped while it waits. So no
      // call goes on with nobody listening.
      ~Request() { call->Cancel(); }
    };
    constexpr double longestDownload = 18;  // seconds
    const std::string url = ImageStorageExtensions::FixUrlImageIfNecessary(image->absolutePath);
    const Request request{Game::Current().Platform().web.Send(Engine::WebCall::Get(url))};
    const Engine::Clock& clock = Game::Current().Clock();
    // Measured in unscaled time, so the limit holds even when the time of the game is slowed or
    // stopped.
    const double end = clock.UnscaledTime() + longestDownload;
    co_await Until([&] { return request.call->IsDone() || clock.UnscaledTime() > end; });
    // Whether the call is done is asked first, because a call that ran into the limit has no
    // result yet. A lost connection is reported in the same way as the limit.
    if (!request.call->IsDone() || request.call->Result() == Engine::WebResult::ConnectionFailure) {
      throw Engine::TimeoutException();
    }
    // The server has answered, but with a failure, so the status and the address go into the
    // message.
    if (!request.call->Succeeded()) throw std::runtime_error(Format("{0} for {1}", request.call->Status(), url));
    // Decoding a picture takes long enough to be felt in a frame, so it is done on a worker. The
    // body is captured by value, so the worker doesn't depend on the request.
    std::optional<Engine::Picture> picture = co_await Engine::First(
        Engine::OnWorker([file = request.call->Body()] { return Engine::Picture::Decode(file); }));
    if (!picture) throw std::runtime_error("No picture: " + url);
    // Stored before it is passed on, so that from then on GetTexture answers from the entry.
    image->texture2D = Make<Engine::Texture>(std::move(*picture));
    observer.Next(image->texture2D);
  }

  // In the order of the images of the story, so the index of a tab is the index here.
  std::vector<Ptr<ImageCache>> _images;
};
COMPONENT(StoryImageCacheHandler)

// ---------------------------------------------------------------- What the analytics hear

class StoryTracking {
 public:
  enum class TabDisplayOrigin { StartingTab, PlayerNext, TimerNext, PlayerPrevious };

  explicit StoryTracking(const std::string& key) : _storyName(TitleCase(key)), _startDisplayingStoryTime(Now()) {
    // The first tab is reported here, as no step forward or back leads to it.
    OnDisplayTab(0, TabDisplayOrigin::StartingTab);
  }

  void OnDisplayTab(int tabIndex, TabDisplayOrigin origin) const {
    // Indexed by the value of the enum, so the names must stay in its order: TimerNext is 2 and
    // finds the third.
    constexpr const char* names[] = {"StartingTab", "PlayerNext", "TimerNext", "PlayerPrevious"};
    TrackingTools::TrackEvent("DisplayStoryTab" + _storyName,
                              {{"TabIndex", tabIndex}, {"Origin", names[static_cast<int>(origin)]}});
  }
  void OnStoryPaused() { _lastPauseTime = Now(); }
  // Needs a pause before it, whose start it reads. A pause from second 10 to second 13 adds 3, and
  // several of them add up.
  void OnStoryResumed() { _cumulativePauseDuration += Now() - _lastPauseTime; }
  void OnStoryClosed() const {
    // The duration of the display includes the pauses, so the time of watching is the difference
    // of the two.
    TrackingTools::TrackEvent("CloseStory" + _storyName, {{"DisplayDuration", Now() - _startDisplayingStoryTime},
                                                          {"PauseDuration", _cumulativePauseDuration}});
  }

 private:
  static double Now() { return Game::Current().Clock().Time(); }
  // A capital at the start of each run of letters and small ones after it, where anything but a
  // letter ends the run: "daily_NEWS" becomes "Daily_News" and "top3list" becomes "Top3List".
  static std::string TitleCase(std::string text) {
    bool isInWord = false;
    for (char& letter : text) {
      // The functions of cctype are undefined for negative values, which a plain char may have.
      const auto code = static_cast<unsigned char>(letter);
      letter = static_cast<char>(isInWord ? std::tolower(code) : std::toupper(code));
      isInWord = std::isalpha(code) != 0;
    }
    return text;
  }

  std::string _storyName;
  double _startDisplayingStoryTime;
  double _lastPauseTime = 0;
  double _cumulativePauseDuration = 0;
};

// ---------------------------------------------------------------- The screen

using TabDisplayOrigin = StoryTracking::TabDisplayOrigin;

// While it is there, the back key does nothing.
class StoryDataHolder : public Component {
 public:
  const ReadOnlyProperty<int>& CurrentTabIndex() const { return _currentTabIndex; }  // -1 before the first one
  const ReadOnlyProperty<Ptr<StoryProperties>>& Properties() const { return _storyProperties; }
  const StoryImageCacheHandler& ImageCacheHandler() const { return *_imageCacheHandler; }

  // The order matters. The pictures and the tracking are in place before the two properties
  // change, because their subscribers use them at once. The story goes before the tab, so that the
  // gauges exist when the first tab starts to fill its own.
  void Init(const StoryProperties& storyProperties, StoryImageCacheHandler& imageCacheHandler) {
    _imageCacheHandler = &imageCacheHandler;
    _tracking.emplace(storyProperties.WebKey);
    // Taken back in OnDestroyed, which runs however the story ends.
    AndroidExit::SetBackButtonDisabled(true);
    // After a logout the story just goes. It doesn't pass through CloseStory, so no closing is
    // reported.
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { Object()->Destroy(); });
    _storyProperties.SetValue(Make<StoryProperties>(storyProperties));
    _currentTabIndex.SetValue(0);
  }

  void OnNextTab(bool fromPlayerAction) {
    const int next = _currentTabIndex.Value() + 1;
    // Moving on from the last tab ends the story, both for the timer and for the player. With 4
    // images the last tab is 3, and 4 > 3 closes.
    if (next > _storyProperties.Value()->LastTab()) return CloseStory();
    // Reported after the check, so that the step that closes the story doesn't count as a tab.
    _tracking->OnDisplayTab(next, fromPlayerAction ? TabDisplayOrigin::PlayerNext : TabDisplayOrigin::TimerNext);
    _currentTabIndex.SetValue(next);
  }
  // Before the first tab there is the first one again.
  void OnPreviousTab() {
    const int previous = std::max(0, _currentTabIndex.Value() - 1);
    _tracking->OnDisplayTab(previous, TabDisplayOrigin::PlayerPrevious);
    // On the first tab the index stays 0, and setting it in the plain way could go unnoticed.
    // Forcing it makes the subscribers run, so the timer and the gauge start again.
    _currentTabIndex.ForceSet(previous);
  }
  void CloseStory() {
    _tracking->OnStoryClosed();
    Object()->Destroy();
  }
  void OnPause() { _tracking->OnStoryPaused(); }
  void OnResume() { _tracking->OnStoryResumed(); }

  FIELDS(StoryDataHolder, Component)

 private:
  void OnDestroyed() override {
    // Without tracking Init hasn't run, so the back key wasn't disabled from here and there are no
    // pictures to drop.
    if (!_tracking) return;
    AndroidExit::SetBackButtonDisabled(false);
    if (_imageCacheHandler) _imageCacheHandler->Clear();  // its screen may stay for hours
  }

  Property<int> _currentTabIndex{-1};
  Property<Ptr<StoryProperties>> _storyProperties{Ptr<StoryProperties>()};
  // Empty until Init, since it needs the key and its clock starts when it is made.
  std::optional<StoryTracking> _tracking;
  Ref<StoryImageCacheHandler> _imageCacheHandler;
};
COMPONENT(StoryDataHolder)

class StoryScreenElementHandler : public Component {
  Ref<ScreenElement> _element;
  FIELDS(StoryScreenElementHandler, Component, _element)

  void OnCreated() override {
    _element->Open(ScreenLayer::Overlay, [] { return false; });
  }
  // The story has several ends: the last tab, a logout, the loss of its object. Closing here
  // covers them all, so the element doesn't stay in the stack.
  void OnDestroyed() override { _element->Close(); }
};
COMPONENT(StoryScreenElementHandler)

class StoryImageView : public Component {
  Ref<Engine::RawImage> _texture;
  FIELDS(StoryImageView, Component, _texture)

  void OnCreated() override {
    const StoryDataHolder& story = Object()->RequireUpward<StoryDataHolder>();
    // The -1 from before Init is held back, because the holder has no pictures then. Turning to
    // another tab drops a picture that is still awaited, so a late one can't replace that of the
    // current tab.
    story.CurrentTabIndex() | Where([](int index) { return index >= 0; }) |
        SwitchMap([&story](int index) { return story.ImageCacheHandler().GetTexture(index); }) |
        Subscribe(Lifetime(), [this](const Ptr<Engine::Texture>& picture) { _texture->SetTexture(picture); });
  }
};
COMPONENT(StoryImageView)

class StoryGaugeView : public Component {
 public:
  void Init(const Color& fillerColor, const Color& backgroundColor) {
    _gauge->SetColor(fillerColor);
    _background->SetColor(backgroundColor);
  }
  void SetGaugeFill(float fill01) { _gauge->SetFill(fill01); }

  FIELDS(StoryGaugeView, Component, _gauge, _background)

 private:
  // A fresh copy starts empty, whatever fill its model was saved with.
  void OnEnabled() override { SetGaugeFill(0); }

  Ref<Engine::Image> _gauge;
  Ref<Engine::Image> _background;
};
COMPONENT(StoryGaugeView)

class StoryGaugeGrid : public Component {
 public:
  // The gauges come back in the order in which they are made, so that the index of a tab finds its
  // gauge.
  std::vector<Ref<StoryGaugeView>> CreateGauges(std::size_t count, const Color& fillColor,
                                                const Color& backgroundColor) {
    std::vector<Ref<StoryGaugeView>> gauges;
    for (std::size_t i = 0; i < count; ++i) {
      gauges.emplace_back(Engine::Copy(*_model, Object()))->Init(fillColor, backgroundColor);
    }
    return gauges;
  }

  FIELDS(StoryGaugeGrid, Component, _model)

 private:
  Ref<StoryGaugeView> _model;
};
COMPONENT(StoryGaugeGrid)

// Each tab has its time, and a gauge that shows how much of it has passed.
class StoryTabController : public Component {
 public:
  // The timer and the tracking are paused together. Stopping one alone would make the reported
  // pauses differ from what the player saw.
  void PauseTimer() {
    _normalizedTimer.Pause();
    Story().OnPause();
  }
  void ResumeTimer() {
    _normalizedTimer.Resume();
    Story().OnResume();
  }

  FIELDS(StoryTabController, Component, _gaugeGrid)

 private:
  void OnCreated() override {
    // Subscribed before the tabs are, and the holder sets the story before the index, so the
    // gauges are there for the first tab.
    Story().Properties() | NotNull() | Subscribe(Lifetime(), [this](const Ptr<StoryProperties>& story) {
      // A time of 0 or less would leave a tab no duration to be measured against, so a tab lasts
      // one second at least.
      _tabDuration = static_cast<float>(std::max(1, story->TimeBetweenImages));
      _storyGaugeViewList =
          _gaugeGrid->CreateGauges(story->Images.size(), story->GaugeFillColor, story->GaugeBackgroundColor);
    });
    Story().CurrentTabIndex() | Where([](int index) { return index >= 0; }) |
        Subscribe(Lifetime(), [this](int index) { StartDisplayTab(index); });
  }
  // The timer calls back into this object and its story, so it is stopped with them.
  void OnDestroyed() override { _tab.Clear(); }

  void StartDisplayTab(int tabIndex) {
    // The index moves by one at a time, so setting the two neighbours is enough. Going from tab 1
    // to 2 after an early tap fills gauge 1 to the end; going back from 2 to 1 empties gauge 2,
    // which was partly full.
    ActualizeGaugeFill(tabIndex - 1, 1);
    ActualizeGaugeFill(tabIndex + 1, 0);
    // Putting the new timer in the slot ends that of the tab before, so a tab that was left early
    // can't turn the page later. When the time is up the story moves on by itself, which starts
    // the next tab or closes it.
    _tab.Set(_normalizedTimer.NormalizedCumulativeTimeObservable(_tabDuration, 0)
                 .Subscribe([this, tabIndex](float time) { ActualizeGaugeFill(tabIndex, time); },
                            [](const std::exception_ptr& error) { LogException(error); },
                            [this] { Story().OnNextTab(false); }));
  }
  void ActualizeGaugeFill(int tabIndex, float fill01) {
    // The neighbours of the first and the last tab don't exist: tab 0 asks for gauge -1, and the
    // last of 3 asks for gauge 3. Both are ignored.
    if (tabIndex < 0 || tabIndex >= std::ssize(_storyGaugeViewList)) return;
    _storyGaugeViewList[static_cast<std::size_t>(tabIndex)]->SetGaugeFill(fill01);
  }
  StoryDataHolder& Story() const { return Object()->RequireUpward<StoryDataHolder>(); }

  Ref<StoryGaugeGrid> _gaugeGrid;
  std::vector<Ref<StoryGaugeView>> _storyGaugeViewList;
  float _tabDuration = 1;
  NormalizedTimer _normalizedTimer;
  // Holds one running tab at most.
  LifetimeSlot _tab;
};
COMPONENT(StoryTabController)

// ---------------------------------------------------------------- What the player does

class StoryNextTabButton : public BaseButton {
  void OnClick() override { Object()->RequireUpward<StoryDataHolder>().OnNextTab(true); }
};
COMPONENT(StoryNextTabButton)

// Time stands still under a finger. One that leaves soon has tapped.
class StoryPauseEventTrigger : public Component {
 public:
  FIELDS(StoryPauseEventTrigger, Component)

 protected:
  // Does nothing here, so this class by itself can hold the time but not turn the tab.
  virtual void OnShortRelease() {}
  StoryDataHolder& Story() const { return Object()->RequireUpward<StoryDataHolder>(); }

 private:
  static constexpr double MaxShortReleaseDuration = 0.5;  // seconds

  void OnCreated() override {
    // Down and up arrive through the same event, which keeps the pauses and resumes in pairs.
    Object()->Require<Engine::TouchTrigger>().Pressed().Add(
        Lifetime(), [this](bool isDown) { isDown ? OnPointerDown() : OnPointerUp(); });
  }
  void OnPointerDown() {
    _pressedTime = Game::Current().Clock().Time();
    Controller().PauseTimer();
  }
  void OnPointerUp() {
    // Before the tap is handled, since that may close the story. In this order the pause under the
    // finger is in the total that is reported then.
    Controller().ResumeTimer();
    // A finger that leaves after 0.3 seconds turns the tab. One that stays for 0.5 or longer has
    // only held the time, and the tab goes on from where it stood.
    if (Game::Current().Clock().Time() - _pressedTime < MaxShortReleaseDuration) OnShortRelease();
  }
  // Goes up to the story and down again, because the controller is not above the area that is
  // touched.
  StoryTabController& Controller() const { return Story().Object()->RequireDownward<StoryTabController>(); }

  double _pressedTime = 0;
};
COMPONENT(StoryPauseEventTrigger)

class StoryPauseNextTabEventTrigger : public StoryPauseEventTrigger {
  void OnShortRelease() override { Story().OnNextTab(true); }
};
COMPONENT(StoryPauseNextTabEventTrigger)

class StoryPausePreviousTabEventTrigger : public StoryPauseEventTrigger {
  void OnShortRelease() override { Story().OnPreviousTab(); }
};
COMPONENT(StoryPausePreviousTabEventTrigger)

// ---------------------------------------------------------------- Who tells it

class StoryInstantiator : public Component {
 public:
  StoryDataHolder* Instantiate(const StoryProperties& story) const {
    StoryDataHolder* screen = Engine::Copy(*_model, HighlanderCanvas::Instance()->Overlays());
    // The pictures are those of the component beside this one, which StoryController has already
    // filled. They belong to the object below, and the story clears them when it goes.
    screen->Init(story, Object()->Require<StoryImageCacheHandler>());
    return screen;
  }

  FIELDS(StoryInstantiator, Component, _model)

 private:
  Ref<StoryDataHolder> _model;
};
COMPONENT(StoryInstantiator)

// Each time it is enabled: the condition beside it decides, with what the device remembers of the last time.
class StoryController : public Component {
  Ref<StoryDataScriptable> _storyData;
  FIELDS(StoryController, Component, _storyData)

  void OnEnabled() override {
    if (CanDisplayStory()) StartStory();
  }

  bool CanDisplayStory() const {
    const std::optional<DateTime> next = NextStoryDisplay();
    // No stored time counts as a finished wait, so a player who hasn't seen the story isn't held
    // back.
    const bool cooldownFinished = !next || *next < Single<ServerTime>().Time();
    if (const auto* condition = Object()->Get<IStoryDisplayCondition>()) {
      // The condition hears two things: whether there is no stored time, as on the first showing,
      // and whether the wait is over. It may let the story through even if the wait isn't.
      return condition->CanDisplayStory(!next, cooldownFinished);
    }
    // Without a condition the wait alone decides.
    Logs::Warning.Warning().Write("Story - IStoryDisplayCondition not found");
    return cooldownFinished;
  }
  // One that can't be read is none.
  std::optional<DateTime> NextStoryDisplay() const {
    try {
      return PlayerPrefsUtils::GetDateTime(_storyData->PlayerPref());
    } catch (const FormatException& error) {
      // Logged and then treated as if nothing were stored, so an unreadable value doesn't block
      // the story for good. Showing it writes a proper time over it.
      LogException(std::make_exception_ptr(error));
      return std::nullopt;
    }
  }
  // Counted from the server's time, like the comparison in CanDisplayStory, so moving the clock of
  // the device doesn't shorten the wait. With 3600 it can be over in an hour.
  void SetNextStoryDisplayDate(int cooldownBetweenStoriesInSeconds) const {
    PlayerPrefsUtils::SetDateTime(_storyData->PlayerPref(),
                                  Single<ServerTime>().Time() + TimeSpan(0, 0, cooldownBetweenStoriesInSeconds));
  }

  void StartStory() {
    // Asks for the story, loads its pictures and then displays it, with the loading sign on
    // meanwhile. It is bound to the time that this component is enabled: if the player leaves the
    // screen first, the story doesn't appear over another one.
    Api::StoryCalls::GetStory(_storyData->WebKey()) |
        FlatMap([this](const StoryResponse& reply) { return Prepare(reply); }) | WithLoading() |
        Subscribe(
            EnabledLifetime(), [this](const APIJSON::Story::Story& story) { DisplayStory(story); },
            [](const std::exception_ptr& error) {
              // The player isn't told, as the story wasn't asked for. The next showing isn't put
              // off either, so the story is tried again when this is next enabled.
              TrackingTools::TrackEvent("ErrorDuringStoryRequest", "exception", Engine::Describe(error));
            });
  }
  Observable<APIJSON::Story::Story> Prepare(const StoryResponse& reply) {
    if (!reply.story || reply.story->images.empty()) {
      TrackingTools::TrackEvent("StoryNotFound", "storyKey", _storyData->WebKey());
      // Ends the chain without a value, so DisplayStory isn't called and the wait isn't started.
      return Empty<APIJSON::Story::Story>();
    }
    StoryImageCacheHandler& images = Object()->Require<StoryImageCacheHandler>();
    // Has to come before LoadAll, which loads what is in the list at the time.
    images.Init(reply.story->images);
    // The story is copied into the function because the reply is a reference, and may be gone when
    // the last picture arrives.
    return images.LoadAll() | Map([story = *reply.story] { return story; });
  }
  void DisplayStory(const APIJSON::Story::Story& story) {
    // Written when the story appears and not when it closes, so one that is cut short by a logout
    // counts as shown.
    SetNextStoryDisplayDate(story.timeBetweenDisplay);
    // The values go into StoryProperties by position, so they must follow the order of its fields.
    Object()->Require<StoryInstantiator>().Instantiate({story.key, story.timeBetweenImages, story.images,
                                                        _storyData->GaugeFillColor(),
                                                        _storyData->GaugeBackgroundColor()});
  }
};
COMPONENT(StoryController)

}  // namespace
}  // namespace Stories
