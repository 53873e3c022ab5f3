#include "platform/video/AvParts.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libswscale/swscale.h>
}

namespace Quillmont::Platform::Av {

void Free::operator()(AVCodecContext* context) const { avcodec_free_context(&context); }
void Free::operator()(AVFrame* frame) const { av_frame_free(&frame); }
void Free::operator()(AVPacket* packet) const { av_packet_free(&packet); }
void Free::operator()(SwsContext* scaler) const { sws_freeContext(scaler); }

int Check(int answer, const std::string& what) {
    if (answer >= 0) return answer;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(answer, reason, sizeof reason);
    throw Base::Error(what + ": " + reason);
}

} // namespace Quillmont::Platform::Av
