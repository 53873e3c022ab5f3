/*
 * Fills one entry of the place list and passes its taps on. Load decides once whether the place is
 * open, and that answer then steers the look, SetState and the taps. The picture comes separately,
 * by way of the loader that the caller hands in.
 */
#include "game/ui/navigation/NavigationCharacter.h"
#include "core/logging/Debug.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(NavigationCharacter, Component) {
    type.Field("bg", &NavigationCharacter::_bg)
        .Field("border", &NavigationCharacter::_border)
        .Field("character", &NavigationCharacter::_character)
        .Field("defaultBackground", &NavigationCharacter::_defaultBackground)
        .Field("selectedBackground", &NavigationCharacter::_selectedBackground)
        .Field("defaultBorder", &NavigationCharacter::_defaultBorder)
        .Field("selectedBorder", &NavigationCharacter::_selectedBorder)
        .Field("btn", &NavigationCharacter::_btn)
        .Field("name", &NavigationCharacter::_name)
        .Field("loaderIcon", &NavigationCharacter::_loaderIcon)
        .Field("disabledIcon", &NavigationCharacter::_disabledIcon)
        .Field("defaultMaterial", &NavigationCharacter::_defaultMaterial)
        .Field("disabledMaterial", &NavigationCharacter::_disabledMaterial)
        .Field("grayscaleShaders", &NavigationCharacter::_grayscaleShaders);
}

void NavigationCharacter::Load(const Game::LocationLibItem& location, const IconLoader& iconLoader,
                               Action<NavigationCharacter&> onClick) {
    // Only the address is kept, so the library item has to outlive the entry. LoadIcon reads it at
    // the end.
    _location = &location;
    _onClick = std::move(onClick);
    _unlocked = location.IsActiveInNavigation();
    _disabledIcon->SetActive(!_unlocked);
    _name->SetMaterial(_unlocked ? _defaultMaterial : _disabledMaterial);
    _name->SetText(_unlocked ? location.gameName : "???");
    for (const auto& shader : _grayscaleShaders) shader->SetAmount(_unlocked ? 0 : 1);
    _btn->AddClickListener(Bind(this, &NavigationCharacter::OnClick));
    LoadIcon(iconLoader);
}

void NavigationCharacter::LoadIcon(const IconLoader& iconLoader) {
    _loaderIcon->SetActive(true);
    // A place with the id 7 asks for "place_7". Locked places ask as well and show their picture
    // through the grayscale shaders.
    iconLoader("place_" + std::to_string(_location->id), Bind(this, [this](std::shared_ptr<const Sprite> picture) {
                   // Without a picture the loader icon stays on and the sprite is left as it was.
                   if (!picture)
                       return Core::Debug::LogErrorFormat("The place {0} has no picture for the list", _location->id);
                   _character->SetSprite(std::move(picture));
                   _loaderIcon->SetActive(false);
               }));
}

void NavigationCharacter::SetState(bool isSelected) {
    constexpr float LARGE = 1.1f;
    // A locked entry keeps its plain look even when its place is the chosen one, since
    // NavigationWindow calls this for the whole row.
    if (!_unlocked) return;
    _bg->SetSprite(isSelected ? _selectedBackground : _defaultBackground);
    _border->SetSprite(isSelected ? _selectedBorder : _defaultBorder);
    GetTransform().SetLocalScale(isSelected ? Vec3{LARGE, LARGE, LARGE} : Vec3{1, 1, 1});
}

void NavigationCharacter::OnClick(BaseButton&) {
    // The entry hands itself over, so that one handler can serve the whole row.
    if (_unlocked) _onClick(*this);
}

} // namespace Quillmont::Game
