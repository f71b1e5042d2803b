// The bubble in which a step of a teaching funnel speaks, in one of six places of the screen.
#include <algorithm>

#include "engine/ui/Graphic.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/tutorials/funnels/FunnelHighlight.h"
#include "game/tutorials/funnels/FunnelTexts.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/tutorials/funnels/TeachingFunnelUtils.h"
#include "game/ui/navigation/Navigator.h"
#include "game/ui/navigation/TypeWriterEffect.h"

namespace {

// GetPriority uses these values as indices, so a new place needs its number at the same position
// there.
enum class FunnelDialoguePosition { NotDefined, TopLeft, TopRight, Left, Right, BottomLeft, BottomRight };
ENUM_NAMES(FunnelDialoguePosition, NotDefined, TopLeft, TopRight, Left, Right, BottomLeft, BottomRight)

using Step = TeachingFunnelManager::Step;
using Widgets = std::vector<Ref<Engine::Rect>>;

// Where a bubble stands when the server leaves it to the client: the highest one that covers nothing.
int GetPriority(FunnelDialoguePosition position) {
  // In the order of the enum. BottomLeft with 100 is tried first, then BottomRight, TopLeft,
  // TopRight, Left and Right with 20; NotDefined comes last with -1.
  constexpr int priorities[] = {-1, 70, 50, 40, 20, 100, 80};
  return priorities[static_cast<std::size_t>(position)];
}

FunnelDialoguePosition GetPosition(std::string_view serverText) {
  const auto names = EnumNames(FunnelDialoguePosition());
  const auto named = std::ranges::find(names, serverText, &Engine::EnumName::name);
  // A name that is not in the enum gives NotDefined, and OnStepChanged then shows no bubble unless
  // a view has that very position.
  return named == names.end() ? FunnelDialoguePosition::NotDefined : static_cast<FunnelDialoguePosition>(named->value);
}

// ---------------------------------------------------------------- The text

class FunnelDialogueTextDisplayer : public Component {
 public:
  void Display(const std::string& text, bool withAnimation) {
    withAnimation ? DisplayWithAnimation(text) : DisplayFullText(text);
  }

  // The last letter comes when the player has had time to read.
  void DisplayWithAnimation(const std::string& text) {
    // Sets the whole text first, which also ends a running animation; for a blank text that is
    // all.
    DisplayFullText(text);
    if (IsBlank(text)) return;
    const double length = static_cast<double>(Engine::Utf16Length(text));
    const double delay = TeachingFunnelUtils::GetDelayToAllowNextStepAction(text);
    // Letters per second, from the length in UTF-16 units and the reading time: 120 units in 5
    // seconds give 24. One unit in 4 seconds gives 0.25, which rounds to 0 and is raised to 1,
    // since at speed 0 the text would never appear.
    _typeWritter->SetCharactersPerSecond(std::max(static_cast<int>(Engine::RoundHalfToEven(length / delay)), 1));
    _typeWritter->StartTextPlay(text);
  }

  void DisplayFullText(const std::string& text) {
    // Comes first, or a running animation would go on limiting the letters of the new text.
    _typeWritter->StopAnimation();
    _text->SetText(text);
    // Lifts the limit that an interrupted animation may have left, so the whole text is visible.
    _text->SetVisibleCharacters(-1);
  }

  FIELDS(FunnelDialogueTextDisplayer, Component, _typeWritter, _text)

 private:
  Ref<TypeWriterEffect> _typeWritter;
  Ref<Engine::Label> _text;
};
COMPONENT(FunnelDialogueTextDisplayer)

// ---------------------------------------------------------------- One place

class FunnelDialogueView : public Component {
 public:
  FunnelDialoguePosition Position() const { return _position; }

  void Show(const Step& step, bool withTextAnimation) {
    Logs::Funnel.Write(Format("Show Funnel Dialogue View {0}", CVTools::GetEnumDescription(_position)));
    Show(true);
    // A step without a message can still show its character, as only the box is switched off here.
    _dialogueBoxObject->SetActive(!IsBlank(step.message));
    _textDisplayer->Display(TeachingFunnelUtils::ReplaceFunnelTextWithLocalData(step.message), withTextAnimation);
    ShowCharacter(step.avatar);
  }
  void Show(bool show) { _content->SetActive(show); }
  void Hide() { Show(false); }

  // Measures the size holder, so a place can be tested while its bubble is hidden or still has
  // another text. Touching one widget is enough to rule it out, and without widgets no place is.
  bool AreOverlapping(const Widgets& widgets) const {
    const Rectangle bubble = Engine::Rect::Of(*_sizeHolderWidget).Bounds();
    return std::ranges::any_of(widgets, [&](const auto& widget) { return bubble.Overlaps(widget->Bounds()); });
  }

  FIELDS(FunnelDialogueView, Component, _position, _content, _dialogueBoxObject, _sizeHolderWidget, _characterTexture,
         _textDisplayer)

