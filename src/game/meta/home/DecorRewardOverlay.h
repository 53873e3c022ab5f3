#pragma once
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/QuestLibraries.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// A look for the house that was won; its picture may come later.
class DecorRewardItem final : public Platform::Component {
    COMPONENT(DecorRewardItem)
public:
    using Picture = std::shared_ptr<const Platform::Sprite>;

    void SetDefault();
    void SetLock(const std::string& description);
    void SetIco(Picture picture);
    void SetNpcSkinIco(Picture picture);

private:
    Platform::Ref<Platform::Image> _ico, _npcSkinIco;
    Platform::Ref<Platform::SceneObject> _loading, _icoGroup, _lockGroup, _particles, _npcSkinGroup;
    Platform::Ref<Platform::Label> _lockDescription;
};

/// Things for the house, in two rows. A tap hands them over; then the player may see the first of them in its place.
class DecorRewardOverlay final : public Ui::Overlay {
    COMPONENT(DecorRewardOverlay)
public:
    static constexpr std::size_t MAX_COUNT_ITEMS_ON_LINE = 6;

    struct Reason {
        std::string placeTag, logType, status; ///< for the report; none without a place
    };
    /// Whoever has paid the reward already names its transaction.
    void Load(const Drops& drops, Reason reason, std::optional<int> transactionId, Base::Action<> onDone);
    /// Before a quest begins there is nothing to win yet.
    void Load(const QuestLibItem& quest, Base::Action<> onDone);
    void OnHideTriggered() override;

protected:
    void AttachListeners() override;
    void DetachListeners() override;
    void PerformHidden() override;
    void ClearAnimation() override;

private:
    using Skins = std::vector<const DecorSkinLibItem*>;
    void CreateItems();
    void Describe(const DecorSkinLibItem& skin);
    void LoadPictures(std::size_t first);
    void Report() const;
    void Scroll(float direction);
    void OnPreviousClick(Ui::BaseButton&) { Scroll(-1); }
    void OnNextClick(Ui::BaseButton&) { Scroll(1); }
    static void ShowInHouse(const Skins& skins, const Base::Action<>& onDone);

    Platform::Ref<Platform::Label> _title, _description, _tap;
    Platform::Ref<Platform::Transform> _upperRow, _lowerRow, _outDecorTransform;
    Platform::Ref<Platform::ScrollView> _scroll;
    Platform::Ref<Platform::CanvasGroup> _everything;
    Platform::Ref<Ui::BaseButton> _previous, _next;
    std::shared_ptr<Platform::Template> _itemTemplate;

    Drops _drops;
    Reason _reason;
    std::optional<int> _transactionId;
    bool _isQuestStart = false, _isTaken = false;
    Skins _skins, _unlocked;
    std::vector<Platform::Ref<DecorRewardItem>> _items;
    Platform::Sequence _fade;
    Base::Action<> _onDone;
};

} // namespace Quillmont::Game
