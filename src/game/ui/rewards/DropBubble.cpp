/*
 * Fills a small bubble with the contents of a reward and fades it in and out. SetDropInfo makes it
 * transparent and assigns the slots, then Show reveals it and plans its own Hide. Show, Hide and
 * Dispose share one sequence, and each kills it first, so two fades never compete for the alpha.
 */
#include "game/ui/rewards/DropBubble.h"
#include "core/logging/Debug.h"
#include "game/player/library/EconomyLibraries.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(DropBubble, Component) {
    type.Field("hardGroup", &DropBubble::_hardGroup)
        .Field("hardLabel", &DropBubble::_hardLabel)
        .Field("boostItems", &DropBubble::_boostItems)
        .Field("canvasGroup", &DropBubble::_canvasGroup);
}

void DropBubble::SetDropInfo(const Drops& drops) {
    _canvasGroup->alpha = 0;
    const int hard = drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
    // Hard money takes no slot, and its group disappears when there is none.
    _hardGroup->SetActive(hard > 0);
    _hardLabel->SetText(std::to_string(hard));
    // The last reward may have used more slots than this one will.
    for (const auto& item : _boostItems) item->Owner().SetActive(false);

    Drops shown; // in the order of the slots
    shown.infiniteLives = drops.infiniteLives;
    shown.boosts = drops.boosts;
    std::size_t slot = 0;
    // Lives and boosts beyond the last slot are left out without a word. `slot` still counts them:
    // with three slots and four entries it ends at 4, so soft money finds no place either and
    // causes the warning.
    for (const UIDrop::Data& data : UIDrop::DatasOf(shown)) Fill(slot++, data);
    const DropItem soft = drops.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID);
    if (soft.value <= 0) return;
    for (const UIDrop::Data& data : UIDrop::DatasOf(Drops(Drops::Items{soft})))
        if (!Fill(slot, data)) Core::Debug::LogWarning("Can't show softCurrencyDrop about all boostItem is busy");
}

bool DropBubble::Fill(std::size_t slot, const UIDrop::Data& data) {
    if (slot >= _boostItems.size()) return false;
    _boostItems[slot]->Owner().SetActive(true);
    _boostItems[slot]->SetData(data);
    return true;
}

void DropBubble::Show() {
    constexpr float FADE_TIME = 0.15f, STAYS = 5;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOFadeDbg(*_canvasGroup, "DropBubble::Show", 1, FADE_TIME));
    // Counted from the start of the sequence, so the 5 include the fade of 0.15. Calling Show
    // again starts the time afresh.
    _sequence.InsertCallback(STAYS, Bind(this, &DropBubble::Hide));
}

void DropBubble::Hide() {
    constexpr float FADE_TIME = 0.15f;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOFadeDbg(*_canvasGroup, "DropBubble::Hide", 0, FADE_TIME));
}

void DropBubble::Dispose() {
    _sequence.Kill();
    // The group is checked because OnDisabled comes here as well, whatever state the component is
    // in.
    if (_canvasGroup) _canvasGroup->alpha = 0;
}

} // namespace Quillmont::Game
