#pragma once
#include "base/Event.h"
#include "base/Instance.h"
#include "game/shell/BaseScreenManager.h"

namespace Quillmont::Game {

/// What any room may ask of the game's screens. The ways between them belong to the application.
class IGameScreens : public BaseScreenManager, public Base::Instance<IGameScreens> {
public:
    /// Loads the game anew without leaving the program. Only possible while the player has a screen, or while the
    /// loading screen allows it.
    virtual void DoSoftRestart(bool needReloadLibrary, bool doNothingIfWrongState) = 0;
    /// The player may be taken elsewhere. Not while another switch runs, nor while the game loads: it goes home by
    /// itself. Nor while somebody keeps him here.
    virtual bool MayLeave() const = 0;
    /// Keeps the player here while the answer lives: what he has paid for begins where he is.
    Base::Subscription KeepHere() {
        ++_keepers;
        return Base::Subscription(Base::Bind(this, [this] { --_keepers; }));
    }
    /// From where the player looked at something that he has just got, or may buy.
    virtual void SwitchToPreviousScreenFromPreviewOrDropSetLocationState(bool afterBuyDecor) = 0;
    /// The sign that something is on its way; `onDone` hears when it has come or gone.
    virtual void SetLoadingShown(bool isShown, Base::Action<> onDone) = 0;
    /// Of the current screen; a level counts as the screen from which it was begun. Empty before there is one.
    virtual std::string ScreenForLog() const = 0;

    // Kept by the location screen: the place that was shown last, also in a preview; 0 before any.
    int lastLocationId = 0, lastLocationIdInPreview = 0;

protected:
    bool IsKeptHere() const { return _keepers > 0; }

private:
    int _keepers = 0;
};

} // namespace Quillmont::Game
