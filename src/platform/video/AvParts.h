#pragma once
#include "base/Error.h"
#include <memory>
#include <string>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwsContext;

/// A function of the film library. That one brings eighty others along, which would take a tenth of a second of each
/// start: it is loaded when the first film wants it.
#define AV(function) reinterpret_cast<decltype(&function)>(Quillmont::Platform::Av::Find(#function))

/// Owners for what the film library hands out.
namespace Quillmont::Platform::Av {

void* Find(const char* function); ///< throws when there is none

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
