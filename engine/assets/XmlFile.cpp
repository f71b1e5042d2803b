#include "engine/assets/XmlFile.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"

namespace Engine {

XmlFile::XmlFile(Path path, std::string text) : _path(std::move(path)), _text(std::move(text)) {
  const pugi::xml_parse_result result = _document.load_buffer(_text.data(), _text.size());
  if (result) return;
  ComplainAt(result.offset, result.description());
  _document.reset();
}

void XmlFile::Complain(pugi::xml_node node, std::string_view what) const { ComplainAt(node.offset_debug(), what); }

void XmlFile::ComplainAt(std::ptrdiff_t offset, std::string_view what) const {
  const auto place = _text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(_text));
  const std::string line = std::to_string(1 + std::count(_text.begin(), place, '\n')) + ": " + std::string(what);
  if (_complaints.insert(line).second) LogError(_path.generic_string() + ":" + line);
}

}  // namespace Engine
