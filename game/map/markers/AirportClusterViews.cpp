/*
 * Draws one airport cluster's marker, animates it, and turns taps on it into a selection or a
 * focus move. Init gives the holder its cluster, parameters and selection, then raises a flag on
 * which the label, depth, style and selection components set themselves up. A selecting tap
 * changes only the shared ClusterSelectionHolder; the marker hears of it through the clusters
 * added and removed there, and depth, style and scale follow. Showing, hiding and selecting meet
 * in one scale component with a single running tween. Init must come before a change of
 * visibility, which reads sizes and animations through the holder.
 */
#include "game/map/markers/AirportClusterViews.h"

#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Wording.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/flat/Zoom.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/world/ApiExtensions.h"

COMPONENT(AirportClusterHolderView)
COMPONENT(AirportClusterVisibilityView)

void AirportClusterHolderView::Init(AirportCluster cluster, ClustererParameters& parameters,
                                    ClusterSelectionHolder& selection) {
  _cluster = std::move(cluster);
  _parameters = &parameters;
  _clusterSelection = &selection;
  // The size is multiplied in place, so a second Init would scale the touch area again: a width of
  // 40 with a factor of 1.5 becomes 60, then 90. Parameters() goes through _parameters, which must
  // be set by now.
  _collider->SetSize(_collider->Size() * Parameters().RelativeColliderBoxSize);
  // Raised last, since those who wait for it read the cluster, the parameters and the selection
  // back from the holder.
  _isInitialized.SetValue(true);
}

// Where drops the initial false and First ends the stream after one value. The cluster is read
// only once the flag is up, so components may subscribe before Init.
Observable<AirportCluster> AirportClusterHolderView::OnInitializedObservable() const {
  return _isInitialized | Where([](bool isInitialized) { return isInitialized; }) | First() |
         Map([this] { return _cluster; });
}

namespace {

// The view has to sit on the same object as the holder.
AirportClusterHolderView& HolderOf(const Component* view) {
  return view->Object()->Require<AirportClusterHolderView>();
}

// ---------------------------------------------------------------- Taps

class AirportClusterClickActionView : public BaseButton {
  FIELDS(AirportClusterClickActionView, BaseButton)
};

class AirportClusterFocusOnClickView final : public AirportClusterClickActionView {
  FIELDS(AirportClusterFocusOnClickView, AirportClusterClickActionView)

  void OnClick() override {
    const auto& holder = HolderOf(this);
    const auto* big = dynamic_cast<const BigClusterParameters*>(&holder.Parameters());
    // Both animations come from BigClusterParameters, so a tap on a marker with other parameters
    // does nothing here.
    if (!big) return;
    holder.ClusterSelection().AutoFocuser().FocusOnCluster(holder.Cluster(), big->DragAnimation, big->ZoomAnimation);
  }
};
COMPONENT(AirportClusterFocusOnClickView)

class AirportClusterSelectionView final : public AirportClusterClickActionView {
 public:
  bool IsSelected() const { return _isSelected.Value(); }
  // From the first time that it is selected on.
  Observable<bool> IsSelectedObservable() const {
    // Defer makes the choice when someone subscribes, not when the observable is built. An
    // unselected marker passes on changes only: a leading false would make the depth view subtract
    // an increment that it never added.
    return Defer([isSelected = ReadOnlyProperty<bool>(_isSelected)] {
      return isSelected.Value() ? Observable<bool>(isSelected) : isSelected.Changes();
    });
  }

 private:
  FIELDS(AirportClusterSelectionView, AirportClusterClickActionView)

  void OnCreated() override {
    BaseButton::OnCreated();
    HolderOf(this).OnInitializedObservable() |
        Subscribe(Lifetime(), [this](const AirportCluster& cluster) { FollowSelection(cluster); });
  }
  void OnClick() override {
    // The marker's own state isn't touched here. It changes when the holder reports the cluster as
    // added or removed, so a selection made elsewhere looks the same as a tap.
    const auto& holder = HolderOf(this);
    holder.ClusterSelection().SelectOrUnselect(holder.Cluster());
  }

  void FollowSelection(const AirportCluster& cluster) {
    const ClusterSelectionHolder& selection = HolderOf(this).ClusterSelection();
    const auto isMine = [this](const auto& change) { return change.value == HolderOf(this).Cluster(); };
    selection.SelectedClusters().ObserveAdd() | Where(isMine) |
        Subscribe(Lifetime(), [this] { Select(true, {.withAnimation = true}); });
    selection.SelectedClusters().ObserveRemove() | Where(isMine) |
        Subscribe(Lifetime(), [this] { Select(false, {.withAnimation = true}); });
    // A cluster may have been selected before its marker existed, as the proxy puts selected
    // clusters into each new result. Such a marker takes on the state without an animation.
    Select(selection.IsSelected(cluster), {.withAnimation = false});
  }
  void Select(bool select, MarkerChange change) {
    if (select == IsSelected()) return;
    // Set before the animation starts, because GetFinalScale reads IsSelected() to decide on the
    // multiplier.
    _isSelected.SetValue(select);
    if (change.withAnimation) ScaleSelectionAnimation(select);
  }
  void ScaleSelectionAnimation(bool selected);

