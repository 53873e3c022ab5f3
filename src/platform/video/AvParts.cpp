/*
 * Finds functions of the film libraries by name at run time and turns their negative answers into
 * exceptions. The first Find loads both libraries; the deleters and Check go through it too.
 */
#include "platform/video/AvParts.h"
#include <dlfcn.h>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/version.h>
#include <libswscale/swscale.h>
}

namespace Quillmont::Platform::Av {
namespace {

void* Load(const char* library) {
    if (void* const loaded = dlopen(library, RTLD_LAZY)) return loaded;
    throw Base::Error(std::string("no films can be shown: ") + dlerror());
}

} // namespace

void* Find(const char* function) {
    // The major number comes from the headers this was built with, so that the structs match. When
    // loading throws, the static stays unset and the next call tries again.
    static void* const format = Load("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR)); // and what it needs
    static void* const scale = Load("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR));
    // dlsym also searches what a library depends on, so codec functions are found through the
    // format library.
    for (void* const library : {format, scale})
        if (void* const found = dlsym(library, function)) return found;
    throw Base::Error(std::string("the film library lacks ") + function);
}

void Free::operator()(AVCodecContext* context) const { AV(avcodec_free_context)(&context); }
void Free::operator()(AVFrame* frame) const { AV(av_frame_free)(&frame); }
void Free::operator()(AVPacket* packet) const { AV(av_packet_free)(&packet); }
void Free::operator()(SwsContext* scaler) const { AV(sws_freeContext)(scaler); }

int Check(int answer, const std::string& what) {
    // Answers of zero or more are passed on, since some carry a value, such as the index of a
    // stream.
    if (answer >= 0) return answer;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    AV(av_strerror)(answer, reason, sizeof reason);
    throw Base::Error(what + ": " + reason);
}

} // namespace Quillmont::Platform::Av
