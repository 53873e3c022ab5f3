#pragma once
#include "game/ui/PassArt.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Stands in another window and offers the golden pass there. It goes when the pass is over.
class PassPanel : public Platform::Component {
    COMPONENT(PassPanel)
public:
    /// Null without its template.
    template<class P>
    static Platform::SceneObject* Make(const BattlePass::PassRef& pass, Platform::Transform& place,
                                       Base::Action<> onPurchased) {
        const auto made = PassArt::FindTemplate(*pass, P::StaticType().Name());
        if (!made) return nullptr;
        P& panel = made->template Instantiate<P>(&place);
        panel.Load(pass, std::move(onPurchased));
        return &panel.Owner();
    }
    void Load(const BattlePass::PassRef& pass, Base::Action<> onPurchased);

protected:
    PassPanel() = default;
    virtual void ShowWorth() = 0; ///< what it brings in this place
    Platform::Ref<Platform::Label> _rewardsLabel;

private:
    void Activate();

    Platform::Ref<Platform::Label> _bpTitle, _goldPass;
    Platform::Ref<Ui::SimpleTextButton> _activateBtn;
    Platform::Ref<Platform::Image> _bg, _decor;
    BattlePass::PassRef _pass;
    Base::Action<> _onPurchased;
    Base::Subscription _changes;
};

/// Whoever is out of moves gets some.
class BattlePassTurnsPanel final : public PassPanel {
    COMPONENT(BattlePassTurnsPanel)
protected:
    void ShowWorth() override;

private:
    Platform::Ref<Platform::Label> _description, _turnsCount;
};

/// Whoever is out of lives may have more of them.
class BattlePassLivesPanel final : public PassPanel {
    COMPONENT(BattlePassLivesPanel)
protected:
    void ShowWorth() override;

private:
    Platform::Ref<Platform::Label> _livesCount;
};

} // namespace Quillmont::Game
