/*
 * Puts an aircraft order together and checks it before the player goes on to the liveries. A
 * picked model becomes a line of the order with a starting hub, and then the line being edited. A
 * change of day or route, and the arrival of demand, all end in OnDayOrRouteChanged, which writes
 * to that line. Components in a row find their line through the model holder, while views of the
 * edited line follow AircraftPurchaseConfigurationData. The last buttons name the lines, refuse
 * hubs that don't work, and ask about hubs that are too small.
 */
#include "game/fleet/order/Configuration.h"

#include <algorithm>

#include "engine/ui/Arrange.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/FindRecord.h"

using APIJSON::DUV_HUBS::HubStatus;

namespace {

// Null both for an unknown hub and for a hub without an airport, so callers need only one check.
Ptr<DUVContainer::Airport> AirportOfHub(std::int64_t hubId) {
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  return hub ? hub->Airport() : nullptr;
}

std::string CodeOfHub(std::int64_t hubId) {
  const auto airport = AirportOfHub(hubId);
  return airport ? airport->i : "";
}

}  // namespace

bool IsHubTooSmall(std::int64_t hubId, int aircraftCategory) {
  const auto airport = AirportOfHub(hubId);
  // Equal categories fit: an aircraft of category 5 can use an airport of 5 but not one of 4.
  return airport && airport->cat < aircraftCategory;
}

void WarnAboutOrder(const Vudide::LocalizedString& message) {
  Popup::Create(PopupModels::Instance().ErrorModel())
      .SetTitle(Vudide::LocalizedString::FromKey("BaseTranslation/Warning"))
      .SetMessage(message)
      .SetOk()
      .Show();
}

// ---------------------------------------------------------------- The lines

COMPONENT(AircraftPurchaseConfigurationData)

void AircraftPurchaseConfigurationData::OnStart() {
  // OnModelPicked sets this variable back to null, and NotNull keeps that from coming in as
  // another pick.
  _lastPurchaseModelSelected->Property() | NotNull() |
      Subscribe(Lifetime(), [this](const Ptr<AircraftPurchaseModel>& model) { OnModelPicked(model); });
  const auto& lines = Order().AircraftList();
  lines.ObserveRemove() | Subscribe(Lifetime(), [this](const auto& removed) { SelectNearest(removed.index); });
  lines.ObserveReset() | Subscribe(Lifetime(), [this] { SelectAircraftModel(nullptr); });
  // Day and route can change together. Waiting for the end of the frame handles them once, with
  // both values settled.
  CombineLatest(_dayDropdown->Value(), _referenceRouteFilter->SelectedItemObservable()) | LastOfFrame() |
      Subscribe(Lifetime(), [this] { OnDayOrRouteChanged(); });
}

void AircraftPurchaseConfigurationData::OnModelPicked(Ptr<AircraftPurchaseModel> model) {
  const OrderLine line = Order().AddModel(*model, GetDefaultHubIdForNewAircraft(*model));
  // Emptied so that picking the same model again is a change and adds another line.
  _lastPurchaseModelSelected->SetValue(nullptr);
  // AddModel can return no line; the line edited so far then stays selected.
  if (line) SelectAircraftModel(line);
}

void AircraftPurchaseConfigurationData::SelectNearest(std::size_t index) {
  const auto& lines = Order().AircraftList();
  // After a removal the index belongs to the line that followed. If the last of three goes, index
  // 2 is limited to 1, the new last line. An empty order selects nothing.
  SelectAircraftModel(lines.Empty() ? nullptr : lines[std::min(index, lines.Count() - 1)]);
}

