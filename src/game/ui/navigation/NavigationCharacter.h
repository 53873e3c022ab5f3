/*
 * Declares one entry of the place list, which the window makes from a template and fills with
 * Load. Until then there is no place behind it, so Load has to come before anything else is asked
 * of it.
 */
#pragma once
#include "base/Event.h"
#include "game/player/library/HomeLibraries.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/animations/UIElementAnimations.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// A place in the list of places: its picture and its name, or a question mark as long as the story has not been there.
class NavigationCharacter final : public Platform::Component {
    COMPONENT(NavigationCharacter)
public:
    using IconLoader = Base::Action<const std::string&, OnSprite>;

    void Load(const Game::LocationLibItem& location, const IconLoader& iconLoader,
              Base::Action<NavigationCharacter&> onClick);
    void SetState(bool isSelected);
    // Dereferences _location, so it may be called only after Load. The window compares the address
    // of the result to find an entry.
    const Game::LocationLibItem& LocationLibItem() const { return *_location; }

private:
    void OnClick(Ui::BaseButton&);
    void LoadIcon(const IconLoader& iconLoader);

    Platform::Ref<Platform::Image> _bg, _border, _character;
    std::shared_ptr<const Platform::Sprite> _defaultBackground, _selectedBackground, _defaultBorder, _selectedBorder;
    Platform::Ref<Ui::BaseButton> _btn;
    Platform::Ref<Platform::Label> _name;
    Platform::Ref<Platform::SceneObject> _loaderIcon, _disabledIcon;
    std::shared_ptr<const Platform::Material> _defaultMaterial, _disabledMaterial;
    std::vector<Platform::Ref<Ui::UIGrayscaleShader>> _grayscaleShaders;

    const Game::LocationLibItem* _location = nullptr;
    Base::Action<NavigationCharacter&> _onClick;
    // Taken from the library item in Load and not updated afterwards.
    bool _unlocked = false;
};

} // namespace Quillmont::Game
