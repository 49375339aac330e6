/*
 * Decodes a sound file in memory into 16-bit samples. libsndfile reads through callbacks on a
 * Bytes cursor that lives on Decode's stack; the cursor is declared before the file, so it is
 * still there when the file is closed. The samples are gathered piece by piece, and Resize limits
 * how many there can be.
 */
#include "engine/audio/SoundData.h"

#include <sndfile.h>

#include <cstring>
#include <memory>
#include <stdexcept>

namespace engine {
namespace {

struct Bytes {
  std::string_view all;
  sf_count_t place = 0;

  sf_count_t Seek(sf_count_t offset, int from) {
    const auto length = static_cast<sf_count_t>(all.size());
    // SEEK_SET adds nothing. In 100 bytes, -10 from SEEK_END gives 90; a result outside 0 to 100
    // is refused and the place stays as it was.
    const sf_count_t wanted = offset + (from == SEEK_CUR ? place : from == SEEK_END ? length : 0);
    if (wanted < 0 || wanted > length) return -1;
    return place = wanted;
  }
  sf_count_t Read(void* to, sf_count_t count) {
    count = std::min(count, static_cast<sf_count_t>(all.size()) - place);
    std::memcpy(to, all.data() + place, count);
    place += count;
    return count;
  }
};

Bytes& Of(void* bytes) {
  return *static_cast<Bytes*>(bytes);
}

}  // namespace

SoundData SoundData::Decode(std::string_view all) {
  Bytes bytes{all};
  SF_VIRTUAL_IO reading{};
  reading.get_filelen = [](void* of) { return static_cast<sf_count_t>(Of(of).all.size()); };
  reading.seek = [](sf_count_t offset, int from, void* of) { return Of(of).Seek(offset, from); };
  reading.read = [](void* to, sf_count_t count, void* of) { return Of(of).Read(to, count); };
  reading.tell = [](void* of) { return Of(of).place; };

  SF_INFO info{};
  const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&reading, SFM_READ, &info, &bytes),
                                                         sf_close);
  if (!file) throw std::runtime_error(sf_strerror(nullptr));
  if (info.channels > 2) throw std::runtime_error("more than two channels");
  // Decoded values beyond full scale stay at the limit instead of wrapping round to the opposite
  // sign.
  sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);

  // In pieces: the length that the file tells may be wrong.
  SoundData sound{info.channels, info.samplerate, {}};
  constexpr size_t piece = 1 << 16;
  for (size_t length = 0;;) {
    sound.Resize(length + piece);
    // Counts single samples, not pairs: a full piece of stereo is 32768 pairs. Fewer than a piece
    // means the end.
    const sf_count_t count = sf_read_short(file.get(), &sound.samples[length], piece);
    length += count;
    if (count == piece) continue;
    sound.samples.resize(length);
    sound.samples.shrink_to_fit();
    return sound;
  }
}

void SoundData::Resize(size_t count) {
  // 67,108,864 samples, about 761 seconds of stereo at 44100 a second. Tested before the memory is
  // taken.
  constexpr size_t most = 64 << 20;
  if (count > most) throw std::runtime_error("the sound is too long");
  samples.resize(count);
}

}  // namespace engine
