#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::App {

/// A page of exhibits in cards of one size, as large as the screen allows, however it lies.
class Cards {
public:
    enum class ELook { Light, Dark };
    Cards(Platform::UiRect& page, Platform::Vec2 size, ELook look = ELook::Dark);

    /// A card with its name; the middle of what is free on it is the origin.
    Platform::UiRect& Add(std::string_view name);
    /// A card with what the text of a template says.
    Platform::SceneObject& Add(std::string_view name, std::string_view text);

private:
    Platform::UiRect& _grid;
    ELook _look;
};

} // namespace Quillmont::App
