#pragma once

#include <vector>

#include "game/map/earth/EarthFiles.h"
#include "game/world/WorldCoordinate.h"

// The layers of the flat earth. Each shows the whole world in its rectangle, at any size.
class FlatEarthLayer : public EarthGraphic {
 public:
  FIELDS(FlatEarthLayer, EarthGraphic)

 protected:
  // On a canvas whose units are degrees, x east and y north; `seen` is the part of the world that is in sight.
  virtual void DrawDegrees(Engine::Canvas& canvas, const Rectangle& seen) const = 0;

 private:
  void Draw(Engine::Canvas& canvas, Vector2 size) const final;
};

// The close view: the sea, and the land inside its outlines. It is opaque, and its alpha fades the picture above it:
// layers that each were half clear would show through each other.
class VectorMap final : public FlatEarthLayer {
 public:
  FIELDS(VectorMap, FlatEarthLayer, _landColor, _seaColor)

 protected:
  void OnCreated() override;
  void OnDisabled() override;
  void DrawDegrees(Engine::Canvas& canvas, const Rectangle& seen) const override;

 private:
  void KeepTiles(std::vector<std::string> inSight, std::size_t spare) const;

  // They take the place of the pictures where those would blur.
  Color _landColor;
  Color _seaColor;
  mutable std::vector<std::string> _tiles;  // that were drawn, the latest first
};

// The whole world in one picture.
class WorldPicture final : public FlatEarthLayer {
 public:
  const std::string& Picture() const { return _picture; }
  void SetPicture(const std::string& name) { ChangeLook(_picture, name); }

  FIELDS(WorldPicture, FlatEarthLayer, _vectorMap)

 protected:
  void DrawDegrees(Engine::Canvas& canvas, const Rectangle& seen) const override;

 private:
  Ref<VectorMap> _vectorMap;  // below it, if there is one
  std::string _picture = EarthFiles::HalvedDay;
  mutable bool _hasFadedOut = false;
};

// Coasts and borders.
class VectorMapDetails final : public FlatEarthLayer {
 public:
  const std::string& OutlineSet() const { return _outlines; }
  void SetOutlineSet(const std::string& name) { ChangeLook(_outlines, name); }

  FIELDS(VectorMapDetails, FlatEarthLayer, _coastColor, _coastWidth, _borderColor, _borderWidth)

 protected:
  void DrawDegrees(Engine::Canvas& canvas, const Rectangle& seen) const override;

 private:
  Color _coastColor;
  float _coastWidth = 1;
  Color _borderColor;
  float _borderWidth = 1;
  std::string _outlines = EarthFiles::DefaultOutlines;
  mutable std::vector<Vector2> _pairs;
};

// Darkens where the sun has set, and lights the cities there. At depth 0 it lies under the ground.
class NightShade final : public FlatEarthLayer {
 public:
  const WorldCoordinate& Sun() const { return _sun; }  // the place right under it
  void SetSun(const WorldCoordinate& sun) { ChangeLook(_sun, sun); }

 protected:
  void OnCreated() override;
  void DrawDegrees(Engine::Canvas& canvas, const Rectangle& seen) const override;

 private:
  WorldCoordinate _sun;
};
