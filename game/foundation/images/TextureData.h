/*
 * Finds named textures in a plain vector by linear search, which suits short lists.
 */
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "game/foundation/Engine.h"

namespace Helper {

struct TextureData {
  std::string name;
  Ptr<Engine::Texture> texture;
  bool resized = false;
};

}  // namespace Helper

namespace Extensions {

// The first of that name, or null.
inline const Helper::TextureData* GetElement(const std::vector<Helper::TextureData>& datas, std::string_view name) {
  const auto found = std::ranges::find(datas, name, &Helper::TextureData::name);
  // Points into the caller's vector, so it is valid only until that vector reallocates, drops the
  // element or is destroyed.
  return found == datas.end() ? nullptr : &*found;
}
inline bool Contains(const std::vector<Helper::TextureData>& datas, std::string_view name) {
  return GetElement(datas, name) != nullptr;
}

}  // namespace Extensions
