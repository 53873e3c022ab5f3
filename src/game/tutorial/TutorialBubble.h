#pragma once
#include "game/player/library/TutorialLibrary.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include <vector>

namespace Quillmont::Game {

struct NpcLibItem;

/// Who explains, and one short sentence. It is as large as that needs, and never lies over what it speaks of.
class TutorialBubble final : public Platform::Component {
    COMPONENT(TutorialBubble)
public:
    using Layout = TutorialStepLibItem::Layout;
    using Rects = std::vector<Platform::Rect>;

    /// `kept` stays free, in units of the lessons' layer.
    void Show(const TutorialStepLibItem::Bubble& data, const Rects& kept, Base::Action<> onDone);
    void Hide(Base::Action<> onDone);
    void ForceHide();
    bool IsActive() const { return _isActive; }
    /// Anew, as when the screen has turned.
    void Arrange(const TutorialStepLibItem::Bubble& data, const Rects& kept);

    /// The middle of what has this size, from the upper left corner of a room; y grows upwards.
    static Platform::Vec2 PlaceFor(const Layout& layout, Platform::Vec2 room, Platform::Vec2 size);
    /// Where it lies in the room without covering anything, as near to the wanted place as can be.
    static Platform::Rect FindRoom(Platform::Rect wanted, Platform::Rect room, const Rects& kept);

protected:
    void OnDestroyed() override { _seq.Kill(); }

private:
    void SetText(const std::string& text, Platform::Vec2 room);
    void SetSpeaker(const NpcLibItem* npc, bool isRight);
    float PlateBelow() const;
    void Rest();

    Platform::Ref<Platform::Label> _text, _name;
    Platform::Ref<Platform::Image> _face;
    Platform::Ref<Platform::UiRect> _speaker;
    float _speakerWidth = 0; ///< that the words leave free
    Platform::Sequence _seq;
    bool _isActive = false;
};

} // namespace Quillmont::Game
