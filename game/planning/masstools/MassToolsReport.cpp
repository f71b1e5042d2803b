/*
 * Shows the outcome of an applied mass tools request as a popup with four rows. The manager
 * registers itself for its scene and listens at a door; each reply that comes through opens the
 * popup with the reply's summary. The popup then empties its grid, turns the summary into
 * ready-made texts, and copies one prefab for each row. A reply without a summary still opens it,
 * with no rows.
 */
#include "game/planning/masstools/MassToolsReport.h"

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"

COMPONENT(MassToolsActivityReportPopup)
COMPONENT(MassToolsPopupManager)

namespace {

// Filled by position in ActivitiesOf, so the order of the fields matters. The texts arrive
// translated, with their numbers already in place.
struct ActivityItemData {
  std::string Title;
  std::string DetailOne;
  std::string DetailTwo;
  std::string PictoName;
};

class ActivityItem : public Component {
 public:
  void Initialize(const ActivityItemData& data) {
    _title->SetText(data.Title);
    _detailOne->SetText(data.DetailOne);
    _detailTwo->SetText(data.DetailTwo);
    CVTools::ApplySprite(*_icon, data.PictoName);
  }
  FIELDS(ActivityItem, Component, _title, _detailOne, _detailTwo, _icon)

 private:
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _detailOne;
  Ref<Engine::Label> _detailTwo;
  Ref<Engine::Image> _icon;
};
COMPONENT(ActivityItem)

std::vector<ActivityItemData> ActivitiesOf(const APIJSON::MassTools::SummaryContent& summary) {
  using Vudide::LocalizedString;
  // Puts a formatted number into a translated text: with the value 4, a text "#VALUE sold" would
  // become "4 sold".
  const auto with = [](const char* key, std::int64_t value) {
    return ReplaceAll(Translation(key), "#VALUE", WriteNumber(value));
  };
  const APIJSON::MassTools::SellProfit& sales = summary.sellProfit;
  // The remaining time goes in as seconds, the last argument of the TimeSpan: 5400 makes an hour
  // and a half.
  const std::string wait = Wording::TimeLeft(TimeSpan(0, 0, summary.flying.maxTimeRemaining));
  // The rows appear in this order. The third has a count as its title, which leaves both of its
  // details free for the deleted plannings and the wait.
  return {
      {Translation("Popup/MassTools/InactiveRoute/Title"), with("Popup/MassToolsReport/RouteSold", sales.countLineSold),
       with("Popup/MassToolsReport/TotalProfit", sales.total), "Picto_CreationLigne"},
      {Translation("Popup/MassTools/InactiveAircraft/Title"),
       with("Popup/MassToolsReport/AircraftMoved", summary.inactiveRemaining.countAircraftMoved),
       LocalizedString::FromKey("Popup/MassToolsReport/AircraftProfit")
           .Replace({{"#AIRCRAFT", WriteNumber(sales.countAircraftSold)}, {"#PROFIT", WriteNumber(sales.aircraft)}}),
       "Picto_ListeAvions"},
      {with("Popup/MassToolsReport/PlanningModified", summary.plannings.countModified),
       with("Popup/MassToolsReport/PlanningDeleted", summary.plannings.countRemoved),
       ReplaceAll(Translation("Popup/MassToolsReport/InactiveAircraftIn"), "#VALUE", wait), "Picto_Planning"},
      {Translation("Popup/MassToolsReport/IATAImpact"),
       with("Popup/MassToolsReport/IATAJob", summary.iata.removedPositions),
       with("Popup/MassToolsReport/IATAWorker", summary.iata.idleWorkers), "Picto_Personnel"},
  };
}

}  // namespace

void MassToolsActivityReportPopup::Open(const std::optional<APIJSON::MassTools::SummaryContent>& summaryContent) {
  MicroPopup::Open();
  while (_grid->ChildCount() > 0) _grid->Child(0)->DestroyNow();
  // The grid is cleared before this test, so a missing summary can't leave the rows of an earlier
  // report on screen.
  if (!summaryContent) return;
  for (const ActivityItemData& activity : ActivitiesOf(*summaryContent)) {
    // The prefab must carry an ActivityItem, as Require is called on every copy.
    _prefabActivityItem->Copy(_grid.Get())->Require<ActivityItem>().Initialize(activity);
  }
}

void MassToolsPopupManager::OnCreated() {
  SceneSingle<MassToolsPopupManager>::Register(this, Wins::First);
  // The handler captures nothing and asks for the registered manager when a reply comes. It
  // listens no longer than this component lives.
  Doors::OpenMassToolsReport.Open(Lifetime(), [](const APIJSON::MassTools::Summary& reply) {
    MassToolsReportActivityPopup()->Open(reply.summary);
  });
}

MassToolsActivityReportPopup* MassToolsPopupManager::MassToolsReportActivityPopup() {
  // Going through Ref makes a missing manager throw instead of dereferencing a null pointer.
  MassToolsPopupManager& manager = *Ref(SceneSingle<MassToolsPopupManager>::Registered());
  return manager._masstoolsReportActivityPopupFactory.PopupInstance(*manager.Object());
}
