/*
 * Decodes the pictures and the sound of film files with FFmpeg. A Track opens a file and gives the
 * decoded frames of one stream. For pictures, FilmReader keeps a Track in its Decoder, reads one
 * frame ahead and moves on to the time asked for, then converts that frame to RGBA. ReadSound
 * opens the file again with a Track of its own and converts the whole sound to 16-bit stereo in
 * one go.
 */
#include "engine/audio/FilmReader.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <cmath>
#include <stdexcept>

namespace engine {
namespace {

// Frees what the library gave, through the function that takes the pointer's address.
template <auto Free>
struct Freeing {
  template <class T>
  void operator()(T* thing) const {
    // The library sets only this local pointer to null, which is enough, as the unique_ptr has
    // already let go of it.
    Free(&thing);
  }
};
using File = std::unique_ptr<AVFormatContext, Freeing<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Freeing<avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, Freeing<av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, Freeing<av_packet_free>>;
using Resampler = std::unique_ptr<SwrContext, Freeing<swr_free>>;
// sws_freeContext takes the pointer itself, so Freeing doesn't fit.
struct FreeScaler {
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};

// FFmpeg reports failure as a negative number. Other results pass through, so a count can be
// checked and used in one expression.
int Check(int result, const std::string& what) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw std::runtime_error(what + ": " + reason);
}

File Open(const std::string& path) {
  av_log_set_level(AV_LOG_FATAL);  // what matters is thrown
  AVDictionary* options = nullptr;
  // A playlist would open further files, which may lie anywhere.
  av_dict_set(&options, "format_whitelist", "mp4,webm", 0);
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  AVFormatContext* file = nullptr;
  // With the prefix, a colon in the path isn't taken for the end of a protocol's name.
  const int result = avformat_open_input(&file, ("file:" + path).c_str(), nullptr, &options);
  // The call leaves unused options behind, so they are freed before Check may throw.
  av_dict_free(&options);
  Check(result, path);
  return File(file);
}

// One track of a file, decoded frame by frame.
class Track {
 public:
  // Without a stream when the file has no such track.
  Track(const std::string& path, AVMediaType type) : file_(Open(path)) {
    Check(avformat_find_stream_info(file_.get(), nullptr), path);
    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(file_.get(), type, -1, -1, &decoder, 0);
    // The stream stays null, and callers must test it before they use any method.
    if (index < 0) return;
    // Packets of the other streams are then skipped while reading.
    for (unsigned i = 0; i < file_->nb_streams; ++i)
      if (static_cast<int>(i) != index) file_->streams[i]->discard = AVDISCARD_ALL;
    stream = file_->streams[index];
    codec.reset(avcodec_alloc_context3(decoder));
    Check(avcodec_parameters_to_context(codec.get(), stream->codecpar), path);
    // Must be set before the codec is opened.
    codec->thread_count = 0;  // as many as there are processors
    Check(avcodec_open2(codec.get(), decoder, nullptr), path);
  }

  // False at its end.
  bool Read(AVFrame& frame) {
    // Asks the decoder for a frame first and feeds it a packet only when it has none ready. At the
    // end of the file a null packet makes it give out the frames it still holds back; later calls
    // fetch the rest until AVERROR_EOF.
    for (bool isOver = false;;) {
      const int result = avcodec_receive_frame(codec.get(), &frame);
      if (result >= 0) return true;
      if (result == AVERROR_EOF || isOver) return false;
      // What doesn't decode is left out, as players do.
      isOver = av_read_frame(file_.get(), packet_.get()) < 0;
      if (isOver || packet_->stream_index == stream->index)
        avcodec_send_packet(codec.get(), isOver ? nullptr : packet_.get());
      // Each packet read holds a reference to its data, whichever stream it belongs to.
      av_packet_unref(packet_.get());
    }
  }

  void Rewind() {
    Check(av_seek_frame(file_.get(), stream->index, Start(), AVSEEK_FLAG_BACKWARD),
          "a film can't start over");
    // Otherwise frames from before the jump could still come out.
    avcodec_flush_buffers(codec.get());
  }

  // Seconds since the stream's start, which needn't be 0: timestamp 3000 with start 1000 and a
  // time base of 1/1000 gives 2.
  double TimeOf(const AVFrame& frame) const {
    return static_cast<double>(frame.best_effort_timestamp - Start()) * av_q2d(stream->time_base);
  }
  double FrameRate() const {
    const AVRational rate = av_guess_frame_rate(file_.get(), stream, nullptr);
    return rate.den ? av_q2d(rate) : 0;
  }
  double Length() const {
    return file_->duration == AV_NOPTS_VALUE ? 0 : static_cast<double>(file_->duration) / AV_TIME_BASE;
  }

  AVStream* stream = nullptr;
  Codec codec;

 private:
  int64_t Start() const { return stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time; }

  File file_;
  Packet packet_{av_packet_alloc()};
};

}  // namespace

