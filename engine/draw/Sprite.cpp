/*
 * Keeps sprites by name and builds them from data elements or on demand. The SpriteShelf reads the
 * elements when it is constructed; later FindSprite and HasSprite look a name up among the
 * sprites, then among the symbols, and at last try to make an icon, flag or emoji. Both ways of
 * building end in Keep, where Measure derives borders, overhang and flags from the layers before
 * the sprite is stored. Sprites of picture files read their file on the first call of Texture, and
 * those from MakeSprite don't reach the shelf.
 */
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <memory>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/draw/DataFiles.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Layers.h"
#include "engine/draw/RunTimeSprites.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

constexpr Vector2 IconSize{48, 48};
constexpr Vector2 FlagSize{64, 46};
// Marks a radius as round. Measure must leave it out of its sums, or the borders would be
// infinite.
constexpr float Round = std::numeric_limits<float>::infinity();
constexpr const char* PictureFolder = "assets/pictures/";
constexpr char32_t RegionalA = 0x1F1E6;

// Flags are emoji made of two regional letters. FR gives U+1F1EB and U+1F1F7, as F is 5 and R is
// 17 places after A; whatever isn't a letter from A to Z is dropped.
std::string FlagOf(std::string_view country) {
  std::string letters;
  for (const char letter : ToUpper(country)) {
    if (letter >= 'A' && letter <= 'Z') letters += FromCodePoint(RegionalA + static_cast<char32_t>(letter - 'A'));
  }
  return letters;
}

}  // namespace

// Every sprite of assets/sprites/, and those that are made when they are first named.
class SpriteShelf {
 public:
  SpriteShelf() {
    EachDataElement("sprites", [this](const DataElement& element) { Add(element); });
  }

  // A symbol is looked up again under the name it stands for, so it may lead to a name that Make
  // still has to build.
  Sprite* Find(std::string_view name) {
    if (const auto* found = _sprites.Find(name)) return found->get();
    const std::string* symbol = _symbols.Find(name);
    return symbol ? Find(*symbol) : Make(name);
  }

  void ComplainOnce(std::string_view name) {
    if (_complaints.Set(std::string(name), true)) LogError(Format("There is no sprite \"{0}\"", name));
  }

  const OrderedMap<std::string, std::unique_ptr<Sprite>>& All() const { return _sprites; }

  static void SetBorder(Sprite& sprite, const Borders& border) { sprite._border = border; }

  void AddCharacter(const std::string& character, std::string_view name) {
    _symbols.Set(character, std::string(name));
    _hasCharacters = true;
  }
  // The first byte of a longer character in UTF-8 starts with as many 1 bits as the character has
  // bytes: 0xE2 is 11100010, so 3 bytes. The result is a view into the given text. Until
  // AddCharacter was called once, the lookup is skipped.
  std::string_view CharacterAt(std::string_view text) const {
    if (!_hasCharacters || text.empty()) return {};
    const std::string_view character = text.substr(0, std::countl_one(static_cast<unsigned char>(text[0])));
    return _symbols.Find(std::string(character)) ? character : std::string_view();
  }

 private:
  Sprite* Keep(std::string_view name, std::unique_ptr<Sprite> sprite) {
    sprite->_name = name;
    Measure(*sprite);
    Sprite* const kept = sprite.get();
    _sprites.Set(kept->_name, std::move(sprite));
    return kept;
  }

  // Splits icon/flight_takeoff into the kind icon and the text flight_takeoff. When the fonts have
  // nothing for it the result is null and nothing is kept, so the next call asks them again.
  Sprite* Make(std::string_view name) {
    const std::size_t slash = name.find('/');
    if (slash == std::string_view::npos) return nullptr;
    const std::string_view kind = name.substr(0, slash);
    SpriteLayer layer;
    layer.text = name.substr(slash + 1);
    if (kind == "icon") {
      layer.kind = SpriteLayer::Kind::Icon;
      if (!TheFonts().Icon(layer.text)) return nullptr;
    } else if (kind == "flag" || kind == "emoji") {
      layer.kind = SpriteLayer::Kind::Emoji;
      if (kind == "flag") layer.text = FlagOf(layer.text);
      if (TheFonts().EmojiPicture(layer.text).Empty()) return nullptr;
    } else {
      return nullptr;
    }
    std::unique_ptr<Sprite> sprite(new Sprite);
    sprite->_size = kind == "flag" ? FlagSize : IconSize;
    sprite->_layers.push_back(std::move(layer));
    return Keep(name, std::move(sprite));
  }

