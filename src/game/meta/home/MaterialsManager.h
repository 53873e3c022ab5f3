#pragma once
#include "platform/draw/Renderer.h"
#include <span>

namespace Quillmont::Game {

/// Colours what is drawn, thing by thing.
class MaterialsManager {
public:
    /// Each stays as transparent as it is.
    static void SetColors(std::span<Platform::Renderer* const> renderers, Platform::Color color) {
        for (Platform::Renderer* renderer : renderers)
            if (renderer) renderer->SetColor(color.WithAlpha(renderer->GetColor().a));
    }
};

} // namespace Quillmont::Game
