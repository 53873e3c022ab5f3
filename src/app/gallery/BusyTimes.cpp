/*
 * Answers what a level asks of its events with fixed values and stock pictures, so both
 * multipliers run together and their remaining times never count down.
 */
#include "app/gallery/BusyTimes.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/rewards/DropPictures.h"

namespace Quillmont::App {

using namespace Game;

std::optional<ILevelEvents::TokenMultipliers> BusyTimes::GetTokenMultipliers() const {
    return TokenMultipliers{.isX2 = true, .isX3 = true, .x2TimeLeft = 1500, .x3TimeLeft = 400};
}

std::vector<UIDrop::Data> BusyTimes::MultipliedExtras(int multiplier) const {
    return {UIDrop::Data::CreateBPCurrencyData(multiplier, MainPicture("icon-trophy")),
            UIDrop::Data::CreateCollectionData(multiplier, MainPicture("icon-acorn"))};
}

// The level makes no difference: each one gets the same picture.
ILevelEvents::Picture BusyTimes::StickerFor(const LevelLibItem&) const { return MainPicture("icon-photo"); }

void BusyTimes::Bees::OpenWindow() { Game::OpenMegaBoostWindow(true, nullptr, false); }

} // namespace Quillmont::App
