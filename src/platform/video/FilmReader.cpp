/*
 * Turns a film file into pictures in RGBA, one for each call of Next. The constructor opens the
 * file, picks its best video stream and opens a decoder for it. Next asks the decoder for a frame
 * and lets Feed give it packets until one comes; the frame is then converted into a picture that
 * is kept between calls, and copied out upside down. All of this state lives in Parts, so two
 * calls must not overlap.
 */
#include "platform/video/FilmReader.h"
#include "platform/video/AvParts.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace Quillmont::Platform {

struct FilmReader::Parts {
    struct Close {
        void operator()(AVFormatContext* context) const { AV(avformat_close_input)(&context); }
    };
    std::unique_ptr<AVFormatContext, Close> file;
    Av::Owned<AVCodecContext> decoder;
    Av::Owned<AVFrame> frame{AV(av_frame_alloc)()};
    Av::Owned<AVFrame> picture; ///< the same in our colours; its rows have room for what is written beyond their ends
    Av::Owned<AVPacket> packet{AV(av_packet_alloc)()};
    Av::Owned<SwsContext> scaler;
    // Belongs to the file and goes with it.
    AVStream* stream = nullptr;
    bool isDrained = false;

    /// Hands the decoder what it wants next.
    void Feed() {
        // Packets of other streams, such as sound, are dropped until one of ours was sent. Each is
        // released before the next read, or its data would pile up.
        while (AV(av_read_frame)(file.get(), packet.get()) >= 0) {
            const bool isOurs = packet->stream_index == stream->index;
            if (isOurs)
                AV(avcodec_send_packet)(decoder.get(), packet.get()); // it tells what is damaged when asked for more
            AV(av_packet_unref)(packet.get());
            if (isOurs) return;
        }
        isDrained = true;
        // A null packet tells the decoder that no more will come, so that it gives out the frames
        // it still holds back.
        AV(avcodec_send_packet)(decoder.get(), nullptr);
    }

    const AVFrame& Picture(int width, int height) {
        if (picture) return *picture;
        Av::Owned<AVFrame> made(AV(av_frame_alloc)());
        made->format = AV_PIX_FMT_RGBA;
        made->width = width;
        made->height = height;
        Av::Check(AV(av_frame_get_buffer)(made.get(), 0), "a picture of the film");
        picture = std::move(made);
        return *picture;
    }
};

FilmReader::FilmReader(const std::string& file) : _parts(std::make_unique<Parts>()) {
    constexpr int LARGEST_SIDE = 4096;
    AV(av_log_set_level)(AV_LOG_QUIET);
    AVFormatContext* opened = nullptr;
    // The prefix keeps a colon in the name from being read as a protocol. A failed open frees the
    // context itself, so the owner takes it only afterwards.
    Av::Check(AV(avformat_open_input)(&opened, ("file:" + file).c_str(), nullptr, nullptr), "the film " + file);
    _parts->file.reset(opened);
    Av::Check(AV(avformat_find_stream_info)(opened, nullptr), "the film " + file);
    const AVCodec* codec = nullptr;
    const int stream =
        Av::Check(AV(av_find_best_stream)(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0), "the film " + file);
    _parts->stream = opened->streams[stream];
    _parts->decoder.reset(AV(avcodec_alloc_context3)(codec));
    Av::Check(AV(avcodec_parameters_to_context)(_parts->decoder.get(), _parts->stream->codecpar), "the film " + file);
    _parts->decoder->thread_count = 2;
    Av::Check(AV(avcodec_open2)(_parts->decoder.get(), codec, nullptr), "the film " + file);
    if (Width() < 1 || Height() < 1 || Width() > LARGEST_SIDE || Height() > LARGEST_SIDE)
        throw Base::Error("the film " + file + " has no size");
}

// Stands here because the owner of Parts can delete it only where the struct is complete.
FilmReader::~FilmReader() = default;

int FilmReader::Width() const { return _parts->decoder->width; }
int FilmReader::Height() const { return _parts->decoder->height; }
std::int64_t FilmReader::FrameCount() const { return _parts->stream->nb_frames; }
double FilmReader::FrameTime() const {
    const AVRational rate = _parts->stream->avg_frame_rate;
    // A rate of 25/1 gives 1/25 = 0.04 seconds; a film that tells no usable rate is taken to have
    // 30 pictures a second.
    return rate.num > 0 && rate.den > 0 ? av_q2d(av_inv_q(rate)) : 1.0 / 30;
}

std::optional<Pixels> FilmReader::Next() {
    Parts& parts = *_parts;
    for (int answer; (answer = AV(avcodec_receive_frame)(parts.decoder.get(), parts.frame.get())) != 0;) {
        // EAGAIN means that the decoder wants more packets. Once drained there are none, so it
        // counts as the end; without that the loop would never stop.
        if (answer != AVERROR(EAGAIN) || parts.isDrained) {
            if (answer == AVERROR_EOF || answer == AVERROR(EAGAIN)) return std::nullopt;
            Av::Check(answer, "a picture of the film");
        }
        parts.Feed();
    }
    const AVFrame &frame = *parts.frame, &picture = parts.Picture(Width(), Height());
    SwsContext* const scaler = AV(sws_getCachedContext)(
        parts.scaler.release(), frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), picture.width,
        picture.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    parts.scaler.reset(scaler);
    if (!scaler) throw Base::Error("a film in colours that nobody knows");
    AV(sws_scale)(scaler, frame.data, frame.linesize, 0, frame.height, picture.data, picture.linesize);
    Pixels pixels(picture.width, picture.height);
    // With a height of 4, row 0 of the picture goes to row 3. Rows are copied singly because
    // linesize may be longer than width * 4 bytes.
    for (int y = 0; y < pixels.height; ++y) // rows from the bottom
        std::copy_n(picture.data[0] + static_cast<std::ptrdiff_t>(y) * picture.linesize[0], pixels.width * 4,
                    pixels.At(0, pixels.height - 1 - y));
    return pixels;
}

} // namespace Quillmont::Platform
