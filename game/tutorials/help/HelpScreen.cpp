// The help of the newer screens: a few pages over the whole screen.
#include <string>
#include <vector>

#include "engine/ui/Motion.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/Texts.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/help/BugReporting.h"
#include "game/tutorials/help/HelpCard.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/Canvases.h"

namespace HelpUI {
namespace {

using Vudide::LocalizedString;

// ---------------------------------------------------------------- What it says

class HelpProperties : public Engine::Asset {
 public:
  // HelpLearnMoreButton opens this address in the web view, whichever page is showing, so a help
  // has one article and not one for each page.
  const std::string& HelpWebUrl() const { return _helpWebUrl; }  // an article of the help site
  const std::string& HelpName() const { return _helpName; }      // for the analytics

  // Counted from the same list that GetTextPage reads, so a subclass can't give a count that
  // differs from its texts. A help needs at least one page, because the holder starts at page 0
  // without asking the count.
  int PageCount() const { return static_cast<int>(KeyTextPages().size()); }
  // Takes an index from 0 to PageCount() - 1. The check in at() throws for others, and a negative
  // one becomes a huge number in the cast and throws too.
  const std::string& GetTextPage(int pageIndex) const {
    return Translation(KeyTextPages().at(static_cast<std::size_t>(pageIndex)));
  }

  FIELDS(HelpProperties, Engine::Asset, _helpWebUrl, _helpName)

 protected:
  // The keys, not the texts: they are translated when a page is asked for.
  virtual const std::vector<std::string>& KeyTextPages() const = 0;

 private:
  std::string _helpWebUrl;
  std::string _helpName;
};

class GenericHelpProperties : public HelpProperties {
  std::vector<std::string> _keyTextPages;
  FIELDS(GenericHelpProperties, HelpProperties, _keyTextPages)

  const std::vector<std::string>& KeyTextPages() const override { return _keyTextPages; }
};
ASSET(GenericHelpProperties)

class SpecificPlatformHelpProperties : public HelpProperties {
  std::vector<std::string> _androidKeyTextPages;
  std::vector<std::string> _iosKeyTextPages;
  FIELDS(SpecificPlatformHelpProperties, HelpProperties, _androidKeyTextPages, _iosKeyTextPages)

  const std::vector<std::string>& KeyTextPages() const override { return _androidKeyTextPages; }
};
ASSET(SpecificPlatformHelpProperties)

// That of the screen in front.
class HelpReactiveVariable : public ReactiveVariable<Ref<HelpProperties>> {};
ASSET(HelpReactiveVariable)

// ---------------------------------------------------------------- The screen

class HelpDataHolder : public Component {
 public:
  const ReadOnlyProperty<int>& CurrentPage() const { return _currentPage; }
  const ReadOnlyProperty<Ref<HelpProperties>>& Properties() const { return _properties; }

  // Must come before the first turn of a page, because TurnTo reads the count from the help and
  // would meet a null one. The page goes back to 0, whatever was shown before.
  void Init(Ref<HelpProperties> helpProperties) {
    _properties.SetValue(std::move(helpProperties));
    _currentPage.SetValue(0);
  }
  void NextPage() { TurnTo(_currentPage.Value() + 1); }
  void PreviousPage() { TurnTo(_currentPage.Value() - 1); }

  FIELDS(HelpDataHolder, Component)

 private:
  // Requests outside the range are dropped, so the buttons needn't check. With 3 pages, next on
  // page 2 asks for page 3, which isn't below 3, and page 2 stays; previous on page 0 asks for -1
  // and page 0 stays.
  void TurnTo(int page) {
    if (page >= 0 && page < _properties.Value()->PageCount()) _currentPage.SetValue(page);
  }

  Property<int> _currentPage{0};
  // Null until Init. Those that subscribe put NotNull in between, so they may be created before
  // the help is known.
  Property<Ref<HelpProperties>> _properties{Ref<HelpProperties>()};
};
COMPONENT(HelpDataHolder)

class UIHelpFactory : public Engine::Asset {
 public:
  // In place of the one that is open.
  void Instantiate(const Ref<HelpProperties>& properties) {
    // The earlier copy is told to go before the reference to it is overwritten, since nothing else
    // here could reach it afterwards.
    if (_shown) _shown->Object()->Destroy();
    // The copy is made first and gets its help second. Its views wait behind NotNull, so it
    // doesn't matter that they may be created while the help is still null.
    _shown = Engine::Copy(*_helpModel, HighlanderCanvas::Instance()->Overlays());
    _shown->Init(properties);
  }

