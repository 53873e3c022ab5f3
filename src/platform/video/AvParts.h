#pragma once
#include "base/Error.h"
#include <memory>
#include <string>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwsContext;

/// Owners for what the film library hands out.
namespace Quillmont::Platform::Av {

struct Free {
    void operator()(AVCodecContext* context) const;
    void operator()(AVFrame* frame) const;
    void operator()(AVPacket* packet) const;
    void operator()(SwsContext* scaler) const;
};
template<class T>
using Owned = std::unique_ptr<T, Free>;

/// Throws for a negative answer, with the library's reason.
int Check(int answer, const std::string& what);

} // namespace Quillmont::Platform::Av
