#pragma once
#include "game/shell/ITestMachine.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

enum class EHudPanel : std::uint8_t;
enum class MainScreenType : std::int32_t;

enum class StateContext : std::int32_t {
    WindowQuestOpen = 0,
    WindowQuestClose = 1,
    QuestBought = 2,
    SelectSkin = 3,
    Dialog = 4,
    StopTransition = 5,
    EndChapter = 6,
    Tutorial = 7,
    TakeReward = 8,
    DownloadBundles = 9,
};

/// Goes through the story by itself: it begins the first quest on the list, hears everything out, takes the first look
/// that is offered, and rests when no quest is left. It never looks at the screen. The game tells where it waits, and
/// by that and by its own state the machine knows what to press; TestMachine.cpp has the table.
class TestMachine final : public ITestMachine, public Base::Trackable {
public:
    enum class EHook {
        OpenWindowQuest,
        TryBuyQuest,
        SelectSkin,
        ShowDialog,
        Tutorial,
        EndChapter,
        TryTakeReward,
        CompletedTM,
        DownloadBundles,
        DownloadBundlesCompleted,
        StopTransition,
    };
    /// What is pressed, at once or a second later.
    struct Press {
        void (TestMachine::*act)() = nullptr;
        bool isDelayed = false;
    };

    ~TestMachine() override { StopPresses(); }

    void Activate() { _isActive = true; }
    void Deactivate(); ///< nothing is pressed any more
    bool IsActive() const { return _isActive; }
    StateContext State() const { return _state; }
    int CurrentQuestId() const { return _currentQuestId; } ///< that it began last
    void NeedLog(bool isNeeded) { _needLog = isNeeded; }

    void OpenWindowQuest() override { Handle(EHook::OpenWindowQuest); }
    void TryBuyQuest() override { Handle(EHook::TryBuyQuest); }
    void SelectSkin() override { Handle(EHook::SelectSkin); }
    void Dialog() override { Handle(EHook::ShowDialog); }
    void Tutorial(TutorialTrigger trigger) override;
    void EndChapter() override { Handle(EHook::EndChapter); }
    void TryTakeReward() override { Handle(EHook::TryTakeReward); }
    void CompletedTM() override { Handle(EHook::CompletedTM); }
    void DownloadBundles() override { Handle(EHook::DownloadBundles); }
    void DownloadBundlesCompleted() override { Handle(EHook::DownloadBundlesCompleted); }

    // The presses. Each does nothing when what it presses is not there.

    void PressQuestPanel();
    void BuyFirstQuest();
    void PressCurtain();
    void TapOverlay();
    void AcceptSkin();
    void LeaveDownload();
    void TellTheEnd();
    void OpenAgain();

private:
    void Handle(EHook hook);
    void TransitionTo(StateContext next);
    void Do(const Press& press);
    void Delay(const char* what, float seconds, void (TestMachine::*act)());
    void StopPresses() { Platform::Tween(std::exchange(_delayed, {})).Kill(); }
    void AnswerLesson(TutorialTrigger trigger);
    static void PressMenu(MainScreenType type);
    static void PressButton(EHudPanel panel);
    void PressSelectionEnd();

    StateContext _state = StateContext::WindowQuestClose;
    EHook _currentMethod = EHook::OpenWindowQuest;
    Platform::Tween _delayed; ///< press; a second one takes its place
    std::string _label;       ///< by which the log names it when it fails
    int _currentQuestId = 0;
    bool _isActive = false, _needLog = false;
};

} // namespace Quillmont::Game
