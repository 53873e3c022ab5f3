/*
 * Shows one button for each language of the client's control library and carries out the change of
 * language. The window's Load fills the buttons and gives each one Close as its callback. A click
 * goes on only with a connection: it takes the fonts of other scripts out of the fallback lists,
 * closes the window, stores the new locale and restarts the game softly. The locale stored in the
 * player's settings decides which button is marked.
 */
#include "game/app/assets/LanguageWindow.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/app/assets/GameAssetsController.h"
#include "game/app/screens/ScreenManager.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/account/SettingsWindows.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::Debug;
using Platform::Font;

DECLARE_COMPONENT(LanguageButton, Component) {
    type.Field("language", &LanguageButton::_language)
        .Field("button", &LanguageButton::_button)
        .Field("image", &LanguageButton::_image)
        .Field("mark", &LanguageButton::_mark)
        .Field("choosenSprite", &LanguageButton::_choosenSprite)
        .Field("notChoosenSprite", &LanguageButton::_notChoosenSprite);
}

void LanguageButton::Load(const std::string& lang, Base::Action<> callback) {
    _lang = lang;
    _callback = std::move(callback);
    const auto& languages = ControlLibrary::Client()->languages;
    const auto entry = std::ranges::find(languages, lang, &ControlClient::KeyValueControls::key);
    if (entry == languages.end()) Debug::LogError("Settings 'client.language' with key '" + lang + "' not find.");
    // A language without an entry is logged, but its button still works and shows the bare key.
    _language->SetText(entry == languages.end() ? lang : entry->value);

    const bool isChosen = Player::Get().Settings->Locale() == lang;
    _image->SetSprite(isChosen ? _choosenSprite : _notChoosenSprite);
    _mark->SetActive(isChosen);
    // Load may run again on the same button, so the old listener goes first; otherwise one click
    // would be handled twice. The chosen language is left without a listener.
    _button->RemoveClickListener(Bind(this, &LanguageButton::OnClick));
    if (!isChosen) _button->AddClickListener(Bind(this, &LanguageButton::OnClick));
}

void LanguageButton::OnClick(Ui::BaseButton&) {
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    ForgetLettersOfOtherScripts();
    SetLocale();
}

void LanguageButton::ForgetLettersOfOtherScripts() {
    const GameAssetsController* assets = GameAssetsController::TryGet();
    if (!assets || !assets->MyriadProFont) return;
    constexpr std::string_view SCRIPTS[] = {"ch", "jp", "kr"};
    // This is a copy, because SetFallbacks below replaces the list of the very font that is being
    // walked.
    const auto fallbacks = assets->MyriadProFont->Fallbacks();
    for (const std::shared_ptr<Font>& letters : fallbacks) {
        if (letters->Name() == "CurrencySign") continue;
        Debug::Log("Unload font : " + letters->Name());
        // With the fallbacks "CurrencySign", "jp" and "xx", the first is passed over, "jp" is
        // taken out of both fonts, and "xx" is logged as an error and stays.
        if (std::ranges::find(SCRIPTS, letters->Name()) == std::end(SCRIPTS)) {
            Debug::LogError("Can't unload font with locale :" + letters->Name());
            continue;
        }
        for (const std::shared_ptr<Font>& font : {assets->MyriadProFont, assets->PoetsenOneFont}) {
            auto kept = font->Fallbacks();
            std::erase(kept, letters);
            font->SetFallbacks(std::move(kept));
        }
    }
}

void LanguageButton::SetLocale() {
    // The listener goes before anything else, so that another tap can't begin a second change
    // while this one is under way.
    _button->RemoveClickListener(Bind(this, &LanguageButton::OnClick));
    _callback();
    GameAnalyticsController::LogEvent(Records::LanguageSwitchMetaData("switch"));
    // The locale has to be stored before the restart, which would otherwise bring the game up in
    // the old language.
    Player::Get().Settings->SetLocale(_lang);
    if (ScreenManager* screens = ScreenManager::TryGet()) screens->DoSoftRestart(true, false);
}

DECLARE_COMPONENT(LanguageSettingsWindow, Ui::Window) {
    type.Field("gridLayoutGroup", &LanguageSettingsWindow::_gridLayoutGroup)
        .Field("buttonTemplate", &LanguageSettingsWindow::_buttonTemplate)
        .Field("description", &LanguageSettingsWindow::_description)
        .Field("buildVersion", &LanguageSettingsWindow::_buildVersion)
        .Field("userId", &LanguageSettingsWindow::_userId)
        .Field("verticalColumns", &LanguageSettingsWindow::_verticalColumns)
        .Field("horizontalColumns", &LanguageSettingsWindow::_horizontalColumns);
}

void LanguageSettingsWindow::Load() {
    GameAnalyticsController::LogEvent(Records::LanguageSwitchMetaData("open"));
    const auto& languages = ControlLibrary::Client()->languages;
    const int columns = Platform::Screen::IsPortrait() ? _verticalColumns : _horizontalColumns;
    // There are never more columns than languages: with a limit of 4, two languages give 2
    // columns, nine give 4, and an empty list gives 1. The limit itself must be at least 1, since
    // std::clamp needs its lower bound to be no greater than the upper one.
    _gridLayoutGroup->SetColumns(std::clamp(static_cast<int>(languages.size()), 1, columns));
    Dummy().title->SetText(Locale("mainSettings.title"));
    _description->SetText(Locale("languageSettings.title"));
    _buildVersion->SetText(MainSettingsWindow::BuildVersion());
    _userId->SetText(MainSettingsWindow::UserId());
    // The whole object is switched off when there is no user id to show.
    _userId->Owner().SetActive(!_userId->Text().empty());
    for (const auto& [lang, name] : languages) {
        // The map keeps the buttons between calls, so a second Load fills the existing ones again
        // and instantiates a button only for a language that has none yet.
        auto& button = _buttons[lang];
        if (!button) button = _buttonTemplate->Instantiate<LanguageButton>(&_gridLayoutGroup->GetTransform());
        button->Load(lang, Bind(this, &LanguageSettingsWindow::Close));
    }
}

} // namespace Quillmont::Game
