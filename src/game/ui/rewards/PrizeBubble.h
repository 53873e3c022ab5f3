#pragma once
#include "game/ui/rewards/UIDrop.h"
#include <optional>

namespace Quillmont::Game {

/// Tells beside a prize what is in it. It is open while its object is switched on.
class PrizeBubble final : public Platform::Component {
    COMPONENT(PrizeBubble)
public:
    struct Options {
        std::string title;
        int dropsPerRow = 0; ///< 0: all in one row
        bool disableOnAnyPress = false;
    };
    /// Closed, and with nothing else in it.
    void Setup(const Drops& drops, const Options& options) { Setup(UIDrop::DatasOf(drops), options); }
    void Setup(const std::vector<UIDrop::Data>& datas, const Options& options);
    /// Without a word: the other way round.
    void ToggleState(std::optional<bool> active = std::nullopt);
    void Clear();
    bool State() const { return Owner().IsActive(); }

protected:
    void OnEnabled() override { WantFrames(true); }
    void OnFrame() override;

private:
    Platform::Ref<Platform::Label> _title;
    std::shared_ptr<Platform::Template> _rowTemplate, _dropTemplate;
    Platform::Ref<Platform::Transform> _dropGroupParent;
    std::vector<Platform::Ref<Platform::SceneObject>> _dropGroups;
    bool _disableOnAnyPress = false, _toggledThisFrame = false;
};

} // namespace Quillmont::Game
