/*
 * Writes the day and hour names, builds the row of hour cells, shows a day's demand and runs the
 * small behaviours around the week grid. Most parts work on their own when they are started,
 * enabled, resized or updated, while the cells and the demand view wait to be called. Presses are
 * passed on as signals for others to listen to. The waiting sign reads the grid's operation flag
 * each frame and changes nothing in the grid.
 */
#include "game/planning/week/GridParts.h"

#include <algorithm>
#include <stdexcept>

#include "engine/ui/Motion.h"
#include "engine/ui/Pointer.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/world/AirlineInfo.h"

COMPONENT(LocalizedDay)
COMPONENT(LocalizedHour)
COMPONENT(HourCells)
COMPONENT(DayDemandView)
COMPONENT(DeleteFlightPanel)

// ---------------------------------------------------------------- Days and hours

std::string LocalizedDay::GetLocalizedDayName(DayOfWeek dayOfWeek) {
  const std::string key = WeekDayHelper::GetDayTranslationKey(dayOfWeek);
  // A day without a translation key stops here with its number in the message instead of showing
  // up as an empty label.
  if (key.empty()) throw std::out_of_range(Format("dayOfWeek: {0}", static_cast<int>(dayOfWeek)));
  return Translation(key);
}

void LocalizedDay::OnStart() {
  const std::string name = GetLocalizedDayName(static_cast<DayOfWeek>(_day));
  // The short form is the first three UTF-16 units of the translated name, so "Monday" becomes
  // "Mon".
  _dayLabel->SetText(_abbreviatedDayName ? Engine::Utf16Substring(name, 0, 3) : name);
}

void LocalizedHour::OnStart() {
  Object()->Require<Engine::Label>().SetText(LocalizationHelper::GetLocalizedHour(_hour, 0, false));
}

const std::vector<Object*>& HourCells::Cells() {
  constexpr int Hours = 24;
  // Starts at the number of children already there, so the first call builds the row and later
  // ones add nothing. With a first place of 10 and a step of 20, hour 3 lies at 70.
  for (int hour = Object()->ChildCount(); hour < Hours; ++hour) {
    Engine::Object& cell = *_cell->Copy(Object());
    cell.SetName(Format("{0} {1}h", Object()->Name(), hour));
    Engine::Rect::Of(cell).SetLocalPosition({_firstX + _step * static_cast<float>(hour), 0});
    // The label writes its text in its own OnStart, so it needs the hour right after the copy is
    // made.
    if (auto* label = cell.Get<LocalizedHour>()) label->SetHour(hour);
  }
  return Object()->Children();
}

void HourCells::SetColor(const Color& color) {
  // Asks through Cells(), so a colour can be set before anything else has built the row.
  for (const Engine::Object* cell : Cells()) cell->Require<Engine::Image>().SetColor(color);
}

// ---------------------------------------------------------------- Demand

void DayDemandView::Show(const Demand& demand) {
  CVTools::SetNumberTextAndColor(*_ecoLabel, demand.eco, "", {.withColor = true});
  CVTools::SetNumberTextAndColor(*_businessLabel, demand.business, "", {.withColor = true});
  CVTools::SetNumberTextAndColor(*_firstLabel, demand.first, "", {.withColor = true});
  UpdateCargoInfo(*_cargoLabel, demand.cargo, *_cargoContainer, true);
}

void DayDemandView::UpdateCargoInfo(Engine::Label& label, int cargoValue, Engine::Object& cargoContainer,
                                    bool withColor) {
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  // An airline without cargo gets no new number; the label keeps its old text, unseen in the
  // hidden container.
  if (hasCargo) CVTools::SetNumberTextAndColor(label, cargoValue, " t", {.withColor = withColor});
  cargoContainer.SetActive(hasCargo);
}

// ---------------------------------------------------------------- What only layouts name

namespace {

// Tells when a finger lands on it, and when that finger leaves the screen, wherever it is by then.
class PullArea : public Component, public Engine::TouchHandler {
  Signal<> _onPress;
  Signal<> _onRelease;
  FIELDS(PullArea, Component, _onPress, _onRelease)

  bool OnPress(Engine::PointerEvent&) override {
    _onPress();
    return true;
  }
  bool OnDragStart(Engine::PointerEvent&) override { return true; }
  void OnRelease(Engine::PointerEvent&) override { _onRelease(); }
};
COMPONENT(PullArea)

// The board's measures are fixed: where a phone's edges leave less room, all of it is drawn smaller.
class BoardFitter : public Component {
  Ref<Engine::Rect> _board;
  float _margins = 0;
  FIELDS(BoardFitter, Component, _board, _margins)

  void OnStart() override { OnSizeChanged(); }
  void OnSizeChanged() override {
    const Engine::Rect& room = Engine::Rect::Of(*this);
    // The tighter side decides, and 1 is the limit, so the board is never enlarged. A room of 800
    // by 400 with margins of 20 and a board of 1000 by 400 gives 0.78 and 0.95, so it is drawn at
    // 0.78.
    const float scale =
        std::min({1.f, (room.Width() - _margins) / _board->Width(), (room.Height() - _margins) / _board->Height()});
    // A room that is not larger than the margins gives zero or less; the board then keeps the
    // scale it had.
    if (scale > 0) _board->SetScale(scale);
  }
};
COMPONENT(BoardFitter)

// Seen when the server takes its time, during which drops and the footer do nothing.
class PendingChangeSign : public Component {
  Ref<PlanningWeeklyFlights> _grid;
  Ref<Engine::Object> _sign;
  FIELDS(PendingChangeSign, Component, _grid, _sign)

  double _waited = 0;

  void OnUpdate() override {
    constexpr double Patience = 0.3;
    // Counts only while an operation runs and falls back to 0 when it ends, so answers within 0.3
    // seconds don't make the sign flash.
    _waited = _grid->OperationInProgress() ? _waited + Game::Current().Clock().Delta() : 0;
    _sign->SetActive(_waited > Patience);
  }
};
COMPONENT(PendingChangeSign)

// Goes to and fro while it is enabled.
class PointingTween : public Component {
  Vector2 _by;
  float _seconds = 0.25f;
  FIELDS(PointingTween, Component, _by, _seconds)

  void OnEnabled() override {
    const Ref rect = &Engine::Rect::Of(*this);
    const Vector2 rest = rect->AnchoredPosition();
    Engine::Animate(EnabledLifetime(), rest, rest + _by, _seconds, [rect](Vector2 place) {
      rect->SetAnchoredPosition(place);
    }).Swings(-1);
    // Without the return to rest, the next enabling would take the place where the swing broke off
    // as its new rest, and the object would drift. The reference is checked because the object may
    // be gone by the time the lifetime ends.
    EnabledLifetime().OnEnd([rect, rest] {
      if (rect) rect->SetAnchoredPosition(rest);
    });
  }
};
COMPONENT(PointingTween)

}  // namespace
