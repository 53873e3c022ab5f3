#pragma once
#include "game/ui/Timeline.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// Explains an event in three pictures: they grow one after another, then their names, then the arrows between them. A
/// tap closes it.
class EventInfoOverlay : public Ui::Overlay {
    COMPONENT(EventInfoOverlay)
public:
    void Load(Base::Action<> onDone); ///< before each show

protected:
    EventInfoOverlay() = default;
    static constexpr int OWN_PARTS = 7; ///< the title, pictures and names stand before them
    /// For overlays with other parts than arrows and a word at the end: how they come.
    virtual std::span<const KeyTime> AfterPictures() const;
    void AnimateShowChildren() override;
    void AnimateHideChildren() override;
    void ClearAnimation() override { _sequence.Kill(); }

private:
    void PrepareAnimation();

    /// The title, picture and name of each step, both arrows, and what to do next.
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
