#include "engine/draw/Atlas.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace Engine {
namespace {

constexpr std::size_t FirstPages = 2;  // at the start, where nobody feels the time that one takes
constexpr int EmptyRim = 1;            // around each picture: two of them between neighbours

// What can't be seen takes the colour of its neighbours: where texels are mixed, it would show as a rim.
void SpreadColors(Picture& picture) {
  const int width = picture.Width();
  const int height = picture.Height();
  // Most clear texels have clear neighbours only: what can be seen in the three rows around one, column by column.
  std::vector<std::uint8_t> seen(static_cast<std::size_t>(width) + 2);
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* const above = picture.Texel(0, std::max(0, y - 1));
    const std::uint8_t* const here = picture.Texel(0, y);
    const std::uint8_t* const below = picture.Texel(0, std::min(height - 1, y + 1));
    for (int x = 0; x < width; ++x) seen[x + 1] = above[4 * x + 3] | here[4 * x + 3] | below[4 * x + 3];
    for (int x = 0; x < width; ++x) {
      std::uint8_t* const texel = picture.Texel(x, y);
      if (texel[3] != 0 || (seen[x] | seen[x + 1] | seen[x + 2]) == 0) continue;
      int sum[3] = {};
      int count = 0;
      for (int row = std::max(0, y - 1); row <= std::min(height - 1, y + 1); ++row) {
        for (int column = std::max(0, x - 1); column <= std::min(width - 1, x + 1); ++column) {
          const std::uint8_t* const neighbour = picture.Texel(column, row);
          if (neighbour[3] == 0) continue;
          for (int channel = 0; channel < 3; ++channel) sum[channel] += neighbour[channel];
          ++count;
        }
      }
      for (int channel = 0; count > 0 && channel < 3; ++channel) {
        texel[channel] = static_cast<std::uint8_t>(sum[channel] / count);
      }
    }
  }
}

Picture WithRim(const Picture& picture) {
  Picture result(picture.Width() + 2 * EmptyRim, picture.Height() + 2 * EmptyRim);
  for (int y = 0; y < picture.Height(); ++y) {
    std::copy_n(picture.Texel(0, y), picture.Width() * 4, result.Texel(EmptyRim, y + EmptyRim));
  }
  return result;
}

}  // namespace

#if __has_feature(address_sanitizer)
DriverCall::DriverCall() { __lsan_disable(); }
DriverCall::~DriverCall() { __lsan_enable(); }
#else
DriverCall::DriverCall() = default;
DriverCall::~DriverCall() = default;
#endif

SDL_Texture* NewTexture(SDL_Renderer* renderer, int width, int height) {
  const DriverCall call;
  SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
  if (!texture) {
    LogError(Format("No texture of {0} x {1}: {2}", width, height, SDL_GetError()));
    return nullptr;
  }
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return texture;
}

void Upload(SDL_Texture* texture, int x, int y, Picture picture) {
  const DriverCall call;
  SpreadColors(picture);
  const SDL_Rect place{x, y, picture.Width(), picture.Height()};
  SDL_UpdateTexture(texture, &place, picture.Bytes().data(), picture.Width() * 4);
}

bool Atlas::Place(Page& page, int width, int height, SDL_Point& place) const {
  Shelf* best = nullptr;
  for (Shelf& shelf : page.shelves) {
    const bool fits =
        shelf.height >= height && shelf.height <= height + height / 4 + 4 && shelf.right + width <= PageSize;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    const int top = page.shelves.empty() ? 0 : page.shelves.back().top + page.shelves.back().height;
    if (top + height > PageSize) return false;
    best = &page.shelves.emplace_back(Shelf{top, height, 0});
  }
  place = {best->right, best->top};
  best->right += width;
  return true;
}

Painted Atlas::Add(const Picture& picture) {
  constexpr int Largest = PageSize - 2 * EmptyRim;
  if (picture.Empty()) return {};
  if (picture.Width() > Largest || picture.Height() > Largest) {
    return Add(picture.Resized(std::min(picture.Width(), Largest), std::min(picture.Height(), Largest)));
  }
  Picture withRim = WithRim(picture);
  SDL_Point place{};
  Page* page = nullptr;
  for (Page& candidate : _pages) {
    if (Place(candidate, withRim.Width(), withRim.Height(), place)) {
      page = &candidate;
      break;
    }
  }
  if (!page) {
    const std::size_t next = _pages.size();
    do {
      _pages.push_back({NewTexture(_renderer, PageSize, PageSize), {}});
      Upload(_pages.back().texture, 0, 0, Picture(1, 1));  // or its memory would be made ready when it is first used
    } while (_pages.size() < FirstPages);
    page = &_pages[next];
    Place(*page, withRim.Width(), withRim.Height(), place);
  }
  Upload(page->texture, place.x, place.y, std::move(withRim));

  const auto share = [](int texels) { return static_cast<float>(texels) / PageSize; };
  return {page->texture,
          {share(place.x + EmptyRim), share(place.y + EmptyRim), share(picture.Width()), share(picture.Height())},
          static_cast<float>(picture.Width()),
          static_cast<float>(picture.Height()),
          true};
}

void Atlas::Clear(bool needsAll) {
  if (needsAll) _enough = std::max(_enough, _pages.size());
  for (; _pages.size() > _enough; _pages.pop_back()) SDL_DestroyTexture(_pages.back().texture);
  for (Page& page : _pages) page.shelves.clear();
}

}  // namespace Engine
