#pragma once
#include "base/Event.h"
#include "platform/input/Input.h"
#include "platform/ui/Control.h"
#include "platform/ui/Label.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// A text that the player writes. Its label is set to the left; tags in what is typed never act.
class TextInput final : public Control, public IClickHandler {
    COMPONENT(TextInput)
public:
    enum class EKind { Any, Whole, Decimal }; ///< which letters it takes

    Base::Event<const std::string&> changed;
    /// It is no longer written in: Enter, Back, or a touch somewhere else.
    Base::Event<const std::string&> ended;

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text); ///< as if it had been typed
    bool IsOpen() const { return _isOpen; }
    void Open();
    void Close();

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnAwake() override;
    void OnDisabled() override { Close(); }
    void OnFrame() override;

private:
    void Type(std::string_view text);
    void Press(EKey key);
    void Insert(std::u32string letters, std::string_view text);
    void Take(std::u32string letters);
    bool Takes(char32_t letter, const std::u32string& letters) const;
    void Show();
    void PlaceCaret();

    Ref<Label> _label;
    Ref<SceneObject> _placeholder; ///< seen while there is no text
    Ref<UiRect> _caret;            ///< below the label's object
    std::string _text;
    EKind _kind = EKind::Any;
    int _limit = 0; ///< letters; 0 is no limit
    bool _lines = false;

    std::u32string _letters;
    std::size_t _place = 0; ///< of the caret among them
    bool _isOpen = false;
    double _movedAt = 0; ///< when the caret moved, since it blinks only while it rests
    Vec2 _shift;         ///< of a text that is larger than its label
};

} // namespace Quillmont::Platform
