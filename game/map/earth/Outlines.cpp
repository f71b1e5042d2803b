/*
 * Turns outlines into a run of bytes and back, and finds where a place lies in a picture.
 * WalkOutlines names the fields once and works with either the writer or the reader, which offer
 * the same Bytes and Count, so the two directions can't drift apart. Values are copied as they lie
 * in memory: a change to the field types or their order makes files written earlier unreadable.
 */
#include "game/map/earth/Outlines.h"

#include <cstdint>
#include <cstring>
#include <stdexcept>

// Texels count downwards from the north: over the whole world, latitude 90 gives 0 and -90 gives
// 1.
Engine::Vector2 EarthTiles::TexelOf(Engine::Vector2 place, const Engine::Rectangle& area) {
  return {Engine::InverseLerp(area.x, area.Right(), place.x), Engine::InverseLerp(area.Bottom(), area.y, place.y)};
}

namespace {

struct OutlinesWriter {
  std::string file;

  void Bytes(const void* bytes, std::size_t count) { file.append(static_cast<const char*>(bytes), count); }
  void Count(const auto& list) {
    const auto count = static_cast<std::uint32_t>(list.size());
    Bytes(&count, sizeof count);
  }
};

struct OutlinesReader {
  std::string_view rest;

  void Need(std::size_t count) const {
    if (count > rest.size()) throw std::runtime_error("The outlines are cut short");
  }
  void Bytes(void* bytes, std::size_t count) {
    Need(count);
    if (count > 0) std::memcpy(bytes, rest.data(), count);
    rest.remove_prefix(count);
  }
  void Count(auto& list) {
    std::uint32_t count = 0;
    Bytes(&count, sizeof count);
    // Each item takes at least a byte, so a count beyond the remaining bytes is refused before it
    // can claim memory.
    Need(count);
    list.resize(count);
  }
};

// The file's order, said once for both directions.
void WalkOutlines(auto& outlines, auto& file) {
  const auto list = [&](auto& items) {
    file.Count(items);
    file.Bytes(items.data(), items.size() * sizeof(items[0]));
  };
  for (auto* meshes : {&outlines.land, &outlines.lakes}) {
    for (auto& mesh : *meshes) {
      list(mesh.places);
      list(mesh.texels);
      list(mesh.indexes);
    }
  }
  for (auto* stretches : {&outlines.coasts, &outlines.borders}) {
    file.Count(*stretches);
    for (auto& stretch : *stretches) {
      file.Bytes(&stretch.bounds, sizeof stretch.bounds);
      list(stretch.points);
    }
  }
}

}  // namespace

std::string Outlines::Write() const {
  OutlinesWriter writer;
  WalkOutlines(*this, writer);
  return std::move(writer.file);
}

Outlines Outlines::Read(std::string_view file) {
  Outlines outlines;
  OutlinesReader reader{file};
  WalkOutlines(outlines, reader);
  return outlines;
}