  FIELDS(UIHelpFactory, Engine::Asset, _helpModel)

 private:
  Ref<HelpDataHolder> _helpModel;
  // Kept in the asset and not in a button, so the buttons that share this factory replace each
  // other's help.
  Ref<HelpDataHolder> _shown;
};
ASSET(UIHelpFactory)

class HelpController : public Component {
 public:
  Engine::UICanvas& Canvas() const { return *_panelCanvas; }
  // Switches off the canvas but leaves the element in the stack. Closing the element instead would
  // destroy the help, and Show could not bring it back.
  void Hide() { _panelCanvas->Object()->SetActive(false); }
  void Show() { _panelCanvas->Object()->SetActive(true); }

  FIELDS(HelpController, Component, _element, _panelCanvas)

 private:
  void OnCreated() override {
    // Has to happen before OnStart watches the stack. Otherwise the first value could be that the
    // element isn't in it, and the help would destroy itself at once.
    _element->Open(ScreenLayer::Overlay);
    ShowHelpCard(_panelCanvas->Object()->RequireDownward<Engine::Group>());
  }
  void OnStart() override {
    // Whatever takes the element off the stack ends the help, so those that close it need not
    // destroy it as well.
    _element->IsInStack() | Where([](bool isInStack) { return !isInStack; }) |
        Subscribe(Lifetime(), [this] { Object()->Destroy(); });
  }

  Ref<ScreenElement> _element;
  Ref<Engine::UICanvas> _panelCanvas;
};
COMPONENT(HelpController)

class HelpTracking : public Component {
  static constexpr const char* HelpOpenEventName = "OpenHelp";

  void OnCreated() override {
    // One event for a help that is given to the holder. Turning its pages sends none, because the
    // page isn't part of this stream.
    Object()->RequireDownward<HelpDataHolder>().Properties() | NotNull() |
        Subscribe(Lifetime(), [](const Ref<HelpProperties>& properties) {
          TrackingTools::TrackEvent(HelpOpenEventName, properties->HelpName());
        });
  }
};
COMPONENT(HelpTracking)

// What follows the page that is shown.
class HelpPageView : public Component {
 public:
  FIELDS(HelpPageView, Component)

 protected:
  // Must set the whole state of the view from its arguments, for it runs again when the page
  // turns, in either direction.
  virtual void Show(const HelpProperties& properties, int page) = 0;
  void OnCreated() override {
    const HelpDataHolder& holder = Object()->RequireUpward<HelpDataHolder>();
    // The page has a value from the start, so the first call of Show waits just for the help. The
    // subscription lasts as long as the component and not as long as it is enabled: the arrows
    // switch their own object off and must still hear of the page that brings them back.
    CombineLatest(holder.Properties() | NotNull(), holder.CurrentPage()) |
        Subscribe(Lifetime(), [this](const Ref<HelpProperties>& properties, int page) { Show(*properties, page); });
  }
};

class HelpTextContentView : public HelpPageView {
  Ref<Engine::Label> _text;
  FIELDS(HelpTextContentView, HelpPageView, _text)

  void Show(const HelpProperties& properties, int page) override { _text->SetText(properties.GetTextPage(page)); }
};
COMPONENT(HelpTextContentView)

class HelpLeftArrowPageView : public HelpPageView {
  // Off on page 0, where PreviousPage would have no effect.
  void Show(const HelpProperties&, int page) override { Object()->SetActive(page > 0); }
};
COMPONENT(HelpLeftArrowPageView)

class HelpRightArrowPageView : public HelpPageView {
  void Show(const HelpProperties& properties, int page) override {
    // With 3 pages it is on for pages 0 and 1 and off on page 2. With a single page 0 < 0 is
    // false, so both arrows are off.
    Object()->SetActive(page < properties.PageCount() - 1);
  }
};
COMPONENT(HelpRightArrowPageView)

// The mark on the point of the page that is shown.
class HelpPagePointSelector : public Component {
 public:
  // Jumps there without a movement, for the first position.
  void Place(const Vector3& position) { Engine::Rect::Of(*this).SetPosition(position); }
  void Move(const Vector3& targetPosition) {
    // A player who turns pages quickly starts a new move before the last one ends. Without this
    // both would pull at the same rectangle.
    _move.Kill();
    _move = MoveOnScreenTo(Engine::Rect::Of(*this), targetPosition, _moveDuration).With(Engine::Ease::InOutSine);
  }

