/*
 * Lays the day's news out as a row of pages with a dot for each, and slides or fades between them.
 * Show builds the row from templates, and Turn moves the whole grid while the pages keep their
 * places in it. _currentPage is an index into the news and wraps around; _slot is a position in
 * the row and doesn't. Pictures are loaded late: first the current page's, then those of the pages
 * beside it.
 */
#include "game/startup/greeting/NewsPages.h"

#include <algorithm>

#include "engine/ui/Motion.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"

COMPONENT(WordOfTheDayContent)
COMPONENT(NewsPages)

namespace {

constexpr double FadeOutDuration = 0.4;
constexpr double FadeInDuration = 0.5;

}  // namespace

// ---------------------------------------------------------------- A page

void WordOfTheDayContent::Init(const WordOfTheDay& item) {
  if (_labelContent) _labelContent->SetText(EmojiConstants::FormatOldEmojisToNews(item.Message));
  // Just remembered here; the loading waits for ShowPicture.
  _picturePath = item.ImagePath;
  _redirectionLink = item.Link;
}

void WordOfTheDayContent::ShowPicture(const std::function<void()>& onLoaded) {
  // Taking the path out makes a second call harmless: the picture is requested once, and later
  // calls go straight to onLoaded. A page without a picture does so too, which keeps the chain to
  // the neighbours going.
  const std::string path = std::exchange(_picturePath, "");
  if (_texture && !path.empty()) {
    ImageStorageExtensions::DisplayImageFromUrl(path, *_texture, ImageStorageExtensions::LifecycleEvent::Destroyed,
                                                onLoaded);
  } else if (onLoaded) {
    onLoaded();
  }
}

void WordOfTheDayContent::SetTriggerOnContent(const Action& action) {
  _myTrigger->Clicked().Clear();
  if (action) _myTrigger->Clicked().Add(action);
  // Without an action the trigger is switched off, not merely left without a handler.
  _myTrigger->SetEnabled(static_cast<bool>(action));
}

// ---------------------------------------------------------------- The row

void NewsPages::Show(const std::vector<WordOfTheDay>& news) {
  // A slide still under way would go on moving the grid away from the position set below.
  _slide.Kill();
  for (const Ref<WordOfTheDayContent>& page : std::exchange(_pages, {})) page->Object()->Destroy();
  for (const Ref<Engine::Image>& dot : std::exchange(_dots, {})) dot->Object()->Destroy();

  _news.clear();
  std::ranges::copy_if(news, std::back_inserter(_news),
                       [](const WordOfTheDay& item) { return !item.Message.empty() || !item.ImagePath.empty(); });
  // The player stays on his page when the news is shown again, unless the row has become too
  // short: index 4 with three items left goes back to 0.
  if (_currentPage >= Count()) _currentPage = 0;
  for (int i = 0; const WordOfTheDay& item : _news) {
    // An item with both text and picture gets the picture's template.
    const auto& pageTemplate = item.ImagePath.empty() ? _textualWordOfTheDayObject : _imageWordOfTheDayObject;
    WordOfTheDayContent& page = *Engine::Copy(*pageTemplate, _grid->Object());
    page.Init(item);
    _pages.emplace_back(&page);
    _dots.emplace_back(Engine::Copy(*_pageIndicator, _pageIndicatorGrid.Get()));
    Place(i, i);
    ++i;
  }
  _slot = _currentPage;
  // The grid moves against the row: to show slot 2 it stands two page widths to the left.
  _grid->SetAnchoredPosition({-static_cast<float>(_slot) * WordOfTheDayWidth, 0});
  UpdatePageIndicators();
  if (!_pages.empty()) {
    // The picture may arrive after this component is gone, so the callback holds a Ref and checks
    // it.
    CurrentContent().ShowPicture([self = Ref(this)] {
      if (self) self->ShowNeighbours();
    });
  }
}

// Pictures come one after the other, and none during a slide: each costs a frame.
void NewsPages::ShowNeighbours() {
  if (_pages.empty()) return;
  // Count() - 1 steps forward are one step back, without a negative index: among four pages, page
  // 0 has the neighbours 1 and 3. With two pages both steps reach the same one, and the second
  // call finds its path already taken.
  for (const int step : {1, Count() - 1})
    _pages[static_cast<std::size_t>((_currentPage + step) % Count())]->ShowPicture();
}

void NewsPages::Place(int page, int slot) {
  Engine::Rect::Of(*_pages[static_cast<std::size_t>(page)])
      .SetAnchoredPosition({static_cast<float>(slot) * WordOfTheDayWidth, 0});
}

// Needs at least one page, because of the division by Count(). Going forward from the last of
// three pages, the index becomes (2 + 1 + 3) % 3 = 0 while the slot goes from 2 to 3. Page 0 is
// then placed at slot 3, so the row slides on in the same direction instead of running back to its
// start.
void NewsPages::Turn(bool forward, Action onArrival) {
  const int step = forward ? 1 : -1;
  _currentPage = (_currentPage + step + Count()) % Count();
  _slot += step;
  Place(_currentPage, _slot);
  UpdatePageIndicators();
  // Does nothing if the page was already loaded as a neighbour; otherwise its picture is requested
  // now.
  CurrentContent().ShowPicture();
  _slide.Kill();
  _slide = Engine::MoveAnchoredTo(*_grid, {-static_cast<float>(_slot) * WordOfTheDayWidth, 0}, SlideTransitionDuration)
               .OnEnd([this, onArrival = std::move(onArrival)] {
                 onArrival();
                 ShowNeighbours();
               });
}

void NewsPages::FadeOutAndIn(int page, Action whileUnseen) {
  // For a page that doesn't exist whileUnseen isn't run either.
  if (page < 0 || page >= Count()) return;
  const Ref widget(&_pages[static_cast<std::size_t>(page)]->GetWidget());
  Engine::FadeTo(*widget, 0, FadeOutDuration).OnEnd([this, widget, whileUnseen = std::move(whileUnseen)] {
    // Runs when the page has faded out completely, so changes made to it don't show; the dots are
    // redrawn after it and before the page returns.
    whileUnseen();
    UpdatePageIndicators();
    Engine::FadeTo(*widget, 1, FadeInDuration);
  });
}

// On our dark ground the bright one stands out.
void NewsPages::UpdatePageIndicators() {
  constexpr Color PageIndicatorBaseColor = Color::FromBytes(184, 190, 196).WithAlpha(0.4f);
  for (int i = 0; const Ref<Engine::Image>& dot : _dots) {
    // Goes by the wrapped index and not by the slot, so the right dot is lit even after the row
    // has run past its end.
    dot->SetColor(i++ == _currentPage ? CVColors::BaseImportantColor : PageIndicatorBaseColor);
  }
}
