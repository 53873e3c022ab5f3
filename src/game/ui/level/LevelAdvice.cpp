/*
 * Offers a boost for use, shows in animated steps how to earn what is missing, and explains a
 * locked boost. Each Load fills its window with localized texts. In the boost window a click only
 * records the choice, and the caller hears it from the close handler. The steps of the keys window
 * start when it has finished showing and are stopped before it is cleared.
 */
#include "game/ui/level/LevelAdvice.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/EventNames.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- A boost that would help

DECLARE_COMPONENT(BoostUseWindow, Ui::Window) {
    type.Field("takeButton", &BoostUseWindow::_takeButton)
        .Field("hint", &BoostUseWindow::_hint)
        .Field("description", &BoostUseWindow::_description)
        .Field("boostImage", &BoostUseWindow::_boostImage);
}

void BoostUseWindow::Load(const BoostLibItem* boost, Base::Action<bool> callback) {
    _boost = boost;
    // Reset with each Load, so that closing without a take answers false.
    _isTaken = false;
    Dummy().title->SetText(LocaleLibrary::Text("windows.boostHint.title"));
    _hint->SetText(LocaleLibrary::Text("windows.boostHint.description"));
    _takeButton->SetText(LocaleLibrary::Text("windows.boostHint.button"));
    _description->SetText(boost->description);
    _boostImage->SetSprite(MainPicture(boost->ImagePath()));
    // The flag is read when the window closes, not when this handler is made, so the callback gets
    // what OnTakeClick has set by then.
    OnceClosed(Bind(this, [this, callback = std::move(callback)](Ui::BaseWindow&) { callback(_isTaken); }));
}

void BoostUseWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_takeButton, Bind(this, &BoostUseWindow::OnTakeClick));
}

void BoostUseWindow::OnTakeClick(Ui::BaseButton&) {
    // With none in stock the purchase window opens and this one is not closed: nothing is marked
    // as taken, and the caller has no answer yet.
    if (Player::Get().Boosts->GetBoostCount(_boost->id) <= 0) {
        OpenBoostBuyWindow(_boost, nullptr, nullptr, "bank_advice_level", false, false);
        return;
    }
    // Has to come before Close, because the close handler passes this flag on.
    _isTaken = true;
    // Reports the use as a change of -1; this method does not itself lower the player's count.
    GameAnalyticsController::LogEvent(Records::DropChangedMetaData(
        GamePlaceTag::AdviceLevel, "boost_use", Drops(Drops::Items{DropItem::Boost(_boost->id, -1)})));
    Close();
}

// --- Not enough of what quests cost

DECLARE_COMPONENT(NotEnoughKeysWindow, Ui::Window) {
    type.Field("playButton", &NotEnoughKeysWindow::_playButton)
        .Field("descriptions", &NotEnoughKeysWindow::_descriptions)
        .Field("slides", &NotEnoughKeysWindow::_slides)
        .Field("arrows", &NotEnoughKeysWindow::_arrows);
}

void NotEnoughKeysWindow::Load() {
    Dummy().title->SetText(LocaleLibrary::Text("windows.notEnoughKeys.title"));
    _playButton->SetText(LocaleLibrary::Text("windows.notEnoughKeys.playButton"));
    const std::string texts[] = {LocaleLibrary::Text("windows.notEnoughKeys.description_1"),
                                 LocaleLibrary::Text("windows.notEnoughKeys.description_2"),
                                 LocaleLibrary::Text("windows.notEnoughKeys.description_3")};
    for (std::size_t i = 0; i < _descriptions.size(); ++i) _descriptions[i]->SetText(texts[i]);
    for (const auto& arrow : _arrows) {
        // Hidden by a zero scale in x and y until OnCompleteShowing grows them to 1.
        arrow->SetLocalScale({0, 0, 1});
        arrow->SetLocalAngles({0, 0, Screen::IsPortrait() ? 0.0f : 90.0f}); // to the next one
    }
}

void NotEnoughKeysWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playButton, Bind(this, &NotEnoughKeysWindow::OnPlayClick));
}

/// One step after the other, with an arrow to the next.
void NotEnoughKeysWindow::OnCompleteShowing() {
    constexpr float LARGE = 1.05f, GROW = 0.4f, SETTLE = 0.1f;
    Window::OnCompleteShowing();
    // An earlier run is stopped first, so that two sequences don't pull at the same scales.
    _steps.Kill();
    _steps = Sequence::Create();
    for (std::size_t i = 0; i < _slides.size(); ++i) {
        // Each slide starts as the one before reaches its largest size, so settling overlaps with
        // the next growth: slide 0 grows from 0 to 0.4 and settles by 0.5, while slide 1 grows
        // from 0.4 to 0.8 and settles by 0.9.
        const float start = GROW * static_cast<float>(i);
        _steps.Insert(start, Tweens::Scale(*_slides[i], LARGE, GROW));
        _steps.Insert(start + GROW, Tweens::Scale(*_slides[i], 1, SETTLE));
        // Arrow i grows along with slide i. With three slides and two arrows the check fails at i
        // = 2, and the last slide comes alone.
        if (i < _arrows.size()) _steps.Insert(start, Tweens::Scale(*_arrows[i], 1, GROW).SetEase(EEase::OutBack));
    }
}

void NotEnoughKeysWindow::OnPlayClick(Ui::BaseButton&) {
    Close();
    GameUIController::Get().TryShowLevelStartWindow("NotEnoughKeysWindow", true, nullptr);
}

void NotEnoughKeysWindow::ClearOnDestroy(bool restart) {
    // The sequence works on the slides and arrows, so it stops before the base class clears the
    // window.
    _steps.Kill();
    Window::ClearOnDestroy(restart);
}

// --- A boost that comes later

DECLARE_COMPONENT(BoostLockOverlay, Ui::Overlay) {
    type.Field("title", &BoostLockOverlay::_title).Field("description", &BoostLockOverlay::_description);
}

void BoostLockOverlay::Load() {
    _title->SetText(LocaleLibrary::Text("overlays.lockBoost.title"));
    _description->SetText(LocaleLibrary::Text("overlays.lockBoost.description"));
}

} // namespace Quillmont::Game