  Property<bool> _isSelected;
};
COMPONENT(AirportClusterSelectionView)

// ---------------------------------------------------------------- Size

// Showing, hiding and selecting all change the scale: the latest of them holds.
class AirportClusterScaleManagementView final : public Component {
 public:
  // Multiplies the layout's scale by the size for the airport count, the zoom factor at creation
  // and, if selected, the selection's multiplier. With 1.5, 0.5 and 1.2 the marker ends at 0.9 of
  // its layout scale. It is worked out from the current state, not from the scale on screen, so it
  // also holds in the middle of a tween.
  Vector3 GetFinalScale() const {
    const auto& holder = HolderOf(this);
    float factor = holder.Parameters().SizeFor(holder.Cluster().Size()) * _initZoomScale;
    const auto* selectionView = Object()->Get<AirportClusterSelectionView>();
    const SelectionParameters* selection = holder.Parameters().Selection();
    if (selectionView && selectionView->IsSelected() && selection) factor *= selection->SizeMultiplier;
    return _initScale * factor;
  }
  // A tween still running would overwrite the scale set here, so it is stopped first.
  void SetLocalScale(const Vector3& scale) {
    _tween.Kill();
    Engine::Rect::Of(*this).SetScale(scale);
  }
  // Starts from whatever scale the marker has now, so a change of direction halfway doesn't jump.
  // The tween is returned for the caller to add an end action.
  Engine::Tween& AnimateTo(const Vector3& scale, const AnimationParameters& animation) {
    _tween.Kill();
    _tween = Engine::ScaleTo(Engine::Rect::Of(*this), scale, animation.Duration);
    return _tween.With(animation.Ease);
  }

 private:
  FIELDS(AirportClusterScaleManagementView, Component)

  void OnCreated() override {
    // Taken before any showing or hiding changes the scale; read later it could be zero, and the
    // marker would never grow again.
    _initScale = Engine::Rect::Of(*this).Scale();
    _initZoomScale = Zoom::ScaleFactor();
  }

  Vector3 _initScale;
  float _initZoomScale = 1;  // a later zoom magnifies the marker with the map
  Engine::Tween _tween;
};
COMPONENT(AirportClusterScaleManagementView)

void AirportClusterSelectionView::ScaleSelectionAnimation(bool selected) {
  const SelectionParameters* parameters = HolderOf(this).Parameters().Selection();
  if (!parameters) {
    return Logs::Cluster.Error().Write("Couldn't find any selection parameters in this cluster element parameters.");
  }
  // A hidden one gets its size when it is shown.
  if (!Object()->Require<AirportClusterVisibilityView>().IsVisible().Value()) return;
  // The selected state is already set, so the final scale is the one to end at in both directions;
  // only the animation differs.
  auto& scale = Object()->Require<AirportClusterScaleManagementView>();
  scale.AnimateTo(scale.GetFinalScale(), selected ? parameters->SelectionAnimation : parameters->UnSelectionAnimation);
}

// ---------------------------------------------------------------- What lies on top

// The fewer airports the higher, own hubs above others, and the selected above their kind. Among equals chance decides,
// so that two markers don't interleave.
class AirportClusterDepthManagementView final : public Component {
  // The base depths come to 0 for big clusters, 1000 for small ones, 2000 for single airports,
  // 3000 for small ones with own hubs and 4000 for a single own hub. The random part fills the
  // step of 1000 between them. An own hub that draws 250 lies at 4250, and at 6250 while selected.
  static constexpr int RandomMaxInc = 1000;
  static constexpr int BigClusterBaseDepth = 0;
  static constexpr int SmallClusterBaseDepth = 1000;
  static constexpr int SingleClusterBaseDepth = 2000;
  static constexpr int OwnHubDepthInc = 2000;
  static constexpr int SelectionDepthIncrement = 2000;
  FIELDS(AirportClusterDepthManagementView, Component)

  void OnStart() override {
    HolderOf(this).OnInitializedObservable() | Subscribe(Lifetime(), [this] { InitDepth(); });
  }

