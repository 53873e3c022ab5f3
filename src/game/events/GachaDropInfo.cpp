/*
 * Shows the list of gacha prizes in a panel that slides open over the window. SetDrop() only marks
 * the rows as stale, and the next Open() rebuilds them from the event controller, so a closed
 * panel costs nothing when prizes change. Open() and Close() add their tweens to a sequence that
 * the caller owns, with times counted in the caller's unit.
 */
#include "game/events/GachaDropInfo.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/WindowText.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- A prize

DECLARE_COMPONENT(GachaInfoDropItem, Component) {
    type.Field("uiDrop", &GachaInfoDropItem::_uiDrop)
        .Field("rareBg", &GachaInfoDropItem::_rareBg)
        .Field("checkIco", &GachaInfoDropItem::_checkIco)
        .Field("canvasGroup", &GachaInfoDropItem::_canvasGroup);
}

void GachaInfoDropItem::Load(const GachaRewardItem& reward, bool isTaken) {
    constexpr float PALE = 0.5f;
    const Drops drops = Drops::Known(reward.DropData);
    // A taken prize is shown with its full drops, since leaving out what the player owns could
    // leave nothing to show. Only the first entry is drawn, and an empty list falls back to
    // default data.
    const std::vector<UIDrop::Data> datas = UIDrop::DatasOf(isTaken ? drops : drops.WithoutOwned());
    _uiDrop->SetData(datas.empty() ? UIDrop::Data() : datas.front());
    _rareBg->SetActive(reward.IsRare);
    _checkIco->SetActive(isTaken);
    _canvasGroup->alpha = isTaken ? PALE : 1;
}

// --- All of them

DECLARE_COMPONENT(GachaWindowDropInfoPanel, Component) {
    type.Field("title", &GachaWindowDropInfoPanel::_title)
        .Field("scroll", &GachaWindowDropInfoPanel::_scroll)
        .Field("dropItem", &GachaWindowDropInfoPanel::_dropItem)
        .Field("probabilitiesButton", &GachaWindowDropInfoPanel::_probabilitiesButton)
        .Field("closeButton", &GachaWindowDropInfoPanel::_closeButton)
        .Field("layout", &GachaWindowDropInfoPanel::_layout)
        .Field("sheet", &GachaWindowDropInfoPanel::_sheet);
}

void GachaWindowDropInfoPanel::OnAwake() {
    _probabilitiesButton->AddClickListener([](Ui::BaseButton&) { OpenGachaProbabilitiestWindow(false); });
    _closeButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnCloseClick.Raise(); }));
}

void GachaWindowDropInfoPanel::Load() {
    // The panel starts hidden whatever state the last use left it in.
    CloseAtOnce();
    _probabilitiesButton->SetText(WindowText("gacha.probabilities"));
}

void GachaWindowDropInfoPanel::SetDrop(const std::string& title) {
    _title->SetText(title);
    // The title changes at once, the rows don't.
    _isStale = true;
}

/// Those that can still be won come first.
void GachaWindowDropInfoPanel::BuildRows() {
    const GachaEventController& event = Player::Get().Events->GachaEvent();
    while (_layout->ChildCount() > 0) _layout->Child(0).Owner().Destroy();
    // Two passes over the same rewards, first the free ones and then the taken ones, keep the
    // controller's order within each group.
    for (const bool isTaken : {false, true})
        for (const GachaRewardItem& reward : event.Rewards())
            if (event.RewardIsTaken(reward.Index) == isTaken)
                _dropItem->Instantiate<GachaInfoDropItem>(_layout.TryGet()).Load(reward, isTaken);
}

void GachaWindowDropInfoPanel::Open(Sequence& sequence, float unit) {
    constexpr Ui::DebugInfo INFO = "GachaWindowDropInfoPanel::Open";
    Owner().SetActive(true);
    // The flag is read and cleared in one go. It starts as true, so the first opening builds rows
    // even without SetDrop().
    if (std::exchange(_isStale, false)) BuildRows();
    // Layout runs after the rows exist and the panel is active, and before the scroll position is
    // set, so that the position refers to the new content.
    Loop::RunLayout();
    _scroll->SetPosition({0, 1});
    _sheet->SetLocalScale({0, 0, 1});
    sequence.Insert(0, Ui::DOScaleDbg(*_sheet, INFO, 1.05f, 12 * unit));
    sequence.Insert(12 * unit, Ui::DOScaleDbg(*_sheet, INFO, 1, 6 * unit));
}

void GachaWindowDropInfoPanel::Close(Sequence& sequence, float unit) {
    constexpr Ui::DebugInfo INFO = "GachaWindowDropInfoPanel::Close";
    sequence.Insert(0, Ui::DOScaleDbg(*_sheet, INFO, 1.1f, 7 * unit));
    sequence.Insert(7 * unit, Ui::DOScaleDbg(*_sheet, INFO, 0, 8 * unit));
    // The sheet reaches zero at 7 + 8 = 15 units; the panel is switched off one unit later.
    sequence.InsertCallback(16 * unit, Bind(this, [this] { CloseAtOnce(); }));
}

} // namespace Quillmont::Game