  // A sprite of one icon, flag... may have that layer's attributes itself.
  void Add(const DataElement& element) {
    const std::string name = element.Text("name");
    if (element.Name() != "sprite" || name.empty()) return element.Complain("Not a sprite with a name");
    element.Expect(
        {"name", "size", "border", "picture", "icon", "flag", "emoji", "letters", "color", "inset", "symbols"});
    for (const std::string& symbol : SplitWords(element.Text("symbols"))) _symbols.Set(symbol, name);

    std::unique_ptr<Sprite> sprite(new Sprite);
    if (element.Has("picture")) sprite->_file = PictureFolder + element.Text("picture");
    for (const char* kind : {"icon", "flag", "emoji", "letters"}) {
      if (element.Has(kind)) AddLayer(*sprite, element, kind, element.Text(kind));
    }
    for (const DataElement& layer : element.Children()) {
      layer.Expect({"name", "color", "endColor", "radius", "line", "blur", "inset", "down"});
      AddLayer(*sprite, layer, layer.Name(), layer.Text("name"));
    }
    if (sprite->_file.empty() && sprite->_layers.empty()) return element.Complain("The sprite shows nothing");

    // One number serves for both directions: 48 gives 48 by 48, and 64 46 gives 64 by 46. Without
    // one, Measure gives a layered sprite the size of an icon.
    const std::vector<float> size = element.Numbers("size");
    if (!size.empty()) sprite->_size = {size.front(), size.back()};
    if (size.empty() && !sprite->_file.empty()) element.Complain("A picture needs its size");
    sprite->_border = BordersOf(element, "border");
    Keep(name, std::move(sprite));
  }

  static void AddLayer(Sprite& sprite, const DataElement& element, std::string_view kind, std::string text) {
    SpriteLayer layer;
    layer.text = std::move(text);
    if (kind == "icon") {
      layer.kind = SpriteLayer::Kind::Icon;
      if (!TheFonts().Icon(layer.text)) element.Complain(Format("There is no icon \"{0}\"", layer.text));
    } else if (kind == "flag" || kind == "emoji") {
      layer.kind = SpriteLayer::Kind::Emoji;
      if (kind == "flag") layer.text = FlagOf(layer.text);
    } else if (kind == "letters") {
      layer.kind = SpriteLayer::Kind::Letters;
    } else if (kind != "shape") {
      return element.Complain(Format("<{0}> is no part of a sprite", kind));
    }
    if (element.Has("color")) layer.color = element.ColorOf("color");
    layer.endColor = element.Has("endColor") ? element.ColorOf("endColor") : layer.color;
    layer.radius = element.Text("radius") == "round" ? Round : element.Number("radius");
    layer.line = element.Number("line");
    layer.blur = element.Number("blur");
    layer.inset = BordersOf(element, "inset");
    // Moves the layer without changing its height: with insets of 0 and down 4 the top becomes 4
    // and the bottom -4, so it reaches 4 units below the sprite.
    const float down = element.Number("down");
    layer.inset.top += down;
    layer.inset.bottom -= down;
    sprite._layers.push_back(std::move(layer));
  }

  // "all", "sides ends" or "left top right bottom".
  static Borders BordersOf(const DataElement& element, const char* attribute) {
    const std::vector<float> n = element.Numbers(attribute);
    if (n.empty()) return {};
    // One number is both front and back. Of 8 12 the sides get 8, top and bottom 12.
    if (n.size() < 4) return {n.front(), n.back(), n.front(), n.back()};
    return {n[0], n[1], n[2], n[3]};
  }

