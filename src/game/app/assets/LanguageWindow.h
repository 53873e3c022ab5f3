#pragma once
#include "game/shell/windows/AccountWindows.h"
#include "platform/ui/Image.h"
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// One language of the game. The one that is spoken is marked and can't be chosen again.
class LanguageButton final : public Platform::Component {
    COMPONENT(LanguageButton)
public:
    /// `callback` runs when the game begins to change its language.
    void Load(const std::string& lang, Base::Action<> callback);

private:
    void OnClick(Ui::BaseButton&);
    void SetLocale();
    /// Letters of another script go with their language: the next start adds those that it needs.
    static void ForgetLettersOfOtherScripts();

    Platform::Ref<Platform::Label> _language;
    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::Image> _image;
    Platform::Ref<Platform::SceneObject> _mark;
    std::shared_ptr<const Platform::Sprite> _choosenSprite, _notChoosenSprite;
    std::string _lang;
    Base::Action<> _callback;
};

class LanguageSettingsWindow final : public Ui::Window, public LoaderOf<OpenLanguageSettingsWindow> {
    COMPONENT(LanguageSettingsWindow)
public:
    void Load() override;

private:
    Platform::Ref<Platform::GridLayout> _gridLayoutGroup;
    std::shared_ptr<const Platform::Template> _buttonTemplate;
    Platform::Ref<Platform::Label> _description, _buildVersion, _userId;
    int _verticalColumns = 0, _horizontalColumns = 0;
    std::map<std::string, Platform::Ref<LanguageButton>> _buttons; ///< by locale
};

} // namespace Quillmont::Game
