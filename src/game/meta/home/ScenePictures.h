#pragma once
#include "base/Callback.h"
#include <string>

namespace Quillmont::Game {

/// The pictures of a scene that stays loaded between two visits. They leave the memory meanwhile.
class ScenePictures {
public:
    static void LetGo(const std::string& scene);
    /// Calls back when all of them are there again: at once, mostly.
    static void Fetch(const std::string& scene, Base::Action<> onDone = nullptr);
};

} // namespace Quillmont::Game
