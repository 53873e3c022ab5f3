#pragma once
#include "game/player/economy/AdsPriceController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/passes/BattlePass.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Game {

/// How many films were watched for something that costs several.
class BattlePassAdsProgress final : public Ui::Progressbar {
    COMPONENT(BattlePassAdsProgress)
public:
    void LoadPrice(int films) {
        _films = films;
        Load(0, static_cast<float>(films));
    }

protected:
    void UpdateCounters() override;

private:
    Platform::Ref<Platform::Label> _progressLabel;
    int _films = 1;
};

/// One reward of a stage: for everybody, or golden. A tap takes it, and else tells why not.
class BattlePassDropItem final : public Platform::Component {
    COMPONENT(BattlePassDropItem)
public:
    enum class EKind : std::int32_t {
        Free = 0,
        Paid = 1,   ///< for whoever has bought the pass
        Ads = 2,    ///< for a film
        AllAds = 3, ///< for several
    };
    enum class BPDropState : std::int32_t { None = 0, SingleDrop = 1, BoxDrop = 2, Skin = 3 };
    using Skins = std::vector<const DecorSkinLibItem*>;

    /// The window that it stands in.
    class IOwner {
    public:
        virtual ~IOwner() = default;
        virtual void LockWin() = 0;
        virtual void UnlockWin() = 0;
        virtual void ShowGroupDropInfo(const BattlePassDropItem& item) = 0; ///< what its chest holds
        virtual void ShowTextBubble(const BattlePassDropItem& item) = 0;    ///< why it stays shut
        virtual void OnDecorItemClick(const Skins& skins, BPDropState state) = 0;
        virtual void OnDecorSkinGet(const DecorSkinLibItem& skin) = 0;
        virtual void OnNpcSkinGet(const NpcSkinLibItem& skin) = 0;
        /// A single reward was taken at this place of the world.
        virtual void OnSingleDropGet(const DropItem& reward, Platform::Vec3 from) = 0;
        virtual void OnTaken() = 0;
    };

    void Load(BattlePass::PassRef pass, int step, bool isGold, IOwner& owner);
    /// Films come and go, and the pass may have been bought.
    void UpdateType();
    /// `isReached`: its stage.
    void SetState(bool isTaken, bool isReached);
    void SetLocked(bool isLocked);
    /// The time is over; it stays locked until it is loaded again.
    void SetDisabledIfTimeEnd();
    void Clear();

    /// The stage was reached just now.
    void SetOpenAnim(Platform::Sequence& sequence, float delay);
    /// A gleam crosses golden cards now and then.
    void TogglePaidIdleAnimation(bool isOn);

    const Drops& Drop() const { return _drop; }
    bool HasReward() const { return !_datas.empty(); }
    const std::vector<UIDrop::Data>& Datas() const { return _datas; }
    bool IsGoldItem() const { return _isGold; }
    bool IsAllAds() const { return _type == EKind::AllAds; }
    bool IsTaken() const { return _isTaken; }
    bool IsAvailable() const { return _isAvailable; }
    BPDropState State() const { return _state; }

protected:
    void OnAwake() override;
    void OnDestroyed() override { Clear(); }

private:
    EKind FindType() const;
    void ShowReward();
    void ShowSkin(const UIDrop::Data& data);
    void LoadFilms();
    void Refresh(); ///< what can be touched, and how it looks
    void TakeItem();
    void WatchFilm();
    void Collect();
    void OnCollectDone();
    void OnCollected();
    void ShowSkinsWon();

    Platform::Ref<Platform::SceneObject> _simpleDrop, _skin, _prizeGroup;
    Platform::Ref<UIDrop> _dropView;
    Platform::Ref<Platform::Image> _skinImage, _chest;
    std::shared_ptr<const Platform::Sprite> _freeChest, _goldChest;
    Platform::Ref<Platform::SceneObject> _card, _takenCard, _checkGO, _lockGO;
    Platform::Ref<Platform::Animator> _lockAnim;
    Platform::Ref<Platform::CanvasGroup> _picture, _takeCanvas;
    Platform::Ref<Platform::SceneObject> _takeContent, _adsTakeContent;
    Platform::Ref<BattlePassAdsProgress> _allAdsTakeContent;
    Platform::Ref<Platform::Label> _takeButtonLabel;
    Platform::Ref<Platform::UiRect> _dropItem; ///< moves to `_aside` when there is a button beside it
    Platform::Ref<Platform::UiRect> _middle, _aside;
    Platform::Ref<Ui::BaseButton> _previewBtn, _takeButton;
    Platform::Ref<Platform::UiRect> _highlight, _shine;

    BattlePass::PassRef _pass;
    IOwner* _owner = nullptr;
    int _step = 0;
    bool _isGold = false;
    EKind _type = EKind::Free;
    BPDropState _state = BPDropState::None;
    Drops _drop;
    std::vector<UIDrop::Data> _datas;
    Skins _decorSkins;
    std::optional<AdsPriceController::Transaction> _adsTransaction;
    bool _isTaken = false, _isReached = false, _isAvailable = false, _isLocked = false, _isOver = false;
    Platform::Sequence _paidIdleAnimation, _sequence;
};

} // namespace Quillmont::Game
