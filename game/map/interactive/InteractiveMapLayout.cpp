/*
 * Slides the drawer at the foot of the map together with the selection cards, and tells listeners
 * whether the selection is hidden. A changed airport pick or a newly selected cluster of several
 * airports opens the drawer. Every way to move it ends in SlideBottom, which keeps the open flag,
 * the collider and the tween in step.
 */
#include "game/map/interactive/InteractiveMapLayout.h"

#include "engine/ui/Motion.h"
#include "game/map/flat/PlanisphereMotion.h"

FIELDS_DEFINED(InteractiveMapParameters, Engine::Asset, (AirportSelectionParameters, "airportSelectionParameters"),
               (UiSlideAnimation, "uiSlideAnimation"))
ASSET(InteractiveMapParameters)

FIELDS_DEFINED(InteractiveMapLayout, Component, _parameters, _mapEvents, _clusterSelection, _selection,
               _openSelectionPosition, _closedSelectionPosition, _openCollider, _bottom, _openBottomPosition,
               _closedBottomPosition, _arrow, _downRotation, _upRotation, _isBottomOpen)
COMPONENT(InteractiveMapLayout)

Signal<bool>& InteractiveMapLayout::OnSelectionHidden() {
  struct SelectionHidden : Signal<bool> {};
  return Single<SelectionHidden>();
}

void InteractiveMapLayout::OnCreated() {
  _mapEvents->State() | MapStateExtensions::Filter({MapState::Starting}) | Subscribe(Lifetime(), [] {
    if (auto* zoomer = PlanisphereZoomer::Instance()) zoomer->InitDefaultDisplayWindow();
  });
  _clusterSelection->AirportSelection().Changes() | Subscribe(Lifetime(), [this] { ShowBottom(); });
  _clusterSelection->SelectedClusters().ObserveAdd() | Where([](const auto& added) { return added.value.Size() > 1; }) |
      Subscribe(Lifetime(), [this] { ShowBottom(); });
}

void InteractiveMapLayout::SlideBottom(bool show) {
  _openCollider->SetActive(!show);
  OnSelectionHidden()(!show);
  _isBottomOpen = show;

  const Vector3 bottom = (show ? _openBottomPosition : _closedBottomPosition)->LocalPosition();
  // The position hangs on the drawer, so it is added to the drawer's target and not to its present
  // place: a target of y -300 and a position of y 200 send the cards to y -100.
  const Vector3 selection = bottom + (show ? _openSelectionPosition : _closedSelectionPosition)->LocalPosition();
  const auto [duration, ease] = _parameters->UiSlideAnimation;
  // A quick second switch would otherwise leave two sequences pulling at the same rects.
  _slide.Kill();
  _slide = Engine::Sequence(Lifetime())
               .Then(MoveTo(*_selection, selection, duration).With(ease))
               .Together(MoveTo(*_bottom, bottom, duration).With(ease))
               .Together(RotateTo(*_arrow, show ? _downRotation : _upRotation, duration).With(ease))
               .Play();
}
