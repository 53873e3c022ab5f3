/*
 * Declares the window that sells a pass's paid tier and the card that shows its character. Both
 * are given their pass through Load; the buying window keeps it for the purchase and the state
 * listener, while the card takes what it needs at once.
 */
#pragma once
#include "game/shell/windows/PassWindows.h"
#include "game/ui/PassArt.h"
#include "game/ui/rewards/UIDrop.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Game {

/// What the golden pass brings, and what it costs.
class BattlePassBuyWindow final : public Ui::Window, public LoaderOf<BattlePassBuyWindowEntry> {
    COMPONENT(BattlePassBuyWindow)
public:
    using PassRef = std::shared_ptr<BattlePass>;
    const PassRef& Pass() const { return _pass; }
    void Load(PassRef pass, std::string openedFromTag, Base::Action<> onBuy) override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void SetTexts();
    void SetDecorImages();
    void BuyBattlePass();

    Platform::Ref<Platform::Label> _title, _description, _moneyDescription, _livesCounter, _livesDescription,
        _boostsDescription, _bonusDescription;
    Platform::Ref<Platform::SceneObject> _lives, _infinityLives, _boosts, _noAds, _decors;
    // Order matters: image 0 is the middle one, and a pair of skins uses 1 and 2 instead.
    std::vector<Platform::Ref<Platform::Image>> _decorImages;
    Platform::Ref<Platform::Image> _characterPreview;
    Platform::Ref<Ui::SimpleTextButton> _buyBtn;

    // Shared, so the pass stays alive while the window holds it; picture loads compare against it
    // to tell whether they are stale.
    PassRef _pass;
    std::string _openedFromTag;
    // Called after a paid purchase, once the window was told to close; cleared on destroy.
    Base::Action<> _onBuy;
    Base::Subscription _oneFinger; ///< while it is open
};

/// Who stands behind a pass, at home.
class BattlePassCharacterCardWindow final : public Ui::Window, public LoaderOf<BattlePassCharacterCardWindowEntry> {
    COMPONENT(BattlePassCharacterCardWindow)
public:
    void Load(std::shared_ptr<BattlePass> pass) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _title;
    Platform::Ref<Platform::Image> _character, _background;
    std::vector<Platform::Ref<Platform::Image>> _ribbons, _ribbonTails;
    Platform::Ref<Ui::BaseButton> _tapToClose;
};

} // namespace Quillmont::Game
