#pragma once
#include "game/player/library/HomeLibraries.h"
#include "game/ui/offers/OfferWindow.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// Sells something for the player's own home, with whatever else the pack holds. It can be looked at in its place
/// before it is bought, and is put up there afterwards. Whoever opened the window hears of its end when all that is
/// over.
class DecorOfferWindow : public OfferWindow {
    COMPONENT(DecorOfferWindow)
protected:
    /// Opens the same window anew, without the queue.
    using Reopen = Base::Action<Base::Action<>>;

    DecorOfferWindow() = default;

    /// What each `Load` begins with, and most often all of it.
    bool LoadDecorOffer(BankType type, Base::Action<> onClose, Reopen reopen);

    void AttachListeners() override;
    void OnSold(const Drops& goods) override;
    void ClearOnDestroy(bool restart) override;

private:
    void ShowArt();
    void ShowDrops(Drops goods);
    void OnDecorClick(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Ui::DummyButton> _decorBtn;
    Platform::Ref<Platform::Label> _description, _sale;
    Platform::Ref<Platform::SceneObject> _saleContent;
    Platform::Ref<Platform::Image> _decorImg; ///< none where the background shows it
    Platform::Ref<UIDrop> _currencyDrop;
    Platform::Ref<BankItemStartLevelBoostsGroup> _drops;
    Platform::Ref<Platform::Image> _background, _bgImage, _panelImage; ///< the pack's picture, and what it paints
    Platform::Ref<Platform::Transform> _mascotParent;

    const DecorSkinLibItem* _dropDecor = nullptr;
    Platform::Ref<Platform::SceneObject> _mascot;
    Reopen _reopen;
};

} // namespace Quillmont::Game
