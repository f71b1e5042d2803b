/*
 * Shows a single layout filled with sample data from a JSON file. SampleModel objects register a
 * maker under a model name while static objects are built; ReadSample later looks up the name
 * found in the file and lets that maker build the model. ShowLayoutWithSample sets up the picture
 * storage, puts the model on a fresh canvas and then opens the layout.
 */
#include "game/ui/views/Samples.h"

#include <map>

#include "engine/assets/Layout.h"
#include "engine/base/Files.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/HubTrade.h"

namespace {

using MakersByName = std::map<std::string, AnyModel (*)(std::string_view json), std::less<>>;
// A static inside the function exists from its first use, so SampleModel objects of other source
// files can register in whatever order the files are initialised.
MakersByName& RegisteredMakers() {
  static MakersByName makers;
  return makers;
}

AnyModel ReadSample(const std::string& layout) {
  const Engine::Path file = "assets/" + layout + ".sample.json";
  const std::optional<std::string> json = Engine::ReadFile(file);
  // A layout without a sample file gets an empty model, and nothing is logged.
  if (!json) return {};
  try {
    const std::string model = Engine::JsonValue::Parse(*json)["model"].ToText();
    const auto maker = RegisteredMakers().find(model);
    // The maker parses the whole text again, and its JsonError is caught below as well.
    if (maker != RegisteredMakers().end()) return maker->second(*json);
    LogError(Format("{0}: no model is called \"{1}\"", file.string(), model));
  } catch (const Engine::JsonError& error) {
    LogError(Format("{0}: {1}", file.string(), error.what()));
  }
  return {};
}

const SampleModel hubSample("HubPurchaseModel", &MakeSample<HubPurchaseModel, APIJSON::HUBS::HubToBuyHub>);

}  // namespace

SampleModel::SampleModel(std::string_view name, AnyModel (*make)(std::string_view json)) {
  // A second registration under the same name replaces the first.
  RegisteredMakers()[std::string(name)] = make;
}

void ShowLayoutWithSample(const std::string& name) {
  Single<API_CV_Info>().ROOT_URL = Single<ConnectionSettings>().commonImagesUrlOnProd;
  Single<Tilemint::ImageStorage>().Init(Single<PathHolder>().LocalDir() / "ImageStorage.db", 4, 1) | Subscribe();
  Object* canvas = Object::New("Canvas");
  canvas->Add<Engine::UICanvas>();
  canvas->Add<Engine::Image>()->SetColor("ground");
  const AnyModel model = ReadSample(name);
  // Set before the layout is opened, so that the model is already there when its views start.
  canvas->Add<ModelHolder>()->SetModel(model);
  const Object* layout = Engine::ShowLayout(name, canvas);
  if (auto* holder = layout ? layout->Get<ModelHolder>() : nullptr) holder->SetModel(model);
}