// The candidates run from the player's own choice to a mere fallback: the hub of the selected
// route, the selected hub, the model's default, the first hub that suits, the first hub of all.
// Reordering them changes where new lines start.
std::int64_t AircraftPurchaseConfigurationData::GetDefaultHubIdForNewAircraft(
    const AircraftPurchaseModel& aircraftPurchaseModel) {
  const DUVContainer& world = Single<DUVContainer>();
  const DataFlowManager& chosen = Single<DataFlowManager>();
  const int routeId = chosen.SelectedRouteId;
  const auto route = FindRecord(world.MinimalRoutes().Value(), &DUVContainer::MinimalRoute::id, routeId);
  // Taken without asking whether the hub suits the model. A hub that doesn't work or is too small
  // is noticed only when the player goes on to the liveries.
  if (routeId > 0 && route) return route->h;
  const auto suits = [&](const Ptr<DUVContainer::Hub>& hub) {
    // The null check comes first because GetHubWithId may find nothing. A hub without an airport
    // passes the size test, since IsHubTooSmall is false for it.
    return hub && hub->Status() == HubStatus::Normal && !IsHubTooSmall(hub->id, aircraftPurchaseModel.Category);
  };
  if (const auto hub = world.GetHubWithId(chosen.SelectedHubId); suits(hub)) return hub->id;
  if (aircraftPurchaseModel.DefaultHubId > 0) return aircraftPurchaseModel.DefaultHubId;
  const auto& hubs = world.Hubs().Value();
  const auto first = std::ranges::find_if(hubs, suits);
  if (first != hubs.end()) return (*first)->id;
  // No hub suits, but the line still gets one if the airline has any, and the player can change it
  // in the row.
  return hubs.empty() ? 0 : hubs.front()->id;
}

// ---------------------------------------------------------------- The reference route

void AircraftPurchaseConfigurationData::OnDayOrRouteChanged() {
  const OrderLine line = _selectedAircraftProperty.Value();
  if (!line) return;
  const auto route = _referenceRouteFilter->GetDataFromCurrentId();
  const int day = _dayDropdown->Value().Value();
  // Without a route the line's former one is cleared, along with its demand.
  if (!route) return line->SetReferenceRoute(nullptr, day, {});
  const auto cached = _demandPerRouteCache.find(route->id);
  // The reply fills the cache and calls this method again, which then gets past this line. Even an
  // empty reply leaves an entry, so it can't start an endless round of requests.
  if (cached == _demandPerRouteCache.end()) return RequestDemand(route->id);
  const auto& days = cached->second;
  // A day outside the reply gets default demand: with 7 days, 0 to 6 are read and 7 is not.
  const auto left = day >= 0 && day < std::ssize(days) ? days[static_cast<std::size_t>(day)].remainingDemand
                                                       : APIJSON::AUDIT::Classes();
  line->SetReferenceRoute(route, day, {left.eco, left.bus, left.first, left.cargo});
}

// The line and the route may be others by the time of the reply.
void AircraftPurchaseConfigurationData::RequestDemand(int routeId) {
  // Changing the day while the route's demand is on its way sends no second request. Another route
  // drops the pending request and starts its own.
  if (_demandRequest.Occupied() && _requestedRouteId == routeId) return;
  _demandRequest.Clear();
  _requestedRouteId = routeId;
  const auto onReply = [this, routeId](const APIJSON::LINE::LineDemandResult& reply) {
    _demandPerRouteCache[routeId] = reply.demandByDay;
    // Reads line, route and day afresh instead of keeping those of the request. If the route has
    // changed meanwhile, this reply just stays in the cache.
    OnDayOrRouteChanged();
  };
  _demandRequest.Set(Api::LineCalls::LineDemand(routeId) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), onReply));
}

// ---------------------------------------------------------------- The hub of a line

COMPONENT(AircraftPurchaseConfigurationHubSelectionDropdown)

void AircraftPurchaseConfigurationHubSelectionDropdown::OnCreated() {
  _hubList = Single<DUVContainer>().Hubs().Value();
  // Hubs without an airport must go too, because GetHubText reads the airport unchecked. The
  // drop-down reports positions in this list, so its order has to match the options.
  std::erase_if(_hubList, [](const Ptr<Hub>& hub) { return hub->Status() != HubStatus::Normal || !hub->Airport(); });
}

