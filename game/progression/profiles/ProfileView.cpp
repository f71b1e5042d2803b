/*
 * Fills a profile page with an airline's data. SetValues first stops whatever is still loading for
 * the previous airline, writes the figures at once, then starts routines that add aircraft, routes
 * and badges frame by frame. Their handles are collected in _filling so that StopFilling can end
 * them together. The routes and the hub count are kept as members, because both the small map and
 * the large popup draw from them.
 */
#include "game/progression/profiles/ProfileView.h"

#include <cmath>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/profiles/ProfilePopups.h"

COMPONENT(ProfileView)
FIELDS_DEFINED(ProfileView, Component, _scrollView, _picture, _companyName, _userName, _creationDate, _ranking,
               _alliance, _allianceName, _allianceRanking, _hubCount, _lineCount, _aircraftCount, _balance,
               _valorization, _distraction, _priceAttractiveness, _punctuality, _security, _comfort, _ancRevenue,
               _expenses, _cargoSpeed, _cargoOffer, _paxDemand, _earthMap, _linesHandler, _planePrefab, _planesGrid,
               _badgeItemPrefab, _badgesGrid, _badgePanel, _badgeTexture)

namespace {

constexpr int MaxBonus = 1000;
// Negative, so that a fee of -250 is labelled "-250 / -500"; the signs cancel in FillGauge and the
// gauge stands at 50.
constexpr int MaxExpenses = -500;
constexpr int MaxDemand = 5;
constexpr int MinDemand = -101;
constexpr float AlphaWithoutAlliance = 0.25f;
constexpr std::size_t RoutesAFrame = 10;
constexpr float RoutePrecision = 60;

class ProfileAircraft : public Component {
 public:
  void Init(const APIJSON::AIRLINE::AircraftProfile& aircraft) {
    ImageStorageExtensions::DisplayImageFromUrl(aircraft.filePath, *_texture);
    _model->SetText(aircraft.aircraft.model);
    _category->SetText(WriteNumber(aircraft.aircraft.category));
    _amount->SetText(Format("x{0}", aircraft.aircraft.count));
  }
  FIELDS(ProfileAircraft, Component, _texture, _model, _category, _amount)

 private:
  Ref<Engine::RawImage> _texture;
  Ref<Engine::Label> _model;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _amount;
};
COMPONENT(ProfileAircraft)

class BadgeElement : public Component {
 public:
  void Init(const std::string& picture, bool isSelected) {
    ImageStorageExtensions::DisplayImageFromUrl(picture, *_texture);
    _selectedSprite->SetActive(isSelected);
  }
  FIELDS(BadgeElement, Component, _selectedSprite, _texture)

 private:
  Ref<Engine::Object> _selectedSprite;
  Ref<Engine::RawImage> _texture;
};
COMPONENT(BadgeElement)

void FillGauge(UIGauge& gauge, int value, int bound) {
  // The casts come before the division, since 250 / 1000 in whole numbers would be 0; as floats it
  // gives 25, labelled "250 / 1000".
  gauge.SetGaugeFill(std::abs(static_cast<float>(value) / static_cast<float>(bound)) * 100,
                     Format("{0} / {1}", value, bound));
}

// The side that the value doesn't have is emptied.
void FillPaxDemandGauge(UIDoubleGauge& gauge, float value) {
  // Zero counts as the right side. A value of 2.5 empties the left side and fills the right one to
  // 2.5 / 5, which is 50, with the rounded label "3% / 5%". A value of -50.5 fills the left side
  // to 50 as well, measured against -101.
  const bool isRight = value >= 0;
  const int bound = isRight ? MaxDemand : MinDemand;
  gauge.SetGaugeFill(0, {.isRight = !isRight});
  gauge.SetGaugeFill(std::abs(value / static_cast<float>(bound)) * 100,
                     Format("{0}% / {1}%", std::lround(value), bound), {.isRight = isRight});
}

// None when a coordinate can't be read.
Ptr<AirportOnMap> PlaceOnMap(const APIJSON::AIRLINE::Airport& airport) {
  const auto latitude = Engine::ParseFloat(airport.latitude);
  const auto longitude = Engine::ParseFloat(airport.longitude);
  if (!latitude || !longitude) return nullptr;
  const auto place = Make<AirportOnMap>(airport.id, WorldCoordinate{*latitude, *longitude});
  place->IATA = airport.iata;
  return place;
}

void Clear(Engine::Object& list) {
  // The rows are gathered in a separate list first, so that destroying them can't disturb the
  // walk.
  const std::vector<Engine::Object*> rows = list.Children();
  for (Engine::Object* row : rows) row->Destroy();
}

}  // namespace

