// The state of the whole fleet: a month of incidents, its wear and its age, and the ways to look after it.
#include "game/api/ConsumeCalls.h"
#include "game/api/MaintenanceCalls.h"
#include "game/fleet/maintenance/HaulDisplay.h"
#include "game/fleet/maintenance/MaintenanceState.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/SoundConstants.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/graph/Graph.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DataContainer.h"

namespace {

using APIJSON::MAINTENANCE::MaintenanceBook;

// Counts that the reply doesn't have are 0. The fifth mark is shown with the fourth.
std::vector<std::pair<float, std::string>> FourShares(std::vector<int> counts, std::size_t used) {
  constexpr std::size_t Gauges = 4;
  // Pads a short list with zeros and cuts a long one, so the loop can read every index below used.
  counts.resize(used);
  std::vector<std::int64_t> sums(Gauges);
  // Indexes from 3 up share the last gauge: 4, 3, 2, 1, 6 with five used gives 4, 3, 2, 7. With
  // four used each count keeps its own gauge.
  for (std::size_t i = 0; i < used; ++i) sums[std::min(i, Gauges - 1)] += counts[i];
  std::vector<std::pair<float, std::string>> shares;
  // The first value is the plain count, not a fraction of the total.
  for (const std::int64_t sum : sums) shares.emplace_back(static_cast<float>(sum), Wording::Count(sum));
  return shares;
}

// Init prepares the graph and sends the request, and Show fills in the rest when the reply comes.
// Until then HasAircraftToRepair keeps its initial value.
class MaintenanceBookPopup : public CVPopupStandard, public IMaintenanceBook {
 public:
  const ReadOnlyProperty<bool>& HasAircraftToRepair() const override { return _hasAircraftToRepair; }

 private:
  static constexpr int MyCompanyGraphIndex = 0;
  static constexpr int AverageGraphIndex = 1;

  Ref<RidiridoGraph::Graph> _graph;
  Ref<Engine::Label> _lastRepairCost;
  Ref<GaugeDiagram> _wearDiagram, _ageDiagram;
  std::vector<Ref<Engine::Label>> _wearLegends;
  Ref<Engine::Object> _processingWarning, _noIncidents;
  FIELDS(MaintenanceBookPopup, CVPopupStandard, _graph, _lastRepairCost, _wearDiagram, _ageDiagram, _wearLegends,
         _processingWarning, _noIncidents)
  OPERATIONS(MaintenanceBookPopup, OpenGlobalMaintenance, DisplayIncidentHistory, OpenAutomaticMaintenance)

  void OpenGlobalMaintenance() { PopupOpener::OpenMaintenance1(); }
  void DisplayIncidentHistory() { PopupOpener::OpenIncidentsHistory(); }
  void OpenAutomaticMaintenance() { PopupOpener::OpenAutomaticMaintenance(); }

  void Init() override {
    CVPopupStandard::Init();
    _graph->Init();
    _graph->SetSeriesTitle(Translation("Maintenance/Book/Mine"), MyCompanyGraphIndex);
    _graph->SetSeriesTitle(Translation("Maintenance/Book/Average"), AverageGraphIndex);
    AudioManager::Instance().PlayOneShot(SoundConstants::Menus::Maintenance);
    Api::MaintenanceCalls::MaintenanceBook() |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const APIJSON::MAINTENANCE::MaintenanceBookResult& reply) { Show(reply); });
    // Taken from the deliveries the game already holds, so the warning doesn't wait for the reply.
    // One maintenance delivery is enough to raise it.
    bool isProcessing = false;
    for (const SingleDeliveryData& delivery : Single<DataContainer>().DeliveryList()) {
      isProcessing |= delivery.Type() == DeliveryType::Maintenance;
    }
    _processingWarning->SetActive(isProcessing);
  }

  void Show(const APIJSON::MAINTENANCE::MaintenanceBookResult& reply) {
    const MaintenanceBook& book = reply.maintenanceBook;
    DrawIncidents(book);
    // Has to follow DrawIncidents, because the labels are made from the ticks of the drawn axis.
    // Without a date in the reply the axis keeps its own labels.
    if (reply.inGameDateTime) LabelDays(reply.GetInGameDateTime(), std::ssize(book.incidentsLast30Days));
    _lastRepairCost->SetText(WriteCheckPrice(book.costOfLastRepair));
    _wearDiagram->SetGaugeValues(FourShares(book.aircraftNumberByWear, 4));
    _ageDiagram->SetGaugeValues(FourShares(book.aircraftNumberByMark, 5));
    // The shorter list sets the limit: a range without a label is left out, and a label without a
    // range keeps its text.
    for (std::size_t i = 0; i < std::min(book.wearRanges.size(), _wearLegends.size()); ++i) {
      _wearLegends[i]->SetText(Format("[{0} - {1}%]", book.wearRanges[i].min, book.wearRanges[i].max));
    }
    // Set last, so whoever reacts to it finds the book already filled in.
    _hasAircraftToRepair.SetValue(reply.hasAircraftToRepair);
  }

  void DrawIncidents(const MaintenanceBook& book) const {
    _graph->SetTitle(Translation("Popup/MaintenanceBookPopup/Top/LineGraph/Title"));
    _graph->SetHorizontalAxisTitle(Translation("BaseTranslation/Date"));
    std::vector<double> average(book.avgIncidentsLast30Days.begin(), book.avgIncidentsLast30Days.end());
    // The average gets one more entry than the reply holds, marked as missing instead of 0, which
    // would read as a day without incidents. 29 averages become 30 entries.
    average.push_back(RidiridoGraph::Missing);
    const std::vector<double> mine(book.incidentsLast30Days.begin(), book.incidentsLast30Days.end());
    _graph->Draw(average, AverageGraphIndex);
    _graph->Draw(mine, MyCompanyGraphIndex);
    // Also true for an empty list, so the notice appears when the reply holds no days at all.
    _noIncidents->SetActive(std::ranges::all_of(mine, [](double count) { return count == 0; }));

    // These are the points of the player's own series, so they can be fetched only after it has
    // been drawn. A high point's day is a position among them, not a date.
    const auto& days = _graph->GetSeries(MyCompanyGraphIndex)->ValueElements();
    for (const auto& [day, amount] : book.incidentsHighPoints) {
      // With 30 points the positions 0 to 29 are valid; a high point at -1 or 30 is passed over
      // instead of being read outside the list.
      if (day < 0 || day >= std::ssize(days)) continue;
      days[static_cast<std::size_t>(day)]->SetLabelManually(
          CVTools::AddCurrencyAndFormat(amount, ":dollars:", {.minifyMds = true, .minifyMls = true}));
    }
  }

  // The last one is today.
  void LabelDays(const DateTime& today, std::ptrdiff_t dayCount) const {
    std::vector<std::string> labels;
    for (const double day : _graph->GetHorizontalAxisTicksValue()) {
      // With 30 days, position 29 gives 29 + 1 - 30 = 0, which is today, and position 0 gives 29
      // days ago. Ticks may fall between two days, so they are rounded first: 14.6 counts as 15
      // and gives 14 days ago.
      const DateTime date = today.AddDays(std::round(day) + 1 - static_cast<double>(dayCount));
      labels.push_back(CVTools::GetStringFormatedFromDateWithFormat("d", date));
    }
    _graph->SetHorizontalAxisTicksLabels(std::move(labels));
  }

  Property<bool> _hasAircraftToRepair;
};
COMPONENT(MaintenanceBookPopup)

}  // namespace
