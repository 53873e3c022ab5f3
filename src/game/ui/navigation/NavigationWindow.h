#pragma once
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/navigation/NavigationCharacter.h"
#include "platform/ui/ScrollView.h"

namespace Quillmont::Game {

class QuestChapterLibItem;

/// The places of the story: one looks at them here, and goes there with a second tap.
class NavigationWindow final : public Ui::Window,
                               public LoaderOf<OpenNavigationWindow>,
                               public CurrentWindow<NavigationWindow> {
    COMPONENT(NavigationWindow)
public:
    void Load() override;
    Platform::Image* CharactersPanelTutorialMask() const { return _charactersPanelTutorialMask.TryGet(); }

protected:
    void OnAwake() override;
    void AnimateShow(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    void Arrange();
    void FillCharacters();
    void SelectLocation(const LocationLibItem& target);
    void LoadArt(const LocationLibItem& target);
    /// Shows it, unless somebody has chosen another place since.
    void LoadImage(const Core::BundleLibItem* bundle, const std::string& name, Platform::Image& image,
                   const std::string& error);
    void OnCharacterClick(NavigationCharacter& entry);
    void OnGoClick(Ui::BaseButton&);
    void GoTo(const LocationLibItem& location);
    void ScrollToCharacter(const LocationLibItem& location);

    std::shared_ptr<Platform::Template> _characterTemplate;
    Platform::Ref<Platform::UiRect> _bottomPanel, _mask, _charactersPanel, _charactersLayout;
    Platform::Ref<Platform::Image> _background, _character, _charactersPanelTutorialMask;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    Platform::Ref<Ui::SimpleTextButton> _goButton; ///< does what a second tap on the chosen place does
    float _verticalBottomPanelHeight = 0, _verticalCharactersPanelYPosition = 0;
    float _horizontalBottomPanelHeight = 0, _horizontalCharactersPanelYPosition = 0;

    const LocationLibItem* _selectedLocation = nullptr;
    std::vector<Platform::Ref<NavigationCharacter>> _characters;
    int _selections = 0; ///< how often somebody has chosen
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
