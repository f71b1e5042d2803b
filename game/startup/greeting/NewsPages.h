#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/motion/TweenSlot.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/notifications/BadgeNotificationsDataModel.h"

// One of the day's news, as a page.
class WordOfTheDayContent : public Component {
 public:
  using WordOfTheDay = LoadingNotifications::BadgeNotificationsDataModel::BadgeNotificationsWordsOfTheDay::WordOfTheDay;

  void Init(const WordOfTheDay& item);
  // Fetches its picture, once. `onLoaded` is called when it is there, or at once without a picture.
  void ShowPicture(const std::function<void()>& onLoaded = {});
  const std::string& GetRedirectionLink() const { return _redirectionLink; }
  void SetTriggerOnContent(const Action& action);  // what a touch does; an empty one takes it away

  Engine::Group& GetWidget() const { return *_myWidget; }

  FIELDS(WordOfTheDayContent, Component, _labelContent, _texture, _myWidget, _myTrigger)

 private:
  Ref<Engine::Label> _labelContent;  // may be missing
  Ref<Engine::RawImage> _texture;    // likewise
  Ref<Engine::Group> _myWidget;      // all of it
  Ref<Engine::Button> _myTrigger;
  std::string _redirectionLink;
  std::string _picturePath;  // until it is asked for
};

// The news side by side in an endless row, of which one is in the window, and a dot for each.
class NewsPages : public Component {
 public:
  using WordOfTheDay = WordOfTheDayContent::WordOfTheDay;

  static constexpr float WordOfTheDayWidth = 1520;
  static constexpr double SlideTransitionDuration = 0.8;

  // In place of those before. The page in front stays there, if it still has its place.
  void Show(const std::vector<WordOfTheDay>& news);
  void Clear() { Show({}); }

  int Count() const { return static_cast<int>(_news.size()); }
  int CurrentPage() const { return _currentPage; }
  const WordOfTheDay& CurrentNews() const { return _news[static_cast<std::size_t>(_currentPage)]; }
  WordOfTheDayContent& CurrentContent() const { return *_pages[static_cast<std::size_t>(_currentPage)]; }

  // To the neighbour, over both ends. `onArrival` is called once it is in place.
  void Turn(bool forward, Action onArrival);
  // That page goes and comes again; `whileUnseen` is called in between.
  void FadeOutAndIn(int page, Action whileUnseen);

  FIELDS(NewsPages, Component, _grid, _textualWordOfTheDayObject, _imageWordOfTheDayObject, _pageIndicatorGrid,
         _pageIndicator)

 private:
  void Place(int page, int slot);
  void UpdatePageIndicators();
  void ShowNeighbours();

  Ref<Engine::Rect> _grid;
  Ref<WordOfTheDayContent> _textualWordOfTheDayObject;
  Ref<WordOfTheDayContent> _imageWordOfTheDayObject;
  Ref<Engine::Object> _pageIndicatorGrid;
  Ref<Engine::Image> _pageIndicator;

  std::vector<WordOfTheDay> _news;
  std::vector<Ref<WordOfTheDayContent>> _pages;
  std::vector<Ref<Engine::Image>> _dots;
  int _currentPage = 0;
  int _slot = 0;  // how far the row has moved to the left, in pages
  Engine::Tween _slide;
};