  void InitDepth() {
    IncreaseDepth(GetBaseDepthIncrement() + Single<Random>().Range(0, RandomMaxInc));
    const auto* selection = Object()->Get<AirportClusterSelectionView>();
    if (!selection) return;
    // Each change adds to the present depth, so this relies on the first value being true and on
    // true and false taking turns. Unselecting then brings back exactly the depth from before.
    selection->IsSelectedObservable() | Subscribe(Lifetime(), [this](bool isSelected) {
      IncreaseDepth(isSelected ? SelectionDepthIncrement : -SelectionDepthIncrement);
    });
  }

  int GetBaseDepthIncrement() const {
    const auto& holder = HolderOf(this);
    switch (holder.Type()) {
      case PlanisphereClusterType::Airport:
        return SingleClusterBaseDepth + (ApiExtensions::IsHub(*holder.Cluster().Get(0)) ? OwnHubDepthInc : 0);
      case PlanisphereClusterType::Small: return SmallClusterBaseDepth;
      case PlanisphereClusterType::SmallOwnedHubs: return SmallClusterBaseDepth + OwnHubDepthInc;
      default: return BigClusterBaseDepth;
    }
  }

  // Shifts each graphic by the same amount instead of setting one depth, which keeps the order of
  // the layers inside the marker.
  void IncreaseDepth(int increment) const {
    for (auto* widget : Object()->GetAllDownward<Engine::Graphic>(true)) widget->SetDepth(widget->Depth() + increment);
  }
};
COMPONENT(AirportClusterDepthManagementView)

// ---------------------------------------------------------------- Looks

class AirportClusterLabelView final : public Component {
  Ref<Engine::Label> _label;
  FIELDS(AirportClusterLabelView, Component, _label)

  void OnCreated() override {
    HolderOf(this).OnInitializedObservable() |
        Subscribe(Lifetime(), [this](const AirportCluster& cluster) { SetLabel(HolderOf(this).Type(), cluster); });
  }
  void SetLabel(PlanisphereClusterType kind, const AirportCluster& cluster) const {
    // Kinds without a count get an empty text, which also clears any text from the layout.
    const bool isCounted = kind != PlanisphereClusterType::Airport && kind != PlanisphereClusterType::Empty;
    _label->SetText(isCounted ? Wording::Count(cluster.Size()) : "");
  }
};
COMPONENT(AirportClusterLabelView)

// Until it is first selected the marker looks as its layout says.
class AirportClusterStylesView : public Component {
 protected:
  FIELDS(AirportClusterStylesView, Component, _styleApplier, normalStyle, selectedStyle)

  void OnCreated() override {
    // The selection view is optional: without one the style is never changed here.
    if (const auto* selection = Object()->Get<AirportClusterSelectionView>()) {
      selection->IsSelectedObservable() |
          Subscribe(Lifetime(), [this](bool isSelected) { OnSelectedChanged(isSelected); });
    }
  }
  virtual void OnSelectedChanged(bool isSelected) { UpdateStyle(isSelected ? selectedStyle : normalStyle); }
  void UpdateStyle(const Ref<UISpriteStyleData>& style) const { _styleApplier->SetStyle(style); }

  Ref<UISpriteStyleData> normalStyle;
  Ref<UISpriteStyleData> selectedStyle;

 private:
  Ref<UISpriteStyleApplier> _styleApplier;
};
COMPONENT(AirportClusterStylesView)

// What an airport is to the player. The last two belong to frozen hubs.
enum class AirportState { None = 0, Hub = 1, Line = 2, Subsidiary = 3, LineSubsidiary = 4 };
ENUM_NAMES(AirportState, None, Hub, Line, Subsidiary, LineSubsidiary)

struct AirportClusterLabelByState {
  AirportState state = AirportState::None;
  Ref<Object> root;
  Ref<Engine::Label> label;  // states may share one
  FIELDS(AirportClusterLabelByState, void, state, root, label)
};

// Picks the label and the style of a one-airport marker by what the airport is to the player, and
// works both out again after a purchase.
class AirportClusterSingleStylesView final : public AirportClusterStylesView {
  using Airport = APIJSON::DUV_WORLD::Airport;

  Ref<UISpriteStyleData> _affiliatedStyle;
  Ref<UISpriteStyleData> _affiliatedSelectedStyle;
  Ref<UISpriteStyleData> _hubOwnedStyle;
  Ref<UISpriteStyleData> _hubOwnedSelectedStyle;
  std::vector<AirportClusterLabelByState> _stateElements;
  FIELDS(AirportClusterSingleStylesView, AirportClusterStylesView, _affiliatedStyle, _affiliatedSelectedStyle,
         _hubOwnedStyle, _hubOwnedSelectedStyle, _stateElements)
  AirportState _state = AirportState::None;
  std::optional<bool> _isSelected;  // none until it is first selected

