#include <stdexcept>

#include "engine/assets/AssetReader.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

// What the attributes of a scene may refer to.
void CollectNames(pugi::xml_node node, std::vector<std::string>& names) {
  for (const pugi::xml_attribute attribute : node.attributes()) {
    const std::string_view text = attribute.value();
    if (text.find('/') != std::string_view::npos && attribute.name() != std::string_view("template")) {
      names.emplace_back(text);
    }
  }
  for (const pugi::xml_node child : node.children()) CollectNames(child, names);
}

// Lets a frame pass whenever so much has been read.
class Pace {
 public:
  bool IsFull(int elementsRead) {
    constexpr int elementsPerFrame = 400;
    if (elementsRead < _next) return false;
    _next = elementsRead + elementsPerFrame;
    return true;
  }

 private:
  int _next = 400;
};

// Over several frames: first what the scene refers to, then its objects.
Routine ReadScene(SceneLoad& load) {
  AssetStore& store = Single<AssetStore>();
  const std::unique_ptr<XmlFile> file = store.Open("scenes/" + load.name);
  if (!file) throw std::runtime_error("There is no scene \"" + load.name + "\"");

  std::vector<std::string> names;
  CollectNames(file->Root(), names);
  std::erase_if(names, [&](const std::string& name) { return !store.Exists(name); });
  std::vector<pugi::xml_node> nodes;
  for (const pugi::xml_node node : file->Root().children()) {
    if (node.type() == pugi::node_element) nodes.push_back(node);
  }
  const auto steps = static_cast<float>(names.size() + nodes.size() + 1);
  float done = 0;

  Pace pace;
  int elementsRead = 0;
  for (const std::string& name : names) {
    AssetReader reader(store);
    reader.Need(name);
    reader.Finish();
    load.progress(++done / steps);
    if (pace.IsFull(elementsRead += reader.ElementsRead())) co_await Frames(1);
  }
  AssetReader scene(store);
  for (const pugi::xml_node node : nodes) {
    scene.ReadObject(*file, node, *load.objects);
    load.progress(++done / steps);
    if (pace.IsFull(elementsRead + scene.ElementsRead())) co_await Frames(1);
  }
  scene.Finish();
}

const SceneReader sceneReader(&ReadScene);

}  // namespace
}  // namespace Engine
