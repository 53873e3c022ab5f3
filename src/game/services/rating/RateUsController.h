#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/Drops.h"
#include "game/shell/IWindowGame.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

struct RateUsWindowLibItem;
namespace Save {
struct RateUsData;
}

/// Asks players whether they like the game, seldom, and only after they have won. A level that was won may choose one
/// of the windows of the library; it opens when the player comes home.
class RateUsController final : public PlayerSubcontroller, public IRateUs, private Core::IPauseHandler {
public:
    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override { Clear(); }

    /// For the moments that the library names, such as "winLevel", when they are over: the levels count on already.
    /// Chooses a window if the player may be asked again.
    void OpenRateUsWindow(const std::string& triggerType);
    std::string WindowToOpen() const override { return _windowToOpen; } ///< empty for none
    void OnRateUsWindowOpened(bool ownWindow) override;

    /// What was chosen, until its window has opened; null for none.
    const RateUsWindowLibItem* SuitableItem() const;
    /// The same, and afterwards as well.
    const RateUsWindowLibItem* LastSuitableItem() const;

    // The limits.

    bool CanShowRateWindow() const;
    bool IsNativeShowsLimitReached() const override; ///< of the store's own window
    bool IsCurrentVersionRated() const;
    bool IsIntervalToShowPassed() const;
    bool IsSessionIntervalReached() const;

    // What the player did.

    void RequestReview() override;
    void OnRateClick(int rating, bool isNative) override;
    void OnCancelClick();
    void LogEvent(const std::string& action, int rating, const std::string& review) override;
    void LogOpenWindow() override;

    // Presents for it.

    /// Shows what the player has got already when they come back from the store, or soon if nothing has opened there.
    void SetDropOnPause(const Drops& drops, Base::Action<> callback);

    /// A present that is owed until it is given, also after another start of the game.
    void ApplyReward(int itemId);
    bool NeedShowReward() const;
    void GiveReward(Base::Action<> callback);

private:
    /// Of what was chosen last, for reports.
    struct LogEventData {
        std::string WindowToOpen;
        int WindowId = 0, SkinId = 0;
        std::string TriggerType, TriggerValue;
    };

    void HandlePause(bool pauseStatus) override;
    void PresentDrop();

    Save::RateUsData* _data = nullptr;
    LogEventData _logEventData;
    std::string _windowToOpen;
    int _suitableId = 0, _lastSuitableId = 0; ///< the library may be loaded anew
    std::optional<Drops> _dropOnPause;
    Base::Action<> _getDropCallback;
    Platform::Sequence _wait; ///< for the store to open
};

} // namespace Quillmont::Game
