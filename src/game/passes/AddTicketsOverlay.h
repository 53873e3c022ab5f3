#pragma once
#include "game/passes/PassSideItems.h"
#include "game/shell/IWindowGame.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// Tickets of one pass on their way to its button beside the home.
class AddTicketsBPOverlayItem final : public Platform::Component {
    COMPONENT(AddTicketsBPOverlayItem)
public:
    void Load(const BattlePass& pass);
    void AnimateShow(Platform::Sequence& sequence, Platform::Transform& button);

private:
    Platform::Ref<Platform::Image> _crystal;
    Platform::Ref<Platform::Label> _countAdded;
    Platform::Ref<Platform::Transform> _count;              ///< what moves with the number
    Platform::Ref<Platform::SceneObject> _sparks, _landing; ///< around the ticket, and around the button
};

/// Shows the tickets that the last level brought: they pop up over the buttons of their passes and fly in.
class AddTicketsBPOverlay final : public Ui::Overlay {
    COMPONENT(AddTicketsBPOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::Pass;

    /// Something can be shown.
    static bool IsDue();
    void Load(Base::Action<> onDone);
    void OnHideTriggered() override {} // it goes by itself

protected:
    void AnimateShowChildren() override;
    void ClearAnimation() override {
        _sequence.Kill();
        _patience.Kill();
    }
    void OnFrame() override;

private:
    struct Part {
        Platform::Ref<AddTicketsBPOverlayItem> item;
        Platform::Ref<BattlePassSidePanelItem> button;
    };
    void Fly();

    Platform::Ref<AddTicketsBPOverlayItem> _bpItem, _shortBpItem;
    std::vector<Part> _parts;
    Platform::Sequence _sequence;
    Platform::Tween _patience;
};

} // namespace Quillmont::Game
