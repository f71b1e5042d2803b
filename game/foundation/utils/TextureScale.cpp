/*
 * Resamples a texture by mapping each new texel back into the old picture and blending the four
 * texels there, first along x, then along y. The result grows in a separate picture, as the old
 * one is read until the end. An empty picture is left as it is.
 */
#include "game/foundation/utils/TextureScale.h"

#include <algorithm>

void TextureScale::Bilinear(Engine::Texture& tex, int newWidth, int newHeight) {
  using Engine::LerpUnclamped;
  const Engine::Picture& source = tex.Content();
  if (source.Empty()) return;
  Engine::Picture scaled(newWidth, newHeight);
  const int right = source.Width() - 1;
  const int bottom = source.Height() - 1;
  const float ratioX = static_cast<float>(right) / static_cast<float>(newWidth);
  const float ratioY = static_cast<float>(bottom) / static_cast<float>(newHeight);

  for (int y = 0; y < newHeight; ++y) {
    const float sourceY = static_cast<float>(y) * ratioY;
    const int top = static_cast<int>(sourceY);
    // Stays on the last row when there is none below, as in a picture one texel high.
    const int below = std::min(top + 1, bottom);
    for (int x = 0; x < newWidth; ++x) {
      // From width 4 to 8 the ratio is 3 / 8, so x = 3 reads at 1.125: column 1 with an eighth of
      // column 2.
      const float sourceX = static_cast<float>(x) * ratioX;
      const int left = static_cast<int>(sourceX);
      const int beside = std::min(left + 1, right);
      const float partX = sourceX - static_cast<float>(left);
      scaled.Set(x, y,
                 LerpUnclamped(LerpUnclamped(source.At(left, top), source.At(beside, top), partX),
                               LerpUnclamped(source.At(left, below), source.At(beside, below), partX),
                               sourceY - static_cast<float>(top)));
    }
  }
  tex.SetContent(std::move(scaled));
}
