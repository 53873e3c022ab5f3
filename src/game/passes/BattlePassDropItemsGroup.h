#pragma once
#include "game/passes/BattlePassDropItem.h"

namespace Quillmont::Game {

/// One stage on the track of a pass: its number between the reward for everybody and the golden one.
class BattlePassDropItemsGroupBase : public Platform::Component {
    COMPONENT(BattlePassDropItemsGroupBase)
public:
    virtual void Load(const BattlePass::PassRef& pass, int stage, BattlePassDropItem::IOwner& owner);
    /// Moves it to those that are reached, or to those to come.
    void SetParent(Platform::Transform& parent, bool completed);
    bool IsCompleted() const { return _isCompleted; }
    /// From the pass, as it is now.
    void UpdateStates();
    void SetLocked(bool isLocked);
    void SetDisabledIfTimeEnd();
    void ClearItems();
    /// What is out of sight neither moves nor is drawn.
    void SetSeen(bool isSeen);

    /// The stage was reached just now. Answers when the next one may follow.
    virtual float SetOpenAnim(Platform::Sequence& sequence, float delay, bool isLastState) = 0;

    BattlePassDropItem& FreeItem() const { return *_freeItem; }
    BattlePassDropItem& PaidItem() const { return *_paidItem; }

protected:
    BattlePassDropItemsGroupBase() = default;
    virtual void ShowCompleted(bool isCompleted) = 0;
    void OpenItems(Platform::Sequence& sequence, float delay);
    int Stage() const { return _stage; }
    const BattlePass& Pass() const { return *_pass; }
    Platform::UiRect& LevelIcon() const { return *_levelIco; }

private:
    Platform::Ref<Platform::Label> _levelNumber, _reachedNumber;
    Platform::Ref<BattlePassDropItem> _freeItem, _paidItem;
    Platform::Ref<Platform::UiRect> _levelIco;
    Platform::Ref<Platform::Image> _levelGround, _levelRing; ///< in the colours of the pass
    Platform::Ref<Platform::SceneObject> _content;

    BattlePass::PassRef _pass;
    int _stage = 0;
    bool _isCompleted = false;
};

/// Its disc turns golden when the stage is reached.
class BattlePassDropItemsGroup final : public BattlePassDropItemsGroupBase {
    COMPONENT(BattlePassDropItemsGroup)
public:
    float SetOpenAnim(Platform::Sequence& sequence, float delay, bool isLastState) override;

protected:
    void ShowCompleted(bool isCompleted) override { _levelStar->SetActive(isCompleted); }

private:
    Platform::Ref<Platform::SceneObject> _levelStar;
};

/// A stop on a path, which fills up to the next one when the stage is passed.
class BattlePassOneSpriteDropItemsGroup final : public BattlePassDropItemsGroupBase {
    COMPONENT(BattlePassOneSpriteDropItemsGroup)
public:
    void Load(const BattlePass::PassRef& pass, int stage, BattlePassDropItem::IOwner& owner) override;
    float SetOpenAnim(Platform::Sequence& sequence, float delay, bool isLastState) override;

protected:
    void ShowCompleted(bool isCompleted) override;

private:
    bool HasFullLine() const;

    Platform::Ref<Platform::SceneObject> _levelStar, _line;
    Platform::Ref<Platform::Image> _completeLine; ///< filled from its beginning
    bool _isLineShown = false;
};

} // namespace Quillmont::Game