 private:
  void ShowCharacter(const std::string& avatar) {
    _characterTexture->Object()->SetActive(!IsBlank(avatar));
    // A blank avatar returns before the exchange and leaves _shownAvatar alone. For the avatars A,
    // blank, A the picture is therefore requested once and merely switched on again the second
    // time.
    if (IsBlank(avatar) || std::exchange(_shownAvatar, avatar) == avatar) return;
    // Setting the slot drops a load that still waits for the end of its frame, so a quickly
    // following avatar replaces it.
    _loading.Set(Timer(EndOfFrame()) | Subscribe([this, avatar] {
                   ImageStorageExtensions::DisplayImageFromUrl(avatar, *_characterTexture);
                 }));
  }

  FunnelDialoguePosition _position = FunnelDialoguePosition::NotDefined;
  Ref<Engine::Object> _content;
  Ref<Engine::Object> _dialogueBoxObject;
  Ref<Engine::Object> _sizeHolderWidget;  // as large as the bubble can be; it is always there
  Ref<Engine::RawImage> _characterTexture;
  Ref<FunnelDialogueTextDisplayer> _textDisplayer;

  std::string _shownAvatar;
  LifetimeSlot _loading;
};
COMPONENT(FunnelDialogueView)

// ---------------------------------------------------------------- Which of them

class FunnelDialogueViewSelector : public Component {
  std::vector<Ref<FunnelDialogueView>> _views;
  Ref<StringVariable> _characterDialogueNextButton;
  FIELDS(FunnelDialogueViewSelector, Component, _views, _characterDialogueNextButton)

  void OnCreated() override {
    // Highest priority first, which GetAutomaticPosition relies on. Views of equal priority keep
    // the order of the list.
    std::ranges::stable_sort(_views, std::greater(), [](const auto& view) { return GetPriority(view->Position()); });
    HideAll();
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    // The place is chosen by the actions and the highlighted widget as they are one frame after
    // the step change.
    manager.CurrentStepObservable() | Delay(Frames(1)) |
        Subscribe(Lifetime(), [this](const Step& step) { OnStepChanged(step); });
    manager.CurrentStepReadyToMoveOnObservable() | Subscribe(Lifetime(), [this](const Step& step) {
      // Shows the same bubble again with its full text, so nothing is still being typed when the
      // player may move on.
      if (_currentDialogueView) _currentDialogueView->Show(step, false);
    });
    manager.FunnelEvents() | Subscribe(Lifetime(), [this](const FunnelEvent& event) {
      // Starting leaves the bubbles as they are; the other states hide them and forget the current
      // one.
      if (event.state != TeachingFunnelState::Starting) HideAll();
    });
  }

  void HideAll() {
    for (const auto& view : _views) view->Hide();
    _currentDialogueView = nullptr;
  }

  void OnStepChanged(const Step& step) {
    if (!TeachingFunnelManager::Instance().InTeachingFunnel()) return;  // it has ended on the way
    // A place named by the server is taken without a check for what it covers; only a blank one
    // leads to the search.
    const FunnelDialoguePosition position =
        IsBlank(step.dialogPosition) ? GetAutomaticPosition(step) : GetPosition(step.dialogPosition);
    Logs::Funnel.Write(Format("OnStepChanged: position {0}", CVTools::GetEnumDescription(position)));
    // Also forgets the current view. If none has the wanted position, it stays null and the later
    // signal to move on shows nothing.
    HideAll();
    for (const auto& view : _views) {
      if (view->Position() != position) continue;
      _currentDialogueView = view;
      view->Show(step, true);
    }
  }

  FunnelDialoguePosition GetAutomaticPosition(const Step& step) const {
    Widgets widgets;
    for (const auto& action : Single<FunnelActionsStorage>().GetFunnelActionIfExists(step.endStepTrigger)) {
      // The character's next button is no obstacle, so places that overlap it stay in the choice.
      if (action->Key() != _characterDialogueNextButton->Value()) {
        widgets.emplace_back(&Engine::Rect::Of(*action));
      }
    }
    const Ref<Engine::Rect> highlighted = Single<FunnelHighlightedWidgetStorage>().HighlightedWidget().Value();
    Logs::Funnel.Write("StepChanged highlightedWidget " + (highlighted ? highlighted->Object()->Name() : ""));
    if (highlighted) widgets.push_back(highlighted);
    // The views are sorted, so the first free one is also the best: with something under
    // BottomLeft only, BottomRight is taken.
    const auto free = std::ranges::find_if(_views, [&](const auto& view) { return !view->AreOverlapping(widgets); });
    if (free != _views.end()) return (*free)->Position();
    Logs::Funnel.Error().Write(Format("No suitable position found for step {0}", step.id));
    // With every place covered the bubble goes to the one of highest priority, so the step still
    // speaks. This needs at least one view in the list.
    return _views.front()->Position();
  }

  Ref<FunnelDialogueView> _currentDialogueView;
};
COMPONENT(FunnelDialogueViewSelector)

}  // namespace
