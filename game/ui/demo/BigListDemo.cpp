// What stands behind "ui/demo/biglist".
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/filters/CVPopupWithBigList.h"
#include "game/ui/filters/NetworkFilters.h"

namespace {

// The texts of one row, already formatted, so that the model holds nothing but strings.
struct DemoRouteTexts {
  std::string Place;
  std::string Airport;
  std::string Distance;
  std::string Turnover;
  std::string Profit;
  std::string Performance;
  FIELDS(DemoRouteTexts, void, Place, Airport, Distance, Turnover, Profit, Performance)
};

// Shows one route in two ways: the texts go through the model of the ModelHolder on its object,
// while the flag and the performance gauge are set directly.
class DemoRouteRow : public ListElement {
 public:
  // The country comes separately, as the caller looks it up from the destination airport.
  void Show(const SortableRoute& route, const std::string& country) {
    const auto dollars = [](std::int64_t amount) {
      return CVTools::AddCurrencyAndFormat(static_cast<double>(amount), EmojiConstants::Dollars, {.minifyMls = true});
    };
    Object()->Require<ModelHolder>().SetModel(
        AnyModel::Of(DemoRouteTexts{route.Destination->i + " · " + route.Destination->ct, route.Destination->n,
                                    DomainFormatter::FormatDistance(route.Distance), dollars(route.Ca),
                                    dollars(route.Benefits), Format("{0}%", route.Performance)}));
    // The country is part of the sprite's path, so it must be spelled as the flag's name is.
    _flag->SetSprite("flag/" + country);
    // The performance is a percentage, as in its text: 75 sets the gauge to 0.75.
    _performance->SetValue(static_cast<float>(route.Performance) / 100);
  }

  FIELDS(DemoRouteRow, ListElement, _flag, _performance)

 private:
  Ref<Engine::Image> _flag;
  Ref<Engine::Gauge> _performance;
};
COMPONENT(DemoRouteRow)

class DemoRouteList : public CVPopupWithBigList<DemoRouteRow, Ptr<APIJSON::DUV_LINE::Route>, SortableRoute> {
  FIELDS(DemoRouteList, CVPopupWithBigList)

  NetworkRouteListFilterHandler _filter;

  // What the manager does for a popup of the game.
  void OnStart() override {
    // The header and footer are shown first, then the list is set up and opened, and only then
    // does it get the routes that the demo world installs.
    MenuHeaderHandler::DisplayHeaderStatic();
    Footer::ShowFooter(true);
    Init();
    Open();
    InitializeFilterData(DemoWorldOf(*this).Install());
  }

  // The handler is a member of the list, so the reference stays good as long as the list lives.
  FilterHandler<SortableRoute>& GetFilter() override { return _filter; }
  void InitNewFilteredItem(DemoRouteRow& row, const Sortable& route) override {
    // Airport ids count from 1 and the airports from 0, so id 1 reads entry 0. An id must
    // therefore match its airport's place in the demo world.
    row.Show(*route, DemoWorldOf(*this).airports.at(static_cast<std::size_t>(route->Destination->id - 1))->country);
  }
};
COMPONENT(DemoRouteList)

}  // namespace
