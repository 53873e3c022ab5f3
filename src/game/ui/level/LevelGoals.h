#pragma once
#include "platform/scene/Template.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Match3 {
class Goal;
class LevelRound;
} // namespace Quillmont::Match3

namespace Quillmont::Game {

struct LevelLibItem;

/// Pictures of what levels ask for.
namespace LevelGoalFactory {
/// The name of a sprite; empty for mechs whose goals have none.
std::string GetGoalImagePath(int mechId, int subId);
std::string GetGoalImagePath(const Match3::Goal& goal);
} // namespace LevelGoalFactory

/// One goal: its picture, and a number or a tick.
class LevelGoalItem final : public Platform::Component {
    COMPONENT(LevelGoalItem)
public:
    using Picture = std::shared_ptr<const Platform::Sprite>;

    /// Before the level: how much of it there is to do.
    void Load(int mechId, int subId, int count);
    /// In the level: what is left, or for a collection what is there. Complete goals get their tick.
    void Load(const Match3::Goal& goal);
    /// With another picture than the one of its name, such as the one around the board.
    void Load(const Match3::Goal& goal, Picture picture);

private:
    void Show(Picture picture, int count, bool isComplete);

    Platform::Ref<Platform::Image> _image;
    Platform::Ref<Platform::Label> _count;
    Platform::Ref<Platform::SceneObject> _completeIcon;
};

/// A row of them. Items are used again.
class LevelGoalsPanel final : public Platform::Component {
    COMPONENT(LevelGoalsPanel)
public:
    /// As the level's file names them, which may have to be fetched; `onDone` comes when they are shown.
    void Load(const LevelLibItem& level, Base::Action<> onDone = nullptr);
    /// Those of a round that is played.
    void Load(const Match3::LevelRound& round, bool onlyIncomplete);

private:
    LevelGoalItem& Item(std::size_t index);
    void HideFrom(std::size_t index);

    std::shared_ptr<Platform::Template> _itemTemplate;
    Platform::Ref<Platform::Transform> _content;
    std::vector<Platform::Ref<LevelGoalItem>> _items;
    int _loadId = 0; ///< answers for another level are stale
};

} // namespace Quillmont::Game