  // What follows from the layers.
  static void Measure(Sprite& sprite) {
    if (sprite._layers.empty()) return;
    const auto drawn = [](const SpriteLayer& layer) { return layer.kind != SpriteLayer::Kind::Shape; };
    sprite._keepsAspect = std::any_of(sprite._layers.begin(), sprite._layers.end(), drawn);
    if (sprite._size == Vector2{}) sprite._size = IconSize;

    Borders border;
    for (const SpriteLayer& layer : sprite._layers) {
      const float reach = SoftReach(layer);
      sprite._round |= layer.radius == Round;
      sprite._hasGradient |= layer.endColor != layer.color;
      const float thickness = (layer.radius == Round ? 0 : layer.radius) + layer.line + reach;
      const auto widen = [thickness, reach](float& side, float& over, float inset) {
        side = std::max(side, inset + thickness);
        over = std::max(over, reach - inset);
      };
      widen(border.left, sprite._overhang.left, layer.inset.left);
      widen(border.top, sprite._overhang.top, layer.inset.top);
      widen(border.right, sprite._overhang.right, layer.inset.right);
      widen(border.bottom, sprite._overhang.bottom, layer.inset.bottom);
    }
    // A border from the data file wins, and sprites that keep their aspect get none derived.
    if (!sprite._keepsAspect && sprite._border.None()) sprite._border = border;
  }

  OrderedMap<std::string, std::unique_ptr<Sprite>> _sprites;
  OrderedMap<std::string, std::string> _symbols;  // and the sprites that they stand for
  OrderedMap<std::string, bool> _complaints;
  bool _hasCharacters = false;  // among the symbols
};

// Members are initialised in the order of their declaration, so _texture is already filled when
// _size reads it; the parameter has been moved from by then.
Sprite::Sprite(Ptr<Engine::Texture> texture)
    : _texture(std::move(texture)), _size(_texture ? _texture->Size() : Vector2{}) {}

const Ptr<Texture>& Sprite::Texture() const {
  if (!_file.empty()) {
    std::optional<Picture> picture = Picture::Load(_file);
    if (!picture) LogError("Unreadable picture " + _file);
    _texture = Make<Engine::Texture>(picture ? std::move(*picture) : Picture(1, 1));
    // Also after a failure, so that a broken file is read and logged once; from then on a
    // transparent picture of one texel takes its place.
    _file.clear();
  }
  return _texture;
}

std::unique_ptr<Sprite> MakeSprite(Ptr<Texture> texture, const Borders& border) {
  auto sprite = std::make_unique<Sprite>(std::move(texture));
  SpriteShelf::SetBorder(*sprite, border);
  return sprite;
}

// A sprite of layers is drawn anew at each call and not kept here: 48 by 48 units become 72 by 72
// dots.
Ptr<Texture> TextureOf(const Sprite& sprite) {
  constexpr float DotsAUnit = 1.5f;
  if (sprite.Texture()) return sprite.Texture();
  const Vector2 dots = sprite.Size() * DotsAUnit;
  return Make<Texture>(DrawLayers(sprite, static_cast<int>(dots.x), static_cast<int>(dots.y), DotsAUnit));
}

void SetSpriteOfCharacter(char32_t character, std::string_view name) {
  Single<SpriteShelf>().AddCharacter(FromCodePoint(character), name);
}
std::string_view CharacterWithSprite(std::string_view text) { return Single<SpriteShelf>().CharacterAt(text); }

Sprite* FindSprite(std::string_view name) {
  if (name.empty()) return nullptr;
  SpriteShelf& shelf = Single<SpriteShelf>();
  Sprite* const sprite = shelf.Find(name);
  if (!sprite) shelf.ComplainOnce(name);
  return sprite;
}

// Logs no missing sprite, but may make the sprite and leave it on the shelf.
bool HasSprite(std::string_view name) { return Single<SpriteShelf>().Find(name) != nullptr; }

std::vector<std::string> SpriteNames() {
  std::vector<std::string> names;
  for (const auto& [name, sprite] : Single<SpriteShelf>().All()) names.push_back(name);
  return names;
}

bool TextForm<Ref<Sprite>>::Read(std::string_view text, Ref<Sprite>& sprite) {
  // An unknown name leaves the reference as it was and returns false; an empty one clears it and
  // counts as read.
  Sprite* const found = FindSprite(text);
  if (found || text.empty()) sprite = found;
  return found || text.empty();
}

}  // namespace Engine
