/*
 * Loads the flat map's picture in high or standard definition and picks its border outlines by
 * country. The checkbox and the map don't know each other: the checkbox announces a mode through
 * the shared MapModeEvents, the map loads the fitting file, shows it and reports back, and that
 * report closes the loader. The outlines follow the country code on a path of their own.
 */
#include "engine/device/Device.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/map/earth/FlatEarth.h"
#include "game/map/flat/NightShiftHandler.h"
#include "game/services/TrackingTools.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/dialogs/Loader.h"
#include "game/world/LoadingContainer.h"

// Which pictures the flat map shows: the player chooses how sharp, his country which borders.

namespace {

constexpr int SmallestHdTexture = 4000;
constexpr int LeastHdMegabytes = 1501;

bool DeviceTakesHdMap() {
  const Engine::DeviceFacts& facts = Game::Current().Platform().device.facts;
  // Both limits have to be met; a device with exactly 1500 megabytes stays with the standard map.
  return facts.largestTexture >= SmallestHdTexture && facts.memoryMegabytes >= LeastHdMegabytes;
}

struct MapModeEvents {
  Signal<bool> OnSwitchedMode;  // true: HD
  Signal<> OnLoadingFinished;
};

class MapSettings : public Checkbox {
  void OnStart() override {
    Checkbox::OnStart();
    // The checkbox is hidden and announces nothing. MapHD tests the device for itself, so it
    // doesn't depend on this.
    if (!DeviceTakesHdMap()) return Object()->SetActive(false);
    SetMap(SettingsPlayerPrefs::EnableHDMap.Value());
    AddAction([this] { SwitchMapMode(); });
  }

  // Brings the box and the map to a mode without storing it or opening the loader.
  void SetMap(bool is4K) {
    EnableOrDisable(is4K);
    Single<MapModeEvents>().OnSwitchedMode(is4K);
  }

  void SwitchMapMode() {
    // Subscribed before the switch is announced, because a picture that is already there could be
    // reported at once and the loader would then stay open. One report is enough, so the
    // subscription ends with it.
    Single<MapModeEvents>().OnLoadingFinished.Calls() | Take(1) |
        Subscribe(Lifetime(), [this] { _loaderScreen.Close(); });
    _loaderScreen.Open();
    SettingsPlayerPrefs::EnableHDMap.SetValue(Enable());
    Single<MapModeEvents>().OnSwitchedMode(Enable());
    TrackingTools::TrackEvent("Changement Map", "Resolution", Enable() ? "4k" : "2k");
  }

  LoaderScreen _loaderScreen;
};
COMPONENT(MapSettings)

class MapHD : public Component {
  std::string _hdTextureName;
  std::string _sdTextureName;
  FIELDS(MapHD, Component, _hdTextureName, _sdTextureName)

  void OnCreated() override {
    Single<MapModeEvents>().OnSwitchedMode.Add(Lifetime(), [this](bool hd) { Load(hd); });
    Single<EarthFiles>().Load(_sdTextureName);  // the widest view needs no more in either mode
    // A stored wish for HD doesn't count on a device that can't take it.
    Load(DeviceTakesHdMap() && SettingsPlayerPrefs::EnableHDMap.Value());
  }

  void Load(bool hd) {
    // Without an HD file of its own this map keeps the standard picture, and still reports the end
    // of loading, which the loader waits for.
    const std::string& name = hd && EarthFiles::Exists(_hdTextureName) ? _hdTextureName : _sdTextureName;
    // Drops the answer to an earlier request. Otherwise, after a quick change from HD to standard,
    // a late HD picture could replace the one chosen last.
    _loading.Clear();
    Single<EarthFiles>().Load(name) | Subscribe(_loading, [this, name] {
      Object()->Require<WorldPicture>().SetPicture(name);
      // The night is redrawn for the new picture at the next late update instead of at the next
      // regular refresh.
      NightShiftHandler::ForceUpdate();
      Single<MapModeEvents>().OnLoadingFinished();
    });
  }

  Engine::Lifetime _loading;
};
COMPONENT(MapHD)

struct AdaptedCountryCode {
  std::string CountryCode;
  std::string Map;
  FIELDS(AdaptedCountryCode, void, CountryCode, Map)
};

// A map is a set of outlines among the earth's files.
class LocalizedMapsScriptable : public Engine::Asset {
 public:
  std::string DefaultMaps;
  std::vector<AdaptedCountryCode> AdaptedCountriesCode;
  FIELDS(LocalizedMapsScriptable, Engine::Asset, DefaultMaps, AdaptedCountriesCode)
};
ASSET(LocalizedMapsScriptable)

class LocalizedMaps : public Component {
  Ref<LocalizedMapsScriptable> _maps;
  FIELDS(LocalizedMaps, Component, _maps)

  void OnCreated() override {
    Single<LoadingContainer>().CountryCodeProperty() | Subscribe(Lifetime(), [this](const std::string& code) {
      // The code has to match exactly, and the first of several equal entries wins. An unknown or
      // empty code without an entry gets the default outlines.
      const auto adapted = std::ranges::find(_maps->AdaptedCountriesCode, code, &AdaptedCountryCode::CountryCode);
      const bool isAdapted = adapted != _maps->AdaptedCountriesCode.end();
      Object()->Require<VectorMapDetails>().SetOutlineSet(isAdapted ? adapted->Map : _maps->DefaultMaps);
    });
  }
};
COMPONENT(LocalizedMaps)

}  // namespace
