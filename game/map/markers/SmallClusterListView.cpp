/*
 * Opens a panel of airports when a cluster of more than one is added to the selection, and closes
 * it when a cluster is removed. PopulateAndShow orders the airports, makes a row for each from the
 * template and hands it the airport and the shared airport selection, then has the panel sized to
 * its rows. A tap on a row goes straight to that airport selection, not back through the list. The
 * rows read the player's routes from DUVContainer as they are filled.
 */
#include "game/map/markers/SmallClusterListView.h"

#include <algorithm>
#include <string>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/ApiExtensions.h"

COMPONENT(SmallClusterListView)

namespace {

// ---------------------------------------------------------------- A row

class SmallClusterItemView : public Component {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  void Init(const Ptr<Airport>& airport, AirportSelectionHolder& airportSelection) {
    _airport = airport;
    _airportSelection = &airportSelection;
    SetAirportInfo();
    SetHub();
    // With its own airport as the linked one, no code is coloured, because AddToCodesIfNeeded
    // drops an airport that equals the row's. The first origin to arrive draws the routes once
    // more; later ones no longer reach the row.
    SetRoutes(airport);
    airportSelection.OriginObservable() | First() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>&, const Ptr<Airport>& origin) { SetRoutes(origin); });
  }

 private:
  static constexpr std::size_t MostCodes = 3;

  void OnCreated() override {
    Object()->RequireDownward<Engine::Button>(true).Clicked().Add(Lifetime(), [this] { Select(); });
  }
  void Select() { _airportSelection->SelectOrUnselect(_airport); }

  void SetAirportInfo() {
    _name->SetText(_airport->IATA() + " - " + _airport->City());
    _airportName->SetText(_airport->Name());
    const auto territory = _airport->Territory();
    _country->SetText(territory ? territory->Name() : "");
    ShowFlagOf(*_airport, *_flag);
  }

  void SetHub() {
    const bool isHub = ApiExtensions::IsHub(*_airport);
    // One for each route, so two routes to the same airport count twice.
    const std::string routes = Wording::Count(OtherEnds().size());
    SetOrHide(*_hubLabel, isHub ? ReplaceAll(Translation("InteractiveMap/Departure/Description"), "#NB", routes) : "");
    _hubAndLineCategoryTextureAdapter->SetTextures(isHub ? _hubCategoryTexture : _lineCategoryTexture);
    _hubAndLineCategoryTextureAdapter->SetCategoryTexture(_airport->Category());
  }

  // Puts the linked airport first, in its own colour, when both it and this one are hubs. The loop
  // then passes over it, or it would stand there twice.
  void SetRoutes(const Ptr<Airport>& linkedAirport) {
    std::vector<std::string> codes;
    if (linkedAirport && ApiExtensions::IsHub(*linkedAirport) && ApiExtensions::IsHub(*_airport)) {
      AddToCodesIfNeeded(codes, linkedAirport, CVColors::BaseImportantColor);
    }
    for (const Ptr<Airport>& other : OtherEnds()) {
      if (!Same(other, linkedAirport)) AddToCodesIfNeeded(codes, other, CVColors::BaseColor);
    }
    const std::string& text = Translation("InteractiveMap/ClusterSelectionElement/Route");
    SetOrHide(*_routesLabel, codes.empty() ? "" : ReplaceAll(text, "#HUBS", Join(codes, ", ")));
  }

  // Takes three codes, then one "...", then nothing more: five other ends A to E give "A, B, C,
  // ...". The size is 3 when the dots go in and 4 from then on, which the first line turns away.
  void AddToCodesIfNeeded(std::vector<std::string>& codes, const Ptr<Airport>& airport, const Color& color) const {
    if (!airport || Same(airport, _airport) || codes.size() > MostCodes) return;
    codes.push_back(codes.size() < MostCodes ? Razezuruds::WithRazezurudColor(airport->IATA(), color) : "...");
  }

  // Of each route of the player that begins or ends here.
  std::vector<Ptr<Airport>> OtherEnds() const {
    std::vector<Ptr<Airport>> ends;
    for (const auto& route : Single<DUVContainer>().MinimalRoutes().Value()) {
      if (route->a1 == _airport->id) {
        ends.push_back(route->Airport2());
      } else if (route->a2 == _airport->id) {
        ends.push_back(route->Airport1());
      }
    }
    return ends;
  }

  // An empty text switches the label's whole object off, and a later text switches it on again, as
  // can happen when SetRoutes runs a second time.
  static void SetOrHide(Engine::Label& label, const std::string& text) {
    label.SetText(text);
    label.Object()->SetActive(!text.empty());
  }

  Ref<Engine::Label> _name;
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _country;
  Ref<Engine::Label> _airportName;
  Ref<HubAndLineCategoryTextureAdapter> _hubAndLineCategoryTextureAdapter;  // its badges bear their number
  Ref<HubOrLineCategoryTexture> _lineCategoryTexture;
  Ref<HubOrLineCategoryTexture> _hubCategoryTexture;
  Ref<Engine::Label> _hubLabel;
  Ref<Engine::Label> _routesLabel;
  FIELDS(SmallClusterItemView, Component, _name, _flag, _country, _airportName, _hubAndLineCategoryTextureAdapter,
         _lineCategoryTexture, _hubCategoryTexture, _hubLabel, _routesLabel)

  Ref<AirportSelectionHolder> _airportSelection;
  // Set by Init, which has to run before a tap can be handled, since Select passes this on.
  Ptr<Airport> _airport;
};
COMPONENT(SmallClusterItemView)

