#pragma once
#include "core/library/BundleLibrary.h"
#include "platform/assets/Bundle.h"
#include <map>

namespace Quillmont::Game {

class QuestLibItem;

/// The bundles with the scenes of quests, each with all that it holds. One that cannot be had is asked for again as
/// soon as the player has looked after the connection; whoever waits for it goes on waiting.
class QuestBundles final : public Base::Trackable {
public:
    using Done = Base::Action<>;

    void Load(const QuestLibItem& quest, Done onDone); ///< at once when it is there, or when there is none
    /// Whoever talks before and after the quest, so that dialogues open at once.
    void LoadPeople(const QuestLibItem& quest, Done onDone);
    std::shared_ptr<Platform::Bundle> Find(const QuestLibItem& quest) const; ///< null unless it is loaded
    void Release(const QuestLibItem& quest);
    void Clear();

private:
    void Request(const Core::BundleLibItem& item);
    void OnLoaded(const Core::BundleLibItem& item, std::shared_ptr<Platform::Bundle> bundle);

    std::map<int, std::shared_ptr<Platform::Bundle>> _loaded; ///< by id
    std::map<int, std::vector<Done>> _waiting;
    std::map<int, std::vector<std::shared_ptr<Platform::Bundle>>> _people; ///< by the id of the quest
};

} // namespace Quillmont::Game
