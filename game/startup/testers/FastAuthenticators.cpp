#include "game/startup/testers/FastAuthenticators.h"

#include "game/api/VersionCode.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/settings/API_CV_Info.h"

void FastAuthentificatorBase::OnCreated() {
  if (!StaysOnlyInDevelopment(*this)) return;
  _loadingManager->IsLoadingFinished() | Distinct() | Where([](bool isIn) { return isIn; }) |
      Subscribe(Lifetime(), [this] { OnAuthentificationDone(); });
}

namespace {

// Tells the log who has come in.
class FastAuthenticator : public FastAuthentificatorBase {
  Ref<ApiVersionData> _apiVersion;
  FIELDS(FastAuthenticator, FastAuthentificatorBase, _apiVersion)

  void OnAuthentificationDone() override {
    const API_CV_Info& info = Single<API_CV_Info>();
    LogInformation(Format("Airline {0} of alliance {1} on {2}, API {3}", info._id_player, info._id_alliance,
                          info.ROOT_URL, _apiVersion->VersionCode));
  }
};
COMPONENT(FastAuthenticator)

}  // namespace