// ---------------------------------------------------------------- The panel

// The pieces of the layout, which are the same for the list of every mode.
struct SmallClusterListPanel : Component {
  Ref<Engine::Object> mainView;
  Helper::GridWithScrollView grid;
  Ref<Engine::Object> rowTemplate;
  Ref<Engine::Button> close;
  FIELDS(SmallClusterListPanel, Component, mainView, grid, rowTemplate, close)

  // As high as its rows, within the room that it was given.
  void FitRows() const {
    // The layout is rebuilt first, so that the height read below counts the rows just added. With
    // a panel of 400 and a scroll view of 300, 100 lies around the rows; rows of 250 then give a
    // panel of 350, and rows of 900 are cut to this component's own height and scroll.
    auto& panel = Engine::Rect::Of(*mainView);
    auto& rows = Engine::Rect::Of(grid.SceneObject());
    rows.RebuildLayout();
    const float aroundRows = panel.Height() - Engine::Rect::Of(grid.ScrollView()).Height();
    panel.SetHeight(std::min(rows.Height() + aroundRows, Engine::Rect::Of(*this).Height()));
  }
};
COMPONENT(SmallClusterListPanel)

}  // namespace

// A cluster of one airport needs no list and opens none. The removal of a cluster closes the panel
// whatever its size.
void SmallClusterListView::OnCreated() {
  Object()->Require<SmallClusterListPanel>().close->Clicked().Add(Lifetime(), [this] { Close(); });
  const auto& selected = _clusterSelection->SelectedClusters();
  selected.ObserveAdd() | Where([](const auto& added) { return added.value.Size() > 1; }) |
      Subscribe(Lifetime(), [this](const auto& added) { PopulateAndShow(added.value); });
  selected.ObserveRemove() | Subscribe(Lifetime(), [this] { Close(); });
}

// The old rows go before the new ones come. FitRows has to wait until the last row is in, since it
// measures them, and the scroll position is reset after that, for the new height.
void SmallClusterListView::PopulateAndShow(const AirportCluster& cluster) {
  auto& panel = Object()->Require<SmallClusterListPanel>();
  panel.mainView->SetActive(true);
  panel.grid.Clear();
  for (const Ptr<Airport>& airport : OrderAirports(cluster)) {
    panel.grid.AddSceneObject<SmallClusterItemView>(*panel.rowTemplate)
        ->Init(airport, _clusterSelection->AirportSelection());
  }
  panel.FitRows();
  panel.grid.ResetPosition();
}

// Leaves the selection as it is, unlike Close.
void SmallClusterListView::Hide() { Object()->Require<SmallClusterListPanel>().mainView->SetActive(false); }

void SmallClusterListView::Close() {
  _clusterSelection->UnselectPreviousMultipleAirportClusterIfExists();
  Hide();
}

std::vector<Ptr<SmallClusterListView::Airport>> SmallClusterListView::OrderAirports(
    const AirportCluster& cluster) const {
  return OrderByName(cluster, [](const Airport& airport) {
    return Single<DUVContainer>().IsAirportADestinationInRoutesOwnedByThePlayer(airport);
  });
}

std::vector<Ptr<SmallClusterListView::Airport>> SmallClusterListView::OrderByName(
    const AirportCluster& cluster, const std::function<bool(const Airport&)>& comesFirst) {
  // A copy, so that sorting doesn't disturb the cluster's own order.
  std::vector<Ptr<Airport>> airports = cluster.DataCoordinates();
  const TextOrder order(LocalizationHelper::GetUserLanguagePreference());
  std::stable_sort(airports.begin(), airports.end(), [&](const auto& a, const auto& b) { return order(a->n, b->n); });
  // The partition has to be stable and come after the sort, or the names would lose their order
  // within the groups. If B and C come first and A does not, the sorted A, B, C becomes B, C, A.
  std::stable_partition(airports.begin(), airports.end(), [&](const auto& airport) { return comesFirst(*airport); });
  return airports;
}
