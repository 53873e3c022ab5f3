#pragma once
#include "platform/draw/Texture.h"
#include <memory>
#include <optional>
#include <string>

namespace Quillmont::Platform {

/// Unpacks a film picture by picture. Any thread, one at a time. What is no sound film throws.
class FilmReader {
public:
    explicit FilmReader(const std::string& file);
    ~FilmReader();

    int Width() const;
    int Height() const;
    std::int64_t FrameCount() const; ///< as the film tells it
    double FrameTime() const;        ///< seconds that each picture is seen

    /// None at the end.
    std::optional<Pixels> Next();

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Quillmont::Platform
