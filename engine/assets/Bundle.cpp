/*
 * Treats the asset files below one folder as a unit that is loaded over several frames, released
 * together and summed up in one hash.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/AssetStore.h"
#include "engine/base/Ciphers.h"
#include "engine/scene/Game.h"

namespace Engine {

std::vector<std::string> Bundle::Names() const { return Single<AssetStore>().FilesBelow(_folder); }

Routine Bundle::Load() const {
  // The names are a parameter because a coroutine keeps its parameters, so the routine doesn't
  // need the Bundle once it has begun.
  return [](std::vector<std::string> names) -> Routine {
    constexpr std::size_t filesAFrame = 8;
    for (std::size_t read = 0; const std::string& name : names) {
      Single<AssetStore>().Find(name);
      // With 20 files it waits after the 8th, 16th and 20th.
      if (++read % filesAFrame == 0 || read == names.size()) co_await Frames(1);
    }
  }(Names());
}

void Bundle::Unload() const {
  for (const std::string& name : Names()) Single<AssetStore>().Release(name);
}

std::string Bundle::Hash() const {
  std::string all;
  // The names come sorted, so the same files give the same hash, and a renamed file changes it.
  for (const std::string& name : Names()) all += name + ToHex(Sha256(Single<AssetStore>().ContentOf(name)));
  return ToHex(Sha256(all));
}

}  // namespace Engine
