#pragma once
#include "game/offers/GroupOfferWindows.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/ui/ScrollView.h"

/// Windows that take their looks from the bundle of their offer. Such offers rest, and only the gallery opens them.
namespace Quillmont::Game {

/// Its template has places, where parts of the bundle are put for each opening. What the bundle lacks is left out. Some
/// parts move every now and then, as long as the window is seen.
class BundleOfferWindow : public GroupOfferWindow {
    COMPONENT(BundleOfferWindow)
protected:
    BundleOfferWindow() = default;

    void SetFromFactory();
    /// Two packs, the cheaper first. False when the offer has fewer.
    bool LoadPair(BankType type, Base::Action<> onClose);
    const Platform::SceneObject* FindPart(std::string_view name) const;     ///< null when the bundle lacks it
    void SetPartText(std::string_view name, const std::string& text) const; ///< some have words on them
    void PlayParts(std::string_view state) const;                           ///< those that know it

    void BeginShow() override;
    void OnCompleteShowing() override;
    void AnimateHide(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    struct Part {
        std::string asset;
        Platform::Ref<Platform::Transform> place; ///< the part is drawn where this stands
        void Fields(Platform::RecordFields& f);
    };
    static Platform::Routine ShowIntervalAnim(Platform::Ref<Platform::Animator> animator);
    static Platform::Routine ShowIntervalParticles(std::vector<Platform::Ref<Platform::ParticleSystem>> systems);
    static Platform::Routine MoveItems(BundleOfferWindow& window, bool areComing);
    void StopCycles();
    void RemoveParts();

    std::vector<Part> _parts;
    std::vector<Platform::Ref<Platform::Animator>> _itemAnimators; ///< of the cards that come one after another
    std::vector<Platform::Ref<Platform::SceneObject>> _made;
    std::vector<Platform::RoutineHandle> _cycles;
};

/// One pack, with something for the room in it.
class SpecialOfferWindow final : public BundleOfferWindow, public LoaderOf<OpenSpecialOfferWindow> {
    COMPONENT(SpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Ui::SimpleTextButton> _closeGroupButton; ///< some kinds have it in place of the one of the frame
    Platform::Ref<Platform::Label> _description, _uniqItemDescription, _coinsCount;
    Platform::Ref<Platform::SceneObject> _moneyPanel;
    Platform::Ref<UIDrop> _uniqItem;
    Platform::Ref<BankItemStartLevelBoostsGroup> _boostPanel;
};

/// Something to put up or to wear; a tap tells what it is.
class DecorPlusNpcSkinItem final : public Platform::Component {
    COMPONENT(DecorPlusNpcSkinItem)
public:
    void Load(const DropItem& skin);
    void ShowTextBubble() { _textBubble->SetActive(true); }
    void HideTextBubble() { _textBubble->SetActive(false); }
    Ui::BaseButton& Button() const { return *_button; }

private:
    Platform::Ref<Ui::DummyButton> _button;
    Platform::Ref<Platform::Image> _image;
    Platform::Ref<Platform::SceneObject> _loaderIcon; ///< until the picture is there
    Platform::Ref<Platform::SceneObject> _textBubble;
    Platform::Ref<Platform::Label> _descriptionBubbleText;
};

/// One pack with things for the room and to wear, on a strip that shows itself once.
class DecorPlusNpcSkinSpecialOfferWindow final : public BundleOfferWindow,
                                                 public LoaderOf<OpenDecorPlusNpcSkinSpecialOfferWindow> {
    COMPONENT(DecorPlusNpcSkinSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void BeginShow() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnItemClick(const Platform::Ref<DecorPlusNpcSkinItem>& item);
    void HideAllTextBubbles();

    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Ui::DummyButton> _tapAnywhereElse;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Platform::Image> _decorItem;
    Platform::Ref<Platform::ScrollView> _scroll;
    std::vector<Platform::Ref<DecorPlusNpcSkinItem>> _items;
    Platform::Tween _scrolling;
};

/// Two packs. What they hold for the room comes when both are bought.
class SimpleSpecialOfferWindow final : public BundleOfferWindow, public LoaderOf<OpenSimpleSpecialOfferWindow> {
    COMPONENT(SimpleSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;
};

/// Two packs with something to wear; one of them is enough.
class DoubleSpecialOfferWithSkinWindow final : public BundleOfferWindow,
                                               public LoaderOf<OpenDoubleSpecialOfferWithSkinWindow> {
    COMPONENT(DoubleSpecialOfferWithSkinWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void OnSold(const Drops& goods) override;

private:
    Platform::Ref<Platform::Label> _labelText;
};

} // namespace Quillmont::Game