void AircraftPurchaseConfigurationHubSelectionDropdown::OnEnabled() {
  // SwitchMap stops listening to the former line's choices when the row gets another line. Defer
  // holds Offer back until its stream is subscribed to, so refilling the drop-down isn't taken for
  // a choice on the former line.
  HeldLines(*this) | SwitchMap([this](const OrderLine& line) { return Defer([=, this] { return Offer(line); }); }) |
      Where([this](int index) { return index >= 0 && index < std::ssize(_hubList); }) |
      Subscribe(EnabledLifetime(), [this](int index) {
        const int hubId = _hubList[static_cast<std::size_t>(index)]->id;
        // The line is changed before the signal goes out, so listeners already find the new hub in
        // it.
        _payloadElement->SetHubId(hubId);
        _hubIdSelected.Next(hubId);
      });
}

// Tells what the player chooses of it.
Observable<int> AircraftPurchaseConfigurationHubSelectionDropdown::Offer(const OrderLine& line) {
  _payloadElement = line;
  std::vector<std::string> options;
  for (const Ptr<Hub>& hub : _hubList) options.push_back(GetHubText(*hub, *line));
  auto& dropdown = Object()->Require<CustomDropdown>();
  // A line may be at a hub that isn't offered, for example one that doesn't work. The index is
  // then -1, and the line keeps its hub until the player chooses.
  dropdown.SetOptions(std::move(options), true, GetHubIndex(line->HubId().Value()));
  // Only later changes are passed on, so the hub preselected here doesn't count as the player's
  // choice.
  return dropdown.Value().Changes();
}

int AircraftPurchaseConfigurationHubSelectionDropdown::GetHubIndex(std::int64_t id) const {
  const auto found = std::ranges::find_if(_hubList, [id](const Ptr<Hub>& hub) { return hub->id == id; });
  return found == _hubList.end() ? -1 : static_cast<int>(found - _hubList.begin());
}

std::string AircraftPurchaseConfigurationHubSelectionDropdown::GetHubText(
    const Hub& hub, const AircraftPurchaseElementPayload& aircraft) {
  constexpr Color WarningColor = CVColors::BaseColor;
  constexpr Color CompatibleColor = CVColors::PositiveNumberColor;
  const auto airport = hub.Airport();
  // The same rule as IsHubTooSmall, seen from the other side: an equal category is compatible.
  return DizaduzExtensions::WithDizaduzColor(airport->i,
                                             airport->cat >= aircraft.Category() ? CompatibleColor : WarningColor);
}

namespace {

using Vudide::LocalizedString;

// ---------------------------------------------------------------- For the views of the edited line

class AircraftPurchaseConfigurationSelectedAircraftDataSetter : public Component {
  void OnCreated() override {
    // Null isn't filtered out here, so the views are also told when no line is being edited.
    Object()->RequireUpward<AircraftPurchaseConfigurationData>().SelectedAircraftProperty() |
        Subscribe(Lifetime(), [this](const OrderLine& line) { GetModelHolder(this).SetModel(line); });
  }
};
COMPONENT(AircraftPurchaseConfigurationSelectedAircraftDataSetter)

class AircraftPurchaseConfigurationRouteRemainingDemandDataSetter : public Component {
  void OnCreated() override {
    // SwitchMap follows the route of the current line only; changes to a line edited earlier no
    // longer reach the views.
    EditedLines(*this) | SwitchMap([](const OrderLine& line) { return line->SelectedRouteProperty(); }) |
        Subscribe(Lifetime(), [this](const auto& route) { GetModelHolder(this).SetModel(route); });
  }
};
COMPONENT(AircraftPurchaseConfigurationRouteRemainingDemandDataSetter)

// ---------------------------------------------------------------- The buttons of a row

OrderLine LineOfRow(const Component& button) {
  return GetModelHolder(&button).Cast<AircraftPurchaseElementPayload>().Model();
}

class AircraftPurchaseConfigurationSelectionButton : public BaseButton {
  FIELDS(AircraftPurchaseConfigurationSelectionButton, BaseButton)

