#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/map/earth/Outlines.h"

// The pictures and outlines of assets/map/earth/, read on workers: Single<EarthFiles>(). Where frames wait for workers,
// as in tests and roads, few of them are drawn: there a file is read when it is first drawn, and not before.
class EarthFiles {
 public:
  static constexpr const char* Day = "day.jpg";
  static constexpr const char* HalvedDay = "made/day-half.jpg";
  static constexpr const char* Sea = "sea.jpg";
  static constexpr const char* Lights = "lights.jpg";  // comes in the colours of lamps, clear where there are none
  static constexpr const char* DefaultOutlines = "made/outlines";

  static bool Exists(const std::string& name);

  // For drawing. Null while it is on its way, and for good when it can't be read, which is logged.
  const Engine::Texture* Picture(const std::string& name) { return Need(name).picture.Get(); }
  const Outlines* OutlinesAt(const std::string& set, int level);
  const Engine::Texture* PictureIfThere(const std::string& name) const;

  // Begins at once. One value on a later frame, when it is there or has failed.
  Observable<Unit> Load(const std::string& name);
  Observable<Unit> WhenIdle() const;  // one value, once nothing is on its way
  Observable<Unit> Arrivals() const { return _arrivals; }
  void Forget(const std::string& name);  // one that is on its way is dropped when it comes, unless asked for again

 private:
  struct Content {
    Engine::Picture picture;
    std::unique_ptr<const Outlines> outlines;
  };
  struct File {
    bool isOnItsWay = true;
    bool isWanted = true;
    Ptr<Engine::Texture> picture;
    std::unique_ptr<const Outlines> outlines;
  };

  static std::shared_ptr<Content> Read(const std::string& name);
  File& Need(const std::string& name);
  void Store(const std::string& name, Content content);

  std::map<std::string, File> _files;
  Property<int> _onTheirWay;
  Subject<Unit> _arrivals;
  Lifetime _lifetime;
};

// What draws the earth from those files.
class EarthGraphic : public Engine::Graphic {
 public:
  FIELDS(EarthGraphic, Engine::Graphic)

 protected:
  EarthGraphic() : Graphic(Draws) {}
  void OnEnabled() override;

  // With the level at which a picture of the world has about one texel for a dot.
  static Engine::MeshLook LookOf(const Engine::Texture* world, float dotsADegree);
  // That picture of the day, or the halved one where it is as sharp.
  static Engine::MeshLook DayLook(const std::string& name, float dotsADegree);
  // From 0 at `from` to 1 at `to`, gently at both ends.
  static float SmoothStep(float from, float to, float value) {
    const float t = Engine::InverseLerp(from, to, value);
    return t * t * (3 - 2 * t);
  }
};
