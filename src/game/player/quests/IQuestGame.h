#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include <memory>
#include <string>

namespace Quillmont::Game {

struct Drops;
class QuestLibItem;

/// What the story asks of the rest of the game. The answers here are those of a game without it.
class IQuestGame : public Base::Door<IQuestGame> {
public:
    virtual ~IQuestGame() = default;

    /// Whether the device has what the quest shows.
    virtual bool HasAssets(const QuestLibItem&) const { return true; }
    /// The quest opens soon. It answers once, whatever can be had.
    virtual void PreloadAssets(const QuestLibItem&, Base::Action<> onDone) const { onDone(); }
    /// The player has jumped to another place of the story.
    virtual void CheckAssetsForUpdate() const {}
    /// Shows a prize that the player has got already, and brings the counters on the screen up to date.
    virtual void ShowReward(const Drops& drops, const std::string& chapterTitle, Base::Action<> onDone) const;
    /// Goes to the place of the chapter that has begun.
    virtual void GoToCurrentLocation(Base::Action<> onDone) const { onDone(); }
};

} // namespace Quillmont::Game
