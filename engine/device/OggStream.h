#pragma once

#include <memory>

#include "engine/base/Files.h"

struct OggVorbis_File;
struct _SDL_AudioStream;

namespace Engine {

// An Ogg Vorbis file that is decoded as it is played, in the form that the open mixer wants.
class OggStream {
 public:
  static std::unique_ptr<OggStream> Open(const Path& file, bool loops);  // null when it is no such file
  ~OggStream();

  int Milliseconds() const { return _milliseconds; }
  // Beyond its end the samples stay as they are. For the mixer's thread.
  void Read(void* samples, int bytes);

 private:
  OggStream(std::unique_ptr<OggVorbis_File> file, bool loops);
  bool DecodeMore();

  std::unique_ptr<OggVorbis_File> _file;
  _SDL_AudioStream* _converter;
  int _milliseconds;
  bool _loops;
};

}  // namespace Engine
