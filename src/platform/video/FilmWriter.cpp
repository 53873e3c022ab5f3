/*
 * Encodes pictures of one size as VP9 into an mp4 file. The constructor sets up the encoder, the
 * stream and the file header, in that order; Add converts a picture and sends it on, and Finish
 * empties the encoder and writes the trailer. One frame buffer is used for all pictures, and its
 * pts counts them. Finish gives up all the parts, so it has to be the last call.
 */
#include "platform/video/FilmWriter.h"
#include "platform/video/AvParts.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace Quillmont::Platform {

struct FilmWriter::Parts {
    struct Close {
        void operator()(AVFormatContext* context) const {
            // Still null when the constructor throws before the file was opened.
            if (context->pb) AV(avio_closep)(&context->pb);
            AV(avformat_free_context)(context);
        }
    };
    std::unique_ptr<AVFormatContext, Close> file;
    Av::Owned<AVCodecContext> encoder;
    Av::Owned<AVFrame> frame{AV(av_frame_alloc)()};
    Av::Owned<AVPacket> packet{AV(av_packet_alloc)()};
    Av::Owned<SwsContext> scaler;
    AVStream* stream = nullptr;

    void Encode(const AVFrame* picture) {
        // The encoder may hold pictures back, so one that goes in can bring out no packet or
        // several. Null asks for all that remain.
        Av::Check(AV(avcodec_send_frame)(encoder.get(), picture), "a picture of the film");
        while (AV(avcodec_receive_packet)(encoder.get(), packet.get()) == 0) {
            // Writing the header may change the time base of the stream. With 1/30 in the encoder
            // and 1/15360 in the stream, a pts of 30 becomes 15360: both are one second.
            AV(av_packet_rescale_ts)(packet.get(), encoder->time_base, stream->time_base);
            packet->stream_index = stream->index;
            Av::Check(AV(av_interleaved_write_frame)(file.get(), packet.get()), "the film");
        }
    }
};

FilmWriter::FilmWriter(const std::string& file, int width, int height, int framesPerSecond)
    : _parts(std::make_unique<Parts>()) {
    AVFormatContext* made = nullptr;
    Av::Check(AV(avformat_alloc_output_context2)(&made, nullptr, "mp4", file.c_str()), "the film " + file);
    _parts->file.reset(made);
    const AVCodec* codec = AV(avcodec_find_encoder)(AV_CODEC_ID_VP9); // free for everybody
    if (!codec) throw Base::Error("nothing here can write films");
    AVCodecContext* encoder = AV(avcodec_alloc_context3)(codec);
    _parts->encoder.reset(encoder);
    encoder->width = width;
    encoder->height = height;
    encoder->time_base = {1, framesPerSecond};
    encoder->framerate = {framesPerSecond, 1};
    encoder->pix_fmt = AV_PIX_FMT_YUV420P;
    // A key frame comes at least once a second, which bounds how far a seek must decode.
    encoder->gop_size = framesPerSecond;
    encoder->thread_count = 4;
    // Such a format keeps the codec's headers once for the whole file; the encoder must know that
    // before it is opened.
    if (made->oformat->flags & AVFMT_GLOBALHEADER) encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    AV(av_opt_set)(encoder->priv_data, "crf", "30", 0); // as good as is asked for, in as few bytes as that takes
    AV(av_opt_set)(encoder->priv_data, "cpu-used", "4", 0);
    AV(av_opt_set)(encoder->priv_data, "row-mt", "1", 0);
    Av::Check(AV(avcodec_open2)(encoder, codec, nullptr), "the film " + file);
    _parts->stream = AV(avformat_new_stream)(made, nullptr);
    _parts->stream->time_base = encoder->time_base;
    _parts->stream->avg_frame_rate = encoder->framerate;
    // Only after the encoder is open, since opening it fills in what is copied here.
    Av::Check(AV(avcodec_parameters_from_context)(_parts->stream->codecpar, encoder), "the film " + file);
    Av::Check(AV(avio_open)(&made->pb, ("file:" + file).c_str(), AVIO_FLAG_WRITE), "the film " + file);
    Av::Check(AV(avformat_write_header)(made, nullptr), "the film " + file);
    AVFrame& frame = *_parts->frame;
    frame.format = encoder->pix_fmt;
    frame.width = width;
    frame.height = height;
    // Add counts up before it encodes, so the first picture gets 0.
    frame.pts = -1;
    Av::Check(AV(av_frame_get_buffer)(&frame, 0), "the film " + file);
}

FilmWriter::~FilmWriter() = default;

void FilmWriter::Add(const Pixels& picture) {
    AVFrame& frame = *_parts->frame;
    if (picture.width != frame.width || picture.height != frame.height)
        throw Base::Error("a picture of another size than its film");
    // The encoder may still refer to the buffer of the last picture; then the frame gets another
    // one, and the old picture stays as it was.
    Av::Check(AV(av_frame_make_writable)(&frame), "a picture of the film");
    if (!_parts->scaler)
        _parts->scaler.reset(AV(sws_getContext)(frame.width, frame.height, AV_PIX_FMT_RGBA, frame.width, frame.height,
                                                AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr));
    // Starting at the last row with a negative step turns the picture over without a copy. For 4
    // by 2 pixels it starts at row 1 and goes back 16 bytes to row 0.
    const std::uint8_t* const last[] = {picture.At(0, picture.height - 1)}; // rows from the bottom
    const int step[] = {-picture.width * 4};
    AV(sws_scale)(_parts->scaler.get(), last, step, 0, frame.height, frame.data, frame.linesize);
    ++frame.pts;
    _parts->Encode(&frame);
}

void FilmWriter::Finish() {
    _parts->Encode(nullptr);
    Av::Check(AV(av_write_trailer)(_parts->file.get()), "the end of the film");
    _parts.reset();
}

} // namespace Quillmont::Platform
