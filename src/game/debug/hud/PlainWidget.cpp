/*
 * Builds a debug panel from a PlainPanel row and carries out what its controls ask for. Initialize
 * makes the controls from top to bottom, and their click handlers keep references into the row, so
 * the row must outlive the widget. A press hands the fields to the button's function, then closes
 * the panel or asks for its text again.
 */
#include "game/debug/hud/PlainWidget.h"
#include "base/Text.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {

using namespace Platform;

int PanelInput::Number(std::size_t field) const {
    if (const auto number = Base::ParseInt(Text(field))) return *number;
    throw Base::Error("no whole number: \"" + Text(field) + "\"");
}

void PlainWidget::Initialize() {
    SetTitle(_row.title);
    if (_row.text) {
        _text = AddText();
        ShowText();
    }
    for (const PanelField& field : _row.fields) {
        Transform* row = field.buttons.empty() ? nullptr : &AddRow();
        _fields.emplace_back(AddField(field.caption, field.text, row));
        // Hidden, not left out, so that the indexes of PanelInput hold: with field 0 hidden, the
        // next one is still field 1.
        if (field.isThere && !field.isThere()) _fields.back()->GetTransform().Parent()->Owner().SetActive(false);
        if (row) AddButtons(field.buttons, row);
    }
    if (!_row.choice.options.empty()) AddOptions();
    if (!_row.buttons.empty()) AddButtons(_row.buttons, &AddRow());
}

void PlainWidget::AddButtons(std::span<const PanelButton> buttons, Transform* row) {
    for (const PanelButton& button : buttons)
        if (!button.isThere || button.isThere())
            AddButton(button.caption, Bind(this, [this, &button] { Press(button); }), row);
}

void PlainWidget::Press(const PanelButton& button) {
    if (!button.act(PanelInput(_fields, button.sign))) return;
    if (button.then == PanelButton::EThen::CloseAll) CloseAll();
    else if (button.then == PanelButton::EThen::Close) Close();
    else ShowText();
}

// --- What it tells

void PlainWidget::ShowText() {
    if (_text) _text->SetText(_row.text());
    _nextText = Time::Now() + _row.textEvery;
}

void PlainWidget::Draw() {
    // With textEvery 0.5, a text shown at 10.0 is asked for again in the first frame from 10.5 on.
    if (_row.textEvery == PlainPanel::ALWAYS || Time::Now() >= _nextText) ShowText();
}

// --- What can be chosen

void PlainWidget::AddOptions() {
    constexpr std::size_t IN_A_ROW = 3;
    Transform* row = nullptr;
    for (std::size_t i = 0; i < _row.choice.options.size(); ++i) {
        if (i % IN_A_ROW == 0) row = &AddRow();
        const int option = static_cast<int>(i);
        const auto onClick = [this, option] { Choose(option == _chosen ? -1 : option); };
        _options.emplace_back(AddButton(_row.choice.options[i], Bind(this, onClick), row));
    }
    _chosen = _row.choice.chosen ? _row.choice.chosen() : -1;
    if (_chosen >= 0) Tint(*_options[static_cast<std::size_t>(_chosen)], ON);
}

void PlainWidget::Choose(int option) {
    // The old tint goes first, while _chosen still names it; chosen() may then answer another
    // option than the one pressed.
    if (_chosen >= 0) Tint(*_options[static_cast<std::size_t>(_chosen)], OFF);
    _row.choice.choose(option);
    _chosen = _row.choice.chosen ? _row.choice.chosen() : option;
    if (_chosen >= 0) Tint(*_options[static_cast<std::size_t>(_chosen)], ON);
}

void PlainWidget::Close() const {
    // Without endsWithPanel the choice goes on after the panel has closed.
    if (_row.choice.choose && _row.choice.endsWithPanel && _chosen >= 0) _row.choice.choose(-1);
    HUDWidget::Close();
}

} // namespace Quillmont::Game
