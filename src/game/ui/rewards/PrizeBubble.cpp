/*
 * Fills a small bubble with a title and rows of drops, and opens or closes it by switching its own
 * object on or off. Setup empties the old rows and leaves the bubble closed, so a caller opens it
 * afterwards with ToggleState. While it is open, OnFrame can close it when a button is released.
 */
#include "game/ui/rewards/PrizeBubble.h"
#include "platform/input/Input.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(PrizeBubble, Component) {
    type.Field("title", &PrizeBubble::_title)
        .Field("rowTemplate", &PrizeBubble::_rowTemplate)
        .Field("dropTemplate", &PrizeBubble::_dropTemplate)
        .Field("dropGroupParent", &PrizeBubble::_dropGroupParent);
}

void PrizeBubble::Setup(const std::vector<UIDrop::Data>& datas, const Options& options) {
    Clear();
    _title->SetText(options.title);
    _title->Owner().SetActive(!options.title.empty());
    _disableOnAnyPress = options.disableOnAnyPress;
    ToggleState(false);
    const std::size_t length = options.dropsPerRow > 0 ? static_cast<std::size_t>(options.dropsPerRow)
                                                       : std::max<std::size_t>(1, datas.size());
    for (std::size_t i = 0; i < datas.size(); ++i) {
        // With dropsPerRow 3 and seven datas, i = 0, 3 and 6 each start a row, which gives 3, 3
        // and 1 drops.
        if (i % length == 0) _dropGroups.emplace_back(_rowTemplate->Instantiate(_dropGroupParent.TryGet()));
        _dropTemplate->Instantiate<UIDrop>(&_dropGroups.back()->GetTransform()).SetData(datas[i]);
    }
}

void PrizeBubble::ToggleState(std::optional<bool> active) {
    Owner().SetActive(active.value_or(!State()));
    _toggledThisFrame = true;
}

void PrizeBubble::Clear() {
    for (const auto& row : _dropGroups)
        if (row) row->Destroy();
    _dropGroups.clear();
}

/// The tap that opens it does not close it again.
void PrizeBubble::OnFrame() {
    if (!std::exchange(_toggledThisFrame, false) && _disableOnAnyPress && Input::ButtonWentUp()) ToggleState(false);
}

} // namespace Quillmont::Game
