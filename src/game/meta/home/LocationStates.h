#pragma once
#include "core/process/Process.h"
#include "core/states/StateMachine.h"
#include "game/meta/home/LocationPreviews.h"
#include "game/meta/home/QuestPopupPanel.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/ui/GameUIController.h"

/// What the player may do in a place. Each state sets the user interface, the furniture, the people and the camera up
/// for it.
namespace Quillmont::Game {

using ScreenEnterType = GameUIController::ScreenEnterType;

class QuestLibItem;

class BaseLocationState : public Core::BaseState, public Base::Trackable {
protected:
    using BaseState::BaseState;
    /// Nothing where there is no HUD.
    template<class... Params, class... Args>
    static void Hud(void (GameUIController::*operation)(Params...), Args&&... args) {
        if (auto* ui = GameUIController::TryGet()) (ui->*operation)(std::forward<Args>(args)...);
    }
    /// Of a panel with one button, while the state lasts.
    void OnClick(EHudPanel panel, Base::Action<> action);
    static bool IsLocationShown();
    static void HidePeople();
    static void BlockSelector(bool isBlocked);

    std::vector<Base::Subscription> _listening; ///< while the state lasts
};

/// Looking around.
class IdleState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "Idle";
    IdleState() : BaseLocationState(TYPE) {}
    void Prepare(ScreenEnterType screenEnterType, bool afterDialogue);
    void PerformEnter() override;
    void PerformExit() override;

private:
    void OnDecorSwitch(SceneDecor& decor);

    ScreenEnterType _screenEnterType = ScreenEnterType::NotEnter;
    bool _afterDialogue = false;
};

/// The player leaves.
class LockedIdleState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "lockedIdle";
    LockedIdleState() : BaseLocationState(TYPE) {}
    void PerformEnter() override;
    void PerformExit() override {}
};

class CutsceneState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "Cutscene";
    CutsceneState() : BaseLocationState(TYPE) {}
    void PerformEnter() override;
    void PerformExit() override;
};

/// A bubble over everything that can be changed.
class EditDecorState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "EditDecor";
    EditDecorState() : BaseLocationState(TYPE) {}
    void PerformEnter() override;
    void PerformExit() override;
};

/// One thing and its variants. Whatever is not accepted is as it was before.
class BuyDecorState final : public BaseLocationState {
public:
    using Done = Base::Action<>;
    using OnChosen = Base::Action<std::string>;
    static constexpr const char* TYPE = "BuyDecor";

    struct Choice {
        SceneDecor* decor = nullptr;
        OnChosen onSelectDone = nullptr;
        Done onSelectAborted = nullptr;
        bool isFromQuest = false, fromHub = false;
        const QuestLibItem* hubQuest = nullptr;
        Done onDone = nullptr;
    };

    BuyDecorState() : BaseLocationState(TYPE) {}
    void Prepare(Choice choice);
    void PerformEnter() override;
    void PerformExit() override;

private:
    void OnDecorPreloaded();
    void TryShowPanel();
    void OnChosenDecorChanged(SkinPanelItem& item, const Done& onDone);
    void OnAccept(SkinPanelItem& item);
    void OnDecline();

    Choice _choice;
    Platform::Ref<SceneDecor> _currentDecor;
    std::shared_ptr<Core::Process> _preloadDecorProcess;
    std::string _originalState;
    Platform::Ref<SkinsPanel> _decorPanel; ///< since it was first shown
    bool _isEnterDone = false, _isDecorPreloadDone = false, _panelIsShow = false;
    bool _onDecorVariantChanged = false;
};

/// Looks at skins in their place before they are bought.
class DecorPreviewState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "decorPreview";
    DecorPreviewState() : BaseLocationState(TYPE) {}
    void Prepare(std::shared_ptr<const PreviewDecors> decors);
    void PerformEnter() override;
    void PerformExit() override;

private:
    std::shared_ptr<const PreviewDecors> _previewDecors;
};

/// A thing for what a battle pass has brought, seen in its place. The event brings the panels that sell it.
class BPEventBuyDecorState final : public BaseLocationState {
public:
    static constexpr const char* TYPE = "BuyBpEventDecorDecor";
    BPEventBuyDecorState() : BaseLocationState(TYPE) {}
    void Prepare(std::shared_ptr<const BPEventDecor> decor);
    void PerformEnter() override;
    void PerformExit() override;
    void OnBuyDecorClick(); ///< pays and gives it once

private:
    static void Leave(bool afterBuyDecor);
    void LeaveWithEvent();

    std::shared_ptr<const BPEventDecor> _decor;
    bool _decorBuyed = false;
};

/// One quest and its price, before it begins.
class QuestPopupState final : public BaseLocationState {
public:
    using Done = Base::Action<>;
    static constexpr const char* TYPE = "QuestPopup";
    QuestPopupState() : BaseLocationState(TYPE) {}
    void Prepare(int questId, Done onQuestConfirmed, Done onQuestCancelled, Done onPopupDone);
    void PerformEnter() override;
    void PerformExit() override;

private:
    void OnBegun();
    void Answer(const Done& answer);

    int _questId = 0;
    Done _onQuestConfirmed, _onQuestCancelled, _onPopupDone;
    Platform::Ref<QuestPopupPanel> _questPopupPanel;
};

} // namespace Quillmont::Game
