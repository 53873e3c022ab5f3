/*
 * Turns the name from IRateUs::WindowToOpen into a rating window: five names lead to window
 * entries, and "native" leads to RequestReview. Without an IRateUs, or with an empty name,
 * `onDone` runs at once and nothing is reported.
 */
#include "game/shell/windows/RatingWindows.h"

namespace Quillmont::Game {

void OpenRateUsWindowByType(Base::Action<> onDone) {
    IRateUs* rateUs = IWindowGame::Get().RateUs();
    const std::string chosen = rateUs ? rateUs->WindowToOpen() : std::string();
    if (chosen.empty()) return onDone();
    constexpr std::pair<std::string_view, const WindowEntry<Base::Action<>>*> WINDOWS[] = {
        {"stars", &OpenRateUsWindow1},
        {"starsAndDrops", &OpenRateUsWindow6},
        {"thumbsUp", &OpenRateUsWindow2},
        {"starless", &OpenRateUsWindow4},
        {"giftBefore", &OpenRateUsWindow5}};
    for (const auto& [name, open] : WINDOWS) {
        if (chosen != name) continue;
        (*open)(std::move(onDone), true);
        // The window holds `onDone` by now, so this must return before the call at the end, which
        // would use a moved-from callback.
        return rateUs->OnRateUsWindowOpened(true);
    }
    if (chosen == "native") {
        const bool isSkipped = rateUs->IsNativeShowsLimitReached();
        if (!isSkipped) rateUs->RequestReview();
        rateUs->LogEvent(isSkipped ? "skip" : "open", 0, "");
        rateUs->LogOpenWindow();
        if (!isSkipped) rateUs->OnRateClick(0, true);
    }
    // Reached by "native" and by unknown names: no window holds the callback, so it runs here, and
    // `false` is reported.
    onDone();
    rateUs->OnRateUsWindowOpened(false);
}

} // namespace Quillmont::Game
