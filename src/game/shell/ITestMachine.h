#pragma once
#include "base/Door.h"
#include "game/player/library/TutorialLibrary.h"

namespace Quillmont::Game {

/// Hears where the game waits for the player, to go on in his place. Usually nobody does.
class ITestMachine : public Base::Door<ITestMachine> {
public:
    virtual ~ITestMachine() = default;

    virtual void OpenWindowQuest() {}         ///< the home is shown, and no lesson plays
    virtual void TryBuyQuest() {}             ///< the list of quests can be touched
    virtual void SelectSkin() {}              ///< a look is to be chosen
    virtual void Dialog() {}                  ///< a phrase has been said
    virtual void Tutorial(TutorialTrigger) {} ///< a lesson waits that began at this moment
    virtual void EndChapter() {}              ///< a prize waits for a tap
    virtual void TryTakeReward() {}           ///< and has been unpacked
    virtual void CompletedTM() {}             ///< the story has come to its end
    virtual void DownloadBundles() {}         ///< a quest waits for what it shows
    virtual void DownloadBundlesCompleted() {}
};

} // namespace Quillmont::Game
