#pragma once
#include "game/offers/PackPrice.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/TextButtons.h"

/// The cards of offers that sell several packs, and what such offers show of their goods.
namespace Quillmont::Game {

/// One of the packs. What follows from a click is up to the window.
class SpecialOfferBuyItem : public Platform::Component {
    COMPONENT(SpecialOfferBuyItem)
public:
    Base::Event<const BankLibItem&> OnBuyClick;

    void Load(const BankLibItem& pack, bool isBought);
    const BankLibItem& Pack() const { return *_bankItem; }
    void SetBought(bool isBought); ///< then it can't be bought again

    /// The window comes or goes.
    virtual void Show() {}
    virtual void Hide() {}

protected:
    SpecialOfferBuyItem() = default;
    void OnAwake() override;
    virtual void SetDrop(const Drops& drops) = 0;

private:
    Platform::Ref<Platform::Label> _title;
    Platform::Ref<Ui::SimpleTextButton> _buyBtn;
    Platform::Ref<Platform::CanvasGroup> _content;
    Platform::Ref<Platform::SceneObject> _completeIcon;
    const BankLibItem* _bankItem = nullptr;
};

/// With all that it holds, and what it cost before.
class DoubleSpecialOfferBuyItem final : public SpecialOfferBuyItem {
    COMPONENT(DoubleSpecialOfferBuyItem)
protected:
    void SetDrop(const Drops& drops) override;

private:
    Platform::Ref<OfferDrops> _drops;
    Platform::Ref<PackPrice> _price;
};

/// All that it holds, one above the other. It appears once the card has come.
class TripleSpecialOfferBuyItem final : public SpecialOfferBuyItem {
    COMPONENT(TripleSpecialOfferBuyItem)
public:
    void Show() override;
    void Hide() override;

protected:
    void OnDestroyed() override { _dropsCome.Kill(); }
    void SetDrop(const Drops& drops) override;

private:
    Platform::Ref<Platform::Animator> _animator;
    std::shared_ptr<Platform::Template> _simpleDropItem;
    Platform::Ref<Platform::SceneObject> _simpleDropsLayout;
    Platform::Sequence _dropsCome;
};

/// Something to wear.
class NpcSkinOfferPanelItem final : public Platform::Component {
    COMPONENT(NpcSkinOfferPanelItem)
public:
    /// Without a preview the icon stays as it is.
    void Load(const NpcSkinLibItem& skin);

private:
    Platform::Ref<Platform::Image> _decorIcon;
};

} // namespace Quillmont::Game
