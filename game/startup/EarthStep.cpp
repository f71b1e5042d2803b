#include "game/map/earth/EarthFiles.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/ui/loading/LoadingPipeline.h"

namespace {

// The earth's pictures are read beside the other steps: the flat map's since its scene came, the globe's from the
// first.
class EarthLoadingStep : public LoadingStep {
 public:
  EarthLoadingStep() : LoadingStep("Launch/Loading/Earth") {}

  void Initialize() override {
    if (FlightRadarMapOptions::Instance().PlanetVisibility().Value()) Single<EarthFiles>().Load(EarthFiles::Day);
  }

 protected:
  Observable<Unit> StartObservable() override { return Single<EarthFiles>().WhenIdle(); }
};
ASSET(EarthLoadingStep)

}  // namespace
