#pragma once
#include "game/meta/home/SceneDecor.h"
#include "game/player/economy/Purchase.h"
#include "game/player/library/QuestLibraries.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Game {

/// One look to choose: its picture, what it costs, and a bubble to keep it.
class SkinPanelItem final : public Ui::BaseButton {
    COMPONENT(SkinPanelItem)
public:
    using OnConfirm = Base::Action<SkinPanelItem&>;
    using Done = Base::Action<>;
    using WatchAds = Base::Action<Done>; ///< calls back when a film was seen to its end

    enum class State : std::int32_t { Normal = 0, Chosen = 1, Empty = 2 };

    void Load(const NpcSkinLibItem& skin, OnConfirm onConfirm, WatchAds watchAds);
    void Load(const DecorSkinLibItem& skin, SceneDecor& decor, OnConfirm onConfirm, WatchAds watchAds);
    /// Clears something away, for what the quest costs.
    void Load(const QuestLibItem& hubQuest, SceneDecor& decor, OnConfirm onConfirm, WatchAds watchAds);

    const std::string& DecorVariant() const { return _decorVariant; } ///< empty for clothes
    SceneDecor* Decor() const { return _decor.TryGet(); }
    const NpcSkinLibItem* SkinLibItem() const { return _skin; }
    const Game::DecorSkinLibItem* DecorSkinLibItem() const { return _decorSkin; }
    bool IsSelected() const { return _state == State::Chosen; }
    void ToggleSelection() { IsSelected() ? SetNormal() : SetChosen(); }
    void SetNormal();
    void SetChosen();
    bool IsEarnedByAds() const { return _adsTransaction && _adsTransaction->Complete(); }
    void Confirm() { OnConfirmClick(); }           ///< as a tap on its bubble would
    void Withdraw() { _onConfirmClick = nullptr; } ///< another one was kept

    /// Below its place, from where it comes up.
    void PrepareForAnimation();
    Platform::Image* TutorialMask() const { return _background.TryGet(); }

protected:
    void OnDestroyed() override;
    void PerformOnClick() override;
    void AnimateShow() override;
    void AnimateHide() override;

private:
    void Setup(const PaidSettings* paid, const std::string& adId, OnConfirm onConfirm, WatchAds watchAds);
    void ShowPrice(const PaidSettings& paid);
    Base::Action<std::shared_ptr<const Platform::Sprite>> OnPreview();
    void SetAdFrameActive(bool active, bool chosen);
    void UpdateProgressBar();
    bool IsOwned() const;
    Purchase For(Purchase::Cost cost) const;
    void OnConfirmClick();
    void OnWatchAds();
    void OnAdWatched();
    void MoveContent(float y);
    void Lift(bool isChosen);

    Platform::Ref<Platform::SceneObject> _content, _loaderIcon, _adFrame, _buyPanel, _glow, _ownedMark;
    Platform::Ref<Platform::Transform> _lift;
    Platform::Ref<Platform::Image> _decorIcon, _background, _icoEmpty, _currencyIcon;
    Platform::Ref<Platform::Label> _priceLabel, _adProgressBarText, _adLabel;
    Platform::Ref<Ui::Progressbar> _adProgressBar;
    Platform::Ref<Ui::SimpleTextButton> _confirmBubble, _adWatchButton;
    std::shared_ptr<const Platform::Sprite> _chosenBackground, _normalBackground, _trashRemoveIcon;

    State _state = State::Empty;
    std::string _decorVariant;
    Platform::Ref<SceneDecor> _decor;
    const NpcSkinLibItem* _skin = nullptr;
    const Game::DecorSkinLibItem* _decorSkin = nullptr;
    OnConfirm _onConfirmClick; ///< none any more once it was confirmed
    WatchAds _watchAds;
    std::optional<PaidSettings::EPaidType> _paidType; ///< none: free, or owned
    std::optional<DropItem> _dropItem;
    std::optional<AdsPriceController::Transaction> _adsTransaction;
    std::optional<Price> _price;
};

} // namespace Quillmont::Game
