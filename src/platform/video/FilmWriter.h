#pragma once
#include "platform/draw/Texture.h"
#include <memory>
#include <string>

namespace Quillmont::Platform {

/// Makes a film out of pictures of one size. It is a whole file after Finish.
class FilmWriter {
public:
    FilmWriter(const std::string& file, int width, int height, int framesPerSecond); ///< sides must be even
    ~FilmWriter();

    void Add(const Pixels& picture);
    void Finish();

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Quillmont::Platform
