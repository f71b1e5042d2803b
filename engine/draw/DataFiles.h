#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/XmlFile.h"
#include "engine/base/Geometry.h"

namespace Engine {

// One element of the look's files, whose attributes are too free for a table of fields.
class DataElement {
 public:
  DataElement(const XmlFile& file, pugi::xml_node node) : _file(file), _node(node) {}

  std::string_view Name() const { return _node.name(); }
  bool Has(const char* attribute) const { return !_node.attribute(attribute).empty(); }
  std::string Text(const char* attribute) const { return _node.attribute(attribute).value(); }
  float Number(const char* attribute, float otherwise = 0) const;
  std::vector<float> Numbers(const char* attribute) const;  // "4 8"
  std::vector<DataElement> Children() const;
  // White, and a complaint, when it is none.
  Color ColorOf(const char* attribute) const;

  // Complains about every other attribute: a misspelt one would go unnoticed.
  void Expect(std::initializer_list<std::string_view> attributes) const;

  void Complain(std::string_view what) const { _file.Complain(_node, what); }

 private:
  const XmlFile& _file;
  pugi::xml_node _node;
};

// The elements below the root of each file in that folder of assets/, in order of the file names.
void EachDataElement(std::string_view folder, const std::function<void(const DataElement&)>& visit);

}  // namespace Engine
