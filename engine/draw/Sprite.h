#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/draw/Picture.h"
#include "engine/reflect/Type.h"

namespace Engine {

struct Borders {
  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;

  bool operator==(const Borders&) const = default;
  bool None() const { return *this == Borders{}; }
};

// One of the things that a sprite shows, lowest first. Lengths are in units of the design.
struct SpriteLayer {
  enum class Kind { Shape, Icon, Emoji, Letters };

  Kind kind = Kind::Shape;
  std::string text;  // the icon's name, the emoji or the letters
  Color color = Color::White();
  Color endColor = Color::White();  // at the bottom
  Borders inset;                    // from the sprite's edges; below 0 it reaches beyond them
  float radius = 0;                 // of the corners
  float line = 0;                   // above 0: an outline of this thickness, else all is filled
  float blur = 0;                   // how far the edge fades to both sides
};

// What the look is made of: an icon, a flag, a shape, a picture, or several of them on top of each other. The files of
// assets/sprites/ say what each name looks like (assets/sprites/README.md); nobody draws pixels by hand. It is drawn
// anew for each size, so that it is always sharp.
class Sprite final : public Anchored {
 public:
  // A picture at run time. Whoever makes the sprite owns it; components refer to it by Ref.
  explicit Sprite(Ptr<Engine::Texture> texture);

  const std::string& Name() const { return _name; }
  // Its natural size in units of the design.
  Vector2 Size() const { return _size; }
  // Edges that keep their thickness when the sprite is stretched. None for icons and pictures.
  const Borders& Border() const { return _border; }
  // Borders that grow with the sprite instead: ends of a pill, circles.
  bool IsRound() const { return _round; }
  bool HasGradient() const { return _hasGradient; }
  // Icons and flags are never distorted.
  bool KeepsAspect() const { return _keepsAspect; }
  // How far shadows and glows reach beyond its place.
  const Borders& Overhang() const { return _overhang; }

  // None when it is made of layers. Its file is read when somebody first asks.
  const Ptr<Engine::Texture>& Texture() const;
  const std::vector<SpriteLayer>& Layers() const { return _layers; }

 private:
  friend class SpriteShelf;
  Sprite() = default;

  std::string _name;
  mutable std::string _file;  // of a picture that nobody has asked for yet
  mutable Ptr<Engine::Texture> _texture;
  Vector2 _size;
  Borders _border;
  Borders _overhang;
  bool _round = false;
  bool _hasGradient = false;
  bool _keepsAspect = false;
  std::vector<SpriteLayer> _layers;
};

// Null, and one line in the log, when no file names it. An empty name is quietly null. Beside the names of the files:
//   icon/flight_takeoff   any icon of the icon font
//   flag/FR               the flag of a country by its two letters
//   emoji/😀
Sprite* FindSprite(std::string_view name);
bool HasSprite(std::string_view name);
std::vector<std::string> SpriteNames();  // of the files

// In layouts and data assets a sprite is its name.
template <>
struct TextForm<Ref<Sprite>> {
  static bool Read(std::string_view text, Ref<Sprite>& sprite);
  static std::string Write(const Ref<Sprite>& sprite) { return sprite ? sprite->Name() : std::string(); }
};

}  // namespace Engine
