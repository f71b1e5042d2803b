/*
 * Reads the earth's pictures and outlines on demand and keeps them by name. Need is the centre:
 * the first request for a name makes an entry and starts Read, and Store fills the entry in when
 * the reading ends, well or badly. An entry stays in _files as long as its file is on its way,
 * which Store relies on. Graphics ask again whenever they draw, and Arrivals makes them draw anew.
 */
#include "game/map/earth/EarthFiles.h"

#include <cstring>
#include <stdexcept>

#include "engine/base/Files.h"

namespace {

constexpr const char* EarthFolder = "assets/map/earth/";
constexpr float HalvedDayIsSharpBelow = 7;  // dots a degree

bool ReadsWhenDrawn() { return Engine::Scheduler::Current().WaitsForJobs(); }

// Recolours a grey picture by way of a table with one lamp colour for each of the 256 greys, so
// that the blending is done 256 times and not once a texel.
void LightLamps(Engine::Picture& grey) {
  constexpr Color Dim = Color::FromRgba(0xFF9A3CFF), Bright = Color::FromRgba(0xFFEFC4FF);
  Engine::Picture lamps(256, 1);
  for (int i = 0; i < lamps.Width(); ++i) {
    const float brightness = static_cast<float>(i) / 255;
    // The 1.1 makes lamps opaque a little before full brightness: 232 / 255 * 1.1 is just above 1.
    lamps.Set(i, 0, Lerp(Dim, Bright, brightness).WithAlpha(1.1f * brightness));
  }
  const std::uint8_t* const lamp = lamps.Texel(0, 0);
  std::uint8_t* texel = grey.Texel(0, 0);
  for (const std::uint8_t* end = texel + grey.Bytes().size(); texel != end; texel += 4) {
    // A texel has four bytes, and in a grey picture the first tells its brightness. A value of 128
    // takes the four bytes from 512 on in the table.
    std::memcpy(texel, lamp + 4 * texel[0], 4);
  }
}

}  // namespace

bool EarthFiles::Exists(const std::string& name) { return std::filesystem::exists(EarthFolder + name); }

// Uses no member, so it can run on a worker while the entries change. The content is shared
// because its outlines have a single owner and can't be copied; Store's caller moves them out.
std::shared_ptr<EarthFiles::Content> EarthFiles::Read(const std::string& name) {
  const std::string file = Engine::ReadFile(EarthFolder + name).value_or("");
  auto content = std::make_shared<Content>();
  if (!name.ends_with(".jpg")) {
    content->outlines = std::make_unique<Outlines>(Outlines::Read(file));
    return content;
  }
  std::optional<Engine::Picture> picture = Engine::Picture::Decode(file);
  // The exception ends in Need's error handler, which stores empty content.
  if (!picture) throw std::runtime_error("It is no picture");
  if (name == Lights) LightLamps(*picture);
  content->picture = std::move(*picture);
  return content;
}

EarthFiles::File& EarthFiles::Need(const std::string& name) {
  const auto [entry, isNew] = _files.try_emplace(name);
  File& file = entry->second;
  // Also takes back an earlier Forget. It must be set before the reading starts: Store erases
  // unwanted entries, and `file` would then refer to nothing.
  file.isWanted = true;
  // A file that failed keeps its empty entry, so it isn't read and logged again at each drawing.
  if (!isNew) return file;
  // Counted before subscribing, because without a worker Store may count down within the Subscribe
  // below.
  _onTheirWay.SetValue(_onTheirWay.Value() + 1);
  const auto read = [name] { return Read(name); };
  const Observable<std::shared_ptr<Content>> reading =
      ReadsWhenDrawn() ? Just(Unit()) | Map(read) : Engine::OnWorker(read);
  reading | Subscribe(
                _lifetime, [this, name](const std::shared_ptr<Content>& content) { Store(name, std::move(*content)); },
                [this, name](const std::exception_ptr& error) {
                  LogException(error, "The earth's " + name + " can't be read");
                  Store(name, {});
                });
  return file;
}

void EarthFiles::Store(const std::string& name, Content content) {
  File& file = _files.at(name);
  if (!content.picture.Empty()) file.picture = Make<Engine::Texture>(std::move(content.picture));
  file.outlines = std::move(content.outlines);
  file.isOnItsWay = false;
  // From here on `file` may be gone.
  if (!file.isWanted) _files.erase(name);
  _onTheirWay.SetValue(_onTheirWay.Value() - 1);
  // Where files are read as they are drawn, the one who asked gets the file from the same call and
  // needs no notice.
  if (!ReadsWhenDrawn()) _arrivals.Next();
}

const Outlines* EarthFiles::OutlinesAt(const std::string& set, int level) {
  // A coarser one stands in until it is there.
  const Outlines* outlines = Need(Outlines::FileOf(set, level)).outlines.get();
  // Asks for ever coarser levels until one is there, which also starts reading them. Null means
  // that not even level 0 is. The level must not be negative, as the descent stops at 0.
  return outlines || level == 0 ? outlines : OutlinesAt(set, level - 1);
}

// Starts no reading, unlike Picture.
const Engine::Texture* EarthFiles::PictureIfThere(const std::string& name) const {
  const auto found = _files.find(name);
  return found == _files.end() ? nullptr : found->second.picture.Get();
}

Observable<Unit> EarthFiles::Load(const std::string& name) {
  if (ReadsWhenDrawn() || !Need(name).isOnItsWay) return Timer(Frames(1)) | Map([] { return Unit(); });
  // An arrival may be that of another file, hence the check. If this one was forgotten on its way,
  // Need asks for it anew and the wait goes on.
  return Arrivals() | Where([this, name] { return !Need(name).isOnItsWay; }) | Take(1);
}

Observable<Unit> EarthFiles::WhenIdle() const {
  return _onTheirWay | Where([](int count) { return count == 0; }) | Take(1) | Map([] { return Unit(); });
}

void EarthFiles::Forget(const std::string& name) {
  const auto found = _files.find(name);
  if (found == _files.end()) return;
  found->second.isWanted = false;
  // One on its way keeps its entry, since Store looks it up; Store then erases it.
  if (!found->second.isOnItsWay) _files.erase(found);
}

void EarthGraphic::OnEnabled() {
  Graphic::OnEnabled();
  // Any arrival causes a redraw, whether or not this graphic uses the file.
  Single<EarthFiles>().Arrivals() | Subscribe(EnabledLifetime(), [this] { SetDrawingDirty(); });
}

Engine::MeshLook EarthGraphic::LookOf(const Engine::Texture* world, float dotsADegree) {
  if (!world) return {.color = Color::Clear()};
  // A world 7200 texels wide has 20 for a degree. At 5 dots a degree that is 4 texels a dot and so
  // level 2; at 40 it is 0.5, which is raised to 1 and gives level 0.
  const float texelsADot = world->Size().x / 360 / dotsADegree;
  return {.texture = world, .level = static_cast<int>(std::log2(std::max(texelsADot, 1.f)))};
}

Engine::MeshLook EarthGraphic::DayLook(const std::string& name, float dotsADegree) {
  EarthFiles& files = Single<EarthFiles>();
  // From afar the full picture isn't even asked for, so it needn't be read. Closer up, the halved
  // one fills in as long as the full one is missing.
  const Engine::Texture* day = dotsADegree < HalvedDayIsSharpBelow ? nullptr : files.Picture(name);
  return LookOf(day ? day : files.Picture(EarthFiles::HalvedDay), dotsADegree);
}
