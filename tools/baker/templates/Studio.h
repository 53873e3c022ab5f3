#pragma once
#include "baker/pictures/Picture.h"
#include "platform/device/Window.h"

namespace Quillmont::Bake {

/// An empty scene of the game's engine with a camera on its middle. One window serves all studios of a bake.
class Studio {
public:
    /// `view` is the height that can be seen, in world units.
    Studio(int width, int height, float view);
    ~Studio();
    Studio(const Studio&) = delete;
    Studio& operator=(const Studio&) = delete;

    void Run(float seconds);
    Picture Photograph(); ///< after one more frame
};

} // namespace Quillmont::Bake
