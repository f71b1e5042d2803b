#pragma once

#include <set>
#include <string>
#include <string_view>

#include <pugixml.hpp>

#include "engine/base/Files.h"

namespace Engine {

// A file of assets/ that can tell where in it a mistake stands.
class XmlFile {
 public:
  XmlFile(Path path, std::string text);
  XmlFile(const XmlFile&) = delete;
  XmlFile& operator=(const XmlFile&) = delete;

  // Empty when the file is no XML, which is logged.
  pugi::xml_node Root() const { return _document.document_element(); }
  void Complain(pugi::xml_node node, std::string_view what) const;  // once

 private:
  void ComplainAt(std::ptrdiff_t offset, std::string_view what) const;

  Path _path;
  std::string _text;
  pugi::xml_document _document;
  mutable std::set<std::string> _complaints;
};

}  // namespace Engine