// Keeps the frame on show and the one after it, as only the next one's time tells how long the
// first lasts.
struct FilmReader::Decoder {
  Track track;
  Frame shown{av_frame_alloc()}, next{av_frame_alloc()};
  bool hasNext = false;
  double time = 0;
  std::unique_ptr<SwsContext, FreeScaler> scaler;

  explicit Decoder(const std::string& path) : track(path, AVMEDIA_TYPE_VIDEO) {}
  Picture Convert(const AVFrame& frame);
};

FilmReader::FilmReader(const std::string& path) : decoder_(std::make_unique<Decoder>(path)) {
  const Track& track = decoder_->track;
  if (!track.stream) throw std::runtime_error(path + ": no pictures in it");
  if (std::max(track.codec->width, track.codec->height) > Picture::largestSide)
    throw std::runtime_error(path + ": its pictures are too large");
  // Read ahead at once, so that a film without a usable picture fails here and not during play.
  decoder_->hasNext = decoder_->track.Read(*decoder_->next);
  if (!decoder_->hasNext) throw std::runtime_error(path + ": no picture decodes");
}

// Stands here because Decoder must be complete where the unique_ptr deletes it.
FilmReader::~FilmReader() = default;

double FilmReader::FrameRate() const {
  return decoder_->track.FrameRate();
}

int64_t FilmReader::FrameCount() const {
  const Track& track = decoder_->track;
  // When the file doesn't state the number, it is estimated: 10 seconds at 25 frames per second
  // make 250.
  return track.stream->nb_frames > 0 ? track.stream->nb_frames : std::llround(track.Length() * FrameRate());
}

std::optional<Picture> FilmReader::Read(double seconds) {
  Decoder& d = *decoder_;
  // Only going back needs a rewind; going forward decodes all that lies between.
  const bool startsOver = seconds < d.time;
  d.time = seconds;
  if (startsOver) {
    d.track.Rewind();
    // An empty shown frame makes the loop below take the first frame, even if its time is later
    // than asked.
    av_frame_unref(d.shown.get());
    d.hasNext = d.track.Read(*d.next);
  }
  bool isNew = false;
  // With frames at 0, 0.04 and 0.08, asking for 0.05 stops with 0.04 shown and 0.08 waiting.
  // Asking for 0.06 next moves nothing and returns none.
  while (d.hasNext && (!d.shown->data[0] || d.track.TimeOf(*d.next) <= seconds)) {
    std::swap(d.shown, d.next);
    d.hasNext = d.track.Read(*d.next);
    isNew = true;
  }
  if (!isNew) return {};
  return d.Convert(*d.shown);
}

Picture FilmReader::Decoder::Convert(const AVFrame& frame) {
  const int width = track.codec->width, height = track.codec->height;
  Picture picture{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
  // The less accurate way converts blocks of pixels: it leaves the last columns, or writes past the end.
  constexpr int way = SWS_BILINEAR | SWS_ACCURATE_RND;
  // The call takes over the old scaler and returns it if it still fits, else frees it and makes
  // another; hence release before reset.
  scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height, AVPixelFormat(frame.format),
                                    width, height, AV_PIX_FMT_RGBA, way, nullptr, nullptr, nullptr));
  if (!scaler) throw std::runtime_error("a film's colours are of an unknown kind");
  const int row = width * 4;
  // Starts at the last row and steps backwards: for 2 by 3 pixels a row has 8 bytes, and rows are
  // written at 16, 8 and 0.
  uint8_t* const top[] = {picture.pixels.data() + size_t(row) * (height - 1)};
  const int down[] = {-row};  // row 0 is the bottom one
  sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, top, down);
  return picture;
}

SoundData FilmReader::ReadSound(const std::string& path) {
  SoundData sound{2, 44100, {}};
  Track track(path, AVMEDIA_TYPE_AUDIO);
  if (!track.stream) return sound;
  // The film's own rate is kept, so only the sample format and channels are converted.
  sound.rate = track.codec->sample_rate;

  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  SwrContext* made = nullptr;
  Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, sound.rate, &track.codec->ch_layout,
                            track.codec->sample_fmt, sound.rate, 0, nullptr),
        path);
  // Owned before swr_init, whose failure throws.
  const Resampler resampler(made);
  Check(swr_init(made), path);
  const int format = track.codec->sample_fmt, channels = track.codec->ch_layout.nb_channels;
  const Frame frame(av_frame_alloc());
  while (track.Read(*frame)) {
    // The resampler was set up for one format and channel count and would misread the planes of
    // any other.
    if (frame->format != format || frame->ch_layout.nb_channels != channels) continue;  // damaged
    const size_t length = sound.samples.size();
    sound.Resize(length + size_t(frame->nb_samples) * 2);
    auto* to = reinterpret_cast<uint8_t*>(&sound.samples[length]);
    const int count = swr_convert(made, &to, frame->nb_samples,
                                  const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
    // Counts are per channel: a frame of 1024 makes room for 2048 values, which is cut to what was
    // really converted.
    sound.samples.resize(length + size_t(Check(count, path)) * 2);
  }
  return sound;
}

}  // namespace engine
