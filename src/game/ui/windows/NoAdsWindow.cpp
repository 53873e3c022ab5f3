/*
 * Tells the player that no advertisement is available and reports it. Each Load sends one record
 * before it sets the texts, and the caller's callback waits until the window has closed.
 */
#include "game/ui/windows/NoAdsWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/EventNames.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/ServiceRecords.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(NoAdsWindow, Ui::Window) {
    type.Field("description", &NoAdsWindow::_description).Field("okBtn", &NoAdsWindow::_okBtn);
}

void NoAdsWindow::Load(EAdsPlace place, std::string logPlace, Base::Action<> onClose) {
    // An empty logPlace falls back to the text of the place, so callers need to pass one only
    // where the report should differ.
    if (logPlace.empty()) logPlace = Game::ToText(place);
    GameAnalyticsController::LogEvent(
        Records::AdsData(GameEventName::Ads, logPlace, GetAdTypeByPlace(place), "not_ads"));
    Dummy().title->SetText(LocaleLibrary::Text("windows.noAds.title"));
    _description->SetText(LocaleLibrary::Text("windows.noAds.description"));
    _okBtn->SetText(LocaleLibrary::Text("windows.noAds.okBtn"));
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

void NoAdsWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &NoAdsWindow::OnOkClick));
}

} // namespace Quillmont::Game