  void OnClick() override {
    Object()->RequireUpward<AircraftPurchaseConfigurationData>().SelectAircraftModel(LineOfRow(*this));
  }
};
COMPONENT(AircraftPurchaseConfigurationSelectionButton)

class AircraftPurchaseDeleteModelButton : public BaseButton {
  Ref<AircraftPurchasePayloadVariable> _payloadVariable;
  FIELDS(AircraftPurchaseDeleteModelButton, BaseButton, _payloadVariable)

  void OnClick() override { _payloadVariable->Value().RemoveModel(LineOfRow(*this)); }
};
COMPONENT(AircraftPurchaseDeleteModelButton)

// Folds the seats of a row away.
class AircraftPurchaseConfigurationSwitchViewToggle : public BaseToggle {
  static constexpr float AircraftLayoutElementPreferedHeightWhenHidden = 70;

  Ref<Engine::Sprite> _offSprite;
  Ref<Engine::Sprite> _onSprite;
  Ref<Engine::Object> _aircraftConfigurationObject;
  Ref<Engine::Rect> _aircraftLayoutElement;
  Ref<Engine::Rect> _arrowTransform;
  Ref<Engine::Image> _toggleImage;
  Ref<Engine::Image> _arrowImage;
  FIELDS(AircraftPurchaseConfigurationSwitchViewToggle, BaseToggle, _offSprite, _onSprite, _aircraftConfigurationObject,
         _aircraftLayoutElement, _arrowTransform, _toggleImage, _arrowImage)

  float _aircraftLayoutElementDefaultHeight = 0;

  void OnCreated() override {
    BaseToggle::OnCreated();
    // Measured before OnStart can fold the row. Read later, it could be the folded height, and the
    // row would never open fully again.
    _aircraftLayoutElementDefaultHeight = _aircraftLayoutElement->Height();
  }
  // Applies the toggle's initial state, which is not a change and so wouldn't be reported by
  // itself.
  void OnStart() override { OnValueChanged(Toggle().IsOn()); }

  void OnValueChanged(bool isOn) override {
    _aircraftConfigurationObject->SetActive(isOn);
    _arrowTransform->SetRotation(isOn ? 180 : 0);
    const float height = isOn ? _aircraftLayoutElementDefaultHeight : AircraftLayoutElementPreferedHeightWhenHidden;
    _aircraftLayoutElement->Object()->GetOrAdd<Engine::LayoutSize>()->SetPreferred({-1, height});
    _aircraftLayoutElement->SetHeight(height);
    _arrowImage->SetColor(isOn ? CVColors::GoldColor : Color::White());
    _toggleImage->SetSprite((isOn ? _onSprite : _offSprite).Get());
  }
};
COMPONENT(AircraftPurchaseConfigurationSwitchViewToggle)

// ---------------------------------------------------------------- On to the liveries

// Stands before the other one on their button, so that the warning knows the names.
class AircraftPurchaseNameAutoSetterButton : public BaseButton {
  Ref<AircraftPurchasePayloadVariable> _payload;
  FIELDS(AircraftPurchaseNameAutoSetterButton, BaseButton, _payload)

  void OnClick() override {
    // The index counts named lines too, so it is the position in the order. If the middle one of
    // three has a name, the others get 0 and 2.
    for (int index = 0; const OrderLine& line : _payload->Value().AircraftList()) {
      if (!line->IsNamed()) line->SetCustomName(DefaultName(*line, index));
      ++index;
    }
  }

