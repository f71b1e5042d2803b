/*
 * Walks the XML files of a folder and hands each element just below a root to a visitor, which
 * reads numbers, text and colours from its attributes. A bad value is reported through the
 * element's file and replaced with something usable, so loading goes on. An element only refers to
 * its file, which is closed after its visits, so visitors must not keep elements.
 */
#include "engine/draw/DataFiles.h"

#include <algorithm>
#include <memory>

#include "engine/assets/AssetStore.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/draw/Look.h"
#include "engine/scene/Game.h"

namespace Engine {

std::vector<float> DataElement::Numbers(const char* attribute) const {
  std::vector<float> numbers;
  for (const std::string& word : SplitWords(_node.attribute(attribute).value())) {
    const std::optional<double> number = ParseDouble(word);
    if (!number) {
      Complain(Format("{0}=\"{1}\" is no number", attribute, word));
      // One bad word drops the whole list, so Number falls back to `otherwise`: "4 x" gives
      // nothing, not 4.
      return {};
    }
    numbers.push_back(static_cast<float>(*number));
  }
  return numbers;
}

float DataElement::Number(const char* attribute, float otherwise) const {
  const std::vector<float> numbers = Numbers(attribute);
  return numbers.empty() ? otherwise : numbers.front();
}

std::vector<DataElement> DataElement::Children() const {
  std::vector<DataElement> children;
  for (const pugi::xml_node child : _node.children()) {
    // Comments and text between elements are nodes too, and are passed over.
    if (child.type() == pugi::node_element) children.emplace_back(_file, child);
  }
  return children;
}

Color DataElement::ColorOf(const char* attribute) const {
  const std::string color = Text(attribute);
  if (HasColor(color)) return FindColor(color);
  Complain(Format("\"{0}\" is no colour", color));
  return Color::White();
}

void DataElement::Expect(std::initializer_list<std::string_view> attributes) const {
  for (const pugi::xml_attribute attribute : _node.attributes()) {
    if (std::find(attributes.begin(), attributes.end(), attribute.name()) == attributes.end()) {
      Complain(Format("<{0}> has no attribute \"{1}\"", Name(), attribute.name()));
    }
  }
}

void EachDataElement(std::string_view folder, const std::function<void(const DataElement&)>& visit) {
  AssetStore& store = Single<AssetStore>();
  for (const std::string& name : store.FilesBelow(folder)) {
    const std::unique_ptr<XmlFile> file = store.Open(name);
    // A file that doesn't open is left out; the others are still visited.
    if (!file) continue;
    for (const DataElement& element : DataElement(*file, file->Root()).Children()) visit(element);
  }
}

}  // namespace Engine
