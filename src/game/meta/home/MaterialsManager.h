/*
 * Reads and changes the colour and named values of single renderers, and of several at once; a
 * null renderer is passed over.
 */
#pragma once
#include "platform/draw/Renderer.h"
#include <span>

namespace Quillmont::Game {

/// Colours what is drawn, thing by thing.
class MaterialsManager {
public:
    /// White for none.
    static Platform::Color GetColor(const Platform::Renderer* renderer) {
        return renderer ? renderer->GetColor() : Platform::Color();
    }
    static void SetColor(Platform::Renderer* renderer, Platform::Color color) {
        if (renderer) renderer->SetColor(color);
    }
    static void SetAlpha(Platform::Renderer* renderer, float alpha) {
        // Only transparency changes: red at alpha 1 given 0.5 stays red at 0.5.
        if (renderer) renderer->SetColor(renderer->GetColor().WithAlpha(alpha));
    }
    static void SetFloat(Platform::Renderer* renderer, std::string_view property, float value) {
        if (renderer) renderer->Overrides().SetFloat(property, value);
    }
    /// Each stays as transparent as it is.
    static void SetColors(std::span<Platform::Renderer* const> renderers, Platform::Color color) {
        // The alpha of the given colour is ignored: a renderer at 0.3 given an opaque blue becomes
        // blue at 0.3.
        for (Platform::Renderer* renderer : renderers)
            if (renderer) renderer->SetColor(color.WithAlpha(renderer->GetColor().a));
    }
};

} // namespace Quillmont::Game
