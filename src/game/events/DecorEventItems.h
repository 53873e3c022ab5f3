#pragma once
#include "game/player/economy/Price.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/Progressbars.h"

/// What stands in the window of the event that has furniture for tokens.
namespace Quillmont::Game {

/// One piece: its picture, what it costs, or that the player has it.
class BattlePassDecorEventDropItem final : public Platform::Component {
    COMPONENT(BattlePassDecorEventDropItem)
public:
    class IOwner {
    public:
        virtual void OnDecorItemClick(const DecorSkinLibItem& skin) = 0; ///< to be seen in its room
        virtual void TakeItem(const DecorSkinLibItem& skin, const Price& price) = 0;

    protected:
        ~IOwner() = default;
    };

    /// The so-many-th of those sorted for buying; there may be none.
    void Load(int index, IOwner& owner);
    void SetLocked(bool isLocked);
    void SetDisabledIfTimeEnd();
    void ShowArt(const std::shared_ptr<Platform::Template>& piece); ///< of the event; there may be none
    void Clear();                                                   ///< late pictures come to nobody
    /// Nothing is left to be bought here.
    bool HasUnclaimeDecor() const { return !_skin || _skin->IsOwned(); }

protected:
    void OnAwake() override;

private:
    void LoadPicture();

    Platform::Ref<Platform::Image> _skinImage;
    Platform::Ref<Platform::Label> _price;
    Platform::Ref<Ui::BaseButton> _buyButton, _previewBtn;
    Platform::Ref<Platform::SceneObject> _buyContent, _checkGO, _loader, _card;
    Platform::Ref<Platform::Transform> _decorPlace;
    std::vector<Platform::Ref<Platform::Image>> _colored; ///< as the edges of this event

    IOwner* _owner = nullptr;
    const DecorSkinLibItem* _skin = nullptr;
    Price _cost;
    Platform::Ref<Platform::SceneObject> _decor;
    int _request = 0;
};

/// Two of them, beside or above each other.
class BattlePassDecorEventDropItemsGroup final : public Platform::Component {
    COMPONENT(BattlePassDecorEventDropItemsGroup)
public:
    void Load(int index, BattlePassDecorEventDropItem::IOwner& owner);
    void SetLocked(bool isLocked);
    void SetDisabledIfTimeEnd();
    /// The first group has some of the event's art on it.
    void ShowArt(bool isVertical);
    void ClearItems();
    bool HasUnclaimeDecor() const { return _firstItem->HasUnclaimeDecor() && _secondItem->HasUnclaimeDecor(); }
    void SetSeen(bool isSeen);

private:
    Platform::Ref<BattlePassDecorEventDropItem> _firstItem, _secondItem;
    Platform::Ref<Platform::SceneObject> _content;
};

/// A chest: shut with the number that opens it, or taken. A tap tells what it holds.
class BPPrizeItemChest final : public Platform::Component {
    COMPONENT(BPPrizeItemChest)
public:
    void Load(int index);
    void UpdateState();
    void HideHelpPanel() { _bubble->ToggleState(false); }

protected:
    void OnAwake() override;

private:
    Platform::Ref<Ui::BaseButton> _btn;
    Platform::Ref<Platform::SceneObject> _shine, _check;
    Platform::Ref<Platform::Label> _count;
    Platform::Ref<PrizeBubble> _bubble;
    int _index = 0;
};

/// How much of the furniture the player has, and the chests that this opens.
class BattlePassDecorEventPrizeItem final : public Platform::Component {
    COMPONENT(BattlePassDecorEventPrizeItem)
public:
    void Load();
    /// Shows the next chest that has opened, if any. Answers once: true when the event is over with it.
    void TryGetChest(Base::Action<bool> onDone);
    void HideHelpPanel();

private:
    void UpdateChestsState();

    Platform::Ref<Platform::Label> _label, _count;
    Platform::Ref<Ui::Progressbar> _progressBar;
    std::vector<Platform::Ref<BPPrizeItemChest>> _chests;
    std::vector<Platform::Ref<Platform::Image>> _colored; ///< behind the chests
};

} // namespace Quillmont::Game