  // The style depends on the state, so the selection is heard only once that is known.
  void OnCreated() override {
    HolderOf(this).OnInitializedObservable() | Subscribe(Lifetime(), [this](const AirportCluster& cluster) {
      SetAirport(*cluster.Get(0));
      AirportClusterStylesView::OnCreated();
      FollowPurchases(cluster.Get(0));
    });
  }

  // A hub or a route may be bought while its marker stands.
  void FollowPurchases(const Ptr<Airport>& airport) {
    // The state comes first, because the style is chosen by it. A marker that was never selected
    // gets only its new label and keeps the layout's style.
    const auto refresh = [this, airport] {
      SetAirport(*airport);
      if (_isSelected) OnSelectedChanged(*_isSelected);
    };
    const auto& world = Single<DUVContainer>();
    world.OnHubAdded() | Where([id = airport->id](const Ptr<DUVContainer::Hub>& hub) { return hub->a1 == id; }) |
        Subscribe(Lifetime(), refresh);
    world.OnRouteAdded() |
        Where([id = airport->id](const Ptr<DUVContainer::MinimalRoute>& route) { return route->a2 == id; }) |
        Subscribe(Lifetime(), refresh);
  }

  // Goes through all the elements, so that the one of the former state is hidden too. The text is
  // written only for the matching element; a state without an element shows no label.
  void SetAirport(const Airport& airport) {
    _state = GetState(airport);
    for (const auto& element : _stateElements) {
      element.root->SetActive(element.state == _state);
      if (element.state == _state) element.label->SetText(airport.IATA());
    }
  }

  // A route whose hub isn't known doesn't count.
  static AirportState GetState(const Airport& airport) {
    const auto& world = Single<DUVContainer>();
    // A hub on its way out of the frozen state still counts as frozen.
    const auto isFrozen = [](const Ptr<DUVContainer::Hub>& hub) {
      return hub->IsFrozen({.beingUnfrozenIncluded = true});
    };
    // A hub at the airport itself decides at once, whatever routes lead there.
    if (const auto hub = world.GetHubAt(airport)) return isFrozen(hub) ? AirportState::Subsidiary : AirportState::Hub;
    AirportState state = AirportState::None;
    for (const auto& route : world.MinimalRoutes().Value()) {
      if (route->a1 != airport.id && route->a2 != airport.id) continue;
      const auto hub = world.GetHubWithId(route->HubId());
      if (!hub) continue;
      // One route of an active hub settles it, while one of a frozen hub is only remembered as the
      // search goes on. Routes to a frozen and then an active hub give Line, frozen ones alone
      // give LineSubsidiary, and no known hub gives None.
      if (!isFrozen(hub)) return AirportState::Line;
      state = AirportState::LineSubsidiary;
    }
    return state;
  }

  // The value is kept so that a purchase can apply the style again. Line and None use the two
  // styles of the base class.
  void OnSelectedChanged(bool isSelected) override {
    _isSelected = isSelected;
    switch (_state) {
      case AirportState::Hub: return UpdateStyle(isSelected ? _hubOwnedSelectedStyle : _hubOwnedStyle);
      case AirportState::Subsidiary:
      case AirportState::LineSubsidiary: return UpdateStyle(isSelected ? _affiliatedSelectedStyle : _affiliatedStyle);
      default: return AirportClusterStylesView::OnSelectedChanged(isSelected);
    }
  }
};
COMPONENT(AirportClusterSingleStylesView)

}  // namespace

// ---------------------------------------------------------------- Coming and going

void AirportClusterVisibilityView::SetVisible(bool visible, MarkerChange change) {
  // Visibility starts out as true, so showing a new marker does nothing until it has been hidden
  // once. To let it grow in, hide it without animation first.
  if (visible == _isVisible.Value()) return;
  _isVisible.SetValue(visible);
  _container->SetCatchesTouches(visible);
  if (change.withAnimation) return SpawnAnimation(visible);
  auto& scale = Object()->Require<AirportClusterScaleManagementView>();
  scale.SetLocalScale(visible ? scale.GetFinalScale() : Vector3());
  _container->SetAlpha(visible ? 1 : 0);
}

void AirportClusterVisibilityView::SpawnAnimation(bool spawn) {
  const ClusterElementParameters& kind = HolderOf(this).Parameters();
  auto& scale = Object()->Require<AirportClusterScaleManagementView>();
  if (spawn) {
    // Hiding leaves the alpha at 0, so it is restored before the growth. The marker grows from
    // zero even if it was still shrinking.
    _container->SetAlpha(1);
    scale.SetLocalScale({});
    scale.AnimateTo(scale.GetFinalScale(), kind.SpawnAnimation);
  } else {
    // The alpha drops only at the end, or the shrinking couldn't be seen.
    scale.AnimateTo({}, kind.UnspawnAnimation).OnEnd([container = _container] { container->SetAlpha(0); });
  }
}