  FIELDS(HelpPagePointSelector, Component, _moveDuration)

 private:
  float _moveDuration = 0.2f;
  Engine::Tween _move;
};
COMPONENT(HelpPagePointSelector)

class HelpPagePointLayout : public Component {
  Ref<Engine::Rect> _pagePointModel;
  Ref<HelpPagePointSelector> _pagePointSelector;
  Ref<Engine::Rect> _layoutRoot;
  // One for each page in page order, or none at all when there are fewer than two pages.
  std::vector<Ref<Engine::Rect>> _pagePoints;
  FIELDS(HelpPagePointLayout, Component, _pagePointModel, _pagePointSelector, _layoutRoot)

  void OnCreated() override {
    // Stays off until Build has points to put it on.
    _pagePointSelector->Object()->SetActive(false);
    const HelpDataHolder& holder = Object()->RequireUpward<HelpDataHolder>();
    holder.Properties() | NotNull() | Subscribe(Lifetime(), [this](const auto& help) { Build(help->PageCount()); });
    // The first value is the page at the time of subscribing, for which Build places the mark.
    // Skipping it means that the mark glides on a turn and not when the help opens.
    holder.CurrentPage() | Skip(1) | Subscribe(Lifetime(), [this](int page) {
      // A help of one page has no points, and PlaceOf would throw.
      if (!_pagePoints.empty()) _pagePointSelector->Move(PlaceOf(page));
    });
  }
  // Adds points and removes none, which relies on UIHelpFactory making a new copy for each help
  // and calling Init on it once.
  void Build(int pageCount) {
    // Leaves the list empty and the mark off, since a single page has nothing to choose between.
    if (pageCount < 2) return;
    for (int i = 0; i < pageCount; ++i) {
      _pagePoints.emplace_back(Engine::Copy(*_pagePointModel, _layoutRoot->Object()));
    }
    // The new points get their places from the layout. Without doing it now, PlaceOf(0) below
    // would read where the copies were before they were arranged.
    _layoutRoot->RebuildLayout();
    _pagePointSelector->Object()->SetActive(true);
    _pagePointSelector->Place(PlaceOf(0));
  }
  // Reads the position at the time of the call and keeps none, so a layout that has changed since
  // is followed.
  Vector3 PlaceOf(int page) const { return _pagePoints.at(static_cast<std::size_t>(page))->Position(); }
};
COMPONENT(HelpPagePointLayout)

// ---------------------------------------------------------------- Its buttons

class HelpPageButton : public BaseButton {
 public:
  FIELDS(HelpPageButton, BaseButton)

 protected:
  void OnCreated() override {
    // The override replaces that of the base, so the base's own setup has to be called here.
    BaseButton::OnCreated();
    // Found once, on creation, so the button has to sit below the holder in the tree by then.
    _helpDataHolder = &Object()->RequireUpward<HelpDataHolder>();
  }
  HelpDataHolder& Help() const { return *_helpDataHolder; }

 private:
  Ref<HelpDataHolder> _helpDataHolder;
};

class HelpNextPageButton : public HelpPageButton {
  void OnClick() override { Help().NextPage(); }
};
COMPONENT(HelpNextPageButton)

class HelpPreviousPageButton : public HelpPageButton {
  void OnClick() override { Help().PreviousPage(); }
};
COMPONENT(HelpPreviousPageButton)

class HelpLearnMoreButton : public HelpPageButton {
  // Needs a help that is set: the value is null before Init.
  void OnClick() override { OpenMoreHelpWebView(Help().Properties().Value()->HelpWebUrl()); }
};
COMPONENT(HelpLearnMoreButton)

// The help gives way to the question, and to the picture of the screen below. One that is closed for it may be gone
// when the player answers, so the canvas that stays carries the report.
class HelpReportBugButton : public BaseButton {
  // Time for the dialog to leave the screen before the picture is taken.
  static constexpr double DialogGoes = 0.3;  // seconds

