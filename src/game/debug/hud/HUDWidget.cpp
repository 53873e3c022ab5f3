/*
 * Joins a widget to its panel and gives it the means to fill that panel with pieces from the
 * ToolKit. HUDPanel owns the widget: Show connects the two, then lets the widget build its
 * content, and OnDestroyed takes leave of it.
 */
#include "game/debug/hud/HUDWidget.h"
#include "game/debug/hud/HUDDelegate.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(HUDPanel, Component) {}

void HUDPanel::Show(std::unique_ptr<HUDWidget> widget, HUDNode* node) {
    _widget = std::move(widget);
    // Null for a warning; the default Close goes through ParentNode, so a widget without one needs
    // a Close of its own.
    _widget->ParentNode = node;
    _widget->_panel = Owner();
    Owner().FindChild("Head/Close")->Get<Button>().clicked.Add(Bind(this, [this] { _widget->Close(); }));
    // Only now, because the Add methods reach the panel through _panel.
    _widget->Initialize();
    if (_widget->WantsFrames()) WantFrames(true);
}

void HUDPanel::OnDestroyed() {
    // Empty when the panel goes before Show was called.
    if (!_widget) return;
    _widget->OnDismiss();
    _widget->DropCallbacks(); // it stands until the frame ends, and its entry in the menu may be gone before
}

void HUDWidget::SetTitle(std::string_view title) const { Panel().FindChild("Head/Title")->Get<Label>().SetText(title); }

void HUDWidget::SetWidth(float units) const {
    UiRect& rect = Panel().GetRect();
    rect.SetSize({units, rect.Size().y});
}

SceneObject& HUDWidget::AddPiece(std::string_view piece, Transform* row) const {
    // Without a row the piece hangs directly on the panel.
    return HUDDelegate::Get().Kit().Make(piece, row ? *row : Panel().GetTransform());
}

Transform& HUDWidget::AddRow() const { return AddPiece("Row").GetTransform(); }

Label& HUDWidget::AddText(std::string_view text, Transform* row) const {
    Label& label = AddPiece("Words", row).Get<Label>();
    label.SetText(text);
    return label;
}

TextInput& HUDWidget::AddField(std::string_view caption, std::string_view text, Transform* row) const {
    SceneObject& field = AddPiece("Field", row);
    // Children are looked up by name and used unchecked, so the "Field" piece must have "Caption"
    // and "Entry".
    field.FindChild("Caption")->Get<Label>().SetText(caption);
    TextInput& input = field.FindChild("Entry")->Get<TextInput>();
    input.SetText(text);
    return input;
}

Button& HUDWidget::AddButton(std::string_view caption, Base::Action<> onClick, Transform* row) const {
    Button& button = AddPiece("Push", row).Get<Button>();
    SetCaption(button, caption);
    button.clicked.Add(std::move(onClick));
    return button;
}

DropDown& HUDWidget::AddChoice(std::string_view caption, Transform* row) const {
    SceneObject& choice = AddPiece("Choice", row);
    choice.FindChild("Caption")->Get<Label>().SetText(caption);
    return choice.FindChild("Entry")->Get<DropDown>();
}

void HUDWidget::Tint(const Button& button, Color color) { button.Owner().Get<Graphic>().SetColor(color); }

void HUDWidget::SetCaption(const Button& button, std::string_view caption) {
    button.Owner().FindChild("Text")->Get<Label>().SetText(caption);
}

void HUDWidget::CloseAll() const {
    // Taken before Close, so that nothing of this object is needed afterwards.
    HUDDelegate& hud = HUDDelegate::Get();
    Close(); // this widget is gone after it
    hud.CloseHUD();
}

} // namespace Quillmont::Game
