#pragma once
#include "game/events/MysteryCaseItems.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/EventWindows.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Game {

/// The event with the closed cases. It begins with a page that says what may be in them; then one is opened on each
/// level, until the player takes what was found, loses it, or has come to the top. A tap ends any animation at once.
class MysteryCaseWindow final : public Ui::Window,
                                public LoaderOf<OpenMysteryCaseWindow>,
                                public CurrentWindow<MysteryCaseWindow> {
    COMPONENT(MysteryCaseWindow)
public:
    bool IsReadyForInteraction() const { return _isReady; } ///< a case can be chosen
    const std::vector<Platform::Ref<MysteryCaseBoxItem>>& Boxes() const { return _boxes; }
    Platform::UiRect& TutorialMask() const { return *_tutorialMask; }
    EMysteryCaseState CurrentWindowState() const { return _currentWindowState; }

    /// Of one that is open already the player sees no more than before.
    void Load(EMysteryCaseState state, Base::Action<> onClose) override;
    void OnCloseTriggered() override;

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;
    void OnFrame() override;

private:
    static constexpr int STEPS = 5; ///< on a page

    void Enter(EMysteryCaseState state);
    void SetTexts();
    void SetStartButton();
    void SetProgress(int currentLevel);
    void SetTimers();
    static int FirstLevelOfPage(int level);

    void OnFreePlayClick(Ui::BaseButton&);
    void OnPlayClick(Ui::BaseButton&);
    void Begin(bool isFree, int hardSpent);
    void PlayOpenGameState();

    void OnBoxClick(MysteryCaseBoxItem& box);
    void SetBoxesContent(MysteryCaseBoxItem& chosen);
    void PlayBoxOpen(MysteryCaseBoxItem& chosen);
    void FinishLevel(MysteryCaseBoxItem& chosen);
    void PlayFinishLevel(MysteryCaseBoxItem& chosen);
    void ShowNextLevel(Platform::Sequence& sequence, float time);
    void OnFinishAnimComplete();

    void OpenQuitWindow(bool isQuit);
    void OnBadBoxWindowClose(bool goesOn);
    void OnQuitWindowClose(bool isTaken);
    void OnTimerExpired();
    void EndRun();

    bool IsPlaying() const { return _currentWindowState != EMysteryCaseState::StartWindow; }
    void Play(Platform::Sequence sequence, Base::Action<> onDone);
    /// For whatever comes back later: the window may have been closed and opened again meanwhile.
    template<class... Args>
    Base::Action<Args...> InThisOpening(void (MysteryCaseWindow::*then)(Args...)) {
        return Base::Bind(this, [this, then, opening = _opening](Args... args) {
            if (opening == _opening) (this->*then)(args...);
        });
    }

    Platform::Ref<Platform::SceneObject> _startContent, _gameContent;
    std::vector<Platform::Ref<Platform::CanvasGroup>> _startParts;
    Platform::Ref<Platform::Label> _firstDescription, _secondDescription, _thirdDescription;
    Platform::Ref<Ui::SimpleTextButton> _freePlayBtn, _takeDropBtn;
    Platform::Ref<Ui::BaseButton> _playBtn;
    Platform::Ref<Platform::Label> _playLabel, _playPrice;
    Platform::Ref<Platform::SceneObject> _eventTimer, _freeTimer;
    Platform::Ref<Platform::Label> _eventTimerLabel, _freeTimerLabel;
    std::vector<Platform::Ref<MysteryCaseBoxItem>> _boxes;
    std::vector<Platform::Ref<MysteryCaseStepItem>> _stepItems;
    Platform::Ref<MysteryCaseGains> _gains;
    Platform::Ref<Platform::CanvasGroup> _light; ///< behind the case that was chosen
    Platform::Ref<Platform::Label> _bigPrizeCrystallsCount, _bigPrizeStepLabel;
    Platform::Ref<Ui::BaseButton> _infoBtn;
    Platform::Ref<Platform::UiRect> _tutorialMask;

    EMysteryCaseState _currentWindowState = EMysteryCaseState::StartWindow;
    int _opening = 0;
    bool _isReady = false;
    bool _isLost = false; ///< nobody has paid yet to go on
    bool _isOver = false; ///< the event has ended
    int _shownTime = -1, _shownFreeTime = -1;
    Platform::Sequence _sequence;
    bool _isSkipping = false; ///< until the level has ended
};

} // namespace Quillmont::Game
