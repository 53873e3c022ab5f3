#pragma once
#include "game/player/library/TutorialLibrary.h"
#include "game/tutorial/TutorialHider.h"
#include "game/tutorial/TutorialPointers.h"

namespace Quillmont::Game {

/// The hands with which lessons point.
struct TutorialTools {
    TutorialHandTool hand;
    TutorialArrowTool arrows;

    std::vector<Platform::Rect> Covered() const { return hand.IsShown() ? hand.Covered() : arrows.Covered(); }
};

/// Stands between a step of a lesson and what it is about: a button, a window, a place on the board. That may not be
/// there yet, and may go at any time, so it is looked for in each frame that the step plays, and never held.
class TutorialObjectController : public Base::Trackable {
public:
    enum class EPresence : std::uint8_t {
        Missing,
        Coming, ///< it is there, and can't be touched yet
        Ready,
    };

    TutorialObjectController() = default;
    TutorialObjectController(const TutorialObjectController&) = delete;
    TutorialObjectController& operator=(const TutorialObjectController&) = delete;
    virtual ~TutorialObjectController() = default;

    /// Once, before all others. Throws when there can be nothing of that name.
    void Load(const std::string& params, TutorialTools& tools);
    /// In each frame.
    void Look();
    bool IsReadyForInteraction() const { return _isReady; }
    /// It was there and has closed.
    bool IsGone() const { return _isGone; }

    virtual std::vector<TutorialHiderHole> EnumerateHolesForHider() const { return {}; }
    /// What words must not lie over either.
    virtual std::vector<const Platform::UiRect*> EnumerateKeptFree() const { return {}; }
    /// `onDone` comes when it can be seen.
    void ShowArrow(Base::Action<> onDone);
    void TryHideArrow();

    /// Whether it knows when the player has done what is asked for; a step about another one ends with any touch.
    virtual bool HasAction() const { return false; }
    Base::Event<> ActionDoneEvent;
    void StartActionTracking();
    void TryStopActionTracking();
    /// What must stay free for the action, with all that lies in it.
    virtual std::vector<Platform::SceneObject*> EnumerateNeededGuiObjectsForAction() const { return {}; }
    virtual bool NeedsNonGuiAreaForAction() const { return false; }

    /// The step ends early. All that it has locked or changed is as before when it is destroyed.
    virtual void Abort() {}

protected:
    virtual void PerformLoad(const std::string& /*params*/) {}
    virtual EPresence Find() = 0;
    virtual void PerformReady() {} ///< it was found
    virtual void PerformShowArrow(Base::Action<> onDone) { onDone(); }
    virtual void PerformHideArrow() { _tools->hand.HideHand(); }
    virtual void PerformStartActionTracking() {}
    virtual void PerformStopActionTracking() {}
    void DispatchActionDone() { ActionDoneEvent(); }

    TutorialTools& Tools() const { return *_tools; }
    static int ToInt(const std::string& params, std::string_view error = "tutorial object param parsing error!");

private:
    TutorialTools* _tools = nullptr;
    bool _wasThere = false, _isReady = false, _isGone = false;
    bool _arrowIsActive = false, _actionTrackingInProgress = false;
};

class TutorialObjectControllerFactory {
public:
    /// Throws for what nobody can point at.
    static std::unique_ptr<TutorialObjectController> CreateController(TutorialObject object);
};

} // namespace Quillmont::Game
