/*
 * Keeps the state of one menu entry and ties it to its button and its panel. A tap comes in
 * through ClickButton, which opens a level or flips isActive and hands it to OnToggle; panels are
 * opened through HUDDelegate and found again by name.
 */
#include "game/debug/hud/HUDNode.h"
#include "game/debug/hud/HUDDelegate.h"
#include "game/debug/hud/HUDWidget.h"

namespace Quillmont::Game {

using namespace Platform;

// The row is kept by reference and has to outlive the entry.
HUDNode::HUDNode(const NodeRow& row)
    : nType(row.includeNodes.empty() ? NodeType::Toggle : NodeType::Button), _row(row) {
    for (const NodeRow& child : row.includeNodes) _includeNodes.push_back(std::make_unique<HUDNode>(child));
}

void HUDNode::SetButton(Button& button) {
    _button = button;
    Tint();
}

void HUDNode::Tint() const {
    constexpr Color ON{0.5f, 0.5f, 0.5f, 1}, OFF{1, 1, 1, 1};
    // The button is missing while another level is shown; SetButton tints the next one.
    if (_button) _button->Owner().Get<Graphic>().SetColor(nType == NodeType::Toggle && isActive ? ON : OFF);
}

void HUDNode::ClickButton() {
    if (nType == NodeType::Button) return OnClick();
    isActive = !isActive;
    Tint();
    OnToggle(isActive);
}

void HUDNode::OnToggle(bool isOn) {
    if (_row.onToggle) _row.onToggle(isOn);
    if (_row.widget.empty()) return;
    if (!isOn) return DismissWidget();
    MakeWidget();
    // ClickButton has set this already, but the pass at the start calls OnToggle directly.
    isActive = true;
}

void HUDNode::OnClick() {
    if (!_includeNodes.empty()) HUDDelegate::Get().ShowLevelOf(*this);
    if (!_row.widget.empty()) MakeWidget();
}

void HUDNode::MakeWidget() { HUDDelegate::Get().OpenWidget(_row.widget, *this); }

void HUDNode::DismissWidget() {
    if (_row.widget.empty()) return;
    const std::string name = std::string(_row.widget) + std::string(postfix);
    if (SceneObject* panel = HUDDelegate::Get().WidgetsRoot().Owner().FindChild(name)) panel->Destroy();
}

/// Also while the menu shows another level: a panel whose cross does nothing would be in the way for good.
void HUDNode::DismissWidgetFromCode() {
    isActive = false;
    Tint();
    OnToggle(false);
}

} // namespace Quillmont::Game