  static std::string DefaultName(const AircraftPurchaseElementPayload& line, int index) {
    const auto& route = line.SelectedRouteProperty().Value();
    // The route names the line only while it starts from the line's hub. At index 2 a route from
    // CDG to JFK gives "CDG-JFK-2"; once the line is moved to LYS it becomes "LYS-2".
    if (route && route->ID > 0 && route->HubId == line.HubId().Value()) {
      return Format("{0}-{1}-{2}", route->IATAs.first, route->IATAs.second, index);
    }
    return Format("{0}-{1}", CodeOfHub(line.HubId().Value()), index);
  }
};
COMPONENT(AircraftPurchaseNameAutoSetterButton)

class AircraftPurchaseGoToLiveryScreenButton : public OpenGameScreenButton {
  static constexpr std::size_t MostLinesNamed = 5;

  Ref<PopupModel> _warningPopup;
  Ref<AircraftPurchasePayloadVariable> _payload;
  FIELDS(AircraftPurchaseGoToLiveryScreenButton, OpenGameScreenButton, _warningPopup, _payload)

  void OnClick() override {
    // An empty order does nothing. The hubs' working state is checked first, and a failure ends
    // the click, so the question about size never joins that warning.
    if (!_payload->Value().AircraftList().Empty() && CheckHubsWork()) CheckHubsIntegrity();
  }

  // A line that began with the route of a subsidiary is at a hub that the server would refuse.
  bool CheckHubsWork() const {
    for (const OrderLine& line : _payload->Value().AircraftList()) {
      const auto hub = Single<DUVContainer>().GetHubWithId(line->HubId().Value());
      // Stops at the first line that fails, so the player sees one warning at a time. A known hub
      // that doesn't work and a hub that isn't found get different messages.
      if (hub && hub->Status() == HubStatus::Normal) continue;
      const auto lack = LocalizedString::FromKey(hub ? "AircraftPurchase/ChooseHub" : "AircraftPurchase/NoHub");
      WarnAboutOrder(lack.Replace("#MODEL", line->ModelName()));
      return false;
    }
    return true;
  }

  void CheckHubsIntegrity() {
    std::vector<std::string> entries;
    for (int index = 0; const OrderLine& line : _payload->Value().AircraftList()) {
      const std::int64_t hubId = line->HubId().Value();
      // The limit keeps the message short: of seven unfit lines the first five are named. The
      // index goes on counting every line, so the labels match the positions in the order.
      if (entries.size() < MostLinesNamed && IsHubTooSmall(hubId, line->Category())) {
        const std::string label =
            line->IsNamed() ? *line->CustomName().Value() : Format("{0}-{1}", line->ModelName().ToString(), index);
        entries.push_back(CodeOfHub(hubId) + "-" + label);
      }
      ++index;
    }
    // A hub that is too small calls for a confirmation, not a refusal; without any such line the
    // screen opens at once.
    entries.empty() ? OpenScreen() : AskAbout(Join(entries, ", "));
  }

  // Closing the dialog would take a screen along that had been opened above it.
  void AskAbout(const std::string& entries) {
    // Shared by the two callbacks, which both outlive this call. Yes only records the answer, and
    // the screen opens once the dialog is destroyed.
    const auto goesOn = std::make_shared<bool>(false);
    Popup::Create(*_warningPopup)
        .SetTitle(LocalizedString::FromKey("ConfirmationPopup/IncompatibleAircraftHub/Title"))
        .SetMessage(
            LocalizedString::FromKey("MultiplePurchase/IncompatibleAircraftHub/Description").Replace("#VALUE", entries))
        .SetYesAndNo([goesOn] { *goesOn = true; })
        .OnDestroyed([goesOn, self = Ref(this)] {
          // The button may be gone or disabled by the time the dialog ends, so both are checked
          // before it is used. Any ending other than Yes leaves the flag false and opens nothing.
          if (*goesOn && self && self->ActiveAndEnabled()) self->OpenScreen();
        })
        .Show();
  }
};
COMPONENT(AircraftPurchaseGoToLiveryScreenButton)

}  // namespace