  Ref<PopupModel> _popupModel;
  Ref<ScreenElement> _helpScreenElement;  // without one the help is only hidden meanwhile
  Ref<HelpController> _controller;
  FIELDS(HelpReportBugButton, BaseButton, _popupModel, _helpScreenElement)

  void OnCreated() override {
    BaseButton::OnCreated();
    _controller = &Object()->RequireUpward<HelpController>();
  }

  void OnClick() override {
    // Decides between two ways. With a screen element the help is closed for good and this stays
    // empty; without one it is the controller, to be hidden now and shown again later. The
    // callbacks below capture this and not the button, which may be gone by then.
    const Ref<HelpController> hidden = _helpScreenElement ? Ref<HelpController>() : _controller;
    hidden ? hidden->Hide() : _helpScreenElement->Close();
    Popup::Create(*_popupModel)
        .SetTitle(LocalizedString::FromKey("MicroPopup/HelpPanel/BugReport/Title"))
        .SetMessage(LocalizedString::FromKey("MicroPopup/HelpPanel/BugReport/Content"))
        .SetYesAndNo([hidden] { ReportWithPicture(hidden); },
                     [] { BugReporting::SubmitBugWithoutScreenShot(ApplicationVersion, nullptr); })
        .OnDestroyed([hidden] {
          // Tied to the end of the popup and not to an answer, so the help comes back even if the
          // popup goes without one.
          if (hidden) hidden->Show();
        })
        .Show();
  }

  // Static, since the button may have gone with the closed help: all it needs is passed in.
  static void ReportWithPicture(const Ref<HelpController>& hidden) {
    Component* const context = HighlanderCanvas::Instance();
    // Bound to the life of the canvas, so the report is dropped if the canvas goes within the 0.3
    // seconds.
    Timer(Seconds(DialogGoes)) | Subscribe(context->Lifetime(), [context, hidden] {
      BugReporting::Canvases toHide;
      // The end of the popup may have shown the help again by now, so its canvas is named here to
      // be kept out of the picture. A help that was closed leaves the list empty.
      if (hidden) toHide.emplace_back(&hidden->Canvas());
      BugReporting::SubmitBugWithScreenShot(context, toHide, ApplicationVersion, nullptr);
    });
  }
};
COMPONENT(HelpReportBugButton)

// ---------------------------------------------------------------- Who opens it

class OpenHelpButton : public BaseButton {
  Ref<UIHelpFactory> _helpFactory;
  Ref<HelpProperties> _properties;
  FIELDS(OpenHelpButton, BaseButton, _helpFactory, _properties)

  void OnClick() override { _helpFactory->Instantiate(_properties); }
};
COMPONENT(OpenHelpButton)

// One for several screens: each says by its HelpSetter what it opens.
class OpenReactiveHelpButton : public BaseButton {
  Ref<UIHelpFactory> _helpFactory;
  // The same asset as in the HelpSetter of the screens. One of them must have been enabled before
  // the click, or there is no help to open.
  Ref<HelpReactiveVariable> _currentHelp;
  FIELDS(OpenReactiveHelpButton, BaseButton, _helpFactory, _currentHelp)

  void OnClick() override { _helpFactory->Instantiate(_currentHelp->Value()); }
};
COMPONENT(OpenReactiveHelpButton)

class HelpSetter : public Component {
  Ref<HelpProperties> _help;
  Ref<HelpReactiveVariable> _currentHelp;
  // Nothing is taken back when the screen is disabled: the help that was set last stays until
  // another setter is enabled. Of two that are enabled together, the later one wins.
  FIELDS(HelpSetter, Component, _help, _currentHelp)

  void OnEnabled() override { _currentHelp->SetValue(_help); }
};
COMPONENT(HelpSetter)

}  // namespace
}  // namespace HelpUI
