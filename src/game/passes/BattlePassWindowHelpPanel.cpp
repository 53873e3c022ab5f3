/*
 * Fills a bubble with the drops of a reward or with a text and places it beside the touched item.
 * ShowDrop and ShowText both empty it with Clear, switch on what they need and leave placing,
 * arrow and pop-in to Show. The tween lives in _sequence and is killed before the panel is filled
 * anew, hidden or destroyed.
 */
#include "game/passes/BattlePassWindowHelpPanel.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(BattlePassWindowHelpPanel, Component) {
    type.Field("dropItem", &BattlePassWindowHelpPanel::_dropItem)
        .Field("dropLayout1", &BattlePassWindowHelpPanel::_dropLayout1)
        .Field("dropLayout2", &BattlePassWindowHelpPanel::_dropLayout2)
        .Field("text", &BattlePassWindowHelpPanel::_text)
        .Field("bg", &BattlePassWindowHelpPanel::_bg)
        .Field("topArrow", &BattlePassWindowHelpPanel::_topArrow)
        .Field("bottomArrow", &BattlePassWindowHelpPanel::_bottomArrow)
        .Field("canvas", &BattlePassWindowHelpPanel::_canvas);
}

void BattlePassWindowHelpPanel::Clear() {
    _sequence.Kill();
    for (const auto& row : {_dropLayout1, _dropLayout2}) {
        row->Owner().DestroyChildren();
        row->Owner().SetActive(false);
    }
    _text->Owner().SetActive(false);
}

void BattlePassWindowHelpPanel::ShowDrop(const BattlePassDropItem& item) {
    constexpr std::size_t IN_ROW = 5;
    Clear();
    std::vector<UIDrop::Data> datas = item.Datas();
    std::ranges::stable_sort(datas, {}, &UIDrop::Data::weight);
    // Up to five drops stay in one row; more are halved with the odd one on top, so 7 become 4 and
    // 3.
    const std::size_t inFirst = datas.size() > IN_ROW ? (datas.size() + 1) / 2 : datas.size();
    for (std::size_t i = 0; i < datas.size(); ++i) {
        Transform& row = i < inFirst ? *_dropLayout1 : *_dropLayout2;
        row.Owner().SetActive(true);
        _dropItem->Instantiate<UIDrop>(&row).SetData(datas[i]);
    }
    Show(item.Owner().GetRect());
}

void BattlePassWindowHelpPanel::ShowText(const BattlePassDropItem& item, const std::string& text) {
    Clear();
    _text->Owner().SetActive(true);
    _text->SetText(text);
    Show(item.Owner().GetRect());
}

/// Above what was touched where there is room, else below it, and never beyond the edge of the screen.
void BattlePassWindowHelpPanel::Show(const UiRect& target) {
    constexpr DebugInfo INFO = "BattlePassWindowHelpPanel::Show";
    constexpr float MARGIN = 24, ARROW = 44, ROUND = 84;
    Owner().SetActive(true);
    _canvas->alpha = 1;
    // The new content has to be laid out before the size of _bg is read below.
    Loop::RunLayout();
    const UiRect& screen = *GetTransform().Parent()->Owner().TryRect();
    const Rect all = screen.LocalRect(), own = target.LocalRect();
    const Vec3 middle = screen.FromOther(target, {own.x + own.width / 2, own.y + own.height / 2, 0});
    const Vec2 size = _bg->Size();
    const float reach = size.y + ARROW + own.height / 2;
    const bool isAbove = middle.y + reach < all.y + all.height - MARGIN;
    const float half = size.x / 2 + MARGIN;
    // A bubble too wide for the screen goes to 0, as std::clamp must not get a lower bound above
    // the upper one. On a screen from -500 to 500 a bubble 400 wide, aimed at 450, stops at 276.
    const float x = half * 2 > all.width ? 0 : std::clamp(middle.x, all.x + half, all.x + all.width - half);
    const float away = own.height / 2 - MARGIN + ARROW + size.y / 2;
    UiRect& panel = Owner().GetRect();
    panel.SetLocalPosition({x, middle.y + (isAbove ? away : -away), 0});
    _topArrow->Owner().SetActive(!isAbove);
    _bottomArrow->Owner().SetActive(isAbove);
    // The arrow makes up for that shift but stops 84 short of the side: in the same example it
    // wants 174 and gets 116.
    const float farthest = std::max(0.0f, size.x / 2 - ROUND);
    UiRect& arrow = isAbove ? *_bottomArrow : *_topArrow;
    arrow.SetAnchoredPosition({std::clamp(middle.x - x, -farthest, farthest), arrow.AnchoredPosition().y});

    // A killed tween may have left another scale, so it starts from 0.8 again, overshoots to 1.08
    // and settles at 1 after 0.25 seconds in all.
    panel.SetLocalScale({0.8f, 0.8f, 1});
    _sequence = Sequence::Create();
    _sequence.Append(DOScaleDbg(panel, INFO, 1.08f, 0.15f));
    _sequence.Append(DOScaleDbg(panel, INFO, 1, 0.1f));
}

void BattlePassWindowHelpPanel::Hide() {
    _sequence.Kill();
    Owner().SetActive(false);
}

} // namespace Quillmont::Game