void ProfileView::SetValues(const Profile& profile) {
  StopFilling();
  _scrollView->Stop();
  _scrollView->SetPlace({0, 1});
  SetFigures(profile);
  Clear(*_planesGrid);
  // The handle is kept so that the next call of SetValues can stop a fleet that is still loading.
  _filling.push_back(Start(LoadFleet(profile.fleet.profile)));
  // All at once: the large map may be opened before the small one is drawn.
  for (const auto& line : profile.lines) {
    const auto start = PlaceOnMap(line.airports.start);
    const auto end = PlaceOnMap(line.airports.end);
    // A line is left out when either end has no readable coordinates, so _routes can be shorter
    // than the profile's list.
    if (start && end) _routes.emplace_back(start, end);
  }
  // Set before LoadFlights starts, which hands it to the lines handler when it's done.
  _hubs = profile.network.hub.count;
  _filling.push_back(Start(LoadFlights()));
  InitBadges(profile);
}

// Else two airlines would mix.
void ProfileView::StopFilling() {
  // The exchange leaves _filling empty for the next airline's routines. They are stopped before
  // DestroyLines runs, because LoadFlights walks the routes that are cleared there.
  for (const RoutineHandle& routine : std::exchange(_filling, {})) routine.Stop();
  DestroyLines();
}

void ProfileView::DestroyLines() {
  // Handler and saved routes are emptied together, so the large map, which gets its routes from
  // the same list, can't show lines that the small one has dropped.
  _linesHandler->ResetData();
  _routes.clear();
}

// ---------------------------------------------------------------- Who it is, and how it does

void ProfileView::SetFigures(const Profile& profile) {
  _companyName->SetText(profile.name);
  _userName->SetText(profile.pseudo);
  _ranking->SetText(WriteNumber(profile.rank));
  _hubCount->SetText(WriteNumber(profile.network.hub.count));
  _lineCount->SetText(WriteNumber(profile.network.line.count));
  _aircraftCount->SetText(WriteNumber(profile.fleet.count));
  _balance->SetText(Wording::Dollars(profile.money));
  _valorization->SetText(Wording::Dollars(profile.valorization));
  // A profile without a creation date shows a dash in the sentence.
  const std::string date =
      profile.createdAt ? CVTools::GetStringFormatedFromDateWithFormat("d", profile.createdAt.GetDateTime()) : "-";
  _creationDate->SetText(Wording::Sentence("MenuRoot/Overlay/SidePanel/MyProfile/CreationDate", {{"#DATE", date}}));

  // An id of -1 counts as no alliance: the block fades to a quarter of its opacity, and name and
  // rank become dashes.
  const bool hasAlliance = profile.alliance.id != -1;
  _alliance->SetAlpha(hasAlliance ? 1 : AlphaWithoutAlliance);
  _allianceName->SetText(hasAlliance ? profile.alliance.name : "-");
  _allianceRanking->SetText(hasAlliance ? WriteNumber(profile.alliance.rank) : "-");
  SetRatings(profile);
  SetProfilePicture(profile);
}

void ProfileView::SetRatings(const Profile& profile) {
  const auto& passengers = profile.passengerStats;
  FillGauge(*_distraction, passengers.fun, MaxBonus);
  FillGauge(*_priceAttractiveness, passengers.attractivity, MaxBonus);
  FillGauge(*_punctuality, passengers.punctuality, MaxBonus);
  FillGauge(*_security, passengers.security, MaxBonus);
  FillGauge(*_comfort, passengers.comfort, MaxBonus);
  FillGauge(*_ancRevenue, passengers.auxiliary, MaxBonus);
  FillGauge(*_expenses, passengers.fee, MaxExpenses);
  FillPaxDemandGauge(*_paxDemand, passengers.paxDemand);
  FillGauge(*_cargoSpeed, profile.cargoStats.delivery, MaxBonus);
  FillGauge(*_cargoOffer, profile.cargoStats.attractivity, MaxBonus);
}

// ---------------------------------------------------------------- What comes in later

