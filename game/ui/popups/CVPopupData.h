#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/assets/AssetBundleManager.h"

class CVPopup;

// A full-screen popup: what its feature says of it, and what lives of it. Without a bundle its feature isn't there yet.
struct CVPopupData {
  std::string name;             // "Bank Detail": what PopupOpener asks for
  std::string assetBundleName;  // a folder of assets/, "company/bank"
  std::string assetName;        // the layout in it
  bool canOpenInTuto = false;   // these open without the header, too
  bool AlwaysLoaded = false;    // it stands in the scene and is never destroyed
  bool DisplayLoaderWhenClosing = true;

  Ref<Engine::Object> popupPrefab = {};
  Ref<Engine::Object> popupObject = {};
  std::optional<AssetBundleOperationsLoaded> assetBundle = {};

  bool IsThere() const { return AlwaysLoaded ? static_cast<bool>(popupObject) : !assetBundleName.empty(); }
  CVPopup* GetCVPopup() const;  // null while there is none
  void SetPopupAlpha(float alpha) const;

  FIELDS(CVPopupData, void, name, assetBundleName, assetName, canOpenInTuto, (AlwaysLoaded, "alwaysLoaded"),
         (DisplayLoaderWhenClosing, "displayLoaderWhenClosing"))
};

// The popups of one feature: a file of assets/popups/.
class PopupList : public Engine::Asset {
 public:
  const std::vector<Ptr<CVPopupData>>& List() const { return _list; }
  static std::vector<Ptr<CVPopupData>> OfAllFeatures();

  FIELDS(PopupList, Engine::Asset, _list)

 private:
  std::vector<Ptr<CVPopupData>> _list;
};
