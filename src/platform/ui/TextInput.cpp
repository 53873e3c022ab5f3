/*
 * Keeps its text twice: as code points, in which the caret's place is counted, and as the string
 * that the label and listeners get. Typed letters and SetText pass one filter, and edits end in
 * Take, which renews the string, shows it and raises the event. While open it reads the input each
 * frame, until Enter in a single line, Back or a new touch elsewhere closes it.
 */
#include "platform/ui/TextInput.h"
#include "base/Text.h"
#include "platform/device/Keyboard.h"
#include "platform/driver/ScreenView.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/EventSystem.h"
#include <algorithm>

namespace Quillmont::Platform {

DECLARE_COMPONENT(TextInput, Control) {
    type.Field("label", &TextInput::_label)
        .Field("placeholder", &TextInput::_placeholder)
        .Field("caret", &TextInput::_caret)
        .Field("text", &TextInput::_text)
        .Field("kind", &TextInput::_kind)
        .Field("limit", &TextInput::_limit)
        .Field("lines", &TextInput::_lines);
}

void TextInput::OnAwake() {
    _letters = Base::ToCodePoints(_text);
    _place = _letters.size();
    if (_label) {
        _label->SetTags(false);
        _label->SetWraps(_lines);
        _label->SetAlign(ETextAlign::Left, _lines ? ETextPlace::Top : ETextPlace::Middle);
    }
    Show();
}

void TextInput::SetText(std::string_view text) {
    // Begins with no letters, so the place must be 0 first; it then ends behind the last letter
    // taken. Kind and limit hold for text set by code, too.
    _place = 0;
    Insert({}, text);
}

void TextInput::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) Open();
}

void TextInput::Open() {
    if (_isOpen) return;
    _isOpen = true;
    _place = _letters.size();
    WantFrames(true);
    Keyboard::Open(ScreenView::RectOf(Owner()));
    Show();
}

void TextInput::Close() {
    if (!_isOpen) return;
    _isOpen = false;
    WantFrames(false);
    Keyboard::Close();
    Show();
    // Raised last, when the state is already closed, so a listener may open it again.
    ended.Raise(_text);
}

void TextInput::OnFrame() {
    for (const InputEvent& event : Input::Events()) {
        if (event.kind == InputEvent::EKind::Text) Type(event.text);
        else if (event.kind == InputEvent::EKind::KeyDown) Press(event.key);
        // An event may have closed it, and the rest of the input is then no longer meant for it.
        if (!_isOpen) return;
    }
    for (const Finger& finger : Input::Fingers()) {
        const auto hit = finger.isNew ? TouchHits::Front(finger.start) : std::nullopt;
        // A touch on the input or on something inside it keeps it open; one that hits nothing
        // closes it.
        if (finger.isNew && !(hit && hit->object->GetTransform().IsInside(GetTransform()))) return Close();
    }
    PlaceCaret();
}

void TextInput::Press(EKey key) {
    std::u32string letters = _letters;
    switch (key) {
    case EKey::Backspace:
        // In "abc" with the place at 2 this removes "b" and leaves the place at 1.
        if (_place > 0) letters.erase(--_place, 1);
        return Take(std::move(letters));
    case EKey::Delete:
        if (_place < letters.size()) letters.erase(_place, 1);
        return Take(std::move(letters));
    case EKey::Left:
        _place -= _place > 0;
        break;
    case EKey::Right:
        _place += _place < _letters.size();
        break;
    case EKey::Home:
        _place = 0;
        break;
    case EKey::End:
        _place = _letters.size();
        break;
    case EKey::Enter:
        if (_lines) Type("\n");
        else Close();
        return;
    case EKey::Back:
        return Close();
    default:
        return;
    }
    // Restarts the blinking, so the caret is visible right after it moves.
    _movedAt = Time::UnscaledNow();
}

bool TextInput::Takes(char32_t letter, const std::u32string& letters) const {
    if (_limit > 0 && static_cast<int>(letters.size()) >= _limit) return false;
    // Control characters are refused, except a line break where several lines are allowed.
    if (_kind == EKind::Any) return letter >= ' ' ? letter != 0x7f : letter == '\n' && _lines;
    if (letter == '-') return _place == 0 && !letters.starts_with('-');
    return (letter >= '0' && letter <= '9') ||
           (_kind == EKind::Decimal && letter == '.' && letters.find('.') == std::u32string::npos);
}

void TextInput::Type(std::string_view text) { Insert(_letters, text); }

void TextInput::Insert(std::u32string letters, std::string_view text) {
    // Each letter is judged against those already taken: with a limit of 3, "xyz" typed behind
    // "ab" adds only "x". The place moves on with each one.
    for (const char32_t letter : Base::ToCodePoints(text))
        if (Takes(letter, letters)) letters.insert(_place++, 1, letter);
    Take(std::move(letters));
}

void TextInput::Take(std::u32string letters) {
    _movedAt = Time::UnscaledNow();
    // The blinking restarts even for a key that changed nothing, but listeners hear only of a
    // different text.
    if (letters == _letters) return;
    _letters = std::move(letters);
    _text = Base::FromCodePoints(_letters);
    Show();
    changed.Raise(_text);
}

void TextInput::Show() {
    if (_label) _label->SetText(_text);
    if (_placeholder) _placeholder->SetActive(_text.empty());
    if (_caret) _caret->Owner().SetActive(_isOpen);
    PlaceCaret();
}

/// While somebody writes, a text larger than its label is pushed to the left, or up, so that the caret stays in sight.
void TextInput::PlaceCaret() {
    if (!_caret || !_label) return;
    UiRect& label = _label->Owner().GetRect();
    Vec2 shift;
    if (_isOpen) {
        constexpr double BLINK = 0.55;
        // Counts half periods since the last edit or move: after 0.6 seconds it is 1, which is
        // odd, and the caret is squeezed to no width.
        const auto half = static_cast<std::int64_t>((Time::UnscaledNow() - _movedAt) / BLINK);
        _caret->SetLocalScale(half % 2 == 0 ? Vec3{1, 1, 1} : Vec3{0, 1, 1});
        const Vec2 end = _label->EndOf(Base::FromCodePoints(std::u32string_view(_letters).substr(0, _place)));
        _caret->SetLocalPosition({end, 0});
        const Rect room = label.LocalRect();
        if (_lines) shift.y = std::max(0.f, room.y - (end.y + _caret->LocalRect().y));
        else shift.x = std::min(0.f, room.XMax() - end.x);
    }
    // Takes back the last shift as it adds the new one, so shifts do not pile up and a closed
    // input has its label back in place.
    label.SetAnchoredPosition(label.AnchoredPosition() + shift - _shift);
    _shift = shift;
}

} // namespace Quillmont::Platform
