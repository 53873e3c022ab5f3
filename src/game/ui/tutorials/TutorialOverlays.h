#pragma once
#include "game/ui/tutorials/GameCycleItemView.h"
#include "platform/ui/Button.h"
#include "ui/framework/overlays/Overlay.h"
#include <array>

namespace Quillmont::Game {

/// How the game goes round, for a player who lacks coins: win levels, tick something off, make it home. The pictures of
/// the first two lead there.
class MetaTutorialOverlay final : public Ui::Overlay {
    COMPONENT(MetaTutorialOverlay)
public:
    static constexpr float MainItemShowTime = 0.5f;

    /// Whether it is shown.
    static bool IsActive() { return _isActive; }
    /// From the window of quests its second picture leads back there.
    void Load(bool fromQuest);
    void PrepareForAnimation(float delay) override;

protected:
    void AttachListeners() override;
    void DetachListeners() override;
    void AnimateShowChildren() override;
    void AnimateHideChildren() override;
    void PerformHidden() override { _isActive = false; }
    void ClearAnimation() override;
    void PerformDispose() override { _isActive = false; }

private:
    std::array<GameCycleItemView*, 3> Items() { return {&_makeupDressupRenovate, &_beatLevels, &_completeTasks}; }
    void AnimateMainItem(Base::Action<> onDone);
    void ShowNextItem();
    void OnLevelBtnClick();
    void OnQuestBtnClick();

    inline static bool _isActive = false;
    GameCycleItemView _beatLevels, _completeTasks, _makeupDressupRenovate;
    Platform::Ref<Platform::CanvasGroup> _mainItem;
    Platform::Ref<Platform::Button> _levelBtn, _questBtn;
    Platform::Ref<Platform::Label> _levelNumber;
    Platform::Sequence _appearingSeq;
    int _currentItemIndex = -1;
    bool _fromQuest = false;
    std::vector<Base::Subscription> _clicks;
};

/// The same for the coins of the neighbour, which his levels bring.
class HubTutorialOverlay final : public Ui::Overlay {
    COMPONENT(HubTutorialOverlay)
public:
    void Load();

protected:
    void AttachListeners() override;
    void DetachListeners() override { _click = {}; }

private:
    void OnLevelBtnClick();

    Platform::Ref<Platform::Label> _title, _subtitle, _completeLevels, _getRewards, _purchase, _clickToPlay,
        _levelNumber;
    Platform::Ref<Platform::Button> _levelBtn;
    Base::Subscription _click;
};

} // namespace Quillmont::Game