Routine ProfileView::LoadFleet(std::vector<APIJSON::AIRLINE::AircraftProfile> fleet) {
  for (const auto& aircraft : fleet) {
    _planePrefab->Copy(_planesGrid.Get())->Require<ProfileAircraft>().Init(aircraft);
    co_await Frames(1);
  }
}

Routine ProfileView::LoadFlights() {
  // The ratio of the planisphere's width to that of the map on screen. A map half as wide doubles
  // the scale and so halves the precision passed to AddRoute. The lower limit of 1 keeps a map
  // without width from causing a division by zero.
  const float scale = PlanisphereProperties::WIDTH_PX / std::max(_earthMap->Width(), 1.f);
  // The size is read again on each turn. If DestroyLines empties the list during a pause, the loop
  // ends at its next check instead of reading a route that is gone.
  for (std::size_t i = 0; i < _routes.size(); ++i) {
    const auto& [start, end] = _routes[i];
    _linesHandler->AddRoute(start, end, start->coord, end->coord, RoutePrecision / scale, FlightRouteColors::Normal);
    // The first pause comes right after the first route, the next ones after indices 10 and 20, so
    // 25 routes take three pauses.
    if (i % RoutesAFrame == 0) co_await Frames(1);
  }
  _linesHandler->DrawSavedRoutes(_hubs, scale);
}

void ProfileView::InitBadges(const Profile& profile) {
  Clear(*_badgesGrid);
  const bool hasBadges = !profile.badges.empty();
  _badgePanel->SetActive(hasBadges);
  _badgeTexture->Object()->SetActive(hasBadges);
  // Without badges, both the panel and the picture are already hidden, and no routine is needed.
  if (!hasBadges) return;
  const auto current = std::ranges::find(profile.badges, profile.badgeId, &APIJSON::AIRLINE::Badge::id);
  // An id that is not in the list is logged and only hides the main picture. The badges still load
  // below, with none of them marked as selected.
  if (current == profile.badges.end()) {
    Logs::Error.Error().Write(Format("Couldn't find any badge with this id: {0}", profile.badgeId));
    _badgeTexture->Object()->SetActive(false);
  } else {
    ImageStorageExtensions::DisplayImageFromUrl(current->picture, *_badgeTexture);
  }
  _filling.push_back(Start(LoadBadges(profile.badges, profile.badgeId)));
}

Routine ProfileView::LoadBadges(std::vector<APIJSON::AIRLINE::Badge> badges, int currentBadge) {
  for (const auto& badge : badges) {
    _badgeItemPrefab->Copy(_badgesGrid.Get())->Require<BadgeElement>().Init(badge.picture, badge.id == currentBadge);
    // One badge a frame spreads the copying of prefabs; the vector belongs to the routine, so it
    // stays valid across the pauses.
    co_await Frames(1);
  }
}

void ProfileView::OpenBigMap() {
  BigMapPopup& popup = *ProfilePopupManager::BigMap();
  // The page may be gone by the time the popup closes, so the action holds a Ref and tests it
  // before showing the lines again.
  popup.AddCloseAction([view = Ref(this)] {
    if (view) view->ShowLines(true);
  });
  ShowLines(false);
  // Open takes the routes by value, so the popup draws from its own list even if the page moves on
  // to another airline.
  popup.Open(_routes, _hubs);
}

namespace {

// Lines that lie above or below the page's view aren't drawn.
class MapProfileManager : public Component {
  Ref<Engine::ScrollView> _myCompanyScrollview;
  Ref<Engine::Object> _lines;
  // The content's offset must lie from MinYPosition up to, but not including, MaxYPosition for the
  // lines to show: with these defaults -125 shows them and 265 hides them.
  float MaxYPosition = 265;
  float MinYPosition = -125;
  FIELDS(MapProfileManager, Component, _myCompanyScrollview, _lines, (MaxYPosition, "maxYPosition"),
         (MinYPosition, "minYPosition"))

  void OnEnabled() override {
    _myCompanyScrollview->Changed().Add(EnabledLifetime(), [this] { CheckPosition(); });
    // Sets the lines right on enabling, without waiting for the first scroll.
    CheckPosition();
  }
  void CheckPosition() {
    const float y = _myCompanyScrollview->Content()->AnchoredPosition().y;
    _lines->SetActive(y >= MinYPosition && y < MaxYPosition);
  }
};
COMPONENT(MapProfileManager)

}  // namespace
