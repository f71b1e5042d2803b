/*
 * Decodes Ogg Vorbis in small pieces and passes them through an SDL audio stream, which converts
 * them to the mixer's format. Read pulls pieces through DecodeMore until enough converted bytes
 * wait. The mixer must be open before Open is called, since its format is asked for once, on
 * construction.
 */
#include "engine/device/OggStream.h"

#include <SDL.h>
#include <SDL_mixer.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

namespace Engine {

std::unique_ptr<OggStream> OggStream::Open(const Path& file, bool loops) {
  auto opened = std::make_unique<OggVorbis_File>();
  if (ov_fopen(file.c_str(), opened.get()) != 0) return nullptr;
  // From here on the destructor clears the decoder, also when there is no converter and null is
  // returned.
  std::unique_ptr<OggStream> stream(new OggStream(std::move(opened), loops));
  return stream->_converter ? std::move(stream) : nullptr;
}

OggStream::OggStream(std::unique_ptr<OggVorbis_File> file, bool loops)
    : _file(std::move(file)), _milliseconds(static_cast<int>(ov_time_total(_file.get(), -1) * 1000)), _loops(loops) {
  int rate = 0, channels = 0;
  Uint16 format = 0;
  Mix_QuerySpec(&rate, &format, &channels);
  const vorbis_info& own = *ov_info(_file.get(), -1);
  _converter = SDL_NewAudioStream(AUDIO_S16LSB, static_cast<Uint8>(own.channels), static_cast<int>(own.rate), format,
                                  static_cast<Uint8>(channels), rate);
}

OggStream::~OggStream() {
  SDL_FreeAudioStream(_converter);
  ov_clear(_file.get());
}

void OggStream::Read(void* samples, int bytes) {
  while (SDL_AudioStreamAvailable(_converter) < bytes && DecodeMore()) continue;
  SDL_AudioStreamGet(_converter, samples, bytes);
}

bool OggStream::DecodeMore() {
  char piece[4096];
  const auto decode = [&] {
    constexpr int littleEndian = 0, bytesASample = 2, isSigned = 1;
    return ov_read(_file.get(), piece, sizeof piece, littleEndian, bytesASample, isSigned, nullptr);
  };
  long length = decode();
  // Zero means the end, a negative length an error. Rewinding is tried once per call, so a looping
  // file without samples ends the loop in Read instead of spinning there.
  if (length == 0 && _loops && ov_pcm_seek(_file.get(), 0) == 0) length = decode();
  return length > 0 && SDL_AudioStreamPut(_converter, piece, static_cast<int>(length)) == 0;
}

}  // namespace Engine
